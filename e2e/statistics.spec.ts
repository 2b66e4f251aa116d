/*
 * Checks click statistics from the counted touch to the chart, the spreadsheet, the protocol and
 * the reset. The first test makes its clicks by tapping tiles, the second writes them into the
 * store to place them around a turn of the year. `take` fetches an export of what the statistics
 * page currently shows, so dates, tab and grouping must be set before it is called. `barsOf` turns
 * the chart picture of the protocol into a few numbers that can be compared.
 */
import type { Download, Locator, Page } from '@playwright/test';
import { Boards, knownGrids } from '../backend/boards/boards';
import { Clicks, type StoredClicks } from '../backend/boards/clicks';
import { expectAccessible } from './support/accessibility';
import { makeBoard } from './support/boards';
import { type Picture, readPdf, readSheet } from './support/documents';
import { look } from './support/hands';
import { expect, test } from './support/test';

// `tap` throws in a browser context without touch.
test.use({ hasTouch: true });

const button = (page: Page | Locator, name: string) => page.getByRole('button', { name, exact: true });

async function take(page: Page, kind: 'Excel-Export (XLS)' | 'Protokoll (PDF)'): Promise<Download> {
  // Waiting starts before the taps and isn't awaited here, else a quick download could be over
  // before anyone listens.
  const download = page.waitForEvent('download');
  await look(page);
  await button(page, 'Weitere Möglichkeiten').tap();
  await page.getByRole('menuitem', { name: kind }).tap();
  return download;
}

/** How high the blue bars of a chart are, in parts of the highest. */
function barsOf({ width, height, data }: Picture): number[] {
  // Raw pixels lie row after row without gaps, so the length tells the number of values for each
  // pixel, for example 3 without and 4 with transparency.
  const channels = data.length / (width * height);
  const isBlue = (x: number, y: number) => {
    const [red = 0, , blue = 0] = data.subarray((y * width + x) * channels);
    return red < 60 && blue > 150;
  };
  // Counts the blue pixels in each column of the picture; within a bar this is its height.
  const columns = Array.from({ length: width }, (_, x) => Array.from({ length: height }, (_, y) => isBlue(x, y)).filter(Boolean).length);
  const highest = Math.max(...columns);
  // Columns below a tenth of the highest count as empty, so stray blue pixels make no bar.
  // Rounding to one decimal evens out blurred edges: heights of 200 and 99 pixels give 1 and 0.5.
  const parts = columns.map((count) => (count < highest / 10 ? 0 : Number((count / highest).toFixed(1))));
  // Keeps one entry for each run of equal columns: 0, 1, 1, 0, 0.5, 0.5 becomes 1, 0.5. Equal bars
  // stay apart only if there is a gap between them. A picture without blue gives an empty list, as
  // 0 / 0 is NaN and drops out.
  return parts.filter((part, x) => part && part !== parts[x - 1]);
}

test("a week's touches are read on the screen, in a spreadsheet and in a protocol", async ({ page, backend, logIn }) => {
  makeBoard(backend.store, { id: knownGrids.home, tiles: [['Tee', 'Apfelsaftschorle', 'Kakao']] });
  const tiles = new Boards(backend.store).panels.where('parentGridId', knownGrids.home);
  const clicks = new Clicks(backend.store);
  await logIn('Betrachter');
  for (const [name, times] of [['Tee', 2] as const, ['Apfelsaftschorle', 4] as const]) {
    const { id = 0 } = tiles.find((tile) => tile.name === name) ?? {};
    for (let touch = 1; touch <= times; touch++) {
      await page.locator(`frontend-panel[aria-label="${name}"]`).tap();
      // Waits until the backend has counted this touch before the next one, so a lost or doubled
      // touch shows at once.
      await expect.poll(() => clicks.of(id).clickCountSelf).toBe(touch);
      await look(page);
    }
  }

  await logIn('Koordinator');
  await page.getByRole('navigation', { name: 'Bereiche' }).getByRole('button', { name: 'Statistik' }).tap();
  const chart = page.getByRole('img', { name: 'Klicks je Taste' });
  await expect(chart).toBeVisible();
  await expectAccessible(page);
  // The busiest tile comes first.
  await chart.tap({ position: { x: 120, y: 100 } });
  await expect(page.getByRole('table')).toHaveText(/Apfelsaftschorle\s*Direkt:\s*4\s*Gesamt:\s*4/);

  // Kakao was never touched and must still have its row.
  expect(await readSheet(await take(page, 'Excel-Export (XLS)'))).toEqual({
    name: 'Klickanzahl',
    rows: [
      ['Tastenname', 'direkte Klicks', 'verlinkte Klicks', 'gesamte Klicks'],
      ['Apfelsaftschorle', 4, 0, 4],
      ['Tee', 2, 0, 2],
      ['Kakao', 0, 0, 0],
    ],
  });
  const { text, picture } = await readPdf(await take(page, 'Protokoll (PDF)'));
  expect(text).toMatch(/Ansicht\s+Klickanzahl\s+Ebene\s+Dadez - Start\s+Zeitraum\s+[\d.]{10} - [\d.]{10}/);
  // 4 and 2 touches give 1 and 0.5; Kakao without touches has no bar.
  expect(picture && barsOf(picture)).toEqual([1, 0.5]);
});

