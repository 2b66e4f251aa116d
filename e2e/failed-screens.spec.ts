/*
 * Makes a request of a screen fail and checks that the screen says what is wrong and recovers.
 * `breakOnce` has to be set up before the navigation that sends the request. Then the retry button
 * asks again and the contents must appear, while the survey editor leads back to the list of
 * surveys instead.
 */
import type { Page } from '@playwright/test';
import { surveyIds } from '../backend/world/surveys';
import { breakOnce } from './support/network';
import { expect, test } from './support/test';

const tryAgain = (page: Page) => page.getByRole('button', { name: 'Erneut versuchen' });

test('a screen whose contents do not come says so, and another try brings them', async ({ page, logIn }) => {
  await breakOnce(page, '**/systemvariables/imprint');
  await page.goto('/imprint');
  await expect(page.getByRole('alert')).toContainText('Das Impressum konnte nicht geladen werden.');
  await tryAgain(page).click();
  await expect(page.getByText('Es wurde noch kein Impressum hinterlegt')).toBeVisible();

  // Set before the login, because the login itself opens the statistics and so asks for the
  // clicks.
  await breakOnce(page, '**/statistics/clicks/**');
  await logIn('Koordinator', '/statistic-console');
  await expect(page.getByRole('tabpanel')).toContainText('Die Statistik konnte nicht geladen werden.');
  await tryAgain(page).click();
  await expect(page.getByRole('img', { name: 'Klicks je Taste' })).toBeVisible();
});

test('a survey that can not be loaded leads back to the others, and says why', async ({ page, logIn }) => {
  await breakOnce(page, `**/surveys/${surveyIds.day}`);
  await logIn('Koordinator', `/surveys/edit/${surveyIds.day}`);
  await expect(page.getByText('Die Umfrage konnte nicht geladen werden.')).toBeVisible();
  await expect(page.getByRole('cell', { name: 'Mein Tag' })).toBeVisible();
});
