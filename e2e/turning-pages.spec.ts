/*
 * Walks through a panel of three pages by button, arrow key and swipe, and ends on the board it
 * was opened from. Each step starts on the page where the one before ended, so their order
 * matters.
 */
import { browserWithWindows } from '../playwright.config';
import { swipe } from './support/swipe';
import { expect, test } from './support/test';

// Only it takes a swipe for "back" when the page lets it.
test.use({ hasTouch: true, launchOptions: browserWithWindows });

test('pages are turned by button, key and finger, and left for their board', async ({ page, logIn }) => {
  const tile = (name: string) => page.locator('frontend-panel', { hasText: name });
  await logIn('Betrachter');
  await tile('Arbeit').click();
  await tile('Hände waschen').click();
  const shows = (text: string) => expect(page.getByText(text)).toBeVisible();

  await shows('Nimm Seife.');
  await page.getByRole('button', { name: 'Nächste Seite' }).click();
  await shows('Reibe deine Hände.');
  await page.waitForTimeout(350); // two steps at once count as one
  await page.keyboard.press('ArrowRight');
  await shows('Fertig!');
  await swipe(page, 0.4);
  await shows('Reibe deine Hände.');
  // Too short to turn a page: had it counted, the next swipe would already have left for the
  // board.
  await swipe(page, 0.3);
  await swipe(page, 0.4);
  await shows('Nimm Seife.');
  await swipe(page, 0.4);
  await expect(tile('Mein Arbeitstag')).toBeVisible();
});
