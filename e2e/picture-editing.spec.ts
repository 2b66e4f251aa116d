/*
 * Edits pictures on a panel page in the browser, then checks what was stored and what people get
 * to see. Each test first puts a panel with one picture into the store, opens its editor and swaps
 * that picture for one drawn on the spot, whose colours or words make the result predictable.
 * Turning, cropping, boxes on the picture and text recognition are then worked with real mouse
 * movements. Stored pages are read only after saving has led to the menu, since the editor's
 * changes are not in the store before.
 */
import type { Locator, Page } from '@playwright/test';
import sharp from 'sharp';
import { Boards, knownGrids } from '../backend/boards/boards';
import type { Store } from '../backend/store/store';
import { pictured } from '../backend/world/pages';
import { BoardFiller } from '../backend/world/tiles';
import { boxesOnCanvas } from './support/canvas';
import { expect, test } from './support/test';

/**
 * The whole name has to match here, and its case. Otherwise 'Zuschneiden' would also fit a button
 * called 'Bild zuschneiden'.
 */
const button = (place: Page | Locator, name: string) => place.getByRole('button', { name, exact: true });

/** A panel with a page that shows a picture, and nothing else. */
function makePanel(store: Store): number {
  const parts = [{ content: () => ({ pictureContents: [pictured(store, 'sunflower')] }), says: null }];
  // One panel is asked for, so the first number returned is its id. The tests use it in the
  // editor's address and as the key of the stored pages.
  return new BoardFiller(store).fill(knownGrids.home, [{ name: 'Fotos', place: [5, 5], pages: [{ says: null, parts }] }])[0];
}

/** The left half in one colour, the right half in the other. */
async function twoColours(left: string, right: string, width = 800, height = 400) {
  // The whole picture is laid out in the left colour, and this half is put over it from the middle
  // on. With a width of 800 it covers the pixels from 400 to 799. The width should be even, as
  // half of it is used as a size and an offset in pixels.
  const half = { create: { width: width / 2, height, channels: 3 as const, background: right } };
  const picture = sharp({ create: { width, height, channels: 3, background: left } });
  const buffer = await picture
    .composite([{ input: await sharp(half).png().toBuffer(), left: width / 2, top: 0 }])
    .png()
    .toBuffer();
  // In this shape Playwright's setFiles takes a file straight from memory, so nothing is written
  // to disk.
  return { name: 'Farben.png', mimeType: 'image/png', buffer };
}

/**
 * The press is handed over as a function because the wait for the file chooser has to begin first.
 * Were the button clicked by the caller, the event could be over before anyone listened.
 */
async function choose(page: Page, press: () => Promise<void>, file: Awaited<ReturnType<typeof twoColours>>): Promise<void> {
  const chooser = page.waitForEvent('filechooser');
  await press();
  await (await chooser).setFiles(file);
}

/** Whether red or blue is to be seen at some spots of a picture, from the top to the bottom of its middle. */
function coloursOf(picture: Locator): Promise<string> {
  // Runs inside the browser, where the picture is copied to a canvas in its natural size, so its
  // scale on the page does not matter. Four pixels are taken at half the width, at 10, 40, 60 and
  // 90 percent of the height. More than 128 of red counts as 'r', anything else as 'b', which is
  // enough for pictures that are purely red and blue.
  return picture.evaluate((image: HTMLImageElement) => {
    const { naturalWidth: width, naturalHeight: height } = image;
    const canvas = Object.assign(document.createElement('canvas'), { width, height });
    const context = canvas.getContext('2d')!;
    context.drawImage(image, 0, 0);
    const isRed = (y: number) => context.getImageData(width / 2, y * height, 1, 1).data[0] > 128;
    return [0.1, 0.4, 0.6, 0.9].map((y) => (isRed(y) ? 'r' : 'b')).join('');
  });
}

async function drag(page: Page, from: [number, number], to: [number, number]): Promise<void> {
  await page.mouse.move(...from);
  await page.mouse.down();
  // Several steps send moves in between, as a hand would, instead of one jump to the end.
  await page.mouse.move(...to, { steps: 5 });
  await page.mouse.up();
}

