/*
 * Builds and changes tiles and pages in the editor as staff do, and checks the result in the
 * store, on the board or in the player. Tests begin with a small board made for them or with a
 * tile of the example world, and find controls by their accessible names through the short helpers
 * at the top. Several make saving difficult: requests fail on purpose, a colleague saves in
 * between, or somebody wants to leave too early. What counts is that the work is still there
 * afterwards and has been stored exactly once.
 */
import type { FileChooser, Locator, Page } from '@playwright/test';
import { Boards } from '../backend/boards/boards';
import { tileAt } from '../backend/world/tiles';
import { expectAccessible } from './support/accessibility';
import { makeBoard } from './support/boards';
import { look, turnPage } from './support/hands';
import { breakOnce } from './support/network';
import { listen } from './support/sounds';
import { expect, test } from './support/test';

/**
 * The exact name keeps "Text" from matching "B1 Text". Given a dialog instead of the page, it
 * searches only in there.
 */
const button = (page: Page | Locator, name: string) => page.getByRole('button', { name, exact: true });
const entry = (page: Page, name: string) => page.getByRole('menuitem', { name, exact: true });
const cards = (page: Page) => page.getByRole('list', { name: 'Seiten' }).getByRole('listitem');

const openNewPageMenu = (page: Page) =>
  page.locator('frontend-editor-page-selection').getByRole('button', { name: 'Weitere Möglichkeiten' }).click();

/** A picture in one colour. */
const picture = (name: string, colour: string) => ({
  name,
  mimeType: 'image/svg+xml',
  buffer: Buffer.from(
    `<svg xmlns="http://www.w3.org/2000/svg" width="40" height="30"><rect width="40" height="30" fill="${colour}"/></svg>`,
  ),
});

/** Gives the chosen files to the next file chooser that opens. */
async function choose(page: Page, opener: Locator, files: Parameters<FileChooser['setFiles']>[0]): Promise<void> {
  // The wait has to begin before the click, or a chooser that opens at once would be missed.
  const chooser = page.waitForEvent('filechooser');
  await opener.click();
  await (await chooser).setFiles(files);
}

/**
 * Needs a board with at least one empty place, and ends in the editor of a tile that is not saved
 * yet.
 */
const makeTile = async (page: Page) => {
  await page.locator('frontend-empty-panel').first().click({ button: 'right' });
  await entry(page, 'Taste erstellen').click();
};

/**
 * Saves until the editor has been left, while everything that the service is asked fails once: either it refuses, or the
 * connection is gone. Gives what has failed.
 */
async function saveThroughFailures(page: Page): Promise<string[]> {
  // Serves as the memory of what must now succeed and as the result. It starts empty on every
  // call, so a second call in the same test makes the same steps fail once more.
  const failed: string[] = [];
  const requests = /\/core\//;
  await page.route(requests, (route) => {
    const request = route.request();
    // Drops the leading /core/ and any id, so that requests for different records count as one
    // step: /core/panels/12/panelcontent becomes panels/panelcontent.
    const resource = new URL(request.url()).pathname.replace(/^\/core\/|\/?\b(\d+|\w{24})\b/g, '');
    const step = `${request.method()} ${resource}`;
    // Lets through what has failed before, and reading of anything but panels.
    if (failed.includes(step) || (request.method() === 'GET' && !resource.startsWith('panels'))) return route.fallback();
    failed.push(step);
    // The length is already raised, so the first failure is a lost connection, the second a
    // refusal with status 500, and so on in turn.
    return failed.length % 2 ? route.abort() : route.fulfill({ status: 500, body: '' });
  });
  const hasLeft = () => !page.url().includes('edit');
  // Comes to an end because a step fails only once: each round either leaves the editor or adds a
  // new failure, and the number of steps is limited.
  for (;;) {
    const { length } = failed;
    await look(page);
    await button(page, 'Speichern').click();
    // Compares with the length from before the click, so an older failure is not taken for the
    // answer to this attempt.
    await expect.poll(() => hasLeft() || failed.length > length).toBe(true);
    if (hasLeft()) break;
    // The attempt is over only when the button can be used again. A click before that would not
    // start another one.
    await expect(button(page, 'Speichern')).toBeEnabled();
    await expect(page.getByText('Ihre Änderungen sind noch da.')).toBeVisible();
    const failedFiles = page.getByRole('dialog', { name: 'Taste wird aktualisiert' }).getByRole('button', { name: 'Schließen' });
    // The dialog does not come with every failure, so it is closed only if it is there, to clear
    // the way to the button.
    if (await failedFiles.last().isVisible()) await failedFiles.last().click();
  }
  // From here on requests reach the service undisturbed, for whatever the test does next.
  await page.unroute(requests);
  return failed;
}

