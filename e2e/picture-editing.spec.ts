import type { Locator, Page } from '@playwright/test';
import sharp from 'sharp';
import { Boards, knownGrids } from '../backend/boards/boards';
import type { Store } from '../backend/store/store';
import { pictured } from '../backend/world/pages';
import { BoardFiller } from '../backend/world/tiles';
import { expect, test } from './support/test';

const button = (place: Page | Locator, name: string) => place.getByRole('button', { name, exact: true });

/** A panel with a page that shows a picture, and nothing else. */
function makePanel(store: Store): number {
  const parts = [{ content: () => ({ pictureContents: [pictured(store, 'sunflower')] }), says: null }];
  return new BoardFiller(store).fill(knownGrids.home, [{ name: 'Fotos', place: [5, 5], pages: [{ says: null, parts }] }])[0];
}

/** The left half in one colour, the right half in the other. */
async function twoColours(left: string, right: string, width = 800, height = 400) {
  const half = { create: { width: width / 2, height, channels: 3 as const, background: right } };
  const picture = sharp({ create: { width, height, channels: 3, background: left } });
  const buffer = await picture
    .composite([{ input: await sharp(half).png().toBuffer(), left: width / 2, top: 0 }])
    .png()
    .toBuffer();
  return { name: 'Farben.png', mimeType: 'image/png', buffer };
}

async function choose(page: Page, press: () => Promise<void>, file: Awaited<ReturnType<typeof twoColours>>): Promise<void> {
  const chooser = page.waitForEvent('filechooser');
  await press();
  await (await chooser).setFiles(file);
}

/** Whether red or blue is to be seen at some spots of a picture, from the top to the bottom of its middle. */
function coloursOf(picture: Locator): Promise<string> {
  return picture.evaluate((image: HTMLImageElement) => {
    const canvas = document.createElement('canvas');
    [canvas.width, canvas.height] = [1, 4];
    const context = canvas.getContext('2d')!;
    context.drawImage(image, image.naturalWidth / 2, 0, 1, image.naturalHeight, 0, 0, 1, 4);
    return [0, 1, 2, 3].map((y) => (context.getImageData(0, y, 1, 1).data[0] > 128 ? 'r' : 'b')).join('');
  });
}

async function drag(page: Page, from: [number, number], to: [number, number]): Promise<void> {
  await page.mouse.move(...from);
  await page.mouse.down();
  await page.mouse.move(...to, { steps: 5 });
  await page.mouse.up();
}

/** Keeps the upper part of the picture. */
async function crop(page: Page, part: number): Promise<void> {
  await button(page, 'Bild zuschneiden').click();
  const dialog = page.getByRole('dialog', { name: 'Bild zuschneiden' });
  const { x, y, width, height } = (await dialog.locator('canvas').first().boundingBox())!;
  const margin = 10;
  const middle = x + width / 2;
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
  await button(page, 'Bild um 90° rechts herum drehen').click();
  await crop(page, 0.75);

  await button(page, 'Interaktive\u00a0Boxen: Auswahl').click();
  await page.getByRole('menuitem', { name: 'Bilderbox' }).hover();
  await choose(
    page,
    () => page.getByRole('menuitem', { name: 'Datei auswählen' }).last().click(),
    await twoColours('blue', 'red', 200, 100),
  );
  const isOpen = contents.getByRole('button', { name: 'Bilderbox', expanded: true });
  await expect(isOpen).toBeVisible();
  const box = () => {
    const cells = new Boards(backend.store).pages.get(panel)!.pages[0].layoutContent.cells;
    return cells[0].content.pictureWithContents[0].boxedPictureContents[0];
  };

  await button(page, 'Bild um 90° rechts herum drehen').click();
  await crop(page, 0.5);
  await button(page, 'Rahmeneinstellungen').click();
  const frame = page.getByRole('dialog', { name: 'Rahmeneinstellungen' });
  await button(frame, 'Umrandung transparent').first().click();
  await page.keyboard.press('Delete');
  await page.screenshot({ path: '/tmp/p1.png' });
  await button(frame, 'Übernehmen').click();
  await button(page, 'Abspielreihenfolge').click();
  const order = page.getByRole('dialog', { name: 'Abspielreihenfolge' });
  await expect(order.getByRole('spinbutton')).toBeDisabled();
  await order.getByText('Start mit dem Vorherigen').click();
  await order.getByRole('spinbutton').fill('3');
  await page.screenshot({ path: '/tmp/p2.png' });
  await button(order, 'Übernehmen').click();
  await page.getByRole('spinbutton', { name: 'Klick-Skalierung' }).fill('80');
  await page.keyboard.press('Tab');
  await page.screenshot({ path: '/tmp/p3.png' });
  await button(page, 'Speichern').click();
  await page.waitForURL(/menu/);
  expect(box()).toMatchObject({ playWithPreviousSimultaneously: true, playAfterDelay: 3, scaling: 0.8 });
  expect(box().style?.normal.borderColor).toBe('transparent');
  expect(box()).toEqual(0);

  await button(page, 'Fotos').click();
  const [main, onTop] = [page.locator('main img').first(), page.locator('frontend-picture-box-content img')];
  await expect.poll(() => coloursOf(main)).toBe('rrrb');
  await expect.poll(() => coloursOf(onTop)).toBe('bbbb');
});
