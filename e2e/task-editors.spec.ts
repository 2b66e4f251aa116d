/*
 * Exercises the editors for tasks in a browser, as a coordinator who changes the panels under
 * Lernen and Aufgaben or adds new tasks to another panel. Two steps bring a change to the back
 * end: Übernehmen hands the dialog's task to the page being edited, and Speichern stores that page
 * and leads to an address with menu in it. Tests that save wait for this address before they read
 * the store or open anything else. Elements are found by their German accessible names, so a
 * changed label breaks tests here.
 */
import type { Locator, Page } from '@playwright/test';
import { Boards, type StoredPages, type StoredPanel } from '../backend/boards/boards';
import type { Backend } from '../backend/server';
import { tileAt } from '../backend/world/tiles';
import { expectAccessible } from './support/accessibility';
import { shortSound } from './support/sounds';
import { expect, test } from './support/test';

/**
 * By default a part of a name in any case is enough for a match: Bearbeiten would also find Bild
 * bearbeiten, and a click that finds two elements fails.
 */
const button = (place: Page | Locator, name: string) => place.getByRole('button', { name, exact: true });

/** Opens the first page of a panel of tasks in the editor, and there its task. */
async function editTask(page: Page, kind: string, header: string): Promise<Locator> {
  await button(page, 'Inhalte').click();
  await page.getByText(kind, { exact: true }).click();
  await button(page, 'Bearbeiten').click();
  // A locator is resolved anew at each use, so the returned one also finds the dialog after it was
  // closed and opened again.
  const editor = page.getByRole('dialog', { name: header });
  await expect(editor).toBeVisible();
  return editor;
}

/**
 * Tests know a tile by its name, but the address needs the id of its panel, which is looked up in
 * the store of the running back end.
 */
const editorOf = (backend: Backend, tile: string) =>
  `/panel/${tileAt(new Boards(backend.store), 'Lernen', 'Aufgaben', tile).id}/content/edit`;

/**
 * The place must hold exactly one text box, or both calls fail. fill replaces the whole text, so
 * an empty string clears it.
 */
async function write(panel: Locator, text: string): Promise<void> {
  await panel.getByRole('textbox').click();
  await panel.getByRole('textbox').fill(text);
}

