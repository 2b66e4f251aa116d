/*
 * Plays staff at work in the user management, in the browser and against a test backend: groups,
 * users, participants, templates and login cards. The small helpers go through the dialogs as a
 * person would, and the tests build on what each helper leaves selected or saved. Most findings
 * are read off the page; where the page cannot tell, the records in the backend's store are read
 * or changed directly. Several tests arrange the store before they log in, and two change data
 * while a form is open, to see how a later save copes.
 */
import { readFile } from 'node:fs/promises';
import type { Locator, Page } from '@playwright/test';
import { Boards, knownGrids } from '../backend/boards/boards';
import { LearningPaths } from '../backend/learning/learning-paths';
import type { Person } from '../backend/people/people';
import { expectAccessible } from './support/accessibility';
import { scanCards } from './support/login-cards';
import { loseAnswerOnce } from './support/network';
import { expect, test } from './support/test';

/**
 * Playwright takes a name given as a string for a part of the whole, whatever its case. So
 * 'verwalten' finds the dialog for users as well as the one for participants.
 */
const dialog = (page: Page, name: string) => page.getByRole('dialog', { name });
/**
 * The text may stand anywhere in the row, so the name has to be one that no other row contains:
 * clicks and most expectations fail when a locator matches two elements.
 */
const row = (page: Page, name: string) => page.getByRole('row').filter({ hasText: name });

async function chooseTemplate(page: Page, form: Locator): Promise<void> {
  // Only the combobox is sought inside the form. The option is looked up on the whole page, so it
  // is found wherever the list is put in the document.
  await form.getByRole('combobox', { name: /vorlage/i }).click();
  await page.getByRole('option', { name: 'Einfacher Anfang' }).click();
}

/**
 * The parent has to be in sight already, and its exact text only once on the page. Clicking it
 * comes first, because the tree must offer a single 'Menü' button for the next click. At the end
 * the new group has been clicked itself, and callers rely on that: a person added next lands in
 * it, as 'nora' does in 'Springer'.
 */
async function addGroup(page: Page, parent: string, name: string, isAnswerLost = false): Promise<void> {
  await page.getByText(parent, { exact: true }).click();
  await page.getByRole('tree').getByRole('button', { name: 'Menü' }).click();
  await page.getByRole('menuitem', { name: 'Neue Gruppe' }).click();
  const form = dialog(page, 'Gruppe verwalten');
  await form.getByLabel('Gruppenname').fill(name);
  // The first save is stopped short of its answer, so the page reports a failure and the form
  // stays open. The same form is then saved a second time below, as a user would do it. The
  // interception has to be in place before the click, or the request would be gone already.
  if (isAnswerLost) {
    await loseAnswerOnce(page, '**/admin/groups', 'POST');
    await form.getByRole('button', { name: 'Speichern' }).click();
    await expect(page.getByText('Die Gruppe konnte nicht gespeichert werden.')).toBeVisible();
  }
  await form.getByRole('button', { name: 'Speichern' }).click();
  await expect(form).toBeHidden();
  // Were there a second group of this name after the repeated save, the locator would match two
  // elements and Playwright would refuse to click.
  await page.getByText(name, { exact: true }).click(); // one only
}

/**
 * Serves users and participants alike; the button's label decides which form opens. The callback
 * runs when names and password are filled in but nothing is saved, so it can use what depends on
 * the names. For 'nora' the private board is called 'nora Neu', from the first and last name
 * entered here.
 */
async function addPerson(page: Page, button: string, username: string, fill?: (form: Locator) => Promise<void>) {
  await page.getByRole('button', { name: button }).click();
  const form = dialog(page, 'verwalten');
  const values = { Benutzername: username, Vorname: username, Nachname: 'Neu' };
  for (const [label, value] of Object.entries(values)) await form.getByLabel(label).fill(value);
  await form.getByLabel('Passwort', { exact: true }).fill('geheim-123');
  await fill?.(form);
  await form.getByRole('button', { name: 'Speichern' }).click();
  // Waiting for the row means that the person is stored and listed before the caller adds the next
  // one or reloads.
  await expect(row(page, username)).toBeVisible();
}

