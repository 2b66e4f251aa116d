/*
 * Runs the real kiosk shell around either a small page given as HTML or the real boards, and
 * checks what only the shell can do: survive outages, hold embedded sites in their frames, and end
 * with the right exit code. `openKiosk` starts it; `surroundings` plays the proxy, the services
 * and the foreign sites, serves what is put into `pages` and notes requests in `visited`. So
 * `pages` and `status` must be set before the shell asks for them. Refusals leave nothing to wait
 * for, hence the fixed pauses before such checks.
 */
import type { Locator } from '@playwright/test';
import type {} from '../app/core/platform/terminal/shell-bridge';
import { knownGrids } from '../backend/boards/boards';
import { type Terminal, terminalViewer } from '../backend/people/terminal';
import { siteAddress } from '../backend/routes/pretended-sites';
import { BoardFiller } from '../backend/world/tiles';
import { expect, test } from './support/kiosk';
import { protocols } from './support/protocols';
import { ServiceProcess } from './support/service-process';

// A recording would take the time that these tests measure; much of theirs is the shell's own waiting.
test.use({ trace: 'off' });
// Starting the shell and waiting out its own delays takes far longer than a page test. The tests
// with whole outages raise the limit further.
test.describe.configure({ timeout: 90_000 });

test('goes from the loading page to the boards and back, as the proxy comes and goes', async ({ openKiosk, surroundings }) => {
  // Identified but without a token isn't enough: the loading page must stay until both are true.
  surroundings.status = { hasIdentification: true, hasToken: false, error: 'Noch kein Zugang' };
  const { page } = await openKiosk('<h1>Boards</h1>');
  await expect(page.getByText('Bitte warten Sie einen Augenblick')).toBeVisible();
  await expect(page).toHaveTitle('Dadez laden');

  surroundings.status = { hasIdentification: true, hasToken: true };
  await expect(page.getByRole('heading', { name: 'Boards' })).toBeVisible();

  await surroundings.stop();
  // The shell has to notice the outage by itself, which takes a while, so the title gets longer
  // than usual to change back.
  await expect(page).toHaveTitle('Dadez laden', { timeout: 12_000 });
  await surroundings.start();
  await expect(page.getByRole('heading', { name: 'Boards' })).toBeVisible();
});

test('says why the boards stay away, and tries again when asked', async ({ openKiosk, surroundings }) => {
  await surroundings.stop();
  const { page } = await openKiosk('<h1>Boards</h1>');
  // The button doesn't come at once; the shell first tries for a while by itself.
  await expect(page.getByRole('button', { name: 'Nochmal versuchen' })).toBeVisible({ timeout: 20_000 });
  await page.getByRole('button', { name: 'Was ist los?' }).click();
  await expect(page.getByText('Proxy ist nicht gestartet!')).toBeVisible();
  if (process.env['SHOTS']) await page.screenshot({ path: `${process.env['SHOTS']}/failed.png` });

  await surroundings.start();
  await page.getByRole('button', { name: 'Nochmal versuchen' }).click();
  await expect(page.getByText('Bitte warten Sie einen Augenblick')).toBeVisible();
  // During the new try the buttons must be gone, so that nobody starts a second one on top of it.
  await expect(page.locator('button:visible')).toHaveCount(0);
  if (process.env['SHOTS']) await page.screenshot({ path: `${process.env['SHOTS']}/loading.png` });
  await expect(page.getByRole('heading', { name: 'Boards' })).toBeVisible();
});

