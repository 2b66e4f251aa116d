/*
 * Plays the app in a browser as people do who use keys, one switch, a gamepad, their voice,
 * gestures or a wheelchair. A test first prepares the store and the browser, with `support`,
 * `hurry` or a plugged-in gamepad, and logs in after that, so that the app finds all of it when it
 * loads. From then on it acts through the page and checks what has the focus or the class
 * `reached`, and what was sent to be spoken. The fixed waits are part of the behaviour under test:
 * presses that follow too soon are taken as one.
 */
import type { Page } from '@playwright/test';
import type { AccessibilityConfigRequest } from '../app/model/mappers/records/accessibility-config.record';
import { Boards, knownGrids } from '../backend/boards/boards';
import { accessibilityConfigs } from '../backend/people/accessibility';
import type { Person } from '../backend/people/people';
import { LearningPaths } from '../backend/learning/learning-paths';
import type { Backend } from '../backend/server';
import { calendarViews } from '../backend/world/calendars';
import { makeBoard } from './support/boards';
import { look, plugInGamepad } from './support/hands';
import { shortSound } from './support/sounds';
import { expect, test } from './support/test';

/** Gives the example viewer accessibility features, all of them on unless told otherwise. */
function support(backend: Backend, changes: Partial<AccessibilityConfigRequest> = {}): void {
  // Fails at `oskar!` if the example world has nobody of that name. Voice, gesture and wheelchair
  // support start switched off, and a test turns on the one it is about. `changes` is spread flat,
  // so a nested object replaces the default as a whole and has to be complete.
  const [oskar] = backend.store.records<Person>('people').where('firstName', 'Oskar');
  accessibilityConfigs(backend.store).set(oskar!.id, {
    isAvailable: true,
    isAutoActivate: true,
    activationWord: 'Robo',
    disableTimeOut: 0,
    voiceOutput: { ttsVoiceName: 'de-DE-ConradNeural', ttsVoiceSpeed: 2, readAdditionalInfo: true },
    voiceControl: { enabled: false },
    gestureControl: { enabled: false },
    accessibleNavigation: { enabled: false, wheelchairModeVisible: false },
    ...changes,
  });
}

/**
 * `hasText` also matches part of a text, so a name has to be unique on the board: an action or
 * check on two matches fails.
 */
const tile = (page: Page, name: string) => page.locator('frontend-panel', { hasText: name });

/** Lets every sound be over soon, and gives the texts that are spoken. */
async function hurry(page: Page): Promise<string[]> {
  // Returned while still empty and filled as requests come in. Tests therefore poll it and don't
  // read it once.
  const texts: string[] = [];
  // Catches both ways to a sound, spoken text and stored audio files. It has to be set up before
  // the page asks for the first one.
  await page.route(/\/core\/(tts|files\/audios\/)/, (route) => {
    // A request without a body gives null here, as when an audio file is fetched. The empty object
    // keeps the destructuring from failing.
    const { text } = (route.request().postDataJSON() ?? {}) as { text?: string };
    if (text) texts.push(text);
    return route.fulfill({ contentType: 'audio/wav', body: shortSound() });
  });
  return texts;
}

test('arrow keys walk over the tiles, enter opens one and backspace leads back', async ({ page, logIn }) => {
  await hurry(page);
  await logIn('Betrachter');
  await expect(tile(page, 'Essen und Trinken')).toBeFocused();
  await page.keyboard.press('ArrowRight');
  await expect(tile(page, 'Gefühle')).toBeFocused();
  // Focus alone could be invisible; the outline is what people see of it.
  await expect(tile(page, 'Gefühle')).toHaveCSS('outline-style', 'solid');
  await page.keyboard.press('ArrowDown');
  await expect(tile(page, 'Freizeit')).toBeFocused();
  await page.keyboard.press('Enter');
  await expect(tile(page, 'Videos')).toBeFocused();
  await page.keyboard.press('Backspace');
  // Going back puts the focus on the first tile, not on "Freizeit", which had been opened.
  await expect(tile(page, 'Essen und Trinken')).toBeFocused();
});

/** A switch that bounces, or a hand that trembles. */
async function pressTwice(page: Page): Promise<void> {
  // The gap of 150 ms is shorter than the 350 ms which other tests leave between presses that are
  // meant to count separately. Both presses together have to act as one.
  await page.keyboard.press('Enter');
  await page.waitForTimeout(150);
  await page.keyboard.press('Enter');
}

