import { ChangeDetectionStrategy, Component, input, model } from '@angular/core';
import { ButtonedNumberInputComponent } from './buttoned-number-input.component';

/** How many seconds nobody has to be there until something happens; with 0 it never does. */
@Component({
  selector: 'frontend-idle-time',
  imports: [ButtonedNumberInputComponent],
  template: `
    <ui-buttoned-number-input
      fluid
      suffix=" Sekunden"
      [label]="seconds() > 0 ? label() : offLabel()"
      [min]="0"
      [step]="10"
      [(value)]="seconds"
    />
  `,
  styles: ':host { display: contents; }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class IdleTimeComponent {
  readonly seconds = model.required<number>();
  /** "{value}" stands for the number. */
  readonly label = input.required<string>();
  readonly offLabel = input.required<string>();
}
