import { ChangeDetectionStrategy, Component, input, model } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { InputNumber } from 'primeng/inputnumber';
import { Slider } from 'primeng/slider';

/** How fast a text is spoken; 1 is normal. */
@Component({
  selector: 'dadez-ui-speed-selection',
  imports: [FormsModule, InputNumber, Slider],
  template: `
    <label for="speech-speed">Geschwindigkeit:</label>
    <div>
      <p-slider
        ariaLabel="Geschwindigkeit"
        [min]="0.5"
        [max]="1.5"
        [step]="0.1"
        [disabled]="disabled()"
        [ngModel]="speed()"
        (ngModelChange)="speed.set($event)"
      />
      <p-inputnumber
        inputId="speech-speed"
        locale="de-DE"
        suffix="x"
        [allowEmpty]="false"
        [min]="0.5"
        [max]="1.5"
        [step]="0.1"
        [minFractionDigits]="1"
        [maxFractionDigits]="1"
        [inputStyle]="{ width: '5rem' }"
        [disabled]="disabled()"
        [ngModel]="speed()"
        (ngModelChange)="speed.set($event)"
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
export class SpeedSelectionComponent {
  readonly disabled = input(false);
  readonly speed = model(1);
}