test('a newcomer makes a panel with pages, pictures, sound and a task of an empty tile, and a participant plays it', async ({
  page,
  logIn,
  backend,
}) => {
  test.slow();
  const board = makeBoard(backend.store, { tiles: [['Haus', '']] });
  await logIn('Bearbeiter', `/menu/${board}`);
  await makeTile(page);
  await choose(page, button(page, 'Bild'), picture('Sonne.svg', 'gold'));
  await button(page, 'Text').click();
  await page.getByLabel('Text:').fill('Wetter');
  await button(page, 'Audio: Auswahl').click();
  await entry(page, 'Versprachlichung').click();
  const speech = page.getByRole('dialog', { name: 'Versprachlichung' });
  await button(speech, 'Eigener Text').click();
  await speech.getByRole('textbox', { name: 'Text:' }).fill('Wie wird das Wetter?');
  await button(speech, 'Übernehmen').click();
  // The file is named after the spoken text, with the question mark left out.
  await expect(page.getByRole('textbox', { name: 'Audio:' })).toHaveValue('Wie wird das Wetter.mp3');
  await button(page, 'Seitenbearbeitung').click();

  // A picture beside a text, for five seconds and on a colour of its own.
  await choose(page, button(page, 'Bild'), picture('Wolke.svg', 'silver'));
  await button(page, 'Layout bearbeiten').click();
  const layout = page.getByRole('dialog', { name: 'Layout Bearbeiten' });
  // Raises the number of columns by one. Only then is there a place in column 2 where an area can
  // be made.
  await layout.getByRole('spinbutton', { name: 'Spalten' }).press('ArrowUp');
  await button(layout, 'Bereich erstellen in Zeile 1, Spalte 2').click();
  await button(layout, 'Bestätigen').click();
  await expect(layout).toBeHidden();
  await button(page, 'Bereich 1').click();
  // The text that follows goes into the selected area, here the one beside the picture.
  await button(page, 'Bereich 2').click();
  await button(page, 'Text').click();
  await page.getByLabel('Text:').fill('Wolken');
  await button(page, 'Inhalte').click();
  await page.getByRole('button', { name: /Anzeigedauer/ }).click();
  await page.getByLabel('Anzeigedauer in Sekunden').fill('5');
  await page.keyboard.press('Enter');
  // The duration is to stay with this page: further down, interval 5 is expected on the page
  // itself. The test that answers "Ja" finds its value in the panel's settings instead.
  await button(page, 'Nein').click();
  await button(page, 'Einstellungen der Seite 1').click();
  const settings = page.getByRole('dialog', { name: 'Seiteneinstellungen' });
  await button(settings, 'Tastenfarbe').click();
  await settings.getByRole('switch', { name: 'Tastenfarbe überschreiben' }).click();
  await settings.getByRole('textbox', { name: 'Farbe für Normal' }).fill('#ffe0b2');
  await button(settings, 'Übernehmen').click();

  await button(page, 'Neue leere Seite').click();
  await choose(page, button(page, 'Pdf'), 'backend/world/documents/Packliste.pdf');
  await button(speech, 'Ohne Versprachlichung').click();
  // Waits until the document has been taken over, before the next page is made.
  await expect(button(page, 'Pdf')).toBeDisabled();

  await button(page, 'Neue leere Seite').click();
  await button(page, 'Weitere').click();
  await entry(page, 'Aufgaben').click();
  await entry(page, 'Multiple Choice Test').click();
  const task = page.getByRole('dialog', { name: 'Multiple Choice Editor' });
  await task.getByRole('textbox', { name: 'Text: Frage' }).fill('Was ist nass?');
  // Entries count from 0, the labels from 1.
  for (const [index, answer] of ['Regen', 'Sonne'].entries()) {
    await button(task, `Text hinzufügen: Antwort ${index + 1}`).click();
    await task.getByRole('textbox', { name: `Text: Antwort ${index + 1}` }).fill(answer);
  }
  await task.getByRole('checkbox', { name: 'Korrekt?' }).first().check();
  await button(task, 'Übernehmen').click();
  await expect(cards(page)).toHaveCount(3);
  await button(page, 'Speichern').click();
  await expect(page).toHaveURL(new RegExp(`/menu/${board}`));
  // The tile that the board was made with comes first, so the new one is the second.
  const [, { id }] = new Boards(backend.store).panels.where('parentGridId', board);
  // The colour was typed with six digits and is stored with eight, where ff at the end means
  // opaque.
  expect(new Boards(backend.store).pages.get(id)?.pages[0]).toMatchObject({ interval: 5, overridePanelColor_Normal: '#ffe0b2ff' });

  // Has to listen before the participant logs in, or the tile's speech could be missed.
  const heard = await listen(page);
  await logIn('Teilnehmer', `/menu/${board}`);
  await button(page, 'Wetter').click();
  await expect(page.getByText('1 / 3')).toBeVisible();
  expect((await heard()).length).toBeGreaterThan(0);
  // The first page lasts only five seconds and would otherwise turn by itself during the checks.
  await button(page, 'Pausieren').click();
  await expect(page.getByText('Wolken')).toBeVisible();
  await expect(page.locator('main img').first()).toBeVisible();
  await turnPage(page);
  await expect(page.getByText('2 / 3')).toBeVisible();
  await turnPage(page);
  await page.getByRole('checkbox', { name: 'Regen' }).click();
  await turnPage(page);
  // Two answers give two points although only one was ticked: leaving the wrong one alone counts
  // as well.
  await expect(page.getByText('Du hast 2 von 2 Punkten erreicht')).toBeVisible();
});