test('a coordinator makes groups, and in them a user who starts on a board of his own', async ({ page, logIn }) => {
  await logIn('Koordinator', '/user-management');
  await addGroup(page, 'Alle Benutzer', 'Nachtdienst');
  await addGroup(page, 'Nachtdienst', 'Springer', true);

  await page.getByRole('button', { name: 'Neuer Benutzer' }).click();
  const form = dialog(page, 'Benutzer verwalten');
  await expect(form.getByRole('textbox', { name: 'Startebene' })).toHaveValue('Dadez - Start');
  await expect(form.locator(':focus')).toBeVisible(); // it has come to a standstill
  // Saving the empty form has to name the missing field and move the focus there. The dialog is
  // checked for accessibility in this state, with its error showing, and then cancelled, so that
  // addPerson starts from a fresh form.
  await form.getByRole('button', { name: 'Speichern' }).click();
  await expect(form.getByText('Benutzername ist erforderlich.')).toBeVisible();
  await expect(form.getByLabel('Benutzername')).toBeFocused();
  await expectAccessible(page, '[role="dialog"]');
  await form.getByRole('button', { name: 'Abbrechen' }).click();

  await addPerson(page, 'Neuer Benutzer', 'nora', async (fields) => {
    await fields.getByRole('button', { name: 'Private Ebene erstellen' }).click();
    await expect(fields.getByRole('textbox', { name: 'Startebene' })).toHaveValue('nora Neu');
  });
  // After a reload the page has to fetch everything again, so the role, the group and the board
  // seen below are stored ones and not left over from the form.
  await page.reload();
  await expect(row(page, 'nora')).toContainText('Betrachter');
  await expect(row(page, 'nora')).toContainText('Springer');
  await expectAccessible(page);
  await row(page, 'nora').dblclick();
  await expect(dialog(page, 'Benutzer verwalten').getByRole('textbox', { name: 'Startebene' })).toHaveValue('nora Neu');
});

test('a teacher makes participants from a template, who log in with their printed cards', async ({ page, logIn, browser }) => {
  await logIn('Bildungsbegleiter', '/user-management');
  await addGroup(page, 'Alle Teilnehmer', 'Ausbildung');
  await addGroup(page, 'Ausbildung', 'Erstes Jahr');
  // Only ada gets the template while she is made. The two others start without it, which sets up
  // the mixed selection below.
  await addPerson(page, 'Neuer Teilnehmer', 'ada', (form) => chooseTemplate(page, form));
  for (const name of ['finn', 'cleo']) await addPerson(page, 'Neuer Teilnehmer', name);

  await page.getByRole('checkbox', { name: 'Alle auswählen' }).click();
  // The right click on one selected row opens a menu that acts on the whole selection, not on finn
  // alone.
  await row(page, 'finn').click({ button: 'right' });
  await page.getByRole('menuitem', { name: 'Vorlage zuweisen' }).click();
  const templates = dialog(page, 'Teilnehmerebenen Vorlage');
  await chooseTemplate(page, templates);
  await templates.getByRole('button', { name: 'Speichern' }).click();
  // One refusal must not stop the rest: ada already has her board from the template, while finn
  // and cleo get theirs now. That makes one row from before and two new ones, three in all.
  await expect(page.getByText('Teilnehmer ada konnte nicht aktualisiert werden.')).toBeVisible();
  await expect(page.getByRole('row').filter({ hasText: 'Einfacher Anfang' })).toHaveCount(3);

  await page.getByRole('checkbox', { name: 'Alle auswählen' }).click();
  await row(page, 'finn').click({ button: 'right' });
  await page.getByRole('menuitem', { name: 'Teilnehmerkarte erstellen' }).click();
  const cards = dialog(page, 'Teilnehmerkarten erstellen');
  await cards.getByText('Zufälliges Passwort').click(); // the others get one, too
  // Three people are selected and the dialog takes them one by one, so two steps lead from the
  // first to the last.
  for (let others = 0; others < 2; others++) await cards.getByRole('button', { name: 'Weiter' }).click();
  // The wait has to begin before the click, since a download that starts earlier would go
  // unnoticed. It is awaited only afterwards; awaiting it here would block the click that causes
  // it.
  const download = page.waitForEvent('download');
  await cards.getByRole('button', { name: 'Erstellen' }).click();
  expect((await download).suggestedFilename()).toBe('Teilnehmerkarten.pdf');
  const links = await scanCards(await readFile(await (await download).path()));
  expect(links).toHaveLength(3);

  // A new browser context shares no cookies or storage with the teacher's page. So the user menu
  // can appear only because of what the link on the card brings along.
  const terminal = await (await browser.newContext()).newPage();
  await terminal.goto(links[1]!);
  await expect(terminal.getByRole('button', { name: /^Benutzermenü/ })).toBeVisible();
  await expect(terminal.getByText('Essen').first()).toBeVisible();
  await terminal.context().close();

  await page.reload();
  await page.getByRole('textbox', { name: 'Suche...' }).fill('fin');
  await expect(row(page, 'finn')).toContainText('Erstes Jahr');
  await expect(row(page, 'finn')).toContainText('Einfacher Anfang');
});

