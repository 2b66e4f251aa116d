/*
 * Checks that rights decide what each person sees and may change on boards. Rules come about in
 * two ways: a coordinator sets them on the screen, or rule() writes them straight into the store.
 * Then the person concerned logs in, and the test looks for tiles, buttons and menu entries, or at
 * the records that were saved. Where something must be absent, the test first waits for something
 * that has to be present, since an empty page would also lack it.
 */
import type { Page } from '@playwright/test';
import type { PolicyRuleRecord } from '../app/model/mappers/records/policy-rule.record';
import { Approval, Inheritance } from '../app/model/options/policy-enums';
import type { PolicyActionValue } from '../app/model/users/policy-tables';
import { Boards, knownGrids, type StoredPanel } from '../backend/boards/boards';
import type { Backend } from '../backend/server';
import { logIn as ask } from '../backend/testing/person';
import { personId } from '../backend/world/people';
import { tileAt } from '../backend/world/tiles';
import { expectAccessible } from './support/accessibility';
import { makeBoard } from './support/boards';
import { expect, test } from './support/test';

/**
 * Compares the whole label, so a tile whose name only contains this one is not taken for it.
 */
const tile = (page: Page, name: string) => page.locator(`frontend-panel[aria-label="${name}"]`);

/** For one person, of the example people by number, and all that lies behind the panel. */
function rule({ store }: Backend, approval: Approval, actions: PolicyActionValue[], person: number, panelId: number): void {
  const rules = store.records<PolicyRuleRecord>('policy rules');
  const subject = { userId: personId(person), groupId: null };
  // The rule is for a single person, so the group stays null. It reaches from the panel to
  // everything behind it, which lets the tests close or open a whole board by the tile that leads
  // to it.
  rules.put({ id: rules.nextId(), subject, approval, inheritance: Inheritance.SelfAndChildren, actions, target: { panelId } });
}

async function openMenuOf(page: Page, tile: string): Promise<void> {
  await page.getByText(tile, { exact: true }).click({ button: 'right' });
  // The entry for copying shows that the menu is open, so what follows may ask about the other
  // entries, also about disabled ones.
  await expect(page.getByRole('menuitem', { name: 'Taste kopieren' })).toBeVisible();
}

async function rename(page: Page, tile: string, newName: string): Promise<void> {
  await openMenuOf(page, tile);
  await page.getByRole('menuitem', { name: 'Taste bearbeiten' }).click();
  await page.getByRole('navigation', { name: 'Pfad' }).getByRole('button', { name: tile }).click();
  const name = page.getByRole('dialog', { name: 'Tastenname bearbeiten' });
  // The automatic name has to be switched off before a name of one's own is typed. The stored
  // panel keeps this choice as isAutomaticName.
  await name.getByRole('checkbox', { name: 'Automatischer Name' }).uncheck();
  await name.getByRole('textbox').fill(newName);
  await name.getByRole('button', { name: 'Übernehmen' }).click();
  await page.getByRole('button', { name: 'Speichern' }).click();
  // Coming back to the board marks the end of saving, and the callers read the store only after
  // that.
  await page.waitForURL(/menu/);
}

test('a coordinator gives a group the right to change a tile, and one of its members does', async ({
  page,
  backend,
  logIn,
  logInElsewhere,
}) => {
  // The cook has a session apart from the coordinator's, so both are logged in at the same time.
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
  // Only the switch of the group was pressed, yet the right now shows for its member, who had none
  // before.
  await expect(memberRight).toBeChecked();
  await expectAccessible(page, 'frontend-policy-management');
  await page.getByRole('button', { name: 'Speichern' }).click();
  await page.waitForURL(/menu/);

  // The cook's page was loaded before the change and has to fetch the new rights.
  await cook.reload();
  await rename(cook, 'Familie', 'Meine Leute');
  expect(backend.store.records<StoredPanel>('panels').where('name', 'Meine Leute')).toHaveLength(1);
});

