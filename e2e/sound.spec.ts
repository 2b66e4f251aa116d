import { listen } from './support/sounds';
import { expect, test } from './support/test';

test('a tile that is held down speaks, and is heard to its end', async ({ page, logIn }) => {
  const sounds = await listen(page);
  await logIn('Betrachter');
  await page.locator('frontend-panel', { hasText: 'Essen und Trinken' }).hover();
  await page.mouse.down();

  await expect.poll(async () => (await sounds()).map(({ hasEnded }) => hasEnded)).toEqual([true]);
  const [{ seconds, loudness }] = await sounds();
  expect(seconds).toBeGreaterThan(0.5);
  expect(loudness).toBeGreaterThan(0.1);
});
