/*
 * Reads calendars, their day panels and their events from the service's records. How a panel is
 * read comes in as a function, so this code doesn't depend on a mapper for panels; the calendar
 * passes it on to its day panels, and events use it directly.
 */
import type { Panel } from '../board/panel';
import type { Calendar } from '../calendars/calendar';
import type { CalendarDayPanel } from '../calendars/calendar-day-panel';
import type { CalendarEvent } from '../calendars/calendar-event';
import type { CalendarRecurrenceRule } from '../calendars/calendar-recurrence-rule';
import { type Incomplete, given, momentText, readEach, readOptional } from './reading';
import type { CalendarDayPanelRecord, CalendarEventRecord, CalendarRecord } from './records/calendar.record';
import type { PanelAnswer } from './records/panel.record';

/** Reads the panels inside calendars and events. */
type PanelReader = (answer: Incomplete<PanelAnswer>) => Panel;

/**
 * Missing switches count as off and missing day panels as an empty list. The ids and times of
 * creator and editor become empty texts, so screens needn't check them for null.
 */
export function fromCalendarDto(record: Incomplete<CalendarRecord>, readPanel: PanelReader): Calendar {
  return {
    id: given(record.id, 0, 'id of a calendar'),
    name: given(record.name, '', 'name of a calendar'),
    showTimeInPanelText: record.showTimeInPanelText ?? false,
    showWholeWeek: record.showWholeWeek ?? false,
    dayPanels: readEach(record.dayPanels ?? [], 'day panels of a calendar', (dayPanel) => fromCalendarDayPanelDto(dayPanel, readPanel)),
    creatorId: record.creatorId ?? '',
    createdAt: momentText(record.createdAt ?? ''),
    editorId: record.editorId ?? '',
    lastEditedAt: momentText(record.lastEditedAt ?? ''),
    creatorName: `${record.creatorFirstName ?? ''} ${record.creatorLastName ?? ''}`,
    editorName: `${record.editorFirstName ?? ''} ${record.editorLastName ?? ''}`,
  };
}

export function fromCalendarDayPanelDto(record: Incomplete<CalendarDayPanelRecord>, readPanel: PanelReader): CalendarDayPanel {
  // The panel's id and the panel itself are read separately: the id is kept even where the answer
  // doesn't bring the panel along.
  return {
    id: given(record.id, 0, 'id of a day panel'),
    dayOfWeek: given(record.dayOfWeek, 1, 'weekday of a day panel'),
    panelId: given(record.panelId, 0, 'panel id of a day panel'),
    panel: readOptional(record.panel, 'panel of a weekday', readPanel),
    calendarId: given(record.calendarId, 0, 'calendar of a day panel'),
  };
}

export function fromCalendarEventDto(record: Incomplete<CalendarEventRecord>, readPanel: PanelReader): CalendarEvent {
  // Read first because it also stands in for a missing start or end. An event with a start but no
  // end keeps its start and gets the bare date as its end.
  const date = given(record.date, '', 'date of an event');
  // The optional fields at the end turn null into undefined. So deleted has three outcomes, true,
  // false or not stated, unlike the switches of a calendar, which fall back to false.
  return {
    id: given(record.id, 0, 'id of an event'),
    title: given(record.title, '', 'title of an event'),
    date,
    startTime: given(record.startTime, date, 'start of an event'),
    endTime: given(record.endTime, date, 'end of an event'),
    calendarId: given(record.calendarId, 0, 'calendar of an event'),
    panelId: given(record.panelId, 0, 'panel id of an event'),
    panel: readOptional(record.panel, 'panel of an event', readPanel),
    recurrenceRuleId: record.recurrenceRuleId ?? undefined,
    // Kept as it came: it goes back to the service when the series is changed.
    recurrenceRule: (record.recurrenceRule as CalendarRecurrenceRule | null | undefined) ?? undefined,
    exceptionDate: record.exceptionDate ?? undefined,
    deleted: record.deleted ?? undefined,
  };
}