test('a right that comes from a rule on all ways to edit can be reset alone', async ({ page, backend, logIn }) => {
  const freetime = tileAt(new Boards(backend.store), 'Freizeit').id;
  const rules = backend.store.records<PolicyRuleRecord>('policy rules');
  // Looks the rule up afresh on every call, because saving on the screen may have changed it in
  // the meantime.
  const ruleOfNadja = () => rules.all().find((rule) => rule.target.panelId === freetime)!;
  await logIn('Koordinator');
  // Whatever is changed and saved here has the rule name each way, too.
  for (const actions of [
    ['Update', 'Delete'],
    ['Update', 'Delete', 'UpdateSettings', 'UpdatePageContent', 'UpdatePanelContent'],
  ] satisfies PolicyRuleRecord['actions'][]) {
    // Puts the rule back to the actions of this round, since the round before has taken one of
    // them away.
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
    // Resetting the page contents breaks the general "Update" up: the settings and the panel
    // contents stay as separate actions, and "Delete" is untouched. Both rounds end with the same
    // three. The copy keeps the sorting away from the stored list.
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
  // The text the tile speaks lies deep in its first content. If any part of the way is absent this
  // becomes undefined, and the comparison below fails.
  const spoken = panelContentDescriptors[0]?.layoutContent.cells[0]?.content.audioContents[0]?.transcriptionData?.text;
  // A name given by hand has to change both what the tile shows and what it says.
  expect([name, settings.isAutomaticName, spoken]).toEqual(['Limonade', false, 'Limonade']);
});

test('who may make tiles but not their settings gets no guide for them, and leaves no empty one', async ({ page, backend, logIn }) => {
  const kitchen = makeBoard(backend.store, { tiles: [['Herd', '']] });
  makeBoard(backend.store, { id: knownGrids.home, tiles: [['Küche', '']], leadsTo: { Küche: kitchen } });
  const { panels } = new Boards(backend.store);
  const [way] = panels.where('parentGridId', knownGrids.home);
  // The rule sits on the tile that leads to the kitchen and so holds for the tiles there. It lists
  // creating and both kinds of content, but not the settings.
  rule(backend, Approval.Allow, ['Create', 'UpdatePanelContent', 'UpdatePageContent'], 6, way!.id);
  const guide = page.getByRole('button', { name: 'Taste mit Schritt für Schritt Anleitung erstellen' });
  // An editor sees the button on this very board, so its absence for the cook further down comes
  // from the rights.
  await logIn('Bearbeiter', `/menu/${kitchen}`);
  await expect(guide).toBeVisible();

  await logIn('Emil Kraft', `/menu/${kitchen}`);
  await page.getByRole('button', { name: 'Taste Erstellen' }).click();
  await page.waitForURL(/panel/);
  await page.getByRole('button', { name: 'Abbrechen' }).click();
  // Waiting for this button shows that the board is drawn again, and only then does it mean
  // something that the guide is absent.
  await expect(page.getByRole('button', { name: 'Taste Erstellen' })).toBeVisible();
  await expect(guide).toHaveCount(0);
  // The unfinished tile may disappear from the store a little after the screen has changed, hence
  // the polling. Only the tile made at the start remains.
  await expect.poll(() => panels.where('parentGridId', kitchen)).toHaveLength(1);
});

test('a closed tile takes the way to other days from nobody', async ({ page, backend, logIn }) => {
  const gridId = makeBoard(backend.store, { tiles: [['Suppe', 'Überraschung', 'Brot']] });
  const boards = new Boards(backend.store);
  const [soup, surprise] = boards.panels.where('parentGridId', gridId);
  // Borrows the page of some other panel, as a tile needs real content to have anything to show.
  const [{ pages }] = boards.pages.all().filter((each) => each.pages.length);
  // The Swedish format writes year, month and day with hyphens. The day lies two days ahead, so
  // there is something to see later but not yet.
  const displayTime = `AFTER:${new Date(Date.now() + 2 * 24 * 60 * 60 * 1000).toLocaleDateString('sv-SE')}`;
  for (const { id, settings } of [soup!, surprise!]) {
    boards.panels.change(id, { hasPageContent: true, settings: { ...settings, inheritPageContent: true } });
    // The pages are stored under the id of their panel, which is how the two belong together.
    boards.pages.put({ id, pages: [{ ...pages[0], displayTime }] });
  }
  // Closes one of the two tiles that have something for a later day. The other is still open and
  // has to be enough for the way to the next day.
  rule(backend, Approval.Deny, ['Read'], 4, surprise!.id);
  await logIn('Oskar Lindner', `/menu/${gridId}`);
  await expect(page.getByRole('button', { name: 'Nächster Tag' })).toBeVisible();
  await expect(tile(page, 'Überraschung')).toHaveCount(0);
});

test('pieces of a closed board stay closed on others, also where a service gives them away', async ({ page, backend, logIn }) => {
  const party = makeBoard(backend.store, { tiles: [['Torte']] });
  const today = makeBoard(backend.store, { tiles: [['Frühstück', '']] });
  makeBoard(backend.store, { id: knownGrids.home, tiles: [['Feier', 'Heute']], leadsTo: { Feier: party, Heute: today } });
  const { panels, viewEntries } = new Boards(backend.store);
  const area = { sourceRowStart: 0, sourceRowEnd: 0, sourceColumnStart: 0, sourceColumnEnd: 0, targetRow: 0, targetColumn: 1 };
  // Shows the piece in the first row and column of the closed board in the second column of the
  // other one, with no limit in time.
  viewEntries.put({ id: 1, sourceGridId: party, targetGridId: today, ...area, displayTime: null });
  // The first tile of the home board leads to the closed board, so the ban on reading it covers
  // that board too.
  rule(backend, Approval.Deny, ['Read'], 4, panels.where('parentGridId', knownGrids.home)[0]!.id);
  // Fetches the closed board as somebody who may read it. The route below hands that answer to the
  // browser of the person who may not, so the page itself has to hold the tile back.
  const { body: json } = await (await ask(backend, 'Anna Berg')).ask('GET', `core/grids/${party}`);
  await page.route(`**/grids/${party}`, (route) => route.fulfill({ json }));
  // Waiting begins before the login, which sets off the request. The absence of the tile is
  // checked only after the board has been delivered and its neighbour is drawn.
  const isGiven = page.waitForResponse(`**/grids/${party}`);
  await logIn('Oskar Lindner', `/menu/${today}`);
  await isGiven;
  await expect(tile(page, 'Frühstück')).toBeVisible();
  await expect(tile(page, 'Torte')).toHaveCount(0);
});
