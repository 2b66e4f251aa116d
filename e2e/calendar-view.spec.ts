/*
 * Checks the calendar view by touch, mouse and keyboard, as a week and as a single day, and the
 * events that it draws from rules and exceptions. The helpers read the panels in the order of the
 * document, where a day's own panel stands before its events: in the view of one day, index 0 is
 * the day and index 1 its first event. Expected names are counted from the day on which the tests
 * run, so the store is filled relative to today. Pauses between touches matter, because touches in
 * quick succession count as one.
 */
import type { Page } from '@playwright/test';
import type { CalendarEventRecord } from '../app/model/mappers/records/calendar.record';
import type { CalendarRecurrenceRule } from '../app/model/calendars/calendar-recurrence-rule';
import { Boards } from '../backend/boards/boards';
import { atTimeOf, localDayOf, weekdayOf } from '../backend/calendars/recurrence';
import { expectAccessible } from './support/accessibility';
import { expect, test } from './support/test';

const tiles = (page: Page) => page.locator('app-calendar-view frontend-panel');
const names = (page: Page) => tiles(page).evaluateAll((elements) => elements.map((element) => element.getAttribute('aria-label')));
const weekdays = ['Montag', 'Dienstag', 'Mittwoch', 'Donnerstag', 'Freitag', 'Samstag', 'Sonntag'];
/**
 * A day as a number, so that tomorrow is today + 1. It is worked out once, when the tests are
 * loaded.
 */
const today = localDayOf(new Date().toISOString());
/**
 * weekdayOf counts from 1 for Monday to 7 for Sunday, the list from 0. On a Sunday, weekday()
 * takes index 6 and weekday(1) takes index 0, 'Montag'.
 */
const weekday = (inDays = 0) => weekdays[weekdayOf(today + inDays) - 1]!;

test.describe('by touch', () => {
  // tap needs a page with touch and fails without it.
  test.use({ hasTouch: true });

  test('people look through the weeks, play an event and come back to the same week', async ({ page, logIn }) => {
    await logIn('Betrachter');
    await page.getByRole('button', { name: 'Mein Tag', exact: true }).tap();
    await page.getByRole('button', { name: 'Diese Woche', exact: true }).tap();
    const dates = page.getByRole('heading', { level: 1 });
    // Events have panels as well, so the filter leaves only the days, which must be complete and
    // begin with Monday.
    await expect.poll(async () => (await names(page)).filter((name) => weekdays.includes(name ?? ''))).toEqual(weekdays);
    await expectAccessible(page);
    const thisWeek = await dates.textContent();

    const seen = new Set([thisWeek]);
    for (let week = 0; week < 5; week++) {
      await page.getByRole('button', { name: 'Nächste Woche' }).tap();
      // Waits for a heading that has not been seen before, which shows both that the week has
      // changed and that no week comes twice.
      await expect.poll(async () => seen.has(await dates.textContent())).toBe(false);
      seen.add(await dates.textContent());
      await page.waitForTimeout(350); // touches at once count as one
    }
    const inAMonth = await dates.textContent();
    // Both clicks together may move on by one week only. If they counted as two, the one step back
    // below would not reach the remembered heading.
    await page.getByRole('button', { name: 'Nächste Woche' }).dblclick(); // a hand that trembles
    await expect(dates).not.toHaveText(inAMonth ?? '');
    await page.waitForTimeout(350);
    await page.getByRole('button', { name: 'Vorige Woche' }).tap();
    await expect(dates).toHaveText(inAMonth ?? '');
    // This week is several weeks away, so no day may be marked as today.
    await expect(page.locator('.today')).toHaveCount(0);

    await page.getByRole('button', { name: 'Schwimmen', exact: true }).tap();
    await expect(page.getByText('Pack deine Badesachen ein.')).toBeVisible();
    // The reload comes while the event is played, so the week to return to must outlive the page's
    // memory.
    await page.reload();
    await page.getByRole('button', { name: 'Wiedergabe beenden' }).tap();
    await expect(dates).toHaveText(inAMonth ?? '');

    await page.getByRole('button', { name: 'Zurück navigieren' }).tap();
    // Leaving the calendar ends the memory of the week: opened anew from the board, it begins with
    // the current one.
    await page.getByRole('button', { name: 'Diese Woche', exact: true }).tap();
    await expect(dates).toHaveText(thisWeek ?? '');
  });

  test('an upright screen shows the day, and the week once it is turned', async ({ page, logIn }) => {
    await page.setViewportSize({ width: 390, height: 844 });
    await logIn('Betrachter', '/calendar-view/1/1');
    await expect.poll(async () => (await names(page))[0]).toBe(weekday());
    await expect(tiles(page).nth(1)).toBeFocused(); // the day itself is only shown
    await page.getByRole('button', { name: 'Nächster Tag' }).tap();
    await expect.poll(async () => (await names(page))[0]).toBe(weekday(1));
    await tiles(page).nth(1).tap();
    await page.getByRole('button', { name: 'Wiedergabe beenden' }).tap();
    // Back from the event, tomorrow must still be shown rather than today.
    await expect.poll(async () => (await names(page))[0]).toBe(weekday(1));

    // Width and height change places, as when a tablet is turned, and the page must follow without
    // a reload.
    await page.setViewportSize({ width: 844, height: 390 });
    await expect.poll(async () => (await names(page)).filter((name) => weekdays.includes(name ?? ''))).toEqual(weekdays);
  });
});

