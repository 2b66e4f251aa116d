/*
 * Answers what takes place in calendars, as lists of events and as boards with a column for each
 * day, and changes what is stored for it. Single events are records of their own, while the days
 * of a series are worked out from its rule whenever somebody asks; a stored event with an
 * exceptionDate takes the place of one such day. openDiary() gathers the records, the reckoning
 * and the check of rights, and the four groups of routes share it. A series changed from a later
 * day on is split into several rules, which seriesId holds together.
 */
import type { FastifyInstance } from 'fastify';
import type {
  CalendarDayPanelRecord,
  CalendarEventRecord,
  CalendarRecord,
  CalendarViewRecord,
} from '../../app/model/mappers/records/calendar.record';
import type { GridAnswer } from '../../app/model/mappers/records/grid.record';
import type { CalendarRecurrenceRule } from '../../app/model/calendars/calendar-recurrence-rule';
import type { Asker } from '../people/access';
import { Boards, knownGrids, newGrid } from '../boards/boards';
import { copyPanel } from '../boards/panel-packages';
import { createdBy } from '../boards/history';
import { atTimeOf, dayOf, fallsOn, localDayOf, weekdayOf } from '../calendars/recurrence';
import { refuseUnless, Rights } from '../people/rights';
import { recordRoutes } from '../store/record-routes';
import { found, Refusal } from '../store/refusal';
import { fields, type Numbered, numbered } from '../store/schema';
import type { Services } from '../server';

type NewEvent = Omit<CalendarEventRecord, 'id'>;
type NewRule = Omit<CalendarRecurrenceRule, 'id'>;
/** A series that was changed in between is stored in parts. Those before the last one know its id. */
type StoredRule = CalendarRecurrenceRule & { id: number; seriesId?: number };

const eventBody = {
  title: 'string',
  date: 'string',
  startTime: 'string',
  endTime: 'string',
  calendarId: 'integer',
  panelId: 'integer',
} as const;
const ruleBody = {
  title: 'string',
  frequency: 'string',
  interval: 'integer',
  startDate: 'string',
  startTime: 'string',
  calendarId: 'integer',
} as const;

/** Days. */
const longestRange = 186;

function editorOf(asker: Asker) {
  const { lastEditInformation } = createdBy(asker);
  const { firstName, lastName } = lastEditInformation.editor;
  return { editorId: asker.id, lastEditedAt: lastEditInformation.editedAt, editorFirstName: firstName, editorLastName: lastName };
}

/** Calendars, their events and series, and the boards that show them. */
export function calendarRoutes(core: FastifyInstance, services: Services): void {
  const diary = openDiary(services);
  for (const routes of [calendarRecordRoutes, eventRoutes, seriesRoutes, boardRoutes]) routes(core, diary);
}

type Diary = ReturnType<typeof openDiary>;

