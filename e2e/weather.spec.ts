/*
 * Drives the weather widgets in a browser: how they look, speak and page on, how they bear a
 * failing forecast, and how staff give them pictograms and another place. Tests start either from
 * pages of the example world, found by name through `widgetPages`, or from a tile that they put on
 * the home board with `BoardFiller`. The browser page and the back end's store belong to the same
 * test, so what is written to the store can be opened by the next navigation. Waits for requests,
 * responses and file choosers are set up before the step that triggers them, as they would miss it
 * otherwise.
 */
import { Boards, knownGrids } from '../backend/boards/boards';
import sharp from 'sharp';
import type { StoredImageSet } from '../backend/routes/image-sets';
import { BoardFiller } from '../backend/world/tiles';
import { weather } from '../backend/world/widgets';
import { expectAccessible } from './support/accessibility';
import { breakOnce } from './support/network';
import { expect, test } from './support/test';

/** Leads from the example world's board of widgets to its pages. */
function widgetPages({ store }: { store: ConstructorParameters<typeof Boards>[0] }) {
  // The board is the one that the panel 'Uhr und Wetter' leads to, and a page is the first panel
  // there is with the wanted name. A board that isn't found raises no error here: it puts
  // "undefined" into the path, and the test fails later, on the page.
  const { panels } = new Boards(store);
  const board = panels.all().find(({ name }) => name === 'Uhr und Wetter')?.navigationGridId;
  return (name: string) => `/menu/${board}/${panels.where('name', name)[0]?.id}`;
}

test('the weather of a week fits large and small screens, and a day says what it shows', async ({ page, backend, logIn }) => {
  await logIn('Betrachter', widgetPages(backend)('Wetter der Woche'));
  const days = page.locator('widget-detail-weather-day');
  await expect(days).toHaveCount(7);
  // The s flag lets the dots cross line breaks. The order counts: morning, noon and evening must
  // follow one another within the first day.
  await expect(days.first()).toContainText(/Heute.*Morgens.*°C.*Mittags.*°C.*Abends.*°C/s);
  await expect(page.getByRole('heading', { name: 'Das Wetter in Leer (Ostfriesland)' })).toBeVisible();
  // An image that hasn't loaded has a naturalWidth of 0, so this polls until none is left. An
  // empty list would pass as well, which is why the days are counted first.
  await expect
    .poll(() => days.locator('img').evaluateAll((images: HTMLImageElement[]) => images.every((image) => image.naturalWidth)))
    .toBe(true);

  // Counts the days that end more than 60 pixels before the right edge of the window: at a width
  // of 800, the right side must lie below 740. The left side isn't looked at, so days that were
  // paged away would still count.
  const inView = () => days.evaluateAll((all) => all.filter((day) => day.getBoundingClientRect().right < innerWidth - 60).length);
  for (const [width, height, expected] of [
    [1920, 1080, 7],
    [800, 1280, 3],
  ]) {
    await page.setViewportSize({ width, height });
    await expect.poll(inView).toBe(expected);
  }
  // The window is still 800 wide from the last round of the loop, with three days in view. Paging
  // has worked once the fourth day, index 3, starts left of 800.
  await page.getByRole('button', { name: 'Weiterblättern' }).click();
  await expect.poll(async () => (await days.nth(3).boundingBox())!.x).toBeLessThan(800);
  await expectAccessible(page);

  const speech = page.waitForResponse(/\/tts/);
  // The first day is today, so index 1 is tomorrow, and the text sent for speech must begin with
  // that.
  await days.nth(1).click();
  const text = expect.stringMatching(
    /^Das morgige Wetter in Leer \(Ostfriesland\)\. Morgens .* Grad\. Mittags .* Grad\. Abends .* Grad\.$/,
  );
  expect((await speech).request().postDataJSON()).toMatchObject({ text, speed: 1, sentenceBoundaryLength: 300 });
});

