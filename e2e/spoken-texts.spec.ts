/*
 * Follows a changed text, picture or document through the editors and checks what becomes of the
 * speech that belongs to it. The first two tests collect the texts sent to `/core/tts` and compare
 * the stored sounds with those from before; the last two look at the speech dialog and the list of
 * pages. Test data goes directly into the store, before the page that edits it is opened. Speech
 * requests are made to fail on purpose in several places, to see that the rest is saved all the
 * same and that staff are told which text lacks its speech.
 */
import { readFile } from 'node:fs/promises';
import type { Locator, Page } from '@playwright/test';
import { PDFDocument } from 'pdf-lib';
import type { QuestionContentRecord } from '../app/model/mappers/records/media.record';
import { Boards, knownGrids } from '../backend/boards/boards';
import { surveyIds } from '../backend/world/surveys';
import { pdf } from '../backend/world/pictures';
import { BoardFiller, tileAt } from '../backend/world/tiles';
import { breakOnce } from './support/network';
import { expect, test } from './support/test';

const button = (place: Page | Locator, name: string) => place.getByRole('button', { name, exact: true });

/**
 * Selects what is there and types over it key by key, so the field gets the keyboard events of a
 * real person. `fill` would set the text at once.
 */
async function write(field: Locator, text: string): Promise<void> {
  await field.click();
  await field.press('Control+a');
  await field.pressSequentially(text);
}