test('lets no foreign page out of its frame', async ({ openKiosk, surroundings }) => {
  const { site, neighbour } = surroundings;
  // Another host on the same machine. The browser treats it as a different site, though the same
  // server answers.
  const otherSite = site.replace('127.0.0.1', '127.0.0.2');
  // These headers forbid a page to be shown in any frame. The heading must appear nevertheless, so
  // the shell has to set them aside.
  surroundings.pages['/embedded'] = {
    headers: { 'x-frame-options': 'DENY', 'content-security-policy': "frame-ancestors 'none'" },
    body: `<h1>Timetable</h1><a href="/next">next</a><a href="${otherSite}/away">away</a>
      <a href="${site}/top" target="_top">top</a><a href="${site}/window" target="_blank">window</a>`,
  };
  surroundings.pages['/away'] = { body: '<h1>Away</h1>' };
  surroundings.pages['/neighbour'] = { body: 'Neighbour' };
  surroundings.pages['/next'] = { body: `<h1>Next</h1><a href="${otherSite}/away">away</a>` };
  // Three links try to take the page itself away: to another site, into a new window and to a mail
  // program. The frames are named because `restrictFrame` finds them by name.
  const { page } = await openKiosk(`<h1>Boards</h1>
    <a href="${site}/top">leave</a> <a href="${site}/window" target="_blank">open</a> <a href="mailto:a@b.example">write</a>
    <iframe name="timetable" src="${site}/embedded" width="800" height="600"></iframe>
    <iframe name="neighbour" src="${neighbour}/neighbour"></iframe>`);
  const frame = page.frameLocator('iframe').first();
  await expect(frame.getByRole('heading', { name: 'Timetable' })).toBeVisible();
  expect(await page.evaluate(() => navigator.userAgent.toLowerCase())).toContain(' dadez-shell/');

  await expect(page.frameLocator('iframe').last().getByText('Neighbour')).toBeVisible();
  // The first frame is the page itself and is skipped. The embedded ones must see neither the
  // shell's bridge nor service workers.
  for (const inside of page.frames().slice(1)) {
    expect(await inside.evaluate(() => 'shellBridge' in window || '__dadezShell' in window || 'serviceWorker' in navigator)).toBe(false);
  }
  await page.evaluate((url) => window.shellBridge?.restrictFrame('timetable', url, 'Domain', []), `${site}/embedded`);
  // The rule takes effect a little later, so the clicks have to wait for it.
  await page.waitForTimeout(200);

  for (const name of ['leave', 'open', 'write']) await page.getByRole('link', { name }).click();
  for (const name of ['top', 'window', 'away']) await frame.getByRole('link', { name }).click();
  // `window.open` gives null when no window was opened, also when a script asks for it and not a
  // link.
  expect(await page.evaluate(() => window.open('about:blank'))).toBeNull();
  await page.evaluate(() => history.back()); // to the loading page, which would turn for ever
  // A link within the site must still work after all the refused ones, so the frame isn't simply
  // frozen. From the new page the way out must be refused as well.
  await frame.getByRole('link', { name: 'next' }).click();
  await expect(frame.getByRole('heading', { name: 'Next' })).toBeVisible();
  await frame.getByRole('link', { name: 'away' }).click();
  // A refused navigation gives no sign. Without the pause the checks would pass before it had a
  // chance to happen.
  await page.waitForTimeout(500);

  await expect(frame.getByRole('heading', { name: 'Next' })).toBeVisible();
  await expect(page.getByRole('heading', { name: 'Boards' })).toBeVisible();
  expect(page.context().pages()).toHaveLength(1);
  // The refused places were not even asked for: "/top", "/window" and "/away" don't appear.
  // Sorting makes the order of loading irrelevant.
  expect(surroundings.visited.sort()).toEqual(['/embedded', '/neighbour', '/next']);

  // What our own page shows in the frame is its own business.
  await page
    .locator('iframe')
    .first()
    .evaluate((element, url) => element.setAttribute('src', url), `${otherSite}/away`);
  // The restriction binds the embedded site and not the page around it, so a new source set from
  // outside goes through, even to the other host.
  await expect(frame.getByRole('heading', { name: 'Away' })).toBeVisible();
});

