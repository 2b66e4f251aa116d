/*
 * Drives the page editor in a real browser, from logging in as "Koordinator" to filling a panel
 * with pictures, boxes, texts and PDF pages. Small helpers find buttons by exact name, answer the
 * file chooser and add boxes through the menu, so the tests read as a sequence of user actions.
 * Each test looks up its panel in the back end's store, because the editor's address needs the
 * panel's id. Tests that save wait for the menu address and then read the same store, which checks
 * what was kept as well as what the screen showed.
 */
import type { Locator, Page, Route } from '@playwright/test';
import type { StoredPages, StoredPanel } from '../backend/boards/boards';
import type { Backend } from '../backend/server';
import { boxesOnCanvas } from './support/canvas';
import { expect, test } from './support/test';

const drawing = '<svg xmlns="http://www.w3.org/2000/svg" width="400" height="300"><rect width="400" height="300" fill="gold"/></svg>';
/**
 * An in-memory payload in the shape that `setFiles` accepts, so no picture file is needed on disk.
 */
const picture = { name: 'Sonne.svg', mimeType: 'image/svg+xml', buffer: Buffer.from(drawing) };

/** A panel that nobody has given any pages yet. */
function emptyPanel({ store }: Backend): StoredPanel {
  // Takes the first match; without a panel of this name the result is undefined, and the tests
  // fail as soon as they read its id.
  return store.records<StoredPanel>('panels').where('name', 'Wochenplan')[0];
}

/**
 * Without `exact`, Playwright matches parts of names, so "Pdf" would also find "Pdf: Auswahl", and
 * "Bild" would find "B1 Bild".
 */
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
/** The property table has a row for each content. */
const rows = (page: Page) => page.locator('frontend-editor-table li');

async function choose(page: Page, opener: Locator, file: string | typeof picture): Promise<void> {
  // Waiting has to begin before the click, otherwise the chooser could open unnoticed and the wait
  // would time out. The promise is therefore awaited only afterwards.
  const chooser = page.waitForEvent('filechooser');
  await opener.click();
  await (await chooser).setFiles(file);
}

async function addBox(page: Page, ...path: string[]): Promise<void> {
  await button(page, 'Interaktive\u00a0Boxen: Auswahl').click();
  // The entries are clicked one after the other, so a later name may belong to a submenu that an
  // earlier click opens.
  for (const name of path) await page.getByRole('menuitem', { name, exact: true }).click();
}

test.use({ viewport: { width: 1600, height: 900 } });

test('staff fill a page by menu and by keys, change their mind, and save it', async ({ page, backend, logIn }) => {
  const { id } = emptyPanel(backend);
  const address = `/panel/${id}/content/edit`;
  await logIn('Koordinator', address);
  // Boxes need a picture to lie on, so their button stays disabled until one has been chosen.
  await expect(button(page, 'Interaktive\u00a0Boxen')).toBeDisabled();
  await choose(page, button(page, 'Bild'), picture);
  await expect(button(page, 'Bild')).toBeDisabled();
  await addBox(page, 'Checkbox');
  await addBox(page, 'Linkbox');
  await boxesOnCanvas(page, 2);

  await page.keyboard.press('Control+m');
  await expect(page.getByText('[T] Text hinzufügen')).toBeVisible();
  await page.keyboard.press('t');
  await expect(page.getByText('[T] Text hinzufügen')).toBeHidden();
  // Four rows: the picture, the checkbox, the link box and the text. The text is no box, so the
  // canvas still has two.
  await expect(rows(page)).toHaveCount(4);

  await addBox(page, 'Eingabefeld');
  await expect(rows(page).last()).toHaveClass(/open/);
  await boxesOnCanvas(page, 3);
  await page.keyboard.press('Control+m');
  // Duplicates the input field that was just added, which takes the canvas from three boxes to
  // four; Delete then removes one again.
  await page.keyboard.press('d');
  await boxesOnCanvas(page, 4);
  await expect(page.getByRole('menu')).toBeHidden(); // until it has faded out, keys are meant for it
  await page.keyboard.press('Delete');
  await boxesOnCanvas(page, 3);

  await button(page, 'Speichern').click();
  await page.waitForURL(/menu/);
  const [stored] = backend.store.records<StoredPages>('pages').get(id)!.pages;
  const { pictureWithContents, textContents } = stored.layoutContent.cells[0].content;
  const [{ pictureContent, ...boxes }] = pictureWithContents;
  expect(textContents).toMatchObject([{ text: 'Neuer Text' }]);
  // One box of each kind shows that Delete removed the duplicate and not one of the others.
  expect([boxes.checkboxContents.length, boxes.boxedLinkContents.length, boxes.inputboxContents.length]).toEqual([1, 1, 1]);
  // A blob address is valid only in the browser session that made it, so a stored one would show
  // nothing on the next visit.
  expect(pictureContent?.file).not.toContain('blob:');
  await page.goto(address);
  await boxesOnCanvas(page, 3);
});

