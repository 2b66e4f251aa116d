import { type Locator, type Page, expect } from '@playwright/test';

/** People look at what has come before they press it, or press again in the same place. At once it would be an echo. */
export const look = (page: Page): Promise<void> => page.waitForTimeout(450);

/** Turns the page as people do, who look at it first: of two clicks within 300 ms, the player takes one. */
export async function turnPage(page: Page, times = 1): Promise<void> {
  for (let turn = 0; turn < times; turn++) {
    await page.waitForTimeout(350);
    await page.getByRole('button', { name: 'Nächste Seite' }).click();
  }
}

/**
 * Presses something by keys alone: sees it, and goes from one thing to the next until it is reached.
 * @param name as it is read out, or a pattern for it
 */
export async function pressByKeys(page: Page, name: string, key = 'Enter'): Promise<void> {
  const pattern = new RegExp(`^${name}$`);
  await page.getByRole('button', { name: pattern }).or(page.getByLabel(pattern)).first().waitFor();
  const isReached = () =>
    page.evaluate((wanted) => {
      const { ariaLabel, textContent } = document.activeElement ?? {};
      return wanted.test((ariaLabel ?? textContent ?? '').trim());
    }, pattern);
  for (let steps = 0; steps < 60 && !(await isReached()); steps++) await page.keyboard.press('Tab');
  expect(await isReached(), `${name} can be reached`).toBe(true);
  await page.waitForTimeout(350); // the same key at once would have been meant for what was there before
  await page.keyboard.press(key);
}

/**
 * A real finger that drags a thing to a place, or (`x`, `y`) only so far. `rest`: milliseconds that it lies on the thing before.
 */
export async function slide(page: Page, thing: Locator, place: Locator | { x: number; y: number }, { rest = 0 } = {}): Promise<void> {
  const middleOf = async (element: Locator) => {
    const { x, y, width, height } = (await element.boundingBox())!;
    return { x: x + width / 2, y: y + height / 2 };
  };
  const from = await middleOf(thing);
  const to = 'x' in place ? { x: from.x + place.x, y: from.y + place.y } : await middleOf(place);
  const finger = await page.context().newCDPSession(page);
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...touchPoints: { x: number; y: number }[]) =>
    finger.send('Input.dispatchTouchEvent', { type, touchPoints });
  await touch('touchStart', from);
  await page.waitForTimeout(rest);
  for (let part = 0.1; part < 1.05; part += 0.1) {
    await touch('touchMove', { x: from.x + part * (to.x - from.x), y: from.y + part * (to.y - from.y) });
  }
  await touch('touchEnd');
  await finger.detach();
  await expect(page.locator('.cdk-drag-preview')).toHaveCount(0);
}

/** A finger that rests on a thing until its menu opens. */
export async function hold(page: Page, thing: Locator): Promise<void> {
  const { x, y, height } = (await thing.boundingBox())!;
  const finger = await page.context().newCDPSession(page);
  await finger.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [{ x: x + 40, y: y + height / 2 }] });
  await expect(page.getByRole('menu').last()).toBeVisible();
  await finger.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });
  await finger.detach();
}

/** To be called before the page opens. Gives what presses a button: 0 left, 1 right, 2 enter, 3 back. */
export async function plugInGamepad(page: Page): Promise<(button: number) => Promise<unknown>> {
  await page.addInitScript(() => {
    const gamepad = { index: 0, connected: true, buttons: Array.from({ length: 4 }, () => ({ pressed: false })) };
    navigator.getGamepads = () => [gamepad as unknown as Gamepad];
    const whileHeld = () => new Promise((resolve) => setTimeout(resolve, 200));
    Object.assign(window, {
      pressButton: async (button: number) => {
        gamepad.buttons[button]!.pressed = true;
        window.dispatchEvent(Object.assign(new Event('gamepadconnected'), { gamepad }));
        await whileHeld();
        gamepad.buttons[button]!.pressed = false;
        await whileHeld(); // the application looks at the buttons from time to time: it has to see this one released
      },
    });
  });
  return (button) => page.evaluate(`pressButton(${button})`);
}

/**
 * A finger that lies on a place for a while. Unlike other made-up touches the browser answers it as on a real touch screen:
 * by `contextmenu` after a second, and by no click. The page takes no other input afterwards than such touches.
 */
export async function rest(page: Page, { x, y }: { x: number; y: number }, duration = 1200): Promise<void> {
  const finger = await page.context().newCDPSession(page);
  await finger.send('Emulation.setEmitTouchEventsForMouse', { enabled: true, configuration: 'mobile' });
  // Nobody answers these: the browser makes touches of them.
  const move = (type: 'mousePressed' | 'mouseReleased') =>
    void finger.send('Input.dispatchMouseEvent', { type, x, y, button: 'left', clickCount: 1 }).catch(() => undefined);
  move('mousePressed');
  await page.waitForTimeout(duration);
  move('mouseReleased');
}
