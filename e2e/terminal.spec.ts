/*
 * Drives a terminal's browser through the hidden way into the device console, the return to the
 * home board, the pages without links and the maintenance border. Tests that need other data write
 * terminals, settings or boards straight into the backend's store, before the page opens or while
 * it runs, and then wait for the page to show the effect. Short waits run in real time, with the
 * terminal's timeout cut to a few seconds. Waits of minutes use Playwright's fake clock, which has
 * to be installed before the page is opened so that the page's timers are set on it.
 */
import type { Page } from '@playwright/test';
import { Boards } from '../backend/boards/boards';
import { accessibilityConfigs } from '../backend/people/accessibility';
import { type Terminal, terminalViewer } from '../backend/people/terminal';
import { tileAt } from '../backend/world/tiles';
import { expectAccessible } from './support/accessibility';
import { makeBoard } from './support/boards';
import { turnPage } from './support/hands';
import { expect, test } from './support/terminal';

test('staff reach the device console by a hidden place and the PIN, and nobody else after them', async ({ page }) => {
  await page.goto('/menu');
  const zone = page.locator('.interaction-zone');
  const dialog = page.getByRole('dialog', { name: 'PIN Eingeben' });
  // Waits for one click to finish before the next, so the digits arrive in order. The exact match
  // keeps a name such as "1" from finding a longer label that contains it.
  const press = async (...names: string[]) => {
    for (const name of names) await dialog.getByRole('button', { name, exact: true }).click();
  };

  // Three clicks, a pause of 1.5 seconds and a fourth make four in all, but not in one go. The
  // dialog has to stay away, so the pause must start the count anew.
  await zone.click({ clickCount: 3 });
  await page.waitForTimeout(1500);
  await zone.click();
  await expect(dialog).toBeHidden();
  await zone.click({ clickCount: 4 });
  // With no digit entered there is nothing to confirm. Waiting for this key also makes sure that
  // the dialog stands before its accessibility is examined.
  await expect(dialog.getByRole('button', { name: 'Bestätigen' })).toBeDisabled();
  await expectAccessible(page);

  // A wrong PIN leaves the dialog open and empties the field. The empty field is awaited before
  // the right PIN is typed, since leftover digits would spoil it.
  await press('4', '3', '2', '1', 'Bestätigen');
  await expect(dialog).toContainText('Das eingegebene Passwort ist falsch');
  await expect(dialog.getByRole('textbox')).toHaveValue('');
  await press('1', '2', '3', '4', 'Bestätigen');
  await expect(page).toHaveURL(/device-console/);

  // Having been in the console once must not open it again: going back and then forward in the
  // browser's history has to end on the menu, without the PIN being asked for.
  await page.goBack();
  await expect(zone).toBeVisible();
  await page.goForward();
  await expect(zone).toBeVisible();
  await expect(page).not.toHaveURL(/device-console/);
});

test('the console stays closed for whoever gives up while his PIN is checked', async ({ page }) => {
  // Does nothing until the request for the check arrives and the handler below puts its own
  // function here. The cast widens the return type so that this assignment is allowed.
  let answer = () => undefined as unknown;
  await page.route('**/proxy/admin/pin', async (route) => {
    // Holds the request back until the test calls answer(), so that giving up surely happens while
    // the check is still under way.
    await new Promise((resolve) => (answer = () => resolve(undefined)));
    await route.continue();
  });
  await page.goto('/menu');
  await page.locator('.interaction-zone').click({ clickCount: 4 });
  const dialog = page.getByRole('dialog', { name: 'PIN Eingeben' });
  // The last key cancels while the reply to the confirmed PIN is still held back.
  for (const name of ['1', '2', '3', '4', 'Bestätigen', 'Abbrechen']) await dialog.getByRole('button', { name, exact: true }).click();
  await expect(dialog).toBeHidden();
  // Listening starts before the request is let go, as a quick reply could otherwise pass unnoticed
  // and the test would wait for it in vain.
  const checked = page.waitForResponse('**/proxy/admin/pin');
  answer();
  await checked;
  await page.waitForTimeout(500); // the console would open by then
  await expect(page).not.toHaveURL(/device-console/);
});

