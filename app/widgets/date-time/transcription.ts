import type { Dayjs } from 'dayjs';
import type { DateTimeTypeSettings } from '../../model/widgets/date-time-settings';
import { daytimeAt } from './daytimes';
import { seasonOf } from './seasons';
import { dayOrdinalWord, monthName, weekdayName } from './spoken-date-words';

interface Placeholder {
  description: string;
  value: string;
  /** What is spoken in its place. */
  fill(time: Dayjs, settings: DateTimeTypeSettings): string | number;
}

/** In the order in which editors list and complete them. */
export const TranscriptionPlaceholders: readonly Placeholder[] = [
  { description: 'Stunden', value: '{hour}', fill: (time) => time.hour() },
  { description: 'Minuten', value: '{minute}', fill: (time) => time.minute() },
  { description: 'Sekunden', value: '{second}', fill: (time) => time.second() },
  { description: 'Tag', value: '{day}', fill: (time) => dayOrdinalWord(time.date()) },
  { description: 'Monat', value: '{month}', fill: (time) => monthName(time.month() + 1) },
  { description: 'Jahr', value: '{year}', fill: (time) => time.year() },
  { description: 'Wochentag', value: '{dayOfWeek}', fill: (time) => weekdayName(time.day()) },
  { description: 'Tageszeit', value: '{daytime}', fill: (time, { daytimeHours }) => daytimeAt(time.hour(), daytimeHours)?.name ?? '' },
  { description: 'Jahreszeit', value: '{season}', fill: (time, { seasons }) => seasonOf(time, seasons).name },
];

/** The text of the settings as it is spoken at this time. Words in braces that mean nothing stay as they are. */
export function fillTranscription(settings: DateTimeTypeSettings, time: Dayjs): string {
  return TranscriptionPlaceholders.reduce(
    (text, { value, fill }) => text.replaceAll(value, () => String(fill(time, settings))),
    settings.transcriptionTemplate,
  );
}
