import type { Page } from '@playwright/test';
import { turnPage } from './support/hands';
import { protocols } from './support/protocols';
import { expect, test } from './support/test';

const option = (page: Page, name: string) => page.getByRole('checkbox', { name, exact: true });

async function open(page: Page, tile: string): Promise<void> {
  for (const name of ['Lernen', 'Aufgaben', tile]) await page.getByRole('button', { name, exact: true }).first().click();
}

async function press(page: Page, name: string): Promise<void> {
  await page.waitForTimeout(350);
  await page.getByRole('button', { name }).click();
}

test('right answers in an exercise count without a last step forward', async ({ page, logIn, backend }) => {
  const results = () => protocols(backend).map(({ h5pTaskGuesses }) => h5pTaskGuesses.map(({ score, maxScore }) => [score, maxScore]));
  await logIn('Teilnehmer');
  await open(page, 'Rätsel mit Lösung');
  for (const name of ['Handschuhe', 'Im Herbst', 'Tulpe']) {
    await option(page, name).click();
    await turnPage(page);
    await expect(page.getByText('Richtig!').filter({ visible: true })).toBeVisible();
    if (name !== 'Tulpe') await turnPage(page);
  }
  await press(page, 'Wiedergabe beenden');
  await expect.poll(results).toEqual([[[3, 3]]]);

  await page.getByRole('button', { name: 'Übung', exact: true }).click();
  await expect(option(page, 'Kuh')).toBeVisible();
  await page.goBack(); // he has only looked
  await page.getByRole('button', { name: 'Übung', exact: true }).click();
  await option(page, 'Kuh').click();
  await page.goBack();
  await expect.poll(results).toEqual([[[3, 3]], [], [[1, 1]]]);
});