test('nothing is lost when the service fails once at each step of saving', async ({ page, logIn, backend }) => {
  test.slow();
  const board = makeBoard(backend.store, { tiles: [['Haus', '']] });
  await logIn('Bearbeiter', `/menu/${board}`);
  await makeTile(page);
  await choose(page, button(page, 'Bild'), picture('Mond.svg', 'silver'));
  await choose(page, button(page, 'Audio'), { name: 'Nacht.mp3', mimeType: '', buffer: Buffer.from('Nacht') });
  await button(page, 'Text').click();
  await page.getByLabel('Text:').fill('Mond');
  await button(page, 'Hintergrundmusik hinzufügen').click();
  const music = page.getByRole('dialog', { name: 'Hintergrundaudioeinstellungen' });
  await choose(page, button(music, 'Datei auswählen'), { name: 'Grillen.mp3', mimeType: '', buffer: Buffer.from('Grillen') });
  await button(music, 'Übernehmen').click();
  // Order and further steps are left open, but each step listed must have been tried and have
  // failed once. A missing one would mean that its failure was never put to the test.
  expect(await saveThroughFailures(page)).toEqual(
    expect.arrayContaining([
      'GET panels',
      'POST files/audios',
      'POST contents/audios',
      'PUT panels/settings',
      'POST files/pictures',
      'PUT panels/panelcontent',
      'PUT panels/name',
    ]),
  );
  const boards = new Boards(backend.store);
  const [, { id, name, settings, panelContentDescriptors }] = boards.panels.where('parentGridId', board);
  const { content } = panelContentDescriptors[0].layoutContent.cells[0];
  expect(name).toBe('Mond');
  expect(settings.backgroundAudio).toBeTruthy();
  // Exactly one of each: a repeated save must not add again what an earlier attempt had already
  // stored.
  expect([content.pictureContents.length, content.textContents.length, content.audioContents.length]).toEqual([1, 1, 1]);

  await page.goto(`/panel/${id}/content/edit`);
  await openNewPageMenu(page);
  await choose(page, entry(page, 'Mehrfachauswahl'), [picture('Apfel.svg', 'red'), picture('Birne.svg', 'green')]);
  // Each chosen file gets a page of its own, and the tile had none before.
  await expect(cards(page)).toHaveCount(2);
  expect(await saveThroughFailures(page)).toEqual(expect.arrayContaining(['POST files/pictures', 'PUT panels/pagecontent']));
  const files = boards.pages.get(id)?.pages.map(({ layoutContent }) => layoutContent.cells[0].content.pictureContents[0].file);
  // Two different files are needed: if the repeated upload mixed them up, both pages would show
  // the same picture and the set would hold one entry.
  expect(new Set(files).size).toBe(2);
});

