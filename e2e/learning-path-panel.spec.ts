/*
 * These tests edit the tile by which participants recognise a learning path: its text, picture,
 * recording and layout. They work in the editor or in the list of paths and then look at the
 * stored content records, so that what is shown and what is saved are both checked. The first
 * follows an edit through a failed and a repeated save, the second follows a name into the text of
 * the tile and its transcription, and the third covers pasting and a tile that fails to load.
 */
import type { Page } from '@playwright/test';
import type { QuestionContentRecord } from '../app/model/mappers/records/media.record';
import { LearningPaths } from '../backend/learning/learning-paths';
import { expectAccessible } from './support/accessibility';
import { breakOnce } from './support/network';
import { expect, test } from './support/test';

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
const text = (page: Page) => page.getByRole('textbox', { name: 'Text' });
const editor = '/learning-path/edit-panel/1';

test('staff change the face of a learning path', async ({ page, logIn, backend }) => {
  const panel = () => backend.store.records<QuestionContentRecord & { id: number }>('simple contents').get(1)!;
  const before = panel();
  await logIn('Koordinator', '/learning-path-management');
  await page.getByRole('row', { name: 'Frühstück machen' }).click({ button: 'right' });
  await page.getByRole('menuitem', { name: 'Tastendesign bearbeiten' }).click();
  await expect(text(page)).toBeFocused();
  await expectAccessible(page);

  // The text that was there is gone after typing, so it must have been selected on arrival. The
  // blanks around the word must not be stored either: the record is compared with plain "Morgens"
  // below.
  await page.keyboard.type(' Morgens ');
  await text(page).click();
  await button(page, 'Fettgedruckt').click();
  await expect(text(page)).toHaveText('Morgens');
  await expect(text(page)).toHaveCSS('font-weight', '700');
  await button(page, 'Position anpassen').click();
  await expect(page.getByRole('group', { name: 'Position' }).getByRole('button', { disabled: true })).toHaveCount(2);
  await button(page, 'Oben').click();
  await page.keyboard.press('Escape');

  const picture = page.getByRole('button', { name: 'Bild bearbeiten' });
  await picture.click();
  // The waiting starts before the click; started after it, the event could already have passed.
  const chooser = page.waitForEvent('filechooser');
  await button(page, 'Bilddatei hochladen').click();
  await (await chooser).setFiles('assets/icons/home.svg');
  await expect(picture.locator('img')).toHaveAttribute('src', /^(blob|data):/);
  await button(page, 'Audio bearbeiten').click();
  await button(page, 'Audio entfernen').click();
  await button(page, 'Ja').click();
  await expect(button(page, 'Aufnahme')).toBeVisible();

  await breakOnce(page, '**/learning-path/1/panel');
  await button(page, 'Speichern').click();
  await expect(page.getByText('Die Taste konnte nicht gespeichert werden.')).toBeVisible();
  // The failed save must leave the record as it was, while the editor keeps the changes: the next
  // save succeeds without repeating a step.
  expect(panel()).toEqual(before);
  await button(page, 'Speichern').click();
  await page.waitForURL(/learning-path-management/);
  expect(panel()).toMatchObject({
    textContent: { text: 'Morgens', style: { bold: true } },
    style: { mainContentPosition: 'center', textContentPosition: 'top-middle' },
  });
  expect(panel().audioContent).toBeFalsy();
  expect(panel().pictureContent?.file).not.toBe(before.pictureContent?.file);
});