test('asks the services for its own pages only, and gets away from silent ones', async ({ openKiosk, surroundings }) => {
  for (const name of ['page', 'worker', 'site']) surroundings.pages[`/${name}`] = { body: `Answer for the ${name}` };
  // Without a body the place takes a request and leaves it unanswered, which occupies a
  // connection.
  surroundings.pages['/silent'] = {};
  // An embedded page that tries to reach a service in four ways: as an image, as a frame and by
  // two kinds of fetch. It learns the address of the application from the part after the "#".
  // `allSettled` lets the heading appear even if both fetches fail, so the test knows when the
  // attempts are over.
  surroundings.pages['/curious'] = {
    body: `<script>
      const address = new URL(location.hash.slice(1) + 'services/coreUrl/site').href;
      new Image().src = address;
      document.write('<iframe src="' + address + '"></iframe>');
      Promise.allSettled([fetch(address), fetch(address, { mode: 'no-cors' })]).then(() => document.write('<h1>Tried</h1>'));
    </script>`,
  };
  // The single quotes close and reopen the string in the script below into which this is inserted.
  // So `document.baseURI` is evaluated in the page and hands its address to the embedded one.
  const frames = [surroundings.site, surroundings.neighbour].map(
    (site) => `<iframe src="${site}/curious#' + document.baseURI + '"></iframe>`,
  );
  // The page asks once by itself and once from a worker made of a blob, because both ways must
  // reach the services. Names in a module aren't global, so `send` is put on `globalThis` for the
  // test to call.
  const { page } = await openKiosk(`<h1>Boards</h1><p id="answers"></p><script type="module">
    const { coreUrl } = await (await fetch('/assets/appsettings.json')).json();
    const show = async (text) => (answers.textContent += await text + '. ');
    await show((await fetch(coreUrl + 'page')).text());
    const script = 'fetch("' + coreUrl + 'worker").then((answer) => answer.text()).then(postMessage)';
    new Worker(URL.createObjectURL(new Blob([script]))).onmessage = ({ data }) => show(data);
    answers.insertAdjacentHTML('afterend', '${frames.join('')}');
    globalThis.send = () => void fetch(coreUrl + 'silent', { method: 'POST' });
  </script>`);
  // The worker starts only after the first answer has been shown, which fixes the order of the two
  // sentences.
  await expect(page.locator('#answers')).toHaveText('Answer for the page. Answer for the worker.');
  // One of the frames is on the foreign site, the other on the neighbour. Both must have finished
  // trying before `visited` can tell anything.
  for (const index of [0, 1]) await expect(page.frameLocator('iframe').nth(index).getByRole('heading', { name: 'Tried' })).toBeVisible();
  expect(surroundings.visited).not.toContain('/site');

  // More than a browser has connections.
  for (let count = 0; count < 16; count++) await page.evaluate('send()');
  // Sixteen requests are sent, but a browser opens at most six connections to a host over
  // HTTP/1.1, so six arrive and the others queue.
  await expect.poll(() => surroundings.visited.filter((place) => place === '/silent')).toHaveLength(6);
  // With all connections taken, the reload could wait for ever. It passes only if the silent
  // requests are given up.
  await page.reload({ timeout: 15_000 });
  await expect(page.locator('#answers')).toContainText('Answer for the page');
});

test('lets workers run, also those of embedded sites, when no developer looks on', async ({ openKiosk, surroundings }) => {
  // Starts a new worker each second, whose only act is a request to the given place. The place
  // shows later who was able to start workers: the page or the embedded site.
  const startWorkers = (place: string) => `<script>setInterval(() => {
    const script = 'fetch("${surroundings.site}/${place}", { mode: "no-cors" })';
    new Worker(URL.createObjectURL(new Blob([script])));
  }, 1000)</script>`;
  surroundings.pages['/busy'] = { body: startWorkers('worker-of-site') };
  const { page } = await openKiosk(`<h1>Boards</h1>${startWorkers('worker')}<iframe src="${surroundings.site}/busy"></iframe>`);
  await expect.poll(() => surroundings.visited).toContain('/busy');
  await page.context().browser()?.close(); // only parts from it
  // Emptied after parting from the browser, so only requests made while nobody is connected count.
  // Setting the length keeps the same array, into which the server goes on writing.
  surroundings.visited.length = 0;
  // Requests repeat each second, so the list is only asked to contain both places, however often
  // and in whatever order.
  await expect.poll(() => surroundings.visited).toEqual(expect.arrayContaining(['/worker', '/worker-of-site']));
});