/** The records, what takes place on a day, and who may change it. */
function openDiary({ store }: Services) {
  const boards = new Boards(store);
  const calendars = store.records<CalendarRecord>('calendars');
  const dayPanels = store.records<CalendarDayPanelRecord>('calendar day panels');
  const events = store.records<CalendarEventRecord>('calendar events');
  const rules = store.records<StoredRule>('calendar rules');
  const views = store.records<CalendarViewRecord>('calendar views');

  const panelAnswer = (id: number, asker: Asker) => {
    const panel = boards.panels.get(id);
    return panel && boards.panelAnswer(panel, asker);
  };
  /** Without a zone, as all dates and times that are answered. */
  const ruleAnswer = (id?: number | null): CalendarRecurrenceRule | undefined => {
    const rule = id ? rules.get(id) : undefined;
    if (!rule) return undefined;
    const withoutZone = (date: string) => atTimeOf(dayOf(date), date);
    const { startDate, endDate, startTime, endTime } = rule;
    return {
      ...rule,
      startDate: withoutZone(startDate),
      endDate: endDate && withoutZone(endDate),
      startTime: withoutZone(startTime),
      endTime: withoutZone(endTime),
    };
  };
  /** What takes place on the days from `first` to `last`, series included. */
  const eventsOn = (calendarId: number, first: number, last: number, asker: Asker): CalendarEventRecord[] => {
    // Deleted events stay in this list: they aren't shown, but their exceptionDate must still keep
    // the series from filling that day.
    const single = events.where('calendarId', calendarId);
    const found = single.filter(({ date, deleted }) => !deleted && dayOf(date) >= first && dayOf(date) <= last);
    for (const rule of rules.where('calendarId', calendarId)) {
      const exceptions = single.flatMap(({ recurrenceRuleId, exceptionDate }) =>
        recurrenceRuleId === rule.id && exceptionDate ? dayOf(exceptionDate) : [],
      );
      const { title, startTime, endTime, panelId } = rule;
      // Both ends count, so first 10 and last 12 try three days. Id 0 tells the caller that the
      // occurrence isn't stored by itself, and the PUT and DELETE routes understand it that way.
      for (let day = first; day <= last; day++)
        if (fallsOn(rule, day) && !exceptions.includes(day))
          found.push({
            id: 0,
            title,
            date: atTimeOf(day, ''),
            startTime,
            endTime,
            calendarId,
            panelId,
            recurrenceRuleId: rule.id,
          });
    }
    // Each start is moved onto the event's own day: a rule's startTime of 1 March reads 4 March
    // for its occurrence on the 4th. Sorting the texts then orders by day and time.
    return found
      .map((event) => ({
        ...event,
        recurrenceRule: ruleAnswer(event.recurrenceRuleId),
        exceptionDate: event.exceptionDate && atTimeOf(dayOf(event.exceptionDate), ''),
        date: atTimeOf(dayOf(event.date), ''),
        startTime: atTimeOf(dayOf(event.date), event.startTime),
        endTime: atTimeOf(dayOf(event.date), event.endTime),
        panel: panelAnswer(event.panelId, asker),
      }))
      .sort((a, b) => a.startTime.localeCompare(b.startTime));
  };

  /** Whoever may edit a calendar may edit what takes place in it. */
  const mayChange = ({ calendarId }: { calendarId: number }, asker: Asker) =>
    new Rights(store, asker).mayOn('calendarId', calendarId, 'Update');
  // Returns the body unchanged, so it serves both as the create step of recordRoutes() and as a
  // check around a value. The calendar is looked up before rights are asked.
  const inCalendar = <T extends { calendarId: number }>(body: T, asker: Asker) => {
    found(calendars.get(body.calendarId));
    refuseUnless(mayChange(body, asker), 'Update');
    return body;
  };

  return { boards, calendars, dayPanels, events, rules, views, panelAnswer, eventsOn, mayChange, inCalendar };
}

