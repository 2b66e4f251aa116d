/*
 * Checks that slow work in the panel editor (reading photos, recognising text, saving, loading)
 * ends up on the page it was begun for, even when somebody moves on at once. Most tests fill the
 * store with the same small panel, act in the browser without waiting, and then compare what the
 * page shows or what the store holds. Large photos and delayed requests keep the work going long
 * enough for the next click to overtake it. Whether the save button is enabled tells when the
 * pending work is done. The last tests turn to the keyboard: which element a key press may delete.
 */
import type { Locator, Page } from '@playwright/test';
import sharp from 'sharp';
import { Boards, knownGrids } from '../backend/boards/boards';
import type { Store } from '../backend/store/store';
import { pictured, said } from '../backend/world/pages';
import { BoardFiller } from '../backend/world/tiles';
import { makeBoard } from './support/boards';
import { type Place, boxesOnCanvas } from './support/canvas';
import { expect, test } from './support/test';

/**
 * Without `exact`, a name matches as a part of longer ones: "Bild" would also find "Bild um 90°
 * rechts herum drehen", and "Text" would find "Texterkennung".
 */
const button = (place: Page | Locator, name: string) => place.getByRole('button', { name, exact: true });
const entry = (page: Page, name: string) => page.getByRole('menuitem', { name, exact: true });
const cards = (page: Page) => page.getByRole('list', { name: 'Seiten' }).getByRole('listitem');
const contents = (page: Page) => page.getByRole('list', { name: 'Inhalte der Seite' });
const middle = ({ x, y, width, height }: Place): [number, number] => [x + width / 2, y + height / 2];

/** A panel of two pages. The first has a picture with two sounds on it, the second only a picture. */
function makePanel(store: Store): number {
  // The two boxes reach from 10 to 30 and from 60 to 80 across, so they don't overlap and a click
  // in the middle of one can't hit the other.
  const sound = (order: number, x: number) => ({
    order,
    location: { x, y: 60, width: 20, height: 20 },
    audioContent: said(store, 'Hallo'),
    playWithPreviousSimultaneously: false,
    playAfterDelay: 0,
  });
  const picture = {
    pictureContent: pictured(store, 'sunflower'),
    boxedAudioContents: [sound(0, 10), sound(1, 60)],
    boxedVideoContents: [],
    boxedPictureContents: [],
    checkboxContents: [],
    inputboxContents: [],
    boxedWebVideoContents: [],
    boxedLinkContents: [],
  };
  // Each page gets a single part, which is why `storedCells` finds everything in the first cell.
  const page = (content: object) => ({ says: null, parts: [{ content: () => content, says: null }] });
  const pages = [page({ pictureWithContents: [picture] }), page({ pictureContents: [pictured(store, 'red-apple')] })];
  return new BoardFiller(store).fill(knownGrids.home, [{ name: 'Fotos', place: [5, 5], pages }])[0];
}

/**
 * Gives one content per page, in page order. The store is read anew on each call, so a result
 * taken earlier stays usable for comparison. It throws if the panel has no stored pages.
 */
const storedCells = (store: Store, panel: number) =>
  new Boards(store).pages.get(panel)!.pages.map(({ layoutContent }) => layoutContent.cells[0].content);

/** As a camera makes it: 48 million pixels, so that reading it takes its time. A word stands where the first box of `makePanel` lies. */
async function largePhoto(page: Page) {
  // A second page of the same context draws the paper, so the editor under test isn't touched.
  const paper = await page.context().newPage();
  await paper.setContent('<p style="position: fixed; left: 11%; top: 60%; font: 70px sans-serif">Ball</p>');
  // `fill` stretches the screenshot to exactly 8000 x 6000 without cropping, so the word keeps its
  // relative place, 11% from the left and 60% from the top.
  const photo = sharp(await paper.screenshot()).resize(8000, 6000, { fit: 'fill' });
  await paper.close();
  return { name: 'Ausflug.jpg', mimeType: 'image/jpeg', buffer: await photo.jpeg().toBuffer() };
}

async function choose(page: Page, opener: Locator, files: Parameters<Locator['setInputFiles']>[0]): Promise<void> {
  // The wait has to begin before the click, or the event could pass unnoticed.
  const chooser = page.waitForEvent('filechooser');
  await opener.click();
  await (await chooser).setFiles(files);
}

/** Reading a large photo takes long where others need the processor, too. */
const finished = (page: Page) => expect(button(page, 'Speichern')).toBeEnabled({ timeout: 60_000 });

