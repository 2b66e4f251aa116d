/*
 * Builds, changes and saves learning paths in the editor, and follows one of them until a
 * participant has earned its certificate. The tests prepare records directly in the backend's
 * store, work through the browser and then check the store as well as the screen. Some also write
 * to the store while the editor is open, which plays the part of a colleague, or let the answer to
 * a save get lost. The helpers build on each other: adding a unit includes choosing its panel, and
 * drawing a line can include confirming its condition.
 */
import type { Locator, Page } from '@playwright/test';
import { strFromU8, unzipSync } from 'fflate';
import type { LearningUnitRecord } from '../app/model/mappers/records/learning-path.record';
import { knownGrids } from '../backend/boards/boards';
import { createdBy } from '../backend/boards/history';
import type { Sent } from '../backend/learning/learning-actions';
import { LearningPaths } from '../backend/learning/learning-paths';
import { LearningProgress } from '../backend/learning/learning-progress';
import type { Backend } from '../backend/server';
import { personId } from '../backend/world/people';
import { BoardFiller, maker, type Tile } from '../backend/world/tiles';
import { expectAccessible } from './support/accessibility';
import { drawLine } from './support/graph';
import { turnPage } from './support/hands';
import { loseAnswerOnce } from './support/network';
import { expect, test } from './support/test';

/**
 * By default Playwright also matches parts of a name. Exact names keep apart boxes such as "Tee
 * kochen" and "Tee kochen Besteck".
 */
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
const dialog = (page: Page, name: string) => page.getByRole('dialog', { name, exact: true });
/** A unit, an action or the completion in the graph. */
const box = (page: Page, text: string) => page.getByRole('group', { name: text, exact: true });
/**
 * Takes the dialog and not the page, since the editor behind it has a "Speichern" of its own.
 * Waiting until the dialog is gone keeps the next step from running into it.
 */
const save = async (window: Locator) => {
  await window.getByRole('button', { name: 'Speichern' }).click();
  await expect(window).toBeHidden();
};

async function choosePanel(page: Page, name: string, label = 'Taste auswählen'): Promise<void> {
  // The label is that of the button which opens the choice: it differs for a unit that already has
  // a panel, while the dialog's title stays the same.
  await button(page, label).click();
  const choice = dialog(page, 'Taste auswählen');
  await choice.getByPlaceholder('Suche').fill(name);
  await choice.getByRole('treeitem', { name, exact: true }).click();
  // Saving waits until the dialog shows the chosen panel, so that the choice has arrived by then.
  await expect(choice.locator('frontend-panel')).toContainText(name);
  await save(choice);
}

async function addUnit(page: Page, panel: string): Promise<void> {
  await button(page, 'Lerneinheit hinzufügen').click();
  const editor = dialog(page, 'Lerneinheit erstellen');
  await expect(editor.getByRole('button', { name: 'Speichern' })).toBeDisabled();
  await choosePanel(page, panel);
  // The unit takes its name from the panel. That is why callers can go on to find its box by the
  // name of the panel.
  await expect(editor.getByLabel('Name')).toHaveValue(panel);
  await save(editor);
  await expect(box(page, panel)).toBeVisible();
}

/** Draws a line from a unit to what follows. */
const lead = (page: Page, from: string, to: string) =>
  drawLine(page, box(page, from).locator('[data-f-output-id]').first(), box(page, to).locator('[data-f-input-id]'));

