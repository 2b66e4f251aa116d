/*
 * Turns a display time into a short German label: the option picks the sentence, and the dates or
 * weekdays fill it.
 */
import { Pipe, type PipeTransform } from '@angular/core';
import type { DisplayTimeOption } from '../../model/options/display-time-option';

const full: Intl.DateTimeFormatOptions = { day: '2-digit', month: '2-digit', year: 'numeric' };
/**
 * Leaves out the year, since such a period returns each year: 1 March reads 01.03.
 */
const yearly: Intl.DateTimeFormatOptions = { day: '2-digit', month: '2-digit' };

/** Says in a few words when something is shown. */
@Pipe({ name: 'displayTime' })
export class DisplayTimeLabelPipe implements PipeTransform {
  transform(data: DisplayTimeOption | undefined): string {
    // Takes the format as an argument because the same date is shown with or without its year,
    // depending on the option.
    const start = (format: Intl.DateTimeFormatOptions) => data?.startDate?.toLocaleDateString('de-DE', format);
    const end = (format: Intl.DateTimeFormatOptions) => data?.endDate?.toLocaleDateString('de-DE', format);
    switch (data?.option) {
      case 'Anzeigen bis':
        return `Anzeige bis ${end(full)}`;
      case 'Anzeigen ab':
        return `Anzeige ab ${start(full)}`;
      case 'Anzeigen zwischen':
        return `Anzeige von ${start(full)} bis ${end(full)}`;
      case 'Anzeigen zwischen (Jährlich)':
        return `Anzeige jährlich zwischen ${start(yearly)} und ${end(yearly)}`;
      case 'Anzeigen an Wochentagen':
        return `Anzeige an jedem ${data.weekdays.map(({ label }) => label).join(', ')}`;
      default:
        // Also reached without data, as the optional chaining then yields undefined for the
        // option.
        return 'Immer anzeigen';
    }
  }
}
