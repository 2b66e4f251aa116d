/*
 * Takes an exercise through its whole life: staff make it in the H5P editor, change it, discard a
 * change, and a participant solves it. After each part the store is asked, not just the screen,
 * because a change accepted in the dialog belongs to the page being edited and only counts once
 * that page is saved. The steps build on each other, so their order can't be changed.
 */
import type { Locator, Page } from '@playwright/test';
import { Boards, type StoredPanel } from '../backend/boards/boards';
import type { Exercise } from '../backend/exercises/exercise';
import { expectAccessible } from './support/accessibility';
import { expect, test } from './support/test';

const button = (place: Page | Locator, name: string) => place.getByRole('button', { name, exact: true });

test('staff make an exercise in the H5P editor and change it, and participants solve it', async ({ page, backend, logIn }) => {
  const { id } = backend.store.records<StoredPanel>('panels').where('name', 'Wochenplan')[0];
  const exercises = backend.store.records<Exercise>('exercises');
  const address = `/panel/${id}/content/edit`;
  await page.setViewportSize({ width: 1600, height: 900 });
  await logIn('Koordinator', address);

  // Without its script the editor can't load. The block is lifted before the second try, so the
  // same dialog must recover without being opened anew.
  await page.route('**/editor.js', (route) => route.abort());
  await button(page, 'Aufgaben: Auswahl').click();
  await page.getByRole('menuitem', { name: 'H5P', exact: true }).click();
  const dialog = page.getByRole('dialog', { name: 'H5P' });
  await expect(dialog.getByText('Der H5P-Editor konnte nicht geladen werden.')).toBeVisible();
  await expect(button(dialog, 'Übernehmen')).toBeDisabled();
  await page.unroute('**/editor.js');
  await button(dialog, 'Erneut versuchen').click();

  // The editor sits in a frame within a frame. A frame locator is looked up at each use, so
  // `fields` also works for the dialogs opened later.
  const fields = dialog.frameLocator('iframe').frameLocator('iframe');
  await fields.getByLabel('Titel').fill('Tiere');
  await fields.getByLabel('Frage').fill('Wer bellt?');
  await fields.getByLabel('Antwort').first().fill('Hund');
  await fields.getByLabel('Antwort').last().fill('Katze');
  await button(dialog, 'Übernehmen').click();
  // No answer is marked as right yet, so the exercise is refused. The dialog stays open with what
  // was typed, and one check mark is enough to go on.
  await expect(page.getByText('Die H5P-Aufgabe konnte nicht gespeichert werden.')).toBeVisible();
  await fields.getByLabel('Richtig').first().check();
  // The page's keys are quiet behind the dialog.
  await fields.getByLabel('Richtig').first().press('Delete');
  await expectAccessible(page);
  // The added question stays empty. It must neither block the saving nor count: `maxPoints` is
  // still 1 below.
  await fields.getByRole('button', { name: 'Frage hinzufügen' }).click(); // by mistake
  await button(dialog, 'Übernehmen').click();
  await expect(dialog).toBeHidden();
  // The editor's libraries must stay in their frames and leave no globals in the window of the
  // application.
  expect(await page.evaluate(() => Object.keys(window).filter((name) => /H5P|jQuery/i.test(name)))).toEqual([]);

  await button(page, 'Bearbeiten').click();
  await expect(fields.getByLabel('Frage')).toHaveValue('Wer bellt?');
  await page.waitForTimeout(300); // somebody reads it
  await fields.getByLabel('Frage').fill('Wer sagt Wau?');
  await button(dialog, 'Schließen').click();
  // The question about unsaved changes may have either role. It opened last, so the last match is
  // the one on top. "Nein" keeps the editor open with the new text.
  await button(page.getByRole('alertdialog').or(page.getByRole('dialog')).last(), 'Nein').click();
  await button(dialog, 'Übernehmen').click();
  await button(page, 'Speichern').click();
  await page.waitForURL(/menu/);

  // The exercise lies in the first cell of the first page, and the page only refers to it by
  // `h5pContentId`; the contents are looked up separately.
  const task = new Boards(backend.store).pages.get(id)!.pages[0].layoutContent.cells[0].content.h5pTaskContent!;
  expect(task).toMatchObject({ library: 'Dadez.Choice', maxPoints: 1, textContent: { text: 'Tiere' } });
  expect(exercises.get(task.h5pContentId)?.params).toMatchObject({ question: 'Wer sagt Wau?' });

  // Whoever thinks better of it has changed nothing.
  await page.goto(address);
  await button(page, 'B1 H5P').click();
  await button(page, 'Bearbeiten').click();
  await fields.getByLabel('Frage').fill('Wer miaut?');
  await button(dialog, 'Übernehmen').click();
  await expect(dialog).toBeHidden();
  // The dialog has taken the new question over, but the page is left without saving. The stored
  // exercise must still hold the old one.
  await button(page, 'Abbrechen').click();
  await page.waitForURL(/menu/);
  expect(exercises.get(task.h5pContentId)?.params).toMatchObject({ question: 'Wer sagt Wau?' });
  await button(page, 'Wochenplan').click();
  // Whether one or several answers may be chosen decides which of the two roles the option has,
  // and either will do.
  await page
    .getByRole('radio', { name: 'Hund' })
    .or(page.getByRole('checkbox', { name: 'Hund' }))
    .click();
});
