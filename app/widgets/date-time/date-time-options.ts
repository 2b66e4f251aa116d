import { FontFamilies } from '../../model/options/font-families';
import type { DateTimeTypeSettings, DateTimeWidgetType } from '../../model/widgets/date-time-settings';

/** The first one is the default. */
export const DateTimeTypeOptions: { description: string; value: DateTimeWidgetType }[] = [
  { description: 'Uhr (Analog)', value: 'clockAnalog' },
  { description: 'Uhr (Digital)', value: 'clockDigital' },
  { description: 'Uhr (Text)', value: 'clockText' },
  { description: 'Tageszeit', value: 'daytime' },
  { description: 'Tag', value: 'dateDay' },
  { description: 'Monat', value: 'dateMonth' },
  { description: 'Kalenderblatt', value: 'dateCalendar' },
  { description: 'Jahreszeit', value: 'season' },
];

/** Stands for a spoken text that nobody has written yet. */
export const UNWRITTEN = '?';

/** Whether a widget with this text for its speech has anything to say. */
export function canSpeak(transcriptionTemplate: string): boolean {
  return !['', UNWRITTEN].includes(transcriptionTemplate.trim());
}

/** A new record each time: callers change theirs. */
export function createDefaultDateTimeTypeSettings(): DateTimeTypeSettings {
  return {
    imageSet: 'vandrelta.metacom',
    transcriptionTemplate: UNWRITTEN,
    daytimeHours: '666661112222344444555566',
    seasons: 'meterological',
    displaySeconds: true,
    format: 'DD.MM.YYYY - HH:mm:ss',
    color: '#000000',
    font: FontFamilies[0].value,
    scale: 1,
  };
}