test('a scan reads one tile after another, opens the one that is chosen and goes on there', async ({ page, backend, logIn }) => {
  test.slow(); // people have time to choose
  support(backend);
  const spoken = await hurry(page);
  await logIn('Betrachter');
  await expect(tile(page, 'Essen und Trinken')).toBeFocused();
  // The button that was touched last isn't pressed again.
  const aids = page.getByRole('button', { name: 'Sprachassistent' });
  // Two clicks, far enough apart to count as two, leave a button that toggles as it was. What
  // remains is that it was touched last, so a later Enter could hit it in place of the tile.
  await aids.click();
  await page.waitForTimeout(350);
  await aids.click();
  // Starts the scan; the same key ends it further down.
  await page.keyboard.press('+');
  // No key is pressed for this step. The scan moves on by itself after reading, hence the longer
  // timeout.
  await expect(tile(page, 'Gefühle')).toBeFocused({ timeout: 15_000 });
  // If the second press counted, it would already choose something on the board that has just
  // opened.
  await pressTwice(page);
  await expect(tile(page, 'Mir geht es gut')).toBeFocused();
  await expect(tile(page, 'Ich bin traurig')).toBeFocused({ timeout: 20_000 });
  await page.keyboard.press('Enter'); // nothing lies behind it
  // With nothing to open, the scan stays on this board and starts again at its first tile.
  await expect(tile(page, 'Mir geht es gut')).toBeFocused();
  await page.keyboard.press('+');
  // Checks that these texts are among the spoken ones, whatever their order and whatever else was
  // read.
  await expect
    .poll(() => spoken)
    .toEqual(expect.arrayContaining(['Alle Tasten werden vorgelesen.', 'Ebene. Gefühle', 'Kein weiterer Inhalt', 'Vorlesen beendet']));
});

test('a touched tile opens, whatever is announced meanwhile', async ({ page, backend, logIn }) => {
  support(backend);
  // The executor of a promise runs at once, so `touch` is set before anything can call it. The `!`
  // tells the compiler so.
  let touch!: () => void;
  const touched = new Promise<void>((resolve) => (touch = resolve));
  // Holds back each spoken text until `touch` is called, which keeps the announcement going for as
  // long as the test needs. `hurry` would answer at once and is left out for that reason.
  await page.route('**/core/tts**', async (route) => {
    await touched;
    await route.fulfill({ contentType: 'audio/wav', body: shortSound() });
  });
  // Waited for from before the login, as the request could otherwise be over before anybody
  // listens.
  const announcement = page.waitForRequest('**/core/tts**');
  await logIn('Betrachter');
  await announcement;
  await tile(page, 'Gefühle').click();
  // The tile must react while the announcement is still held back. Only the next line lets the
  // sound through.
  await expect(tile(page, 'Gefühle')).toHaveClass(/opening/);
  touch();
  await expect(tile(page, 'Mir geht es gut')).toBeVisible();
});

test('a scan goes on in a calendar, and from day to day', async ({ page, backend, logIn }) => {
  test.slow(); // people have time to choose
  support(backend);
  await hurry(page);
  const { store } = backend;
  // Without rules and events the day has no entries, which leaves the scan the day itself and the
  // buttons around it.
  for (const { id } of store.records('calendar rules').all()) store.records('calendar rules').remove(id);
  for (const { id } of store.records('calendar events').all()) store.records('calendar events').remove(id);
  // Replaces the home board by one with a single tile. `makeBoard` gives the id of the board, so
  // the tile's panel is looked up by its parent and then pointed at the day view.
  const home = makeBoard(store, { id: knownGrids.home, tiles: [['Heute']] });
  const { panels } = new Boards(store);
  panels.change(panels.where('parentGridId', home)[0]!.id, { calendarViewId: calendarViews.day });

  await logIn('Betrachter');
  await expect(tile(page, 'Heute')).toBeFocused();
  await page.keyboard.press('+');
  // Gives the scan time to get going on "Heute" before Enter chooses it.
  await page.waitForTimeout(1500);
  await page.keyboard.press('Enter');
  const day = page.locator('app-calendar-view frontend-panel');
  await expect(day).toBeFocused();
  // The label tells which day is shown. It is kept to prove below that the day has changed, since
  // the focus is on the same element both times.
  const today = await day.getAttribute('aria-label');
  await expect(page.getByRole('button', { name: 'Nächster Tag' })).toBeFocused();
  await page.keyboard.press('Enter');
  await expect(day).toBeFocused();
  await expect(day).not.toHaveAttribute('aria-label', today ?? '');
  // "Nächster Tag" isn't pressed this time, so the scan moves on to the way back.
  await expect(page.getByRole('button', { name: 'Zurück navigieren' })).toBeFocused({ timeout: 30_000 });
  await page.keyboard.press('Enter');
  await expect(tile(page, 'Heute')).toBeFocused();
});

