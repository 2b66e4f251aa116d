/*
 * Checks that covered parts of a picture cannot be made out in what is stored, and that faces are
 * found and covered. Both tests make a panel in the store, replace its picture in the page and
 * work in the picture editor. The covers are shapes on a canvas, which locators cannot see, so
 * they are counted through Konva in the browser; the saved result is judged by reading pixels of
 * the picture shown afterwards.
 */
import type { Locator, Page } from '@playwright/test';
import type Konva from 'konva';
import sharp from 'sharp';
import { knownGrids } from '../backend/boards/boards';
import type { Backend } from '../backend/server';
import { pictured } from '../backend/world/pages';
import { BoardFiller } from '../backend/world/tiles';
import { expect, test } from './support/test';

const button = (place: Page | Locator, name: string) => place.getByRole('button', { name, exact: true });
const editorOf = (page: Page) => page.getByRole('dialog', { name: 'Bild bearbeiten' });

/** A panel that shows a picture, and nothing else. */
function makePanel({ store }: Backend): number {
  const parts = [{ content: () => ({ pictureContents: [pictured(store, 'sunflower')] }), says: null }];
  return new BoardFiller(store).fill(knownGrids.home, [{ name: 'Fotos', place: [9, 9], pages: [{ says: null, parts }] }])[0];
}

/** Black stripes with nothing between them: the finest details there are, on a picture that is partly transparent. */
async function stripes() {
  // Bars 2 wide start every 4 units, from 0 to 796, so the last ends at 798 and each is followed
  // by a transparent gap of the same width.
  const bars = Array.from({ length: 200 }, (_, index) => `<rect x="${4 * index}" width="2" height="400"/>`).join('');
  const drawing = `<svg xmlns="http://www.w3.org/2000/svg" width="800" height="400">${bars}</svg>`;
  return { name: 'Streifen.png', mimeType: 'image/png', buffer: await sharp(Buffer.from(drawing)).png().toBuffer() };
}

/** Gives the page another picture, and opens the window that covers parts of it. */
async function editPicture(page: Page, file: string | Awaited<ReturnType<typeof stripes>>): Promise<void> {
  await button(page, 'Inhalte').click();
  await page.getByRole('list', { name: 'Inhalte der Seite' }).getByText('Bild', { exact: true }).click();
  const chooser = page.waitForEvent('filechooser');
  await button(page, 'Datei auswählen').click();
  await (await chooser).setFiles(file);
  await expect(page.getByRole('textbox', { name: 'Datei' })).not.toHaveValue(/sunflower/);
  await button(page, 'Bild bearbeiten').click();
}

async function censor(page: Page, entry: string): Promise<void> {
  await button(editorOf(page), 'Zensieren').click();
  await page.getByRole('menuitem', { name: entry, exact: true }).click();
}

/** How many shapes cover the picture. */
function countCovers(page: Page): Promise<number> {
  return page.evaluate(() => {
    // The stages are read from Konva's global object in the page; the import above gives types
    // only. The count is taken at once, without retries, so whatever adds a shape must be finished
    // before.
    const { stages } = (window as unknown as { Konva: { stages: Konva.Stage[] } }).Konva;
    return stages.flatMap((stage) => stage.find('.cover')).length;
  });
}

/** The darkest and the brightest red around a spot of a picture on white; the spot in pixels of `width`. */
function shadesAt(picture: Locator, x: number, width: number): Promise<{ darkest: number; brightest: number }> {
  return picture.evaluate(
    (image: HTMLImageElement, [left, whole]) => {
      // Turns the spot into pixels of the file and puts it at the centre of a small square. With a
      // file 800 wide and a `width` of 400, a spot at 275 gives scale 2 and an edge of 40; the
      // picture is drawn at 20 - 550 = -530, so columns 530 to 570 are seen.
      const scale = image.naturalWidth / whole;
      const canvas = document.createElement('canvas');
      const edge = Math.round(20 * scale);
      [canvas.width, canvas.height] = [edge, edge];
      const context = canvas.getContext('2d')!;
      // Transparent pixels would read as red 0, the same as black, and hide the stripes; on white
      // they read 255.
      context.fillStyle = 'white';
      context.fillRect(0, 0, edge, edge);
      context.drawImage(image, edge / 2 - left * scale, edge / 2 - image.naturalHeight / 2);
      const reds = context.getImageData(0, 0, edge, edge).data.filter((_, index) => index % 4 === 0);
      return { darkest: Math.min(...reds), brightest: Math.max(...reds) };
    },
    [x, width],
  );
}