test('is neither ended nor led away nor covered by an embedded site', async ({ openKiosk, surroundings }) => {
  // What an embedded site could do to the whole kiosk: close it, lead it to the loading page, or
  // open a dialog for printing, files or a password. The scripts end up in attributes with double
  // quotes and therefore use single ones. `files` refers to the button of that id, which shows
  // that the field was cancelled.
  const attempts: Record<string, string> = {
    close: 'top.close()',
    load: `top.location = document.referrer + 'shell/loading.html'`,
    print: 'print()',
    files: `const field = document.createElement('input'); field.type = 'file'; field.oncancel = () => (files.textContent = 'none'); field.click()`,
    password: `fetch('/password')`,
  };
  const buttons = Object.entries(attempts).map(([name, script]) => `<button id="${name}" onclick="${script}">${name}</button>`);
  surroundings.pages['/password'] = { status: 401, headers: { 'www-authenticate': 'Basic realm="Hostile"' }, body: '' };
  // It also tries to close the window while loading, before anybody has touched anything.
  surroundings.pages['/hostile'] = { body: `${buttons.join('')}<script>top.close()</script>` };
  // The button of the own page adds a stroke at each touch and so counts those that got through.
  // The referrer policy hands the site the full address, which the "load" attempt needs.
  const { page, log } = await openKiosk(`<h1>Boards</h1><button onclick="textContent += '|'">touched: </button>
    <iframe src="${surroundings.site}/hostile" referrerpolicy="unsafe-url"></iframe>`);
  const site = page.frameLocator('iframe');
  let marks = '';
  for (const name of Object.keys(attempts)) {
    // A click comes first because browsers allow a page more after a touch than before one.
    await site.locator(`#${name}`).click();
    await page.waitForTimeout(700); // a dialog takes a moment, and then the touches of all who come later
    await page.getByRole('button', { name: 'touched' }).click();
    // One stroke more per round: "|" after the first attempt, "||" after the second. A dialog in
    // front of the page would swallow the touch, and the count would fall behind.
    await expect(page.getByRole('button', { name: 'touched' })).toHaveText(`touched: ${(marks += '|')}`);
  }
  await expect(site.locator('#files')).toHaveText('none');
  // The log notes each start. A single one means that no attempt ended the shell and made it start
  // anew.
  expect((await log()).match(/Start Up/g)).toHaveLength(1);
});

test('stays the only window whatever the reader of a PDF offers', async ({ openKiosk, surroundings }) => {
  // The smallest document that will do: a catalog, a list of pages and one empty page of 300 by
  // 300 points.
  const document = '<</Type/Catalog/Pages 2 0 R>> endobj 2 0 obj <</Type/Pages/Count 1/Kids[3 0 R]>> endobj';
  surroundings.pages['/plan.pdf'] = {
    headers: { 'content-type': 'application/pdf' },
    body: `%PDF-1.4\n1 0 obj ${document} 3 0 obj <</Type/Page/Parent 2 0 R/MediaBox[0 0 300 300]>> endobj trailer <</Root 1 0 R>>`,
  };
  const { page, input } = await openKiosk(`<button onclick="textContent += '|'">touched: </button>
    <iframe src="${surroundings.site}/plan.pdf" width="1400" height="800"></iframe>`);
  // Moves the real pointer to the middle of the target and clicks: a box at 100 that is 40 wide is
  // hit at 120. Unlike a click by Playwright, this reaches whatever lies on top at that place, so
  // a window in front would be noticed. It takes the position in the page for that on the screen,
  // which holds as long as the kiosk fills the screen.
  const touch = async (target: Locator) => {
    const { x, y, width, height } = (await target.boundingBox())!;
    input('mousemove', String(Math.round(x + width / 2)), String(Math.round(y + height / 2)), 'click', '1');
    await page.waitForTimeout(1500); // a window takes a moment, and then the touches of all who come later
  };
  // The browser shows a PDF with a built-in extension in a frame of its own. It appears later than
  // the page, so it is looked up anew at each call.
  const reader = () => page.frames().find((frame) => frame.url().startsWith('chrome-extension:'));
  await expect.poll(reader).toBeTruthy();
  await touch(reader()!.locator('cr-icon-button#print'));
  input('key', 'ctrl+p'); // the reader has the keys now
  await touch(page.getByRole('button', { name: 'touched' }));
  // One stroke: neither the print button nor the key combination has put a window over the page.
  await expect(page.getByRole('button', { name: 'touched' })).toHaveText('touched: |');
});

