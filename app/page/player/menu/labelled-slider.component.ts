/*
 * Draws a range input between a button and a percentage, and reports what people do with it
 * through two outputs. It stores no value: a movement is emitted, and the parent has to pass the
 * new value and percent back in.
 */
import { ChangeDetectionStrategy, Component, booleanAttribute, computed, input, output } from '@angular/core';
import { IconComponent } from '../../../shell/icon/icon.component';

/** A slider with a button that says what it changes, and its value in percent. */
@Component({
  selector: 'frontend-labelled-slider',
  imports: [IconComponent],
  template: `
    <button type="button" [attr.aria-label]="iconLabel()" [attr.title]="iconLabel()" (click)="iconClick.emit()">
      <frontend-icon [name]="icon()" [size]="40" color="dadez-blue" />
    </button>
    <input
      type="range"
      [attr.aria-label]="label()"
      [attr.aria-valuetext]="percent() + ' %'"
      [min]="min()"
      [max]="max()"
      [step]="step()"
      [value]="value()"
      [style.--filled.%]="filled()"
      (input)="slide($event)"
    />
    <output>{{ percent() }}%</output>
  `,
  styleUrl: './labelled-slider.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { '[class.vertical]': 'vertical()' },
})
export class LabelledSliderComponent {
  /**
   * Names the range input for screen readers; the button has a name of its own.
   */
  readonly label = input.required<string>();
  readonly icon = input.required<string>();
  /** What a touch on the icon does. */
  readonly iconLabel = input.required<string>();
  /**
   * The position between min and max, in the parent's unit.
   */
  readonly value = input.required<number>();
  /**
   * Shown and read out as it comes; it is not worked out from value, so the parent must keep the
   * two in step.
   */
  readonly percent = input.required<number>();
  readonly min = input(0);
  readonly max = input(100);
  readonly step = input(1);
  readonly vertical = input(false, { transform: booleanAttribute });

  /**
   * The name pairs with the input "value", which lets parents bind both at once with [(value)].
   */
  readonly valueChange = output<number>();
  readonly iconClick = output<void>();

  /**
   * How much of the track is coloured, in percent. With min 20, max 40 and value 25 it is (25 -
   * 20) / (40 - 20) * 100 = 25. The two limits must differ, as their distance is the divisor.
   */
  protected readonly filled = computed(() => ((this.value() - this.min()) / (this.max() - this.min())) * 100);

  /**
   * Runs on each "input" event, so while the thumb is still moving. valueAsNumber spares parsing
   * the input's text.
   */
  protected slide({ target }: Event): void {
    this.valueChange.emit((target as HTMLInputElement).valueAsNumber);
  }
}