test('nothing can be seen any more of what staff have covered, however weak the effect', async ({ page, backend, logIn }) => {
  // Runs before the page's own scripts, so the weak strength is already there when the editor
  // looks for it.
  await page.addInitScript(() => localStorage.setItem('ImageEditor_FilterStrength', '2'));
  const panel = makePanel(backend);
  await logIn('Koordinator', `/panel/${panel}/content/edit`);
  await editPicture(page, await stripes());
  const editor = editorOf(page);
  await expect(button(editor, 'Zensieren')).toBeEnabled();
  const { x, y, width, height } = (await editor.locator('canvas').boundingBox())!;
  const middle = { x: x + width / 2, y: y + height / 2 };
  for (const [kind, distance] of [
    ['Schwarze Box', -150],
    ['Verpixeln', 150],
  ] as const) {
    // A new cover lies in the middle; dragging it 150 to one side frees the middle for the next.
    await censor(page, kind);
    await page.mouse.move(middle.x, middle.y);
    await page.mouse.down();
    await page.mouse.move(middle.x + distance, middle.y, { steps: 4 });
    await page.mouse.up();
  }
  await censor(page, 'Weichzeichnen');
  // The fourth cover is there to be deleted, so that three remain: black on the left, pixels on
  // the right, blur in the middle.
  await censor(page, 'Schwarze Box');
  expect(await countCovers(page)).toBe(4);
  await page.keyboard.press('Delete');
  expect(await countCovers(page)).toBe(3);
  // The stored picture is whole, whatever part of it was looked at last.
  await page.mouse.move(x + 5, y + 5);
  await page.mouse.wheel(0, -300);
  await expect(editor.getByAltText('Icon for Resetting')).toBeVisible();
  await button(editor, 'Bearbeitung bestätigen').click();
  await expect(editor).toBeHidden();
  await button(page, 'Speichern').click();
  await page.waitForURL(/menu/);

  await page.goto(`/menu/${knownGrids.home}/${panel}`);
  const picture = page.locator('main img').first();
  await expect(picture).toBeVisible();
  // Distances were measured on the editor's canvas, so its width is the scale here too; this holds
  // as long as the picture spans the whole canvas.
  const shadesBeside = (distance: number) => shadesAt(picture, width / 2 + distance, width);
  // A spot between two covers, as a check on the measurement itself: if the stripes were lost
  // everywhere, low contrast under the covers would prove nothing.
  const open = await shadesBeside(75);
  expect(open.brightest - open.darkest).toBeGreaterThan(180);
  expect((await shadesBeside(-150)).brightest).toBeLessThan(10);
  for (const distance of [0, 150]) {
    const { darkest, brightest } = await shadesBeside(distance);
    expect(brightest - darkest).toBeLessThan(90);
  }
});

test('faces are found and covered; where that fails, staff learn it and nothing changes', async ({ page, backend, logIn }) => {
  await logIn('Koordinator', `/panel/${makePanel(backend)}/content/edit`);
  await page.route('**/*.bin', (route) => route.abort());
  await editPicture(page, 'node_modules/@vladmandic/face-api/demo/sample1.jpg');
  const editor = editorOf(page);
  const confirm = button(editor, 'Bearbeitung bestätigen');
  await censor(page, 'Gesichtserkennung');
  await expect(page.getByText('Fehler bei Gesichtserkennung')).toBeVisible();
  expect(await countCovers(page)).toBe(0);

  await page.unroute('**/*.bin');
  await censor(page, 'Gesichtserkennung');
  // The search takes time: confirming is barred while it runs, and the long limit allows for it.
  // Only after that can the covers be counted.
  await expect(confirm).toBeDisabled();
  await expect(confirm).toBeEnabled({ timeout: 60_000 });
  expect(await countCovers(page)).toBe(3);
  await expect(editor.getByAltText('Icon for Ellipse')).toHaveAttribute('src', './assets/icons/circle.svg');
  await editor.getByRole('combobox', { name: 'Form' }).click();
  await page.getByRole('option', { name: 'Rechteck' }).click();
  await expect(editor.getByRole('combobox', { name: 'Form' })).toContainText('Rechteck');
  // Another form changes a cover and does not add one. A cover is still selected, which is why
  // deleting works without a click on the canvas.
  expect(await countCovers(page)).toBe(3);
  await button(editor, 'Form löschen').click();
  expect(await countCovers(page)).toBe(2);
  await button(editor, 'Abbrechen').click();
  await expect(editor).toBeHidden();
});