test('after three wrong PINs the keys wait', async ({ page }) => {
  await page.goto('/menu');
  await page.locator('.interaction-zone').click({ clickCount: 4 });
  const dialog = page.getByRole('dialog', { name: 'PIN Eingeben' });
  for (let attempt = 0; attempt < 3; attempt++) {
    await dialog.getByRole('button', { name: '1', exact: true }).click();
    await dialog.getByRole('button', { name: 'Bestätigen' }).click();
    // The emptied field shows that the attempt has been answered. Without this wait the next "1"
    // could join the digit before it, and there would be fewer than three attempts.
    await expect(dialog.getByRole('textbox')).toHaveValue('');
  }
  // Some seconds may have passed before the text is read, so 00:10 matches and so does the rest of
  // the countdown from 00:09 to 00:00.
  await expect(dialog).toContainText(/Nächster Versuch in: 00:(10|0\d)/);
  await expect(dialog.getByRole('button', { name: '1', exact: true })).toBeDisabled();
  // Nothing is pressed in between: the key has to come back by itself, and the time allowed for an
  // expectation must outlast the countdown of about ten seconds.
  await expect(dialog.getByRole('button', { name: '1', exact: true })).toBeEnabled();
});

test('the keys for the PIN go when nobody uses them, since the next one wants the board', async ({ page }) => {
  await page.clock.install();
  await page.goto('/menu');
  await page.locator('.interaction-zone').click({ clickCount: 4 });
  const dialog = page.getByRole('dialog', { name: 'PIN Eingeben' });
  await dialog.getByRole('button', { name: '1', exact: true }).click();
  // After 59 seconds without a touch the dialog is still there; 2 more make 61 and it is gone. The
  // limit therefore lies at about a minute after the last key, not after the opening.
  await page.clock.fastForward(59_000);
  await expect(dialog).toBeVisible();
  await page.clock.fastForward(2000);
  await expect(dialog).toBeHidden();
});

test('a terminal that is left standing on another screen returns home', async ({ page, backend }) => {
  const terminals = backend.store.records<Terminal>('terminals');
  // Written before the first page opens, so that it starts with the short timeout. The record is
  // put back whole, which is why its other fields are copied along.
  for (const terminal of terminals.all()) terminals.put({ ...terminal, rootGridRedirectTimeOut: 3 });
  for (const address of ['/calendar-view/2/1', '/learning-path/show/1']) {
    await page.goto(address);
    // Proves that the other screen was really reached. Otherwise a terminal that went to the home
    // board at once would pass as well.
    await expect(page).toHaveURL(new RegExp(address));
    await expect(page.locator('frontend-panel', { hasText: 'Wetter' })).toBeVisible();
  }
});

test('what staff choose for a running terminal reaches it though nobody touches it, and so does the usual', async ({ page, backend }) => {
  const { store } = backend;
  const terminals = store.records<Terminal>('terminals');
  // The present home board and, below, the present settings are kept, since the test puts both
  // back at its end.
  const { id, rootGridId } = terminals.get(terminalViewer.id)!;
  const configs = accessibilityConfigs(store);
  const usual = configs.of(id);
  const wheelchair = page.getByRole('button', { name: 'Rollstuhlmodus' });
  const tile = (name: string) => page.locator('frontend-panel', { hasText: name });
  /** The terminal looks each time that nobody has been there for a while. */
  const nobodyComesUntil = (isThere: () => Promise<void>) =>
    expect(async () => {
      // Jumps five minutes and then looks; toPass repeats both until the look succeeds. The
      // callers limit their look to one second, so that a round that comes too early ends soon and
      // the clock jumps again.
      await page.clock.fastForward('05:00');
      await isThere();
    }).toPass();
  await page.clock.install();
  await page.goto('/menu');
  await expect(tile('Wetter')).toBeVisible();

  // The page is already running and is not reloaded by the test, so it has to find out about its
  // new home board and settings on its own.
  terminals.change(id, { rootGridId: makeBoard(store, { tiles: [['Werkstatt']] }) });
  const accessibleNavigation = { enabled: true, wheelchairModeVisible: true };
  configs.set(id, { ...usual, isAvailable: true, isAutoActivate: true, accessibleNavigation });
  await nobodyComesUntil(() => expect(tile('Werkstatt')).toBeVisible({ timeout: 1000 }));
  // Nobody has pressed this button: isAutoActivate alone must have switched it on.
  await expect(page.getByRole('button', { name: 'Sprachassistent' })).toHaveAttribute('aria-pressed', 'true');
  // Switches the mode on as a visitor would, so that its falling back to "false" shows that the
  // terminal has started afresh.
  await wheelchair.click();

  // Its user has gone.
  await nobodyComesUntil(() => expect(wheelchair).toHaveAttribute('aria-pressed', 'false', { timeout: 1000 }));
  // Takes the id of the present home board, so the terminal's record stays as it is and just the
  // tiles differ. The terminal has to notice this kind of change too.
  makeBoard(store, { id: terminals.get(id)!.rootGridId!, tiles: [['Werkstatt', 'Garten']] });
  await nobodyComesUntil(() => expect(tile('Garten')).toBeVisible({ timeout: 1000 }));
  terminals.change(id, { rootGridId });
  configs.set(id, usual);
  await nobodyComesUntil(() => expect(tile('Wetter')).toBeVisible({ timeout: 1000 }));
  // The usual settings do not offer this mode, so the missing button shows that they are back, not
  // just the board.
  await expect(wheelchair).toBeHidden();
});

