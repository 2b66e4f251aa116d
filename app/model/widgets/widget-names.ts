/*
 * Turns the stored values of widgets into the German words that people see or hear. Types are
 * stored as positions and prepositions as keys, so both are looked up in the option lists; the
 * spoken name builds on these two lookups.
 */
import type { WeatherWidgetRequest, WidgetContentRequest } from '../mappers/records/widget.record';
import { type DateTimeWidgetType, WidgetTypeConstants } from './date-time-settings';
import { LocationPrefixOptions } from './weather-settings';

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

/** @param type as stored */
export function dateTimeLabel(type: number): string | undefined {
  // The number is a place in `WidgetTypeConstants`, not in the options: 3 gives `daytime` and so
  // "Tageszeit". A number outside the list gives undefined.
  return DateTimeTypeOptions.find(({ value }) => value === WidgetTypeConstants[type])?.description;
}

/** "in Berlin" */
export function placeOf({ location: { locationPrefix, location } }: WeatherWidgetRequest): string {
  // A stored prefix that isn't in the list falls back to "in".
  const prefix = LocationPrefixOptions.find(({ value }) => value === locationPrefix) ?? LocationPrefixOptions[0];
  return `${prefix.description} ${location}`;
}

/** For people who only hear it: "Wetter in Berlin", "Uhr". */
export function spokenWidgetName({ weather, dateTime }: WidgetContentRequest): string | undefined {
  // Weather wins if a widget has both. The expression cuts off the bracket: "Uhr (Digital)"
  // becomes "Uhr".
  return weather ? `Wetter ${placeOf(weather)}` : dateTime && dateTimeLabel(dateTime.type)?.replace(/ \(.*/, '');
}
