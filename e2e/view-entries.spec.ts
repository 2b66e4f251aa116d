/*
 * Checks how an area of one board is shown inside another, and for which days. Boards are made
 * directly in the store, with '' for a free place, and the editor shows the source in one half and
 * a preview of the target in the other. An area is dragged out in the source, placed in the target
 * and then given a period in a dialog. The results are checked in the preview, which can be moved
 * day by day, and in the stored view entries.
 */
import type { Locator, Page } from '@playwright/test';
import { Boards, knownGrids } from '../backend/boards/boards';
import { expectAccessible } from './support/accessibility';
import { makeBoard } from './support/boards';
import { expect, test } from './support/test';

const tile = (page: Page | Locator, name: string) => page.locator(`frontend-panel[aria-label="${name}"]`);
const half = (page: Page, heading: string) => page.getByRole('region', { name: heading });

async function drag(page: Page, from: Locator, to: Locator) {
  // Both places are measured before the mouse is pressed. `boundingBox` gives null for what isn't
  // visible.
  const [start, end] = [await from.boundingBox(), await to.boundingBox()];
  if (!start || !end) throw new Error('Nothing to drag over');
  await page.mouse.move(start.x + start.width / 2, start.y + start.height / 2);
  await page.mouse.down();
  // With the same tile as start and end, this presses and releases in place, which selects that
  // single tile.
  await page.mouse.move(end.x + end.width / 2, end.y + end.height / 2, { steps: 5 });
  await page.mouse.up();
}

async function chooseOption(dialog: Locator, name: string) {
  await dialog.getByRole('combobox', { name: 'Begrenzungsart' }).click();
  // The options are looked up in the whole page, not within the dialog.
  await dialog.page().getByRole('option', { name, exact: true }).click();
}

/** Counted from today, which may be another day in the browser than here. */
async function chooseDay(dialog: Locator, label: string, daysAhead: number) {
  const page = dialog.page();
  // `Date` carries days over the end of a month: January 29 and 6 days become February 4. Months
  // count from zero, so the key ends in "-1-4", as in the `data-date` of the calendar.
  const [day, isNextMonth] = await page.evaluate((days) => {
    const today = new Date();
    const date = new Date(today.getFullYear(), today.getMonth(), today.getDate() + days);
    return [`${date.getFullYear()}-${date.getMonth()}-${date.getDate()}`, date.getMonth() !== today.getMonth()] as const;
  }, daysAhead);
  await dialog
    .locator('.p-floatlabel', { has: page.getByLabel(label, { exact: true }) })
    .getByRole('button')
    .click();
  // Goes on by one month at most, so `daysAhead` must not lead beyond the next month.
  if (isNextMonth) await page.getByRole('button', { name: 'Nächster Monat' }).click();
  await page.locator(`[data-date="${day}"]`).click();
  // Waits until the calendar has closed, so that the next call can't find a day in the old one.
  await expect(page.locator('.p-datepicker-panel')).toHaveCount(0);
}

