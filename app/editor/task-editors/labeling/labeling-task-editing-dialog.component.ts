/*
 * Edits a labeling task by changing one draft in place: each handler alters `draft.content` and
 * then calls `draft.changed()`, after which the computed signals that read `draft.task()` run
 * again. The label and the arrow being edited are held in signals as references to the draft's own
 * records, so writing to them writes to the draft. The picture is sized by a snapshot of label
 * places that `settle()` renews, not by the live ones. A new arrow takes two steps: a label is
 * chosen first, then `touchPicture` adds the arrow to it.
 */
import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  type ElementRef,
  Injector,
  afterNextRender,
  computed,
  inject,
  signal,
  viewChild,
  viewChildren,
} from '@angular/core';
import { FormsModule } from '@angular/forms';
import { Button } from 'primeng/button';
import { ColorPicker } from 'primeng/colorpicker';
import { InputText } from 'primeng/inputtext';
import { Slider } from 'primeng/slider';
import { Tooltip } from 'primeng/tooltip';
import { locationOfNewBox } from '../../../canvas/geometry/content-fitting';
import { injectDialog } from '../../../core/dialogs/dialogs';
import { ToastService } from '../../../core/dialogs/toast/toast.service';
import type { LabelArrowRecord, LabelRequest, LabelSuggestionRecord } from '../../../model/mappers/records/task.record';
import type { LabelingLabel } from '../../../model/tasks/labeling-task-content';
import { ContextMenus } from '../../../staff-kit/context-menu/context-menus';
import { OverlayBaseComponent } from '../../../shell/overlays/overlay-base.component';
import { OverlayManager } from '../../../shell/overlays/overlay-manager';
import { drawArrow } from '../../../tasks/labeling/label-arrows';
import { LabelingPictureGeometry } from '../../../tasks/labeling/labeling-picture-geometry';
import type { Size } from '../../../model/size';
import { createLabel, createLabelingTask, createSuggestion } from '../../../editing/content-kinds/labeling/labeling-kind';
import { type LabelingTask, LabelingTaskService } from '../../../editing/content-kinds/labeling/labeling-task.service';
import { injectRemoval, isFilledIn, isWritten } from '../../../editing/simple-contents/removal';
import { PointsFieldComponent } from '../frame/points-field.component';
import { TaskEditorFrameComponent } from '../frame/task-editor-frame.component';
import { TaskPartToolsComponent } from '../parts/task-part-tools.component';
import { PictureTaskButtonsComponent } from '../picture-tasks/picture-task-buttons.component';
import { PictureTaskSurfaceComponent } from '../picture-tasks/picture-task-surface.component';
import { PlacedBoxDirective } from '../picture-tasks/placed-box.directive';
import { TaskDraft } from '../task-draft';
import type { TaskEditorData } from '../task-editors';
import { createArrow, labelingProblem, removeBlankTexts, removeText } from './label-changes';

/** Part of the place that picture and labels may take, as participants see it. */
const USED = 0.95;

