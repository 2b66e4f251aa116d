/*
 * Goes through the system settings as a coordinator and follows each change to where it takes
 * effect: in the store, for a visitor, on a colleague's open page or in the speech that is played.
 * A second person works without a browser, through `logInTo` and requests to the back end, so that
 * a conflicting change falls exactly between loading and saving. `card` narrows the page to one
 * section, and `button` looks inside it, because several sections have a "Speichern" of their own.
 * Waits for file choosers, responses and dialogs start before the step that causes them, otherwise
 * the event could be over before anyone listens.
 */
import type { Locator, Page } from '@playwright/test';
import { Boards, knownGrids } from '../backend/boards/boards';
import { newDocument } from '../backend/learning/certificates';
import { logIn as logInTo } from '../backend/testing/person';
import { systemVariable } from '../backend/routes/system-variables';
import { BoardFiller } from '../backend/world/tiles';
import { weather } from '../backend/world/widgets';
import { expectAccessible } from './support/accessibility';
import { makeBoard } from './support/boards';
import { loseAnswerOnce } from './support/network';
import { expect, test } from './support/test';

const tab = (page: Page, name: string) => page.getByRole('tab', { name, exact: true });
/**
 * A plain string matches part of a heading. The regular expression is for headings with changing
 * content, such as the storage used.
 */
const card = (page: Page, heading: string | RegExp) => page.getByRole('region', { name: heading });
const button = (place: Page | Locator, name: string) => place.getByRole('button', { name, exact: true });

test('a logo greets people where they log in, and tiles are marked as new', async ({ page, logIn, browser, backend }) => {
  const { panels } = new Boards(backend.store);
  // The name alone may fit tiles on several boards, so the one on the home board is picked. Its
  // change is dated now, which makes it new for any number of weeks.
  const tile = panels.where('name', 'Familie').find(({ parentGridId }) => parentGridId === knownGrids.home);
  panels.change(tile?.id ?? 0, { lastSignificantChange: new Date().toISOString() });
  await logIn('Koordinator', '/system-management');
  const logo = card(page, 'Logo');
  await expect(button(logo, 'Logo auswählen')).toBeVisible();
  await expectAccessible(page);
  // Measures the picture itself, not the room it takes on the page, so another file shows up as
  // another width even if the logo is drawn at the same size.
  const shown = () => page.locator('frontend-navbar frontend-logo img').evaluate((image: HTMLImageElement) => image.naturalWidth);
  const standard = await shown();
  const chooser = page.waitForEvent('filechooser');
  await button(logo, 'Logo auswählen').click();
  await (await chooser).setFiles('assets/icons/volume_up.svg');
  // Shown everywhere before it is saved, and afterwards still.
  await expect.poll(shown).not.toBe(standard);
  await button(logo, 'Speichern').click();
  await expect(page.getByText('Änderung war erfolgreich')).toBeVisible();
  await expect(button(logo, 'Logo entfernen')).toBeVisible();
  expect(await shown()).not.toBe(standard);

  // A new context shares no login with the first page, so this is what somebody sees who isn't
  // logged in.
  const visitor = await (await browser.newContext()).newPage();
  await visitor.goto(`${backend.address}/menu`);
  await expect(visitor.getByRole('img', { name: 'Dadez' })).toHaveAttribute('src', /^data:image/);

  // Left before the number has rested: it counts all the same.
  const weeks = card(page, 'Neue Tasten markieren').getByRole('spinbutton', { name: 'Wochen' });
  await weeks.fill('1');
  await weeks.press('Tab');
  await button(page, 'Schließen').click();
  await expect(page.getByText('Zeit angepasst')).toBeVisible();
  await page.reload();
  await expect(page.locator('frontend-panel', { hasText: 'Familie' }).getByRole('img', { name: /^Bookmark/ })).toBeVisible();
});

