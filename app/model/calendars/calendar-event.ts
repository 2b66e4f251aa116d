import type { Panel } from '../board/panel';
import type { CalendarRecurrenceRule } from './calendar-recurrence-rule';

/** Dates and times stay the text that the service sends: local wall-clock time written as universal time. */
export class CalendarEvent {
  constructor(
    /** 0 for an occurrence of a series that isn't stored by itself. */
    readonly id: number,
    readonly title: string,
    readonly date: string,
    readonly startTime: string,
    readonly endTime: string,
    readonly calendarId: number,
    readonly panelId: number,
    readonly panel: Panel | undefined,
    /** The series that the event belongs to. */
    readonly recurrenceRuleId?: number | null,
    readonly recurrenceRule?: CalendarRecurrenceRule | null,
    /** Day of the occurrence that this stored event replaces. */
    readonly exceptionDate?: string | null,
    /** The occurrence is cancelled. */
    readonly deleted?: boolean | null,
  ) {}
}
