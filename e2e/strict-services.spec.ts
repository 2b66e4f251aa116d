/*
 * Runs answering a task and editing a tile with `hasStrictPages` switched on and the browser in a
 * distant time zone. Both tests work through the page and then compare with what the backend has
 * stored. The second also changes the store behind the page's back, between opening the editor and
 * saving.
 */
import { Boards } from '../backend/boards/boards';
import { maker } from '../backend/world/tiles';
import { makeBoard } from './support/boards';
import { turnPage } from './support/hands';
import { protocols } from './support/protocols';
import { expect, test } from './support/test';

// Far to the east, a moment without a zone that is taken for local time lies nine hours back.
test.use({ backendSettings: { hasStrictPages: true }, timezoneId: 'Asia/Tokyo' });

test('a participant answers a task', async ({ page, logIn, backend }) => {
  const refused: string[] = [];
  // Registered before the login, so that messages from the first page load count, too.
  page.on('console', (message) => message.text().includes('Content Security Policy') && refused.push(message.text()));
  await logIn('Teilnehmer');
  for (const name of ['Lernen', 'Aufgaben', 'Beschriften']) await page.getByRole('button', { name, exact: true }).click();
  await page.getByRole('list', { name: 'Vorschläge' }).getByRole('button', { name: 'Baum', exact: true }).click();
  const tree = page.locator('.field').nth(1);
  await tree.click();
  await turnPage(page);
  await expect(tree).toHaveText('Richtig:Baum');
  expect(protocols(backend).map(({ gainedPoints }) => gainedPoints)).toEqual([1]);
  expect(refused).toEqual([]);
});

test('staff are asked before they save over what has just been changed elsewhere, also by themselves, and see who it was', async ({
  page,
  logIn,
  backend,
}) => {
  const board = makeBoard(backend.store, { tiles: [['Haus']] });
  const boards = new Boards(backend.store);
  const [house] = boards.panels.where('parentGridId', board);
  const button = (name: string) => page.getByRole('button', { name, exact: true });
  // Leaves the editor open without saving, so that a test can change the tile elsewhere in the
  // meantime.
  const write = async (text: string) => {
    await page.locator('frontend-panel').click({ button: 'right' });
    await page.getByRole('menuitem', { name: 'Taste bearbeiten', exact: true }).click();
    await button('B1 Text').click();
    await page.getByLabel('Text:').fill(text);
  };

  await logIn('Bearbeiter', `/menu/${board}`);
  await write('Garten');
  await button('Speichern').click();
  await expect(page.locator('frontend-panel', { hasText: 'Garten' })).toBeVisible();

  // Read after the first save, because only then is the logged-in person the tile's last editor.
  // The second round below needs this name.
  const { firstName, lastName } = boards.panels.get(house.id)!.meta!.lastEditInformation.editor!;
  for (const [text, name] of [
    ['Hof', 'Karim Yilmaz'],
    ['Park', `${firstName} ${lastName}`],
  ]) {
    await write(text);
    // Must happen after the editor has opened and before it saves. In the second round the change
    // bears the editor's own name, and the question has to come all the same.
    boards.changePanel(house.id, { ...maker, name }, { name: 'Wiese' });
    await button('Speichern').click();
    const question = page.getByRole('dialog', { name: 'Änderungen überschreiben' });
    await expect(question).toContainText(name);
    await question.getByRole('button', { name: 'Ja' }).click();
    await expect(page.locator('frontend-panel', { hasText: text })).toBeVisible();
  }
});