/** Calendars, and the panels that name their weekdays. */
function calendarRecordRoutes(core: FastifyInstance, diary: Diary): void {
  const { calendars, dayPanels, events, rules, panelAnswer, inCalendar } = diary;
  const answer = (calendar: CalendarRecord, asker: Asker): CalendarRecord => ({
    ...calendar,
    dayPanels: dayPanels.where('calendarId', calendar.id).map((day) => ({ ...day, panel: panelAnswer(day.panelId, asker) })),
  });

  recordRoutes(core, '/calendars', calendars, { answer })
    .list({
      orders: {
        calendarName: ({ name }) => name,
        creationTime: ({ createdAt }) => createdAt,
        lastEditedTime: ({ lastEditedAt }) => lastEditedAt,
      },
    })
    .read()
    .create({ name: 'string' }, ({ name }: CalendarRecord, asker) => {
      const editor = editorOf(asker);
      return {
        name,
        showTimeInPanelText: true,
        showWholeWeek: true,
        ...editor,
        creatorId: editor.editorId,
        createdAt: editor.lastEditedAt,
        creatorFirstName: editor.editorFirstName,
        creatorLastName: editor.editorLastName,
      };
    })
    .change('PUT', { name: 'string', showTimeInPanelText: 'boolean' }, ({ name, showTimeInPanelText }: CalendarRecord, asker) => ({
      name,
      showTimeInPanelText,
      ...editorOf(asker),
    }))
    .change('PUT /settings', { showWholeWeek: 'boolean' }, ({ showWholeWeek }: CalendarRecord, asker) => ({
      showWholeWeek,
      ...editorOf(asker),
    }))
    .remove(({ id: calendarId }) => {
      // Its weekdays stay: other calendars borrow them.
      for (const { id } of events.where('calendarId', calendarId)) events.remove(id);
      // eventsOn() finds rules by the calendar's number without looking up the calendar, so a rule
      // left behind would still bring forth events.
      for (const { id } of rules.where('calendarId', calendarId)) rules.remove(id);
    });
  core.post<{ Body: Omit<CalendarDayPanelRecord, 'id'> }>(
    '/calendars/day-panel',
    { schema: { body: fields({ dayOfWeek: 'integer', panelId: 'integer', calendarId: 'integer' }) } },
    ({ body, asker }) => {
      inCalendar(body, asker);
      // There is one panel for each weekday of a calendar: naming another for the same dayOfWeek
      // overwrites the entry known so far.
      const known = dayPanels.where('calendarId', body.calendarId).find((day) => day.dayOfWeek === body.dayOfWeek);
      return dayPanels.put({ ...body, id: known?.id ?? dayPanels.nextId() });
    },
  );
}

/** Single events, also those that differ from their series. */
function eventRoutes(core: FastifyInstance, diary: Diary): void {
  const { events, eventsOn, inCalendar } = diary;
  core.get<{ Querystring: { calendarId: number; startDate: string; endDate: string } }>(
    '/calendar-events',
    { schema: { querystring: fields({ calendarId: 'integer', startDate: 'string', endDate: 'string' }) } },
    ({ query, asker }) => {
      const [first, last] = [localDayOf(query.startDate), localDayOf(query.endDate)];
      // The difference may be 186 at most, which makes 187 days with both ends. Written as a
      // negation, the test also refuses NaN, which a plain greater-than would let through.
      if (!(last - first <= longestRange)) throw new Refusal(400, 'Termine gibt es für höchstens ein halbes Jahr auf einmal.');
      return eventsOn(query.calendarId, first, last, asker);
    },
  );
  recordRoutes(core, '/calendar-events', events).create(eventBody, inCalendar<NewEvent>);
  /** Number 0 is an occurrence of a series that isn't stored by itself yet, unless two people change it at the same time. */
  const idOf = (id: number, { recurrenceRuleId, exceptionDate }: Partial<NewEvent>) => {
    if (id) return found(events.get(id)).id;
    // If the day already has an exception in this series, its id is used again, so that the later
    // change overwrites the earlier. 'Picknick' and then 'Grillen' for 2 March leave one event,
    // 'Grillen'; with an id for each, both would be shown.
    const others = recurrenceRuleId && exceptionDate ? events.where('recurrenceRuleId', recurrenceRuleId) : [];
    return others.find((event) => event.exceptionDate && dayOf(event.exceptionDate) === dayOf(exceptionDate!))?.id ?? events.nextId();
  };
  core.put<Numbered & { Body: NewEvent }>(
    '/calendar-events/:id',
    { schema: { ...numbered, body: fields(eventBody) } },
    ({ params, body, asker }) => {
      const id = idOf(params.id, body);
      // Moving an event to another calendar needs the right for both: first for the one it is
      // stored in, then for the one the body names. For a new event both checks look at the body.
      inCalendar(events.get(id) ?? body, asker);
      // Setting deleted to false brings back a day of a series that had been deleted earlier.
      return events.put({ ...inCalendar(body, asker), deleted: false, id });
    },
  );
  core.delete<Numbered & { Body?: NewEvent }>('/calendar-events/:id', { schema: numbered }, async ({ params, body, asker }) => {
    const event = inCalendar(params.id ? found(events.get(params.id)) : found(body), asker);
    // An occurrence that was not moved stands on its own date. A moved one names its
    // exceptionDate, and that is the day which must stay empty.
    const { recurrenceRuleId, exceptionDate = event.date } = { ...event, ...body };
    if (recurrenceRuleId) {
      const id = idOf(params.id, { recurrenceRuleId, exceptionDate });
      // The record stays as a mark. Removing it would let the rule fill the day again.
      events.put({ ...event, id, recurrenceRuleId, exceptionDate, deleted: true });
    } else events.remove(params.id);
  });
}