test('staff change what can be chosen, and participants find it changed', async ({ page, logIn, backend }) => {
  await logIn('Koordinator', editorOf(backend, 'Auswählen'));
  const editor = await editTask(page, 'Multiple Choice Test', 'Multiple Choice Editor');
  // Numbers follow the present order, so answer(4) means another answer once the fourth was
  // deleted and a new one added.
  const answer = (number: number) => editor.getByRole('group', { name: `Antwort ${number}`, exact: true });
  await expectAccessible(page);

  await write(editor.getByRole('group', { name: 'Frage' }), 'Wer sagt Wau?');
  await button(editor, 'Löschen: Antwort 4').click();
  await button(page, 'Ja').click();
  await button(editor, 'Antwort hinzufügen').click();
  // A new answer comes without a text box until text is added to it. toBeHidden also holds when no
  // such element exists.
  await expect(answer(4).getByRole('textbox')).toBeHidden();
  await button(editor, 'Text hinzufügen: Antwort 4').click();
  await write(answer(4), 'Welpe');
  // nth counts from zero, so this is the second answer, Hund. Without it no answer is correct, and
  // Übernehmen must stay disabled until the fourth is checked below.
  await editor.getByRole('checkbox', { name: 'Korrekt?' }).nth(1).uncheck();
  await expect(button(editor, 'Übernehmen')).toBeDisabled();
  await expect(editor.getByText('Es muss mindestens eine Antwort als "Korrekt" markiert werden.')).toBeVisible();
  await editor.getByRole('checkbox', { name: 'Korrekt?' }).nth(3).check();
  await button(editor, 'Antwort hinzufügen').click();
  await button(editor, 'Text hinzufügen: Antwort 5').click();
  await editor.getByRole('checkbox', { name: 'Korrekt?' }).nth(4).check();
  await write(answer(5), ''); // nobody will see it, and so nobody has to choose it
  // A function, so that the panel is read once before saving and again afterwards. Saving the
  // contents must leave the panel's settings as they were.
  const panel = () => tileAt(new Boards(backend.store), 'Lernen', 'Aufgaben', 'Auswählen');
  const { settings } = panel();
  await button(editor, 'Übernehmen').click();
  await expect(editor).toBeHidden();
  await button(page, 'Speichern').click();
  await page.waitForURL(/menu/);
  expect(panel().settings).toEqual(settings);

  await page.getByRole('button', { name: 'Auswählen', exact: true }).click();
  await expect(page.getByText('Wer sagt Wau?')).toBeVisible();
  await expect(page.getByRole('checkbox', { name: 'Welpe' })).toBeVisible();
  // A panel without pages yields undefined here, and the optional steps below carry it on, so the
  // comparison fails with a readable difference instead of an exception.
  const [stored] = new Boards(backend.store).pages.get(panel().id)?.pages ?? [];
  const contents = stored?.layoutContent.cells.flatMap(({ content }) => content) ?? [];
  const task = contents.find(({ multipleChoiceContent }) => multipleChoiceContent)?.multipleChoiceContent;
  // The fifth answer was checked as correct, but its text is empty, and so it must be stored as
  // false. Otherwise the task would ask for a choice that nobody can see.
  expect(task?.answers.map(({ correct, textContent }) => [textContent?.text, correct])).toEqual([
    ['Katze', false],
    ['Hund', false],
    ['Kuh', false],
    ['Welpe', true],
    ['', false],
  ]);
  expect(task?.thumbnailURL).toBeTruthy();
});

test('staff put answers in another order, and move a category away', async ({ page, logIn, backend }) => {
  await logIn('Koordinator', editorOf(backend, 'Ordnen'));
  const ordering = await editTask(page, 'Sortieraufgabe', 'Sortieraufgabe Editor');
  // Reads all boxes at once and doesn't wait for changes, which is why the checks after a step
  // poll it. It takes the text content, so it suits editable elements and not input fields, whose
  // value isn't content.
  const texts = (place: Locator) => place.getByRole('textbox').allTextContents();
  const [question, first, second, ...others] = await texts(ordering);
  // One press moves the answer by one place: question, first, second becomes question, second,
  // first.
  await button(ordering, 'Antwort 1 verschieben').press('ArrowRight');
  await expect.poll(() => texts(ordering)).toEqual([question, second, first, ...others]);
  // After the move, Antwort 1 is what was second at the start. Deleting it leaves the question,
  // first and the others.
  await button(ordering, 'Löschen: Antwort 1').click();
  await button(page, 'Ja').click();
  await expect.poll(() => texts(ordering)).toEqual([question, first, ...others]);
  await button(ordering, 'Übernehmen').click();
  await button(page, 'Speichern').click();
  await page.waitForURL(/menu/);

  await page.goto(editorOf(backend, 'Sortieren'));
  const sorting = await editTask(page, 'Kategoriezuordnung', 'Kategoriezuordnung Editor');
  // Of three categories two are left, so the added one is number 3 and its boxes come last: its
  // name, then the text that a new element starts with.
  await button(sorting, 'Löschen: Kategorie 1').click();
  await button(page, 'Ja').click();
  await button(sorting, 'Kategorie hinzufügen').click();
  await button(sorting, 'Element hinzufügen: Kategorie 3').click();
  await button(sorting, 'Text hinzufügen: Kategorie 3, Element 1').click();
  const expected = await texts(sorting);
  expect(expected.slice(-2)).toEqual(['Kategorie 3', 'Neuer Text']);
  // Nothing is saved before the dialog opens again, so the page in the editor must itself hold the
  // applied task. The same locator now finds the new dialog.
  await button(sorting, 'Übernehmen').click();
  await button(page, 'Bearbeiten').click();
  await expect.poll(() => texts(sorting)).toEqual(expected);
  await button(sorting, 'Abbrechen').click();
  await expect(sorting).toBeHidden();
});

