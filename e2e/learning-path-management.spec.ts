/*
 * These browser tests drive the page where staff manage learning paths: giving a path to
 * participants, sorting and deleting paths, and saying who looks after whom. Each test logs in,
 * works through menus and dialogs, and then compares what the page says with what the backend's
 * store holds. Records are prepared straight in that store, and a store change in the middle of a
 * test plays the part of another person, so its place between two steps matters. Some requests are
 * made to fail or lose their answer, to see that a second try ends in the right state.
 */
import type { Page } from '@playwright/test';
import { knownGrids } from '../backend/boards/boards';
import { LearningPaths } from '../backend/learning/learning-paths';
import type { Person } from '../backend/people/people';
import type { Backend } from '../backend/server';
import { expectAccessible } from './support/accessibility';
import { makeBoard } from './support/boards';
import { hold, turnPage } from './support/hands';
import { breakOnce, loseAnswerOnce } from './support/network';
import { expect, test } from './support/test';

const overview = '/learning-path-management';
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
const entry = (page: Page, name: string) => page.getByRole('menuitem', { name, exact: true });
/**
 * The name goes into a pattern, so a part of the row's text is enough: "Miriam" finds her row
 * before and after her last name changes.
 */
const row = (page: Page, name: string) => page.getByRole('row', { name: new RegExp(name) });

/** Gives a participant a board of his own with a free place. */
function giveBoard({ store }: Backend, firstName: string): string {
  const people = store.records<Person>('people');
  const { id } = people.where('firstName', firstName)[0]!;
  people.change(id, {
    rootGridId: makeBoard(store, {
      tiles: [
        ['Musik', ''],
        ['Sport', 'Hilfe'],
      ],
    }),
  });
  return id;
}

test.describe('by touch', () => {
  test.use({ hasTouch: true });

  test('a teacher gives a path to two participants, and sees how one of them gets on', async ({ page, backend, logIn, logInElsewhere }) => {
    const jonas = giveBoard(backend, 'Jonas');
    const aylin = giveBoard(backend, 'Aylin');
    await logIn('Bildungsbegleiter', overview);
    await hold(page, row(page, 'Frühstück machen'));
    await entry(page, 'Zuweisen').tap();

    let isAnswerLost = false;
    // Aylin's first request is fetched, so the server answers it, and then aborted, so the page
    // sees a failure. The flag is set before the first await; her second request, and those for
    // Jonas, go through untouched.
    await page.route('**/learning-path-allocation', async (route) => {
      const isForAylin = route.request().postDataJSON().studentGuid === aylin;
      if (isAnswerLost || !isForAylin) return route.continue();
      isAnswerLost = true;
      await route.fetch();
      await route.abort();
    });
    const choice = page.getByRole('dialog', { name: 'Auswahl Teilnehmer' });
    // Each search replaces the one before, so Jonas has to stay chosen while the list is filtered
    // for Aylin.
    for (const name of ['Jonas Frey', 'Aylin Demir']) {
      await choice.getByPlaceholder('Suche').fill(name);
      await choice.getByRole('treeitem', { name }).last().tap();
    }
    await choice.getByRole('button', { name: 'Zuweisen' }).tap();
    for (const name of ['Jonas Frey', 'Aylin Demir']) {
      const board = page.getByRole('dialog', { name: `Teilnehmer: ${name}` });
      await board.locator('.free').getByRole('button').tap();
      await board.getByRole('button', { name: 'Auswählen' }).last().tap();
    }

    const question = page.getByRole('alertdialog').or(page.getByRole('dialog')).filter({ hasText: 'Nicht alle haben den Lernpfad' });
    await expect(question).toContainText('Bekommen hat ihn: Jonas Frey.');
    await expect(question).toContainText('Nicht bekommen hat ihn: Aylin Demir.');
    await question.getByRole('button', { name: 'Erneut versuchen' }).tap();
    await expect(page.getByText('Lernpfad wurde 2 Teilnehmern zugewiesen')).toBeVisible();
    // Read from the store, not from the page: one allocation for each makes two. Had the second
    // try added another for Aylin, there would be three.
    const given = new LearningPaths(backend.store).allocations.all().map(({ studentGuid }) => studentGuid);
    expect(given.filter((id) => id === jonas || id === aylin)).toHaveLength(2);

    const device = await logInElsewhere('Jonas Frey');
    await device.locator('learningpath-learning-path-allocation-panel').getByRole('button', { name: 'Frühstück machen' }).click();
    await device
      .locator('learningpath-board')
      .getByRole('button', { name: /^Tisch decken/ })
      .click();
    await expect(device.getByText('Messer und Gabel liegen neben dem Teller.')).toBeVisible();
    await turnPage(device);
    await expect(device.getByText('Die Tasse steht über dem Teller.')).toBeVisible();
    await device.getByRole('button', { name: 'Zurück' }).click();
    // The path starts with two locked units; one overlay left means that reading both pages has
    // opened the next unit.
    await expect(device.locator('learningpath-learning-unit-condition-overlay')).toHaveCount(1);

    await hold(page, row(page, 'Frühstück machen'));
    await entry(page, 'Fortschritt überwachen').tap();
    const monitoring = page.getByRole('dialog', { name: 'Frühstück machen' });
    await expect(monitoring.getByRole('row', { name: /Jonas Frey/ })).toContainText('Tee kochen');
  });
});