test('on an upright screen, who holds an event to hear it opens nothing, and goes on with the next touch', async ({ page, logIn }) => {
  await page.setViewportSize({ width: 390, height: 844 });
  await logIn('Betrachter', '/calendar-view/1/1');
  const event = tiles(page).nth(1);
  // The delay lies between press and release, so this is one long hold and not a late click.
  await event.click({ delay: 1800 });
  await page.waitForTimeout(1500); // longer than it takes to open
  await expect(event).toBeVisible();
  await page.getByRole('button', { name: 'Nächster Tag' }).click();
  await expect.poll(async () => (await names(page))[0]).toBe(weekday(1));
  await page.getByRole('button', { name: 'Voriger Tag' }).click();
  await expect.poll(async () => (await names(page))[0]).toBe(weekday());
  // An ordinary click must still open the event, so the hold before has not blocked it for good.
  await event.click();
  await expect(page.getByRole('button', { name: 'Wiedergabe beenden' })).toBeVisible();
});

test('arrow keys lead over the day to the next one, Enter plays an event, Backspace leads back', async ({ page, logIn }) => {
  await logIn('Betrachter', '/calendar-view/2/1');
  await expect(tiles(page).first()).toBeFocused();
  await expect(page.locator('.today')).toBeVisible();
  await page.keyboard.press('ArrowRight');
  await expect(tiles(page).nth(1)).toBeFocused();
  await page.keyboard.press('Enter');
  await expect(page).toHaveURL(/calendar-view\/2\/1\/\d+/);
  await page.keyboard.press('Backspace');
  // Coming back gives the focus to the first panel again, from where the arrow keys go on.
  await expect(tiles(page).first()).toBeFocused();

  const onward = page.getByRole('button', { name: 'Nächster Tag' });
  // How many presses it takes depends on the number of events that day, so the loop asks before
  // each one whether the button has the focus, and gives up after five.
  for (let step = 0; step < 5 && !(await onward.evaluate((button) => button === document.activeElement)); step++) {
    await page.keyboard.press('ArrowRight');
    await page.waitForTimeout(200); // keys pressed at once count as one
  }
  for (const inDays of [1, 2]) {
    await page.keyboard.press('Enter');
    await expect(tiles(page).first()).toHaveAttribute('aria-label', weekday(inDays));
    // The button keeps the focus when the day changes, so the second Enter works without any arrow
    // key in between.
    await expect(onward).toBeFocused();
    await page.waitForTimeout(350); // so do presses of one button
  }
  await page.keyboard.press('Backspace');
  await expect(page).toHaveURL(/menu\/1/);
});

