/*
 * Reads, saves and removes the settings by which a panel leads to a calendar. The panel holds the
 * view's number in calendarViewId, so saving and removing touch two records, the view and the
 * panel.
 */
import type { FastifyInstance } from 'fastify';
import type { CalendarViewRecord } from '../../app/model/mappers/records/calendar.record';
import { Boards } from '../boards/boards';
import { found } from '../store/refusal';
import { fields, type Numbered, numbered } from '../store/schema';
import type { Services } from '../server';

/** Views of calendars, to which panels lead like to boards. */
export function calendarViewRoutes(core: FastifyInstance, { store }: Services): void {
  const boards = new Boards(store);
  const views = store.records<CalendarViewRecord>('calendar views');

  core.get<Numbered>('/calendars/views/:id', { schema: numbered }, ({ params }) => found(views.get(params.id)));

  const view = fields({ calendarId: 'integer', viewType: 'integer', allowDateChange: 'boolean', showDateRange: 'boolean' });
  core.put<Numbered & { Body: Omit<CalendarViewRecord, 'id'> }>(
    '/panels/:id/calendar-view',
    { schema: { ...numbered, body: view } },
    async ({ params, body, asker }) => {
      // A panel that already leads to a view writes to the same number again; otherwise nextId()
      // gives a new one.
      const id = found(boards.panels.get(params.id)).calendarViewId ?? views.nextId();
      store.transaction(() => {
        // The id stands last so that nothing in the body can replace it, and the empty list lets
        // the grid view spread the field.
        views.put({ ...body, additionalCalendarIds: body.additionalCalendarIds ?? [], id });
        boards.changePanel(params.id, asker, { calendarViewId: id });
      });
    },
  );
  core.delete<Numbered>('/panels/:id/calendar-view', { schema: numbered }, async ({ params, asker }) => {
    const { calendarViewId } = found(boards.panels.get(params.id));
    if (calendarViewId) views.remove(calendarViewId);
    boards.changePanel(params.id, asker, { calendarViewId: null });
  });
}