test('when the home board has returned, embedded sites don’t know who was there', async ({ openKiosk, surroundings }) => {
  // The page first writes what it remembers and then leaves a name in three places. A first visit
  // shows "Known: ,,", three empty entries with commas between them; a second one shows the name
  // three times. The cookie needs `SameSite=None; Secure` to be kept within a foreign frame.
  surroundings.pages['/member'] = {
    body: `<script>
      document.write('<p>Known: ' + [localStorage.name, sessionStorage.name, document.cookie] + '</p>');
      localStorage.name = sessionStorage.name = 'Tom';
      document.cookie = 'name=Tom; SameSite=None; Secure';
    </script>`,
  };
  const { page, backend } = await openKiosk();
  await expect(page.getByText('Wetter', { exact: true })).toBeVisible();
  const { store } = backend!;
  // Shortens the time after which an unused terminal returns to the home board, so that the test
  // can wait for it.
  store.records<Terminal>('terminals').change(terminalViewer.id, { rootGridRedirectTimeOut: 5 });
  const site = { content: () => ({ webContents: [{ url: `${surroundings.site}/member`, restrictionType: 'Domain', whitelist: [] }] }) };
  const [panelId] = new BoardFiller(store).fill(knownGrids.home, [{ name: 'Verein', place: [5, 0], pages: [site] }]);
  const openSite = async () => {
    // A full navigation and not a click, so the embedded page is loaded anew at each call.
    await page.goto(new URL(`/menu/${knownGrids.home}/${panelId}`, page.url()).href);
    return page.frameLocator('iframe').locator('p').textContent();
  };
  const own = () => page.evaluate(() => [localStorage.getItem('own'), document.cookie]);
  await page.evaluate(() => (localStorage.setItem('own', 'kept'), (document.cookie = 'own=kept')));
  // The second visit proves that the site can remember at all. Without it, the empty first one
  // would say nothing.
  expect([await openSite(), await openSite()]).toEqual(['Known: ,,', 'Known: Tom,Tom,name=Tom']);
  await page.waitForURL((url) => !url.pathname.endsWith(`/${panelId}`)); // whoever looks at the page by a script would count as somebody there
  // After the return to the home board the site starts without memory, and from then on remembers
  // again as before.
  expect([await openSite(), await openSite()]).toEqual(['Known: ,,', 'Known: Tom,Tom,name=Tom']);
  // Only what embedded sites stored is cleared. The application's own storage and cookie must
  // survive.
  expect(await own()).toEqual(['kept', 'own=kept']);
});

test('comes back when somebody closes its window', async ({ openKiosk }) => {
  const { page, input, ended } = await openKiosk('<h1>Boards</h1>');
  await expect(page.getByRole('heading', { name: 'Boards' })).toBeVisible();
  // The key goes to the window from outside the page, as from a keyboard that somebody has plugged
  // in.
  input('key', 'alt+F4');
  expect(await ended).toBe(10); // service managers start again what doesn't end with 0
});

