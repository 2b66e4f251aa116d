export interface Weekday {
  label: string;
  /** As stored in display times and recurrence rules. */
  code: string;
}

/** Monday first. */
export const Weekdays: Weekday[] = [
  { label: 'Montag', code: 'MO' },
  { label: 'Dienstag', code: 'TU' },
  { label: 'Mittwoch', code: 'WE' },
  { label: 'Donnerstag', code: 'TH' },
  { label: 'Freitag', code: 'FR' },
  { label: 'Samstag', code: 'SA' },
  { label: 'Sonntag', code: 'SU' },
];