test('a part of another board is shown for a week', async ({ page, logIn, backend }) => {
  const { store } = backend;
  const source = makeBoard(store, {
    tiles: [
      ['Apfel', 'Birne', 'Kirsche'],
      ['Brot', 'Käse', 'Wurst'],
    ],
  });
  const targetId = makeBoard(store, {
    tiles: [
      ['Montag', '', ''],
      ['Dienstag', '', ''],
    ],
  });
  makeBoard(store, { id: knownGrids.home, tiles: [['Essen', 'Woche']], leadsTo: { Essen: source, Woche: targetId } });
  await logIn('Bearbeiter', `/menu/${targetId}`);
  await page.locator('frontend-empty-panel').first().click({ button: 'right' });
  await page.getByRole('menuitem', { name: 'Ansicht bearbeiten' }).click();
  await expect(page.getByText('Quelle auswählen')).toBeVisible();
  await expectAccessible(page);

  await page.getByRole('button', { name: 'Andere Ebene suchen' }).click();
  const selector = page.getByRole('dialog', { name: 'Ebenenauswahl' });
  await selector.getByRole('treeitem', { name: 'Essen' }).click();
  await selector.getByRole('button', { name: 'Auswählen' }).click();
  await expect(page.locator('.p-dialog-mask')).toHaveCount(0);

  const [left, right] = [half(page, 'Auswahl der Quelle'), half(page, 'Ziel Vorschau')];
  // From row 1, column 2 to row 2, column 3: a block of two by two with Birne, Kirsche, Käse and
  // Wurst. It fills exactly the four free places of the target.
  await drag(page, tile(left, 'Birne'), tile(left, 'Wurst'));
  await expect(page.getByText('Tasten in Ziel positionieren')).toBeVisible();
  // The pointer is on the last free place, but the block fits only from row 1, column 2. That is
  // the place offered in the next step.
  await right.locator('.free').last().hover();
  await expectAccessible(page);
  await right.getByRole('button', { name: 'Auswahl ab Zeile 1, Spalte 2' }).click();

  const dialog = page.getByRole('dialog', { name: 'Anzeigezeitraum bearbeiten' });
  await chooseOption(dialog, 'Anzeigen zwischen');
  await chooseDay(dialog, 'Ab', 0);
  await chooseDay(dialog, 'Bis', 6);
  await dialog.getByRole('button', { name: 'Speichern' }).click();
  await expect(page.getByText('Ansicht erstellt')).toBeVisible();
  await expect(tile(right, 'Käse')).toBeVisible();
  // Today and six days more are included. Six steps lead to the last day, where the area is still
  // shown, and the seventh leads past it.
  for (let day = 0; day < 6; day++) await right.getByRole('button', { name: 'Nächster Tag' }).click();
  await expect(tile(right, 'Käse')).toBeVisible();
  await right.getByRole('button', { name: 'Nächster Tag' }).click();
  await expect(tile(right, 'Käse')).toBeHidden();

  // For ever after all, and then not at all, though no free place is left from which to get here.
  for (let day = 0; day < 7; day++) await right.getByRole('button', { name: 'Voriger Tag' }).click();
  // Locators are resolved on each use, so this one still works after the editor has been closed
  // and opened again.
  const frame = right.getByRole('button', { name: 'Ansicht ab Zeile 1, Spalte 2' });
  await frame.click({ button: 'right' });
  await page.getByRole('menuitem', { name: 'Anzeigezeitraum bearbeiten' }).click();
  await chooseOption(dialog, 'Anzeige nicht begrenzen');
  await dialog.getByRole('button', { name: 'Speichern' }).click();
  await expect(page.getByText('Anzeigezeitraum angepasst')).toBeVisible();
  // No limit is stored as null, and changing the period must not have added a second entry.
  expect(new Boards(store).viewEntries.where('targetGridId', targetId)).toMatchObject([{ displayTime: null }]);
  await page.getByRole('button', { name: 'Schließen', exact: true }).last().click();
  await expect(page.locator('frontend-empty-panel')).toHaveCount(0);
  await tile(page, 'Käse').click({ button: 'right' });
  await page.getByRole('menuitem', { name: 'Ansicht bearbeiten' }).click();
  await frame.click({ button: 'right' });
  await page.getByRole('menuitem', { name: 'Ansicht löschen' }).click();
  await expect(tile(right, 'Käse')).toBeHidden();
});