test('on its way to an entry the mouse may cross others, and new boxes don’t hide each other', async ({ page, backend, logIn }) => {
  await logIn('Koordinator', `/panel/${emptyPanel(backend).id}/content/edit`);
  await choose(page, button(page, 'Bild'), picture);
  await addBox(page, 'Audiobox');
  await page.getByRole('menuitem', { name: 'Videobox' }).hover();
  // Gives the menu time to react to the entry being crossed; the submenu of "Audiobox" must still
  // be open afterwards.
  await page.waitForTimeout(300);
  await page.getByRole('menuitem', { name: 'Versprachlichung' }).click();
  await page.getByRole('dialog', { name: 'Versprachlichung' }).getByRole('button', { name: 'Abbrechen' }).click();
  for (const name of ['Checkbox', 'Checkbox', 'Eingabefeld']) await addBox(page, name);
  // Rounded positions become strings so that the set can compare them: two boxes at the same place
  // would leave two entries instead of three.
  const places = (await boxesOnCanvas(page, 3)).map(({ x, y }) => `${Math.round(x)} ${Math.round(y)}`);
  expect(new Set(places).size).toBe(3);
});

test('a dropped file takes the place of what the page showed, once it can be read', async ({ page, backend, logIn }) => {
  await logIn('Koordinator', `/panel/${emptyPanel(backend).id}/content/edit`);
  const drop = async (name: string, content: string) => {
    // The `DataTransfer` has to be created inside the page, and the handle lets the dispatched
    // event refer to it there.
    const dataTransfer = await page.evaluateHandle(
      ([fileName, text]) => {
        const transfer = new DataTransfer();
        transfer.items.add(new File([text], fileName));
        return transfer;
      },
      [name, content],
    );
    await page.locator('frontend-page-zones .zone').dispatchEvent('drop', { dataTransfer });
  };
  // A function rather than a value, so that `expect.poll` can read the field again until the
  // dropped file has been taken in.
  const names = () => page.getByRole('textbox', { name: 'Datei' }).inputValue();
  await drop('Sonne.svg', drawing);
  await expect.poll(names).toBe('Sonne.svg');
  // Plain text under a picture's name can't be decoded, which brings up the error message while
  // the previous picture stays.
  await drop('kaputt.png', 'kein Bild');
  await expect(page.getByText('konnte nicht geöffnet werden')).toBeVisible();
  expect(await names()).toBe('Sonne.svg');
  await drop('Mond.svg', drawing);
  await expect.poll(names).toBe('Mond.svg');
  // Two drops succeeded, yet there is one row: the second picture replaced the first instead of
  // joining it.
  await expect(rows(page)).toHaveCount(1);
});

test('each picked page of a PDF document becomes a page that speaks; a whole document can be read on one', async ({
  page,
  backend,
  logIn,
}) => {
  await logIn('Koordinator', `/panel/${emptyPanel(backend).id}/content/edit`);
  await choose(page, button(page, 'Pdf'), 'backend/world/documents/Speiseplan.pdf');
  const pages = page.getByRole('dialog', { name: 'Seiten auswählen' });
  await pages.getByRole('button', { name: 'Weiter' }).click();
  await pages.getByRole('button', { name: 'Erstellen' }).click();
  await expect(page.getByRole('list', { name: 'Seiten' }).getByRole('listitem')).toHaveCount(2);
  // Locators are looked up anew on each use, so this one also serves the dialogs that open later
  // in the test.
  const speech = page.getByRole('dialog', { name: 'Versprachlichung' });
  await speech.getByRole('checkbox', { name: 'Gesamter Text als Audio' }).check();
  await speech.getByRole('checkbox', { name: 'Audioboxen erstellen' }).check();
  await speech.getByRole('button', { name: 'Versprachlichen' }).click();
  // The exact name keeps this apart from the "B1 Audiobox" buttons counted next.
  await expect(button(page, 'B1 Audio')).toBeVisible();
  await expect(page.getByRole('button', { name: 'B1 Audiobox' })).toHaveCount(6);

  await button(page, 'Neue leere Seite').click();
  await button(page, 'Pdf: Auswahl').click();
  await choose(page, page.getByRole('menuitem', { name: 'Datei auswählen' }), 'backend/world/documents/Packliste.pdf');
  await speech.getByRole('button', { name: 'Ohne Versprachlichung' }).click();
  await expect(page.getByRole('region', { name: 'PDF-Dokument' }).locator('canvas')).toBeVisible();
  await page.getByRole('button', { name: 'B1 Pdf' }).click();
  await button(page, 'PDF zu Bildern').click();
  await speech.getByRole('checkbox', { name: 'Audioboxen erstellen' }).check();
  await speech.getByRole('checkbox', { name: 'Erweiterte KI Unterstützung' }).check();
  await speech.getByRole('button', { name: 'Versprachlichen' }).click();
  await expect(page.getByRole('button', { name: 'B1 Audiobox' }).first()).toBeVisible();
  await expect(button(page, 'B1 Bild')).toBeVisible();
  // The conversion puts a picture in place of the document, so the PDF's own button has to go.
  await expect(button(page, 'B1 Pdf')).toBeHidden();
});