test('obeys its own page, outlives its crash, and ends when told to', async ({ openKiosk }) => {
  // The page writes a line to the log each time it loads, which lets the test count the loads. The
  // border's colors are collected as text, with "null" for its removal.
  const { page, connect, ended, log } = await openKiosk(`<h1>Boards</h1><p id="border"></p><script>
    shellBridge.onToggleBorder((color) => (border.textContent += color + ' '));
    logger.warn('The page says', { a: 1 });
  </script>`);
  // Splitting gives one piece more than there are matches: with two matches there are three
  // pieces, so 2 comes out.
  const countInLog = async (text: string) => (await log()).split(text).length - 1;
  await expect(page.getByRole('heading', { name: 'Boards' })).toBeVisible();
  await page.evaluate(() => window.shellBridge?.openVpnConnection());
  await expect(page.locator('#border')).toHaveText('red');
  await expect.poll(log).toContain('sudo was asked for: wg-quick up wgm');
  await page.evaluate(() => window.shellBridge?.closeVpnConnection());
  await expect(page.locator('#border')).toHaveText('red null');

  const devTools = await page.context().newCDPSession(page);
  // The crash takes the page away before it can answer, so the rejected call is expected and
  // ignored.
  await devTools.send('Page.crash').catch(() => undefined);
  // Once from the first load and once from the load after the crash: the shell has brought the
  // page back by itself.
  await expect.poll(() => countInLog('[warn] [page] The page says {"a":1}')).toBe(2);

  // The old page object is of no use after the crash, so a new connection is made to the revived
  // page.
  const revived = await connect();
  await revived.evaluate(() => window.shellBridge?.quitApp()).catch(() => undefined); // the answer may come too late
  // 0 tells the service manager that the end was wanted, unlike the 10 after a closed window.
  expect(await ended).toBe(0);
  expect(await countInLog('quit')).toBe(1);
});

test('says so when the browser crashes, and lets the system start it again', async ({ openKiosk }) => {
  const { page, ended, log } = await openKiosk('<h1>Boards</h1>');
  const devTools = await page.context().browser()?.newBrowserCDPSession();
  // Not awaited, because the browser dies of this command and its answer may never come.
  void devTools?.send('Browser.crash').catch(() => undefined);
  // A code other than 0 makes the system start the kiosk again. The text stops at "SIG", as the
  // signal can differ.
  expect(await ended).toBe(1);
  expect(await log()).toContain('[error] The browser has crashed (SIG');
});

test('shows boards, films and exercises without a login, from services that know nothing of it', async ({ openKiosk }) => {
  const { page, backend } = await openKiosk();
  const open = async (...names: string[]) => {
    for (const name of names) await page.getByRole('button', { name, exact: true }).click();
  };
  await open('Freizeit', 'Videos');
  const film = page.locator('video').first();
  // A position above 0 shows that the film really plays without a touch on the player, not just
  // that it is there.
  await expect.poll(() => film.evaluate((video: HTMLVideoElement) => video.currentTime)).toBeGreaterThan(0);
  await page.goto(new URL('/menu', page.url()).href);
  await open('Lernen', 'Aufgaben', 'Übung');
  await page.getByRole('checkbox', { name: 'Kuh' }).click();
  await open('Nächste Seite');
  await expect(page.getByText('Richtig!')).toBeVisible();
  // Nobody has logged in, yet the solved exercise must reach the protocol, and only once.
  await expect.poll(() => backend && protocols(backend).flatMap(({ h5pTaskGuesses }) => h5pTaskGuesses)).toHaveLength(1);
});

