/*
 * Lets the user choose the display type and the time zone of a widget. The component holds its own
 * copy of the settings, begun from the input or from defaults. Each choice is merged into that
 * copy, and the whole copy is emitted rather than the change.
 */
import { ChangeDetectionStrategy, Component, type OnInit, computed, input, linkedSignal, output } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { Select } from 'primeng/select';
import type { DateTimeCommonSettings } from '../../../model/widgets/date-time-settings';
import { DateTimeTypeOptions } from '../../../model/widgets/widget-names';
import { ownTimezone } from '../date-factory';

/** What a new widget begins with. */
export function createDefaultDateTimeCommonSettings(): DateTimeCommonSettings {
  // The first option is the default type, so the order of DateTimeTypeOptions matters.
  return { timezone: ownTimezone(), type: DateTimeTypeOptions[0].value };
}

/** What to show, and the time of which place. */
@Component({
  selector: 'widget-date-time-common',
  imports: [FormsModule, Select],
  template: `
    <div class="form-field">
      <label for="widget-type">Anzeigetyp:</label>
      <p-select
        appendTo="body"
        inputId="widget-type"
        ariaLabel="Anzeigetyp"
        optionLabel="description"
        optionValue="value"
        scrollHeight="25rem"
        [fluid]="true"
        [options]="types"
        [ngModel]="settings().type"
        (ngModelChange)="change({ type: $event, unknownType: undefined })"
      />
    </div>
    <div class="form-field">
      <label for="widget-timezone">Zeitzone:</label>
      <p-select
        appendTo="body"
        inputId="widget-timezone"
        ariaLabel="Zeitzone"
        filterPlaceholder="Suchen"
        emptyFilterMessage="Keine Zeitzone gefunden"
        [filter]="true"
        [fluid]="true"
        [options]="timezones()"
        [ngModel]="settings().timezone"
        (ngModelChange)="change({ timezone: $event })"
      />
    </div>
  `,
  host: { class: 'dialog-body' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DateTimeCommonSettingsComponent implements OnInit {
  readonly initialSettings = input<DateTimeCommonSettings>();
  /** At the start and after each change. */
  readonly currentSettings = output<DateTimeCommonSettings>();

  protected readonly types = DateTimeTypeOptions;
  /**
   * Can be written to, but begins again from the input when that gets another value, dropping
   * choices made since.
   */
  protected readonly settings = linkedSignal(() => this.initialSettings() ?? createDefaultDateTimeCommonSettings());
  /** Browsers leave out some that they know, such as UTC. */
  protected readonly timezones = computed(() =>
    [...new Set([...Intl.supportedValuesOf('timeZone'), ownTimezone(), this.settings().timezone])].sort(),
  );

  /**
   * Inputs have their values here, not yet in the constructor. The parent thus gets settings even
   * if the user changes nothing.
   */
  ngOnInit(): void {
    this.currentSettings.emit(this.settings());
  }

  protected change(changes: Partial<DateTimeCommonSettings>): void {
    // A key given as undefined overwrites too: choosing a type clears unknownType this way, and
    // the zone stays.
    this.settings.update((settings) => ({ ...settings, ...changes }));
    this.currentSettings.emit(this.settings());
  }
}
