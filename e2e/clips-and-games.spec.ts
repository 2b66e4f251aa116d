/*
 * Takes staff through putting a clip, a clip in a box on a picture, and a game onto an empty page.
 * The course is alike each time: add the content, open it again, save, then read the stored cell
 * from the backend. That read has to come after the return to the menu, when the save is done. Two
 * of the tests then open the page and look for the content in its frame.
 */
import type { Locator, Page } from '@playwright/test';
import { Boards } from '../backend/boards/boards';
import type { StoredPanel } from '../backend/boards/boards';
import type { Backend } from '../backend/server';
import { expectAccessible } from './support/accessibility';
import { expect, test } from './support/test';

const drawing = '<svg xmlns="http://www.w3.org/2000/svg" width="400" height="300"><rect width="400" height="300" fill="gold"/></svg>';
const picture = { name: 'Sonne.svg', mimeType: 'image/svg+xml', buffer: Buffer.from(drawing) };
/**
 * The pattern that checks the link after reopening spells this id out, so both have to change
 * together.
 */
const clip = 'aqz-KE-bpKQ';

const button = (place: Page | Locator, name: string) => place.getByRole('button', { name, exact: true });
const checkbox = (place: Locator, name: string) => place.getByRole('checkbox', { name, exact: true });

/** A panel that nobody has given any pages yet. */
const emptyPanel = ({ store }: Backend) => store.records<StoredPanel>('panels').where('name', 'Wochenplan')[0].id;
/**
 * Looks at the first cell of the first page straight in the store. On a panel without pages this
 * throws, so it is called after a save.
 */
const contentOf = ({ store }: Backend, id: number) => new Boards(store).pages.get(id)!.pages[0].layoutContent.cells[0].content;

async function add(page: Page, menu: string, ...path: string[]): Promise<void> {
  await button(page, `${menu}: Auswahl`).click();
  // One entry after the other, because each click opens the list that holds the next one.
  for (const name of path) await page.getByRole('menuitem', { name, exact: true }).click();
}

async function save(page: Page): Promise<void> {
  await button(page, 'Speichern').click();
  await page.waitForURL(/menu/);
}

test.use({ viewport: { width: 1600, height: 900 } });

test('staff put a clip of the video platform onto a page, change it, and participants see it', async ({ page, backend, logIn }) => {
  const id = emptyPanel(backend);
  await logIn('Koordinator', `/panel/${id}/content/edit`);
  await add(page, 'Video', 'YouTube Video');
  const editor = page.getByRole('dialog', { name: 'YouTube Video Editor' });
  await expect(checkbox(editor, 'Automatisch Abspielen')).toBeChecked();
  const link = editor.getByRole('textbox', { name: 'YouTube Link' });
  await link.fill('https://example.org/clip');
  // While somebody is still typing, the link is not called invalid; the message comes when the
  // field loses focus.
  await expect(editor.getByText('Der Link ist ungültig.')).toBeHidden();
  await link.blur();
  await expect(editor.getByText('Der Link ist ungültig.')).toBeVisible();
  await expect(button(editor, 'Übernehmen')).toBeDisabled();
  await link.fill(`https://www.youtube.com/watch?v=${clip}&t=3`);
  await expectAccessible(page);
  await button(editor, 'Übernehmen').click();

  await button(page, 'Bearbeiten').click();
  // The part `&t=3` has gone: the link now ends with the id.
  await expect(link).toHaveValue(/aqz-KE-bpKQ$/);
  await checkbox(editor, 'Stummschalten').check();
  await editor.getByRole('combobox', { name: 'Untertitelsprache' }).click();
  await page.getByRole('searchbox').fill('engl');
  await page.getByRole('option', { name: 'English' }).click();
  await button(editor, 'Übernehmen').click();
  await save(page);
  // An array must match in length, too: one clip, so editing changed the first instead of adding
  // another. `English` is stored as `en`.
  expect(contentOf(backend, id).youTubeContents).toMatchObject([{ videoId: clip, mute: true, closedCaptionsLanguage: 'en' }]);
  await button(page, 'Wochenplan').click();
  await expect(page.frameLocator('iframe[title="Video"]').locator('video')).toBeVisible();
});

