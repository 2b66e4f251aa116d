/*
 * Plays the import of marketplace panels by touch and compares what the page says with what the
 * backend store holds. Both tests seed a home board, log in as an editor and walk the same path:
 * ask for an offer, confirm, choose a free place. The first goes on until a participant opens the
 * panel; the second breaks the path at four points, from a cancelled choice of place to damaged
 * panel data. Page and test work on the same store, so a record put there directly acts like
 * somebody else's change.
 */
import type { Page } from '@playwright/test';
import { Boards, knownGrids } from '../backend/boards/boards';
import type { OfferedPanel } from '../backend/world/marketplace';
import { expectAccessible } from './support/accessibility';
import { makeBoard } from './support/boards';
import { breakOnce } from './support/network';
import { expect, test } from './support/test';

// `tap()` throws in a browser context without touch.
test.use({ hasTouch: true });

const offer = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
const positions = (page: Page) => page.getByRole('dialog', { name: 'Position auswählen' });

/** Until the service makes the panel. */
async function askFor(page: Page, name: string) {
  await offer(page, name).tap();
  const insert = page.getByRole('dialog', { name, exact: true }).getByRole('button', { name: 'Taste einfügen' });
  await insert.waitFor();
  await page.waitForTimeout(450); // a touch at once, on the same place, was meant for the screen before
  await insert.tap();
  await expect(page.getByText(`Möchten Sie die Taste "${name}" wirklich einfügen?`)).toBeVisible();
  await page.getByRole('button', { name: 'Ja', exact: true }).tap();
}

/**
 * `place` counts from 0 among the free places alone. The first tap marks a place, the second
 * confirms it in the footer; both buttons have the same name, hence the two scopes.
 */
async function choosePlace(page: Page, place: number) {
  await positions(page).locator('.free').nth(place).getByRole('button', { name: 'Auswählen' }).tap();
  await positions(page).locator('.dialog-footer').getByRole('button', { name: 'Auswählen' }).tap();
}

test('a panel from the marketplace stands on a board, and somebody plays it', async ({ page, backend, logIn, logInElsewhere }) => {
  makeBoard(backend.store, { id: knownGrids.home, tiles: [['Haus', '', '']] });
  const { panels } = new Boards(backend.store);
  await logIn('Bearbeiter', '/panel-marketplace');

  await expect(offer(page, 'Obstsalat')).toBeVisible();
  await expectAccessible(page);
  await page.getByPlaceholder('Suche').fill('waschen');
  await page.getByRole('button', { name: 'Suchen' }).tap();
  await expect(offer(page, 'Obstsalat')).toBeHidden();
  await askFor(page, 'Hände waschen');

  // Meanwhile somebody else takes the place.
  await expect(positions(page)).toBeVisible();
  const [house] = panels.where('parentGridId', knownGrids.home);
  // The spread keeps the parent grid, so the copy lands on the same board; the new id keeps it
  // from replacing the original tile.
  panels.put({ ...house!, id: panels.nextId(), name: 'Garten', column: 1 });
  await choosePlace(page, 0);
  await expect(positions(page).getByText('Dort liegt inzwischen etwas anderes.')).toBeVisible();
  // Index 0 again, but now it must mean the next place: the taken one no longer counts as free.
  await choosePlace(page, 0);
  await expect(page.getByText('Taste "Hände waschen" wurde erfolgreich importiert')).toBeVisible();

  const participant = await logInElsewhere('Teilnehmer', `/menu/${knownGrids.home}`);
  await participant.getByRole('button', { name: 'Hände waschen' }).click();
  await expect(participant.getByText('Mach das Wasser an.')).toBeVisible();
});

test('nothing is left of a panel that nobody wants any more, or that fails half way', async ({ page, backend, logIn }) => {
  makeBoard(backend.store, { id: knownGrids.home, tiles: [['Haus', '', '']] });
  const { panels } = new Boards(backend.store);
  // Reads the store anew at each call, so that `expect.poll` sees a panel disappear after the
  // dialog has closed.
  const names = () =>
    [knownGrids.home, knownGrids.calendarPanels].flatMap((id) => panels.where('parentGridId', id)).map(({ name }) => name);
  const closeDetails = async () => {
    await expect(page.getByRole('dialog')).toHaveCount(1); // the others have faded out
    await page.getByRole('dialog').getByRole('button', { name: 'Schließen' }).tap();
  };
  await logIn('Bearbeiter', '/panel-marketplace');

  await askFor(page, 'Farben');
  await positions(page).getByRole('button', { name: 'Abbrechen' }).tap();
  await expect(positions(page)).toBeHidden();
  await expect.poll(names).not.toContain('Farben');
  await closeDetails();

  // Strikes after the panel has been made: `askFor` still gets its positions, and the failure
  // comes when the place is confirmed.
  await breakOnce(page, '**/panels/*/parentgrid');
  await askFor(page, 'Obstsalat');
  await choosePlace(page, 0);
  await expect(page.getByText('Taste "Obstsalat" konnte nicht importiert werden')).toBeVisible();
  await expect.poll(names).not.toContain('Obstsalat');
  await closeDetails();

  // A slow marketplace: the panel comes after somebody has lost his patience.
  let answer = () => {};
  await page.route('**/insert', async (route) => {
    await new Promise<void>((resolve) => (answer = resolve));
    await route.continue();
  });
  await askFor(page, 'Musikinstrumente');
  await page.getByRole('dialog', { name: 'Importieren' }).getByRole('button', { name: 'Abbrechen' }).tap();
  await expect(page.getByRole('dialog', { name: 'Importieren' })).toBeHidden();
  // Listening starts before the held request is let go, or the DELETE could pass unnoticed. Once
  // it is answered, a single look at the store is enough.
  const deleted = page.waitForResponse((response) => response.request().method() === 'DELETE');
  answer();
  await deleted;
  expect(names()).not.toContain('Musikinstrumente');
  await page.unroute('**/insert');
  await closeDetails();

  const offers = backend.store.records<OfferedPanel>('marketplace panels');
  const [damaged] = offers.all().filter(({ name }) => name === 'Feueralarm');
  // Same id, so the offer is replaced by one whose data breaks off after 200 characters.
  offers.put({ ...damaged!, ksp: damaged!.ksp.slice(0, 200) });
  await askFor(page, 'Feueralarm');
  await expect(page.getByText('Taste "Feueralarm" konnte nicht importiert werden')).toBeVisible();
});
