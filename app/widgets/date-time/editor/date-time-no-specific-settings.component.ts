/*
 * Tells that there is nothing to set, for the types that have no case of their own in the second
 * step.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';

@Component({
  selector: 'widget-date-time-no-specific-settings',
  template: `Dieser Anzeigetyp benötigt keine spezifischen Einstellungen`,
  host: { class: 'state' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DateTimeNoSpecificSettingsComponent {}