test('a copied path shows and says its own name to a participant, and a renamed one its new one', async ({
  page,
  backend,
  logIn,
  logInElsewhere,
}) => {
  const { allocations, paths } = new LearningPaths(backend.store);
  const faces = backend.store.records<QuestionContentRecord & { id: number }>('simple contents');
  // Finds a path by its name, follows it to its tile and gives the shown and the transcribed text.
  // For "Abendbrot machen" both must equal that name; if no tile is found, both are undefined and
  // the comparison in saveAs fails.
  const wordsOf = (name: string) => {
    const face = faces.get(paths.where('name', name)[0]?.displayPanelContentId ?? 0);
    return [face?.textContent?.text, face?.audioContent?.transcriptionData?.text];
  };
  const pathRow = (name: string) => page.getByRole('row', { name });
  const saveAs = async (name: string) => {
    await page.getByLabel('Name').fill(name);
    await button(page, 'Speichern').click();
    await expect(pathRow(name)).toBeVisible();
    expect(wordsOf(name)).toEqual([name, name]);
  };
  await logIn('Bildungsbegleiter', '/learning-path-management');
  await pathRow('Frühstück machen').click({ button: 'right' });
  await page.getByRole('menuitem', { name: 'Duplizieren' }).click();
  await saveAs('Abendbrot machen');
  const copy = paths.where('name', 'Abendbrot machen')[0]!;
  // Allocation 1 now leads to the copy, so renaming the original afterwards must not change what
  // the participant's device shows.
  const { gridId } = allocations.change(1, { learningPathId: copy.id })!;
  await pathRow('Frühstück machen').dblclick();
  await breakOnce(page, '**/core/tts'); // the next name has to be spoken all the same
  await saveAs('Frühstück am Samstag');
  await expect(page.getByText('Neuer Text noch nicht gesprochen')).toBeVisible();
  await pathRow('Frühstück am Samstag').dblclick();
  await saveAs('Frühstück am Sonntag');
  const device = await logInElsewhere('Tom Krause', `/menu/${gridId}`);
  await expect(device.locator('learningpath-learning-path-allocation-panel').getByText('Abendbrot machen')).toBeVisible();

  // Without a tile that can be read, its name is enough.
  faces.remove(copy.displayPanelContentId!);
  await pathRow('Abendbrot machen').click({ button: 'right' });
  await page.getByRole('menuitem', { name: 'Duplizieren' }).click();
  await button(page, 'Speichern').click();
  // A row is found by a part of its name, so "Abendbrot machen" would match both rows by now; the
  // full name of the new copy matches one.
  await expect(pathRow('Abendbrot machen - Kopie')).toBeVisible();
});

test('pasted texts leave their looks behind, and a face that could not be read is not replaced', async ({ page, logIn }) => {
  await logIn('Koordinator', editor);
  await expect(text(page)).toBeFocused();
  await text(page).evaluate((element) => {
    // Marks the nine letters of "Frühstück" and leaves " machen" standing. This needs the text to
    // be the first child node of the element.
    getSelection()?.setBaseAndExtent(element.firstChild!, 0, element.firstChild!, 'Frühstück'.length);
    const clipboardData = new DataTransfer();
    clipboardData.setData('text/html', '<b>Abendbrot </b>');
    clipboardData.setData('text/plain', 'Abendbrot ');
    // An event made by a script causes no paste by the browser itself, so whatever changes in the
    // text comes from the editor's own handler.
    element.dispatchEvent(new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true }));
  });
  // Two blanks: one was pasted, the other stood before "machen" already. The markup is compared
  // because a text comparison would fold the blanks and hide a tag left behind.
  expect(await text(page).innerHTML()).toBe('Abendbrot  machen');
  expect(await page.evaluate(() => String(getSelection()))).toBe('Abendbrot');
  await page.keyboard.press('Control+z');
  await expect(text(page)).toHaveText('Frühstück machen');

  // The route outlives the reload, so the content fails to load. Saving has to be blocked then, or
  // an empty face could replace the stored one.
  await page.route('**/simple-common-contents/*', (route) => route.fulfill({ status: 500 }));
  await page.reload();
  await expect(page.getByText('Der Inhalt der Taste konnte nicht geladen werden.')).toBeVisible();
  await expect(button(page, 'Speichern')).toBeDisabled();
});