/** Events that come again. */
function seriesRoutes(core: FastifyInstance, diary: Diary): void {
  const { boards, events, rules, mayChange, inCalendar } = diary;
  // The part that was there first has no seriesId and goes by its own id. If rule 5 is split
  // twice, both new parts carry seriesId 5.
  const seriesOf = ({ id, seriesId }: StoredRule) => seriesId ?? id;
  /**
   * Who changes a series from one of its days on leaves the days before as they were: they become a series of their own, whose
   * tile goes on saying what held for them.
   */
  const keepBefore = (day: number, rule: StoredRule, asker: Asker) => {
    const first = dayOf(rule.startDate);
    // Nothing is split off when the series falls on no day before. This also lets the same change
    // be saved twice: after the first save from 4 March the stored rule begins on the 4th, the
    // list of former days is empty, and no second copy arises.
    if (!Array.from({ length: Math.max(0, day - first) }, (_, index) => first + index).some((former) => fallsOn(rule, former))) return;
    const tile = boards.panels.get(rule.panelId);
    // The former days move to the new record and the later ones keep the known id, so callers who
    // hold that id reach the part they changed. A series of 1 to 6 March changed from the 4th
    // leaves a copy that ends on the 3rd.
    const { id: recurrenceRuleId } = rules.put({
      ...rule,
      id: rules.nextId(),
      panelId: tile ? copyPanel(boards, tile, tile, true, asker, () => true).id : rule.panelId,
      seriesId: seriesOf(rule),
      endDate: atTimeOf(day - 1, ''),
    });
    // Exceptions go with the day they replace, not the day they were moved to: one for 2 March,
    // now on the 8th, belongs to the part before the 4th.
    for (const event of events.where('recurrenceRuleId', rule.id))
      if (event.exceptionDate && dayOf(event.exceptionDate) < day) events.put({ ...event, recurrenceRuleId });
  };
  /** Where another part follows, this one can't go on beside it: each day would stand there twice. */
  const endOf = (rule: NewRule, known: StoredRule) => {
    const isFollowed = rules
      .where('calendarId', known.calendarId)
      .some((part) => seriesOf(part) === seriesOf(known) && dayOf(part.startDate) > dayOf(known.startDate));
    // A missing end counts as later than a stored one. If the part of 1 to 3 March is to go on
    // without end while another begins on the 4th, it keeps the 3rd as its end; an earlier end is
    // taken as sent.
    const isLater = !!known.endDate && (!rule.endDate || dayOf(rule.endDate) > dayOf(known.endDate));
    return isFollowed && isLater ? known.endDate : rule.endDate;
  };
  recordRoutes(core, '/calendar-recurrence-rules', rules, { mayChange })
    .create(ruleBody, inCalendar<NewRule>)
    .change('PUT', ruleBody, (body: NewRule, asker, known) => {
      // Left out where the week doesn't count: the former one must not stay.
      const rule = { weekOfMonth: null, ...inCalendar(body, asker) };
      if (!known) return rule;
      // Must come before the removal below, because it hands the exceptions of earlier days to the
      // split-off part. Left with this rule, they would be removed, since the changed rule no
      // longer falls on their days.
      keepBefore(dayOf(rule.startDate), known, asker);
      // What the body doesn't name, such as seriesId, is kept from the stored rule. With an
      // interval of 2 from 1 March the series skips the 2nd, so the event that replaced the 2nd
      // goes too.
      const changed = { ...known, ...rule, endDate: endOf(rule, known) };
      // What was changed of a single day goes with that day.
      for (const { id, exceptionDate, deleted } of events.where('recurrenceRuleId', known.id))
        if (exceptionDate && !deleted && !fallsOn(changed, dayOf(exceptionDate))) events.remove(id);
      return changed;
    })
    .remove((rule) => {
      for (const part of rules.where('calendarId', rule.calendarId)) {
        if (seriesOf(part) !== seriesOf(rule)) continue;
        for (const event of events.where('recurrenceRuleId', part.id)) events.remove(event.id);
        rules.remove(part.id);
      }
    });
}