test('the next visitor finds pages that stay open as if nobody had been there', async ({ page, backend }) => {
  const boards = new Boards(backend.store);
  const panel = tileAt(boards, 'Lernen', 'Aufgaben', 'Was essen wir am Freitag?');
  // Exempts this page from the return to the home board. What a visitor has ticked must then
  // vanish while the page itself stays. The other settings are copied along because the object is
  // handed over whole.
  boards.panels.change(panel.id, { settings: { ...panel.settings, disableRootGridRedirectTimeOut: true } });
  await page.clock.install();
  await page.goto(`/menu/${panel.parentGridId}/${panel.id}`);
  const pizza = page.getByRole('checkbox', { name: 'Pizza' });
  await pizza.click();
  await expect(pizza).toBeChecked();
  await expect(async () => {
    await page.clock.fastForward('05:00');
    await expect(pizza).not.toBeChecked({ timeout: 1000 });
  }).toPass();
});

test('half a quiz that somebody has left makes room for the next visitor', async ({ page, backend }) => {
  const { parentGridId, id } = tileAt(new Boards(backend.store), 'Lernen', 'Aufgaben', 'Quiz');
  await page.clock.install();
  await page.goto(`/menu/${parentGridId}/${id}`);
  const dog = page.getByRole('checkbox', { name: 'Hund' });
  await dog.click();
  // runFor lets the timers fire one after the other as time passes, where fastForward would fire
  // those due at most once. After 9 minutes the tick is still there, after 9 + 2 = 11 the board
  // has replaced the quiz, so the limit lies between.
  await page.clock.runFor('09:00');
  await expect(dog).toBeChecked();
  await page.clock.runFor('02:00');
  await expect(page.locator('frontend-panel').first()).toBeVisible();
});

test('the home board announces its return; a touch keeps people where they are', async ({ page, backend }) => {
  const terminals = backend.store.records<Terminal>('terminals');
  for (const terminal of terminals.all()) terminals.put({ ...terminal, rootGridRedirectTimeOut: 6 });
  await page.goto('/menu');
  await page.locator('frontend-panel', { hasText: 'Essen und Trinken' }).click();
  const dish = page.locator('frontend-panel', { hasText: 'Speiseplan' });
  await expect(dish).toBeVisible();

  const countdown = page.locator('frontend-navbar').getByRole('timer');
  const home = page.getByRole('button', { name: 'Startebene' });
  // Measured at once and again when the countdown shows 4: the button must not move away from a
  // finger that is about to press it.
  const place = await home.boundingBox();
  await expect(countdown).toHaveText('4');
  expect(await home.boundingBox()).toEqual(place);
  // A touch in the corner, away from the buttons in use, is enough to set the countdown from 4
  // back to 6. After that nobody touches anything and the home board comes.
  await page.mouse.click(5, 5);
  await expect(countdown).toHaveText('6');
  await expect(page.locator('frontend-panel', { hasText: 'Wetter' })).toBeVisible();
});

