import type { Page } from '@playwright/test';
import { expectAccessible } from './support/accessibility';
import { expect, test } from './support/test';

const unit = (page: Page, name: string) => page.locator('learningpath-learning-unit-panel').getByRole('button', { name: new RegExp(`^${name}`) });
const locked = (page: Page) => page.locator('learningpath-learning-unit-condition-overlay');

async function seeAllPages(page: Page, count: number): Promise<void> {
  for (let index = 1; index < count; index++) await page.getByRole('button', { name: 'Nächste Seite' }).click();
  await page.getByRole('button', { name: 'Wiedergabe beenden' }).click();
}

test.describe('by touch', () => {
  test.use({ hasTouch: true });

  test('a participant finishes a unit and sees the next one open, also after a reload', async ({ page, logIn }) => {
    await logIn('Teilnehmer');
    await page.locator('frontend-panel', { hasText: 'Arbeit' }).tap();
    await page.locator('learningpath-learning-path-allocation-panel', { hasText: 'Frühstück machen' }).getByRole('button').tap();
    await expect(locked(page)).toHaveCount(2);
    await expect(locked(page).first()).toContainText('Tisch decken');
    await expect(unit(page, 'Tisch decken')).toContainText('Tisch decken');
    await expectAccessible(page);
    await page.screenshot({ path: '/tmp/lp/start.png' });

    await unit(page, 'Tisch decken').tap();
    await expect(page.getByText('Messer und Gabel liegen neben dem Teller.')).toBeVisible();
    await page.reload(); // the pages still know where they belong
    await seeAllPages(page, 2);
    await expect(locked(page)).toHaveCount(1);
    await page.screenshot({ path: '/tmp/lp/second.png' });

    await unit(page, 'Tee kochen').tap();
    await page.getByRole('button', { name: 'Nächste Seite' }).tap();
    await page.getByRole('button', { name: 'Wiedergabe beenden' }).tap();
    await page.reload();
    await expect(unit(page, 'Tee kochen').locator('..')).toContainText('66%');
    await page.screenshot({ path: '/tmp/lp/third.png' });
    for (const [name, size] of Object.entries({ phone: [390, 844], tablet: [1280, 800], upright: [1080, 1920], large: [1920, 1080] })) {
      await page.setViewportSize({ width: size[0]!, height: size[1]! });
      await page.waitForTimeout(300);
      await page.screenshot({ path: `/tmp/lp/${name}.png` });
    }
    await page.getByRole('button', { name: 'Zurück navigieren' }).tap();
    await expect(page.locator('frontend-panel', { hasText: 'Hände waschen' })).toBeVisible();
  });
});
