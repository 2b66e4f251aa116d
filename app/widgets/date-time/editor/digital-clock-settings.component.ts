/*
 * Offers a single switch for the seconds. It keeps no state: the switch shows what the settings
 * say, and a change goes up as a complete copy, whose return through the input updates the switch.
 */
import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import type { DateTimeCommonSettings, DateTimeTypeSettings } from '../../../model/widgets/date-time-settings';
import { SwitchRowComponent } from '../../../staff-kit/switch-row.component';
import { DigitalClockImageSetService } from '../../image-sets/image-set.services';
import { keptImageSet } from './kept-image-set';

@Component({
  selector: 'widget-date-time-clock-digital-settings',
  imports: [SwitchRowComponent],
  template: `<frontend-switch-row label="Sekunden anzeigen" [checked]="settings().displaySeconds" (checkedChange)="change($event)" />`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DigitalClockSettingsComponent {
  readonly settings = input.required<DateTimeTypeSettings>();
  readonly commonSettings = input.required<DateTimeCommonSettings>();
  readonly settingsChange = output<DateTimeTypeSettings>();

  /**
   * Created with the component, so that the available sets are being loaded before the first
   * change asks for them.
   */
  private readonly keptImageSet = keptImageSet(DigitalClockImageSetService);

  protected change(displaySeconds: boolean): void {
    // The image set is looked at only when something changes; merely opening the editor leaves the
    // stored one alone.
    this.settingsChange.emit({ ...this.settings(), displaySeconds, imageSet: this.keptImageSet(this.settings().imageSet) });
  }
}
