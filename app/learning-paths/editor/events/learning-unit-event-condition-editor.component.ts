/*
 * Edits one condition by its type, comparator and percentage. The unit's type determines which
 * condition types are offered, and the comparator how high the percentage may go. Each choice
 * becomes a changed copy of the condition, which the two-way model passes to the parent. For
 * yes-or-no types the comparator and the value are locked, so choosing such a type has to set them
 * too.
 */
import { ChangeDetectionStrategy, Component, computed, input, model } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { Select } from 'primeng/select';
import {
  type LearningConditionComparator,
  LearningConditionComparators,
  type LearningConditionType,
} from '../../../model/learning-paths/learning-condition-types';
import { type LearningCondition, type LearningUnitReferenceType, createCondition } from '../../../model/learning-paths/learning-path';
import { FormFieldComponent } from '../../../staff-kit/form/form-field.component';
import { ButtonedNumberInputComponent } from '../../../staff-kit/number-input/buttoned-number-input.component';
import { conditionTypesFor } from '../path-changes';

/** One thing that has to be done, and how much of it. */
@Component({
  selector: 'learningpath-learning-unit-event-condition-editor',
  imports: [ButtonedNumberInputComponent, FormFieldComponent, FormsModule, Select],
  template: `
    <frontend-form-field label="Bedingung">
      <p-select
        appendTo="body"
        optionLabel="description"
        placeholder="Bedingung auswählen"
        [fluid]="true"
        [options]="types()"
        [disabled]="types().length < 2"
        [ngModel]="condition().conditionType"
        (ngModelChange)="onTypeChange($event)"
      />
    </frontend-form-field>
    <frontend-form-field label="Vergleich">
      <p-select
        appendTo="body"
        optionLabel="description"
        placeholder="Vergleich auswählen"
        [fluid]="true"
        [options]="comparators"
        [disabled]="!!condition().conditionType.isYesOrNo"
        [ngModel]="condition().comparator"
        (ngModelChange)="onComparatorChange($event)"
      />
    </frontend-form-field>
    <frontend-form-field label="Wert">
      <ui-buttoned-number-input
        fluid
        [min]="0"
        [max]="maxPercentage()"
        [suffix]="condition().conditionType.conditionValueSuffix"
        [enabled]="!condition().conditionType.isYesOrNo"
        [value]="condition().percentage"
        (valueChange)="change({ percentage: $event })"
      />
    </frontend-form-field>
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      gap: var(--space-2);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LearningUnitEventConditionEditorComponent {
  readonly unitType = input.required<LearningUnitReferenceType>();
  readonly condition = model.required<LearningCondition>();

  protected readonly comparators = LearningConditionComparators.all;
  /**
   * With fewer than two types there is nothing to choose, and the template disables the selection.
   */
  protected readonly types = computed(() => conditionTypesFor(this.unitType()));
  protected readonly maxPercentage = computed(() => mostFor(this.condition().comparator));

  protected onTypeChange(conditionType: LearningConditionType): void {
    // A yes-or-no type gets a wholly new condition, since its comparator and value can't be
    // corrected by hand afterwards. Any other type replaces just the type, so a comparator and
    // percentage already entered are kept.
    this.change(conditionType.isYesOrNo ? createCondition(conditionType) : { conditionType });
  }

  protected onComparatorChange(comparator: LearningConditionComparator): void {
    // Lowers the percentage together with the comparator, in one change, so the condition doesn't
    // pass through a state above its limit. At 100, switching to "gt" gives min(100, 99) = 99; at
    // 60 the value stays 60. Switching back doesn't raise 99 to 100 again.
    this.change({ comparator, percentage: Math.min(this.condition().percentage, mostFor(comparator)) });
  }

  protected change(changes: Partial<LearningCondition>): void {
    // The parent recognises changes by a new object, so the condition is copied and not altered.
    this.condition.update((condition) => ({ ...condition, ...changes }));
  }
}

/** Nobody does more than everything. */
function mostFor({ value }: LearningConditionComparator): number {
  // "gt" is strict: more than 99 percent can still be reached with 100, but more than 100 can't.
  return value === 'gt' ? 99 : 100;
}
