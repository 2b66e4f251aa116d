import type { Panel } from '../board/panel';
import type { CalendarRecurrenceRule } from './calendar-recurrence-rule';

/** Dates and times stay the text that the service sends: local wall-clock time written as universal time. */
export interface CalendarEvent {
  /** 0 for an occurrence of a series that isn't stored by itself. */
  readonly id: number;
  readonly title: string;
  readonly date: string;
  readonly startTime: string;
  readonly endTime: string;
  readonly calendarId: number;
  readonly panelId: number;
  readonly panel?: Panel;
  /** The series that the event belongs to. */
  readonly recurrenceRuleId?: number;
  readonly recurrenceRule?: CalendarRecurrenceRule;
  /** Day of the occurrence that this stored event replaces. */
  readonly exceptionDate?: string;
  /** The occurrence is cancelled. */
  readonly deleted?: boolean;
}

/**
 * What is sent of an event. Dates and times that were chosen here are local wall-clock time dressed as universal time;
 * others go back as they came.
 */
export interface CalendarEventDraft {
  readonly title: string;
  readonly date: Date | string;
  readonly startTime: Date | string;
  readonly endTime: Date | string;
  readonly calendarId: number;
  readonly panelId: number;
  readonly recurrenceRuleId?: number;
  readonly exceptionDate?: Date | string;
  readonly deleted?: boolean;
}
