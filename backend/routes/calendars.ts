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
import { createdBy } from '../boards/history';
import { pageOf } from '../store/page-of';
import { atTimeOf, dayOf, fallsOn, localDayOf, weekdayOf } from '../calendars/recurrence';
import { found } from '../store/refusal';
import { fields, type Numbered, numbered } from '../store/schema';
import type { Services } from '../server';

type NewEvent = Omit<CalendarEventRecord, 'id'>;
type NewRule = Omit<CalendarRecurrenceRule, 'id'>;

const eventBody = fields({
  title: 'string',
  date: 'string',
  startTime: 'string',
  endTime: 'string',
  calendarId: 'integer',
  panelId: 'integer',
});
const ruleBody = fields({
  title: 'string',
  frequency: 'string',
  interval: 'integer',
  startDate: 'string',
  startTime: 'string',
  calendarId: 'integer',
});

function editorOf(asker: Asker) {
  const { lastEditInformation } = createdBy(asker);
  const { firstName, lastName } = lastEditInformation.editor;
  return { editorId: asker.id, lastEditedAt: lastEditInformation.editedAt, editorFirstName: firstName, editorLastName: lastName };
}

/** Calendars, their events and series, and the boards that show them. */
export function calendarRoutes(core: FastifyInstance, { store }: Services): void {
  const boards = new Boards(store);
  const calendars = store.records<CalendarRecord>('calendars');
  const dayPanels = store.records<CalendarDayPanelRecord>('calendar day panels');
  const events = store.records<CalendarEventRecord>('calendar events');
  const rules = store.records<CalendarRecurrenceRule>('calendar rules');
  const views = store.records<CalendarViewRecord>('calendar views');

  const panelAnswer = (id: number) => {
    const panel = boards.panels.get(id);
    return panel && boards.panelAnswer(panel);
  };
  const answer = (calendar: CalendarRecord): CalendarRecord => ({
    ...calendar,
    dayPanels: dayPanels.where('calendarId', calendar.id).map((day) => ({ ...day, panel: panelAnswer(day.panelId) })),
  });

  const orders: Record<string, keyof CalendarRecord> = { calendarName: 'name', creationTime: 'createdAt', lastEditedTime: 'lastEditedAt' };
  core.get<{ Querystring: Record<string, string | undefined> }>('/calendars', ({ query }) => {
    const all = calendars.all();
    const order = orders[query['orderBy'] ?? ''];
    if (order) all.sort((a, b) => String(a[order]).localeCompare(String(b[order]), 'de'));
    if (query['orderDirection'] === 'desc') all.reverse();
    return pageOf(all, query).map(answer);
  });
  core.get('/calendars/count', async () => calendars.all().length);
  core.get<Numbered>('/calendars/:id', { schema: numbered }, ({ params }) => answer(found(calendars.get(params.id))));
  core.post<{ Body: { name: string } }>('/calendars', { schema: { body: fields({ name: 'string' }) } }, ({ body, asker }) => {
    const editor = editorOf(asker);
    return calendars.put({
      id: calendars.nextId(),
      name: body.name,
      showTimeInPanelText: true,
      showWholeWeek: true,
      ...editor,
      creatorId: editor.editorId,
      createdAt: editor.lastEditedAt,
      creatorFirstName: editor.editorFirstName,
      creatorLastName: editor.editorLastName,
    });
  });
  core.put<Numbered & { Body: CalendarRecord }>(
    '/calendars/:id',
    { schema: { ...numbered, body: fields({ name: 'string', showTimeInPanelText: 'boolean' }) } },
    ({ params, body, asker }) =>
      found(calendars.change(params.id, { name: body.name, showTimeInPanelText: body.showTimeInPanelText, ...editorOf(asker) })),
  );
  core.put<Numbered & { Body: CalendarRecord }>(
    '/calendars/:id/settings',
    { schema: { ...numbered, body: fields({ showWholeWeek: 'boolean' }) } },
    ({ params, body, asker }) => found(calendars.change(params.id, { showWholeWeek: body.showWholeWeek, ...editorOf(asker) })),
  );
  core.delete<Numbered>('/calendars/:id', { schema: numbered }, async ({ params }) => {
    store.transaction(() => {
      for (const { id } of dayPanels.where('calendarId', params.id)) dayPanels.remove(id);
      for (const { id } of events.where('calendarId', params.id)) events.remove(id);
      for (const { id } of rules.where('calendarId', params.id)) rules.remove(id);
      calendars.remove(params.id);
    });
  });
  core.post<{ Body: Omit<CalendarDayPanelRecord, 'id'> }>(
    '/calendars/day-panel',
    { schema: { body: fields({ dayOfWeek: 'integer', panelId: 'integer', calendarId: 'integer' }) } },
    ({ body }) => {
      found(calendars.get(body.calendarId));
      const known = dayPanels.where('calendarId', body.calendarId).find((day) => day.dayOfWeek === body.dayOfWeek);
      return dayPanels.put({ ...body, id: known?.id ?? dayPanels.nextId() });
    },
  );

  /** What takes place on the days from `first` to `last`, series included. */
  const eventsOn = (calendarId: number, first: number, last: number): CalendarEventRecord[] => {
    const single = events.where('calendarId', calendarId);
    const found = single.filter(({ date, deleted }) => !deleted && dayOf(date) >= first && dayOf(date) <= last);
    for (const rule of rules.where('calendarId', calendarId)) {
      const exceptions = single.flatMap(({ recurrenceRuleId, exceptionDate }) =>
        recurrenceRuleId === rule.id && exceptionDate ? dayOf(exceptionDate) : [],
      );
      const { title, startTime, endTime, panelId } = rule;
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
            recurrenceRule: rule,
          });
    }
    return found
      .map((event) => ({
        ...event,
        date: atTimeOf(dayOf(event.date), ''),
        startTime: atTimeOf(dayOf(event.date), event.startTime),
        endTime: atTimeOf(dayOf(event.date), event.endTime),
        panel: panelAnswer(event.panelId),
      }))
      .sort((a, b) => a.startTime.localeCompare(b.startTime));
  };

  core.get<{ Querystring: { calendarId: number; startDate: string; endDate: string } }>(
    '/calendar-events',
    { schema: { querystring: fields({ calendarId: 'integer', startDate: 'string', endDate: 'string' }) } },
    ({ query }) => eventsOn(query.calendarId, localDayOf(query.startDate), localDayOf(query.endDate)),
  );
  core.post<{ Body: NewEvent }>('/calendar-events', { schema: { body: eventBody } }, ({ body }) => {
    found(calendars.get(body.calendarId));
    return events.put({ ...body, id: events.nextId() });
  });
  // Number 0 is an occurrence of a series that isn't stored by itself yet.
  core.put<Numbered & { Body: NewEvent }>('/calendar-events/:id', { schema: { ...numbered, body: eventBody } }, ({ params, body }) => {
    if (params.id) found(events.get(params.id));
    return events.put({ ...body, deleted: false, id: params.id || events.nextId() });
  });
  core.delete<Numbered & { Body?: NewEvent }>('/calendar-events/:id', { schema: numbered }, async ({ params, body }) => {
    const event = params.id ? found(events.get(params.id)) : found(body);
    const { recurrenceRuleId, exceptionDate = event.date } = { ...event, ...body };
    if (recurrenceRuleId) events.put({ ...event, id: params.id || events.nextId(), recurrenceRuleId, exceptionDate, deleted: true });
    else events.remove(params.id);
  });

  core.post<{ Body: NewRule }>('/calendar-recurrence-rules', { schema: { body: ruleBody } }, ({ body }) => {
    found(calendars.get(body.calendarId));
    return rules.put({ ...body, id: rules.nextId() });
  });
  core.put<Numbered & { Body: NewRule }>(
    '/calendar-recurrence-rules/:id',
    { schema: { ...numbered, body: ruleBody } },
    ({ params, body }) => found(rules.change(params.id, body)),
  );
  core.delete<Numbered>('/calendar-recurrence-rules/:id', { schema: numbered }, async ({ params }) => {
    for (const event of events.where('recurrenceRuleId', params.id)) events.remove(event.id);
    rules.remove(params.id);
  });

  /** A board with a column for each day: the weekday's panel at the top, what takes place below it. */
  core.get<Numbered & { Querystring: { from: string; to: string } }>(
    '/calendars/:id/grid-view',
    { schema: { ...numbered, querystring: fields({ from: 'string', to: 'string' }) } },
    ({ params, query, asker }): GridAnswer => {
      const view = found(views.get(params.id));
      const [first, last] = [localDayOf(query.from), localDayOf(query.to)];
      const calendarIds = [view.calendarId, ...view.additionalCalendarIds];
      const columns = Array.from({ length: Math.min(last - first + 1, 31) }, (_, column) => {
        const day = first + column;
        const head = dayPanels.where('calendarId', view.calendarId).find((panel) => panel.dayOfWeek === weekdayOf(day));
        const taking = calendarIds.flatMap((id) => eventsOn(id, day, day)).sort((a, b) => a.startTime.localeCompare(b.startTime));
        return [head?.panelId, ...taking.map((event) => event.panelId)];
      });
      const panels = columns.flatMap((ids, column) =>
        ids.flatMap((id, row) => {
          const panel = id ? boards.panels.get(id) : undefined;
          return panel ? [{ ...boards.gridPanel(panel), row, column }] : [];
        }),
      );
      const { meta, ...grid } = newGrid(view.id, Math.max(...columns.map((ids) => ids.length)), columns.length, asker);
      const data = { ...grid, panels, learningPathAllocations: [], gridViewEntries: [], gridDesign: boards.design(knownGrids.home) };
      return { data, meta: { ...meta, canCreatePanels: false } };
    },
  );
}
