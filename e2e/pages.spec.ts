/*
 * Opens panels as a participant would and checks what is shown, heard and recorded. The tests
 * reach a panel through the tile 'Arbeit' or by an address of the form /menu/board/panel, and put
 * panels, settings or rules of their own straight into the backend's store. What the page can't
 * show, such as the record of ticks and texts, is read from that store too, by polling where it
 * arrives late.
 */
import type { Page } from '@playwright/test';
import type { PolicyRuleRecord } from '../app/model/mappers/records/policy-rule.record';
import { Approval, Inheritance } from '../app/model/options/policy-enums';
import { Boards } from '../backend/boards/boards';
import type { Person } from '../backend/people/people';
import { knownGrids } from '../backend/boards/boards';
import { BoardFiller } from '../backend/world/tiles';
import { turnPage } from './support/hands';
import { listen, muteUntilTouched } from './support/sounds';
import { protocols } from './support/protocols';
import { expect, test } from './support/test';

// Playwright refuses touchscreen.tap and tap without this option.
test.use({ hasTouch: true });

/**
 * A string in hasText matches any part of the text, whatever its case. A click needs exactly one
 * match, so the name must fit a single tile of the board that is open.
 */
const tile = (page: Page, name: string) => page.locator('frontend-panel', { hasText: name });
/**
 * Works only from the start board, since the named tile is looked for behind 'Arbeit'.
 */
const openPanel = async (page: Page, name: string) => {
  await tile(page, 'Arbeit').click();
  await tile(page, name).click();
};
const button = (page: Page, name: string) => page.getByRole('button', { name });

test('a page speaks one sound after the other, and can be paused and heard again', async ({ page, logIn }) => {
  const sounds = await listen(page);
  await logIn('Betrachter');
  await tile(page, 'Arbeit').click();
  await expect(tile(page, 'Hände waschen')).toBeVisible();
  // Emptied just before the panel is opened, so that nothing heard on the way there counts among
  // the sounds checked below.
  await page.evaluate(() => (window.sounds = []));
  await tile(page, 'Hände waschen').click();
  await expect(page.getByText('Nimm Seife.')).toBeVisible();
  await button(page, 'Pausieren').click();
  await expect(button(page, 'Abspielen')).toBeVisible();
  await page.waitForTimeout(350); // touches at once count as one
  await button(page, 'Abspielen').click();

  // The button to repeat stands for the end of playback. Collected any earlier, the last sound
  // might not have ended yet.
  await expect(button(page, 'Wiedergabe wiederholen')).toBeVisible();
  const heard = await sounds();
  // The Set holds different lengths, not sounds: a sound listed twice, with the same seconds,
  // still counts once.
  expect(new Set(heard.map(({ seconds }) => seconds)).size, 'two different sounds').toBe(2);
  expect(heard.every(({ hasEnded, beside }) => hasEnded && beside === 0)).toBe(true);
  await button(page, 'Wiedergabe wiederholen').click();
  await expect(button(page, 'Pausieren')).toBeVisible();
});

test('a page opened by its address speaks with the first touch, as loud as somebody has set it', async ({ page, backend, logIn }) => {
  const settings = () => ({ enableVolumeSlider: true });
  const pages = [{ text: 'Erste Seite' }];
  const show = { name: 'Schau', pages: [{ text: 'Hier' }, { text: 'Dort' }], settings: () => ({ pageInterval: 1 }) };
  // The ids come back in the order of the entries, so the first belongs to 'Texte' and the second
  // to 'Schau'.
  const [panelId, showId] = new BoardFiller(backend.store).fill(knownGrids.home, [{ name: 'Texte', place: [5, 5], pages, settings }, show]);
  // Everybody gets the same volume, which saves finding out whose settings the login below will
  // use.
  for (const { id } of backend.store.records<Person>('people').all()) {
    backend.store.records<{ id: string; settings: object }>('settings').put({ id, settings: { Volume: 40 } });
  }
  const sounds = await listen(page);
  await muteUntilTouched(page);
  await logIn('Betrachter', `/menu/${knownGrids.home}/${panelId}`);
  await expect(button(page, 'Abspielen')).toBeVisible();
  // Silence gives no event to wait for, so some time has to pass before the empty list means
  // anything.
  await page.waitForTimeout(2000);
  expect(await sounds()).toEqual([]);

  // A bare spot is touched instead of a button: the touch alone has to start the sound.
  await page.touchscreen.tap(600, 400);
  await expect(button(page, 'Pausieren')).toBeVisible();
  await expect.poll(async () => (await sounds()).length).toBe(1);
  await expect(page.getByRole('slider')).toHaveValue('40');

  // This loads the application afresh, so the touch from before is gone. 'Dort' is the second
  // page, and seeing it proves that the show moves on untouched.
  await page.goto(`/menu/${knownGrids.home}/${showId}`); // before a slide show there may be nobody to touch it
  await expect(page.getByText('Dort')).toBeVisible();
});

