import type { CalendarRecurrenceRule } from '../../calendars/calendar-recurrence-rule';
import type { RecurrenceKind } from '../../options/recurrence-kind';
import type { PanelAnswer } from './panel.record';

export interface CalendarDayPanelRecord {
  id: number;
  /** 1 Monday to 7 Sunday. */
  dayOfWeek: number;
  panelId: number;
  calendarId: number;
  panel?: PanelAnswer | null;
}

export interface CalendarRecord {
  id: number;
  name: string;
  showTimeInPanelText: boolean;
  showWholeWeek: boolean;
  dayPanels?: CalendarDayPanelRecord[] | null;
  creatorId: string;
  /** Date text. */
  createdAt: string;
  creatorFirstName: string;
  creatorLastName: string;
  editorId: string;
  /** Date text. */
  lastEditedAt: string;
  editorFirstName: string;
  editorLastName: string;
}

/** Dates and times are local wall-clock time written as universal time. */
export interface CalendarEventRecord {
  /** 0 for an occurrence of a series that isn't stored by itself. */
  id: number;
  title: string;
  date: string;
  startTime: string;
  endTime: string;
  calendarId: number;
  panelId: number;
  panel?: PanelAnswer | null;
  recurrenceRuleId?: number | null;
  recurrenceRule?: CalendarRecurrenceRule | null;
  exceptionDate?: string | null;
  deleted?: boolean | null;
}

/** What a calendar shows on a screen; used as it comes. */
export interface CalendarViewRecord {
  /** Of the view, not of the calendar. */
  id: number;
  calendarId: number;
  /** Further calendars shown in the view. */
  additionalCalendarIds: number[];
  viewType: RecurrenceKind;
  allowDateChange: boolean;
  showDateRange: boolean;
}
