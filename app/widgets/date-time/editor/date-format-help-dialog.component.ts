/*
 * Fills a help table with the tokens of a text clock's format. Each row has the token, its
 * meaning, a fixed example and the present time, which follows the signal that the opener of the
 * dialog passes in.
 */
import { ChangeDetectionStrategy, Component, type Signal, computed } from '@angular/core';
import dayjs, { type Dayjs } from 'dayjs';
import { injectDialog } from '../../../core/dialogs/dialogs';
import { DateFormatTokens, formatTime } from '../displays/date-format';
import { HelpTableComponent } from './help-table.component';

/**
 * Single digits show what a token pads: H gives 8, HH gives 08.
 */
const example = dayjs('2026-01-01T08:05:01').locale('de');

@Component({
  selector: 'frontend-date-format-help-dialog',
  imports: [HelpTableComponent],
  template: `<widget-help-table [columns]="['Platzhalter', 'Bedeutung', 'Beispiel', 'Beispiel (jetzt)']" [rows]="rows()" />`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DateFormatHelpDialogComponent {
  /** The running time of whoever asks for help. */
  private readonly time = injectDialog<Signal<Dayjs>>('Dialog Data is missing').data;

  protected readonly rows = computed(() =>
    DateFormatTokens.map(({ value, description }) => [value, description, formatTime(example, value), formatTime(this.time(), value)]),
  );
}
