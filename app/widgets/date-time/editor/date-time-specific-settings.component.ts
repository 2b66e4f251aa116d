/*
 * Picks the editor that suits the type in the common settings and passes data through without
 * keeping any. Settings go down to the editor, which answers with a complete changed copy; that
 * copy goes up unchanged, and the new value comes down again through the input. Clocks with digits
 * or text, daytimes and seasons have an editor, while other types get a plain sentence.
 */
import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import type { DateTimeCommonSettings, DateTimeTypeSettings } from '../../../model/widgets/date-time-settings';
import { DateTimeNoSpecificSettingsComponent } from './date-time-no-specific-settings.component';
import { DaytimeSettingsComponent } from './daytime-settings.component';
import { DigitalClockSettingsComponent } from './digital-clock-settings.component';
import { SeasonSettingsComponent } from './season-settings.component';
import { TextClockSettingsComponent } from './text-clock-settings.component';

/** What can be set for the chosen type only. */
@Component({
  selector: 'widget-date-time-specific-settings',
  imports: [
    DateTimeNoSpecificSettingsComponent,
    DaytimeSettingsComponent,
    DigitalClockSettingsComponent,
    SeasonSettingsComponent,
    TextClockSettingsComponent,
  ],
  template: `
    @switch (commonSettings().type) {
      @case ('clockDigital') {
        <widget-date-time-clock-digital-settings
          [settings]="settings()"
          [commonSettings]="commonSettings()"
          (settingsChange)="settingsChange.emit($event)"
        />
      }
      @case ('clockText') {
        <widget-date-time-clock-text-settings
          [settings]="settings()"
          [commonSettings]="commonSettings()"
          (settingsChange)="settingsChange.emit($event)"
        />
      }
      @case ('daytime') {
        <widget-date-time-daytime-settings
          [settings]="settings()"
          [commonSettings]="commonSettings()"
          (settingsChange)="settingsChange.emit($event)"
        />
      }
      @case ('season') {
        <widget-date-time-season-settings
          [settings]="settings()"
          [commonSettings]="commonSettings()"
          (settingsChange)="settingsChange.emit($event)"
        />
      }
      @default {
        <widget-date-time-no-specific-settings />
      }
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DateTimeSpecificSettingsComponent {
  /**
   * Its type decides which editor exists: another type destroys the present one and creates the
   * next. The text clock also takes the timezone for its preview from here.
   */
  readonly commonSettings = input.required<DateTimeCommonSettings>();
  /**
   * Holds the fields of all types together, so an editor has to carry along those it does not
   * show.
   */
  readonly settings = input.required<DateTimeTypeSettings>();
  /**
   * The whole settings, not just the changed field: the receiver replaces what it has.
   */
  readonly settingsChange = output<DateTimeTypeSettings>();
}