for (const [width, height] of [
  [1080, 1920],
  [800, 600],
  [640, 400], // a laptop at 200 %
  [390, 844],
]) {
  test(`all buttons can be touched at ${width} × ${height}`, async ({ page, backend, logIn }) => {
    const settings = () => ({ enableFontSizeSlider: true, enableVolumeSlider: true });
    const pages = ['Erste Seite', 'Zweite Seite'].map((text) => ({ text, says: null }));
    const [panelId] = new BoardFiller(backend.store).fill(knownGrids.home, [{ name: 'Texte', place: [5, 5], pages, settings }]);
    await page.setViewportSize({ width, height });
    await logIn('Betrachter', `/menu/${knownGrids.home}/${panelId}`);
    await expect(page.getByText('Erste Seite')).toBeVisible();
    // all() takes the controls that exist at this moment and doesn't wait, which is why the text
    // of the page is awaited first.
    for (const control of await page.locator('frontend-page-menu').locator('button, input').all()) {
      // A ratio of 1 asks for the whole control inside the viewport; one that is cut off at the
      // edge fails.
      if (await control.isVisible()) await expect(control).toBeInViewport({ ratio: 1 });
    }
    await button(page, 'Nächste Seite').tap();
    await expect(page.getByText('Zweite Seite')).toBeVisible();
    await button(page, 'Wiedergabe beenden').tap();
    await expect(tile(page, 'Arbeit')).toBeVisible();
  });
}

test('what somebody has ticked and written stays, and is kept when the network fails', async ({ page, context, backend, logIn }) => {
  await logIn('Betrachter');
  await openPanel(page, 'Mein Arbeitstag');
  await page.getByRole('checkbox', { name: 'Werkzeug geholt' }).click();
  await page.getByRole('textbox').fill('Heute war es schön.');
  // Turning, coming back and closing all happen offline. The connection returns only after the
  // content has gone, so the entries must outlast the page that took them.
  await context.setOffline(true);
  await button(page, 'Nächste Seite').click();
  await expect(page.getByText('Bis morgen!')).toBeVisible();
  await button(page, 'Vorherige Seite').click();
  await expect(page.getByRole('checkbox', { name: 'Werkzeug geholt' })).toBeChecked();
  await button(page, 'Wiedergabe beenden').click();
  await expect(page.locator('frontend-page-content')).toBeHidden();
  await context.setOffline(false);

  // A function, so that each poll reads the store again.
  const log = () => protocols(backend)[0];
  await expect.poll(() => log().status, { timeout: 20_000 }).toBe('ended');
  // Takes the first page only. Although it was visited twice, its lists must hold one tick and one
  // text.
  const [{ checkboxInteractions, inputboxInteractions }] = log().pageInteractions;
  expect(checkboxInteractions.map(({ checked }) => checked)).toEqual([true]);
  expect(inputboxInteractions.map(({ text }) => text)).toEqual(['Heute war es schön.']);
});

test('a slide show turns its pages by itself and returns to the board', async ({ page, logIn }) => {
  await logIn('Betrachter');
  await openPanel(page, 'Unsere Werkstatt');
  // The texts are awaited one after the other, so they must also appear in this order.
  for (const text of ['Hier wird gesägt.', 'Hier wird geschraubt.', 'Hier wird gepackt.']) await expect(page.getByText(text)).toBeVisible();
  await expect(tile(page, 'Unsere Werkstatt')).toBeVisible();
});

test('the way from one panel straight to another starts on its first page', async ({ page, logIn }) => {
  await logIn('Betrachter');
  await openPanel(page, 'Mein Arbeitstag');
  await button(page, 'Wiedergabe beenden').click();
  await tile(page, 'Hände waschen').click();
  await turnPage(page);
  await expect(page.getByText('2 / 3')).toBeVisible();
  await turnPage(page);
  await expect(page.getByText('3 / 3')).toBeVisible();
  // Two entries back from the third page of 'Hände waschen' lies the first panel, which has only
  // two pages. A page number carried over would point past its end.
  await page.evaluate(() => history.go(-2));
  await expect(page.getByText('1 / 2')).toBeVisible();
});

test('a page that somebody may not read opens by its address neither', async ({ page, logIn, backend }) => {
  const { panels, pages } = new Boards(backend.store);
  const secret = panels.where('name', 'Hände waschen')[0]!;
  const [participant] = backend.store.records<Person>('people').where('firstName', 'Oskar');
  const rules = backend.store.records<PolicyRuleRecord>('policy rules');
  await logIn('Betrachter');
  await page.goto(`/menu/${secret.parentGridId}/${secret.id}`);
  // Opened once while it is still allowed, so that the refusal later can only come from the rule.
  await expect(page.getByText('Nimm Seife.')).toBeVisible();

  // With "as const" the actions are a readonly tuple; the record below therefore gets an ordinary
  // array in its place.
  const rule = { actions: ['Read'], approval: Approval.Deny, inheritance: Inheritance.Self } as const;
  rules.put({
    ...rule,
    id: rules.nextId(),
    actions: ['Read'],
    target: { panelId: secret.id },
    subject: { userId: participant!.id, groupId: null },
  });
  // The application asks, too: other services may be less careful.
  await page.route('**/pagecontents', (route) => route.fulfill({ json: pages.get(secret.id)?.pages }));
  await page.reload();
  await expect(page.getByText('Dazu fehlt das Recht.')).toBeVisible();
  // The id must be followed by a query or the end. With board 7 and panel 12, /menu/7 passes and
  // /menu/7/12 doesn't, so the user has to be back on the board.
  await expect(page).toHaveURL(new RegExp(`/menu/${secret.parentGridId}(\\?|$)`));
  await expect(tile(page, 'Hände waschen')).toHaveCount(0);
});