/** The same, with the condition that is suggested. */
async function leadOn(page: Page, from: string, to: string): Promise<void> {
  // count() doesn't wait, so the lines drawn before must already be on the page. The check at the
  // end does wait, for exactly one line more. Where no condition is asked for, or the line is
  // refused, lead() has to be used instead, as no dialog would open here.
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
  // Triples the timeout, as building, saving, playing and the certificate all happen in this one
  // test.
  test.slow();
  addLesson(backend);
  await logIn('Koordinator', '/learning-path-management');
  await button(page, 'Neuer Lernpfad').click();
  await page.getByLabel('Name').fill('Küchendienst');
  await expect(page.getByText('Graph valide')).toBeVisible();
  for (const panel of ['Tisch decken', 'Tee kochen', 'Abwaschen', 'Kehren']) await addUnit(page, panel);
  // The graph was valid while it was empty. Four units without a line between them make it
  // invalid, and that alone must block saving.
  await expect(page.getByRole('status').getByText('Graph nicht vollständig verbunden')).toBeVisible();
  await expect(button(page, 'Speichern')).toBeDisabled();

  await lead(page, 'Tisch decken', 'Tee kochen');
  const condition = dialog(page, 'Bedingung erstellen');
  await expect(condition.getByRole('button', { name: 'gesehen' })).toBeFocused();
  await condition.getByRole('spinbutton').click();
  // Three times Backspace clears a number of up to three digits, such as 100, before 50 is typed.
  for (const key of ['Backspace', 'Backspace', 'Backspace', '5', '0']) await page.keyboard.press(key);
  await expect(condition.getByText('>= 50%')).toBeVisible();
  await expectAccessible(page);
  await save(condition);
  await leadOn(page, 'Tee kochen', 'Abwaschen');
  await leadOn(page, 'Abwaschen', 'Kehren');

  await button(page, 'Aktion hinzufügen').click();
  await page.getByRole('menuitem', { name: 'Zertifikat erstellen' }).click();
  const action = dialog(page, 'Aktion erstellen');
  await action.getByText('Lerneinheit(en) auswählen').click();
  for (const unit of ['Tee kochen', 'Kehren']) await page.getByRole('option', { name: unit }).click();
  // The list of units stays open after a choice, so that two can be picked in a row. It has to be
  // closed before the dialog is saved, and Escape may close only the list, not the dialog around
  // it.
  await page.keyboard.press('Escape');
  await expect(page.getByRole('option')).toHaveCount(0);
  await save(action);
  // This sentence is the exact name of the action's box, so it also proves which units were picked
  // and in which order they are named.
  const certificate = "Zertifikat 'Teilnahme' für Einheiten 'Tee kochen' & 'Kehren' erstellen";
  await leadOn(page, 'Kehren', certificate);
  // "Kehren" now leads to two places, the certificate and the completion. With the three lines
  // between the four units that makes the five lines expected after reopening.
  await leadOn(page, 'Kehren', 'Abgeschlossen');
  await expect(page.getByText('Graph valide')).toBeVisible();
  await expectAccessible(page);

  // An answer of the service gets lost: the second try doesn't make a second path.
  await loseAnswerOnce(page, '**/learningpath/learning-path', 'POST');
  await button(page, 'Speichern').click();
  await expect(page.getByText('Speichern fehlgeschlagen')).toBeVisible();
  await button(page, 'Speichern').click();
  // A locator that matches two rows makes the double click fail, which is how a second path would
  // show.
  await page.getByRole('row', { name: 'Küchendienst' }).dblclick(); // one only
  await expect(page.getByLabel('Name')).toHaveValue('Küchendienst');
  await expect(page.locator('f-connection')).toHaveCount(5);
  await expect(page.locator('.edge-label').filter({ hasText: '>= 50%' })).toHaveCount(1);
  await expect(box(page, certificate)).toBeVisible();

  const paths = new LearningPaths(backend.store);
  const path = paths.paths.where('name', 'Küchendienst')[0]!;
  // The id of the path is known only after it was saved, so it can't be handed to the participant
  // any earlier. This goes through the store, as assigning isn't what is tested here.
  const place = { gridId: 1, row: 5, column: 0, studentGuid: personId(102), learningPathId: path.id };
  paths.allocations.put({ ...place, id: paths.allocations.nextId(), meta: createdBy(maker) });
  const device = await logInElsewhere('Mia Wolf', `/learning-path/show/${path.id}`);
  // Matches the beginning only, since the name of the button may go on after that of the unit.
  const unit = (name: string) => device.locator('learningpath-board').getByRole('button', { name: new RegExp(`^${name}`) });
  const locked = device.locator('learningpath-learning-unit-condition-overlay');
  // Of four units only the first is open at the start. The loop then expects 2, 1, 0 and 0 locks;
  // the last unit has nothing after it to unlock.
  await expect(locked).toHaveCount(3);
  const sent = () => backend.store.records<Sent>('sent').all();
  // Half of the first unit is enough.
  for (const [name, stillLocked, ...texts] of [
    ['Tisch decken', 2, 'Messer und Gabel liegen neben dem Teller.'],
    ['Tee kochen', 1, 'Zuerst kocht das Wasser.', 'Dann kommt es mit dem Teebeutel in die Kanne.', 'Nach fünf Minuten ist der Tee fertig.'],
    ['Abwaschen', 0, 'Nach dem Essen wird alles wieder sauber.'],
    ['Kehren', 0, 'Der Boden ist sauber.'],
  ] as const) {
    // Runs before each unit, the last time when only "Kehren" is left: no certificate may go out
    // before that one is done.
    expect(sent()).toEqual([]);
    await unit(name).click();
    for (const [place, text] of texts.entries()) {
      // The first text has index 0 and is there when the unit opens, so pages are turned only for
      // the later ones: twice for the three texts of "Tee kochen".
      if (place) await turnPage(device);
      await expect(device.getByText(text)).toBeVisible();
    }
    await device.getByRole('button', { name: 'Wiedergabe beenden' }).click();
    await expect(unit(name)).toBeVisible();
    await expect(locked).toHaveCount(stillLocked);
  }
  // The mail may come a little after the last unit is closed, hence the polling.
  await expect.poll(() => sent().length).toBe(1);
  const { recipients, attachment } = sent()[0]!.mail!;
  expect(recipients).toEqual(['miriam-sommer@example.org']);
  // A Word document is a zip archive with its text in word/document.xml. The names are searched in
  // the raw XML, so each has to stand there in one piece.
  const document = strFromU8(unzipSync(Buffer.from(attachment!.bytes, 'base64'))['word/document.xml']!);
  for (const text of ['Mia Wolf', 'Tee kochen', 'Kehren']) expect(document).toContain(text);
  // The participant has done this unit too, but it wasn't chosen for the certificate.
  expect(document).not.toContain('Abwaschen');
});

