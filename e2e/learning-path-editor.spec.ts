import type { Locator, Page } from '@playwright/test';
import { strFromU8, unzipSync } from 'fflate';
import { knownGrids } from '../backend/boards/boards';
import { createdBy } from '../backend/boards/history';
import type { Sent } from '../backend/learning/learning-actions';
import { LearningPaths } from '../backend/learning/learning-paths';
import type { Backend } from '../backend/server';
import { personId } from '../backend/world/people';
import { BoardFiller, maker } from '../backend/world/tiles';
import { expectAccessible } from './support/accessibility';
import { turnPage } from './support/hands';
import { expect, test } from './support/test';

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
const dialog = (page: Page, name: string) => page.getByRole('dialog', { name, exact: true });
/** A unit, an action or the completion in the graph. */
const box = (page: Page, text: string) => page.locator('.box').filter({ hasText: text });
const save = async (window: Locator) => {
  await window.getByRole('button', { name: 'Speichern' }).click();
  await expect(window).toBeHidden();
};

async function choosePanel(page: Page, name: string): Promise<void> {
  await button(page, 'Taste auswählen').click();
  const choice = dialog(page, 'Taste auswählen');
  await choice.getByPlaceholder('Suche').fill(name);
  await choice.getByRole('treeitem', { name, exact: true }).click();
  await expect(choice.locator('frontend-panel')).toContainText(name);
  await save(choice);
}

async function addUnit(page: Page, panel: string): Promise<void> {
  await button(page, 'Lerneinheit hinzufügen').click();
  const editor = dialog(page, 'Lerneinheit erstellen');
  await expect(editor.getByRole('button', { name: 'Speichern' })).toBeDisabled();
  await choosePanel(page, panel);
  await expect(editor.getByLabel('Name')).toHaveValue(panel);
  await save(editor);
  await expect(box(page, panel)).toBeVisible();
}

async function middleOf(place: Locator): Promise<{ x: number; y: number }> {
  const { x, y, width, height } = (await place.boundingBox())!;
  return { x: x + width / 2, y: y + height / 2 };
}

async function drag(page: Page, from: Locator, to: Locator): Promise<void> {
  const [start, end] = [await middleOf(from), await middleOf(to)];
  await page.mouse.move(start.x, start.y);
  await page.mouse.down();
  await page.mouse.move((start.x + end.x) / 2, (start.y + end.y) / 2, { steps: 4 });
  await page.mouse.move(end.x, end.y, { steps: 4 });
  await page.mouse.up();
}

/** Draws a line from a unit to what follows. */
const lead = (page: Page, from: string, to: string) =>
  drag(page, box(page, from).locator('[data-f-output-id]').first(), box(page, to).locator('[data-f-input-id]'));

/** The same, with the condition that is suggested. */
async function leadOn(page: Page, from: string, to: string): Promise<void> {
  const lines = await page.locator('f-connection').count();
  await lead(page, from, to);
  await save(dialog(page, 'Bedingung erstellen'));
  await expect(page.locator('f-connection')).toHaveCount(lines + 1);
}

/** One more learning content. */
function addLesson({ store }: Backend): void {
  new BoardFiller(store).fill(knownGrids.learning, [{ name: 'Kehren', place: [1, 0], pages: [{ text: 'Der Boden ist sauber.' }] }]);
}

test.use({ viewport: { width: 1600, height: 900 } });

