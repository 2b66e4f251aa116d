import { expect, test } from './support/test';

test('shows who can log in', async ({ page }) => {
  await page.goto('/realms/dadez/login/any');
  await expect(page.getByRole('button')).toHaveCount(6);
});
