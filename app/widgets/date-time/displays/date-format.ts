import type { Dayjs } from 'dayjs';

/** The tokens of a text clock's format, as its help lists them. */
export const DateFormatTokens = [
  { value: 'YY', description: 'Jahr (2 Ziffern)' },
  { value: 'YYYY', description: 'Jahr (4 Ziffern)' },
  { value: 'M', description: 'Monat' },
  { value: 'MM', description: 'Monat (2 Ziffern)' },
  { value: 'MMM', description: 'Monat (kurz)' },
  { value: 'MMMM', description: 'Monat (lang)' },
  { value: 'D', description: 'Tag' },
  { value: 'DD', description: 'Tag (2 Ziffern)' },
  { value: 'dd', description: 'Wochentag (2 Zeichen)' },
  { value: 'd', description: 'Wochentagnummer (Sonntag = 0)' },
  { value: 'ddd', description: 'Wochentag (kurz)' },
  { value: 'dddd', description: 'Wochentag (ganz)' },
  { value: 'H', description: 'Stunde' },
  { value: 'HH', description: 'Stunde (2 Ziffern)' },
  { value: 'h', description: 'Stunde (12 Stunden System)' },
  { value: 'hh', description: 'Stunde (12 Stunden System; 2 Ziffern)' },
  { value: 'm', description: 'Minute' },
  { value: 'mm', description: 'Minute (2 Ziffern)' },
  { value: 's', description: 'Sekunde' },
  { value: 'ss', description: 'Sekunde 2 Ziffern' },
  { value: 'Z', description: 'Abstand zu UTC' },
  { value: 'ZZ', description: 'Abstand zu UTC (kurz)' },
  { value: 'a', description: 'am/pm' },
  { value: 'A', description: 'AM/PM' },
  { value: '[YYYY] YYYY', description: 'Escape-Zeichen (Klammern)' },
];

/** An empty format gives an empty text, and what is no token stays as it is: the date library has ideas of its own. */
export function formatTime(time: Dayjs, format: string): string {
  const escaped = format.replace(/\[[^\]]+]|Y{1,4}/g, (part) => (part === 'Y' || part === 'YYY' ? `[${part}]` : part));
  return escaped && time.format(escaped);
}
