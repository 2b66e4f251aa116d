/*
 * Follows a video recording from the refused camera to the stored file. The permission is granted
 * only after the dialog has asked for it, so both states are seen in one run. After the recording
 * is named and taken over, its volume is set and the page saved. Only then are the page and its
 * file read from the store.
 */
import type { Locator, Page } from '@playwright/test';
import type { StoredPages, StoredPanel } from '../backend/boards/boards';
import type { StoredFile } from '../backend/media/files';
import { expectAccessible } from './support/accessibility';
import { withDevices } from './support/camera';
import { expect, test } from './support/test';

test.use({ ...withDevices, viewport: { width: 1600, height: 900 } });

const button = (place: Page | Locator, name: string) => place.getByRole('button', { name, exact: true });

test('staff record a video for a page, once they have allowed the camera', async ({ page, context, backend, logIn }) => {
  const { store } = backend;
  const [{ id }] = store.records<StoredPanel>('panels').where('name', 'Wochenplan');
  await logIn('Koordinator', `/panel/${id}/content/edit`);
  await button(page, 'Video: Auswahl').click();
  await page.getByRole('menuitem', { name: 'Video aufnehmen', exact: true }).click();
  const dialog = page.getByRole('dialog', { name: 'Video Aufnahme' });
  await expect(dialog.getByRole('alert')).toContainText('braucht Dadez Zugang zu Ihrer Webcam');
  await context.grantPermissions(['camera', 'microphone']);
  await button(dialog, 'Erneut versuchen').click();
  await expect(dialog.getByLabel('Bild der Webcam')).toBeVisible();
  await expectAccessible(page);

  await button(dialog, 'Video aufnehmen').click();
  // Makes sure that at least a second has been recorded before it is stopped.
  await expect(dialog.getByText('00:01')).toBeVisible();
  await button(dialog, 'Aufnahme beenden').click();
  const naming = page.getByRole('dialog', { name: 'Dateiname' });
  await naming.getByRole('textbox').fill('Gruß');
  await button(naming, 'Übernehmen').click();
  await expect(naming).toBeHidden();
  await expect(dialog.getByLabel('Aufgenommenes Video')).toBeVisible();
  await expect(button(dialog, 'Video aufnehmen')).toBeDisabled();
  // One stray click loses nothing.
  for (const name of ['Video entfernen', 'Abbrechen']) {
    // Each of the two buttons asks first, and "Nein" keeps the recording. The question must be
    // gone before the next button is clicked.
    await button(dialog, name).click();
    await button(page, 'Nein').click();
    await expect(button(page, 'Nein')).toBeHidden();
  }
  await button(dialog, 'Übernehmen').click();
  await expect(page.getByRole('textbox', { name: 'Datei' })).toHaveValue('Gruß.webm');

  const volume = page.getByRole('spinbutton', { name: 'Lautstärke' });
  await volume.click();
  await volume.pressSequentially('40');
  await expect(volume).toHaveValue('40%');
  // Another click places the cursor, where there is no room for more.
  await page.waitForTimeout(600); // no double click
  await volume.click();
  await volume.pressSequentially('35');
  await page.keyboard.press('Tab');
  await button(page, 'Speichern').click();
  await page.waitForURL(/menu/);
  const [video] = store.records<StoredPages>('pages').get(id)!.pages[0].layoutContent.cells[0].content.videoContents;
  // Typed as 35 percent, stored as a fraction. The second entry has replaced the 40.
  expect(video.volume).toBe(0.35);
  // The page refers to the file with a leading "m", which has to be removed to get the key of its
  // record.
  const file = store.records<StoredFile>('files').get(video.manifestFile.replace(/^m/, ''));
  expect(file).toMatchObject({ name: 'Gruß', extension: 'webm' });
});
