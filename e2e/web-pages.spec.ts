/*
 * Plays through how staff put web content onto an empty page: a web page with limits for leaving
 * it, an HTML document, and a clip that can be embedded in such a document. Tests log in at the
 * editor of a panel without pages, open a dialog through `add` and fill it in. The first two go on
 * through `saveAndOpen` to see what participants see; the third stays in the editor and counts its
 * rows.
 */
import type { Locator, Page } from '@playwright/test';
import { type StoredPages, type StoredPanel, knownGrids } from '../backend/boards/boards';
import { siteAddress } from '../backend/routes/pretended-sites';
import type { Backend } from '../backend/server';
import { expectAccessible } from './support/accessibility';
import { expect, test } from './support/test';

/**
 * With `exact`, a name doesn't match longer ones that contain it. Passing a dialog as the place
 * keeps buttons of the same name elsewhere on the page out of the search.
 */
const button = (place: Page | Locator, name: string) => place.getByRole('button', { name, exact: true });
const rows = (page: Page) => page.locator('frontend-editor-table li');

/** A panel that nobody has given any pages yet. */
const emptyPanel = ({ store }: Backend) => store.records<StoredPanel>('panels').where('name', 'Wochenplan')[0];

/**
 * Pages are stored under the id of their panel. This reads the first cell of the first page and
 * needs a saved page, so call it after `saveAndOpen`.
 */
const storedContents = ({ store }: Backend, id: number) =>
  store.records<StoredPages>('pages').get(id)!.pages[0].layoutContent.cells[0].content.webContents;

/**
 * The returned locator is resolved anew at every use, so it also finds the dialog after it was
 * closed and opened again. It doesn't wait for the dialog; the caller's first step does.
 */
async function add(page: Page, entry: string, header: string): Promise<Locator> {
  await button(page, 'Web: Auswahl').click();
  await page.getByRole('menuitem', { name: entry, exact: true }).click();
  return page.getByRole('dialog', { name: header });
}

/** Stores the pages and looks at them as participants do. */
async function saveAndOpen(page: Page, panelId: number): Promise<void> {
  // Leaving for the menu is the sign that the editor is done. Navigating right after the click
  // could cut off the saving.
  await button(page, 'Speichern').click();
  await page.waitForURL(/menu/);
  await page.goto(`/menu/${knownGrids.home}/${panelId}`);
}

test.use({ viewport: { width: 1600, height: 900 } });

test('staff put a web page onto a page, and say how far people may go from there', async ({ page, backend, logIn }) => {
  const { id } = emptyPanel(backend);
  const url = `${siteAddress(backend)}/sites/page.html`;
  await logIn('Koordinator', `/panel/${id}/content/edit`);
  const dialog = await add(page, 'Webseite (URL)', 'Webseite hinzufügen');
  const field = dialog.getByRole('textbox', { name: 'URL' });
  await expect(button(dialog, 'Übernehmen')).toBeDisabled();
  // Unlike an empty address, this one can be submitted, but it is refused with a message. The
  // dialog stays open, and the next address is filled into the same field.
  await field.fill('javascript:alert(1)');
  await button(dialog, 'Übernehmen').click();
  await expect(dialog.getByRole('alert')).toContainText('kann nicht angezeigt werden');
  await field.fill(url);
  await dialog.getByText('Whitelist', { exact: true }).click();
  // Typed key by key as one text with a comma and a space, this must be stored as two addresses
  // without the space, as the end of the test checks.
  await dialog.getByRole('textbox', { name: 'Whitelist' }).pressSequentially('https://a.example, https://b.example');
  await expectAccessible(page);
  await button(dialog, 'Übernehmen').click();
  await expect(rows(page)).toHaveCount(1);

  // What is changed and not applied changes nothing.
  const edit = button(page, 'Bearbeiten');
  await edit.click();
  await field.fill('https://irgendwo.example');
  await button(dialog, 'Abbrechen').click();
  // The same locators serve the reopened dialog, which must show the applied address and not the
  // discarded one.
  await edit.click();
  await expect(field).toHaveValue(url);
  await page.keyboard.press('Escape');

  await saveAndOpen(page, id);
  await expect(page.frameLocator('frontend-web-page-frame iframe').getByRole('heading', { name: 'Das Wetter' })).toBeVisible();
  // An array has to match in length, so there must be exactly one web content; further properties
  // of it are allowed.
  expect(storedContents(backend, id)).toMatchObject([
    { url, restrictionType: 'Whitelist', whitelist: ['https://a.example', 'https://b.example'] },
  ]);
});

