/** The span that a calendar view shows: its `viewType`. */
export enum RecurrenceKind {
  Day = 0,
  Week = 1,
  /** Monday to Friday. */
  WeekDays = 2,
  WeekEnds = 3,
}

export function recurrenceOptions(): { label: string; value: RecurrenceKind }[] {
  return [
    { label: 'Tag', value: RecurrenceKind.Day },
    { label: 'Woche', value: RecurrenceKind.Week },
    { label: 'Wochentage', value: RecurrenceKind.WeekDays },
    { label: 'Wochenende', value: RecurrenceKind.WeekEnds },
  ];
}