test('who gets a board of his own finds his learning path there', async ({ page, backend, logIn, logInElsewhere }) => {
  const people = backend.store.records<Person>('people');
  const tom = people.where('firstName', 'Tom')[0]!;
  people.change(tom.id, { rootGridId: 0 }); // he starts where everybody does
  const { allocations } = new LearningPaths(backend.store);
  // The path is allocated on the home board in row 5, while the template's board is cut down to 2
  // rows. The old spot therefore does not exist on the board Tom gets, and the path still has to
  // turn up there.
  allocations.change(1, { gridId: knownGrids.home, row: 5, column: 0 });
  const { grids } = new Boards(backend.store);
  grids.change(backend.store.records<{ id: number; gridId: number }>('student templates').get(1)!.gridId, { rows: 2 }); // full
  await logIn('Bildungsbegleiter', '/user-management');
  await row(page, 'tom-krause').click({ button: 'right' });
  await page.getByRole('menuitem', { name: 'Vorlage zuweisen' }).click();
  const templates = dialog(page, 'Teilnehmerebenen Vorlage');
  await chooseTemplate(page, templates);
  await templates.getByRole('button', { name: 'Speichern' }).click();
  await expect(row(page, 'tom-krause')).toContainText('Einfacher Anfang');
  // Tom logs in only after the template has been assigned, so that he starts on the new board.
  const device = await logInElsewhere('Tom Krause');
  await device.locator('learningpath-learning-path-allocation-panel').getByRole('button', { name: 'Frühstück machen' }).click();
  await expect(device.locator('learningpath-board').getByRole('button', { name: /^Tisch decken/ })).toBeVisible();
});

test('a point in a user name keeps nobody else from getting a login card', async ({ page, backend, logIn }) => {
  const people = backend.store.records<Person>('people');
  people.change(people.where('firstName', 'Tom')[0]!.id, { username: 'tom.krause' });
  await logIn('Bildungsbegleiter', '/user-management');
  await row(page, 'tom.krause').dblclick();
  const form = dialog(page, 'Teilnehmer verwalten');
  const hint = form.getByText('Mit einem Punkt im Namen gibt es keine Teilnehmerkarte.');
  await expect(hint).toBeVisible();
  // The hint follows the name being typed, not the stored one. Cancelling keeps the point in the
  // stored name, which the rest of the test needs.
  await form.getByLabel('Benutzername').fill('tom-krause');
  await expect(hint).toBeHidden();
  await form.getByRole('button', { name: 'Abbrechen' }).click();
  await expect(form).toBeHidden();

  // With nothing checked, the right click means Tom alone; with rows checked, it means all of
  // them. The same steps thus serve both cases below.
  const createCards = async () => {
    await row(page, 'tom.krause').click({ button: 'right' });
    await page.getByRole('menuitem', { name: 'Teilnehmerkarte erstellen' }).click();
  };
  await createCards();
  await expect(page.getByText('Der Benutzername enthält einen Punkt.')).toBeVisible();
  for (const name of ['tom.krause', 'mia-wolf']) await row(page, name).getByRole('checkbox').check();
  await createCards();
  // The role 'dialog' does not include 'alertdialog' in Playwright, so both are allowed for.
  const question = page.getByRole('alertdialog').or(page.getByRole('dialog'));
  await expect(question).toContainText('enthalten einen Punkt: tom.krause.');
  await question.getByRole('button', { name: 'Karten für die anderen' }).click();
  const cards = dialog(page, 'Teilnehmerkarte erstellen');
  await cards.getByText('Zufälliges Passwort').click();
  const download = page.waitForEvent('download');
  await cards.getByRole('button', { name: 'Erstellen' }).click();
  // A single card is named after its user, whereas several come as 'Teilnehmerkarten.pdf'.
  expect((await download).suggestedFilename()).toBe('mia-wolf.pdf');
});