/** Calendars as boards. */
function boardRoutes(core: FastifyInstance, diary: Diary): void {
  const { boards, dayPanels, views, eventsOn } = diary;
  /** A board with a column for each day: the weekday's panel at the top, what takes place below it. */
  core.get<Numbered & { Querystring: { from: string; to: string } }>(
    '/calendars/:id/grid-view',
    { schema: { ...numbered, querystring: fields({ from: 'string', to: 'string' }) } },
    ({ params, query, asker }): GridAnswer => {
      // The number in the address is that of a view, not of a calendar.
      const view = found(views.get(params.id));
      const [first, last] = [localDayOf(query.from), localDayOf(query.to)];
      const calendarIds = [view.calendarId, ...view.additionalCalendarIds];
      // From day 10 to day 16 makes seven columns; longer spans are cut off after 31.
      const columns = Array.from({ length: Math.min(last - first + 1, 31) }, (_, column) => {
        const day = first + column;
        // Somebody may have begun with a weekday's panel and thought better of it.
        const heads = dayPanels.where('dayOfWeek', weekdayOf(day)).filter(({ panelId }) => {
          const panel = boards.panels.get(panelId);
          return !!panel && (panel.panelContentDescriptors.length > 0 || panel.hasPageContent);
        });
        // A new calendar borrows its weekdays from another: without them nobody could tell its columns apart.
        const head = heads.find(({ calendarId }) => calendarId === view.calendarId) ?? heads[0];
        // eventsOn() sorts within one calendar, so the merged list needs sorting again.
        const taking = calendarIds.flatMap((id) => eventsOn(id, day, day, asker)).sort((a, b) => a.startTime.localeCompare(b.startTime));
        // An event whose panel is gone leaves no hole.
        const panels = taking.flatMap(({ panelId }) => boards.panels.get(panelId) ?? []);
        // The first place belongs to the weekday even if it has no panel, so events begin in row 1
        // in every column.
        return [head && boards.panels.get(head.panelId), ...panels];
      });
      // Empty places are dropped after the rows are counted: a column without a head and with two
      // events fills rows 1 and 2.
      const panels = columns.flatMap((column, index) =>
        column.flatMap((panel, row) => (panel ? { ...boards.gridPanel(panel), row, column: index } : [])),
      );
      const { meta, ...grid } = newGrid(view.id, Math.max(...columns.map((column) => column.length)), columns.length, asker);
      // Read day by day, each with its name first.
      const gridAccessibilitySettings = { readingDirection: 'ColumnByColumn', readColumnInformation: true, readRowInformation: false };
      const data = {
        ...grid,
        gridAccessibilitySettings,
        panels,
        learningPathAllocations: [],
        gridViewEntries: [],
        gridDesign: boards.design(knownGrids.home),
      };
      return { data, meta: { ...meta, canCreatePanels: false } };
    },
  );
}
