/*
 * Works on the page editor's canvas with mouse, keyboard and touch, and checks what the canvas
 * shows and what is stored after saving. A test fills a tile or picks one from the store first,
 * since the editor's address needs its id, and then logs in at that address. Places of boxes come
 * from boxesOnCanvas, and middle and rounded turn them into pointer targets and comparable
 * numbers. What was saved is read back by loading the editor again or straight from the store.
 */
import type { Page } from '@playwright/test';
import { Boards, type StoredPages, knownGrids } from '../backend/boards/boards';
import type { Store } from '../backend/store/store';
import { pictured, said } from '../backend/world/pages';
import { BoardFiller, tileAt } from '../backend/world/tiles';
import { type Place, boxesOnCanvas } from './support/canvas';
import { expect, test } from './support/test';

/** A page with a picture that has two sounds on it, and beside it one whose picture is lost. */
function makePanel(store: Store): number {
  const timing = { playWithPreviousSimultaneously: false, playAfterDelay: 0 };
  const sound = (order: number, x: number, y: number) => ({
    order,
    location: { x, y, width: 20, height: 20 },
    audioContent: said(store, 'Hallo'),
    ...timing,
  });
  const boxes = {
    boxedVideoContents: [],
    boxedPictureContents: [],
    checkboxContents: [],
    inputboxContents: [],
    boxedWebVideoContents: [],
    boxedLinkContents: [],
  };
  const picture = { pictureContent: pictured(store, 'sunflower'), boxedAudioContents: [sound(0, 10, 10), sound(1, 60, 60)], ...boxes };
  // The spread keeps both sounds, so this picture differs from the other one only in a file id
  // that makePanel stores nothing under.
  const lost = { ...picture, pictureContent: { file: 'lost', style: { scaleType: 2, size: 100 } } };
  const pages = [
    {
      says: null,
      columns: '1fr 1fr',
      parts: [
        { content: () => ({ pictureWithContents: [picture] }), says: null },
        { content: () => ({ pictureWithContents: [lost] }), says: null, area: [2, 3, 1, 2] as [number, number, number, number] },
      ],
    },
  ];
  return new BoardFiller(store).fill(knownGrids.home, [{ name: 'Felder', place: [5, 5], pages }])[0];
}

/**
 * Both points are in pixels of the window. With the button held, the pointer makes 3 moves to
 * halfway and 5 more to the end, so the canvas sees a gradual drag and not one jump.
 */
async function drag(page: Page, from: { x: number; y: number }, to: { x: number; y: number }): Promise<void> {
  await page.mouse.move(from.x, from.y);
  await page.mouse.down();
  await page.mouse.move((from.x + to.x) / 2, (from.y + to.y) / 2, { steps: 3 });
  await page.mouse.move(to.x, to.y, { steps: 5 });
  await page.mouse.up();
}

const middle = ({ x, y, width, height }: Place) => ({ x: x + width / 2, y: y + height / 2 });
/**
 * Rounding absorbs fractions of a pixel between two layouts: 99.8 and 100.3 both count as 100.
 */
const rounded = (places: Place[]) => places.map((place) => Object.values(place).map((value) => Math.round(value)));

test('boxes are moved, resized and aligned on their picture, and stay there', async ({ page, backend, logIn }) => {
  const address = `/panel/${makePanel(backend.store)}/content/edit`;
  await logIn('Koordinator', address);
  const [first, second] = await boxesOnCanvas(page, 2);

  // Almost below the other one: the rest is done by the guide lines.
  const { x, y } = middle(second);
  // With the boxes at x 100 and 300, the pointer goes 197 to the left, which alone would leave the
  // second box at 103.
  await drag(page, { x, y }, { x: x - (second.x - first.x) + 3, y });
  const [, aligned] = await boxesOnCanvas(page, 2);
  // One digit of precision allows less than 0.05 of difference, so the last 3 pixels must have
  // been closed by the canvas.
  expect(aligned.x).toBeCloseTo(first.x, 1);

  await page.mouse.click(middle(aligned).x, middle(aligned).y);
  // Grabs the middle of the right edge and pulls it out by one width. The left edge stays, so x
  // can still be compared below.
  await drag(page, { x: aligned.x + aligned.width, y: middle(aligned).y }, { x: aligned.x + 2 * aligned.width, y: middle(aligned).y });
  await page.keyboard.press('Shift+ArrowUp');
  await page.keyboard.press('ArrowRight');
  const placed = await boxesOnCanvas(page, 2);
  expect(placed[1].width).toBeGreaterThan(1.8 * aligned.width);
  // An arrow key moves by 1 pixel and with Shift by 10. Up is negative, hence 1 and -10.
  expect([placed[1].x - aligned.x, placed[1].y - aligned.y].map(Math.round)).toEqual([1, -10]);

  await page.setViewportSize({ width: 1000, height: 700 });
  // Waiting for the smaller canvas matters: otherwise the comparison after the next resize could
  // pass before the canvas had reacted at all. That comparison needs 1280 by 800 to be the size at
  // which the places were measured.
  await expect.poll(async () => (await boxesOnCanvas(page, 2))[1].width).toBeLessThan(placed[1].width);
  await page.setViewportSize({ width: 1280, height: 800 });
  await expect.poll(async () => rounded(await boxesOnCanvas(page, 2))).toEqual(rounded(placed));

  await page.getByRole('button', { name: 'Speichern' }).click();
  await page.waitForURL(/\/menu/);
  // Loading the address anew drops what the editor held in memory, so the places now come from
  // what was saved.
  await page.goto(address);
  await expect.poll(async () => rounded(await boxesOnCanvas(page, 2))).toEqual(rounded(placed));
});

