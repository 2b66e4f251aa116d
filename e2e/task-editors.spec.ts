import type { Locator, Page } from '@playwright/test';
import { Boards } from '../backend/boards/boards';
import type { Backend } from '../backend/server';
import { tileAt } from '../backend/world/tiles';
import { expectAccessible } from './support/accessibility';
import { expect, test } from './support/test';

const button = (place: Page | Locator, name: string) => place.getByRole('button', { name, exact: true });

/** Opens the first page of a panel of tasks in the editor, and there its task. */
async function editTask(page: Page, kind: string, header: string): Promise<Locator> {
  await button(page, 'Inhalte').click();
  await page.getByText(kind, { exact: true }).click();
  await button(page, 'Bearbeiten').click();
  const editor = page.getByRole('dialog', { name: header });
  await expect(editor).toBeVisible();
  return editor;
}

const editorOf = (backend: Backend, tile: string) =>
  `/panel/${tileAt(new Boards(backend.store), 'Lernen', 'Aufgaben', tile).id}/content/edit`;

async function write(panel: Locator, text: string): Promise<void> {
  await panel.getByRole('textbox').click();
  await panel.getByRole('textbox').fill(text);
}

test('staff change what can be chosen, and participants find it changed', async ({ page, logIn, backend }) => {
  await logIn('Koordinator', editorOf(backend, 'Auswählen'));
  const editor = await editTask(page, 'Multiple Choice Test', 'Multiple Choice Editor');
  const answer = (number: number) => editor.getByRole('group', { name: `Antwort ${number}`, exact: true });
  await expectAccessible(page);

  await write(editor.getByRole('group', { name: 'Frage' }), 'Wer sagt Wau?');
  await button(editor, 'Löschen: Antwort 4').click();
  await button(editor, 'Antwort hinzufügen').click();
  await expect(answer(4).getByRole('textbox')).toBeHidden();
  await button(editor, 'Text hinzufügen: Antwort 4').click();
  await write(answer(4), 'Welpe');
  await editor.getByRole('checkbox', { name: 'Korrekt?' }).nth(1).uncheck();
  await expect(button(editor, 'Übernehmen')).toBeDisabled();
  await expect(editor.getByText('Es muss mindestens eine Antwort als "Korrekt" markiert werden.')).toBeVisible();
  await editor.getByRole('checkbox', { name: 'Korrekt?' }).nth(3).check();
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
  const [stored] = new Boards(backend.store).pages.get(panel().id)?.pages ?? [];
  const contents = stored?.layoutContent.cells.flatMap(({ content }) => content) ?? [];
  const task = contents.find(({ multipleChoiceContent }) => multipleChoiceContent)?.multipleChoiceContent;
  expect(task?.answers.map(({ correct, textContent }) => [textContent?.text, correct])).toEqual([
    ['Katze', false],
    ['Hund', false],
    ['Kuh', false],
    ['Welpe', true],
  ]);
  expect(task?.thumbnailURL).toBeTruthy();
});

test('staff put answers in another order, and move a category away', async ({ page, logIn, backend }) => {
  await logIn('Koordinator', editorOf(backend, 'Ordnen'));
  const ordering = await editTask(page, 'Sortieraufgabe', 'Sortieraufgabe Editor');
  const texts = (place: Locator) => place.getByRole('textbox').allTextContents();
  const [question, first, second, ...others] = await texts(ordering);
  await button(ordering, 'Antwort 1 verschieben').press('ArrowRight');
  expect(await texts(ordering)).toEqual([question, second, first, ...others]);
  await button(ordering, 'Löschen: Antwort 1').click();
  expect(await texts(ordering)).toEqual([question, first, ...others]);
  await button(ordering, 'Übernehmen').click();
  await button(page, 'Speichern').click();
  await page.waitForURL(/menu/);

  await page.goto(editorOf(backend, 'Sortieren'));
  const sorting = await editTask(page, 'Kategoriezuordnung', 'Kategoriezuordnung Editor');
  await button(sorting, 'Löschen: Kategorie 1').click();
  await button(sorting, 'Kategorie hinzufügen').click();
  await button(sorting, 'Element hinzufügen: Kategorie 3').click();
  await button(sorting, 'Text hinzufügen: Kategorie 3, Element 1').click();
  const expected = await texts(sorting);
  expect(expected.slice(-2)).toEqual(['Kategorie 3', 'Neuer Text']);
  await button(sorting, 'Übernehmen').click();
  await button(page, 'Bearbeiten').click();
  await expect.poll(() => texts(sorting)).toEqual(expected);
  await button(sorting, 'Abbrechen').click();
  await expect(sorting).toBeHidden();
});
