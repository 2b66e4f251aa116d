/*
 * Lets people set the speed of speech with a slider from 0.5 to 1.5 in steps of 0.1, and shares
 * the value with the parent in both directions.
 */
import { ChangeDetectionStrategy, Component, input, model } from '@angular/core';
import { SliderFieldComponent } from '../../staff-kit/number-input/slider-field.component';

/** How fast a text is spoken; 1 is normal. */
@Component({
  selector: 'dadez-ui-speed-selection',
  imports: [SliderFieldComponent],
  template: `
    <frontend-slider-field
      suffix="x"
      [label]="label()"
      [min]="0.5"
      [max]="1.5"
      [step]="0.1"
      [decimals]="1"
      [disabled]="disabled()"
      [(value)]="speed"
    />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SpeedSelectionComponent {
  readonly label = input('Geschwindigkeit:');
  readonly disabled = input(false);
  readonly speed = model(1);
}