/** The service answers after three seconds. */
const slowDown = (page: Page, requests: string | RegExp) =>
  page.route(requests, async (route) => {
    // Only the delay is added: `fallback` then hands the request on to other handlers or to the
    // network.
    await new Promise((resolve) => setTimeout(resolve, 3000));
    await route.fallback();
  });

test('what takes a moment belongs to its page, is shown, and can not be forgotten when saving', async ({ page, backend, logIn }) => {
  test.slow(); // large photos are read here
  const panel = makePanel(backend.store);
  // Taken before the editor changes anything. The checks at the end of the test compare with it.
  const before = storedCells(backend.store, panel);
  await logIn('Koordinator', `/panel/${panel}/content/edit`);
  await slowDown(page, /\/tts/);
  await button(page, 'Inhalte').click();
  await contents(page).getByText('Bild', { exact: true }).click();

  // Another photo, a quarter turn, and each time somebody goes on at once. The page's card shows what has come.
  const miniature = cards(page).first().locator('img');
  // Read before the new photo is chosen. Only a change from this address proves that the card
  // shows the new one.
  const shownBefore = await miniature.getAttribute('src');
  await choose(page, button(page, 'Datei auswählen').first(), await largePhoto(page));
  // Saving is locked while something is pending. `finished` waits for the opposite.
  await expect(button(page, 'Speichern')).toBeDisabled();
  await expect(page.getByText('Die Datei wird geladen ...')).toBeVisible();
  // Leaves the first page while its photo is still being read. The card of the first page must
  // change all the same.
  await cards(page).nth(1).click();
  await finished(page);
  await expect(miniature).not.toHaveAttribute('src', shownBefore!);

  // The text below a box is spoken for that box, also when its page isn't shown any more.
  await cards(page).first().click();
  await contents(page).getByText('Audiobox', { exact: true }).first().click();
  await button(page, 'Texterkennung').click();
  // The second page is shown when the recognised text arrives. "Ball" must still go to the first
  // box of the first page, which is checked in the store after saving.
  await cards(page).nth(1).click();
  const speech = page.getByRole('dialog', { name: 'Versprachlichung' });
  await expect(speech.getByRole('textbox')).toHaveValue('Ball', { timeout: 60_000 });
  await button(speech, 'Übernehmen').click();
  await expect(speech).toBeHidden();

  // Who thinks better of it keeps what the box has said.
  await cards(page).first().click();
  await contents(page).getByText('Audiobox', { exact: true }).first().click();
  await button(page, 'Texterkennung').click();
  // This text is given up in the next step, so the stored transcription has to stay "Ball".
  await speech.getByRole('textbox').fill('Falsch');
  await button(speech, 'Abbrechen').click();
  await expect(speech).toBeHidden();

  await cards(page).first().click();
  await contents(page).getByText('Bild', { exact: true }).click();
  await button(page, 'Bild um 90° rechts herum drehen').click();
  // Again the page is left at once, this time while its picture is being turned. The size checked
  // at the end shows whether the turn was kept.
  await cards(page).nth(1).click();
  await finished(page);

  // A new page gets one photo, however often somebody tries. Nobody who writes meanwhile is interrupted by it.
  await button(page, 'Neue leere Seite').click();
  await choose(page, button(page, 'Bild'), await largePhoto(page));
  // The locked button keeps a second photo from being started, so exactly one is expected in the
  // store.
  await expect(button(page, 'Bild')).toBeDisabled();
  await button(page, 'Text').click();
  const text = page.getByRole('textbox', { name: 'Text:' });
  await expect(text).toBeFocused(); // within a tenth of a second
  // One half of the word is typed while the photo may still be read, the other after it has
  // arrived. If the arriving photo took the focus, "mer" would be missing from the field.
  await page.keyboard.type('Som');
  await finished(page);
  await expect(contents(page).getByText('Bild', { exact: true })).toBeVisible();
  await page.keyboard.type('mer');
  await expect(text).toHaveValue('Sommer');

  await button(page, 'Speichern').click();
  await page.waitForURL(/menu/);
  const [first, second, third] = storedCells(backend.store, panel);
  const file = first.pictureWithContents[0].pictureContent!.file;
  expect(file).not.toBe(before[0].pictureWithContents[0].pictureContent!.file);
  expect(first.pictureWithContents[0].boxedAudioContents[0].audioContent?.transcriptionData?.text).toBe('Ball');
  // The second page was the one shown while work for the first was pending, so its picture must be
  // the one from the beginning.
  expect(second.pictureContents).toMatchObject(before[1].pictureContents);
  expect(third.pictureContents).toHaveLength(1);
  // The inner call runs first. It fetches the file with the token, which an image element couldn't
  // send along, and returns an object URL. That URL is only valid in the document that made it, so
  // the picture is measured in the same page.
  const size = await page.evaluate(
    async (address) => {
      const picture = Object.assign(new Image(), { src: address });
      await picture.decode();
      return [picture.naturalWidth, picture.naturalHeight];
    },
    await page.evaluate(
      async ([id, token]) => {
        const answer = await fetch(`/core/files/pictures/${id}`, { headers: { authorization: `Bearer ${token}` } });
        return URL.createObjectURL(await answer.blob());
      },
      [file.split('/').at(-1), await page.evaluate(() => sessionStorage.getItem('access_token'))],
    ),
  );
  // The photo is 4:3 and lying. After the quarter turn it stands, 3:4, with its longer side at
  // 1920: 1920 x 6000 / 8000 = 1440.
  expect(size).toEqual([1440, 1920]);
});

