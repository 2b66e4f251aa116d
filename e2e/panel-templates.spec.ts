/*
 * Makes panels with the step-by-step templates as 'Bearbeiter' and, in several tests, watches the
 * result as 'Betrachter' in a second session. Each test prepares a board in the store, walks
 * through a template's form to 'Übernehmen', and then looks at the board, the store or both. The
 * later tests disturb the making with failing or unanswered requests, a place that gets taken and
 * a board that disappears. There madeOn shows whether a half-made panel was left behind.
 */
import type { Locator, Page } from '@playwright/test';
import sharp from 'sharp';
import { Boards, knownGrids } from '../backend/boards/boards';
import { siteAddress } from '../backend/routes/pretended-sites';
import type { Backend } from '../backend/server';
import { expectAccessible } from './support/accessibility';
import { makeBoard } from './support/boards';
import { withDevices } from './support/camera';
import { look } from './support/hands';
import { listen, shortSound } from './support/sounds';
import { expect, test } from './support/test';

test.use(withDevices);

const button = (place: Page | Locator, name: string) => place.getByRole('button', { name, exact: true });

interface ChosenFile {
  name: string;
  mimeType: string;
  buffer: Buffer;
}

/**
 * A plain sheet of one colour in the ratio 4:3: 800 gives 800 × 600, 4000 gives 4000 × 3000. The
 * width should be divisible by 4, as sharp wants whole numbers. The file name matters too, because
 * a form can take its text from it.
 */
async function photo(name: string, background: string, width = 800): Promise<ChosenFile> {
  const paper = sharp({ create: { width, height: (width * 3) / 4, channels: 3, background } });
  return { name, mimeType: 'image/jpeg', buffer: await paper.jpeg().toBuffer() };
}

/** To the next step of a form. */
async function goOn(page: Page): Promise<void> {
  await look(page);
  await button(page, 'Weiter').click();
  await look(page);
}

async function choose(page: Page, opener: Locator, ...files: ChosenFile[]): Promise<void> {
  // Listening starts before the click, or the chooser could open unnoticed. All files go in with
  // one selection, so several need a field that accepts several.
  const chooser = page.waitForEvent('filechooser');
  await opener.click();
  await (await chooser).setFiles(files);
}

/** From the free place of a board to the form of a template. */
async function openTemplate(page: Page, name: string): Promise<void> {
  await button(page, 'Taste mit Schritt für Schritt Anleitung erstellen').click();
  // Unlike the helper above, this finds a button by part of its name, so the template's title is
  // enough.
  await page.getByRole('button', { name }).click();
}

/**
 * One row with the tile 'Hallo' and a single free place beside it, in column 1. With just one free
 * place, the button to create a tile is found without choosing among several.
 */
const boardWithFreePlace = ({ store }: Backend) => makeBoard(store, { tiles: [['Hallo', '']] });
/** The panels that have been made on the board, with their pages. */
const madeOn = ({ store }: Backend, board: number) => {
  const boards = new Boards(store);
  // 'Hallo' is left out by its name, so copies of it don't count either. A panel without stored
  // pages is kept, with an empty list, which is how half-made panels show up.
  return boards.panels
    .where('parentGridId', board)
    .filter(({ name }) => name !== 'Hallo')
    .map((panel) => ({ ...panel, pages: boards.pages.get(panel.id)?.pages ?? [] }));
};