test('everybody can read the legal texts, and nothing in them runs', async ({ page, logIn, context, backend }) => {
  await context.grantPermissions(['clipboard-read', 'clipboard-write']);
  await logIn('Koordinator', '/system-management');
  await tab(page, 'Impressum & Datenschutz').click();
  const text = page.getByRole('textbox', { name: 'Impressum' });
  await expect(text).toHaveText(''); // whoever writes here publishes all that stands there
  await expectAccessible(page);

  // Three ways to run code, setting `hacked` to 1, 2 and 3: a script, a picture that fails to
  // load, and a frame. The address of the frame holds an encoded quote and bracket. Written into a
  // page without encoding, they would end the attribute and begin a picture of their own.
  const pasted =
    '<h2>Werkstatt Sonnenhof</h2><p>Telefon <b>04 91/12 34</b></p><script>window.hacked = 1</script><img src="x" onerror="hacked = 2">' +
    '<iframe class="ql-video" src="https://film.example/&quot;&gt;&lt;img src=x onerror=hacked=3&gt;"></iframe>';
  // The function runs in the browser and can't see the variables of the test, so the text is
  // handed over as an argument. Writing to the clipboard needs the permissions granted above.
  await page.evaluate(
    (html) => navigator.clipboard.write([new ClipboardItem({ 'text/html': new Blob([html], { type: 'text/html' }) })]),
    pasted,
  );
  await text.press('ControlOrMeta+a');
  await text.press('ControlOrMeta+v');
  await expect(text).toContainText('Werkstatt Sonnenhof');

  // Somebody else was quicker: nobody's words are replaced unasked.
  const form = new FormData();
  form.append('file', new File(['<p>Von Anna</p>'], 'imprint.quill'));
  const anna = await logInTo(backend, 'Anna Berg');
  const authorization = `Bearer ${anna.tokens.access_token}`;
  // Comes after the page has loaded the text and before it saves. No content type is given,
  // because `fetch` sets it for a form together with the boundary between its parts.
  await fetch(`${backend.address}/core/systemvariables/imprint`, { method: 'PUT', body: form, headers: { authorization } });
  await button(page, 'Impressum speichern').click();
  await button(page.getByRole('dialog', { name: 'Inzwischen geändert' }), 'Ersetzen').click();
  await expect(page.getByText('Das Impressum wurde erfolgreich aktualisiert')).toBeVisible();

  const visitor = await context.newPage();
  await visitor.goto('/imprint');
  await expect(visitor.getByRole('heading', { name: 'Werkstatt Sonnenhof' })).toBeVisible();
  // Harmless formatting has to come through: the telephone number is still bold.
  await expect(visitor.locator('b, strong')).toHaveText('04 91/12 34');
  for (const each of [page, visitor]) expect(await each.evaluate(() => 'hacked' in window)).toBe(false);
  // Looks at the stored text too, since a display that leaves things out would hide what other
  // readers of the same address receive. The request carries no login, as everybody may read it.
  expect(await (await fetch(`${backend.address}/core/systemvariables/imprint`)).text()).not.toMatch(/script|onerror|iframe/);
});

test('a word is spoken as staff have written it, also when two of them add words at once', async ({ page, logIn, backend }) => {
  const [tile] = new BoardFiller(backend.store).fill(knownGrids.home, [{ name: 'Wetter', pages: [weather('detail', 1)], place: [5, 5] }]);
  await logIn('Koordinator', '/system-management');
  await tab(page, 'Versprachlichung').click();
  const rows = page.getByRole('table').getByRole('row');
  await expect(rows.filter({ hasText: 'GaLaBau' })).toContainText('Garten- und Landschaftsbau');
  await expectAccessible(page);

  const anna = await logInTo(backend, 'Anna Berg');
  // The page has loaded its list before this and knows neither word. Adding "Grad" there must not
  // write the old list over Anna's.
  await anna.ask('PUT', 'core/text-to-speech/word-replacements/global', { replacements: { Leer: 'Lehr', Smoothie: 'Smusi' } });
  // The spaces around the word must not become part of it: the comparison at the end replaces
  // "Grad" without them.
  await page.getByRole('textbox', { name: 'Zu ersetzendes Wort' }).fill(' Grad ');
  await page.getByRole('textbox', { name: 'Ersatztext' }).fill('Kraad');
  await page.keyboard.press('Enter');
  await expect(rows.filter({ hasText: 'Kraad' })).toBeVisible();
  await expect(rows.filter({ hasText: 'Lehr' })).toBeVisible();
  await expect(page.getByRole('textbox', { name: 'Zu ersetzendes Wort' })).toBeFocused(); // for the next one
  await button(page, 'Ersetzung „Smoothie“ löschen').click();
  await button(page.getByRole('dialog'), 'Löschen').click();
  await expect(rows).toHaveCount(3);

  await page.goto(`/menu/${knownGrids.home}/${tile}`);
  const speech = page.waitForResponse(/\/tts/);
  await page.locator('widget-detail-weather-day').last().click();
  const request = (await speech).request();
  // The page sends the text as written, and the service replaces the words. The test does the same
  // replacing by hand and sends the request again: "Grad" has become "Kraad", which no entry
  // changes further. If the service applied its list the first time, both sounds are equal byte
  // for byte.
  const text = String(request.postDataJSON().text).replaceAll('Grad', 'Kraad').replaceAll('Leer', 'Lehr');
  // The second request carries the headers of the first, so that it is made with the same login.
  const headers = { ...(await request.allHeaders()), 'content-type': 'application/json' };
  const expected = await page.request.post(request.url(), { headers, data: { ...request.postDataJSON(), text } });
  expect((await (await speech).body()).equals(await expected.body())).toBe(true);
});