test('staff build a path with a certificate at its end, and a participant earns it', async ({ page, backend, logIn, logInElsewhere }) => {
  test.slow();
  addLesson(backend);
  await logIn('Koordinator', '/learning-path/create');
  await page.getByLabel('Name').fill('Küchendienst');
  await expect(page.getByText('Graph valide')).toBeVisible();
  for (const panel of ['Tisch decken', 'Tee kochen', 'Abwaschen', 'Kehren']) await addUnit(page, panel);
  await expect(page.getByRole('status').getByText('Graph nicht vollständig verbunden')).toBeVisible();
  await expect(button(page, 'Speichern')).toBeDisabled();

  await lead(page, 'Tisch decken', 'Tee kochen');
  const condition = dialog(page, 'Bedingung erstellen');
  await condition.getByRole('spinbutton').fill('50');
  await expect(condition.getByText('>= 50%')).toBeVisible();
  await expectAccessible(page);
  await save(condition);
  await leadOn(page, 'Tee kochen', 'Abwaschen');
  await leadOn(page, 'Abwaschen', 'Kehren');

  await button(page, 'Aktion hinzufügen').click();
  await page.getByRole('menuitem', { name: 'Zertifikat erstellen' }).click();
  const action = dialog(page, 'Aktion erstellen');
  await action.getByRole('combobox', { name: 'Lerneinheiten' }).click();
  for (const unit of ['Tee kochen', 'Kehren']) await page.getByRole('option', { name: unit }).click();
  await page.keyboard.press('Escape');
  await expect(page.getByRole('option')).toHaveCount(0);
  await save(action);
  const certificate = "Zertifikat 'Teilnahme' für Einheiten 'Tee kochen' & 'Kehren' erstellen";
  await leadOn(page, 'Kehren', certificate);
  await leadOn(page, 'Kehren', 'Abgeschlossen');
  await expect(page.getByText('Graph valide')).toBeVisible();
  await expectAccessible(page);

  // The service stumbles once: nothing is lost.
  const isCreation = (method: string) => method === 'POST';
  await page.route('**/learningpath/learning-path', (route) => (isCreation(route.request().method()) ? route.abort() : route.fallback()), {
    times: 1,
  });
  await button(page, 'Speichern').click();
  await expect(page.getByText('Speichern fehlgeschlagen')).toBeVisible();
  await button(page, 'Speichern').click();
  await page.waitForURL(/learning-path-management/);

  const paths = new LearningPaths(backend.store);
  const path = paths.paths.where('name', 'Küchendienst')[0]!;
  await page.goto(`/learning-path/edit/${path.id}`);
  await expect(page.getByLabel('Name')).toHaveValue('Küchendienst');
  await expect(page.locator('f-connection')).toHaveCount(5);
  await expect(page.locator('.edge-label').filter({ hasText: '>= 50%' })).toHaveCount(1);
  await expect(box(page, certificate)).toBeVisible();

  const place = { gridId: 1, row: 5, column: 0, studentGuid: personId(102), learningPathId: path.id };
  paths.allocations.put({ ...place, id: paths.allocations.nextId(), meta: createdBy(maker) });
  const device = await logInElsewhere('Mia Wolf', `/learning-path/show/${path.id}`);
  const unit = (name: string) => device.locator('learningpath-board').getByRole('button', { name: new RegExp(`^${name}`) });
  const locked = device.locator('learningpath-learning-unit-condition-overlay');
  await expect(locked).toHaveCount(3);
  const sent = () => backend.store.records<Sent>('sent').all();
  // Half of the first unit is enough.
  for (const [name, turns, stillLocked] of [
    ['Tisch decken', 0, 2],
    ['Tee kochen', 2, 1],
    ['Abwaschen', 0, 0],
    ['Kehren', 0, 0],
  ] as const) {
    expect(sent()).toEqual([]);
    await unit(name).click();
    await expect(device.getByRole('button', { name: 'Wiedergabe beenden' })).toBeVisible();
    await turnPage(device, turns);
    await device.getByRole('button', { name: 'Wiedergabe beenden' }).click();
    await expect(locked).toHaveCount(stillLocked);
  }
  await expect.poll(() => sent().length).toBe(1);
  const { recipients, attachment } = sent()[0]!.mail!;
  expect(recipients).toEqual(['miriam-sommer@example.org']);
  const document = strFromU8(unzipSync(Buffer.from(attachment!.bytes, 'base64'))['word/document.xml']!);
  for (const text of ['Mia Wolf', 'Tee kochen', 'Kehren']) expect(document).toContain(text);
  expect(document).not.toContain('Abwaschen');
});