test('a terminal that starts before its core service opens the home board once that answers', async ({ page }) => {
  // Has to be in place before the page opens, so that its very first requests to the core service
  // fail.
  await page.route('**/terminal/core/**', (route) => route.abort());
  await page.goto('/');
  await expect(page.getByText('Startebene wird in 9 Sekunden neu geladen.')).toBeVisible();
  // From here on requests get through again. The test does not reload, so the click below waits
  // until the page has tried again by itself.
  await page.unroute('**/terminal/core/**');
  await page.locator('frontend-panel', { hasText: 'Essen und Trinken' }).click();
  await expect(page.locator('frontend-panel', { hasText: 'Ich habe Durst' })).toBeVisible();
});

test('pages offer no links and documents, which would need a window of their own', async ({ page }) => {
  const open = async (...names: string[]) => {
    for (const name of names) await page.locator('frontend-panel', { hasText: name }).click();
  };
  await page.goto('/menu');
  await open('Freizeit', 'Garten');
  // The page must be there first, otherwise the absence of the link below would prove nothing.
  await expect(page.getByRole('checkbox', { name: 'Gegossen' })).toBeVisible();
  await expect(page.getByText('Mehr über Gärten')).toHaveCount(0);
  await page.getByRole('button', { name: 'Wiedergabe beenden' }).click();

  await open('Ausflug in den Zoo');
  // Turns three times for three pages: the turn from "3 / 3" leads out of them and back to the
  // board.
  for (const number of [1, 2, 3]) {
    await expect(page.getByText(`${number} / 3`)).toBeVisible();
    await turnPage(page);
  }
  await expect(page.locator('frontend-panel', { hasText: 'Garten' })).toBeVisible();
});

/** What people see there: red, green and blue. */
async function colourAt(page: Page, x: number, y: number): Promise<number[]> {
  const picture = (await page.screenshot({ clip: { x, y, width: 1, height: 1 } })).toString('base64');
  return page.evaluate(async (data) => {
    // The browser itself decodes the PNG, so the test needs no image library. The picture travels
    // as base64 because arguments of evaluate have to be serialisable.
    const bitmap = await createImageBitmap(await (await fetch(`data:image/png;base64,${data}`)).blob());
    const context = new OffscreenCanvas(1, 1).getContext('2d')!;
    context.drawImage(bitmap, 0, 0);
    // A pixel has four values; the slice drops the last, its opacity, and the spread makes a plain
    // array that can be compared with [255, 0, 0].
    return [...context.getImageData(0, 0, 1, 1).data.slice(0, 3)];
  }, picture);
}

test('the border that tells of maintenance stands closed around every screen', async ({ page }) => {
  // Runs before the page's own scripts, so they find a bridge that asks for a red border as soon
  // as they register for it.
  await page.addInitScript(() =>
    Object.assign(window, { shellBridge: { onToggleBorder: (draw: (color: string) => void) => draw('red') } }),
  );
  const expectBorder = async () => {
    const { width, height } = page.viewportSize()!;
    // Three pixels lie between each point and its edge. On a screen of 1080 by 1920 the points are
    // 3/960, 1076/960, 540/3, 540/1916 and, close to the upper right corner, 1076/40.
    const edges = [
      [3, height / 2],
      [width - 4, height / 2],
      [width / 2, 3],
      [width / 2, height - 4],
      [width - 4, 40],
    ] as const;
    // Polls because the border may follow a moment after the board or the new size; the message
    // names the point that failed.
    for (const [x, y] of edges) await expect.poll(() => colourAt(page, x, y), `${x}/${y}`).toEqual([255, 0, 0]);
  };
  await page.goto('/menu');
  await expect(page.locator('frontend-panel', { hasText: 'Wetter' })).toBeVisible();
  await expectBorder();
  await page.setViewportSize({ width: 1080, height: 1920 });
  await expectBorder();
  await page.locator('frontend-panel', { hasText: 'Hallo!' }).click();
  await expect(page.getByText('Schön, dass du da bist!')).toBeVisible();
  await expectBorder();
});
