/*
 * Edits one unit: its name and the panel or learning path it refers to. Choosing a target rewrites
 * the unit's reference and name in one go and then rebuilds the children, from the panel's parts
 * or as an empty list for a learning path. The unit is a two-way model, whereas the children are
 * kept in a private signal and reach the outside only when confirm emits both together. The state
 * at the start is remembered in ngOnInit for recognising unsaved changes.
 */
import { ChangeDetectionStrategy, Component, type OnInit, computed, inject, input, model, output, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { FormsModule } from '@angular/forms';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';
import { map } from 'rxjs';
import { action } from '../../../core/dialogs/action';
import { protectChanges } from '../../../core/dialogs/unsaved-changes';
import { LearningPathBridge, type SelectedPanel } from '../../../core/resources/learning-paths/learning-path-bridge';
import { LearningPathIdFactory } from '../../../core/resources/learning-paths/learning-path-id-factory';
import { LearningPathService } from '../../../core/resources/learning-paths/learning-path.service';
import type { LearningPath, LearningUnit } from '../../../model/learning-paths/learning-path';
import { FormFieldComponent } from '../../../staff-kit/form/form-field.component';
import { DialogFrameComponent } from '../../../shell/dialog/dialog-frame.component';
import type { EditedUnit } from '../path-changes';
import { SelectLearningPathDialogOpener } from './select-learning-path-dialog-opener';
import { leftOutPaths } from './left-out-paths';

/** What a unit is called, and the panel or the learning path behind it. */
@Component({
  selector: 'learningpath-learning-unit-editor',
  imports: [Button, DialogFrameComponent, FormFieldComponent, FormsModule, InputText],
  templateUrl: './learning-unit-editor.component.html',
  styles: `
    .choices {
      display: flex;
      flex-wrap: wrap;
      gap: var(--space) var(--space-2);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LearningUnitEditorComponent implements OnInit {
  private readonly creationService = inject(LearningPathIdFactory);
  private readonly learningPathService = inject(LearningPathService);
  private readonly learningpathBridge = inject(LearningPathBridge);
  private readonly pathSelection = inject(SelectLearningPathDialogOpener);

  readonly unit = model.required<LearningUnit>();
  /** The units within it. */
  readonly initialChildren = input.required<LearningUnit[]>();
  /** Of the path that is being edited; -1 while it isn't stored. */
  readonly pathId = input.required<number>();
  readonly close = output<EditedUnit>();

  /**
   * Filled in ngOnInit, as required inputs can't be read yet in the constructor.
   */
  private initialUnit?: LearningUnit;
  private readonly children = signal<LearningUnit[]>([]);

  protected readonly paths = rxResource({
    params: () => this.pathId(),
    // Keeps out the paths that refer to the edited one, since a unit pointing to them would lead
    // in a circle. The result carries the usable paths and the number of those left out.
    stream: ({ params: id }) =>
      this.learningPathService
        .getLearningPaths()
        .pipe(map((paths) => this.learningPathService.filterLearningPathsNotReferencingPath(paths, id))),
  });
  /**
   * Stands in with an empty choice while the list is loading or after it failed, so that the
   * signals below needn't check for it.
   */
  private readonly selectable = computed(() => (this.paths.hasValue() ? this.paths.value() : { valid: [], invalid: 0 }));
  protected readonly hasNoPath = computed(() => !this.selectable().valid.length);
  /** Why there is none to choose. */
  protected readonly leftOutPaths = leftOutPaths;
  /**
   * Counts only when nothing can be chosen. With three valid paths and two invalid ones it is 0
   * here, and the selection dialog names the two instead.
   */
  protected readonly leftOut = computed(() => (this.hasNoPath() ? this.selectable().invalid : 0));

  protected readonly panelSelectLabel = computed(() => (this.refersTo('panel') ? 'Taste ändern' : 'Taste auswählen'));
  protected readonly learningpathSelectLabel = computed(() => (this.refersTo('learningpath') ? 'Lernpfad ändern' : 'Lernpfad auswählen'));
  protected readonly hasInvalidData = computed(() => !this.unit().name || !this.unit().referenceId);

  protected readonly selectPanel = action(() => this.learningpathBridge.panelSelection.request(), {
    failure: 'Die Taste konnte nicht übernommen werden.',
    done: (panel) => this.onPanelSelect(panel),
  });

  constructor() {
    // Both comparisons go by reference. Picking the very same panel again therefore counts as a
    // change, because it creates a new unit object and a new array.
    protectChanges(() => this.unit() !== this.initialUnit || this.children() !== this.initialChildren());
  }

  ngOnInit(): void {
    this.initialUnit = this.unit();
    this.children.set(this.initialChildren());
  }

  protected rename(name: string): void {
    this.unit.update((unit) => ({ ...unit, name }));
  }

  protected selectLearningPath(): void {
    const { valid, invalid } = this.selectable();
    this.pathSelection.selectLearningPath(valid, invalid).subscribe(({ path }) => this.onLearningPathSelect(path));
  }

  protected confirm(): void {
    this.close.emit({ unit: this.unit(), children: this.children() });
  }

  private refersTo(type: LearningUnit['referenceType']): boolean {
    const { referenceType, referenceId } = this.unit();
    return referenceType === type && !!referenceId;
  }

  /**
   * The new list follows the panel's order and contains only its present parts; units for parts
   * that have gone are dropped. The former children serve solely for looking up matches.
   */
  private onPanelSelect({ id, name, children }: SelectedPanel): void {
    this.refer('panel', { id, name });
    this.children.update((known) => children.map((child) => this.toUnit(child, known)));
  }

  private onLearningPathSelect(path: LearningPath): void {
    this.refer('learningpath', path);
    // The parts of another path belong to that path, so children left from an earlier panel must
    // not stay with this unit.
    this.children.set([]);
  }

  /**
   * The id of the unit itself stays, so children and other references to it remain valid. Numeric
   * ids become strings, the form in which toUnit compares them as well. A name typed in before is
   * overwritten by that of the target.
   */
  private refer(referenceType: LearningUnit['referenceType'], { id, name }: { id: number; name: string }): void {
    this.unit.update((unit) => ({ ...unit, referenceType, referenceId: String(id), name }));
  }

  /** A panel that was there before stays the same unit: with what it opens, and with what participants have done in it. */
  private toUnit({ id, name, isFolder }: SelectedPanel['children'][number], known: readonly LearningUnit[]): LearningUnit {
    const referenceId = String(id);
    const referenceType = isFolder ? 'subfolder' : 'subpanel';
    // Id and type both have to match: a part 20 that used to be a plain panel and is now a folder
    // yields '20' with 'subfolder', finds no match and becomes a new unit.
    const former = known.find((unit) => unit.referenceId === referenceId && unit.referenceType === referenceType);
    if (former) return { ...former, name };
    // A part seen for the first time starts without events under a new id, and hangs below the
    // edited unit through parent.
    return {
      id: this.creationService.createNewUnitId(),
      name,
      events: [],
      referenceType,
      referenceId,
      parent: this.unit().id,
      meta: { x: 0, y: 0 },
    };
  }
}
