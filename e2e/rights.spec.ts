import type { Page } from '@playwright/test';
import type { StoredPanel } from '../backend/boards/boards';
import { expectAccessible } from './support/accessibility';
import { expect, test } from './support/test';

async function openMenuOf(page: Page, tile: string): Promise<void> {
  await page.getByText(tile, { exact: true }).click({ button: 'right' });
  await expect(page.getByRole('menuitem', { name: 'Taste kopieren' })).toBeVisible();
}

test('a coordinator gives a group the right to change a tile, and one of its members does', async ({
  page,
  backend,
  logIn,
  logInElsewhere,
}) => {
  const cook = await logInElsewhere('Emil Kraft');
  await openMenuOf(cook, 'Familie');
  await expect(cook.getByRole('menuitem', { name: 'Taste bearbeiten' })).toBeDisabled();

  await logIn('Koordinator');
  await openMenuOf(page, 'Familie');
  await page.getByRole('menuitem', { name: 'Berechtigungen anpassen' }).click();
  await expect(page.getByRole('heading', { name: 'Berechtigungen für Taste: Familie' })).toBeVisible();
  const memberRight = page.getByRole('switch', { name: 'Emil Kraft: Tasteninhalte bearbeiten' });
  await expect(memberRight).not.toBeChecked();
  await page.getByRole('button', { name: 'Gruppen' }).click();
  // For groups nothing is forbidden at first: the first press forbids, the second allows.
  const right = page.getByRole('switch', { name: 'Küchenteam: Tasteninhalte bearbeiten' });
  await right.click();
  await expect(right).not.toBeChecked();
  await right.click();
  await page.getByRole('button', { name: 'Benutzer', exact: true }).click();
  await expect(memberRight).toBeChecked();
  await expectAccessible(page, 'frontend-policy-management');
  await page.getByRole('button', { name: 'Speichern' }).click();
  await page.waitForURL(/menu/);

  await cook.reload();
  await openMenuOf(cook, 'Familie');
  await cook.getByRole('menuitem', { name: 'Taste bearbeiten' }).click();
  await cook.getByRole('navigation', { name: 'Pfad' }).getByRole('button', { name: 'Familie' }).click();
  const name = cook.getByRole('dialog', { name: 'Tastenname bearbeiten' });
  await name.getByRole('checkbox', { name: 'Automatischer Name' }).uncheck();
  await name.getByRole('textbox').fill('Meine Leute');
  await name.getByRole('button', { name: 'Übernehmen' }).click();
  await cook.getByRole('button', { name: 'Speichern' }).click();
  await cook.waitForURL(/menu/);
  expect(backend.store.records<StoredPanel>('panels').where('name', 'Meine Leute')).toHaveLength(1);
});