test('a changed day of a series counts, and an event whose panel is gone leaves no hole', async ({ page, logIn, backend }) => {
  const { store } = backend;
  const rules = store.records<CalendarRecurrenceRule & { id: number }>('calendar rules');
  const events = store.records<CalendarEventRecord>('calendar events');
  // Rules and events already in the store are removed, so that the lists expected below hold
  // nothing else.
  for (const { id } of rules.all()) rules.remove(id);
  for (const { id } of events.all()) events.remove(id);
  const [lunch, swimming, bowling] = ['Mittagessen', 'Schwimmen', 'Kegeln'].map(
    (name) => new Boards(store).panels.where('name', name)[0]!.id,
  );
  const times = { startTime: atTimeOf(today, 'T12:00:00'), endTime: atTimeOf(today, 'T13:00:00'), calendarId: 1 };
  // Daily since yesterday and without an end, so the series falls on today as well as tomorrow.
  const series = { ...times, frequency: 'daily' as const, interval: 1, startDate: atTimeOf(today - 1, ''), endDate: null };
  rules.put({ ...series, id: 1, title: 'Essen', panelId: lunch! });
  // No panel has this id. At eight it would come before everything else, so a hole would show at
  // the front of the list.
  rules.put({ ...series, id: 2, title: 'Weg', panelId: 999_999, startTime: atTimeOf(today, 'T08:00:00') });
  // Only today people swim instead.
  events.put({
    ...times,
    id: 1,
    title: 'Schwimmen',
    date: atTimeOf(today, ''),
    panelId: swimming!,
    recurrenceRuleId: 1,
    exceptionDate: atTimeOf(today, ''),
  });
  // Belongs to no series and takes place tomorrow only, at three, after the lunch at twelve.
  events.put({
    ...times,
    id: 2,
    title: 'Kegeln',
    date: atTimeOf(today + 1, ''),
    panelId: bowling!,
    startTime: atTimeOf(today, 'T15:00:00'),
  });

  await logIn('Betrachter', '/calendar-view/2/1');
  // The exception takes the place of today's lunch, and the event without a panel is left out
  // entirely.
  await expect.poll(() => names(page)).toEqual([weekday(), 'Schwimmen']);
  await page.getByRole('button', { name: 'Nächster Tag' }).click();
  // A day later the lunch is back: the exception changed one day and not the series.
  await expect.poll(() => names(page)).toEqual([weekday(1), 'Mittagessen', 'Kegeln']);
});

test('a busy day leaves the pictures of its week large enough, and all of it can be reached', async ({ page, logIn, backend }) => {
  const [swimming] = new Boards(backend.store).panels.where('name', 'Schwimmen');
  const events = backend.store.records<CalendarEventRecord>('calendar events');
  const at = (hour: number) => atTimeOf(today, `T${hour}:00:00`);
  // Ten events, from 13 to 22 o'clock, on today, tomorrow and the same weekday next week, so the
  // week after this one is crowded too.
  for (const inDays of [0, 1, 7])
    for (let hour = 13; hour < 23; hour++)
      events.put({
        id: events.nextId(),
        title: `Um ${hour}`,
        date: atTimeOf(today + inDays, ''),
        startTime: at(hour),
        endTime: at(hour + 1),
        calendarId: 1,
        panelId: swimming!.id,
      });
  await logIn('Betrachter', '/calendar-view/1/1');
  // The events share one panel and thus one name, so the last match stands for the end of the
  // list.
  const last = tiles(page)
    .and(page.getByRole('button', { name: 'Schwimmen', exact: true }))
    .last();
  await expect(last).not.toBeInViewport();
  // The panels may not shrink to make everything fit; the page has to scroll instead.
  expect((await tiles(page).first().boundingBox())!.height).toBeGreaterThan(70);
  await last.hover(); // scrolls, as people would
  await expect(last).toBeInViewport({ ratio: 1 });

  // The next days begin at their top.
  const dates = page.getByRole('heading', { level: 1 });
  const thisWeek = await dates.textContent();
  await page.getByRole('button', { name: 'Nächste Woche' }).click();
  await expect(page.getByRole('button', { name: 'Montag', exact: true })).toBeInViewport({ ratio: 0.95 });
  await page.getByRole('button', { name: 'Vorige Woche' }).click();
  await expect(dates).toHaveText(thisWeek ?? '');
  await page.setViewportSize({ width: 390, height: 844 });
  await expect(page.locator('.upright')).toBeVisible();
  await last.hover();
  // Shows that the page has really been scrolled down. Without this, finding the next day at its
  // top would prove nothing.
  await expect(tiles(page).nth(1)).not.toBeInViewport();
  const [day] = await names(page);
  await page.getByRole('button', { name: 'Nächster Tag' }).click();
  // Waits for the other day first, as the position checked below would otherwise be that of the
  // old one.
  await expect.poll(async () => (await names(page))[0]).not.toBe(day);
  await expect(tiles(page).nth(1)).toBeInViewport({ ratio: 0.95 });
});