test('finds the board again after each outage of its services, without a touch', async ({ openKiosk }) => {
  test.setTimeout(240_000);
  // The services run in a process of their own here, so they can be killed or frozen without
  // stopping the test.
  const services = new ServiceProcess();
  const { page } = await openKiosk(undefined, services);
  const board = page.getByText('Essen und Trinken', { exact: true });
  await expect(board).toBeVisible({ timeout: 60_000 });
  // Two kinds of outage: a killed service refuses connections at once, while a frozen one accepts
  // them and stays silent, so only a time limit can reveal it.
  const outages: [name: string, begin: () => unknown, end: () => unknown][] = [
    ['killed', () => services.close(), () => services.restart()],
    ['frozen', () => services.freeze(), () => services.thaw()],
  ];
  for (const [name, begin, end] of outages) {
    await test.step(name, async () => {
      await begin();
      // The title shows that the shell has noticed. Ending the outage earlier would prove nothing.
      await expect(page).toHaveTitle('Dadez laden', { timeout: 40_000 });
      await end();
      await expect(board).toBeVisible({ timeout: 60_000 });
    });
  }
});

test('starts although its core service comes up late or is silent, without a touch', async ({ openKiosk, surroundings }) => {
  test.setTimeout(180_000);
  const services = new ServiceProcess(surroundings.proxy);
  const { page } = await openKiosk(undefined, services);
  const board = page.getByText('Essen und Trinken', { exact: true });
  await expect(board).toBeVisible({ timeout: 60_000 });
  // The same two outages as in the test before, but here the application is reloaded in the midst
  // of them and must cope with a start that fails.
  for (const [begin, end] of [
    [() => services.close(), () => services.restart()],
    [() => services.freeze(), () => services.thaw()],
  ]) {
    await begin();
    await page.reload();
    // The dot stands for a single character, so the countdown is caught while it shows one digit.
    await expect(page.getByText(/wird in . Sekunden neu geladen/)).toBeVisible({ timeout: 60_000 });
    await end();
    // Nothing is clicked: the reload at the end of the countdown must bring the board by itself.
    await expect(board).toBeVisible({ timeout: 40_000 });
  }
});

test('a technician switches maintenance and quits behind the PIN; nobody gets there by "back"', async ({ openKiosk }) => {
  const { page, backend, ended, log } = await openKiosk();
  const button = (name: string) => page.getByRole('button', { name, exact: true });
  // Four quick clicks on the corner zone open the lock, then the digits and a confirmation. Both
  // visits to the device settings go this way, so the second also shows that the lock has closed
  // again.
  const enterPin = async () => {
    await page.locator('.interaction-zone').click({ clickCount: 4 });
    for (const name of ['1', '2', '3', '4', 'Bestätigen']) await button(name).click();
    await expect(page.getByRole('heading', { name: 'Geräteeinstellungen' })).toBeVisible();
  };
  // Reads the record anew at each call, as the application changes it over the back end in the
  // meantime.
  const isMaintainanceAllowed = () => backend?.store.records<Terminal>('terminals').get(terminalViewer.id)?.isMaintainanceAllowed;

  await enterPin();
  if (process.env['SHOTS']) await page.screenshot({ path: `${process.env['SHOTS']}/device-console.png` });
  await button('Fernwartung zulassen').click();
  await expect(button('Fernwartung deaktivieren')).toBeVisible();
  expect(isMaintainanceAllowed()).toBe(true);
  // Allowing maintenance has two effects, a stored flag and a command to the system, and both are
  // checked. Switching it off further down must undo both.
  await expect.poll(log).toContain('sudo was asked for: wg-quick up wgm');
  await button('Schließen').click();
  await expect(page.getByText('Wetter', { exact: true })).toBeVisible();
  // Without this check, whoever comes next could reach the settings through the history and pass
  // the lock by. The pause gives a wrong navigation time to happen.
  await page.evaluate(() => history.back());
  await page.waitForTimeout(500);
  await expect(page.getByText('Wetter', { exact: true })).toBeVisible();

  await enterPin();
  await button('Fernwartung deaktivieren').click();
  await expect(button('Fernwartung zulassen')).toBeVisible();
  expect(isMaintainanceAllowed()).toBe(false);
  await expect.poll(log).toContain('sudo was asked for: wg-quick down wgm');
  await button('Anwendung Beenden')
    .click()
    .catch(() => undefined); // the window may be gone before it answers
  // Quitting from the settings is wanted, so the code is 0 and the kiosk isn't started again.
  expect(await ended).toBe(0);
});

