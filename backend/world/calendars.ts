/*
 * Makes one calendar with weekly series, single events and two views of it. Days are whole numbers
 * counted from the day on which this runs, so there is always something past and something to
 * come. The tiles are made first, and everything else finds its panel by position in the list of
 * ids that comes back. So the order of week, repeated and once must be the same wherever they are
 * used. The board for calendar tiles has to exist already.
 */
import type { CalendarRecurrenceRule } from '../../app/model/calendars/calendar-recurrence-rule';
import type {
  CalendarDayPanelRecord,
  CalendarEventRecord,
  CalendarRecord,
  CalendarViewRecord,
} from '../../app/model/mappers/records/calendar.record';
import { RecurrenceKind } from '../../app/model/options/recurrence-kind';
import { knownGrids } from '../boards/boards';
import { atTimeOf, localDayOf, weekdayOf } from '../calendars/recurrence';
import type { Store } from '../store/store';
import type { Page } from './pages';
import { BoardFiller, maker, speaks } from './tiles';
import { week } from './topics/week';

/** Numbers of the views to which tiles lead. */
export const calendarViews = { week: 1, day: 2 } as const;

type Repeated = [name: string, picture: string, from: string, to: string, ...weekdays: number[]];
type Once = [name: string, picture: string, from: string, to: string, inDays: number];

/** Weekdays count from 1, Monday. */
const repeated: Repeated[] = [
  ['Morgenrunde', 'waving-hand', '09:00', '09:30', 1, 2, 3, 4, 5],
  ['Mittagessen', 'fork-and-knife-with-plate', '12:00', '13:00', 1, 2, 3, 4, 5],
  ['Schwimmen', 'person-swimming', '15:00', '16:30', 2],
  ['Singen', 'musical-notes', '14:00', '15:00', 3],
  ['Kegeln', 'bowling', '16:00', '17:30', 5],
  ['Ausschlafen', 'person-in-bed', '08:00', '10:00', 6, 7],
];

/**
 * The last number counts days from today: -10 is ten days ago, 1 is tomorrow.
 */
const once: Once[] = [
  ['Waldspaziergang', 'evergreen-tree', '10:00', '12:00', -10],
  ['Gartentag', 'seedling', '11:00', '12:30', -3],
  ['Besuch kommt', 'people-hugging', '15:00', '17:00', 1],
  ['Ausflug in den Zoo', 'elephant', '09:00', '16:00', 9],
];

/** What there is to know beforehand, by the event's name. */
const pages: Record<string, Page[]> = {
  Morgenrunde: [
    { picture: 'waving-hand', text: 'Wir sagen Hallo.' },
    { picture: 'musical-notes', text: 'Wir singen ein Lied.' },
  ],
  Mittagessen: [{ picture: 'fork-and-knife-with-plate', text: 'Um zwölf Uhr gibt es Essen.' }],
  Schwimmen: [
    { picture: 'shorts', text: 'Pack deine Badesachen ein.' },
    { picture: 'person-swimming', text: 'Dann geht es los!' },
  ],
  Ausschlafen: [{ picture: 'person-in-bed', text: 'Heute klingelt kein Wecker.' }],
  'Besuch kommt': [{ picture: 'shortcake', text: 'Es gibt Kuchen.' }],
};

/** A calendar of the house with its past and its coming weeks, whenever the example world is made. */
export function fillCalendars(store: Store): void {
  const today = localDayOf(new Date().toISOString());
  const now = new Date().toISOString();
  // Only the first two words of the name are used; a third would be lost.
  const [firstName = '', lastName = ''] = maker.name.split(' ');
  const { id: calendarId } = store.records<CalendarRecord>('calendars').put({
    id: 1,
    name: 'Unser Haus',
    showTimeInPanelText: true,
    showWholeWeek: true,
    creatorId: maker.id,
    createdAt: now,
    creatorFirstName: firstName,
    creatorLastName: lastName,
    editorId: maker.id,
    lastEditedAt: now,
    editorFirstName: firstName,
    editorLastName: lastName,
  });

  // Weekdays, then series, then single events: the lines below rely on this order. Pages are
  // looked up by the event's name, and a misspelt one would go unnoticed, because the event would
  // just have none.
  const tiles = [
    ...week.map(({ name, sign, color }) => ({ ...speaks(name, sign), color })),
    ...[...repeated, ...once].map(([name, picture]) => ({ ...speaks(name, picture), pages: pages[name] })),
  ];
  const panelIds = new BoardFiller(store).fill(knownGrids.calendarPanels, tiles);

  const dayPanels = store.records<CalendarDayPanelRecord>('calendar day panels');
  // splice takes the weekdays' ids out of the list, so that index 0 is the first series from here
  // on. With slice, the events would get the tiles of weekdays.
  for (const [index, panelId] of panelIds.splice(0, week.length).entries())
    dayPanels.put({ id: index + 1, dayOfWeek: index + 1, panelId, calendarId });

  /** Series began on a Monday four weeks ago. */
  const start = today - weekdayOf(today) + 1 - 28;
  const times = (day: number, from: string, to: string) => ({
    startTime: atTimeOf(day, `T${from}:00`),
    endTime: atTimeOf(day, `T${to}:00`),
  });
  const rules = store.records<CalendarRecurrenceRule & { id: number }>('calendar rules');
  // All series have the same Monday as their start date, even swimming, which takes place on
  // Tuesdays; the days themselves are in daysOfWeek. If today is a Wednesday, weekday 3, that
  // Monday was 30 days ago.
  repeated.forEach(([title, , from, to, ...weekdays], index) => {
    // Seven digits that begin with Sunday, although weekdays count from Monday above: swimming on
    // day 2 becomes 0010000, sleeping in on 6 and 7 becomes 1000001.
    const daysOfWeek = [7, 1, 2, 3, 4, 5, 6].map((day) => (weekdays.includes(day) ? '1' : '0')).join('');
    const panelId = panelIds[index] ?? 0;
    rules.put({
      id: index + 1,
      title,
      frequency: 'weekly',
      interval: 1,
      startDate: atTimeOf(start, ''),
      daysOfWeek,
      calendarId,
      panelId,
      ...times(start, from, to),
    });
  });
  const events = store.records<CalendarEventRecord>('calendar events');
  once.forEach(([title, , from, to, inDays], index) => {
    const day = today + inDays;
    // Single events come after the six series, so the first of them has the id at index 6.
    const panelId = panelIds[repeated.length + index] ?? 0;
    events.put({ id: index + 1, title, date: atTimeOf(day, ''), calendarId, panelId, ...times(day, from, to) });
  });

  const view = { calendarId, additionalCalendarIds: [], allowDateChange: true, showDateRange: true };
  const views = store.records<CalendarViewRecord>('calendar views');
  // The ids are fixed rather than handed out, because tiles refer to the views by these numbers.
  // Apart from id and type both views are the same.
  views.put({ ...view, id: calendarViews.week, viewType: RecurrenceKind.Week });
  views.put({ ...view, id: calendarViews.day, viewType: RecurrenceKind.Day });
}