test('on a full common board a path lies where another participant has his, or the board grows', async ({ page, backend, logIn }) => {
  const people = backend.store.records<Person>('people');
  // Root grid 0 leaves both without a board of their own, so the common one is where their path
  // goes.
  for (const firstName of ['Jonas', 'Aylin']) people.change(people.where('firstName', firstName)[0]!.id, { rootGridId: 0 });
  const { allocations } = new LearningPaths(backend.store);
  makeBoard(backend.store, { id: knownGrids.home, tiles: [['Musik', 'Sport', '']] });
  const jonas = people.where('firstName', 'Jonas')[0]!;
  const place = { gridId: knownGrids.home, row: 0, column: 2 };
  // What follows the spread wins: the free place, id 2 and Jonas. With the spread last, allocation
  // 1 would keep its own id, place and owner.
  allocations.put({ ...allocations.get(1)!, ...place, id: 2, studentGuid: jonas.id });
  await logIn('Bildungsbegleiter', overview);
  // Opens the choice of a place for one participant and hands back its dialog, so that each caller
  // decides whether to take a free place or to add a row first.
  const choosePlaceFor = async (name: string) => {
    await row(page, 'Frühstück machen').click({ button: 'right' });
    await entry(page, 'Zuweisen').click();
    const choice = page.getByRole('dialog', { name: 'Auswahl Teilnehmer' });
    await choice.getByPlaceholder('Suche').fill(name);
    await choice.getByRole('treeitem', { name }).last().click();
    await choice.getByRole('button', { name: 'Zuweisen' }).click();
    return page.getByRole('dialog', { name: `Teilnehmer: ${name}` });
  };
  const board = await choosePlaceFor('Aylin Demir');
  await board.locator('.free').getByRole('button').click();
  await board.getByRole('button', { name: 'Auswählen' }).last().click();
  await expect(page.getByText('Lernpfad wurde dem Teilnehmer zugewiesen')).toBeVisible();
  // Both entries hold row 0, column 2. The array match also checks the length, so exactly two lie
  // on this board: the one prepared for Jonas and the new one for Aylin.
  expect(allocations.all().filter((each) => each.gridId === place.gridId)).toMatchObject([place, place]);

  // He has one there already.
  const full = await choosePlaceFor('Jonas Frey');
  await full.getByRole('button', { name: 'Zeile hinzufügen' }).click();
  await expect(full.getByText('Für alle werden die Tasten kleiner.')).toBeVisible();
  await full.locator('.free').getByRole('button').first().click();
  await full.getByRole('button', { name: 'Auswählen' }).last().click();
  // Nothing visible is awaited after the last click, so the store is polled until the new
  // allocation arrives. Row 1 is the added row, below row 0.
  await expect.poll(() => allocations.all().filter((each) => each.gridId === place.gridId && each.row === 1)).toHaveLength(1);
});