test('an overview moves from day to day by itself, and a page without forecast plays on', async ({ page, backend, logIn }) => {
  const pages = widgetPages(backend);
  await logIn('Betrachter', pages('Wetter der nächsten Tage'));
  // A string in `hasText` matches parts of words and ignores case, so 'Morgen' would also find
  // 'Morgens'. The index picks the second match.
  const tomorrow = page.locator('widget-overview-weather-day', { hasText: 'Morgen' }).filter({ hasText: 'Leer' }).nth(1);
  // Nothing is clicked between these two checks: the day must first be out of view and then come
  // into view by itself, within the time limit of an expectation.
  await expect(tomorrow).not.toBeInViewport();
  await expect(tomorrow).toBeInViewport();

  // Set before the navigation, so that the page's first request for a forecast already gets the
  // 400.
  await page.route(/\/core\/weather/, (route) => route.fulfill({ status: 400, json: { reason: 'Out of order' } }));
  await page.goto(pages('Wetter für drei Tage'));
  await page.getByRole('button', { name: 'Abspielen' }).click();
  await expect(page.getByRole('button', { name: 'Abspielen' })).toBeVisible();
  await expect(page.locator('widget-weather')).toHaveText('Die Wettervorhersage ist gerade nicht verfügbar.');
});

test('staff make pictograms of their own, and widgets show them', async ({ page, backend, logIn }) => {
  await logIn('Koordinator', '/system-management');
  await page.getByRole('tab', { name: 'Widgets' }).click();
  const rows = page.locator('widget-image-set-settings tbody tr');
  // Given an array, toHaveText checks number and order, too: these two sets are the whole list at
  // the start. The last line of the test relies on that when it expects two rows again.
  await expect(rows).toHaveText([/Standard \(Icons\).*System/, /Standard \(Metacom\).*System/]);
  await expect(page.getByRole('button', { name: 'Standard (Icons) löschen' })).toBeDisabled();

  await page.getByRole('button', { name: 'Neues Piktogrammset erstellen' }).click();
  await expect(page.getByLabel('Anzeigename')).toBeFocused();
  await page.keyboard.type('Unser Himmel');
  await page.getByRole('dialog').getByRole('button', { name: 'Weiter' }).click();
  const chooser = page.waitForEvent('filechooser');
  await page.getByRole('button', { name: 'meist sonnig' }).click();
  // It takes a moment to read, and is there also for those who look at the name again meanwhile.
  const photo = sharp('assets/res/dadez_logo.png').resize(8000, 6000, { fit: 'fill' }).jpeg();
  // `fit: 'fill'` ignores the proportions of the logo and gives exactly 8000 by 6000 pixels. The
  // sides must differ, as `isOwn` recognises the picture by that later.
  await (await chooser).setFiles({ name: 'Sonne.jpg', mimeType: 'image/jpeg', buffer: await photo.toBuffer() });
  await page.getByRole('button', { name: 'Zurück' }).click();
  await expect(page.getByLabel('Anzeigename')).toHaveValue('Unser Himmel');
  await page.getByRole('dialog').getByRole('button', { name: 'Weiter' }).click();
  // A service that fails must not cost anybody 28 pictures.
  await breakOnce(page, /image-sets\/weather$/);
  await page.getByRole('button', { name: 'Speichern' }).click();
  await expect(page.getByRole('alert')).toContainText('Das Piktogrammset konnte nicht gespeichert werden.');
  // The second attempt uses the dialog as the failed one left it: neither the name nor the photo
  // is entered again.
  await page.getByRole('button', { name: 'Speichern' }).click();
  await expect(rows.first()).toContainText('Unser Himmel');

  await page.getByRole('button', { name: 'Unser Himmel umbenennen' }).click();
  await page.getByRole('dialog').getByRole('textbox').fill('Himmel');
  await page.getByRole('button', { name: 'Speichern' }).click();
  // The anchor matters: 'Unser Himmel' contains 'Himmel' too, so the old name would pass without
  // it.
  await expect(rows.first()).toContainText(/^Himmel/);
  await page.getByRole('button', { name: 'Vorschau von Himmel' }).click();
  const preview = page.getByRole('dialog').locator('img');
  // The count comes first because the poll below is content with an empty list, which contains no
  // false.
  await expect(preview).toHaveCount(28);
  await expect
    .poll(() => preview.evaluateAll((all: HTMLImageElement[]) => all.map((image) => image.naturalWidth > 0)))
    .not.toContain(false);
  await expect(page.getByRole('dialog').getByText('meist sonnig')).toBeVisible();
  // Tells the uploaded photo from pictures with equal sides: 8000 by 6000, scaled in proportion,
  // stays unequal. The second picture of the preview must be that photo.
  const isOwn = ({ naturalWidth, naturalHeight }: HTMLImageElement) => naturalWidth !== naturalHeight;
  expect(await preview.nth(1).evaluate(isOwn)).toBe(true);
  await expectAccessible(page);
  await page.keyboard.press('Escape');

  // The GUID links what follows: the tile's widget is given it, and the response waited for is the
  // one with it in its address.
  const [set] = backend.store.records<StoredImageSet>('image sets weather').all();
  const tile = { name: 'Wetter', pages: [weather('detail', 1, set.documentGuid)], place: [5, 5] as [number, number] };
  const [panelId] = new BoardFiller(backend.store).fill(knownGrids.home, [tile]);
  const pictures = page.waitForResponse(new RegExp(set.documentGuid));
  await page.goto(`/menu/${knownGrids.home}/${panelId}`);
  expect((await pictures).ok()).toBe(true);
  // One day has a picture each for morning, noon and evening, which makes three.
  await expect(page.locator('widget-detail-weather-day img[src^="blob:"]')).toHaveCount(3);
  await page.goto('/system-management');
  await page.getByRole('tab', { name: 'Widgets' }).click();

  await page.getByRole('button', { name: 'Himmel löschen' }).click();
  // The set can be deleted although the tile on the home board was given it.
  await page.getByRole('button', { name: 'Ja' }).click();
  await expect(rows).toHaveCount(2);
});