test('whoever types how long a page is shown and saves at once answers one question, and has saved', async ({ page, logIn, backend }) => {
  const { id } = tileAt(new Boards(backend.store), 'Freizeit', 'Garten');
  await logIn('Koordinator', `/panel/${id}/content/edit`);
  await page.getByRole('button', { name: 'Anzeigedauer der Seite 1' }).click();
  await expect(page.getByLabel('Anzeigedauer in Sekunden')).toBeFocused();
  await page.keyboard.type('7');
  // Nothing confirms the number before this. Pressing the mouse already takes the focus from the
  // field, and the 80 milliseconds let the editor react to that before the click is complete.
  await button(page, 'Speichern').click({ delay: 80 });
  // Only one answer is given, so a further question would keep the editor open and the wait for
  // the menu would fail.
  await button(page.getByRole('dialog', { name: 'Bestätigung' }), 'Ja').click();
  await page.waitForURL(/menu/);
  expect(new Boards(backend.store).panels.get(id)?.settings.pageInterval).toBe(7);
});

test('staff give a tile a new text, and change their minds about leaving', async ({ page, logIn, backend }) => {
  const board = makeBoard(backend.store, { tiles: [['Haus']] });
  await logIn('Bearbeiter', `/menu/${board}`);
  await page.locator('frontend-panel').click({ button: 'right' });
  await entry(page, 'Taste bearbeiten').click();
  const contents = page.getByRole('list', { name: 'Inhalte der Seite' });
  await contents.getByRole('button', { name: 'B1 Text' }).click();
  await page.getByLabel('Text:').fill('Garten');
  await page.keyboard.press('Delete'); // meant for the text, not for the canvas
  await expectAccessible(page);

  await button(page, 'Home').click();
  // Answering "Nein" means staying, and the new text must still be there to be saved next.
  await page.getByRole('dialog', { name: 'Änderungen verwerfen' }).getByRole('button', { name: 'Nein' }).click();
  await button(page, 'Speichern').click();
  await expect(page.locator('frontend-panel', { hasText: 'Garten' })).toBeVisible();

  // Whoever only looks for pages makes none: viewers would be led to a blank one.
  const { panels, pages } = new Boards(backend.store);
  const [{ id }] = panels.where('parentGridId', board);
  await page.goto(`/panel/${id}/content/edit`);
  // The editor shows a card even though the tile has no stored pages, so the count on screen says
  // nothing about the store.
  await expect(cards(page)).toHaveCount(1);
  await button(page, 'Speichern').click();
  await page.waitForURL(/menu/);
  // Accepts a missing record as well as one with an empty list. Both mean that no page was made.
  expect(pages.get(id)?.pages ?? []).toEqual([]);
});

test('staff hear of what a colleague has changed meanwhile, also after a change of their own', async ({
  page,
  backend,
  logIn,
  logInElsewhere,
}) => {
  const board = makeBoard(backend.store, { tiles: [['Haus']] });
  const [{ id }] = new Boards(backend.store).panels.where('parentGridId', board);
  // Takes the window as a parameter, since both people rename the same tile, each in their own.
  const rename = async (editor: Page, text: string) => {
    await button(editor, 'B1 Text').click();
    await editor.getByLabel('Text:').fill(text);
    await button(editor, 'Speichern').click();
  };
  await logIn('Bearbeiter', `/panel/${id}/edit`);
  // The tile has to be loaded here before the colleague saves, otherwise this editor would already
  // know the new text and have nothing to warn of.
  await expect(button(page, 'B1 Text')).toBeVisible();
  const colleague = await logInElsewhere('Koordinator', `/panel/${id}/edit`);
  await rename(colleague, 'Garten');
  await colleague.waitForURL(/menu/);

  // Adding an attachment changes the same tile from this window. It must not make the editor
  // believe that it has also seen the colleague's text, so the warning is still due afterwards.
  await button(page, 'Anhänge bearbeiten').click();
  const plan = { name: 'Plan.pdf', mimeType: 'application/pdf', buffer: Buffer.from('%PDF-1.4') };
  await choose(page, button(page, 'Anhang hinzufügen'), plan);
  await expect(page.getByText('Der Anhang wurde erfolgreich hinzugefügt')).toBeVisible();
  await page.keyboard.press('Escape');
  await expect(page.getByRole('dialog')).toBeHidden();
  await rename(page, 'Hof');
  await expect(page.getByText(/Seit ihrem Aufruf wurde die Taste bereits von .* bearbeitet/)).toBeVisible();
  // Saves in spite of the warning, so the later text replaces the colleague's.
  await button(page, 'Ja').click();
  await expect(page.locator('frontend-panel', { hasText: 'Hof' })).toBeVisible();
});