test('a scan goes on on a learning path, from level to level', async ({ page, backend, logIn }) => {
  test.slow(); // people have time to choose
  support(backend);
  await hurry(page);
  const { paths } = new LearningPaths(backend.store);
  const path = paths.get(1)!;
  const [whole, ...parts] = path.units;
  // Puts all units but the first one level below it: of units A, B and C, A loses its events, and
  // B and C get A as their parent. The changed path must be stored before the login loads it.
  const units = [{ ...whole!, events: [] }, ...parts.map((part) => ({ ...part, referenceType: 'subpanel' as const, parent: whole!.id }))];
  paths.put({ ...path, units });

  await logIn('Betrachter', '/learning-path/show/1');
  const unit = (name: string) => page.locator('learningpath-board').getByRole('button', { name });
  await expect(unit('Tisch decken')).toBeFocused();
  await page.keyboard.press('+');
  await page.waitForTimeout(1500);
  // Chooses "Tisch decken", after which the scan continues among the units below it.
  await page.keyboard.press('Enter');
  await expect(unit('Tee kochen')).toBeFocused();
  await expect(unit('Abwaschen')).toBeFocused();
  await page.keyboard.press('Enter'); // still locked
  // A locked unit opens nothing, and the scan returns to the first unit of this level.
  await expect(unit('Tee kochen')).toBeFocused();
});

test('a gamepad opens a board and leads back', async ({ page, logIn }) => {
  await hurry(page);
  // Has to happen before the login, like the other preparations. Of the buttons, 1 moves on, 2
  // chooses and 3 goes back.
  const press = await plugInGamepad(page);
  await logIn('Betrachter');
  await expect(tile(page, 'Essen und Trinken')).toBeFocused();
  await press(1);
  await expect(tile(page, 'Gefühle')).toBeFocused();
  await press(2);
  await expect(tile(page, 'Mir geht es gut')).toBeFocused();
  await press(3);
  await expect(tile(page, 'Gefühle')).toBeVisible();
});

/** Where a panel of the example world is played. */
function addressOf({ store }: Backend, name: string): string {
  // Takes the first panel of that name and fails if there is none. Panel 12 on board 3 would give
  // "/menu/3/12".
  const [panel] = new Boards(store).panels.where('name', name);
  return `/menu/${panel!.parentGridId}/${panel!.id}`;
}

test('switches lead through a task and on to the next page', async ({ page, backend, logIn }) => {
  await hurry(page);
  const press = await plugInGamepad(page);
  await logIn('Betrachter', addressOf(backend, 'Ordnen'));
  // What the switches have arrived at carries this class. The locator is looked up anew at each
  // check, so it follows along.
  const reached = page.locator('.reached');
  await expect(page.getByRole('button', { name: 'Waschen nehmen' })).toBeVisible();
  await press(1); // the question
  await press(1);
  // The number is how many steps to go from place 2, the first one offered. "Frühstücken" goes one
  // step to place 3, "Zur Arbeit fahren" two steps to place 4, and "Waschen" stays at 2.
  // "Aufstehen" isn't moved here and is already in the list.
  for (const [name, steps] of [
    ['Frühstücken', 1], // to the second of the free places
    ['Zur Arbeit fahren', 2],
    ['Waschen', 0],
  ] as const) {
    await expect(reached).toHaveAccessibleName(`${name} nehmen`);
    await press(2);
    // Place 2 is offered first in all three rounds because it stays free until the last of them.
    await expect(reached).toHaveAccessibleName('Auf Platz 2 legen');
    for (let step = 0; step < steps; step++) await press(1);
    await press(2);
    await page.waitForTimeout(350); // pressed again at once, a button counts once
  }
  await expect(page.getByRole('list', { name: 'Deine Reihenfolge' })).toHaveText(/Aufstehen.*Waschen.*Frühstücken.*Zur Arbeit/);
  for (let step = 0; step < 3; step++) await press(1);
  await expect(reached).toHaveAccessibleName('Nächste Seite');
  await press(2);
  // One for each of the four entries in the order, including the one that was there from the
  // start.
  await expect(page.getByText('Richtig', { exact: true })).toHaveCount(4);
});

