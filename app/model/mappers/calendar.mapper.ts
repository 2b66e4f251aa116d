import type { Panel } from '../board/panel';
import { Calendar } from '../calendars/calendar';
import { CalendarDayPanel } from '../calendars/calendar-day-panel';
import { CalendarEvent } from '../calendars/calendar-event';
import type { CalendarRecurrenceRule } from '../calendars/calendar-recurrence-rule';
import { type Incomplete, given, momentText, readEach, readOptional } from './reading';
import type { CalendarDayPanelRecord, CalendarEventRecord, CalendarRecord } from './records/calendar.record';
import type { PanelAnswer } from './records/panel.record';

/** Reads the panels inside calendars and events. */
type PanelReader = (answer: Incomplete<PanelAnswer>) => Panel;

export function fromCalendarDto(record: Incomplete<CalendarRecord>, readPanel: PanelReader): Calendar {
  return new Calendar(
    given(record.id, 0, 'id of a calendar'),
    given(record.name, '', 'name of a calendar'),
    record.showTimeInPanelText ?? false,
    record.showWholeWeek ?? false,
    readEach(record.dayPanels ?? [], 'day panels of a calendar', (dayPanel) => fromCalendarDayPanelDto(dayPanel, readPanel)),
    record.creatorId ?? '',
    momentText(record.createdAt ?? ''),
    record.editorId ?? '',
    momentText(record.lastEditedAt ?? ''),
    `${record.creatorFirstName ?? ''} ${record.creatorLastName ?? ''}`,
    `${record.editorFirstName ?? ''} ${record.editorLastName ?? ''}`,
  );
}

export function fromCalendarDayPanelDto(record: Incomplete<CalendarDayPanelRecord>, readPanel: PanelReader): CalendarDayPanel {
  return new CalendarDayPanel(
    given(record.id, 0, 'id of a day panel'),
    given(record.dayOfWeek, 1, 'weekday of a day panel'),
    given(record.panelId, 0, 'panel id of a day panel'),
    readOptional(record.panel, 'panel of a weekday', readPanel) ?? {},
    given(record.calendarId, 0, 'calendar of a day panel'),
  );
}

export function fromCalendarEventDto(record: Incomplete<CalendarEventRecord>, readPanel: PanelReader): CalendarEvent {
  const date = given(record.date, '', 'date of an event');
  return new CalendarEvent(
    given(record.id, 0, 'id of an event'),
    given(record.title, '', 'title of an event'),
    date,
    given(record.startTime, date, 'start of an event'),
    given(record.endTime, date, 'end of an event'),
    given(record.calendarId, 0, 'calendar of an event'),
    given(record.panelId, 0, 'panel id of an event'),
    readOptional(record.panel, 'panel of an event', readPanel),
    record.recurrenceRuleId ?? undefined,
    // Kept as it came: it goes back to the service when the series is changed.
    (record.recurrenceRule as CalendarRecurrenceRule | null | undefined) ?? undefined,
    record.exceptionDate ?? undefined,
    record.deleted ?? undefined,
  );
}