test('categories sort the paths, and a deleted path comes back with its tiles', async ({ page, backend, logIn }) => {
  const { allocations, paths } = new LearningPaths(backend.store);
  await logIn('Koordinator', overview);
  const category = (name: string) => page.getByRole('tree').getByText(name, { exact: true });
  await category('Küche').click({ button: 'right' });
  await entry(page, 'Neue Kategorie').click();
  const dialog = page.getByRole('dialog', { name: 'Kategorie erstellen' });
  await dialog.getByRole('button', { name: 'Speichern' }).click();
  await expect(dialog.getByText('Kategoriename ist erforderlich.')).toBeVisible();
  await page.keyboard.type('Backen');
  await expect(dialog.getByText('Kategoriename ist erforderlich.')).toBeHidden(); // as whoever types it sees
  await loseAnswerOnce(page, '**/learning-path-category', 'POST');
  await page.keyboard.press('Enter');
  await expect(page.getByText('Die Kategorie konnte nicht gespeichert werden.')).toBeVisible();
  await dialog.getByRole('button', { name: 'Speichern' }).click(); // makes no second one
  // A locator that matches two elements makes this check fail, so it also proves that the repeated
  // save left one "Backen" in the tree.
  await expect(category('Backen')).toBeVisible();
  await expect(row(page, 'Frühstück machen')).toBeVisible();
  await category('Backen').click();
  await expect(page.getByText('Keine Lernpfade.')).toBeVisible();
  await expectAccessible(page);

  await category('Küche').click({ button: 'right' });
  await entry(page, 'Löschen').click();
  // "Backen" was made under "Küche", so confirming is answered with a refusal, and the category
  // must outlive it.
  await button(page, 'Ja').click();
  await expect(page.getByText('Diese Kategorie hat Unterkategorien.')).toBeVisible();
  await button(page, 'Nein').click();
  await expect(category('Küche')).toBeVisible();
  // Back to the whole list, since the chosen category decides which paths are shown and "Backen"
  // has none.
  await category('Alle Lernpfade').click();

  await row(page, 'Frühstück machen').click({ button: 'right' });
  await entry(page, 'Löschen').click();
  await expect(page.getByText('Keine Lernpfade.')).toBeVisible();
  const [first, ...others] = paths.get(1)!.units;
  // While the path is deleted, its first unit is pointed at learning path "99", which this test
  // never creates. Restoring still succeeds, but has to name "Einkaufen" as the place where
  // participants get stuck.
  paths.change(1, { units: [{ ...first!, referenceType: 'learningpath', referenceId: '99', name: 'Einkaufen' }, ...others] });
  await page.getByText('Gelöschte anzeigen', { exact: true }).click();
  await row(page, 'Frühstück machen').click({ button: 'right' });
  await entry(page, 'Wiederherstellen').click();
  await expect(page.getByText('Der Lernpfad wurde erfolgreich wiederhergestellt')).toBeVisible();
  await expect(page.getByText('Teilnehmer kommen hier nicht weiter: „Einkaufen“.')).toBeVisible();
  // The allocation is there after the restore without being given anew.
  expect(allocations.all()).toHaveLength(1);
  await row(page, 'Frühstück machen').click({ button: 'right' });
  await expect(entry(page, 'Zuweisen')).toBeVisible();
});

test('a teacher says who looks after whom, and changes nothing else', async ({ page, backend, logIn }) => {
  // A function, so that each use reads the record anew; the checks at the end need what the save
  // has written.
  const miriam = () => backend.store.records<Person>('people').where('firstName', 'Miriam')[0]!;
  await logIn('Bildungsbegleiter', overview);
  await page.getByRole('tab', { name: 'Bildungsbegeleiterverwaltung' }).click();
  await row(page, 'Miriam').click({ button: 'right' });
  await entry(page, 'Bearbeiten').click();
  const dialog = page.getByRole('dialog', { name: 'Bildungsbegleiter verwalten – Miriam Sommer' });
  const toggle = (name: string) => dialog.getByRole('button', { name: `${name} zugewiesen` });
  await expect(toggle('Mia Wolf')).toHaveAttribute('aria-pressed', 'true');
  await expectAccessible(page);
  // Choosing "Werkstatt" selects Frieda Lang along with it. Taking off Mia Wolf afterwards must
  // not undo "Küche".
  await toggle('Werkstatt').click();
  await expect(toggle('Frieda Lang')).toHaveAttribute('aria-pressed', 'true');
  await toggle('Mia Wolf').click();
  await expect(toggle('Küche')).toHaveAttribute('aria-pressed', 'true');

  // Meanwhile somebody else has changed her name.
  backend.store.records<Person>('people').change(miriam().id, { lastName: 'Winter' });
  // The dialog was opened before the name changed and stays open through the failed save, so the
  // second save sends the same choices without choosing again.
  await breakOnce(page, '**/admin/users/*');
  await dialog.getByRole('button', { name: 'Speichern' }).click();
  await expect(page.getByText('Speichern fehlgeschlagen')).toBeVisible();
  await dialog.getByRole('button', { name: 'Speichern' }).click();
  await expect(page.getByText('Bildungsbegleiter erfolgreich gespeichert')).toBeVisible();
  await expect(row(page, 'Miriam')).toContainText(/Winter.*3.*4/);
  // The save may touch the assignments alone: the new last name, the mail address and
  // "group-garden", which no step here has touched, have to survive it.
  expect(miriam()).toMatchObject({
    lastName: 'Winter',
    eMail: 'miriam-sommer@example.org',
    assignedGroupIds: expect.arrayContaining(['group-garden']),
  });
  expect(miriam().assignedStudentIds).toHaveLength(4);
});
