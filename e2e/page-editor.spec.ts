import { type Page } from '@playwright/test';
import { expectAccessible } from './support/accessibility';
import { makeBoard } from './support/boards';
import { expect, test } from './support/test';

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
const entry = (page: Page, name: string) => page.getByRole('menuitem', { name, exact: true });
const cards = (page: Page) => page.getByRole('list', { name: 'Seiten' }).getByRole('listitem');

/** A picture in one colour. */
const picture = (name: string, colour: string) => ({
  name,
  mimeType: 'image/svg+xml',
  buffer: Buffer.from(
    `<svg xmlns="http://www.w3.org/2000/svg" width="40" height="30"><rect width="40" height="30" fill="${colour}"/></svg>`,
  ),
});

/** The next request that fits fails; the one after it is answered again. */
async function failOnce(page: Page, method: string, path: RegExp) {
  let hasFailed = false;
  await page.route(path, (route) => {
    if (hasFailed || route.request().method() !== method) return route.fallback();
    hasFailed = true;
    return route.fulfill({ status: 500, body: '' });
  });
}

test('staff make a panel with two pages, whatever fails on the way, and people look at it', async ({ page, logIn, backend }) => {
  const board = makeBoard(backend.store, { tiles: [['Haus', '']] });
  await logIn('Bearbeiter', `/menu/${board}`);
  await page.locator('frontend-empty-panel').first().click({ button: 'right' });
  await entry(page, 'Taste erstellen').click();
  await button(page, 'Seitenbearbeitung').click();

  await expect(cards(page)).toHaveCount(1);
  await page.locator('frontend-editor-page-selection').getByRole('button', { name: 'Weitere Möglichkeiten' }).click();
  const chooser = page.waitForEvent('filechooser');
  await entry(page, 'Mehrfachauswahl').click();
  await (await chooser).setFiles([picture('Apfel.svg', 'red'), picture('Birne.svg', 'green')]);
  await expect(cards(page)).toHaveCount(2);

  for (const [method, path] of [
    ['GET', /\/core\/panels\/\d+$/],
    ['PUT', /\/settings$/],
    ['GET', /\/panels\/names$/],
    ['POST', /\/files\/pictures$/],
    ['PUT', /\/pagecontent$/],
  ] as const) {
    await failOnce(page, method, path);
    await button(page, 'Speichern').click();
    await expect(page.getByText('Nicht gespeichert').first()).toBeVisible();
    await expect(cards(page)).toHaveCount(2);
    const failedFiles = page.getByRole('dialog', { name: 'Taste wird aktualisiert' });
    if (method === 'POST') await failedFiles.getByRole('button', { name: /Schließen/ }).click();
  }
  await button(page, 'Speichern').click();
  await expect(page).toHaveURL(new RegExp(`/menu/${board}`));

  await page.context().clearCookies();
  await page.evaluate(() => sessionStorage.clear());
  await logIn('Betrachter', `/menu/${board}`);
  await page.locator('frontend-panel').nth(1).click();
  await expect(page.getByText('1 / 2')).toBeVisible();
  await expect(page.locator('main img').first()).toBeVisible();
});

test('staff give a tile a new text, and change their minds about leaving', async ({ page, logIn, backend }) => {
  const board = makeBoard(backend.store, { tiles: [['Haus']] });
  await logIn('Bearbeiter', `/menu/${board}`);
  await page.locator('frontend-panel').click({ button: 'right' });
  await entry(page, 'Taste bearbeiten').click();
  const contents = page.getByRole('list', { name: 'Inhalte der Seite' });
  await contents.getByRole('button', { name: 'B1 Text' }).click();
  await page.getByLabel('Text:').fill('Garten');
  await page.keyboard.press('Delete'); // meant for the text, not for the canvas
  await expectAccessible(page);

  await button(page, 'Home').click();
  await page.getByRole('dialog', { name: 'Änderungen verwerfen' }).getByRole('button', { name: 'Nein' }).click();
  await button(page, 'Speichern').click();
  await expect(page.locator('frontend-panel', { hasText: 'Garten' })).toBeVisible();
});