test('staff mark errors and put labels onto a picture', async ({ page, logIn, backend }) => {
  await logIn('Koordinator', editorOf(backend, 'Fehler finden'));
  const errors = await editTask(page, 'Finde die Fehler', 'Finde die Fehler Editor');
  // The name goes on after the number, so it can't match exactly. The comma keeps Fehler 1 from
  // finding Fehler 10.
  const error = (number: number) => errors.getByRole('group', { name: `Fehler ${number},` });
  // Three errors are there at first. Waiting for the third makes sure that the added one is number
  // 4.
  await expect(error(3)).toBeVisible();
  await button(errors, 'Fehler hinzufügen').click();
  const before = (await error(4).boundingBox())!;
  // Takes hold 20 pixels inside the corner and drags 40 pixels to the left; steps sends moves in
  // between, as a hand would. With a left edge of 300 the error lands at about 260, and the arrow
  // key may bring it back by less than 20, so it must end below 280.
  await page.mouse.move(before.x + 20, before.y + 20);
  await page.mouse.down();
  await page.mouse.move(before.x - 20, before.y + 20, { steps: 4 });
  await page.mouse.up();
  await error(4).press('ArrowRight');
  const after = (await error(4).boundingBox())!;
  expect(after.x).toBeLessThan(before.x - 20);
  // The key asks for confirmation just as the button does. The errors left are numbered anew from
  // 1 to 3, so number 4 is gone.
  await error(1).press('Delete');
  await button(page, 'Ja').click();
  await expect(error(4)).toBeHidden();
  await button(errors, 'Übernehmen').click();
  await button(page, 'Speichern').click();
  await page.waitForURL(/menu/);

  await page.goto(editorOf(backend, 'Beschriften'));
  const labeling = await editTask(page, 'Beschriftungsaufgabe', 'Beschriftungsaufgabe Editor');
  await button(labeling, 'Beschriftung hinzufügen').click();
  const label = labeling.getByRole('group', { name: /^Beschriftung 5/ });
  // keyboard.type sends its keys to whatever has the focus, so the focus must have reached this
  // field first.
  await expect(page.getByRole('textbox', { name: 'Korrekte Beschriftung 1' })).toBeFocused();
  await page.keyboard.type('Wiese');
  await button(page, 'Zu Vorschlägen hinzufügen').click();
  await page.keyboard.press('Escape');
  // Wiese became a suggestion just before, and this one, number 7, is left empty. Participants
  // must not see the empty one, which is why Wiese is expected as the last in their list below.
  await button(labeling, 'Vorschlag hinzufügen').click();
  await labeling.getByRole('textbox', { name: 'Vorschlag 7' }).fill('');
  await label.focus();
  await button(labeling, 'Pfeil hinzufügen: Beschriftung 5').click();
  // The position counts from the upper left corner of the picture and says where the arrow of
  // label 5 goes. Its handle needs only to be attached, not visible.
  await button(labeling, 'Bild bearbeiten').click({ position: { x: 30, y: 300 } });
  await expect(button(labeling, 'Pfeil von Beschriftung 5, mit den Pfeiltasten verschieben')).toBeAttached();
  await button(labeling, 'Übernehmen').click();
  await button(page, 'Speichern').click();
  await page.waitForURL(/menu/);
  await button(page, 'Beschriften').click();
  await expect(button(page, 'Wiese')).toBeVisible();
  await expect(page.getByRole('list', { name: 'Vorschläge' }).getByRole('listitem').last()).toHaveText('Wiese');
  // Four labels were there before, and the new one makes five fields to fill.
  await expect(button(page, 'Leeres Feld – zum Eingeben tippen')).toHaveCount(5);
});

