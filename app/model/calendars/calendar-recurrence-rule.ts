/** A series of events, as the service keeps it. */
export interface CalendarRecurrenceRule {
  id: number;
  frequency: 'daily' | 'weekly' | 'monthly' | 'yearly';
  /** Every how many days, weeks, months or years. */
  interval: number;
  /** Dates and times are local wall-clock time written as universal time. */
  startDate: string;
  /** Null: without end. */
  endDate?: string | null;
  /** Seven characters "0" or "1", Sunday first. */
  daysOfWeek?: string | null;
  /** 1 to 4 for the first to fourth week of the month, 0 for the last. */
  weekOfMonth?: number | null;
  title: string;
  startTime: string;
  endTime: string;
  calendarId: number;
  panelId: number;
}