test('switches lead to each task of several, and read what it asks', async ({ page, backend, logIn }) => {
  const spoken = await hurry(page);
  const { panels, pages } = new Boards(backend.store);
  const quiz = panels.where('name', 'Quiz')[0]!;
  // The second task has been given no sound.
  const stored = structuredClone(pages.get(quiz.id)!);
  // Works on a clone and puts it back, so the store sees a proper change. Without a sound, the
  // question can be heard only if the app has its text spoken, which is what `spoken` shows at the
  // end.
  stored.pages[1]!.layoutContent.cells[0]!.content.orderingTaskContent!.audioContent = undefined;
  pages.put(stored);
  const press = await plugInGamepad(page);
  await logIn('Betrachter', addressOf(backend, 'Quiz'));
  const reached = page.locator('.reached');
  await expect(page.getByRole('checkbox', { name: 'Hund' })).toBeVisible();
  // The question is reached before the answers, and the last name is the answer that gets chosen.
  for (const name of ['Wer bellt?', 'Katze', 'Hund']) {
    await press(1);
    await expect(reached).toHaveAccessibleName(name);
  }
  await press(2);
  await expect.poll(() => spoken).toContain('Gewählt');
  for (let step = 0; step < 3; step++) await press(1);
  await expect(reached).toHaveAccessibleName('Nächste Seite');
  await press(1);
  await expect(page.getByRole('button', { name: 'Waschen nehmen' })).toBeVisible();
  // A new page starts with nothing reached. The next press leads to its question and not to
  // wherever the page before had got to.
  await expect(reached).toHaveCount(0);
  await press(1);
  await expect(reached).toHaveAccessibleName('Was kommt zuerst?');
  await expect.poll(() => spoken).toContain('Was kommt zuerst?');
});

test('who is led over a picture task hears what it asks, though nobody has spoken it', async ({ page, backend, logIn }) => {
  const spoken = await hurry(page);
  const { panels, pages } = new Boards(backend.store);
  const stored = structuredClone(pages.get(panels.where('name', 'Beschriften')[0]!.id)!);
  // As in the quiz, a missing sound forces the app to speak the text, this time for a labelling
  // task.
  stored.pages[0]!.layoutContent.cells[0]!.content.labelingTaskContent!.audioContent = undefined;
  pages.put(stored);
  const press = await plugInGamepad(page);
  await logIn('Betrachter', addressOf(backend, 'Beschriften'));
  await expect(page.getByRole('list', { name: 'Vorschläge' })).toBeVisible();
  await press(1);
  await expect(page.locator('.reached')).toHaveAccessibleName('Was siehst du?');
  await expect.poll(() => spoken).toContain('Was siehst du?');
  // After the question come the suggestions.
  await press(1);
  await expect(page.locator('.reached')).toHaveAccessibleName('Auto');
});

test('who puts something into a group hears the group, as its picture says nothing to him', async ({ page, backend, logIn }) => {
  await hurry(page);
  const press = await plugInGamepad(page);
  const { panels, pages } = new Boards(backend.store);
  const [stored] = pages.get(panels.where('name', 'Sortieren')[0]!.id)!.pages;
  // The sound of the second group, read from the store so that the test doesn't depend on a file
  // name.
  const { file } = stored!.layoutContent.cells[0]!.content.categoryAssignmentTaskContent!.categories[1]!.audioContent!;
  await logIn('Betrachter', addressOf(backend, 'Sortieren'));
  await expect(page.getByRole('button', { name: 'Adler nehmen' })).toBeVisible();
  await press(1);
  await press(2);
  // Listens before the press that reaches the group, or the request could slip by.
  const sound = page.waitForRequest(`**/files/audios/${file}`);
  await press(1);
  await expect(page.locator('.reached')).toHaveAccessibleName('Zu „In der Luft“ legen');
  await sound;
});