test('what staff change while the service is still saving waits for the next save', async ({ page, logIn, backend }) => {
  await logIn('Koordinator', '/system-management');
  await tab(page, 'Lernsystem').click();
  // The function given to a promise runs at once, so `arrives` already holds `resolve` when the
  // route is set. A PUT waits until it is called, other requests pass straight on, and later PUTs
  // aren't held up because the promise stays resolved.
  let arrives = () => {};
  const patience = new Promise<void>((resolve) => (arrives = resolve));
  await page.route(/testaudio/, async (route) => {
    if (route.request().method() === 'PUT') await patience;
    await route.fallback();
  });
  const sounds = card(page, 'Audio bei Test Antworten');
  const volume = sounds.getByRole('spinbutton').first();
  const setVolume = async (percent: string) => {
    await volume.fill(percent);
    await volume.press('Tab');
  };
  await setVolume('70');
  await button(sounds, 'Speichern').click();
  // Typed while the save of 70 is still held back. The message that follows belongs to the 70, and
  // the field must keep the 30 instead of falling back to what was saved.
  await setVolume('30');
  arrives();
  await expect(page.getByText('Die Änderungen für Audios wurden gespeichert')).toBeVisible();
  await expect(volume).toHaveValue('30%');
  await button(sounds, 'Speichern').click(); // what the service has made of the first one is nobody's change
  // A disabled button means that nothing is left to save, so the 30 has gone out with the second
  // save.
  await expect(button(sounds, 'Speichern')).toBeDisabled();
  await setVolume('20');

  // A colleague has chosen another sound meanwhile.
  const anna = await logInTo(backend, 'Anna Berg');
  const { body: chosen } = await anna.ask('GET', 'core/systemvariables/testaudio/Wrong');
  // Gives the right answer the sound of the wrong one. The page has an unsaved volume for the same
  // setting and must ask before replacing it. After "Abbrechen" the store still holds what Anna
  // sent.
  await anna.ask('PUT', 'core/systemvariables/testaudio/Correct', chosen);
  await button(sounds, 'Speichern').click();
  await button(page.getByRole('dialog', { name: 'Inzwischen geändert' }), 'Abbrechen').click();
  expect(systemVariable(backend.store, 'testaudio/Correct')).toMatchObject(chosen as Record<string, unknown>);

  // A number is sent once it has rested: nobody closes the page before that unasked.
  await tab(page, 'Teilnehmerverwaltung').click();
  const seconds = card(page, 'Inaktivität').getByRole('spinbutton').first();
  await seconds.press('ControlOrMeta+a');
  // Typed key by key and without leaving the field, so the number is still waiting to be sent when
  // the page is about to close.
  await seconds.pressSequentially('300');
  const question = page.waitForEvent('dialog');
  // By default Playwright closes a page without running its `beforeunload` handlers. With this
  // option the browser asks, and dismissing the question keeps the page open long enough for the
  // 300 to be sent.
  const closing = page.close({ runBeforeUnload: true });
  await (await question).dismiss();
  await closing;
  await expect.poll(() => systemVariable(backend.store, 'autologout')).toBe(300);
});

test('a sound for answers goes at the second try, and nobody is blamed for the first', async ({ page, logIn }) => {
  await logIn('Koordinator', '/system-management');
  await tab(page, 'Lernsystem').click();
  const sounds = card(page, 'Audio bei Test Antworten');
  await button(sounds, 'Audio löschen').first().click();
  // Set after the click on "Audio löschen", which sends nothing yet: the DELETE goes out when
  // saving. If the first one did its work and lost merely its answer, the second finds nothing to
  // delete and must still count as a success.
  await loseAnswerOnce(page, /testaudio/, 'DELETE');
  await button(sounds, 'Speichern').click();
  await expect(page.getByText('Ändern fehlgeschlagen')).toBeVisible();
  await button(sounds, 'Speichern').click();
  await expect(page.getByText('Die Änderungen für Audios wurden gespeichert')).toBeVisible();
});

