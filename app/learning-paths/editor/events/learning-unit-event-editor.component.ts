/*
 * Edits the list of conditions of one event, with at most one of them open at a time. Adding,
 * changing and removing all build a new list and put it into a copied event, so the model notifies
 * the parent and the event's identity shows whether anything was touched. Confirming emits the
 * event once more, with its conditions passed through the removal of repeated ones.
 */
import { ChangeDetectionStrategy, Component, type OnInit, computed, input, model, output, signal } from '@angular/core';
import { AccordionModule } from 'primeng/accordion';
import { Button } from 'primeng/button';
import { Tooltip } from 'primeng/tooltip';
import { protectChanges } from '../../../core/dialogs/unsaved-changes';
import {
  type LearningCondition,
  type LearningUnitEvent,
  type LearningUnitReferenceType,
  conditionText,
  createCondition,
} from '../../../model/learning-paths/learning-path';
import { DialogFrameComponent } from '../../../shell/dialog/dialog-frame.component';
import { conditionTypesFor, withoutRepeatedConditions } from '../path-changes';
import { LearningUnitEventConditionEditorComponent } from './learning-unit-event-condition-editor.component';

/** What has to be done in a unit before what follows opens: all of the conditions. */
@Component({
  selector: 'learningpath-learning-unit-event-editor',
  imports: [AccordionModule, Button, DialogFrameComponent, LearningUnitEventConditionEditorComponent, Tooltip],
  templateUrl: './learning-unit-event-editor.component.html',
  styleUrl: './learning-unit-event-editor.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LearningUnitEventEditorComponent implements OnInit {
  /** Of the unit where the event begins. */
  readonly unitType = input.required<LearningUnitReferenceType>();
  readonly unitEvent = model.required<LearningUnitEvent>();
  readonly close = output<LearningUnitEvent>();

  private initialEvent?: LearningUnitEvent;
  protected readonly conditions = computed(() => this.unitEvent().conditions);
  protected readonly isSingle = computed(() => this.conditions().length === 1);
  /** Place of the condition that is open. */
  protected readonly opened = signal<number | undefined>(0);

  constructor() {
    // Compares objects and not contents, so a change that was undone by hand still counts as one.
    protectChanges(() => this.unitEvent() !== this.initialEvent);
  }

  ngOnInit(): void {
    // Can't happen in the constructor: a required input has no value there, and reading it would
    // throw.
    this.initialEvent = this.unitEvent();
  }

  protected textOf(condition: LearningCondition): string {
    const { isYesOrNo, description } = condition.conditionType;
    // For yes-or-no types the description says it all; comparator and value are fixed and would
    // add nothing.
    return isYesOrNo ? description : conditionText(condition);
  }

  protected addCondition(): void {
    const added = createCondition(conditionTypesFor(this.unitType())[0]);
    this.change([...this.conditions(), added]);
    // Counts after the list has grown: with two conditions before, the length is now 3 and the new
    // one opens at place 2.
    this.opened.set(this.conditions().length - 1);
  }

  protected updateCondition(place: number, changed: LearningCondition): void {
    this.change(this.conditions().map((condition, index) => (index === place ? changed : condition)));
  }

  protected removeCondition(place: number): void {
    this.change(this.conditions().filter((_, index) => index !== place));
    this.opened.update((opened) => {
      // Places shift when an earlier condition goes. With place 3 open, removing place 1 leaves
      // the same condition open at place 2, while removing place 3 itself leaves none open.
      if (opened === undefined || opened === place) return undefined;
      return opened > place ? opened - 1 : opened;
    });
  }

  protected onConfirm(): void {
    // Repeated conditions are dealt with here and not while editing, where a new condition may
    // equal another until it is filled in and the places have to stay put.
    this.close.emit({ ...this.unitEvent(), conditions: withoutRepeatedConditions(this.conditions()) });
  }

  private change(conditions: LearningCondition[]): void {
    this.unitEvent.update((event) => ({ ...event, conditions }));
  }
}
