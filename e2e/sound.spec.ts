/*
 * Checks sounds by what the page really plays or records, with the browser set up by
 * `withDevices`. The first test holds a tile and measures its sound. The others work on the tab
 * for the sounds that follow an answer: one makes two sounds, saves them and plays one after a
 * reload, the other meets a refused microphone. `listen` is called before the page is loaded that
 * shall be heard, so a reload follows it where a page is already open.
 */
import type { Locator, Page } from '@playwright/test';
import { withDevices } from './support/camera';
import { listen } from './support/sounds';
import { expect, test } from './support/test';

test.use(withDevices);

test('a tile that is held down speaks, and is heard to its end', async ({ page, logIn }) => {
  const sounds = await listen(page);
  await logIn('Betrachter');
  await page.locator('frontend-panel', { hasText: 'Essen und Trinken' }).hover();
  // The button is never released, so the sound has to start and end while the tile is held.
  await page.mouse.down();

  // Comparing the whole list also rules out a second sound.
  await expect.poll(async () => (await sounds()).map(({ hasEnded }) => hasEnded)).toEqual([true]);
  const [{ seconds, loudness }] = await sounds();
  expect(seconds).toBeGreaterThan(0.5);
  expect(loudness).toBeGreaterThan(0.1);
});

test.describe('staff make the sounds that follow an answer', () => {
  // Without `exact`, Playwright would also accept names that merely contain this one.
  const button = (place: Page | Locator, name: string) => place.getByRole('button', { name, exact: true });
  const sound = (page: Page, label: string) => page.locator('frontend-editor-audio-config', { hasText: `${label}:` });
  const openTab = (page: Page) => page.getByRole('tab', { name: 'Lernsystem' }).click();
  const fileName = (page: Page, label: string) => sound(page, label).getByRole('textbox', { name: label });

  test('by speaking, recording and cutting', async ({ page, context, logIn }) => {
    await context.grantPermissions(['microphone']);
    await logIn('Koordinator', '/system-management');
    await openTab(page);

    await button(sound(page, 'Richtig'), 'Versprachlichung').click();
    const speech = page.getByRole('dialog', { name: 'Versprachlichung' });
    await speech.getByRole('combobox', { name: 'Stimme' }).click();
    await page.getByRole('option').last().click();
    await speech.getByRole('textbox').fill('Gut gemacht!');
    await button(speech, 'Übernehmen').click();
    await expect(fileName(page, 'Richtig')).toHaveValue(/mp3$/);

    await button(sound(page, 'Falsch'), 'Audio aufnehmen').click();
    const recorder = page.getByRole('dialog', { name: 'Audio aufnehmen' });
    await recorder.getByLabel('Dateiname:').fill('Noch einmal.webm');
    await button(recorder, 'Aufnahme starten').click();
    // Waits for two seconds of recording. Cutting off 0.5 at the start then leaves about 1.5, well
    // above the 0.5 that is asked for at the end.
    await expect(recorder.getByRole('timer')).toHaveText(/0:0?2/);
    await button(recorder, 'Aufnahme beenden').click();
    await recorder.getByLabel('Anfang').fill('0,5');
    // Leaving the field fires its change event, which filling alone does not.
    await recorder.getByLabel('Anfang').press('Tab');
    await button(recorder, 'Übernehmen').click();
    // Just the beginning is compared, so the ending of the file name may differ from what was
    // typed.
    await expect(fileName(page, 'Falsch')).toHaveValue(/^Noch einmal/);

    await button(page, 'Speichern').click();
    await expect(page.getByText('Die Änderungen für Audios wurden gespeichert')).toBeVisible();
    await page.reload();
    await openTab(page);
    await expect(fileName(page, 'Richtig')).toHaveValue(/mp3$/);
    await expect(fileName(page, 'Teilweise')).toHaveValue('Teilweise richtig.mp3'); // the other one stays
    // Listening starts after the checks of the saved names, and the second reload lets it take
    // hold. What is played then comes from what was saved, not from the recorder.
    const sounds = await listen(page);
    await page.reload();
    await openTab(page);
    await button(sound(page, 'Falsch'), 'Audio abspielen').click();
    await expect.poll(async () => (await sounds())[0]?.seconds ?? 0).toBeGreaterThan(0.5);
  });

  test('and are told when the microphone is refused', async ({ page, context, logIn }) => {
    // Takes back whatever was granted to this context, before the page asks for the microphone.
    await context.clearPermissions();
    await logIn('Koordinator', '/system-management');
    await openTab(page);
    await button(sound(page, 'Richtig'), 'Audio aufnehmen').click();
    const recorder = page.getByRole('dialog', { name: 'Audio aufnehmen' });
    await button(recorder, 'Aufnahme starten').click();
    await expect(recorder.getByRole('alert')).toHaveText('Um diese Funktion zu nutzen, braucht Dadez Zugang zu Ihrem Mikrofon');
  });
});