test('a scan reads the answers of a task until one is chosen, and the way on', async ({ page, backend, logIn }) => {
  test.slow(); // people have time to choose
  support(backend);
  const spoken = await hurry(page);
  await logIn('Betrachter', addressOf(backend, 'Auswählen'));
  const answer = (name: string) => page.getByRole('checkbox', { name });
  await expect(answer('Katze')).toBeVisible();
  // Tries to leave the page without an answer, which must bring a spoken hint.
  await page.keyboard.press('ArrowRight');
  await expect.poll(() => spoken).toContain('Wähle zuerst eine Antwort.');
  await page.keyboard.press('+');
  await expect(answer('Hund')).toBeFocused();
  await page.keyboard.press('Enter');
  await expect(answer('Hund')).toBeChecked();
  // Once an answer is chosen the scan doesn't stay among the answers, but goes on to the button
  // for the next page.
  await expect(page.getByRole('button', { name: 'Nächste Seite' })).toBeFocused({ timeout: 30_000 });
  await page.keyboard.press('Enter');
  await expect(page.getByText('Richtig', { exact: true })).toBeAttached();
});

test('who is led into a text field by one switch comes out again, and to the board', async ({ page, backend, logIn }) => {
  test.slow(); // people have time to choose
  support(backend);
  await hurry(page);
  await logIn('Betrachter', addressOf(backend, 'Erzählen'));
  // The page has more than one text field: the first is written in, the last shows that the scan
  // has moved on.
  const [field, other] = [page.getByRole('textbox').first(), page.getByRole('textbox').last()];
  await expect(field).toBeVisible();
  await page.keyboard.press('+');
  await expect(field).toBeFocused();
  await page.keyboard.press('Enter');
  await page.waitForTimeout(5000); // as long as somebody writes, the scan waits
  await page.keyboard.type('Schwimmen');
  // The first Enter writes a line break and the second leaves the field. That is why the value
  // below ends in one break and not in two.
  await page.keyboard.press('Enter');
  await page.keyboard.press('Enter');
  await expect(field).toHaveValue('Schwimmen\n');
  await expect(other).toBeFocused({ timeout: 30_000 });
  await expect(page.getByRole('button', { name: 'Wiedergabe beenden' })).toBeFocused({ timeout: 30_000 });
  await page.keyboard.press('Enter');
  // A tile of the board that the task lies on, so the player has really been left.
  await expect(page.getByRole('button', { name: 'Auswählen' })).toBeVisible();
});

test('one switch leads from page to page, also where there is nothing to choose', async ({ page, backend, logIn }) => {
  test.slow(); // each page is heard first
  support(backend);
  await hurry(page);
  await logIn('Betrachter', addressOf(backend, 'Tee kochen'));
  await expect(page.getByText('Zuerst kocht das Wasser.')).toBeVisible();
  const next = page.getByRole('button', { name: 'Nächste Seite' });
  // Pressed once for all pages: the scan has to carry on by itself after each turn.
  await page.keyboard.press('+');
  for (const text of ['Dann kommt es mit dem Teebeutel in die Kanne.', 'Nach fünf Minuten ist der Tee fertig.']) {
    await expect(next).toBeFocused({ timeout: 30_000 });
    await page.waitForTimeout(1000); // presses that follow at once are meant for the page before
    // If both presses counted, the page whose text is expected next would be skipped.
    await pressTwice(page);
    await expect(page.getByText(text)).toBeVisible();
  }
});

test('switches find what is wrong in a picture, a quarter at a time', async ({ page, backend, logIn }) => {
  await hurry(page);
  const press = await plugInGamepad(page);
  await logIn('Betrachter', addressOf(backend, 'Fehler finden'));
  const reached = page.locator('.reached');
  await expect(page.getByRole('button', { name: /^Bild: Fehler/ })).toBeVisible();
  await press(1); // the question
  await press(1);
  await expect(reached).toHaveAccessibleName('Oben links');
  // Each press chooses the upper left quarter, which halves the side: 100, 50, 25, 12.5. After
  // four presses it is 6.25, the loop ends and the pin is set.
  for (let size = 100; size > 7; size /= 2) {
    await press(2);
    await page.waitForTimeout(350); // presses at once count as one
  }
  await expect(page.locator('.pin')).toHaveCount(1);
  // The middle of the last quarter: half of 6.25 is 3.125.
  await expect(page.locator('.pin')).toHaveAttribute('style', /left: 3\.125%; top: 3\.125%/);
});

