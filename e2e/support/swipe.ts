import type { Page } from '@playwright/test';

/** A real finger that crosses this part of the screen's width, to the right or (below 0) to the left. */
export async function swipe(page: Page, part: number): Promise<void> {
  const { width, height } = page.viewportSize()!;
  const finger = await page.context().newCDPSession(page);
  const start = part > 0 ? 0.1 : 0.7;
  const at = (progress: number) => [{ x: width * (start + part * progress), y: height * 0.4 }];
  await finger.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: at(0) });
  for (let step = 1; step <= 10; step++) {
    await finger.send('Input.dispatchTouchEvent', { type: 'touchMove', touchPoints: at(step / 10) });
    await page.waitForTimeout(16);
  }
  await finger.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });
  await finger.detach();
}