test('staff ask for an answer in own words on a new page', async ({ page, logIn, backend }) => {
  await page.setViewportSize({ width: 1920, height: 1080 });
  await logIn('Koordinator', editorOf(backend, 'Erzählen'));
  await button(page, 'Neue leere Seite').click();
  await button(page, 'Aufgaben: Auswahl').click();
  await page.getByRole('menuitem', { name: 'Freitext' }).click();
  const editor = page.getByRole('dialog', { name: 'Freitext Frage erstellen' });
  // last takes the final match in document order, which is the inner one where groups of the same
  // name are nested.
  const question = editor.getByRole('group', { name: 'Frage 1', exact: true }).last();
  await write(question, 'Was isst du gern?');
  await button(question, 'Versprachlichung').click(); // a touch leaves the text only now
  const speech = page.getByRole('dialog', { name: 'Versprachlichung' });
  await expect(speech.getByRole('textbox')).toHaveValue('Was isst du gern?');
  await button(speech, 'Abbrechen').click();
  await expect(speech).toBeHidden();

  await button(editor, 'Frage Hinzufügen').click();
  const second = (name: string) => editor.getByRole('group', { name: `${name} 2`, exact: true }).last();
  // The answer has text while its question has none. Removing that question must therefore still
  // ask, because the text would be lost with it.
  await second('Antwort').getByRole('textbox', { name: 'Text' }).fill('Nenne drei Dinge:');
  await button(second('Frage'), 'Entfernen').click(); // nothing is written there, but its answer goes, too
  await button(page, 'Ja').click();
  await expect(second('Frage')).toBeHidden();
  await button(editor, 'Übernehmen').click();
  await button(page, 'Speichern').click();
  await page.waitForURL(/menu/);
  // The new page stands among the older ones, and a page may have no open question in its first
  // cell. Such pages give undefined, and toContain looks for the one text among them.
  const pages = new Boards(backend.store).pages.get(tileAt(new Boards(backend.store), 'Lernen', 'Aufgaben', 'Erzählen').id)?.pages ?? [];
  const questions = pages.map(({ layoutContent }) => layoutContent.cells[0]?.content.openEndedQuestionContent?.questions[0]);
  expect(questions.map((each) => each?.question?.textContent?.text)).toContain('Was isst du gern?');
});

const picture = {
  name: 'Sonne.svg',
  mimeType: 'image/svg+xml',
  buffer: Buffer.from('<svg xmlns="http://www.w3.org/2000/svg" width="40" height="30"><rect width="40" height="30" fill="gold"/></svg>'),
};
const sound = { name: 'Ton.wav', mimeType: 'audio/wav', buffer: shortSound() };

/** Each kind of task: its menu entry, its row and its editor, the parts that get a picture and a sound, and what else it needs. */
const newTasks: { entry: string; row?: string; header: RegExp; part?: string; second?: string; confirm?: string }[] = [
  { entry: 'Multiple Choice Test', header: /^Multiple Choice/, part: ': Antwort 1', second: ': Antwort 2', confirm: 'Korrekt?' },
  { entry: 'Sortieraufgabe', header: /^Sortieraufgabe/, part: ': Antwort 1', second: ': Antwort 2' },
  { entry: 'Kategoriezuordnung', header: /^Kategoriezuordnung/, part: ': Kategorie 1' },
  { entry: 'Finde die Fehler', header: /^Finde die Fehler/, part: '' },
  { entry: 'Beschriftung', row: 'Beschriftungsaufgabe', header: /^Beschriftungsaufgabe/, part: '' },
  { entry: 'Freitext', row: 'Freitextaufgabe', header: /^Freitext/ },
];

