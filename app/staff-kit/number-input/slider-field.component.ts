/*
 * Puts a slider and a number field side by side on one `value`. Both report to `change`, which
 * writes the model, and the model feeds both of them again. Normally they share the same bounds;
 * with `typesBeyond` the field takes numbers from 0 upwards without a maximum and with up to two
 * decimals, while the slider keeps its ends.
 */
import { ChangeDetectionStrategy, Component, booleanAttribute, computed, input, model } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { InputNumber } from 'primeng/inputnumber';
import { Slider } from 'primeng/slider';
import { replaceZero } from './replace-zero';

/**
 * Gives each instance its own id, by which the label leads to the number field; the slider gets
 * the same text as its ARIA label.
 */
let count = 0;

/** A number to slide or to type. */
@Component({
  selector: 'frontend-slider-field',
  imports: [FormsModule, InputNumber, Slider],
  template: `
    <label [for]="id">{{ label() }}</label>
    <div>
      <p-slider
        [ariaLabel]="label()"
        [min]="min()"
        [max]="max()"
        [step]="step()"
        [disabled]="disabled()"
        [ngModel]="value()"
        (ngModelChange)="change($event)"
      />
      <p-inputnumber
        locale="de-DE"
        [inputId]="id"
        [suffix]="suffix()"
        [allowEmpty]="false"
        [min]="typesBeyond() ? 0 : min()"
        [max]="typesBeyond() ? undefined : max()"
        [step]="step()"
        [minFractionDigits]="decimals()"
        [maxFractionDigits]="typesBeyond() ? 2 : decimals()"
        [inputStyle]="{ width: width() }"
        [disabled]="disabled()"
        [ngModel]="value()"
        (ngModelChange)="change($event)"
        (onKeyDown)="replaceZero($any($event))"
      />
    </div>
  `,
  styles: `
    div {
      display: flex;
      align-items: center;
      gap: var(--space-3);
      padding-left: var(--space);
    }
    p-slider {
      flex: 1;
    }
  `,
  host: { class: 'form-field' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SliderFieldComponent {
  readonly value = model.required<number>();
  readonly label = input.required<string>();
  readonly min = input.required<number>();
  /**
   * Also decides how wide the number field is: 10 with one decimal and the suffix " s" makes 4 + 2
   * = 6ch, plus 2.5rem.
   */
  readonly max = input.required<number>();
  readonly step = input.required<number>();
  /** Digits behind the comma. */
  readonly decimals = input(0);
  /** Stands behind the number. */
  readonly suffix = input('');
  /** The slider's ends don't hold for what is typed. */
  readonly typesBeyond = input(false, { transform: booleanAttribute });
  readonly disabled = input(false, { transform: booleanAttribute });

  /**
   * Templates reach only members of the class, not imported functions.
   */
  protected readonly replaceZero = replaceZero;
  protected readonly id = `slider-field-${count++}`;
  /** Room for the largest number. */
  protected readonly width = computed(() => `calc(${this.max().toFixed(this.decimals()).length + this.suffix().length}ch + 2.5rem)`);

  protected change(value: number | null | undefined): void {
    // A missing value leaves the model as it was, so `value` stays a number; 0 does get through.
    if (value != null) this.value.set(value);
  }
}
