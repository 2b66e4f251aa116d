import { expect, test } from './support/test';

test('people start on their home board and a touch leads on', async ({ page, logIn }) => {
  await logIn('Betrachter');
  await expect(page).toHaveURL(/\/menu\/\d+/);
  await page.locator('frontend-panel', { hasText: 'Essen und Trinken' }).click();
  await expect(page.locator('frontend-panel', { hasText: 'Ich habe Durst' })).toBeVisible();
});