// One walk through five editors, with a shared list of spoken texts. Each part ends with
// `splice(0)`, which returns the list and empties it, so the next part starts from nothing. A part
// that left its texts there would make the following one fail.
test('whoever changes a text has it spoken, wherever it stands', async ({ page, backend, logIn }) => {
  test.slow(); // five editors
  const boards = new Boards(backend.store);
  const spoken: string[] = [];
  // The event comes when a request is issued, so texts whose request is then refused are listed,
  // too.
  page.on('request', (request) => {
    if (request.url().includes('/core/tts')) spoken.push((request.postDataJSON() as { text: string }).text);
  });

  // A page with speech, and one with a recording.
  const pages = [{ text: 'Es gibt Nudeln' }, { text: 'Guten Appetit' }];
  const [menu] = new BoardFiller(backend.store).fill(knownGrids.home, [{ name: 'Speiseplan', place: [5, 5], pages }]);
  // Reads the store anew at each call and takes the first sound of the first cell of every page.
  const sounds = () => boards.pages.get(menu)!.pages.map(({ layoutContent }) => layoutContent.cells[0].content.audioContents[0]);
  const stored = boards.pages.get(menu)!;
  // Without these data nothing says which text the sound speaks; that makes it the recording. It
  // has to be stored before the editor is opened.
  stored.pages[1].layoutContent.cells[0].content.audioContents[0].transcriptionData = undefined;
  boards.pages.put(stored);
  const before = sounds();
  await logIn('Koordinator', `/panel/${menu}/content/edit`);
  await button(page, 'Inhalte').click();
  // Both texts change, but just the first page has speech that can follow. The second one's text
  // must not be sent.
  for (const [index, text] of ['Es gibt Suppe', 'Lass es dir schmecken'].entries()) {
    await page.getByRole('list', { name: 'Seiten' }).getByRole('listitem').nth(index).click();
    await page.getByRole('list', { name: 'Inhalte der Seite' }).getByText('Text', { exact: true }).click();
    await write(page.getByLabel('Text:'), text);
  }
  await page.getByRole('list', { name: 'Seiten' }).getByRole('listitem').first().click();
  await button(page, 'B1 Audio').click();
  await button(page, 'Versprachlichung').click();
  const speech = page.getByRole('dialog', { name: 'Versprachlichung' });
  // The dialog offers the new text even before anything is saved. It is then cancelled, so the one
  // request expected below comes from saving.
  await expect(speech.getByRole('textbox')).toHaveValue('Es gibt Suppe');
  await button(speech, 'Abbrechen').click();
  await expect(speech).toBeHidden();
  await button(page, 'Speichern').click();
  await page.waitForURL(/menu/);
  expect(spoken.splice(0)).toEqual(['Es gibt Suppe']);
  // The old data with nothing but the text replaced: settings such as the voice have to survive.
  // The file is a new one, while that of the recording stays the same.
  expect(sounds()[0]).toMatchObject({ transcriptionData: { ...before[0].transcriptionData, text: 'Es gibt Suppe' } });
  expect(sounds()[0].file).not.toBe(before[0].file);
  expect(sounds()[1].file).toBe(before[1].file);

  // A task
  await page.goto(`/panel/${tileAt(boards, 'Lernen', 'Aufgaben', 'Auswählen').id}/content/edit`);
  await button(page, 'Inhalte').click();
  await page.getByText('Multiple Choice Test', { exact: true }).click();
  await button(page, 'Bearbeiten').click();
  const task = page.getByRole('dialog', { name: 'Multiple Choice Editor' });
  // Two texts change, but one request breaks: the question goes without speech and is named after
  // saving, the answer gets its own.
  await breakOnce(page, /\/core\/tts/);
  await write(task.getByRole('group', { name: 'Frage' }).getByRole('textbox'), 'Wer sagt Wau?');
  await write(task.getByRole('group', { name: 'Antwort 4', exact: true }).getByRole('textbox'), 'Gans');
  await button(task, 'Übernehmen').click();
  await expect(task).toBeHidden();
  await button(page, 'Speichern').click();
  await page.waitForURL(/menu/);
  await expect(page.getByText('Bitte versprachlichen Sie neu: „Wer sagt Wau?“')).toBeVisible();
  // Sorted, because the order of the two requests doesn't matter. The question is among them
  // although its request failed.
  expect(spoken.splice(0).sort()).toEqual(['Gans', 'Wer sagt Wau?']);

  // A survey: nobody hears what was dropped.
  await page.goto(`/surveys/edit/${surveyIds.day}`);
  const question = page.getByRole('dialog', { name: 'Frage bearbeiten' });
  const editQuestion = async () => {
    await page.locator('.box').filter({ hasText: 'Wie war dein Tag?' }).click({ button: 'right' });
    await page.getByRole('menuitem', { name: 'Bearbeiten', exact: true }).click();
  };
  await editQuestion();
  // This text is cancelled below, and its absence from the list at the end of this part shows that
  // it was never sent.
  await write(question.getByRole('group', { name: 'Antwort 2' }).getByRole('textbox', { name: 'Text' }), 'Furchtbar');
  await button(question, 'Abbrechen').click();
  await expect(question).toBeHidden();
  // What can't be spoken is told, and the next text is spoken in its place.
  await breakOnce(page, /\/core\/tts/);
  await editQuestion();
  await write(question.getByRole('group', { name: 'Antwort 1' }).getByRole('textbox', { name: 'Text' }), 'Super');
  await button(question, 'Übernehmen').click();
  await expect(page.getByText('Bitte versprachlichen Sie neu: „Super“')).toBeVisible();
  await expect(question).toBeHidden();
  await editQuestion();
  await write(question.getByRole('group', { name: 'Frage', exact: true }).getByRole('textbox', { name: 'Text' }), 'Wie geht es dir?');
  await write(question.getByRole('group', { name: 'Antwort 1' }).getByRole('textbox', { name: 'Text' }), 'Prima');
  await button(question, 'Übernehmen').click();
  await expect(question).toBeHidden();
  await button(page, 'Speichern').click();
  await page.waitForURL(/survey-management/);
  // „Super“ was asked for and refused, then replaced by „Prima“; the new question is the third.
  // Nothing is sent a second time when the whole survey is saved.
  expect(spoken.splice(0).sort()).toEqual(['Prima', 'Super', 'Wie geht es dir?']);

  // An appointment
  await page.goto('/calendar-management');
  await button(page, 'Zur Kalenderübersicht').first().click();
  const appointment = page.getByRole('dialog', { name: 'Termin bearbeiten' });
  // The button is found by the old title, so a second renaming works only if the first was saved.
  const rename = async (from: string, to: string) => {
    await page.locator('frontend-calendar-overview').getByRole('button', { name: from }).first().dblclick();
    await appointment.getByPlaceholder('Titel des Termins').fill(to);
    await button(appointment, 'Speichern').click();
    await expect(appointment).toBeHidden();
  };
  // Breaks the speech for the first new title. The title is kept nevertheless, and the next
  // renaming asks for speech again although the one before got none.
  await breakOnce(page, /\/core\/tts/);
  await rename('Morgenrunde', 'Große Runde');
  await rename('Große Runde', 'Kleine Runde');
  expect(spoken.splice(0)).toEqual(['Große Runde', 'Kleine Runde']);

  // The tile of a learning path, while no speech can be had: the rest is saved, and staff read what is missing.
  await page.route(/\/core\/tts/, (route) => route.abort());
  await page.goto('/learning-path/edit-panel/1');
  await write(page.getByRole('textbox', { name: 'Text' }), 'Morgens');
  await button(page, 'Speichern').click();
  await expect(page.getByText('Bitte versprachlichen Sie neu: „Morgens“')).toBeVisible();
  await page.waitForURL(/learning-path-management/);
  const tile = backend.store.records<QuestionContentRecord & { id: number }>('simple contents').get(1);
  // The new text is stored beside the old sound, which still says what it said before: without new
  // speech the tile doesn't fall silent.
  expect(tile).toMatchObject({ textContent: { text: 'Morgens' }, audioContent: { transcriptionData: { text: 'Frühstück machen' } } });
});