test('staff write an HTML document, change it later, and people see it', async ({ page, backend, logIn }) => {
  const { id } = emptyPanel(backend);
  await logIn('Koordinator', `/panel/${id}/content/edit`);
  const editor = await add(page, 'HTML', 'HTML Editor');
  const code = editor.getByRole('textbox', { name: 'Editor' });
  const preview = editor.frameLocator('iframe');
  await code.fill('<h1>Heute</h1>');
  await button(editor, 'Vorschau generieren').click();
  await expect(preview.getByRole('heading', { name: 'Heute' })).toBeVisible();
  await expectAccessible(page);
  const chooser = page.waitForEvent('filechooser');
  await button(editor, 'Datei Import').click();
  // The file replaces the text typed before. Its ü and ß show whether the bytes are read as UTF-8,
  // which Buffer.from writes by default.
  await (await chooser).setFiles({ name: 'x.html', mimeType: 'text/html', buffer: Buffer.from('<h1>Grüße</h1>') });
  await expect(code).toHaveValue('<h1>Grüße</h1>');
  await editor.getByRole('textbox', { name: 'Dateiname' }).fill('Gruß.html');
  await button(editor, 'Übernehmen').click();
  await expect(rows(page)).toHaveCount(1);

  // Defined once and used after both visits, because a locator looks for its element only when it
  // is checked.
  const greeting = page.frameLocator('frontend-stored-document-frame iframe').getByRole('heading');
  await saveAndOpen(page, id);
  await expect(greeting).toHaveText('Grüße');

  await page.goto(`/panel/${id}/content/edit`);
  await page.locator('frontend-editor-table .handle', { hasText: 'HTML' }).click();
  // A document that can't be loaded must not be replaced by an empty one.
  await page.route('**/files/htmls/*', (route) => route.abort());
  await button(page, 'Bearbeiten').click();
  await expect(button(editor, 'Erneut versuchen')).toBeVisible();
  await expect(button(editor, 'Übernehmen')).toBeDisabled();
  // The block must go before the retry, or the second attempt would fail like the first.
  await page.unroute('**/files/htmls/*');
  await button(editor, 'Erneut versuchen').click();
  // Waits for the loaded document and its name before typing, so that a late answer can't
  // overwrite the new text.
  await expect(preview.getByRole('heading', { name: 'Grüße' })).toBeVisible();
  await expect(editor.getByRole('textbox', { name: 'Dateiname' })).toHaveValue('Gruß.html');
  await code.fill('<h1>Tschüss</h1>');
  await button(editor, 'Übernehmen').click();
  await saveAndOpen(page, id);
  await expect(greeting).toHaveText('Tschüss');
});

test('a clip is embedded in an HTML document when staff want that', async ({ page, backend, logIn }) => {
  await logIn('Koordinator', `/panel/${emptyPanel(backend).id}/content/edit`);
  const dialog = await add(page, 'Webseite (URL)', 'Webseite hinzufügen');
  const apply = async () => {
    // The last part of this short address, abcdefghijk, must come back in the embed address inside
    // the document.
    await dialog.getByRole('textbox', { name: 'URL' }).fill('https://youtu.be/abcdefghijk');
    await button(dialog, 'Übernehmen').click();
  };
  await apply();
  await button(page, 'Ja').click();
  const editor = page.getByRole('dialog', { name: 'HTML Editor' });
  await expect(editor.getByRole('textbox', { name: 'Editor' })).toHaveValue(/embed\/abcdefghijk/);
  // Keys belong to the dialog that follows, too.
  await button(editor, 'Abbrechen').click();
  // Cancelling the document leaves no entry behind, so the single row at the end comes from the
  // second round alone, where the answer is 'Nein'.
  await expect(rows(page)).toHaveCount(0);
  await add(page, 'Webseite (URL)', 'Webseite hinzufügen');
  await apply();
  await button(page, 'Nein').click();
  await expect(rows(page)).toHaveCount(1);
});