test('a board of 200 tiles is counted over the end of a year, and one tile begins anew', async ({ page, backend, logIn }) => {
  const names = Array.from({ length: 200 }, (_, index) => `Taste ${index + 1}`);
  const rows = Array.from({ length: 10 }, (_, row) => names.slice(row * 20, row * 20 + 20));
  const board = makeBoard(backend.store, { tiles: rows });
  const stored = backend.store.records<StoredClicks>('clicks');
  const idOf = (name: string) => new Boards(backend.store).panels.where('parentGridId', board).find((tile) => tile.name === name)?.id ?? 0;
  const [last, seventh] = [idOf('Taste 200'), idOf('Taste 7')];
  // The hours are in UTC. In Central European winter time, 23:00 on 31 December is already
  // midnight of 1 January, so 5 clicks belong to 2024 and 3 + 1 = 4 to 2025.
  for (const [panelId, hour, count] of [
    [last, '2024-12-31T22:00:00Z', 5] as const,
    [last, '2024-12-31T23:00:00Z', 3] as const, // New Year's Day here
    [seventh, '2025-01-01T12:00:00Z', 1] as const,
  ]) {
    stored.put({ id: `${panelId} ${hour}`, panelId, hour, count });
  }
  await logIn('Koordinator', `/menu/${board}`);
  await page.getByRole('navigation', { name: 'Bereiche' }).getByRole('button', { name: 'Statistik' }).tap();
  for (const [field, date] of [['Startzeit', '30.12.2024'] as const, ['Endzeit', '02.01.2025'] as const]) {
    // Selects the old date so that typing replaces it; leaving the field with Tab hands over the
    // new one.
    await page.getByRole('combobox', { name: field }).press('ControlOrMeta+a');
    await page.keyboard.type(date);
    await page.keyboard.press('Tab');
  }
  await button(page, 'Statistik aktualisieren').tap();
  await expect(button(page, 'Statistik aktualisieren')).toBeEnabled();

  // The quietest tiles stand at the far end.
  const chart = page.getByRole('img', { name: 'Klicks je Taste' });
  await chart.hover();
  await page.mouse.wheel(10_000, 0);
  // The wheel event returns before the scrolling is done, so the tap has to wait until the view
  // has arrived.
  await expect.poll(() => page.getByRole('group', { name: 'Klicks je Taste' }).evaluate((view) => view.scrollLeft)).toBeGreaterThan(8000);
  // The position counts from the left edge of the whole chart, which is wider than its view; 20
  // pixels before its end lies the last bar.
  await chart.tap({ position: { x: (await chart.boundingBox())!.width - 20, y: 100 } });
  // Taste 200 has 8 clicks and Taste 7 has one, so both stand in front. The other 198 have none
  // and keep their order, which leaves Taste 199 at the end.
  await expect(page.getByRole('table')).toHaveText(/Taste 199\s*Direkt:\s*0\s*Gesamt:\s*0/);

  await page.getByRole('tab', { name: 'Klickrate' }).tap();
  await page.getByText('Jahresansicht').tap();
  // Exports anew with each call and drops the heading row.
  const years = async () => (await readSheet(await take(page, 'Excel-Export (XLS)'))).rows.slice(1);
  expect(await years()).toEqual([
    ['2024', 5],
    ['2025', 4],
  ]);

  await button(page, 'Statistik zurücksetzen').tap();
  const dialog = page.getByRole('dialog', { name: 'Statistik für Taste zurücksetzen' });
  // Sent without a chosen tile on purpose: the dialog must stay open and say what is missing.
  await button(dialog, 'Statistik zurücksetzen').tap();
  await expect(dialog).toContainText('Taste ist erforderlich.');
  await expectAccessible(page, '.dialog-window');
  const chooseLast = async () => {
    await dialog.locator('p-multiselect').tap();
    await page.getByRole('searchbox').fill('200');
    await page.getByRole('option', { name: 'Taste 200' }).tap();
    // Closes the list of options, not the dialog, whose chosen tile is checked next.
    await page.keyboard.press('Escape');
    await expect(dialog.locator('p-chip')).toHaveText('Taste 200');
  };
  await chooseLast();

  // The service fails once; whoever is impatient resets nothing twice.
  const deletions = '**/statistics/clicks/*?cutonDate*';
  // Used up in order: the first request fails without reaching the service, the second goes
  // through. 204 only stands for letting it pass. A third would pass as well, but the list of
  // addresses at the end would then be too long.
  const answers = [500, 204];
  const asked: string[] = [];
  await page.route(deletions, async (route) => {
    asked.push(route.request().url());
    const status = answers.shift();
    await (status === 500 ? route.fulfill({ status }) : route.continue());
  });
  const reset = async () => {
    await button(dialog, 'Statistik zurücksetzen').tap();
    // The second click of the pair must not send another request.
    await button(page, 'Ja').dblclick();
    await expect(dialog).toBeHidden();
  };
  await reset();
  await expect(page.getByText('Statistik konnte nicht gelöscht werden')).toBeVisible();
  expect(await years()).toHaveLength(2);
  // The dialog has closed despite the failure, so the tile has to be chosen again.
  await button(page, 'Statistik zurücksetzen').tap();
  await chooseLast();
  await reset();
  await expect(page.getByText('Die Statistik wurde gelöscht.')).toBeVisible();
  await expect(button(page, 'Statistik aktualisieren')).toBeEnabled();
  // The 5 and 3 clicks of Taste 200 are gone; the single one of Taste 7 remains in 2025.
  expect(await years()).toEqual([
    ['2024', 0],
    ['2025', 1],
  ]);
  // Two resets, two requests. The chosen days reach from the first to the last millisecond, and
  // the browser's time zone must not shift them.
  expect(asked.map((address) => new URL(address).search)).toEqual(
    Array(2).fill('?cutonDate=2024-12-30T00:00:00.000Z&cutoffDate=2025-01-02T23:59:59.999Z'),
  );
});