test('staff choose another place for a widget, and the page shows its weather', async ({ page, backend, logIn }) => {
  const [panelId] = new BoardFiller(backend.store).fill(knownGrids.home, [
    { name: 'Wetter', pages: [weather('detail', 1)], place: [5, 5] },
  ]);
  await logIn('Bearbeiter', `/panel/${panelId}/content/edit`);
  await page.getByRole('button', { name: 'Inhalte', exact: true }).click();
  await page.getByRole('button', { name: 'B1 Widget' }).click();
  const row = page.locator('widget-editor-table-item');
  await expect(row).toHaveText('Wetter in Leer (Ostfriesland)');
  await row.getByRole('button', { name: 'Bearbeiten' }).click();

  const dialog = page.getByRole('dialog', { name: 'Wetter' });
  const map = dialog.locator('widget-place-map');
  // At least four map tiles must have loaded before the search and the click on the map.
  await expect.poll(() => map.locator('img.leaflet-tile-loaded').count()).toBeGreaterThan(3);
  await dialog.getByRole('searchbox', { name: 'Addresssuche' }).fill('Neustadt');
  await page.keyboard.press('Enter');
  // Looked up in the whole page, the option is found even if its list is drawn outside the dialog.
  await page.getByRole('option', { name: /Neustadt in Holstein/ }).click();
  await expect(dialog.getByRole('textbox', { name: 'Ort' })).toHaveValue('Neustadt in Holstein');
  await map.click({ position: { x: 80, y: 80 } });
  const pin = await map.locator('.leaflet-marker-icon').boundingBox();
  const corner = await map.boundingBox();
  // The left side of the pin's box plus 12 must be where the click went, give or take 3 pixels.
  // With a map that begins at 300, the click lands at 380 and the box should begin near 368.
  expect(Math.abs(pin!.x + 12 - corner!.x - 80)).toBeLessThan(3);
  await expectAccessible(page);
  await page.route(/image-sets/, () => undefined); // nobody has to wait for a list that doesn't come
  await dialog.getByRole('button', { name: 'Weiter' }).click();
  await dialog.getByRole('combobox', { name: 'Vorhersagezeitraum' }).click();
  await page.getByRole('option', { name: '3 Tage' }).click();
  await dialog.getByRole('button', { name: 'Weiter' }).click();
  await dialog.getByRole('button', { name: 'Speichern' }).click();
  await expect(dialog).toBeHidden();

  await page.getByRole('button', { name: 'Speichern', exact: true }).click();
  // The next navigation could interrupt the saving, so this waits until the editor has left its
  // address.
  await expect(page).not.toHaveURL(/edit/);
  const forecast = page.waitForRequest(/\/core\/weather/);
  await page.goto(`/menu/${knownGrids.home}/${panelId}`);
  await expect(page.getByRole('heading', { name: 'Das Wetter in Neustadt in Holstein' })).toBeVisible();
  await expect(page.locator('widget-detail-weather-day')).toHaveCount(3);
  // One decimal allows a difference under 0.05, so values between 54.06 and 54.16 pass, which
  // leaves room for the click on the map. A missing parameter becomes 0 and fails.
  expect(Number(new URL((await forecast).url()).searchParams.get('latitude'))).toBeCloseTo(54.11, 1);
});