test('staff see a board as it will be on the day that they type', async ({ page, logIn, backend }) => {
  const source = makeBoard(backend.store, { tiles: [['Apfel']] });
  makeBoard(backend.store, { id: knownGrids.home, tiles: [['Woche', '']] });
  // Rows and columns count from zero here: a single tile goes to the free place beside "Woche".
  const area = { sourceRowStart: 0, sourceRowEnd: 0, sourceColumnStart: 0, sourceColumnEnd: 0, targetRow: 0, targetColumn: 1 };
  const entry = { ...area, id: 1, sourceGridId: source, targetGridId: knownGrids.home, displayTime: 'AFTER:2099-01-02' };
  new Boards(backend.store).viewEntries.put(entry);
  await logIn('Bearbeiter');
  const day = page.getByLabel('Tag, für den die Ebene gezeigt wird');
  await day.click();
  // Selects the date that is already there, so that typing replaces it.
  await day.press('Control+a');
  await day.pressSequentially('03.01.2099');
  await expect(tile(page, 'Apfel')).toBeVisible();
  await day.press('Control+a');
  await day.press('Delete');
  await day.press('Tab');
  // An emptied field returns to the last valid day when it is left.
  await expect(day).toHaveValue('03.01.2099');
});

test.describe('with a finger', () => {
  test.use({ hasTouch: true });

  test('an area is placed by one tap and confirmed by the next; one that is too large is refused', async ({ page, logIn, backend }) => {
    const { store } = backend;
    // Four tiles in a row, while the target has only three columns. Dragging over all of them must
    // be refused.
    const source = makeBoard(store, { tiles: [['Apfel', 'Birne', 'Kirsche', 'Pflaume']] });
    const targetId = makeBoard(store, { tiles: [['Montag', '', '']] });
    makeBoard(store, { id: knownGrids.home, tiles: [['Essen', 'Woche']], leadsTo: { Essen: source, Woche: targetId } });
    const { viewEntries } = new Boards(store);
    const area = { sourceRowStart: 0, sourceRowEnd: 0, sourceColumnStart: 0, sourceColumnEnd: 0, targetRow: 0, targetColumn: 0 };
    // This period ended long ago, so the entry shows nothing today and its place remains free. It
    // only makes the source a board that the target already uses.
    viewEntries.put({ ...area, id: viewEntries.nextId(), sourceGridId: source, targetGridId: targetId, displayTime: 'UNTIL:2020-01-01' });
    await logIn('Bearbeiter', `/grid-view-editor/${targetId}`);
    const [left, right] = [half(page, 'Auswahl der Quelle'), half(page, 'Ziel Vorschau')];

    // The only board in use is chosen already.
    await drag(page, tile(left, 'Apfel'), tile(left, 'Pflaume'));
    await expect(page.getByText('Auswahl zu groß')).toBeVisible();
    await drag(page, tile(left, 'Kirsche'), tile(left, 'Kirsche'));
    const dialog = page.getByRole('dialog', { name: 'Anzeigezeitraum bearbeiten' });
    await right.locator('.free').first().tap();
    // The first tap only places the area; the period is asked for after the second.
    await expect(dialog).toHaveCount(0);
    await page.waitForTimeout(500); // a double tap would count once
    await right.getByRole('button', { name: 'Auswahl ab Zeile 1, Spalte 2' }).tap();
    await chooseOption(dialog, 'Anzeigen ab');
    await chooseDay(dialog, 'Ab', 0);
    await dialog.getByRole('button', { name: 'Speichern' }).tap();
    await expect(tile(right, 'Kirsche')).toBeVisible();
    await expect(dialog).toBeHidden();

    // The next one doesn't begin with the days of the last.
    await drag(page, tile(left, 'Birne'), tile(left, 'Birne'));
    await right.locator('.free').last().tap();
    await page.waitForTimeout(500);
    await right.getByRole('button', { name: 'Auswahl ab Zeile 1, Spalte 3' }).tap();
    await dialog.getByRole('button', { name: 'Speichern' }).tap();
    await expect(tile(right, 'Birne')).toBeVisible();
    // `slice(-2)` leaves out the entry made at the start. Kirsche went from column index 2 to 1
    // and Birne from 1 to 2. Birne was saved without choosing a period, so null shows that nothing
    // was carried over from Kirsche.
    expect(viewEntries.where('targetGridId', targetId).slice(-2)).toMatchObject([
      { sourceColumnStart: 2, targetColumn: 1, displayTime: expect.stringContaining('AFTER') },
      { sourceColumnStart: 1, targetColumn: 2, displayTime: null },
    ]);
  });
});