test('a path keeps what participants have done and what others have changed', async ({ page, backend, logIn }) => {
  const { paths } = new LearningPaths(backend.store);
  // Leaves out the unit in the middle, which is removed below. The ids of the other two are kept
  // to look up their progress after saving.
  const [first, , last] = paths.get(1)!.units;
  const tom = personId(101);
  new LearningProgress(backend.store).set(tom, first!.id);
  await logIn('Koordinator', '/learning-path/edit/1');
  await box(page, 'Tee kochen').click({ button: 'right' });
  await page.getByRole('menuitem', { name: 'Entfernen' }).click();
  // Removing the unit took its lines along, so what came after it now hangs loose.
  await expect(page.getByText('Graph nicht vollständig verbunden: „Abwaschen“, ')).toBeVisible();
  await leadOn(page, 'Tisch decken', 'Abwaschen');
  // Uses lead(), as this line is refused and no condition is asked for: a unit that completes the
  // path can't lead on to another.
  await lead(page, 'Abwaschen', 'Tisch decken');
  await expect(page.getByText('Diese Einheit schließt den Lernpfad ab')).toBeVisible();

  // The editor was opened before this change, so what it holds is out of date when it saves.
  paths.change(1, { description: 'Auch sonntags' });
  await button(page, 'Speichern').click();
  // Locators are looked up anew at each use, so this one serves for each question that comes up
  // below.
  const question = page.getByRole('alertdialog').or(page.getByRole('dialog'));
  await expect(question).toContainText('Jemand anderes hat hier inzwischen etwas geändert.');
  await question.getByRole('button', { name: 'Abbrechen' }).click();
  await expect(question).toBeHidden();
  await button(page, 'Home').click();
  // That this is asked at all shows that cancelling the save kept the changes in the editor.
  await expect(question).toContainText('Änderungen verwerfen');
  await question.getByRole('button', { name: 'Nein' }).click();
  await expect(question).toBeHidden();
  // Neither cancelled question may have written anything: the store still has the unit that was
  // removed in the editor.
  expect(paths.get(1)!.units).toHaveLength(3);

  // The service stores it, but its answer gets lost.
  await loseAnswerOnce(page, '**/learning-path/1', 'PUT');
  await button(page, 'Speichern').click();
  await question.getByRole('button', { name: 'Ersetzen' }).click();
  await expect(page.getByText('Speichern fehlgeschlagen')).toBeVisible();
  // The earlier consent to replace doesn't cover this: a path in the bin must not be overwritten
  // or brought back by saving.
  paths.change(1, { isDeleted: true }); // by a colleague
  await button(page, 'Speichern').click();
  await expect(page.getByText('Dieser Lernpfad liegt inzwischen im Papierkorb.')).toBeVisible();
  paths.change(1, { isDeleted: false });
  // Has to go through without another question, otherwise the address below would never be
  // reached.
  await button(page, 'Speichern').click();
  await page.waitForURL(/learning-path-management/);
  const progress = new LearningProgress(backend.store).ofUnits(tom, [first!.id, last!.id]);
  // The unit done before stays done. The last one is unlocked without having been played, because
  // the new line leads to it from that finished unit.
  expect(progress).toMatchObject([{ completed: true }, { unlocked: true, completed: false }]);
});

