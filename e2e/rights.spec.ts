import type { Page } from '@playwright/test';
import type { PolicyRuleRecord } from '../app/model/mappers/records/policy-rule.record';
import { Boards, type StoredPanel } from '../backend/boards/boards';
import { tileAt } from '../backend/world/tiles';
import { expectAccessible } from './support/accessibility';
import { expect, test } from './support/test';

async function openMenuOf(page: Page, tile: string): Promise<void> {
  await page.getByText(tile, { exact: true }).click({ button: 'right' });
  await expect(page.getByRole('menuitem', { name: 'Taste kopieren' })).toBeVisible();
}

async function rename(page: Page, tile: string, newName: string): Promise<void> {
  await openMenuOf(page, tile);
  await page.getByRole('menuitem', { name: 'Taste bearbeiten' }).click();
  await page.getByRole('navigation', { name: 'Pfad' }).getByRole('button', { name: tile }).click();
  const name = page.getByRole('dialog', { name: 'Tastenname bearbeiten' });
  await name.getByRole('checkbox', { name: 'Automatischer Name' }).uncheck();
  await name.getByRole('textbox').fill(newName);
  await name.getByRole('button', { name: 'Übernehmen' }).click();
  await page.getByRole('button', { name: 'Speichern' }).click();
  await page.waitForURL(/menu/);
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
  await rename(cook, 'Familie', 'Meine Leute');
  expect(backend.store.records<StoredPanel>('panels').where('name', 'Meine Leute')).toHaveLength(1);
});

test('a right that comes from a rule on all ways to edit can be reset alone', async ({ page, backend, logIn }) => {
  const freetime = tileAt(new Boards(backend.store), 'Freizeit').id;
  const rules = backend.store.records<PolicyRuleRecord>('policy rules');
  const ruleOfNadja = () => rules.all().find((rule) => rule.target.panelId === freetime)!;
  await logIn('Koordinator');
  // Whatever is changed and saved here has the rule name each way, too.
  for (const actions of [
    ['Update', 'Delete'],
    ['Update', 'Delete', 'UpdateSettings', 'UpdatePageContent', 'UpdatePanelContent'],
  ] satisfies PolicyRuleRecord['actions'][]) {
    rules.put({ ...ruleOfNadja(), actions });
    await page.goto('/menu');
    await openMenuOf(page, 'Freizeit');
    await page.getByRole('menuitem', { name: 'Berechtigungen anpassen' }).click();
    const right = page.getByRole('switch', { name: 'Nadja Kurz: Seiteninhalte bearbeiten' });
    await expect(right).toBeChecked();
    await right.click({ button: 'right' });
    await page.getByRole('menuitem', { name: 'zurücksetzen' }).click();
    await expect(right).not.toBeChecked();
    await expect(page.getByRole('switch', { name: 'Nadja Kurz: Tasteninhalte bearbeiten' })).toBeChecked();
    expect([...ruleOfNadja().actions].sort()).toEqual(['Delete', 'UpdatePanelContent', 'UpdateSettings']);
  }
});

test('what a cook renames after a visit to another screen says what it reads', async ({ page, backend, logIn }) => {
  const boards = new Boards(backend.store);
  const { id } = tileAt(boards, 'Essen und Trinken', 'Ich habe Durst');
  await logIn('Emil Kraft');
  // That screen belongs to the home board, on which he may change nothing.
  await page.getByRole('button', { name: 'Listen', exact: true }).click();
  await page.getByRole('button', { name: 'Schließen' }).click();
  await page.getByText('Essen und Trinken', { exact: true }).click();
  await rename(page, 'Ich habe Durst', 'Limonade');
  const { name, settings, panelContentDescriptors } = boards.panels.get(id)!;
  const spoken = panelContentDescriptors[0]?.layoutContent.cells[0]?.content.audioContents[0]?.transcriptionData?.text;
  expect([name, settings.isAutomaticName, spoken]).toEqual(['Limonade', false, 'Limonade']);
});
