/*
 * Checks the widgets for date and time on tiles and pages, and in the editor where staff set them
 * up. The first two tests use the board behind the tile `Uhr und Wetter`, which they look up in
 * the backend's store. Texts that depend on the hour are matched by a pattern or made independent
 * of it. Speech is judged by the request that the page sends for it, and in one test by the sounds
 * that were played.
 */
import { Boards } from '../backend/boards/boards';
import { expectAccessible } from './support/accessibility';
import { look } from './support/hands';
import { listen } from './support/sounds';
import { expect, test } from './support/test';

test('clocks and calendars tell what time it is, on tiles and on pages, and say it when they are touched', async ({
  page,
  backend,
  logIn,
}) => {
  const boards = new Boards(backend.store);
  const board = boards.panels.all().find(({ name }) => name === 'Uhr und Wetter')?.navigationGridId;
  const addressOf = (name: string) =>
    `/menu/${board}/${boards.panels.all().find((tile) => tile.parentGridId === board && tile.name === name)?.id}`;
  await logIn('Betrachter', `/menu/${board}`);
  // The weekday is worked out for Berlin, whatever zone the machine is set to; the whole text
  // reads like `Montag, 09:05 Uhr`.
  const weekday = new Intl.DateTimeFormat('de', { weekday: 'long', timeZone: 'Europe/Berlin' }).format();
  await expect(page.locator('widget-clock-text')).toHaveText(new RegExp(`^${weekday}, \\d\\d:\\d\\d Uhr$`));
  await expect(page.locator('widget-clock-analog img')).toHaveCount(8);
  // The fourth picture is the hand that moves by itself. The check repeats until its style differs
  // from the one read before.
  const secondHand = page.locator('widget-clock-analog img').nth(3);
  const before = await secondHand.getAttribute('style');
  await expect(secondHand).not.toHaveAttribute('style', before ?? '');

  const pictures = { Tageszeit: 1, Tag: 1, Monat: 1, Kalenderblatt: 4, Jahreszeit: 1, 'Uhr mit Zeigern': 4, 'Uhr ohne Sekunden': 29 };
  const sizes = [
    { width: 1280, height: 800 },
    { width: 600, height: 960 },
  ];
  // How far the picture sticks out of its cell on the worst side; negative when it lies within. A
  // cell from 0 to 100 and a picture from -5 to 90 give 5 on the left and -10 on the right, so 5
  // counts. The limit of 1 below leaves room for fractions of a pixel.
  const pixelsOutside = () =>
    page.locator('.cell').evaluate((cell) => {
      const [room, picture] = [cell, cell.querySelector('widget-display img')!].map((element) => element.getBoundingClientRect());
      return Math.max(room.left - picture.left, room.top - picture.top, picture.right - room.right, picture.bottom - room.bottom);
    });
  // The order counts: the last page opened, `Uhr ohne Sekunden`, is the one whose speech is tried
  // after the loop.
  for (const [name, count] of Object.entries(pictures)) {
    await page.goto(addressOf(name));
    await expect(page.locator('widget-display img')).toHaveCount(count);
    for (const size of sizes) {
      await page.setViewportSize(size);
      await expect.poll(pixelsOutside, name).toBeLessThan(1);
    }
  }

  await expectAccessible(page);
  const speech = page.waitForResponse(/\/tts/);
  await page.getByRole('button', { name: 'Uhr (Digital) vorlesen' }).click();
  const text = expect.stringMatching(/^Es ist \d+ Uhr \d+\.$/);
  expect((await speech).request().postDataJSON()).toMatchObject({ text, sentenceBoundaryLength: 300 });
});

test('a page of three widgets says one after the other, and ends', async ({ page, backend, logIn }) => {
  const { navigationGridId } = new Boards(backend.store).panels.all().find(({ name }) => name === 'Uhr und Wetter') ?? {};
  const heard = await listen(page);
  await logIn('Betrachter', `/menu/${navigationGridId}`);
  await page.getByRole('button', { name: 'Heute', exact: true }).click();
  await expect(page.locator('widget-display')).toHaveCount(3);
  // The first one is the tile's own.
  await expect.poll(async () => (await heard()).map(({ hasEnded }) => hasEnded), { timeout: 40_000 }).toEqual([true, true, true, true]);
  // Looked at once all four sounds have ended, so the answer covers the whole page.
  expect((await heard()).every(({ beside }) => !beside)).toBe(true);
  await expect(page.getByRole('button', { name: 'Abspielen' })).toBeVisible();
});

test('staff change a widget of a page and add another one', async ({ page, backend, logIn }) => {
  const { panels } = new Boards(backend.store);
  const tile = panels.where('name', 'Uhr mit Ziffern')[0];
  // Clicks the named buttons strictly in turn: each name waits for the promise of the one before,
  // and a failed click stops the rest.
  const press = (...names: string[]) =>
    names.reduce((before, name) => before.then(() => page.getByRole('button', { name, exact: true }).click()), Promise.resolve());
  await logIn('Koordinator', `/panel/${tile.id}/content/edit`);
  await press('Inhalte', 'B1 Widget', 'Bearbeiten');
  const dialog = page.getByRole('dialog', { name: 'Datum & Zeit' });
  await page.getByRole('combobox', { name: 'Anzeigetyp' }).click();
  await page.getByRole('option', { name: 'Tageszeit' }).click();
  await press('Weiter', 'Nacht');
  await expectAccessible(page);
  // All 24 hours are set to `Nacht`, so the text spoken later does not depend on when the test
  // runs. The anchor keeps `1 Uhr: ` from matching 11 and 21 as well.
  for (let hour = 0; hour < 24; hour++) await dialog.getByRole('button', { name: new RegExp(`^${hour} Uhr: `) }).click();
  await press('Weiter');
  await page.getByText('Versprachlichung Aktivieren').click();
  const text = page.getByRole('textbox', { name: 'Versprachlichung' });
  // The placeholder is left unfinished; Tab has to complete it, and the preview then shows a
  // capitalised word in its place.
  await text.fill('Gute {da');
  await text.press('Tab');
  await expect(dialog.getByText('> Gute')).toHaveText(/^> Gute \p{Lu}\p{Ll}+$/u);
  await expectAccessible(page);
  await dialog.getByRole('button', { name: 'Speichern' }).click();

  await press('Neue leere Seite', 'Weitere');
  await page.getByRole('menuitem', { name: 'Widgets' }).click();
  await page.getByRole('menuitem', { name: 'Datum & Zeit' }).click();
  await press('Weiter');
  await look(page);
  await press('Weiter');
  await dialog.getByRole('button', { name: 'Speichern' }).click();
  await expect(dialog).toBeHidden();
  await press('Speichern');

  await expect(page).toHaveURL(new RegExp(`/menu/${tile.parentGridId}`));
  await page.goto(`/menu/${tile.parentGridId}/${tile.id}`);
  const speech = page.waitForResponse(/\/tts/);
  await press('Tageszeit vorlesen');
  expect((await speech).request().postDataJSON()).toMatchObject({ text: 'Gute Nacht', voice: 'de-DE-ConradNeural' });
  await press('Nächste Seite');
  // The second widget was saved as the dialog offered it, and that is a clock with hands, made of
  // four pictures.
  await expect(page.locator('widget-clock-analog img')).toHaveCount(4);
});
