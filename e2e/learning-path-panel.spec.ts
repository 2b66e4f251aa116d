import type { Page } from '@playwright/test';
import type { QuestionContentRecord } from '../app/model/mappers/records/media.record';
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

test('pasted texts leave their looks behind, and a face that could not be read is not replaced', async ({ page, logIn }) => {
  await logIn('Koordinator', editor);
  await expect(text(page)).toBeFocused();
  await text(page).evaluate((element) => {
    getSelection()?.setBaseAndExtent(element.firstChild!, 0, element.firstChild!, 'Frühstück'.length);
    const clipboardData = new DataTransfer();
    clipboardData.setData('text/html', '<b>Abendbrot </b>');
    clipboardData.setData('text/plain', 'Abendbrot ');
    element.dispatchEvent(new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true }));
  });
  expect(await text(page).innerHTML()).toBe('Abendbrot  machen');
  expect(await page.evaluate(() => String(getSelection()))).toBe('Abendbrot');
  await page.keyboard.press('Control+z');
  await expect(text(page)).toHaveText('Frühstück machen');

  await page.route('**/simple-common-contents/*', (route) => route.fulfill({ status: 500 }));
  await page.reload();
  await expect(page.getByText('Der Inhalt der Taste konnte nicht geladen werden.')).toBeVisible();
  await expect(button(page, 'Speichern')).toBeDisabled();
});