test('a copy has the photo that was still being read', async ({ page, backend, logIn }) => {
  test.slow(); // large photos are read here
  const panel = makePanel(backend.store);
  await logIn('Koordinator', `/panel/${panel}/content/edit`);
  const photo = await largePhoto(page);
  // `index` counts from zero, and the entry is taken from the context menu of that card.
  const copyBehind = async (name: string, index: number) => {
    await cards(page).nth(index).click({ button: 'right' });
    await entry(page, name).click();
  };

  await button(page, 'Neue leere Seite').click();
  await choose(page, button(page, 'Bild'), photo);
  await copyBehind('Seite duplizieren', 2);
  // The copy may only appear once the photo has been read, hence the long timeout.
  await expect(cards(page)).toHaveCount(4, { timeout: 60_000 });

  // Pasted before it has been copied
  await button(page, 'Neue leere Seite').click();
  await choose(page, button(page, 'Bild'), photo);
  await copyBehind('Seite kopieren', 4);
  await copyBehind('Seite einfügen', 1);
  await expect(cards(page)).toHaveCount(6, { timeout: 60_000 });

  await finished(page);
  await button(page, 'Speichern').click();
  await page.waitForURL(/menu/);
  // Two pages from the start, two new ones, one duplicate and one pasted make six. The first
  // counts 0 because its picture lies in `pictureWithContents`; each of the others must have
  // exactly one.
  expect(storedCells(backend.store, panel).map(({ pictureContents }) => pictureContents.length)).toEqual([0, 1, 1, 1, 1, 1]);
});

test('a template is made of its page, and lands behind the one that is shown, while others are still being made', async ({
  page,
  backend,
  logIn,
}) => {
  test.slow(); // large photos are read here
  await page.setViewportSize({ width: 1600, height: 900 });
  const panel = makePanel(backend.store);
  await logIn('Koordinator', `/panel/${panel}/content/edit`);
  const photo = await largePhoto(page);
  /** Behind the first page, while somebody goes on with the last one. */
  const makePages = async (count: number) => {
    // The page that is shown decides where the new ones go, so the first is selected before the
    // files are chosen.
    await cards(page).first().click();
    await page.locator('frontend-editor-page-selection').getByRole('button', { name: 'Weitere Möglichkeiten' }).click();
    await choose(page, entry(page, 'Mehrfachauswahl'), [photo, { ...photo, name: 'Wald.jpg' }]);
    await cards(page).last().click();
    await expect(button(page, 'Speichern')).toBeDisabled();
    // `count` is the number of cards before the new pages arrive. It shows that the photos are
    // still being read when the test goes on.
    await expect(cards(page)).toHaveCount(count);
  };

  await makePages(2);
  await cards(page).last().hover();
  // The apple page is page 2 at this moment. The two photo pages then move it to fourth place, but
  // the template must still be made of it.
  await button(page, 'Seite 2 als Vorlage speichern').click();
  await page.getByLabel('Vorlagenname').fill('Apfel');
  await button(page, 'Erstellen').click();
  await expect(page.getByText('Die Vorlage Apfel wurde erfolgreich erstellt')).toBeVisible({ timeout: 60_000 });
  await expect(cards(page)).toHaveCount(4);

  await makePages(4);
  await page.locator('frontend-editor-page-selection').getByRole('button', { name: 'Weitere Möglichkeiten' }).click();
  await entry(page, 'Neu aus Vorlage').click();
  await page.getByRole('row', { name: 'Apfel' }).click();
  await button(page, 'Erstellen').click();
  // Four pages, two more photos and the one from the template.
  await expect(cards(page)).toHaveCount(7, { timeout: 60_000 });
  await expect(button(page, 'Seite 7')).toHaveAttribute('aria-current', 'page');
  const pages = storedCells(backend.store, panel);
  // The apple page began at index 1 and was moved by two photo pages twice, to index 5. The page
  // from the template follows it at index 6 and must have the same picture.
  expect(pages[6].pictureContents).toMatchObject(pages[5].pictureContents);
});