test('somebody makes a slide show with music, and a participant watches it', async ({ page, backend, logIn, logInElsewhere }) => {
  const board = boardWithFreePlace(backend);
  await logIn('Bearbeiter', `/menu/${board}`);
  await button(page, 'Taste mit Schritt für Schritt Anleitung erstellen').click();
  // Capitals on purpose: 'SHOW' has to find 'Diashow', and the template for colleagues has to
  // vanish.
  await page.getByRole('textbox', { name: 'Suche...' }).fill('SHOW');
  await expect(page.getByRole('button', { name: 'Mitarbeiter' })).toBeHidden();
  await expectAccessible(page);
  await page.getByRole('button', { name: 'Diashow' }).click();
  await look(page);

  await expect(button(page, 'Weiter')).toBeDisabled();
  const [sea, wood, field] = await Promise.all([photo('Meer.jpg', 'blue'), photo('Wald.jpg', 'green'), photo('Feld.jpg', 'gold')]);
  await choose(page, button(page, 'Bilder und Videos auswählen'), sea, wood);
  await choose(page, button(page, 'Bilder und Videos hinzufügen'), field);
  await button(page, 'Feld.jpg nach vorne').click();
  // The delay stretches the double click, so its second half can hit the picture that has moved
  // up. 'Wald.jpg' must still be there in the next step.
  await button(page, 'Meer.jpg entfernen').dblclick({ delay: 175 }); // the next picture comes under the mouse
  await expectAccessible(page);
  await goOn(page);

  await button(page, 'Wald.jpg').click();
  await goOn(page);
  await page.getByRole('textbox', { name: 'Tastentext:' }).fill('Unser Ausflug');
  await goOn(page);
  const music = { name: 'Lied.wav', mimeType: 'audio/wav', buffer: shortSound() };
  await choose(page, button(page, 'Audiodatei auswählen'), music);
  await expect(page.getByRole('textbox', { name: 'Datei:' })).toHaveValue('Lied.wav');
  await expectAccessible(page);
  await button(page, 'Übernehmen').click();

  await expect(page).toHaveURL(new RegExp(`menu/${board}`));
  await expect(page.locator('frontend-panel', { hasText: 'Unser Ausflug' })).toBeVisible();
  const [made] = madeOn(backend, board);
  // Column 1 is the free place. The interval of 4 was never entered, so it is the template's own
  // value, and the music is stored as a number that refers to the file.
  expect(made).toMatchObject({
    name: 'Unser Ausflug',
    row: 0,
    column: 1,
    settings: { pageInterval: 4, backgroundAudio: expect.any(Number) },
  });

  const participant = await logInElsewhere('Betrachter', `/menu/${board}`);
  // Registered before the tile is clicked, since the request may go out at once.
  const playsMusic = participant.waitForRequest('**/files/audios/*');
  await participant.locator('frontend-panel', { hasText: 'Unser Ausflug' }).click();
  await playsMusic;
});

test('a colleague introduces himself, with a large photo and a recording', async ({ page, context, backend, logIn, logInElsewhere }) => {
  const board = boardWithFreePlace(backend);
  // Granted beforehand, so that no question about the microphone holds up the recorder.
  await context.grantPermissions(['microphone']);
  await logIn('Bearbeiter', `/menu/${board}`);
  await openTemplate(page, 'Mitarbeiter');
  await choose(page, button(page, 'Mitarbeiterbild hochladen'), await photo('max_mustermann.jpg', 'teal', 4000));
  await goOn(page);
  // The name comes from the file: the ending is dropped, the underscore becomes a space and both
  // words get a capital letter.
  await expect(page.getByRole('textbox', { name: 'Mitarbeitername:' })).toHaveValue('Max Mustermann');
  await goOn(page);
  await button(page, 'Audio aufnehmen').click();
  const recorder = page.getByRole('dialog', { name: 'Audio aufnehmen' });
  await button(recorder, 'Aufnahme starten').click();
  // Lets the recording run for about a second, which leaves room for the check at the end that
  // more than half a second is heard.
  await expect(recorder.getByRole('timer')).toHaveText(/0:0?1/);
  await button(recorder, 'Aufnahme beenden').click();
  await button(recorder, 'Übernehmen').click();
  // The form has an 'Übernehmen' of its own. While the recorder is open the next line would find
  // two of them.
  await expect(recorder).toBeHidden();
  await button(page, 'Übernehmen').click();

  await expect(page.locator('frontend-panel', { hasText: 'Max Mustermann' })).toBeVisible();
  const participant = await logInElsewhere('Betrachter', `/menu/${board}`);
  const sounds = await listen(participant);
  // Listening was set up after the login had already loaded the page; the reload lets it take hold
  // from the start.
  await participant.reload();
  await participant.locator('frontend-panel', { hasText: 'Max Mustermann' }).click();
  await expect(participant.getByText('Max Mustermann').last()).toBeVisible();
  // Counts as 0 as long as nothing has been heard, so the poll goes on instead of failing on a
  // missing entry.
  await expect.poll(async () => (await sounds())[0]?.seconds ?? 0).toBeGreaterThan(0.5);
});

test('a tile plays a clip of the video platform', async ({ page, backend, logIn, logInElsewhere }) => {
  const board = boardWithFreePlace(backend);
  await logIn('Bearbeiter', `/menu/${board}`);
  await openTemplate(page, 'YouTube');
  const link = page.getByRole('textbox', { name: 'Videolink:' });
  await link.fill('https://example.org/clip');
  // A well-formed address isn't enough: the form goes on only with a link it recognises as a
  // video.
  await expect(button(page, 'Weiter')).toBeDisabled();
  await link.fill('https://youtu.be/aqz-KE-bpKQ');
  await goOn(page);
  await page.getByRole('checkbox', { name: 'Stummschalten' }).check();
  await expectAccessible(page);
  await button(page, 'Übernehmen').click();

  await expect(page).toHaveURL(new RegExp(`menu/${board}`));
  const [made] = madeOn(backend, board);
  // No name was entered, so the tile is called after its id: panel 12 becomes 'Taste 12'.
  expect(made.name).toBe(`Taste ${made.id}`);
  const participant = await logInElsewhere('Betrachter', `/menu/${board}/${made.id}`);
  await expect(participant.frameLocator('iframe[title="Video"]').locator('video')).toBeVisible();
});