test('new texts look as an administrator wants them, also for a colleague who has begun before', async ({
  page,
  logIn,
  logInElsewhere,
  backend,
}) => {
  const board = makeBoard(backend.store, { tiles: [['', '']] });
  const colleague = await logInElsewhere('Bearbeiter', `/menu/${board}`);
  // Used before and after the defaults change. The colleague's page isn't loaded again in between,
  // so the new style has to reach an app that is already open.
  const beginTile = async () => {
    await colleague.locator('frontend-empty-panel').first().click({ button: 'right' });
    await colleague.getByRole('menuitem', { name: 'Taste erstellen' }).click();
    await button(colleague, 'Text').click();
  };
  const font = colleague.getByRole('combobox', { name: 'Schriftart' });
  await beginTile();
  await expect(font).toHaveText('Arial');
  await button(colleague, 'Abbrechen').click();
  await colleague.waitForURL(/menu/);

  await logIn('Koordinator', '/system-management');
  const style = card(page, 'Standard Style von Tastentexten');
  await style.getByRole('combobox', { name: 'Schriftart' }).click();
  await page.getByRole('option', { name: 'Georgia' }).click();
  // Emptied and written anew, as most people do.
  const size = style.getByRole('spinbutton', { name: 'Größe' });
  await size.click();
  // Five presses are more than a value such as "2,0x" has characters.
  for (let key = 0; key < 5; key++) await size.press('Backspace');
  await size.pressSequentially('2');
  await size.press('Tab');
  // Leaving the field turns the bare 2 into the full notation.
  await expect(size).toHaveValue('2,0x');
  // At the lower edge, the palette opens upwards.
  const color = style.locator('p-colorpicker');
  await color.evaluate((element) => element.scrollIntoView({ block: 'end' }));
  await color.click();
  await expect(page.locator('.p-colorpicker-panel')).toBeInViewport({ ratio: 1 });
  await page.keyboard.press('Escape');
  await button(style, 'Speichern').click();
  await expect(page.getByText('Der Standardtextstyle wurde angepasst')).toBeVisible();
  await beginTile();
  await expect(font).toHaveText('Georgia');
  await expect(colleague.getByRole('spinbutton').first()).toHaveValue('2,0x');
});

test('whoever stays for the sake of his changes is led to them', async ({ page, logIn }) => {
  await logIn('Koordinator', '/system-management');
  await tab(page, 'Impressum & Datenschutz').click();
  await page.getByRole('textbox', { name: 'Impressum' }).fill('Werkstatt Sonnenhof');
  // Changing tabs raises no question and keeps the unsaved text. The question comes on closing,
  // and "Nein" must lead back from "Speicher" to the tab where the change was made.
  await tab(page, 'Speicher').click();
  await expect(tab(page, 'Speicher')).toHaveAttribute('aria-selected', 'true');
  await button(page, 'Schließen').click();
  await button(page.getByRole('dialog'), 'Nein').click();
  await expect(page.getByRole('textbox', { name: 'Impressum' })).toHaveText('Werkstatt Sonnenhof');
  await expect(tab(page, 'Impressum & Datenschutz')).toHaveAttribute('aria-selected', 'true');
});

test('on a phone every setting has room', async ({ page, logIn }) => {
  await page.setViewportSize({ width: 390, height: 844 });
  await logIn('Koordinator', '/system-management');
  for (const name of ['Allgemein', 'Lernsystem', 'Speicher', 'Widgets', 'App']) {
    await tab(page, name).click();
    await expect(page.getByRole('tabpanel', { name, exact: true }).getByRole('region').first()).toBeVisible();
    // The number of pixels by which the content is wider than its frame: 410 in a frame of 390
    // gives 20, and 0 means nobody has to scroll sideways. It is polled because the layout may
    // still be settling, and the tab's name appears in the message if it fails.
    const hidden = () => page.locator('.admin-content').evaluate((content) => content.scrollWidth - content.clientWidth);
    await expect.poll(hidden, name).toBe(0);
  }
});