test('pictures of a document land where it was chosen, and nothing follows people who have left', async ({ page, backend, logIn }) => {
  const panel = makePanel(backend.store);
  const [first] = storedCells(backend.store, panel);
  const addDocument = async () => {
    await page.goto(`/panel/${panel}/content/edit`);
    // The two boxes of the first page show that the stored pages have been loaded.
    await boxesOnCanvas(page, 2);
    await button(page, 'Neue leere Seite').click();
    await button(page, 'Pdf: Auswahl').click();
    await choose(page, entry(page, 'zu Bildern'), 'backend/world/documents/Packliste.pdf');
  };
  await logIn('Koordinator');
  await slowDown(page, /pdf.*worker|worker.*pdf/);
  // Set up before the document is chosen, so that the delayed answer can't be missed. It is
  // awaited only after the editor has been left, when nothing may follow any more.
  const reader = page.waitForResponse(/pdf.*worker|worker.*pdf/, { timeout: 60_000 });
  await addDocument();
  await button(page, 'Abbrechen').click();
  await reader;
  // A window would lie over the board.
  await button(page, 'Essen und Trinken').click();
  await expect(page.getByRole('navigation', { name: 'Pfad' })).toContainText('Essen und Trinken');

  await addDocument();
  // Moves to another page while the document is being read.
  await cards(page).first().click();
  const speech = page.getByRole('dialog', { name: 'Versprachlichung' });
  await button(speech, 'Ohne Versprachlichung').click();
  await finished(page);
  await button(page, 'Speichern').click();
  await page.waitForURL(/menu/);
  const stored = storedCells(backend.store, panel);
  expect(stored).toHaveLength(3);
  // The first page was shown when the pictures came, and must not have received them.
  expect(stored[0].pictureWithContents).toMatchObject(first.pictureWithContents);
  // The new page was added directly behind the first, so index 1 is where the document was chosen.
  expect(stored[1].pictureContents).toHaveLength(1);
});

test('whoever goes on at once gets where he wanted, with all that he saved, and leaves no empty tile', async ({ page, backend, logIn }) => {
  const board = makeBoard(backend.store, { tiles: [['Haus', '']] });
  const { panels } = new Boards(backend.store);
  const names = () => panels.where('parentGridId', board).map(({ name }) => name);
  await logIn('Bearbeiter', `/menu/${board}`);
  // Two quick clicks must create one tile only. Until it is saved it has an empty name.
  await button(page, 'Taste Erstellen').dblclick();
  await expect(button(page, 'Speichern')).toBeEnabled();
  expect(names()).toEqual(['Haus', '']);
  await page.reload();
  await expect(button(page, 'Speichern')).toBeEnabled();
  // Going back without saving removes the empty tile again, even after a reload.
  await page.goBack();
  await expect(button(page, 'Taste Erstellen')).toBeVisible();
  expect(names()).toEqual(['Haus']);

  // The locator needs no name because a single tile is left on the board; with more, the click
  // would fail.
  await page.locator('frontend-panel').click({ button: 'right' });
  await entry(page, 'Taste bearbeiten').click();
  await button(page, 'B1 Text').click();
  await page.getByLabel('Text:').fill('Garten');
  await slowDown(page, '**/panelcontent');
  await button(page, 'Speichern').click();
  // Clicked while the delayed saving is still under way. The browser must get to the home board,
  // and the new name must be stored nevertheless.
  await button(page, 'Home').click();
  await page.waitForURL(`**/menu/${knownGrids.home}`);
  expect(names()).toEqual(['Garten']);
});