test.describe('by voice', () => {
  test.beforeEach(async ({ page }) => {
    test.slow(); // a command ends with a second of silence
    // A microphone that hears a tone for as long as somebody "speaks".
    await page.addInitScript(() => {
      // Runs in the page before its own scripts, so the app finds this microphone from the start.
      // The tone sounds all the time, and the gain alone decides whether it can be heard.
      const context = new AudioContext();
      const microphone = context.createMediaStreamDestination();
      const voice = context.createGain();
      voice.gain.value = 0;
      const tone = context.createOscillator();
      tone.connect(voice).connect(microphone);
      tone.start();
      // Also notes that the app has asked for the microphone, which `say` waits for.
      navigator.mediaDevices.getUserMedia = async () => {
        Object.assign(window, { isListening: true });
        return microphone.stream;
      };
      Object.assign(window, {
        speak: async () => {
          // Browsers may keep an audio context suspended until somebody has used the page, and
          // then no tone would come out.
          await context.resume();
          voice.gain.value = 1;
          await new Promise((resolve) => setTimeout(resolve, 500));
          voice.gain.value = 0;
        },
      });
    });
  });

  async function say(page: Page, text: string): Promise<void> {
    // The tone carries no words. What it is supposed to mean is left with the backend first, so
    // that it is there when the recording arrives.
    await page.request.post('/local/heard', { data: { text } });
    await page.waitForFunction('window.isListening'); // the microphone opens some time after the board
    // Returns when the half second of tone is over, not when the command has been understood.
    // Callers have to wait for its effect.
    await page.evaluate('speak()');
  }

  test('people open a board, have it read and stop that', async ({ page, backend, logIn }) => {
    support(backend, { voiceControl: { enabled: true } });
    const spoken = await hurry(page);
    await logIn('Betrachter');
    await expect(tile(page, 'Essen und Trinken')).toBeFocused();
    // Set up before speaking, as the recording is sent soon after.
    const recording = page.waitForRequest('**/core/stt');
    await say(page, 'Robo, öffne Gefühle!');
    // Read as latin1, each byte becomes one character, so `.{4}` matches the four bytes of the
    // size in the WAV header. The flag `s` lets the dot match bytes that happen to be line breaks.
    expect((await recording).postDataBuffer()?.toString('latin1')).toMatch(/filename="audio\.wav".*RIFF.{4}WAVEfmt /s);
    await expect(tile(page, 'Mir geht es gut')).toBeFocused();
    await say(page, 'Robo, lese alles vor.');
    await expect(page.getByText('Ergebnis der Spracherkennung:')).toBeVisible();
    await expect(tile(page, 'Ich bin traurig')).toBeFocused({ timeout: 15_000 });
    // Has to be understood while the scan is still reading.
    await say(page, 'Robo, Stop!');
    await expect.poll(() => spoken).toContain('Vorlesen beendet');
    // Without the word "Robo" nothing may be opened; people are told what was lacking.
    await say(page, 'Gefühle');
    await expect(page.getByText('Aktivierungswort fehlt')).toBeVisible();
  });

  test('who says "zurück" goes back, and nothing more is read', async ({ page, backend, logIn }) => {
    support(backend, { voiceControl: { enabled: true } });
    await hurry(page);
    await logIn('Betrachter');
    await tile(page, 'Gefühle').click();
    await expect(tile(page, 'Mir geht es gut')).toBeFocused();
    // Starts a scan on purpose, since going back has to end it as well.
    await say(page, 'Robo, lese alles vor.');
    await expect(tile(page, 'Ich bin traurig')).toBeFocused({ timeout: 15_000 });
    await say(page, 'Robo, zurück.');
    await expect(tile(page, 'Essen und Trinken')).toBeFocused();
    await page.waitForTimeout(5000); // a scan would be at the next tile
    // The same check as before the wait: the focus must not have moved on by itself.
    await expect(tile(page, 'Essen und Trinken')).toBeFocused();
  });

  test('a survey goes back by one question', async ({ page, backend, logIn }) => {
    support(backend, { voiceControl: { enabled: true } });
    const spoken = await hurry(page);
    await logIn('Betrachter', addressOf(backend, 'Wie war dein Tag?'));
    const answer = (name: string) => page.getByRole('checkbox', { name, exact: true });
    await answer('Schlecht').click();
    await look(page);
    await page.getByRole('button', { name: 'Nächste Seite' }).click();
    await expect(answer('Es war laut')).toBeVisible();
    await say(page, 'Robo, zurück.');
    // Back on the first question, the answer given earlier is still there.
    await expect(answer('Schlecht')).toBeChecked();
    await expect.poll(() => spoken).toContain('Frage 1');
  });

  test('things are taken up by the words that stand on them', async ({ page, backend, logIn }) => {
    support(backend, { voiceControl: { enabled: true } });
    await hurry(page);
    await logIn('Betrachter', addressOf(backend, 'Ordnen'));
    const card = page.getByRole('button', { name: 'Waschen nehmen' });
    await expect(card).toBeVisible();
    // The card is called "Waschen nehmen", but people say only the word they see on it.
    await say(page, 'Robo, öffne Waschen.');
    await expect(card).toHaveAttribute('aria-pressed', 'true');
    // Puts down what was taken up before; the place is named by its number.
    await say(page, 'Robo, öffne Platz 2.');
    await expect(page.getByRole('list', { name: 'Deine Reihenfolge' })).toHaveText(/Aufstehen.*Waschen/);
  });

  test('a greeting brings the question whether to switch the features on', async ({ page, backend, logIn }) => {
    // The features are available but don't start by themselves, so that there is something to ask.
    support(backend, { voiceControl: { enabled: true }, isAutoActivate: false });
    await hurry(page);
    await logIn('Betrachter');
    await expect(tile(page, 'Essen und Trinken')).toBeFocused();
    await say(page, 'Hallo, ich bin Oskar.');
    const question = page.getByRole('dialog', { name: 'Bestätigung' });
    await expect(question).toContainText('Sollen die Bedienungshilfen aktiviert werden?');
    // Escape must not count as an answer, neither yes nor no.
    await page.keyboard.press('Escape');
    await expect(question).toBeVisible();
    // While the question is open, the answer works without the activation word.
    await say(page, 'Nein.');
    await expect(question).toBeHidden();
    // A "no" isn't final: the same greeting brings the question again, this time answered by a
    // click.
    await say(page, 'Hallo, ich bin Oskar.');
    await question.getByRole('button', { name: 'Ja' }).click();
    await expect(question).toBeHidden();
    await expect(page.getByRole('button', { name: 'Sprachassistent' })).toHaveAttribute('aria-pressed', 'true');
  });
});