test('boxes whose texts are still being spoken take nothing from whoever writes meanwhile, and play in order', async ({
  page,
  backend,
  logIn,
}) => {
  const { id } = emptyPanel(backend);
  await logIn('Koordinator', `/panel/${id}/content/edit`);
  const speeches: { text: string; route: Route }[] = [];
  // The handler keeps each request without answering it, so speech stays pending until the loop
  // below lets it continue.
  await page.route(/\/core\/tts/, (route) => {
    speeches.push({ text: (route.request().postDataJSON() as { text: string }).text, route });
  });
  await button(page, 'Pdf: Auswahl').click();
  await choose(page, page.getByRole('menuitem', { name: /zu Bildern/ }), 'backend/world/documents/Packliste.pdf');
  const speech = page.getByRole('dialog', { name: 'Versprachlichung' });
  await speech.getByRole('checkbox', { name: 'Audioboxen erstellen' }).check();
  await speech.getByRole('button', { name: 'Versprachlichen' }).click();
  await expect(speech).toBeHidden();
  // At least four requests are needed, or nothing would be left after the first three and the
  // order would not change below.
  await expect.poll(() => speeches.length).toBeGreaterThan(3);
  const texts = speeches.map(({ text }) => text);
  await button(page, 'Text').click();
  await expect(page.getByLabel('Text:')).toBeFocused();
  await page.keyboard.type('Guten ');
  // Answers out of order: five requests would be continued as 3, 4, 0, 1, 2. The index counts
  // answers, so `index + 1` is the number of boxes expected by then.
  for (const [index, { route }] of [...speeches.slice(3), ...speeches.slice(0, 3)].entries()) {
    await route.continue();
    await boxesOnCanvas(page, index + 1);
    await page.waitForTimeout(150);
    // One letter after each new box: if a box took the focus or reset the text, the final value
    // would lack letters.
    await page.keyboard.type('x');
  }
  await expect(page.getByLabel('Text:')).toHaveValue('Guten ' + 'x'.repeat(texts.length));
  await page.unroute(/\/core\/tts/);
  await button(page, 'Speichern').click();
  await page.waitForURL(/menu/);
  const [cell] = backend.store.records<StoredPages>('pages').get(id)!.pages[0].layoutContent.cells;
  const boxes = cell.content.pictureWithContents[0].boxedAudioContents;
  // The boxes were completed in the rotated order, so only their `order` can bring back the
  // sequence in which the texts were requested.
  boxes.sort((a, b) => a.order - b.order);
  expect(boxes.map(({ audioContent }) => audioContent?.transcriptionData?.text)).toEqual(texts);
});

test('a link on a picture leads to a site or to a shared document of the panel', async ({ page, backend, logIn }) => {
  const { id, attachments } = backend.store.records<StoredPanel>('panels').where('name', 'Ausflug in den Zoo')[0];
  await logIn('Koordinator', `/panel/${id}/content/edit`);
  await addBox(page, 'Linkbox');
  const address = page.getByRole('textbox', { name: 'Externe URL:' });
  await address.fill(' Zoo.example/Tiere ');
  await address.press('Tab');
  await expect(address).toHaveValue('https://Zoo.example/Tiere');
  await expect(button(page, 'Anhang auswählen')).toBeDisabled();
  // A link has either an address or an attachment, so the address must be cleared before an
  // attachment can be chosen.
  await button(page, 'Externe URL löschen').click();

  const attachment = page.getByRole('textbox', { name: 'Anhang:' });
  await attachment.click();
  const choice = page.getByRole('dialog', { name: 'Anhang auswählen' });
  await choice.getByRole('option', { name: 'Anmeldung.pdf' }).click();
  await choice.getByRole('button', { name: 'Auswählen' }).click();
  await expect(attachment).toHaveValue('Anmeldung.pdf');
  await expect(choice).toBeHidden();
  await expect(address).toBeDisabled();

  await button(page, 'Speichern').click();
  await page.waitForURL(/menu/);
  const [stored] = backend.store.records<StoredPages>('pages').get(id)!.pages;
  const [link] = stored.layoutContent.cells[0].content.pictureWithContents[0].boxedLinkContents;
  // The stored link refers to the attachment by id, here the panel's second one, and the cleared
  // address is kept as null.
  expect(link).toMatchObject({ externalLink: null, attachmentId: attachments[1].id });
});