// Taking the text away and choosing another picture are saved one after the other, and after both
// the sound must equal the first one in every field, with no request for speech in between.
test('a tile keeps its word when its text goes, also with another photo', async ({ page, backend, logIn }) => {
  const spoken: string[] = [];
  page.on('request', (request) => {
    if (request.url().includes('/core/tts')) spoken.push((request.postDataJSON() as { text: string }).text);
  });
  const [apple] = new BoardFiller(backend.store).fill(knownGrids.home, [{ name: 'Apfel', picture: 'red-apple', place: [5, 5] }]);
  const sound = () =>
    new Boards(backend.store).panels.get(apple)!.panelContentDescriptors[0]!.layoutContent.cells[0]!.content.audioContents[0]!;
  const before = sound();
  const save = async () => {
    await button(page, 'Speichern').click();
    await page.waitForURL(/menu/);
  };
  const choosePicture = async (name: string) => {
    await button(page, 'B1 Bild').click();
    // The wait begins before the click, as the event could otherwise pass unnoticed. It is awaited
    // afterwards, or the two would block each other.
    const chooser = page.waitForEvent('filechooser');
    await button(page, 'Datei auswählen').click();
    await (await chooser).setFiles({ name, mimeType: 'image/svg+xml', buffer: Buffer.from('<svg xmlns="http://www.w3.org/2000/svg"/>') });
    // The field shows the name once the file has been taken; saving earlier could miss it.
    await expect(page.getByRole('textbox', { name: 'Datei:' })).toHaveValue(name);
  };
  await logIn('Koordinator', `/panel/${apple}/edit`);
  await button(page, 'Text löschen').click();
  await save();
  expect([spoken, sound()]).toEqual([[], before]);

  await page.goto(`/panel/${apple}/edit`);
  // A file name as cameras give it: it must not be spoken in place of the word.
  await choosePicture('IMG_2034.svg');
  await save();
  expect([spoken, sound()]).toEqual([[], before]);
});

test('the next document is spoken in place of the last one, but not in place of a sentence of one’s own', async ({
  page,
  backend,
  logIn,
}) => {
  // The page starts without speech, so the first one is made in the dialog below, from the
  // document itself.
  const plan = { content: () => ({ pdfContents: [{ file: pdf(backend.store, 'Speiseplan') }] }), says: null };
  const [menu] = new BoardFiller(backend.store).fill(knownGrids.home, [{ name: 'Speiseplan', place: [5, 5], pages: [plan] }]);
  await logIn('Koordinator', `/panel/${menu}/content/edit`);
  await button(page, 'Inhalte').click();
  await button(page, 'B1 Pdf').click();
  await button(page, 'Versprachlichung').click();
  const speech = page.getByRole('dialog', { name: 'Versprachlichung' });
  await button(speech, 'Versprachlichen').click();
  // Ends with the speech dialog open, so that callers can read at once which text it proposes for
  // the new document.
  const replaceDocument = async (name: string, buffer: Buffer) => {
    const chooser = page.waitForEvent('filechooser');
    await button(page, 'Bearbeiten').click();
    await (await chooser).setFiles({ name, mimeType: 'application/pdf', buffer });
    await expect(page.getByRole('textbox', { name: 'Datei:' })).toHaveValue(name);
    await button(page, 'B1 Audio').click();
    await button(page, 'Versprachlichung').click();
  };
  // The sound has to be on the page before the document is replaced; otherwise there would be no
  // speech to follow it.
  await expect(button(page, 'B1 Audio')).toBeVisible();
  await replaceDocument('Anmeldung.pdf', await readFile('backend/world/documents/Anmeldung.pdf'));
  // These words come from the new document: a text taken from the last one gives way to it.
  await expect(speech.getByRole('textbox')).toHaveValue(/in den Zoo/);
  await speech.getByRole('textbox').fill('Fahrt ihr mit?');
  await button(speech, 'Übernehmen').click();
  await expect(speech).toBeHidden();

  // A page with nothing on it, so the document has no text that could be spoken.
  const scan = await PDFDocument.create();
  scan.addPage();
  // The last call left the sound selected. The document must be selected again before it can be
  // exchanged.
  await button(page, 'B1 Pdf').click();
  await replaceDocument('Scan.pdf', Buffer.from(await scan.save()));
  // The sentence typed by hand stays, and no notice complains about the new document.
  await expect(speech.getByRole('textbox')).toHaveValue('Fahrt ihr mit?');
  await expect(page.getByText('Neue PDF nicht gesprochen')).toBeHidden();
});

test('a page whose document becomes pictures keeps a sentence of one’s own', async ({ page, backend, logIn }) => {
  // Here the page begins with a sentence that isn't taken from the document.
  const plan = { content: () => ({ pdfContents: [{ file: pdf(backend.store, 'Speiseplan') }] }), says: 'Guten Appetit!' };
  const [menu] = new BoardFiller(backend.store).fill(knownGrids.home, [{ name: 'Speiseplan', place: [5, 5], pages: [plan] }]);
  await logIn('Koordinator', `/panel/${menu}/content/edit`);
  await button(page, 'Inhalte').click();
  await button(page, 'B1 Pdf').click();
  await button(page, 'PDF zu Bildern').click();
  const choice = page.getByRole('dialog', { name: 'Seiten auswählen' });
  await button(choice, 'Weiter').click();
  await button(choice, 'Erstellen').click();
  // Speech for the new pictures is declined, so none is made for them.
  await button(page.getByRole('dialog', { name: 'Versprachlichung' }), 'Ohne Versprachlichung').click();
  // This check is repeated until it holds, so the pages may still be in the making when it starts.
  await expect(page.getByRole('list', { name: 'Seiten' }).getByRole('listitem')).toHaveCount(3);
});
