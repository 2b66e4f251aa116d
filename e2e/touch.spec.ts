import type { Page } from '@playwright/test';
import { knownGrids } from '../backend/boards/boards';
import { makeBoard } from './support/boards';
import { expect, test } from './support/test';

const tile = (page: Page, name: string) => page.locator(`frontend-panel[aria-label="${name}"]`);
const back = (page: Page) => page.getByRole('button', { name: 'Zurück navigieren' });

interface Point {
  x: number;
  y: number;
}

async function middleOf(element: ReturnType<typeof tile>): Promise<Point> {
  const { x, y, width, height } = (await element.boundingBox())!;
  return { x: x + width / 2, y: y + height / 2 };
}

/** A finger that comes down, slides and leaves. */
async function slide(page: Page, from: Point, { x, y }: Point) {
  const finger = await page.context().newCDPSession(page);
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', touchPoints: Point[]) =>
    finger.send('Input.dispatchTouchEvent', { type, touchPoints });
  await touch('touchStart', [from]);
  for (const part of [0.25, 0.5, 0.75, 1]) await touch('touchMove', [{ x: from.x + x * part, y: from.y + y * part }]);
  await touch('touchEnd', []);
}

test.use({ hasTouch: true });

test.describe('on three boards', () => {
  test.beforeEach(async ({ backend, page, logIn }) => {
    const third = makeBoard(backend.store, { tiles: [['Apfel', 'Birne']] });
    const second = makeBoard(backend.store, { tiles: [['Obst', 'Gemüse']], leadsTo: { Obst: third, Gemüse: third } });
    makeBoard(backend.store, { id: knownGrids.home, tiles: [['Essen', 'Trinken']], leadsTo: { Essen: second } });
    await logIn('Betrachter');
    await expect(tile(page, 'Essen')).toBeVisible();
  });

  test('a hand that trembles opens one board, and goes back one', async ({ page }) => {
    const twice = async ({ x, y }: Point) => {
      await page.touchscreen.tap(x, y);
      await page.waitForTimeout(120);
      await page.touchscreen.tap(x + 12, y - 9);
      await page.waitForTimeout(600);
    };
    await twice(await middleOf(tile(page, 'Essen')));
    await expect(tile(page, 'Gemüse')).toBeVisible();
    await tile(page, 'Gemüse').tap();
    await expect(tile(page, 'Birne')).toBeVisible();
    await page.waitForTimeout(500);
    await twice(await middleOf(back(page)));
    await expect(tile(page, 'Gemüse')).toBeVisible();
    await page.mouse.dblclick(300, 300);
    await page.waitForTimeout(600);
    await expect(tile(page, 'Birne')).toBeVisible();
  });

  test('who presses "back" again on a slow day goes back one board', async ({ page, backend }) => {
    await tile(page, 'Essen').tap();
    await tile(page, 'Gemüse').tap();
    await expect(tile(page, 'Birne')).toBeVisible();
    await page.reload();
    await page.route(`${backend.address}/core/grids/*`, async (route) => {
      await new Promise((resolve) => setTimeout(resolve, 1500));
      await route.continue();
    });
    await back(page).tap();
    await page.waitForTimeout(700);
    await back(page).tap();
    await expect(tile(page, 'Gemüse')).toBeVisible();
  });

  test('a quick finger loses no touch', async ({ page }) => {
    await tile(page, 'Essen').tap();
    await expect(tile(page, 'Gemüse')).toBeVisible();
    await back(page).tap();
    await expect(tile(page, 'Trinken')).toBeVisible();
    await tile(page, 'Essen').tap();
    await expect(tile(page, 'Gemüse')).toBeVisible();
  });

  test('a finger that slides counts where it lifts on the same tile', async ({ page }) => {
    const start = await middleOf(tile(page, 'Essen'));
    const { x } = await middleOf(tile(page, 'Trinken'));
    // Neither does the browser take it for its own "back", which would leave the application.
    await slide(page, start, { x: x - start.x, y: 0 });
    await page.waitForTimeout(400);
    await expect(tile(page, 'Trinken')).toBeVisible();
    await slide(page, start, { x: 20, y: 70 });
    await expect(tile(page, 'Gemüse')).toBeVisible();
    await slide(page, await middleOf(back(page)), { x: 20, y: 0 });
    await expect(tile(page, 'Trinken')).toBeVisible();
  });
});

test.describe('on a phone', () => {
  test.use({ viewport: { width: 390, height: 844 } });

  test('a finger that pushes the board opens no tile', async ({ page, logIn, backend }) => {
    const second = makeBoard(backend.store, { tiles: [['Obst']] });
    const names = Array.from({ length: 12 }, (_, row) => [`Links ${row}`, `Rechts ${row}`]);
    makeBoard(backend.store, {
      id: knownGrids.home,
      tiles: names,
      leadsTo: Object.fromEntries(names.flat().map((name) => [name, second])),
    });
    await logIn('Betrachter');
    const start = await middleOf(tile(page, 'Links 2'));
    for (const distance of [-30, -80, -250]) await slide(page, start, { x: 0, y: distance });
    await page.waitForTimeout(500);
    await expect(tile(page, 'Links 3')).toBeVisible();
    await expect.poll(() => page.locator('.board').evaluate(({ scrollTop }) => scrollTop)).toBeGreaterThan(0);
  });
});