/** Keeps the upper part of the picture. */
async function crop(page: Page, part: number): Promise<void> {
  await button(page, 'Bild zuschneiden').click();
  const dialog = page.getByRole('dialog', { name: 'Bild zuschneiden' });
  await dialog.locator('canvas').first().waitFor();
  await page.waitForTimeout(500); // until the window stands still
  // Measured only now, because the mouse works with positions in the window and these change while
  // the dialog is still moving.
  const { x, y, width, height } = (await dialog.locator('canvas').first().boundingBox())!;
  const margin = 10;
  const middle = x + width / 2;
  // Pulls the lower edge up by its middle; the picture lies 10 pixels inside the canvas. On a
  // canvas 420 high, a part of 0.75 starts at 410 and ends at 10 + 0.75 * 400 = 310, so the upper
  // three quarters remain.
  await drag(page, [middle, y + height - margin], [middle, y + margin + part * (height - 2 * margin)]);
  await button(dialog, 'Zuschneiden').click();
  await expect(dialog).toBeHidden();
}

test('staff turn and crop a picture, put another on it, and people see both', async ({ page, backend, logIn }) => {
  const panel = makePanel(backend.store);
  const contents = page.getByRole('list', { name: 'Inhalte der Seite' });
  await logIn('Koordinator', `/panel/${panel}/content/edit`);
  await button(page, 'Inhalte').click();
  await contents.getByText('Bild', { exact: true }).click();
  await choose(page, () => button(page, 'Datei auswählen').click(), await twoColours('red', 'blue'));
  // Turning clockwise brings the left side to the top: red above, blue below, each one half. Of
  // the upper 75 percent, red then fills two thirds. The samples at 10, 40 and 60 percent are red
  // and the one at 90 is blue, hence 'rrrb' at the end.
  await button(page, 'Bild um 90° rechts herum drehen').click();
  await crop(page, 0.75);

  // The label contains a non-breaking space, written as an escape because it would look like an
  // ordinary one here.
  await button(page, 'Interaktive\u00a0Boxen: Auswahl').click();
  await page.getByRole('menuitem', { name: 'Bilderbox', exact: true }).click();
  await choose(
    page,
    () => page.getByRole('menuitem', { name: 'Datei auswählen', exact: true }).click(),
    await twoColours('blue', 'red', 200, 100),
  );
  // The button for turning has the same name for the picture and for the box on it. The box must
  // be the opened entry before the next click, or the picture below would be turned again.
  await expect(contents.getByRole('button', { name: /Bilderbox/, expanded: true })).toBeVisible();
  // Builds Boards anew at each call and takes the first box on the first picture of the page. It
  // is called only after saving.
  const box = () => {
    const cells = new Boards(backend.store).pages.get(panel)!.pages[0].layoutContent.cells;
    return cells[0].content.pictureWithContents[0].boxedPictureContents[0];
  };

  // Here blue is on the left and comes to the top. Cropping to one half leaves nothing but blue,
  // hence 'bbbb'.
  await button(page, 'Bild um 90° rechts herum drehen').click();
  await crop(page, 0.5);
  await button(page, 'Rahmeneinstellungen').click();
  const frame = page.getByRole('dialog', { name: 'Rahmeneinstellungen' });
  await button(frame, 'Umrandung transparent').first().click();
  // The key is pressed while the dialog is open and must not delete the box being edited; box()
  // still has to find it after saving.
  await page.keyboard.press('Delete');
  await button(frame, 'Übernehmen').click();
  await button(page, 'Abspielreihenfolge').click();
  const order = page.getByRole('dialog', { name: 'Abspielreihenfolge' });
  // A delay can be entered only once the box is set to start with the one before it.
  await expect(order.getByRole('spinbutton')).toBeDisabled();
  await order.getByText('Start mit dem Vorherigen').click();
  await order.getByRole('spinbutton').fill('3');
  await button(order, 'Übernehmen').click();
  await page.getByRole('spinbutton', { name: 'Klick-Skalierung' }).fill('80');
  await page.keyboard.press('Tab');
  await button(page, 'Versprachlichung').click();
  const speech = page.getByRole('dialog', { name: 'Versprachlichung' });
  await speech.getByRole('textbox').fill('Ganz blau');
  await button(speech, 'Übernehmen').click();
  await expect(speech).toBeHidden();
  await button(page, 'Speichern').click();
  await page.waitForURL(/menu/);
  // The 80 percent typed into the field are stored as the factor 0.8.
  expect(box()).toMatchObject({ playWithPreviousSimultaneously: true, playAfterDelay: 3, scaling: 0.8 });
  expect(box().style?.normal.borderColor).toBe('transparent');
  expect(box().audioContent?.transcriptionData?.text).toBe('Ganz blau');

  await page.goto(`/menu/${knownGrids.home}/${panel}`);
  const [main, onTop] = [page.locator('main img').first(), page.locator('frontend-picture-box-content img')];
  // Polls, since the pictures may still be loading when the address has been reached.
  await expect.poll(() => coloursOf(main)).toBe('rrrb');
  await expect.poll(() => coloursOf(onTop)).toBe('bbbb');
});