test.describe('by gestures', () => {
  test.use({ hasTouch: true });

  test('one finger has a tile read, a second one opens it', async ({ page, backend, logIn }) => {
    support(backend, { gestureControl: { enabled: true } });
    await hurry(page);
    await logIn('Betrachter');
    await expect(tile(page, 'Essen und Trinken')).toBeFocused();
    // Playwright's own touchscreen can only tap. Holding one finger while a second comes down
    // takes the browser's debugging protocol, which Chromium offers.
    const devTools = await page.context().newCDPSession(page);
    const box = (await tile(page, 'Gefühle').boundingBox())!;
    const finger = { x: box.x + box.width / 2, y: box.y + box.height / 2, id: 0 };
    // The points are those that are on the screen at that moment. An end without points lifts all
    // fingers.
    const touch = (type: 'touchStart' | 'touchEnd', ...touchPoints: (typeof finger)[]) =>
      devTools.send('Input.dispatchTouchEvent', { type, touchPoints });

    await touch('touchStart', finger);
    await touch('touchEnd');
    await page.waitForTimeout(1000); // longer than the tile's sound
    // Still on the same board, so the single finger has not opened the tile.
    await expect(tile(page, 'Gefühle')).toBeVisible();
    await touch('touchStart', finger);
    await page.waitForTimeout(400);
    // The first finger is listed again because it is still down. The second has another id and
    // lies away from the tile: where it touches doesn't matter.
    await touch('touchStart', finger, { x: 20, y: 700, id: 1 });
    await page.waitForTimeout(300);
    await touch('touchEnd');
    await expect(tile(page, 'Mir geht es gut')).toBeVisible();
  });

  test('a learning path is read first, too', async ({ page, backend, logIn }) => {
    support(backend, { gestureControl: { enabled: true } });
    await hurry(page);
    const [oskar] = backend.store.records<Person>('people').where('firstName', 'Oskar');
    const { allocations } = new LearningPaths(backend.store);
    // Gives the path to the person who logs in, and takes from the allocation the board on which
    // it appears.
    const { gridId } = allocations.change(1, { studentGuid: oskar!.id })!;
    await logIn('Betrachter', `/menu/${gridId}`);
    const { x, y, width, height } = (await page.getByRole('button', { name: 'Frühstück machen' }).boundingBox())!;
    const finger = { x: x + width / 2, y: y + height / 2, id: 0 };
    const devTools = await page.context().newCDPSession(page);
    const touch = (type: 'touchStart' | 'touchEnd', ...touchPoints: (typeof finger)[]) =>
      devTools.send('Input.dispatchTouchEvent', { type, touchPoints });

    // The sound has to be asked for while the finger is still down, so the wait starts before the
    // touch and ends before the finger is lifted.
    const sound = page.waitForRequest('**/files/audios/*');
    await touch('touchStart', finger);
    await sound;
    await touch('touchEnd');
    await page.waitForTimeout(1000);
    // The path has been read but not opened, as the address is still that of the board.
    await expect(page).toHaveURL(/menu/);
    await touch('touchStart', finger);
    await page.waitForTimeout(400);
    await touch('touchStart', finger, { x: 20, y: 700, id: 1 });
    await page.waitForTimeout(300);
    await touch('touchEnd');
    await expect(page.getByRole('button', { name: 'Tisch decken' })).toBeVisible();
  });
});