test('a tile that leads to another one takes over its new text, also when that fails at first', async ({ page, logIn, backend }) => {
  const board = makeBoard(backend.store, { tiles: [['Haus', 'Hof']] });
  const { panels } = new Boards(backend.store);
  const [house, yard] = panels.where('parentGridId', board);
  // The link is written straight into the store. Because of it the editor asks, on saving, which
  // linked tiles shall take over the change.
  panels.put({ ...yard, linkedPanelId: house.id });
  await logIn('Bearbeiter', `/panel/${house.id}/edit`);
  const rename = async (text: string) => {
    await button(page, 'B1 Text').click();
    await page.getByLabel('Text:').fill(text);
    await button(page, 'Speichern').click();
    const linked = page.getByRole('dialog', { name: 'Welche verlinkte Taste soll mit überschrieben werden?' });
    // Both rounds can pick the row by its old name only because the first attempt does not get
    // through to that tile.
    await linked.getByRole('row', { name: 'Hof' }).click();
    await button(linked, 'Speichern').click();
  };
  // Only the linked tile's content fails, and only once. The edited tile is saved in the same
  // round, so exactly one tile shows the new text.
  await breakOnce(page, `**/panels/${yard.id}/panelcontent`);
  await rename('Garten');
  await expect(page.getByText('Diese Taste selbst ist gespeichert.')).toBeVisible();
  await expect(page.locator('frontend-panel', { hasText: 'Garten' })).toHaveCount(1);

  await page.goto(`/panel/${house.id}/edit`);
  await rename('Gemüse');
  // Now both have it, so the failure before did not prevent a later attempt.
  await expect(page.locator('frontend-panel', { hasText: 'Gemüse' })).toHaveCount(2);
});

test('staff keep a page as a template, and insert it behind another', async ({ page, backend, logIn }) => {
  const { pages, panels } = new Boards(backend.store);
  // Reads the store anew on every call, so it also shows what the editor has saved since.
  const stored = () => pages.get(panels.where('name', 'Hallo!')[0].id)!;
  const [first, ...others] = stored().pages;
  // Gives the page a duration and a time of display, so that there is something which the template
  // must not carry to another place.
  pages.put({ ...stored(), pages: [{ ...first, interval: 5, displayTime: 'EVERY:MO' }, ...others] });
  await page.setViewportSize({ width: 1600, height: 900 });
  await logIn('Bearbeiter', '/menu');
  await page.locator('frontend-panel', { hasText: 'Hallo!' }).click({ button: 'right' });
  await entry(page, 'Seiteninhalt bearbeiten').click();
  await expect(cards(page)).toHaveCount(10);
  await cards(page).first().hover();
  await button(page, 'Seite 1 als Vorlage speichern').click();
  await page.getByLabel('Vorlagenname').fill('Gruß');
  await button(page, 'Erstellen').click();
  await expect(page.getByText('Die Vorlage Gruß wurde erfolgreich erstellt')).toBeVisible();

  const insert = async () => {
    await openNewPageMenu(page);
    await entry(page, 'Neu aus Vorlage').click();
    await page.getByRole('row', { name: 'Gruß' }).click();
    await button(page, 'Erstellen').click();
  };
  // The template goes behind the page that is selected, so from page 3 it becomes page 4.
  await cards(page).nth(2).getByRole('button', { name: 'Seite 3', exact: true }).click();
  await insert();
  await expect(cards(page)).toHaveCount(11);
  await expect(page.getByRole('button', { name: 'Seite 4', exact: true })).toHaveAttribute('aria-current', 'page');
  // When and how long the page was shown belongs to its former place.
  await expect.poll(() => [stored().pages[3].interval ?? null, stored().pages[3].displayTime]).toEqual([null, null]);

  // One that was always shown is stored as it is: nobody is asked whether to drop changes.
  const templates = backend.store.records<{ id: number; page: object }>('page templates');
  // Only one template has been made so far, so the first one is it.
  const [template] = templates.all();
  // Without duration and time, nothing has to be removed when the page is inserted.
  templates.put({ ...template, page: { ...template.page, interval: null, displayTime: null } });
  await insert();
  await expect(cards(page)).toHaveCount(12);
  await expect(page.getByRole('dialog')).toBeHidden();
  // Goes back without saving. A question about dropping changes would keep the board from
  // appearing.
  await page.goBack();
  await expect(page.locator('frontend-panel', { hasText: 'Hallo!' })).toBeVisible();
});