test('a clip on a picture takes any web address, and keeps what it has when somebody thinks better of it', async ({
  page,
  backend,
  logIn,
}) => {
  const id = emptyPanel(backend);
  await logIn('Koordinator', `/panel/${id}/content/edit`);
  const chooser = page.waitForEvent('filechooser');
  await button(page, 'Bild').click();
  await (await chooser).setFiles(picture);
  await add(page, 'Interaktive\u00a0Boxen', 'Videobox', 'Externes Video hinzufügen');
  const editor = page.getByRole('dialog', { name: 'Webvideobox Embed Generator' });
  const link = editor.getByRole('textbox', { name: 'Link' });
  // An address that would run a script is not a web address and must keep the button disabled.
  await link.fill('javascript:alert(1)');
  await expect(button(editor, 'Übernehmen')).toBeDisabled();
  await link.fill(`https://youtu.be/${clip}`);
  await checkbox(editor, 'Stummschalten').check();
  await button(editor, 'Übernehmen').click();

  await button(page, 'Bearbeiten').click();
  await expect(checkbox(editor, 'Stummschalten')).toBeChecked();
  await link.fill('https://example.org/video.mp4');
  // The page's keys are quiet behind the dialog.
  await checkbox(editor, 'Stummschalten').press('Delete');
  await button(editor, 'Abbrechen').click();
  await save(page);
  const [{ boxedWebVideoContents }] = contentOf(backend, id).pictureWithContents;
  // The short link has become an embed address, with `mute=1` somewhere behind the question mark.
  // `example.org` here would mean that cancelling kept the new address; an empty list, that Delete
  // had removed the box.
  expect(boxedWebVideoContents.map(({ webContent }) => webContent?.url)).toEqual([
    expect.stringMatching(new RegExp(`/embed/${clip}\\?.*mute=1`)),
  ]);
});

test('staff choose a game from the catalogue, and participants play it', async ({ page, backend, logIn }) => {
  const id = emptyPanel(backend);
  // Set before the selection opens, so that the first load of the catalogue fails; it is lifted
  // before the retry.
  await page.route('**/db.json', (route) => route.abort());
  await logIn('Koordinator', `/panel/${id}/content/edit`);
  await button(page, 'Spiele').click();
  const choice = page.getByRole('dialog', { name: 'Spielauswahl' });
  await expect(choice.getByText('Die Spiele konnten nicht geladen werden.')).toBeVisible();
  await page.unroute('**/db.json');
  await button(choice, 'Erneut versuchen').click();

  await button(choice, 'Nach Kategorien filtern').click();
  await page.getByRole('checkbox', { name: 'Tiere' }).check();
  // Escape closes the filter's list but must leave the dialog open, as the game is chosen in it
  // next.
  await page.keyboard.press('Escape');
  await choice.getByRole('option', { name: 'Paare finden' }).click();
  await expect(choice.getByRole('option')).toHaveCount(1);
  await expect(choice.getByText('Decken Sie immer zwei Karten auf.')).toBeVisible();
  await expectAccessible(page);
  await button(choice, 'Speichern').click();

  await button(page, 'Bearbeiten').click();
  // Delete belongs to the search field here. If the page behind took it, the game would be missing
  // from the stored content checked below.
  await choice.getByRole('textbox', { name: 'Suchleiste' }).press('Delete');
  await button(choice, 'Abbrechen').click();
  await expect(choice).toBeHidden();
  await save(page);
  expect(contentOf(backend, id).gameContents).toMatchObject([{ name: 'Paare finden' }]);
  await button(page, 'Wochenplan').click();
  await expect(page.locator('iframe').first().contentFrame().getByText('Finde die Paare!')).toBeVisible();
});