test('from a wheelchair people reach the board on every screen', async ({ page, backend, logIn }) => {
  await hurry(page);
  support(backend, { accessibleNavigation: { enabled: true, wheelchairModeVisible: true } });
  await logIn('Betrachter');
  // Once in landscape and once in portrait, on the same page without a new login.
  for (const [width, height] of [
    [1920, 1080],
    [1080, 1920],
  ] as const) {
    await page.setViewportSize({ width, height });
    // Gives undefined while the tile isn't there, and the poll then tries again.
    const top = async () => (await tile(page, 'Essen und Trinken').boundingBox())?.y;
    // Normally the first tile starts in the top quarter, above 270 of 1080 or 480 of 1920. In
    // wheelchair mode it must start below 40 percent, that is 432 or 768.
    await expect.poll(top).toBeLessThan(height / 4);
    await page.getByRole('button', { name: 'Rollstuhlmodus' }).click();
    await expect.poll(top).toBeGreaterThan(height * 0.4);
    await tile(page, 'Essen und Trinken').click();
    await expect(tile(page, 'Ich habe Durst')).toBeVisible();
    await page.getByRole('navigation', { name: 'Unten' }).getByRole('button', { name: 'Startebene' }).click();
    await look(page);
    // Switches the mode off again, because the next round expects the board at the top first.
    await page.getByRole('button', { name: 'Rollstuhlmodus' }).click();
    await page.waitForTimeout(500); // touches at once count as one
  }
});

test('from a wheelchair people get out of calendars and learning paths', async ({ page, backend, logIn }) => {
  support(backend, { accessibleNavigation: { enabled: true, wheelchairModeVisible: true } });
  await page.setViewportSize({ width: 1080, height: 1920 });
  // A locator is looked up when it is used, so this one serves both rounds although each loads a
  // new page.
  const bar = page.getByRole('navigation', { name: 'Unten' });
  for (const [address, thing] of [
    ['/calendar-view/2/1', 'frontend-panel'],
    ['/learning-path/show/1', 'learningpath-board'],
  ] as const) {
    await logIn('Betrachter', address);
    await expect(page.locator(thing).first()).toBeVisible();
    await page.waitForTimeout(400); // a touch before anybody could see the screen is meant for the one before
    await bar.getByRole('button', { name: 'Rollstuhlmodus' }).click();
    // The things to touch must start below 768 of the 1920 pixels. It is polled, as they may take
    // a moment to move.
    await expect.poll(async () => (await page.locator(thing).first().boundingBox())?.y).toBeGreaterThan(1920 * 0.4);
    await bar.getByRole('button', { name: /^Zur (Start|Haupt)ebene/ }).click();
    await expect(tile(page, 'Essen und Trinken')).toBeVisible();
  }
});

test('from a wheelchair people type a label within their reach', async ({ page, backend, logIn }) => {
  support(backend, { accessibleNavigation: { enabled: true, wheelchairModeVisible: true } });
  await page.setViewportSize({ width: 1080, height: 1920 });
  await logIn('Betrachter', addressOf(backend, 'Beschriften'));
  await page.getByRole('button', { name: 'Rollstuhlmodus' }).click();
  await page
    .getByRole('button', { name: /^Leeres Feld/ })
    .first()
    .click();
  const dialog = page.getByRole('dialog', { name: 'Antwort eingeben' });
  // The dialog must come down along with the page, or its buttons would be out of reach.
  await expect.poll(async () => (await dialog.boundingBox())?.y).toBeGreaterThan(1920 * 0.4);
  await dialog.getByRole('button', { name: 'Abbrechen' }).click();
  await expect(dialog).toBeHidden();
});