test('whatever goes wrong while a user is stored, saving again completes him', async ({ page, logIn, backend }) => {
  await logIn('Koordinator', '/user-management');
  await page.getByRole('tree').getByText('Küchenteam', { exact: true }).click();
  await page.getByRole('button', { name: 'Neuer Benutzer' }).click();
  const form = dialog(page, 'Benutzer verwalten');
  await expect(form.getByText('Küchenteam')).toBeVisible();
  const values = { Benutzername: 'lena-vogt', Vorname: 'Lena', Nachname: 'Vogt' };
  for (const [label, value] of Object.entries(values)) await form.getByLabel(label).fill(value);
  await form.getByLabel('Passwort', { exact: true }).fill('geheim-123');
  const save = form.getByRole('button', { name: 'Speichern' });

  // All four saves come from one form that is never reopened. Each failure must therefore leave
  // the entries in place, and only what was wrong is changed before the next try.
  await save.click();
  await expect(page.getByText('Der Benutzername existiert bereits.')).toBeVisible();
  await form.getByLabel('Benutzername').fill('lena-neu');

  // The form was opened with this group and still holds it. The refused save has to take the group
  // out of the form, so that the next one is not refused for the same reason.
  backend.store.records('groups').remove('group-cooks'); // by a colleague
  await save.click();
  await expect(page.getByText('eine ihrer Gruppen gibt es nicht mehr')).toBeVisible();
  await expect(form.getByText('Küchenteam')).toBeHidden();

  // Only the writing request is cut off; reading the same address still works. The user himself is
  // stored by then, which is why the form no longer asks for a password.
  await page.route('**/accessibility-config', (route) => (route.request().method() === 'PUT' ? route.abort() : route.continue()));
  await save.click();
  await expect(page.getByText('Bedienungshilfen konnten nicht gespeichert werden')).toBeVisible();
  await expect(form.getByLabel('Passwort', { exact: true })).toBeHidden(); // he is there already
  await page.unroute('**/accessibility-config');
  await save.click();
  await expect(page.getByText('Benutzer wurde erfolgreich gespeichert.')).toBeVisible();
  // One Lena was there before, the one whose user name blocked the first save. The new one makes
  // two; a third would mean that the last save had created her again.
  expect(backend.store.records<Person>('people').where('firstName', 'Lena')).toHaveLength(2);
});

test('two people change the same participant, and neither undoes the other', async ({ page, backend, logIn, logInElsewhere }) => {
  const people = backend.store.records<Person>('people');
  // Looks the record up anew at each call, so that later expectations see what has been stored in
  // the meantime.
  const stored = () => people.where('firstName', 'Tom')[0]!;
  people.change(stored().id, { rootGridId: 0 }); // no board of his own
  const colleague = await logInElsewhere('Bildungsbegleiter', '/user-management');
  await logIn('Koordinator', '/user-management');
  await page.getByRole('tab', { name: 'Teilnehmer', exact: true }).click();
  // The form is opened before the colleague assigns the board, so it holds Tom as he was without
  // one.
  await row(page, 'tom-krause').dblclick();
  const form = dialog(page, 'Teilnehmer verwalten');
  await expect(form.getByLabel('Vorname')).toHaveValue('Tom');

  await row(colleague, 'tom-krause').click({ button: 'right' });
  await colleague.getByRole('menuitem', { name: 'Vorlage zuweisen' }).click();
  const templates = dialog(colleague, 'Teilnehmerebenen Vorlage');
  await chooseTemplate(colleague, templates);
  await templates.getByRole('button', { name: 'Speichern' }).click();
  await expect(row(colleague, 'tom-krause')).toContainText('Einfacher Anfang');
  const board = stored().rootGridId;

  // The coordinator touches only the address, the colleague changed only the board. These do not
  // collide, so the save goes through without a question and must not put the old rootGridId back.
  await form.getByLabel('E-Mail').fill('tom@example.org');
  await form.getByRole('button', { name: 'Speichern' }).click();
  await expect(form).toBeHidden();
  expect(stored()).toMatchObject({ eMail: 'tom@example.org', rootGridId: board });

  // The colleague's list still shows him without an address.
  await row(colleague, 'tom-krause').dblclick();
  await dialog(colleague, 'verwalten').getByLabel('E-Mail').fill('tom.krause@example.org');
  await dialog(colleague, 'verwalten').getByRole('button', { name: 'Speichern' }).click();
  // This time both have changed the same field, so the save stops and asks.
  await expect(colleague.getByText('Jemand anderes hat hier inzwischen etwas geändert.')).toBeVisible();
  // The form behind has a button of the same name. The last one belongs to the question, and
  // cancelling it leads back to the form with the typed address still in it, while the store keeps
  // the other one.
  await colleague.getByRole('button', { name: 'Abbrechen' }).last().click();
  await expect(dialog(colleague, 'verwalten').getByLabel('E-Mail')).toHaveValue('tom.krause@example.org');
  expect(stored().eMail).toBe('tom@example.org');
});