test('what somebody begins while the pages are still being read is there afterwards', async ({ page, backend, logIn }) => {
  const panel = makePanel(backend.store);
  await logIn('Bearbeiter', '/menu');
  // Delayed only after logging in, so that the new page is added before the two stored ones have
  // been read. Both must be there in the end: 2 + 1 = 3.
  await slowDown(page, `**/panels/${panel}`);
  await page.goto(`/panel/${panel}/content/edit`);
  await button(page, 'Neue leere Seite').click();
  await expect(cards(page)).toHaveCount(3);
});

test('keys reach what somebody sees selected, and nothing behind a window', async ({ page, backend, logIn }) => {
  const panel = makePanel(backend.store);
  await logIn('Koordinator', `/panel/${panel}/content/edit`);
  const [first, second] = await boxesOnCanvas(page, 2);

  // The window's heading has no focus of its own.
  await page.mouse.click(...middle(first));
  await button(page, 'Layout bearbeiten').click();
  const layout = page.getByRole('dialog', { name: 'Layout Bearbeiten' });
  await layout.getByText('Layout Bearbeiten').click();
  // A box is still selected behind the window. The key must not reach it, so two boxes are
  // expected afterwards.
  await page.keyboard.press('Delete');
  await button(layout, 'Abbrechen').click();
  await expect(layout).toBeHidden();
  await boxesOnCanvas(page, 2);

  // A new picture is selected once it is there, in place of what was selected before.
  await page.mouse.click(...middle(first));
  await button(page, 'Interaktive\u00a0Boxen: Auswahl').click();
  await entry(page, 'Bilderbox').click();
  const photo = sharp({ create: { width: 2000, height: 1000, channels: 3, background: 'teal' } });
  await choose(page, entry(page, 'Datei auswählen'), { name: 'Klein.png', mimeType: 'image/png', buffer: await photo.png().toBuffer() });
  await boxesOnCanvas(page, 3);
  await expect(page.getByText('Sie haben 1 Element ausgewählt')).toBeVisible();
  await expect(page.getByRole('menu')).toHaveCount(0); // while it fades out, keys are meant for it
  await page.keyboard.press('Delete');
  // Only the new picture is gone. Both earlier boxes are compared by place and size, so they
  // haven't moved either.
  expect(await boxesOnCanvas(page, 2)).toEqual([first, second]);

  // Whoever moves a box means that one.
  await page.mouse.click(...middle(first));
  // The first box is selected, but the second is dragged, 20 to the left and 60 up. The key then
  // has to delete the dragged one and leave the first.
  const [x, y] = middle(second);
  await page.mouse.move(x, y);
  await page.mouse.down();
  await page.mouse.move(x - 20, y - 60, { steps: 5 });
  await page.waitForTimeout(100); // the box follows the hand in the next frame
  await page.mouse.up();
  await page.keyboard.press('Delete');
  expect(await boxesOnCanvas(page, 1)).toEqual([first]);
});

test('a task outlives the keys that somebody presses in its editor, and loses a suggestion only as a whole', async ({
  page,
  backend,
  logIn,
}) => {
  const panel = makePanel(backend.store);
  await logIn('Koordinator', `/panel/${panel}/content/edit`);
  await button(page, 'Neue leere Seite').click();
  await button(page, 'Weitere').click();
  await entry(page, 'Aufgaben').click();
  await entry(page, 'Beschriftung').click();
  const editor = page.getByRole('dialog', { name: 'Beschriftungsaufgabe Editor' });
  await button(editor, 'Vorschlag hinzufügen').click();
  await button(editor, 'Vorschlag hinzufügen').click();
  await button(editor, 'Schrift: Vorschlag 1').click();
  await button(page, 'Vorschlag löschen').click();
  await expect(editor.getByRole('textbox', { name: /^Vorschlag/ })).toHaveCount(1);

  await button(editor, 'Audio hinzufügen').click();
  await entry(page, 'Versprachlichung').click();
  const speech = page.getByRole('dialog', { name: 'Versprachlichung' });
  await button(speech, 'Übernehmen').click();
  await expect(speech).toBeHidden();
  // Takes the focus out of the text fields, so that the key press isn't used up by one of them.
  // The task itself must survive it.
  await editor.getByText('Vorschläge').click();
  await page.keyboard.press('Delete');
  await button(editor, 'Übernehmen').click();
  await expect(editor).toBeHidden();
  await button(page, 'Speichern').click();
  await page.waitForURL(/menu/);
  // `toMatchObject` compares the length of arrays, so `[{}]` means exactly one suggestion,
  // whatever is in it. The new page lies behind the first, at index 1.
  expect(storedCells(backend.store, panel)[1].labelingTaskContent).toMatchObject({ suggestions: [{}] });
});