/** One page for each kind of content, box and task that the example world has. */
function pagesOfEveryKind(boards: Boards): StoredPages['pages'] {
  // Shared by all boards' pages, so their order decides. After a page with text and picture, one
  // with only text is left out, and one with text and a PDF is kept for the PDF.
  const seen = new Set<string>();
  return boards.pages.all().flatMap(({ pages }) =>
    pages.filter(({ layoutContent }) => {
      if (!layoutContent.columnTemplate) return false; // a broken page, to see what players make of it
      const kinds = layoutContent.cells.flatMap(({ content }) => {
        const { pictureWithContents = [] }: Partial<typeof content> = content;
        const boxes = pictureWithContents.flatMap((picture) => Object.entries(picture));
        // An empty list or null does not count as a kind, or a page would pass for showing
        // contents that it merely has a field for.
        return [...Object.entries(content), ...boxes].filter(([, held]) => !isNothing(held)).map(([kind]) => kind);
      });
      const hasNew = kinds.some((kind) => !seen.has(kind));
      for (const kind of kinds) seen.add(kind);
      return hasNew;
    }),
  );
}

/**
 * 0, false and empty strings are values and do count as something.
 */
const isNothing = (held: unknown) => held == null || (Array.isArray(held) && held.length === 0);

/** What was made by hand: records get new ids whenever they are stored, and boxes are counted anew. */
function made(record: unknown): unknown {
  if (Array.isArray(record)) return record.map(made);
  if (typeof record !== 'object' || record === null) return record;
  // A field that is null, missing or an empty list is left out, so those three compare as equal: {
  // id: 7, order: 1, says: null, text: 'a' } becomes { text: 'a' }. Lists keep their sequence, so
  // swapped boxes would still be noticed.
  const fields = Object.entries(record).filter(([name, held]) => !['id', 'order'].includes(name) && !isNothing(held));
  return Object.fromEntries(fields.map(([name, held]) => [name, made(held)]));
}

test('pages with every kind of content stay as they are when somebody only looks at them and saves', async ({ page, backend, logIn }) => {
  test.slow();
  const boards = new Boards(backend.store);
  const { id } = tileAt(boards, 'Freizeit', 'Garten');
  // The pages come from different panels, so they are numbered anew from 1.
  const pages = pagesOfEveryKind(boards).map((each, index) => ({ ...each, order: index + 1, displayTime: null }));
  // Guards against a test that passes because hardly any pages were found.
  expect(pages.length).toBeGreaterThan(10);
  boards.pages.put({ id, pages });
  const before = made(structuredClone(pages));
  await logIn('Koordinator', `/panel/${id}/content/edit`);
  for (const index of pages.keys()) {
    // Buttons count from 1 and keys from 0. Without the exact name, "Seite 1" would match "Seite
    // 10" as well.
    await page.getByRole('button', { name: `Seite ${index + 1}`, exact: true }).click();
    await expect(page.locator('frontend-page-canvas canvas').first()).toBeVisible();
  }
  await page.getByRole('button', { name: 'Speichern', exact: true }).click();
  await page.waitForURL(/\/menu/);
  expect(made(boards.pages.get(id)?.pages)).toEqual(before);
});

test('a touch on a content leads to its area', async ({ page, backend, logIn }) => {
  const { id } = tileAt(new Boards(backend.store), 'Freizeit', 'Garten');
  await logIn('Koordinator', `/panel/${id}/content/edit`);
  await page.locator('frontend-editor-page-selection').getByText('2', { exact: true }).click();
  const canvas = page.locator('frontend-page-canvas');
  const { width, height } = (await canvas.boundingBox())!;
  // The click is repeated until the area shows up, as the canvas may not react yet at first. The
  // short timeout inside keeps the tries close together.
  await expect(async () => {
    await canvas.click({ position: { x: 0.83 * width, y: 0.75 * height } }); // a bee
    await expect(page.getByText('Bereich 3')).toBeVisible({ timeout: 500 });
  }).toPass();
});

test('a second click on a text leaves the cursor in its field, where keys are meant for the text', async ({ page, backend, logIn }) => {
  const pages = [{ text: 'Guten Tag', says: null }];
  const [panel] = new BoardFiller(backend.store).fill(knownGrids.home, [{ name: 'Speiseplan', place: [5, 5], pages }]);
  await logIn('Koordinator', `/panel/${panel}/content/edit`);
  const canvas = page.locator('frontend-page-canvas');
  const field = page.getByLabel('Text:');
  await expect(async () => {
    await canvas.click();
    await expect(field).toBeFocused({ timeout: 500 });
  }).toPass();
  // The field has the focus already. This further click on the canvas must not take it away, or
  // Home, Delete and the letter would miss the text.
  await canvas.click();
  await page.keyboard.press('Home');
  await page.keyboard.press('Delete');
  await page.keyboard.type('g');
  await expect(field).toHaveValue('guten Tag');
});

test.describe('on a touch screen', () => {
  // Playwright's touchscreen.tap throws in a context without touch, so this is set for the group.
  test.use({ hasTouch: true });

  test('a finger selects a box', async ({ page, backend, logIn }) => {
    await logIn('Koordinator', `/panel/${makePanel(backend.store)}/content/edit`);
    const [box] = await boxesOnCanvas(page, 2);
    await page.touchscreen.tap(middle(box).x, middle(box).y);
    await expect(page.getByText('Sie haben 1 Element ausgewählt')).toBeVisible();
  });
});
