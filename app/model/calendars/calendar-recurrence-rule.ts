/** A series of events, as the service keeps it. */
export interface CalendarRecurrenceRule {
  /** Events hold it as their `recurrenceRuleId`; within them services may leave it out. */
  readonly id?: number;
  readonly frequency: 'daily' | 'weekly' | 'monthly' | 'yearly';
  /** Every how many days, weeks, months or years. */
  readonly interval: number;
  /** Dates and times are local wall-clock time written as universal time. */
  readonly startDate: string;
  /** Null: without end. */
  readonly endDate?: string | null;
  /** Seven characters "0" or "1", Sunday first. */
  readonly daysOfWeek?: string | null;
  /** 1 to 4 for the first to fourth week of the month, 0 for the last. */
  readonly weekOfMonth?: number | null;
  readonly title: string;
  readonly startTime: string;
  readonly endTime: string;
  readonly calendarId: number;
  readonly panelId: number;
}

/**
 * What is sent of a series. Dates and times that were chosen here are local wall-clock time dressed as universal time;
 * others go back as they came.
 */
export interface RecurrenceRuleDraft extends Omit<CalendarRecurrenceRule, 'id' | 'startDate' | 'endDate' | 'startTime' | 'endTime'> {
  readonly startDate: Date | string;
  /** Null: without end. */
  readonly endDate: Date | string | null;
  readonly startTime: Date | string;
  readonly endTime: Date | string;
}