test('keeps an embedded site where the author of its page wants it', async ({ openKiosk }) => {
  const { page, backend } = await openKiosk();
  if (!backend) throw new Error('The boards have no back end');
  await expect(page.getByText('Wetter', { exact: true })).toBeVisible();
  // Builds a page with the weather site in a frame. The list of exceptions is empty, so only the
  // kind of restriction decides.
  const weatherSite = (restrictionType: string) => ({
    content: () => ({ webContents: [{ url: `${siteAddress(backend)}/sites/page.html`, restrictionType, whitelist: [] }] }),
  });
  // "CurrentSite" holds people even against a link to another page of the same site, so "Das
  // Wetter" stays. "Domain" lets them go to tomorrow's weather but not to an entirely different
  // site.
  const cases = [
    { restriction: 'CurrentSite', link: 'Das Wetter von morgen', then: 'Das Wetter' },
    { restriction: 'Domain', link: 'Eine ganz andere Seite', then: 'Das Wetter' },
    { restriction: 'Domain', link: 'Das Wetter von morgen', then: 'Das Wetter von morgen' },
  ];
  for (const [index, { restriction, link, then }] of cases.entries()) {
    // Each case gets its own column in row 5, so the tiles don't get into each other's way.
    const tile = { name: restriction, place: [5, index] as [number, number], pages: [weatherSite(restriction)] };
    const [panelId] = new BoardFiller(backend.store).fill(knownGrids.home, [tile]);
    await page.goto(new URL(`/menu/${knownGrids.home}/${panelId}`, page.url()).href);
    const site = page.frameLocator('iframe');
    // Exact, because "Das Wetter" is also the beginning of "Das Wetter von morgen", and the two
    // have to be told apart.
    await expect(site.getByRole('heading', { name: 'Das Wetter', exact: true })).toBeVisible();
    await page.waitForTimeout(500); // the shell hears of the restriction a little later
    await site.getByRole('link', { name: link }).click();
    await page.waitForTimeout(500);
    await expect(site.getByRole('heading', { name: then, exact: true })).toBeVisible();
  }
});

test('a site may lead people on as it starts, and they don’t leave it while it is still loading', async ({ openKiosk, surroundings }) => {
  const { site, pages } = surroundings;
  // The site leads on by a script without anybody touching it, which the strictest restriction
  // must still allow.
  pages['/start'] = { body: '<script>location.replace("/timetable")</script>' };
  pages['/timetable'] = { body: '<h1>Fahrplan</h1><a href="/shop">Laden</a><img src="/slow">' };
  // Never answered, so the image keeps the timetable loading for the whole test. The click on the
  // link falls into that time.
  pages['/slow'] = {};
  pages['/shop'] = { body: '<h1>Laden</h1>' };
  const { page, backend, log } = await openKiosk();
  await expect(page.getByText('Wetter', { exact: true })).toBeVisible();
  const timetable = { content: () => ({ webContents: [{ url: `${site}/start`, restrictionType: 'CurrentSite', whitelist: [] }] }) };
  const [panelId] = new BoardFiller(backend!.store).fill(knownGrids.home, [{ name: 'Bus', place: [5, 0], pages: [timetable] }]);
  await page.goto(new URL(`/menu/${knownGrids.home}/${panelId}`, page.url()).href);
  await page.frameLocator('iframe').getByRole('link', { name: 'Laden' }).click();
  // The log tells for certain that the click was refused, where the unchanged screen alone could
  // also mean that it had not arrived yet.
  await expect.poll(log).toContain(`Navigation refused: ${site}/shop`);
  // The forwarding counted as part of the start and the touch didn't, although the page was still
  // loading at both moments.
  await expect(page.frameLocator('iframe').getByRole('heading', { name: 'Fahrplan' })).toBeVisible();
});
