import { expect, it } from 'vitest';
import type { CalendarEventRecord, CalendarRecord } from '../../app/model/mappers/records/calendar.record';
import { logIn } from '../testing/person';
import { startTestBackend } from '../testing/test-backend';

const backend = await startTestBackend();
const anna = await logIn(backend, 'Anna Berg');

it('keeps the earlier appointments of a series that is changed from a later one on', async () => {
  const { id: calendarId } = (await anna.ask('POST', 'core/calendars', { name: 'Küche' })).body as CalendarRecord;
  const day = (date: number) => `2027-03-0${date}T00:00:00.000Z`;
  const series = { title: 'Kochen', frequency: 'daily', interval: 1, startDate: day(1), endDate: day(6), calendarId, panelId: 1 };
  const times = { startTime: '2027-03-01T10:00:00Z', endTime: '2027-03-01T11:00:00Z' };
  const appointments = async () => {
    const { body } = await anna.ask('GET', `core/calendar-events?calendarId=${calendarId}&startDate=${day(1)}&endDate=${day(8)}`);
    return (body as CalendarEventRecord[]).map(({ title, date }) => `${title} ${date.slice(9, 10)}`);
  };
  await anna.ask('POST', 'core/calendar-recurrence-rules', { ...series, ...times });
  const [first] = (await anna.ask('GET', `core/calendar-events?calendarId=${calendarId}&startDate=${day(1)}&endDate=${day(1)}`))
    .body as CalendarEventRecord[];
  const recurrenceRuleId = first?.recurrenceRuleId;
  const moved = { ...times, date: day(8), exceptionDate: day(2), calendarId, panelId: 1, recurrenceRuleId };
  // Two change the same day without knowing of each other.
  for (const title of ['Picknick', 'Grillen']) await anna.ask('PUT', 'core/calendar-events/0', { ...moved, title });

  const changed = { ...series, ...times, title: 'Backen', startDate: day(4) };
  // Saved twice, as after a lost answer.
  for (let times = 0; times < 2; times++) await anna.ask('PUT', `core/calendar-recurrence-rules/${recurrenceRuleId}`, changed);
  expect(await appointments()).toEqual(['Kochen 1', 'Kochen 3', 'Backen 4', 'Backen 5', 'Backen 6', 'Grillen 8']);
  // What somebody then writes on the tile of the series doesn't hold for them.
  const on = async (date: number) => {
    const { body } = await anna.ask('GET', `core/calendar-events?calendarId=${calendarId}&startDate=${day(date)}&endDate=${day(date)}`);
    return (body as CalendarEventRecord[])[0]!;
  };
  const former = await on(1);
  expect([former.panelId, (await on(4)).panelId]).toEqual([expect.any(Number), 1]);
  expect(former.panelId).not.toBe(1);

  // The days before go on for ever, as far as those behind let them; what was moved goes with a day that is no longer theirs.
  const everyOther = { ...series, ...times, startDate: day(1), interval: 2, endDate: null };
  await anna.ask('PUT', `core/calendar-recurrence-rules/${former.recurrenceRuleId}`, everyOther);
  expect(await appointments()).toEqual(['Kochen 1', 'Kochen 3', 'Backen 4', 'Backen 5', 'Backen 6']);

  // Whichever part somebody points at, the whole series goes.
  await anna.ask('DELETE', `core/calendar-recurrence-rules/${recurrenceRuleId}`);
  expect(await appointments()).toEqual([]);
});