test('a tile opens a web page, and shows one of its pictures', async ({ page, backend, logIn, logInElsewhere }) => {
  const board = boardWithFreePlace(backend);
  await logIn('Bearbeiter', `/menu/${board}`);
  await openTemplate(page, 'Internet');
  const link = page.getByRole('textbox', { name: 'Link:' });
  await link.fill('javascript:alert(1)');
  await expect(button(page, 'Weiter')).toBeDisabled();
  // Well-formed, so the form goes on, but nothing is expected to answer at this port. The failure
  // has to show in the next step, from which one can go back.
  await link.fill('http://127.0.0.1:1/nirgends');
  await goOn(page);
  await expect(page.getByText('Die Seite ist nicht erreichbar.')).toBeVisible();
  await button(page, 'Zurück').click();
  await link.fill(`${siteAddress(backend)}/sites/zoo.html`);
  // The second click may fall on the step that has just appeared. It must not skip the choice of a
  // picture, so the suggestions have to be visible afterwards.
  await button(page, 'Weiter').dblclick(); // at once, as on a busy device
  await expect(button(page, 'Vorschlag 4')).toBeVisible();
  await expectAccessible(page);
  // The second click must not undo the choice, or goOn would find no way forward.
  await button(page, 'Vorschlag 2').dblclick();
  await goOn(page);
  await page.getByRole('textbox', { name: 'Tastenbeschriftung' }).fill('Tierpark');
  await button(page, 'Übernehmen').click();

  await expect(page.locator('frontend-panel', { hasText: 'Tierpark' })).toBeVisible();
  const participant = await logInElsewhere('Betrachter', `/menu/${board}`);
  await participant.locator('frontend-panel', { hasText: 'Tierpark' }).click();
  await expect(participant.frameLocator('iframe').getByText('Die Elefanten baden')).toBeVisible();
});

test('one step after the other fails, the place is taken meanwhile, and in the end there is one panel', async ({
  page,
  backend,
  logIn,
}) => {
  // Two free places this time, in columns 1 and 2: one gets taken later, the other is where the
  // panel ends up. Hence also first() on the next button.
  const board = makeBoard(backend.store, { tiles: [['Hallo', '', '']] });
  await logIn('Bearbeiter', `/menu/${board}`);
  await button(page, 'Taste mit Schritt für Schritt Anleitung erstellen').first().click();
  await page.getByRole('button', { name: 'Mitarbeiter' }).click();
  await look(page);
  await choose(page, button(page, 'Mitarbeiterbild hochladen'), await photo('anna-lena.jpg', 'teal'));
  await goOn(page);
  await goOn(page);
  // Listed in the order in which the panel is made. Each round lets the earlier steps succeed and
  // one fail, so there is more to undo every time. The form stays open and 'Übernehmen' is simply
  // pressed again.
  for (const [request, failure] of [
    ['**/core/panels', 'Die Taste konnte nicht angelegt werden.'],
    ['**/settings', 'Die Einstellungen der Taste konnten nicht gespeichert werden.'],
    ['**/files/pictures', 'Die Dateien des Tastenbilds konnten nicht hochgeladen werden.'],
    ['**/panelcontent', 'Das Tastenbild konnte nicht gespeichert werden.'],
    ['**/pagecontent', 'Die Seiten konnten nicht gespeichert werden.'],
  ]) {
    await page.route(request, async (route) => {
      if (request.endsWith('/panels')) await route.fetch(); // the panel is made, and only the answer gets lost
      await route.abort();
    });
    await button(page, 'Übernehmen').click();
    await expect(page.getByText(failure)).toBeVisible();
    await look(page);
    // A failed upload also leaves a dialog open, which would cover the form in the next round.
    if (request.includes('files')) await page.getByRole('dialog').getByRole('button', { name: 'Schließen' }).last().click();
    // Polled, because the removal of the panel may finish after the message has appeared.
    await expect.poll(() => madeOn(backend, board)).toEqual([]);
    // Without this the next round would stop at the same request and never reach its own.
    await page.unroute(request);
  }

  const boards = new Boards(backend.store);
  const [hello] = boards.panels.where('parentGridId', board);
  // A copy of 'Hallo' under a new id takes column 1 behind the back of the open form, which still
  // means to use that place.
  boards.panels.put({ ...hello, id: boards.panels.nextId(), column: 1 });
  await button(page, 'Übernehmen').click();
  const places = page.getByRole('dialog', { name: 'Der Platz ist inzwischen belegt' });
  await button(places, 'Auswählen').nth(1).waitFor(); // the free places come a little later
  await button(places, 'Auswählen').first().click();
  // The first choice narrows the list to one button, and the click on that one settles the place.
  // Waiting for the count keeps the second click from meeting the old list.
  await expect(button(places, 'Auswählen')).toHaveCount(1);
  await button(places, 'Auswählen').click();
  await expect(page.locator('frontend-panel', { hasText: 'Anna Lena' })).toBeVisible();
  // The copy is named 'Hallo' and therefore filtered out. Exactly one panel is left after five
  // failures and a taken place, in column 2, the last free one.
  expect(madeOn(backend, board)).toMatchObject([{ name: 'Anna Lena', column: 2 }]);
});