test('a unit gets another panel; where the answer got lost, saving again blames no colleague', async ({ page, backend, logIn }) => {
  await logIn('Koordinator', '/learning-path/edit/1');
  await box(page, 'Tee kochen').click({ button: 'right' });
  await page.getByRole('menuitem', { name: 'Bearbeiten' }).click();
  await choosePanel(page, 'Abwaschen', 'Taste ändern');
  await save(dialog(page, 'Lerneinheit bearbeiten'));
  await loseAnswerOnce(page, '**/learning-path/1', 'PUT');
  await button(page, 'Speichern').click();
  await expect(page.getByText('Speichern fehlgeschlagen')).toBeVisible();
  // What the store holds by now is the editor's own first attempt. If it were taken for somebody
  // else's change, a question would open and the list of paths would never appear.
  await button(page, 'Speichern').click();
  await page.waitForURL(/learning-path-management/);
  const { units } = new LearningPaths(backend.store).paths.get(1)!;
  // The second unit now points to the same panel as the third, which is "Abwaschen".
  expect(units[1]!.referenceId).toBe(units[2]!.referenceId);
});

test('the editor says where nobody gets any further, and which certificate names nothing', async ({ page, backend, logIn }) => {
  // Has to come before the page loads, so that its timers run on the clock that is moved forward
  // below.
  await page.clock.install();
  const { paths } = new LearningPaths(backend.store);
  // Neither tile has anything to learn: "Löffel" has no pages, and the board behind "Besteck"
  // holds only a tile that is just as empty.
  const tiles = [
    { name: 'Löffel', place: [1, 0] },
    { name: 'Besteck', place: [1, 1], board: { tiles: [{ name: 'Messer' }] } },
  ] satisfies Tile[];
  const [spoon, cutlery] = new BoardFiller(backend.store).fill(knownGrids.learning, tiles);
  const example = paths.get(1)!;
  const [first, tea, last] = example.units as [LearningUnitRecord, LearningUnitRecord, LearningUnitRecord];
  // Hangs below "Tee kochen" through its parent, so the two share one box in the graph, named "Tee
  // kochen Besteck".
  const folder: LearningUnitRecord = {
    ...tea,
    id: 90,
    name: 'Besteck',
    parent: tea.id,
    referenceType: 'subfolder',
    referenceId: String(cutlery),
    events: [],
  };
  const [certificate] = example.actions;
  // Replaces the example under its own id. The certificate names only "Tee kochen", so that
  // removing this one unit later leaves it with none.
  paths.put({
    ...example,
    units: [{ ...first, name: 'Löffel', referenceId: String(spoon) }, tea, folder, last],
    actions: [{ ...certificate!, certificateData: { ...certificate!.certificateData!, unitIds: [tea.id] } }],
  });
  await logIn('Bildungsbegleiter', '/learning-path/edit/1');
  const verdict = page.locator('.verdict');
  await expect(verdict).toContainText('denn dort gibt es nichts zu lernen: „Löffel“, „Besteck“');

  await box(page, 'Tee kochen Besteck').click({ button: 'right' });
  await page.getByRole('menuitem', { name: 'Entfernen' }).click();
  await expect(box(page, 'Tee kochen Besteck')).toBeHidden();
  await leadOn(page, 'Löffel', 'Abwaschen');
  await expect(verdict).toContainText('Zertifikat ohne Lerneinheit: „Zertifikat');
  await expect(button(page, 'Speichern')).toBeDisabled();

  // A colleague makes a path only now, without a unit so far.
  paths.put({ ...example, id: 2, name: 'Sonntag', units: [] });
  // Two minutes on the page's clock, without waiting for them. The choice opened next has to offer
  // the path that was made just now.
  await page.clock.fastForward('02:00');
  await button(page, 'Lerneinheit hinzufügen').click();
  await button(page, 'Lernpfad auswählen').click();
  const choice = dialog(page, 'Lernpfad auswählen');
  await choice.getByRole('option', { name: 'Sonntag' }).click();
  await choice.getByRole('button', { name: 'Übernehmen' }).click();
  await save(dialog(page, 'Lerneinheit erstellen'));
  await expect(verdict).toContainText('„Löffel“, „Sonntag“');
  // A path without units has nothing to learn, but it exists and must not be reported as deleted.
  await expect(verdict).not.toContainText('gelöscht');
});