// Registers one test per kind. The row is named like the menu entry unless given, as for Freitext,
// which is listed as Freitextaufgabe. An empty part means that the button's name has no addition,
// while a missing part means that files are uploaded without a menu.
for (const { entry, row = entry, header, part, second, confirm } of newTasks) {
  test(`${entry}: pictures and sounds are still there when the task is opened again`, async ({ page, logIn, backend }) => {
    const panel = backend.store.records<StoredPanel>('panels').where('name', 'Wochenplan')[0];
    const address = `/panel/${panel.id}/content/edit`;
    const editor = page.getByRole('dialog', { name: header });
    const choose = async (opener: Locator, file: { name: string; mimeType: string; buffer: Buffer }) => {
      // The wait starts before the click, because the event could otherwise pass before anyone
      // listens. It is awaited only after the menu entry was clicked.
      const chooser = page.waitForEvent('filechooser');
      await opener.click();
      if (part !== undefined) await page.getByRole('menuitem', { name: 'Datei' }).click();
      await (await chooser).setFiles(file);
    };
    const applyAndSave = async () => {
      await button(editor, 'Übernehmen').click();
      await expect(editor).toBeHidden();
      await button(page, 'Speichern').click();
      await page.waitForURL(/menu/);
      // Compares the first page only. A key for which the replacer gives undefined is dropped, and
      // the way through JSON makes a copy that a later save can't change.
      const [{ layoutContent }] = backend.store.records<StoredPages>('pages').get(panel.id)!.pages;
      // Saving gives new ids, and draws the thumbnail anew.
      return JSON.parse(JSON.stringify(layoutContent, (key, value: unknown) => (/^(id|thumbnailURL)$/.test(key) ? undefined : value)));
    };

    await page.setViewportSize({ width: 1600, height: 900 });
    await logIn('Koordinator', address);
    await button(page, 'Aufgaben: Auswahl').click();
    await page.getByRole('menuitem', { name: entry, exact: true }).click();
    // The panels of open questions show all ways to a picture and to a sound at once.
    await choose(part === undefined ? button(editor, 'Bilddatei hochladen') : button(editor, `Bild hinzufügen${part}`), picture);
    await choose(part === undefined ? button(editor, 'Audiodatei hochladen').last() : button(editor, `Audio hinzufügen${part}`), sound);
    if (second) await choose(button(editor, `Bild hinzufügen${second}`), picture);
    // Multiple choice can't be applied without a correct answer, so its first one is checked.
    if (confirm) await editor.getByRole('checkbox', { name: confirm }).first().check();
    const made = await applyAndSave();

    // Loads the editor anew, so that it has to build the task from what was stored.
    await page.goto(address);
    await page.getByText(row, { exact: true }).click();
    await button(page, 'Bearbeiten').click();
    // The uploaded picture is 40 pixels wide. A picture that can't be loaded has a natural width
    // of 0, so this proves more than an img element would.
    await expect(editor.locator('img').first()).toHaveJSProperty('naturalWidth', 40);
    // Applies the reopened task without a change. Whatever the editor failed to read back would be
    // missing from this second result.
    const kept = await applyAndSave();
    expect(kept).toEqual(made);
  });
}

test.describe('on a phone', () => {
  test.use({ viewport: { width: 390, height: 780 }, hasTouch: true });

  test('staff see the picture that they label, and the word that they write', async ({ page, logIn, backend }) => {
    await logIn('Koordinator', editorOf(backend, 'Beschriften'));
    const editor = await editTask(page, 'Beschriftungsaufgabe', 'Beschriftungsaufgabe Editor');
    await button(editor, 'Beschriftung hinzufügen').tap();
    const word = page.getByRole('textbox', { name: 'Korrekte Beschriftung 1' });
    await expect(word).toBeFocused();
    // A ratio of 1 asks for the whole field to be in view, not just an edge of it.
    await expect(word).toBeInViewport({ ratio: 1 });
    // More than 250 of the 390 pixels in width, so the picture keeps well over half of the screen.
    expect((await button(editor, 'Bild bearbeiten').boundingBox())!.width).toBeGreaterThan(250);
  });
});