/** Staff put labels onto a picture, with arrows to what they name, and suggestions to choose from. */
@Component({
  selector: 'frontend-labeling-task-editing-dialog',
  imports: [
    Button,
    ColorPicker,
    FormsModule,
    InputText,
    OverlayBaseComponent,
    PictureTaskButtonsComponent,
    PictureTaskSurfaceComponent,
    PlacedBoxDirective,
    PointsFieldComponent,
    Slider,
    TaskEditorFrameComponent,
    TaskPartToolsComponent,
    Tooltip,
  ],
  templateUrl: './labeling-task-editing-dialog.component.html',
  styleUrls: ['../picture-tasks/boxes.css', './labeling-task-editing-dialog.component.css'],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LabelingTaskEditingDialogComponent {
  private readonly geometry = inject(LabelingPictureGeometry);
  private readonly toastService = inject(ToastService);
  private readonly contextMenus = inject(ContextMenus);
  private readonly removal = injectRemoval();

  protected readonly draft = new TaskDraft<LabelingTask>(
    injectDialog<TaskEditorData<LabelingTask>>().data,
    createLabelingTask,
    inject(LabelingTaskService),
  );
  /**
   * A new array each time: `addLabel` pushes into the existing one, and a computed signal that
   * returns the same reference counts as unchanged, so nothing that reads it would be refreshed.
   */
  protected readonly labels = computed(() => [...this.draft.task().labels]);
  protected readonly suggestions = computed(() => [...this.draft.task().suggestions]);

  /**
   * Factor on the room the picture may take; 1 leaves just the share set by `USED`.
   */
  protected readonly scale = signal(1);
  /** Where the labels were let go: the picture stays as it is while one is being dragged. */
  private readonly settledPlaces = signal(this.places());
  protected readonly fit = computed(() => {
    // Both signals are read here and not inside the returned function, so a new place or scale
    // yields a new function and whoever holds it sees a change. At scale 1 a surface of 1000 by
    // 600 offers 950 by 570, at scale 0.5 it offers 475 by 285.
    const [places, scale] = [this.settledPlaces(), this.scale()];
    return ({ width, height }: Size, natural: Size) =>
      this.geometry.calcFittingPictureSize({ width: USED * scale * width, height: USED * scale * height }, natural, places);
  });

  /**
   * The record itself, not a copy. No method here except `removeLabel` clears it, so it still
   * names the label chosen last after the texts have been closed, and a touch with Shift relies on
   * that.
   */
  protected readonly labelToEdit = signal<LabelRequest | undefined>(undefined);
  /**
   * `draft.task()` is read only to depend on it: typing changes the texts inside the same label,
   * which the signal `labelToEdit` can't notice by itself.
   */
  protected readonly editedTexts = computed(() => (this.draft.task(), [...(this.labelToEdit()?.correctTexts ?? [])]));
  protected readonly arrowToEdit = signal<LabelArrowRecord | undefined>(undefined);
  /**
   * Depends on the draft for the same reason as `editedTexts`. Without a chosen arrow this is an
   * empty object, so single settings read as undefined.
   */
  protected readonly arrowStyle = computed(() => (this.draft.task(), { ...this.arrowToEdit()?.style }));
  /** The next touch of the picture adds an arrow. */
  protected readonly arrowMode = signal(false);
  protected readonly textsManager = new OverlayManager();
  protected readonly arrowManager = new OverlayManager();

  protected readonly problem = computed(() => labelingProblem(this.draft.task()));
  /**
   * Drops blank suggestions and blank texts of labels, and returns true in every case: blanks are
   * no reason to hold anybody up. `changed()` comes last so that the view follows what
   * `removeBlankTexts` did to the labels.
   */
  protected readonly prepare = (): boolean => {
    const { labels, suggestions } = this.draft.content;
    this.draft.removeBlankParts(suggestions);
    labels.forEach(removeBlankTexts);
    this.draft.changed();
    return true;
  };

  private readonly injector = inject(Injector);
  private readonly surface = viewChild(PictureTaskSurfaceComponent);
  /** Those of the suggestions come first, then those of the label that is being edited. */
  private readonly fields = viewChildren<ElementRef<HTMLInputElement>>('field');
  /**
   * In the order of the view; `addLabel` takes the last one for the label it has just pushed.
   */
  private readonly boxes = viewChildren<ElementRef<HTMLElement>>('box');
  /**
   * One flat list over all labels. The number in the name is that of the label, so two arrows of
   * the second label are both called "Pfeil von Beschriftung 2".
   */
  protected readonly arrows = computed(() => {
    const size = this.surface()?.size();
    // Before the first rendering there is no surface, and before it is measured it has no width;
    // arrows can't be drawn to either.
    if (!size?.width) return [];
    return this.labels().flatMap((label, index) =>
      label.arrows.map((arrow) => ({
        label,
        arrow,
        name: `Pfeil von Beschriftung ${index + 1}`,
        drawn: drawArrow(asModel(label), arrow, size),
      })),
    );
  });

  constructor() {
    // A style that is already stored stays as it is; only content without one gets these
    // positions.
    this.draft.content.style ??= { mainContentPosition: 'center', textContentPosition: 'top-middle' };
    // Closing the dialog in the middle of adding an arrow would otherwise leave the sticky hint
    // standing.
    inject(DestroyRef).onDestroy(() => this.endArrowMode());
  }

  protected addLabel(): void {
    const { labels } = this.draft.content;
    const label = createLabel();
    // Gathered before the push, so that the new label doesn't have to make way for itself.
    const others = labels.map(({ location }) => location);
    label.location = locationOfNewBox(label.location, others);
    labels.push(label);
    this.draft.changed();
    // After the push, so that the picture is fitted with the new box taken into account.
    this.settle();
    const edit = () => {
      const box = this.boxes().at(-1)?.nativeElement;
      if (!box) return;
      // On phones the picture is far above the button. What is open when something scrolls closes.
      box.scrollIntoView({ block: 'center' });
      // Waits a frame so that the scrolling is under way before the texts open. No event of a user
      // is at hand by then, so a made-up click stands in, and the box is passed along as the place
      // to open at.
      requestAnimationFrame(() => this.editTexts(new MouseEvent('click'), label, box));
    };
    // The new box exists only after the next rendering. The injector has to be passed because
    // event handlers run outside an injection context.
    afterNextRender(edit, { injector: this.injector });
  }

  protected removeLabel(label: LabelRequest): void {
    const { content } = this.draft;
    // Arrows count as well as texts. A label without arrows whose texts are all unwritten has
    // nothing to lose, and `removal` is told so.
    const hasAnything = label.arrows.length > 0 || label.correctTexts.some(isWritten);
    this.removal(hasAnything, () => {
      // Compares records, not their values, so another label with the same texts stays.
      content.labels = content.labels.filter((other) => other !== label);
      // Together with the end of the arrow mode this keeps a later touch of the picture from
      // adding an arrow to a label that is no longer in the draft.
      this.labelToEdit.set(undefined);
      this.endArrowMode();
      this.draft.changed();
      this.settle();
    });
  }

  /**
   * Has to follow whatever changes the number or the final place of labels; until then `fit` goes
   * on with the former places.
   */
  protected settle(): void {
    this.settledPlaces.set(this.places());
  }

  protected openLabelMenu(event: MouseEvent, label: LabelRequest, box: HTMLElement): void {
    this.labelToEdit.set(label);
    this.contextMenus.open(event, [
      { label: 'Korrekte Beschriftungen', icon: 'custom-icon-edit', command: () => this.editTexts(event, label, box) },
      { label: 'Pfeil hinzufügen', icon: 'custom-icon-shift', command: () => this.startArrowMode(label) },
      { label: 'Beschriftung löschen', icon: 'custom-icon-delete', command: () => this.removeLabel(label) },
    ]);
  }

  /**
   * The label is set before the overlay opens, because the fields shown there come from it.
   */
  protected editTexts(event: Event, label: LabelRequest, box: HTMLElement): void {
    this.labelToEdit.set(label);
    this.textsManager.show(event, box);
    // Fields of suggestions come first, so their count is the index of the label's first text:
    // with 3 suggestions that is index 3.
    this.startWriting(this.draft.content.suggestions.length);
  }

  /** The buttons in the box have their own answer. */
  protected editByKey(event: Event, label: LabelRequest, box: HTMLElement): void {
    if (event.target === box) this.editTexts(event, label, box);
  }

  protected writeText(index: number, text: string): void {
    const texts = this.labelToEdit()?.correctTexts;
    // Without a chosen label there is nothing to write to, and the draft isn't reported as
    // changed.
    if (!texts) return;
    texts[index] = text;
    this.draft.changed();
  }

  protected addText(): void {
    this.labelToEdit()?.correctTexts.push('Neuer Text');
    this.draft.changed();
    // Index -1 is the last field of all, which is the new text, since the label's fields follow
    // those of the suggestions.
    this.startWriting(-1);
  }

  protected removeText(index: number): void {
    const label = this.labelToEdit();
    // The bare name means the imported function, not this method.
    if (label) removeText(label, index);
    this.draft.changed();
  }

  /**
   * The label has to be remembered here, since the touch that follows only brings a position. The
   * hint is cleared by `endArrowMode`.
   */
  protected startArrowMode(label: LabelRequest): void {
    this.labelToEdit.set(label);
    this.arrowMode.set(true);
    this.toastService.stickyInfo('Pfeil hinzufügen', 'Klicke auf ein Objekt im Bild, um ein Pfeil hinzuzufügen', false);
  }

  protected touchPicture({ x, y, event }: { x: number; y: number; event: Event }): void {
    const label = this.labelToEdit();
    // Holding Shift adds an arrow without the mode, to the label chosen last.
    const isWanted = this.arrowMode() || (event instanceof MouseEvent && event.shiftKey);
    if (!isWanted || !label) return;
    // Only for touches that add an arrow; others keep their usual effect.
    event.preventDefault();
    label.arrows.push(createArrow({ x, y }));
    this.draft.changed();
    // One start of the mode yields one arrow.
    this.endArrowMode();
  }

  protected editArrow(event: Event, arrow: LabelArrowRecord, tip: HTMLElement): void {
    this.arrowToEdit.set(arrow);
    this.arrowManager.show(event, tip);
  }

  protected restyleArrow(changes: Partial<LabelArrowRecord['style']>): void {
    // Merges into the arrow's own style, so settings that `changes` doesn't name are kept. Without
    // a chosen arrow the merge goes into an object that is thrown away.
    Object.assign(this.arrowToEdit()?.style ?? {}, changes);
    this.draft.changed();
  }

  /**
   * Called without an argument it removes the arrow being edited. It goes through all labels
   * because it isn't told which one the arrow belongs to; those without it keep theirs.
   */
  protected removeArrow(arrow = this.arrowToEdit()): void {
    for (const label of this.draft.content.labels) label.arrows = label.arrows.filter((other) => other !== arrow);
    this.arrowToEdit.set(undefined);
    this.arrowManager.hide();
    this.draft.changed();
  }

  protected addSuggestion(text?: string): void {
    this.draft.content.suggestions.push(createSuggestion(text));
    this.draft.changed();
    // A suggestion that comes with a text needs no typing. An empty one gets the focus: if it is
    // the fourth, its field is at index 3, as no label text stands before it.
    if (!text) this.startWriting(this.draft.content.suggestions.length - 1);
  }

  protected writeSuggestion(suggestion: LabelSuggestionRecord, text: string): void {
    this.draft.write(suggestion, text);
  }

  protected editSuggestion(event: Event, suggestion: LabelSuggestionRecord, row: HTMLElement, tools: TaskPartToolsComponent): void {
    tools.editText(event, suggestion, row, { label: 'Vorschlag löschen', run: () => this.removeSuggestion(suggestion) });
  }

  protected removeSuggestion(suggestion: LabelSuggestionRecord): void {
    // The part is taken out in the callback, so nothing is lost before `removal` runs it.
    this.removal(isFilledIn(suggestion), () => this.draft.removePart(suggestion, this.draft.content.suggestions));
  }

  /** What is typed takes the place of words that only hold it. */
  private startWriting(index: number): void {
    // Runs after the next rendering, because the field of a text that was just added doesn't exist
    // before. If there is no field at the index, nothing happens.
    const write = () => {
      const field = this.fields().at(index)?.nativeElement;
      field?.focus();
      if (field && !isWritten(field.value)) field.select();
    };
    afterNextRender(write, { injector: this.injector });
  }

  /**
   * Copies each location, so that later changes to a label's own location don't reach the
   * snapshot.
   */
  private places() {
    return this.draft.content.labels.map(({ location }) => ({ ...location }));
  }

  private endArrowMode(): void {
    // Clears messages only if the mode was on, so that calls made just in case don't wipe out
    // others.
    if (this.arrowMode()) this.toastService.clear();
    this.arrowMode.set(false);
  }
}

/** Arrows are drawn by where their labels lie. */
function asModel({ location }: LabelRequest): LabelingLabel {
  // Only the location is filled in, and the cast hides that: if `drawArrow` read anything else of
  // the label, it would get undefined.
  return { location } as LabelingLabel;
}