test('a photo on a picture keeps its proportions and stays there, whichever of them is turned or exchanged', async ({
  page,
  backend,
  logIn,
}) => {
  const panel = makePanel(backend.store);
  const contents = page.getByRole('list', { name: 'Inhalte der Seite' });
  await logIn('Koordinator', `/panel/${panel}/content/edit`);
  await button(page, 'Inhalte').click();
  const open = (name: string) => contents.getByText(name, { exact: true }).click();
  // Replaces the picture of whichever entry is open, so 'Bild' has to be opened before each call.
  const exchange = async (width: number, height: number) =>
    choose(page, () => button(page, 'Datei auswählen').click(), await twoColours('red', 'blue', width, height));
  await open('Bild');
  await exchange(1600, 900);
  await button(page, 'Interaktive\u00a0Boxen: Auswahl').click();
  await page.getByRole('menuitem', { name: 'Bilderbox', exact: true }).click();
  const photo = await twoColours('blue', 'red', 1200, 900);
  await choose(page, () => page.getByRole('menuitem', { name: 'Datei auswählen', exact: true }).click(), photo);
  /** Width to height of the photo, as it is seen on a picture of these proportions. */
  const save = async (below: number) => {
    await page.waitForTimeout(500);
    await button(page, 'Speichern').click();
    await page.waitForURL(/menu/);
    const [cell] = new Boards(backend.store).pages.get(panel)!.pages[0].layoutContent.cells;
    const { x, y, width, height } = cell.content.pictureWithContents[0].boxedPictureContents[0].location;
    // The box has to end inside the picture, at 100 percent; the one above that leaves room for
    // rounding.
    expect(Math.max(x + width, y + height)).toBeLessThan(101);
    // Back to the editor with the contents listed, so that the next round can begin by opening an
    // entry.
    await page.goto(`/panel/${panel}/content/edit`);
    await button(page, 'Inhalte').click();
    // Width and height are percentages of the picture below, so their quotient has to be
    // multiplied by its proportions. A box of 21 by 50 percent on 16:9 gives 0.42 * 16 / 9, about
    // 0.75, which is the 3:4 of the turned photo.
    return (width / height) * below;
  };
  await boxesOnCanvas(page, 1);
  await button(page, 'Bild um 90° rechts herum drehen').click();
  await expect(button(page, 'Bild um 90° rechts herum drehen')).toBeEnabled();
  expect(await save(16 / 9)).toBeCloseTo(3 / 4, 1);
  await open('Bild');
  // The new picture is upright. For the photo to stay 3:4, its percentages must change: width to
  // height goes from about 0.42 to 1.125.
  await exchange(600, 900);
  expect(await save(2 / 3)).toBeCloseTo(3 / 4, 1);
  await open('Bild');
  // Only the picture below is turned, from 2:3 to 3:2. The photo is expected at 3:4 again, so it
  // must not turn along.
  await button(page, 'Bild um 90° rechts herum drehen').click();
  expect(await save(3 / 2)).toBeCloseTo(3 / 4, 1);
});

