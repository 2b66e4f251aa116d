/*
 * Shows a toggle for each panel setting, beside a box that decides whether it is written. The rows
 * are drawn from one table that links each value to its switch, so a further setting needs only a
 * further row there. Toggle and box write into separate models through setIn, and the parent gets
 * the new records.
 */
import { ChangeDetectionStrategy, Component, model } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { ToggleSwitch } from 'primeng/toggleswitch';
import type { BulkSettings, BulkSettingsSwitches } from '../../../core/boards/selected-panels.service';
import { setIn } from './changing-record';
import { OptionalSettingComponent } from './optional-setting.component';

/** How panels behave for learners. */
@Component({
  selector: 'frontend-mpe-learningsystem-tab',
  imports: [FormsModule, OptionalSettingComponent, ToggleSwitch],
  template: `
    @for (row of rows; track row.value) {
      <frontend-optional-setting
        [label]="row.tip"
        [name]="row.label"
        [isOn]="activateSettings()[row.flag]"
        (isOnChange)="switch(row.flag, $event)"
      >
        <p-toggleswitch
          [disabled]="!activateSettings()[row.flag]"
          [inputId]="row.value"
          [ngModel]="settings()[row.value]"
          (ngModelChange)="set(row.value, $event)"
        />
        <label [for]="row.value">{{ row.label }}</label>
      </frontend-optional-setting>
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MultiPanelLearningSystemTabComponent {
  /**
   * Off is a value here like any other: a ticked box with its toggle off writes false into the
   * panels.
   */
  readonly settings = model.required<BulkSettings>();
  readonly activateSettings = model.required<BulkSettingsSwitches>();

  /**
   * value is the key in the settings, flag the key in the switches; they differ for logActivity
   * and logUserActivity. The literal types kept by as const let the template use both as keys.
   * value also serves as the id that joins label and toggle, so it must be unique.
   */
  protected readonly rows = [
    { value: 'logActivity', flag: 'logUserActivity', tip: 'Nutzeraktivitäten', label: 'Nutzeraktivitäten aufzeichnen' },
    {
      value: 'showEachResultImmediately',
      flag: 'showEachResultImmediately',
      tip: 'Nutzeraktivitäten',
      label: 'Ergebnis nach jeder Frage',
    },
    {
      value: 'enableZooming',
      flag: 'enableZooming',
      tip: 'Zoomen von Bildern in Aufgaben aktivieren',
      label: 'Zoomen von Bildern in Aufgaben aktivieren',
    },
  ] as const;

  /**
   * Takes a key from the value column of the rows, not from the flag column.
   */
  protected set(key: keyof BulkSettings, isOn: boolean): void {
    setIn(this.settings, key, isOn);
  }

  /**
   * Takes a key from the flag column and leaves the value as it is.
   */
  protected switch(key: keyof BulkSettingsSwitches, isOn: boolean): void {
    setIn(this.activateSettings, key, isOn);
  }
}
