/*
 * Checks the form for appointments and series without any component. The cases cover the
 * conversion of clock times, the way of a stored rule into the form and back, the messages for
 * missing or wrong input, and the switch between one occurrence and its series. They share one
 * stored weekly rule, which single cases vary.
 */
import type { CalendarRecurrenceRule } from '../../model/calendars/calendar-recurrence-rule';
import { EventForm } from './event-form';
import { combineDateAndTime, toUTCDate } from './wall-clock';

const target = { calendarId: 1, panelId: 2 };
/**
 * The seven digits of daysOfWeek begin with Sunday: the ones at the second and sixth place stand
 * for Monday and Friday. The start, 2 March 2026, is a Monday.
 */
const stored: CalendarRecurrenceRule = {
  id: 5,
  frequency: 'weekly',
  interval: 2,
  startDate: '2026-03-02T00:00:00',
  endDate: '2026-06-01T00:00:00',
  daysOfWeek: '0100010',
  title: 'Chor',
  startTime: '2026-03-02T09:00:00',
  endTime: '2026-03-02T10:00:00',
  ...target,
};
/**
 * Gathers the messages in a fixed order and drops the empty ones, so the lists expected below
 * depend on this order. The check of the end is wrapped because it needs the first day.
 */
const errorsOf = (form: EventForm) =>
  [
    form.titleError,
    form.dateError,
    form.timeError,
    form.frequencyError,
    form.intervalError,
    form.daysError,
    form.monthlyError,
    () => form.endError(form.eventDate()),
  ]
    .map((error) => error())
    .filter(Boolean);

it('sends the time that people read on the wall, whatever the zone', () => {
  // Months count from 0, so this is 1 July. Its own 17:05 has to give way to 08:30, and the 31
  // January of the time to the day.
  const day = new Date(2026, 6, 1, 17, 5);
  expect(toUTCDate(combineDateAndTime(day, '2026-01-31T08:30:00')).toISOString()).toBe('2026-07-01T08:30:00.000Z');
});

it.each<[string, Partial<CalendarRecurrenceRule>]>([
  ['on Mondays and Fridays', {}],
  ['on the last Friday of the month', { frequency: 'monthly', daysOfWeek: '0000010', weekOfMonth: 0 }],
  ['on a day of the month, for ever', { frequency: 'monthly', daysOfWeek: '0000000', endDate: null }],
  ['every other year', { frequency: 'yearly', daysOfWeek: undefined }],
])('gives a series back as it was read: %s', (_, fields) => {
  // A field given as undefined replaces the stored one too, which is how the yearly case loses its
  // days.
  const rule = { ...stored, ...fields };
  const form = new EventForm(false);
  form.readRule(rule);
  const { frequency, interval, daysOfWeek, weekOfMonth, endDate } = form.toRule(new Date(2026, 2, 2), target);
  expect({ frequency, interval, daysOfWeek, weekOfMonth }).toEqual({
    frequency: rule.frequency,
    interval: 2,
    daysOfWeek: rule.daysOfWeek,
    weekOfMonth: rule.weekOfMonth,
  });
  // The end comes back as a date at midnight UTC, and null, for a series without end, stays null.
  expect(endDate).toEqual(rule.endDate ? new Date('2026-06-01T00:00:00Z') : null);
});

it('says what is missing, of the chosen frequency only', () => {
  const form = new EventForm(true);
  expect(errorsOf(form)).toEqual(['Der Titel ist erforderlich.', 'Wähle einen Tag aus.', 'Wähle eine Häufigkeit aus.']);
  form.eventTitle.set('Chor');
  form.eventDate.set(new Date());
  form.repeatFrequency.set('monthly');
  form.monthlyOption.set('specificWeekday');
  // One more than the largest interval allowed.
  form.intervals.monthly.set(1001);
  expect(errorsOf(form)).toEqual(['Wähle Sie einen Wert zwischen 1 und 1000.', 'Wähle eine Option aus.']);

  form.repeatFrequency.set('daily');
  // The 1001 is still in the form, but belongs to the monthly interval and no longer counts once
  // the frequency is daily.
  expect(errorsOf(form)).toEqual([]);
  expect(form.toRule(new Date(), target).weekOfMonth).toBeUndefined();
  form.setEndOption('until');
  expect(errorsOf(form)).toEqual(['Wähle ein Enddatum aus.']);
  form.endDate.set(new Date(Date.now() - 24 * 60 * 60 * 1000));
  expect(errorsOf(form)).toEqual(['Das Enddatum liegt vor dem ersten Termin.']);
  // The same past end date gets another message in a form built with false, as the dialog for
  // editing does.
  const later = new EventForm(false);
  later.setEndOption('until');
  later.endDate.set(form.endDate());
  expect(later.endError(new Date())).toContain('Öffnen Sie den letzten Termin, der stattfinden soll.');
  // An end on the day of the first appointment is allowed.
  form.endDate.set(form.eventDate());
  expect(errorsOf(form)).toEqual([]);
  form.eventStart.set(new Date(2026, 0, 1, 9));
  // Four days later, yet a minute earlier on the clock: only the time of day is compared.
  form.eventEnd.set(new Date(2026, 0, 5, 8, 59));
  expect(errorsOf(form)).toEqual(['Die Endzeit soll nach der Startzeit sein.']);
});

it('gives a series its own title where somebody has only changed one day of it, and keeps what was typed', () => {
  const event = {
    id: 1,
    title: 'Chor im Park',
    date: '2026-03-02T00:00:00',
    startTime: '2026-03-02T14:00:00',
    endTime: '2026-03-02T15:00:00',
  };
  // The same appointment twice: as it was changed by itself, and with the title and times of its
  // series.
  const [single, inSeries] = [event, { ...event, title: 'Chor', startTime: stored.startTime, endTime: stored.endTime }].map((fields) => ({
    ...fields,
    ...target,
  }));
  const form = new EventForm(false).readEvent(single!);
  form.eventTitle.set('Singen');
  form.replaceUntouched(single!, inSeries!);
  // The typed title stays, while the untouched start moves from 14:00 to 09:00. Times are given on
  // a fixed day, so that only the clock matters.
  expect([form.eventTitle(), form.toSeries().time.start]).toEqual(['Singen', '2000-01-01T09:00']);
  // The way back restores the start of the single appointment.
  form.replaceUntouched(inSeries!, single!);
  expect(form.toSeries().time.start).toBe('2000-01-01T14:00');
});