test('staff draw boxes around texts and parts of a picture, and make one box of two', async ({ page, backend, logIn }) => {
  // Triples the time Playwright allows for this test.
  test.slow(); // texts are recognised here, not on a server
  const panel = makePanel(backend.store);
  await logIn('Koordinator', `/panel/${panel}/content/edit`);
  await button(page, 'Inhalte').click();
  await page.getByRole('list', { name: 'Inhalte der Seite' }).getByText('Bild', { exact: true }).click();
  const text = (x: number, words: string) => `<text x="${x}" y="150" font-family="sans-serif" font-size="60">${words}</text>`;
  // Two texts stand in the white upper half, beginning at about 6 and 56 percent of the width. The
  // lower half is plain red, so there is a place where no text can be found.
  const drawing = `<svg xmlns="http://www.w3.org/2000/svg" width="1600" height="900"><rect width="1600" height="900" fill="white"/>
    ${text(100, 'Guten Morgen')}${text(900, 'Gute Nacht')}<rect y="450" width="1600" height="450" fill="red"/></svg>`;
  const buffer = await sharp(Buffer.from(drawing)).png().toBuffer();
  await choose(page, () => button(page, 'Datei auswählen').click(), { name: 'Wand.png', mimeType: 'image/png', buffer });

  // Walks through the menu and its submenus, one name after the other. The editor then expects a
  // rectangle, so a call of draw has to follow.
  const add = async (...path: string[]) => {
    await button(page, 'Interaktive\u00a0Boxen: Auswahl').click();
    for (const name of path) await page.getByRole('menuitem', { name, exact: true }).click();
  };
  /** In parts of the picture, which fills the page. */
  const draw = async (from: [number, number], to: [number, number]) => {
    const { x, y, width, height } = (await page.locator('frontend-page-canvas').boundingBox())!;
    await drag(page, [x + from[0] * width, y + from[1] * height], [x + to[0] * width, y + to[1] * height]);
  };
  const speech = page.getByRole('dialog', { name: 'Versprachlichung' });
  const spoken = speech.getByRole('textbox').first();

  await add('Audiobox', 'Texterkennung');
  // This lies wholly in the red half. The message appears and no box may remain, as the count of
  // one further down confirms.
  await draw([0.1, 0.6], [0.4, 0.9]);
  await expect(page.getByText('Es wurde kein Text erkannt!')).toBeVisible();
  await add('Audiobox', 'Texterkennung');
  // Drawn from the lower right to the upper left, which must give the same box as the usual
  // direction.
  await draw([0.45, 0.3], [0.05, 0.05]);
  await expect(spoken).toHaveValue(/Guten Morgen/);
  await button(speech, 'Übernehmen').click();
  // The same text is boxed twice. Cancelling the first time must take the new box away again, so
  // both rounds begin with one box on the canvas; only the second round leaves another.
  for (const answer of ['Abbrechen', 'Übernehmen']) {
    await boxesOnCanvas(page, 1);
    await add('Audiobox', 'Texterkennung');
    await draw([0.55, 0.05], [0.95, 0.3]);
    await expect(spoken).toHaveValue(/Gute Nacht/);
    await button(speech, answer).click();
  }
  await add('Bilderbox', 'Bild ausschneiden');
  await draw([0.2, 0.4], [0.4, 0.8]);
  const [first, second] = await boxesOnCanvas(page, 3);
  // The clicks go just inside the corner of each box, and holding Control adds the second to the
  // selection instead of replacing the first.
  await page.mouse.click(first.x + 10, first.y + 10);
  await page.keyboard.down('Control');
  await page.mouse.click(second.x + 10, second.y + 10);
  await page.keyboard.up('Control');
  await button(page, 'Boxen zusammenfügen').click();
  await expect(spoken).toHaveValue(/Guten Morgen.*Gute Nacht/);
  // Cancelling the dialog drops only changes to the text, not the merging. Two boxes remain, the
  // joined one and the cut-out, and the joined text is what gets stored.
  await button(speech, 'Abbrechen').click();
  await boxesOnCanvas(page, 2);
  await button(page, 'Speichern').click();
  await page.waitForURL(/menu/);

  const [cell] = new Boards(backend.store).pages.get(panel)!.pages[0].layoutContent.cells;
  const { boxedAudioContents, boxedPictureContents } = cell.content.pictureWithContents[0];
  expect(boxedAudioContents).toMatchObject([{ audioContent: { transcriptionData: { text: 'Guten Morgen Gute Nacht' } } }]);
  /** In percent of the picture, which has a small margin. */
  const places = [...boxedAudioContents, ...boxedPictureContents].map(({ location: { x, y, width, height } }) =>
    [x, y, width, height].map((percent) => Math.round(percent / 5) * 5),
  );
  // Rounded to steps of five, so that a few pixels do not matter. The joined box reaches from 0.05
  // to 0.95 of the canvas. That is 90 percent of it, but more of the slightly smaller picture, and
  // from 92.5 on it rounds to 95.
  expect(places).toEqual([
    [5, 5, 95, 25],
    [20, 40, 20, 40],
  ]);
});