test('whoever leaves while files are on their way leaves nothing half made behind', async ({ page, backend, logIn }) => {
  const board = boardWithFreePlace(backend);
  await logIn('Bearbeiter', `/menu/${board}`);
  await openTemplate(page, 'Mitarbeiter');
  // The buffer comes after the spread and replaces the real picture with plain text, so only name
  // and type still speak of a JPEG.
  await choose(page, button(page, 'Mitarbeiterbild hochladen'), {
    ...(await photo('kaputt.jpg', 'teal')),
    buffer: Buffer.from('kein Bild'),
  });
  await expect(page.getByText('"kaputt.jpg" kann nicht geöffnet werden.')).toBeVisible();
  await expect(button(page, 'Weiter')).toBeDisabled();
  // The handler neither answers nor aborts, so the upload hangs until the page is left.
  await page.route('**/files/pictures', () => undefined); // never answered
  const beginToMake = async () => {
    await choose(page, button(page, 'Mitarbeiterbild hochladen'), await photo('anna-lena.jpg', 'teal'));
    await goOn(page);
    await goOn(page);
    const upload = page.waitForRequest('**/files/pictures');
    await button(page, 'Übernehmen').click();
    await upload;
    // By the time the upload starts the panel is already stored. This makes sure that there is
    // something to clean up; otherwise the empty list later would prove nothing.
    expect(madeOn(backend, board)).toHaveLength(1);
  };
  await beginToMake();
  // Going back stays inside the application, which asks in a dialog of its own.
  await page.goBack();
  const question = page.getByRole('dialog', { name: 'Änderungen verwerfen' });
  await button(question, 'Ja').click();
  await expect(button(page, 'Taste mit Schritt für Schritt Anleitung erstellen')).toBeVisible();
  await expect.poll(() => madeOn(backend, board)).toEqual([]);

  await openTemplate(page, 'Mitarbeiter');
  await beginToMake();
  // On a reload the browser itself asks, so the answer must be registered beforehand. It holds for
  // one dialog only.
  page.once('dialog', (question) => void question.accept());
  await page.reload();
  await expect.poll(() => madeOn(backend, board)).toEqual([]);
});

test('where the board was deleted meanwhile, the panel finds a place on another one', async ({ page, backend, logIn }) => {
  // The home board offers the only way out: one row with 'Haus' and a free place.
  makeBoard(backend.store, { id: knownGrids.home, tiles: [['Haus', '']] });
  const board = boardWithFreePlace(backend);
  await logIn('Bearbeiter', `/menu/${board}`);
  await openTemplate(page, 'YouTube');
  await page.getByRole('textbox', { name: 'Videolink:' }).fill('https://youtu.be/aqz-KE-bpKQ');
  await goOn(page);
  // Removed in the store only. The open form learns of it when it tries to make the panel.
  new Boards(backend.store).grids.remove(board);
  await button(page, 'Übernehmen').click();
  const places = page.getByRole('dialog', { name: 'Die Ebene wurde inzwischen gelöscht' });
  await button(places, 'Auswählen').nth(1).waitFor(); // the free places come a little later
  await button(places, 'Auswählen').first().click();
  await expect(button(places, 'Auswählen')).toHaveCount(1);
  await button(places, 'Auswählen').click();
  await expect(page).toHaveURL(new RegExp(`menu/${knownGrids.home}`));
  // 'Haus' and the new panel, so nothing was made twice while moving to the other board.
  expect(new Boards(backend.store).panels.where('parentGridId', knownGrids.home)).toHaveLength(2);
});