test('certificates are made from documents of the operator', async ({ page, logIn }) => {
  await logIn('Koordinator', '/system-management');
  await tab(page, 'Lernsystem').click();
  const templates = card(page, 'Bescheinigungen');
  // Finds one field for each template. Checking a value needs exactly one match, so the count is
  // checked while there are two, and `last()` picks the new one.
  const name = templates.getByRole('textbox', { name: 'Name der Vorlage' });
  await expect(name).toHaveValue('Teilnahme');

  const chooser = page.waitForEvent('filechooser');
  await button(templates, 'Vorlage Hochladen').click();
  const document = Buffer.from(newDocument(['<<fullName>> war dabei.']));
  await (
    await chooser
  ).setFiles([
    { name: 'Foto.png', mimeType: 'image/png', buffer: Buffer.from('x') },
    { name: 'Sommerfest.2026.docx', mimeType: '', buffer: document },
  ]);
  await expect(page.getByText('Es können nur .docx Dateien')).toBeVisible();
  const dialog = page.getByRole('dialog', { name: 'Vorlagenname' });
  // Just the last ending is cut off: "Sommerfest.2026.docx" becomes "Sommerfest.2026".
  await expect(dialog.getByLabel('Name')).toHaveValue('Sommerfest.2026');
  await dialog.getByLabel('Name').fill('Sommerfest');
  await button(dialog, 'Hochladen').click();
  await expect(name).toHaveCount(2);

  await name.last().fill('Fest');
  await name.last().press('Enter');
  await expect(page.getByText('Der Name der Vorlage wurde angepasst')).toBeVisible();
  await button(templates, 'Vorlage Teilnahme löschen').click();
  await button(page.getByRole('dialog', { name: 'Vorlage löschen' }), 'Ja').click();
  await expect(name).toHaveCount(1);
  // Shows that the new name and the deletion were stored and not merely displayed.
  await page.reload();
  await tab(page, 'Lernsystem').click();
  await expect(name).toHaveValue('Fest');
  await expectAccessible(page);
});

test('storage is counted, and what nobody needs is removed', async ({ page, logIn }) => {
  await logIn('Koordinator', '/system-management');
  await tab(page, 'Speicher').click();
  const summary = card(page, /^Speicherplatz \(.* MB\/unbegrenzt\)$/);
  await expect(summary.getByText(/^Stand: /)).toBeVisible();
  await tab(page, 'Ungenutzte Dateien').click();
  const pictures = summary.getByRole('tabpanel', { name: 'Ungenutzte Dateien' }).getByRole('listitem').filter({ hasText: 'Bilder' });
  // There must be something to remove at first, or the 0 bytes afterwards would prove nothing.
  await expect(pictures).toHaveText(/[1-9].* KB/);
  await button(summary, 'Ungenutzte Dateien entfernen').click();
  await button(page, 'Ja').click();
  await expect(pictures).toHaveText(/0 Bytes/);

  const rows = card(page, 'Speicherverbrauch').getByRole('row');
  // Opens the table level by level. `nth(2)` is the third row, counted from 0, and is looked up
  // after the first click.
  await rows.filter({ hasText: 'Tasten' }).first().getByRole('button').click();
  await rows.nth(2).getByRole('button').click();
  const way = rows
    .filter({ hasText: 'Seiten' })
    .first()
    .getByRole('link', { name: /^Seitenbearbeitung öffnen/ });
  await expect(way).toHaveAttribute('href', /^\/panel\/\d+\/content\/edit\?path=$/);
  await expectAccessible(page);
});

test('the key of an AI service is kept from browsers and from other services', async ({ page, logIn }) => {
  await logIn('Koordinator', '/system-management');
  await tab(page, 'KI').click();
  const choose = async (name: string, option: string) => {
    await page.getByRole('combobox', { name }).click();
    await page.getByRole('option', { name: option, exact: true }).click();
  };
  await choose('Provider', 'Wortwerk');
  await choose('Model', 'wortwerk-klein');
  const key = page.getByLabel('API Key');
  await key.fill('streng-geheim');
  await button(page, 'Save').click();
  await expect(page.getByText('Verbindungseigenschaften erfolgreich gespeichert')).toBeVisible();

  const answer = page.waitForResponse(/\/ai\/settings$/);
  await page.reload();
  await tab(page, 'KI').click();
  // Reads the response itself. An empty field alone wouldn't show that the key had stayed with the
  // service.
  expect(await (await answer).text()).not.toContain('geheim');
  await expect(key).toHaveValue('');
  await expect(page.getByText('Lassen Sie den Api Key leer')).toBeVisible();
  // Another model of the same provider can be saved with the key field left empty. With another
  // provider that is refused, because the stored key belongs to the previous connection and must
  // not be passed on.
  await choose('Model', 'wortwerk-gross');
  await expect(button(page, 'Save')).toBeEnabled();
  await choose('Provider', 'Denkstube');
  await choose('Model', 'denkstube-3');
  await expect(button(page, 'Save')).toBeDisabled();
  await expect(page.getByText('gehört zur bisherigen Verbindung')).toBeVisible();
});