test('a path never comes to contain itself', async ({ page, backend, logIn }) => {
  const { paths } = new LearningPaths(backend.store);
  const example = paths.get(1)!;
  const [unit] = example.units;
  paths.put({ ...example, id: 2, name: 'Sonntag', units: [{ ...unit!, id: 90, events: [] }] });
  // Path 3 contains path 1. Adding it to path 1 would close the circle 1, 3, 1, while path 2 is
  // still harmless at this point.
  const backToFirst: LearningUnitRecord = { ...unit!, id: 91, referenceType: 'learningpath', referenceId: '1', events: [] };
  paths.put({ ...example, id: 3, name: 'Woche', units: [backToFirst] });

  await logIn('Koordinator', '/learning-path/edit/1');
  await button(page, 'Lerneinheit hinzufügen').click();
  await button(page, 'Lernpfad auswählen').click();
  const choice = dialog(page, 'Lernpfad auswählen');
  await expect(choice.getByText('1 Lernpfad wird nicht angezeigt')).toBeVisible();
  await choice.getByRole('option', { name: 'Sonntag' }).click();
  // Path 3 is held back and path 1 isn't offered to itself, which leaves one option.
  await expect(choice.getByRole('option')).toHaveCount(1);
  await choice.getByRole('button', { name: 'Übernehmen' }).click();
  await expect(choice).toBeHidden();
  await save(dialog(page, 'Lerneinheit erstellen'));
  await lead(page, 'Sonntag', 'Abgeschlossen'); // asks nothing: a path is done or not
  await expect(page.getByText('Graph valide')).toBeVisible();

  // Now path 2 leads back to path 1. The choice in the open editor was fine when it was made, so
  // only a check on saving can notice the circle 1, 2, 1.
  paths.change(2, { units: [{ ...backToFirst, id: 90 }] }); // somebody else, meanwhile
  await button(page, 'Speichern').click();
  await expect(page.getByText('Der Lernpfad würde sich selbst enthalten')).toBeVisible();
  // The store keeps its three units, while the editor still shows the fourth: a refused save loses
  // no work.
  expect(paths.get(1)!.units).toHaveLength(3);
  await expect(box(page, 'Sonntag')).toBeVisible();
});
