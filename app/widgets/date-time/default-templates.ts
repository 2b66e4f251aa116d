/*
 * Holds a German sentence for each display type; fillTranscription puts the present values in
 * place of the braces, and the widget describes its silent pictures with these sentences.
 */
import type { DateTimeWidgetType } from '../../model/widgets/date-time-settings';

const time = 'Es ist {hour} Uhr {minute}.';
const date = 'Heute ist der {day} {month}.';

/** What each type says as a rule. */
export const defaultTemplates: Record<DateTimeWidgetType, string> = {
  clockAnalog: time,
  clockDigital: time,
  clockText: 'Heute ist der {day} {month} und es ist {hour} Uhr {minute}.',
  daytime: 'Es ist {daytime}.',
  dateDay: date,
  dateMonth: date,
  dateCalendar: 'Heute ist {dayOfWeek} der {day} {month}.',
  season: 'Es ist {season}.',
};
