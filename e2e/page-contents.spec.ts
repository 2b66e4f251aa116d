/*
 * Shows pages to viewers in the player and checks what embedded documents and sites may do, what
 * appears when a file is missing, how texts fit, and how sounds and videos react to touches. Apart
 * from the test in the garden, which uses the example world, each test fills a tile on the home
 * grid and logs in at the address of its panel. Files, answers for foreign addresses and the
 * listener for sounds have to be in place before that login, because it opens the panel at once.
 * Fixed waits stand where something must not happen or where touches need a distance.
 */
import type { Locator } from '@playwright/test';
import { newsPage } from '../app/audio/news-page';
import { knownGrids } from '../backend/boards/boards';
import { addFile } from '../backend/media/files';
import { siteAddress } from '../backend/routes/pretended-sites';
import type { Store } from '../backend/store/store';
import { type Part, written } from '../backend/world/pages';
import { picture, video } from '../backend/world/pictures';
import { BoardFiller } from '../backend/world/tiles';
import { dateTime } from '../backend/world/widgets';
import { expectAccessible } from './support/accessibility';
import { listen } from './support/sounds';
import { expect, test } from './support/test';

test('foreign scripts on a page reach neither the token nor the application', async ({ page, backend, logIn }) => {
  const { store } = backend;
  // Whatever the document can get hold of it writes down; then it tries to lead the whole application away.
  const spy = `<p></p><script>
    const found = [];
    const looks = [() => parent.sessionStorage.length, () => parent.document.title, () => localStorage.length, () => document.cookie.length, () => top.location.href];
    for (const look of looks) try { found.push(look()); } catch {}
    document.querySelector('p').textContent = 'Beute: ' + found.length;
    try { top.location = 'about:blank'; } catch {}
  </script>`;
  // For a script engine everything behind the two slashes is a comment, so the assignment could
  // run, while the address still contains "embed/" like that of a video platform.
  const attack = 'javascript:window.top.wasAttacked=true//embed/';
  // Sets the mark in two ways, by its load event and by a script element. Neither runs when a
  // browser shows the drawing as a plain image.
  const drawing = `<svg xmlns="http://www.w3.org/2000/svg" width="90" height="90" onload="parent.wasAttacked=true"><script>parent.wasAttacked=true</script><circle r="50"/></svg>`;
  const style = { scaleType: 2, size: 100 };
  const restriction = { restrictionType: 'CurrentSite', whitelist: [] };
  const svg = addFile(store, 'pictures', 'Bild.svg', Buffer.from(drawing)).id;
  // The video box and the link share this place, so a click there meets whichever lies on top.
  const location = { x: 10, y: 10, width: 30, height: 30 };
  const boxes = {
    pictureContent: { file: svg, style },
    boxedAudioContents: [],
    boxedPictureContents: [],
    boxedVideoContents: [],
    checkboxContents: [],
    inputboxContents: [],
    boxedWebVideoContents: [
      {
        order: 1,
        location,
        webContent: { url: attack, ...restriction },
        autoFullscreen: true,
        transparencyMode: false,
        playWithPreviousSimultaneously: false,
        playAfterDelay: 0,
      },
    ],
    boxedLinkContents: [{ order: 0, location, externalLink: attack, text: 'Mehr dazu' }], // lies above all that is played
  };
  // One document is stored here and framed by its file id, the other is only an address. Both go
  // into the same cell.
  const documents = [
    { file: addFile(store, 'htmls', 'Spion.html', Buffer.from(spy)).id, ...restriction },
    { url: attack, ...restriction },
  ];
  // An area gives grid lines: first and last for the columns, then for the rows. [3, 4, 1, 2] is
  // the third column of the first row.
  const parts: Part[] = [
    { content: () => ({ webContents: documents }) },
    {
      area: [2, 3, 1, 2],
      text: '<img src=x onerror="wasAttacked=true">',
      textAt: 'Top',
      says: null,
      content: () => ({ gameContents: [{ url: attack, name: 'Spiel' }] }),
    },
    { area: [3, 4, 1, 2], content: () => ({ pictureWithContents: [boxes] }) },
  ];
  const [panelId] = new BoardFiller(store).fill(knownGrids.home, [
    { name: 'Fremdes', place: [5, 5], pages: [{ columns: '1fr 1fr 1fr', parts }] },
  ]);
  const path = `/menu/${knownGrids.home}/${panelId}`;
  await logIn('Betrachter', path);

  // A refused look throws before anything is pushed, so 0 means that all five were refused. The
  // paragraph is empty until the script has run, so the text also proves that it did run.
  await expect(page.frameLocator('frontend-stored-document-frame iframe').getByText('Beute: 0')).toBeVisible();
  await page.getByText('Mehr dazu').click();
  // The markup has to appear as letters. Had it become an element, there would be no such text to
  // find.
  await expect(page.getByText('<img src=x')).toBeVisible();
  await expect(page).toHaveURL(`${backend.address}${path}`);
  // Address, drawing and text all set the same mark on the application's window. It is read last,
  // after the link has been clicked.
  expect(await page.evaluate('window.wasAttacked')).toBeUndefined();
});

test('what cannot be shown says so in its place, and leaves the rest of the page alone', async ({ page, backend, logIn }) => {
  const { store } = backend;
  const manifestFile = video(store);
  // The record's id is the manifest's name without its first character. This state makes the
  // player announce a film at 40 percent.
  store
    .records<{ id: string; progression: number; percentage: number }>('videos')
    .put({ id: manifestFile.slice(1), progression: 1, percentage: 40 });
  // Serves the PDF and the picture alike: no file is stored under this id, so both fail to load.
  const missing = { file: 'missing', pageNumber: 1, style: { scaleType: 2, size: 100 } };
  const pages = [
    { text: 'Unser Film', says: null, content: () => ({ videoContents: [{ manifestFile, volume: 1, startsAt: 0 }] }) },
    {
      columns: '1fr 1fr',
      parts: [
        { text: 'Der Plan', says: null, content: () => ({ pdfContents: [missing] }) },
        { text: 'Das Haus', says: null, content: () => ({ pictureContents: [missing] }), area: [2, 3, 1, 2] },
      ] as Part[],
    },
  ];
  const [panelId] = new BoardFiller(store).fill(knownGrids.home, [{ name: 'Lücken', place: [5, 5], pages }]);
  await logIn('Betrachter', `/menu/${knownGrids.home}/${panelId}`);

  const notice = page.getByText('Ihr Video wird noch verarbeitet');
  await expect(notice).toBeVisible();
  await expect(page.getByText('40%')).toBeVisible();
  await page.waitForTimeout(5500); // by then a page plays, whatever its players do
  // Means something only after the wait above, as an alert could still come before the page plays.
  await expect(page.getByRole('alert')).toHaveCount(0);
  const bottom = async (text: Locator) => text.boundingBox().then((box) => box!.y + box!.height);
  // Compares the notice's lower edge with the text's upper edge: a notice at y 200 with a height
  // of 50 ends at 250, and the text has to begin below that.
  expect(await bottom(notice)).toBeLessThan((await page.getByText('Unser Film').boundingBox())!.y);

  await page.getByRole('button', { name: 'Nächste Seite' }).click();
  // The two texts are looked for as well, since a content that fails must not take its neighbours
  // in the cell with it.
  for (const text of ['Das Dokument konnte nicht geladen werden.', 'Das Bild konnte nicht geladen werden.', 'Der Plan', 'Das Haus']) {
    await expect(page.getByText(text)).toBeVisible();
  }
  await expectAccessible(page);
});

test('no site that a page embeds can lead the whole application away', async ({ page, backend, logIn }) => {
  const url = `${siteAddress(backend)}/sites/page.html`;
  const [fake, plan] = ['fake', 'plan'].map((name) => `${siteAddress(backend)}/sites/${name}.pdf`);
  // Lets the application's own scripts read these answers from another origin. Without it the
  // browser would withhold them, and no document could be told from a fake.
  const headers = { 'access-control-allow-origin': '*' };
  await page.route(plan!, (route) => route.fulfill({ path: 'backend/world/documents/Speiseplan.pdf', headers }));
  // Name and content type both claim a PDF while the body is HTML, so only the content itself
  // gives it away.
  await page.route(fake!, (route) => route.fulfill({ contentType: 'application/pdf', body: '<h1>Anmeldung</h1>', headers }));
  // The link aims at the topmost window, which would replace the whole application unless the
  // frame's sandbox forbids it.
  await page.route(url, (route) =>
    route.fulfill({ contentType: 'text/html', body: '<a href="/sites/tomorrow.html" target="_top" style="font-size: 5rem">Weg hier</a>' }),
  );
  const parts: Part[] = [
    { content: () => ({ webContents: [{ url, restrictionType: 'CurrentSite', whitelist: [] }] }) },
    { content: () => ({ gameContents: [{ url, name: 'Spiel' }] }), area: [2, 3, 1, 2] },
    { content: () => ({ gameContents: [{ url: fake, name: 'Kein Dokument' }] }), area: [3, 4, 1, 2] },
    { content: () => ({ gameContents: [{ url: plan, name: 'Speiseplan' }] }), area: [4, 5, 1, 2] },
  ];
  const [panelId] = new BoardFiller(backend.store).fill(knownGrids.home, [
    { name: 'Fremdes', place: [5, 5], pages: [{ columns: '1fr 1fr 1fr 1fr', parts }] },
  ]);
  await logIn('Betrachter', `/menu/${knownGrids.home}/${panelId}`);
  // Only what surely is a document has a frame without a sandbox.
  const beside = page.waitForEvent('popup');
  // Waiting for the popup began before this click, otherwise a window that opens at once could be
  // missed.
  await page.getByRole('link', { name: 'Dokument öffnen' }).click();
  await expect(await beside).toHaveURL(/fake\.pdf$/);
  // The locator is strict, so a second frame without a sandbox would fail here too. A blob address
  // shows that the real PDF is displayed from data the application has already loaded.
  await expect(page.locator('iframe:not([sandbox])')).toHaveAttribute('src', /^blob:/);
  for (const frame of await page.locator('frontend-web-page-frame iframe[sandbox]').all())
    await frame.contentFrame().getByText('Weg hier').click();
  // Leaving would take a moment, so the check for the player's button must not come right after
  // the clicks.
  await page.waitForTimeout(1000);
  await expect(page.getByRole('button', { name: 'Wiedergabe beenden' })).toBeVisible();
});

test('a map of another site keeps its own origin', async ({ page, backend, logIn }) => {
  // What is stored is only a small document around a frame, as map services hand it out for
  // embedding.
  const map = `<iframe src="${siteAddress(backend)}/sites/page.html" width="600" height="450"></iframe><br><small><a href="/">Größere Karte</a></small>`;
  const content = () => ({
    webContents: [
      { file: addFile(backend.store, 'htmls', 'Karte.html', Buffer.from(map)).id, restrictionType: 'CurrentSite', whitelist: [] },
    ],
  });
  const [panelId] = new BoardFiller(backend.store).fill(knownGrids.home, [{ name: 'Karte', place: [5, 5], pages: [{ content }] }]);
  await logIn('Betrachter', `/menu/${knownGrids.home}/${panelId}`);
  // Searches the application's frame itself and no frame nested in it, so the other site has to be
  // loaded there directly.
  const heading = page.frameLocator('frontend-stored-document-frame iframe').getByRole('heading', { name: 'Das Wetter' });
  await expect(heading).toBeVisible();
  // A sandboxed frame without an origin of its own would answer "null" here.
  expect(await heading.evaluate(() => self.origin)).toBe(siteAddress(backend));
});

test('the news leave nothing behind, however often they are shown', async ({ page, backend, logIn }) => {
  const file = addFile(backend.store, 'htmls', 'Nachrichten.html', Buffer.from(newsPage('tagesschau-simple-speech'))).id;
  // The second page is there only so that the news can be left and opened again.
  const pages = [
    { content: () => ({ webContents: [{ file, restrictionType: 'CurrentSite', whitelist: [] }] }) },
    { text: 'Ende', says: null },
  ];
  const [panelId] = new BoardFiller(backend.store).fill(knownGrids.home, [{ name: 'Nachrichten', place: [5, 5], pages }]);
  await logIn('Betrachter', `/menu/${knownGrids.home}/${panelId}`);
  // Such sessions exist only in Chromium, so this test cannot run in other browsers.
  const devTools = await page.context().newCDPSession(page);
  const visit = async (times: number) => {
    for (let visit = 0; visit < times; visit++) {
      // The address of the film shows that the document has loaded and its script has run. Leaving
      // earlier would prove little about what it leaves behind.
      await expect(page.frameLocator('frontend-stored-document-frame iframe').locator('video')).toHaveAttribute('src', /mp4/);
      await page.getByRole('button', { name: 'Nächste Seite' }).click();
      await expect(page.getByText('Ende')).toBeVisible();
      await page.getByRole('button', { name: 'Vorherige Seite' }).click();
    }
    // Documents that are merely waiting to be collected would be counted too, so they are cleared
    // first.
    await devTools.send('HeapProfiler.collectGarbage');
    return (await devTools.send('Memory.getDOMCounters')).documents;
  };
  const documents = await visit(1);
  // The first visit gives the base, with the news on screen again at its end as after every round.
  // One document left per round would make 4 more, which already fails.
  expect(await visit(4)).toBeLessThan(documents + 4);
});

test('people touch, tick and write on a picture, and find it so when they come back', async ({ page, logIn }) => {
  await logIn('Betrachter');
  await page.locator('frontend-panel', { hasText: 'Freizeit' }).click();
  await page.locator('frontend-panel', { hasText: 'Garten' }).click();

  const tree = page.getByRole('button', { name: 'Das ist ein Apfelbaum.' });
  const widthOf = async () => (await tree.boundingBox())?.width ?? 0;
  // Measured before the touch, as the box changes its size from then on. At a width of 100 it has
  // to pass 120 and then come back under 101.
  const width = await widthOf();
  await tree.click();
  await expect.poll(widthOf, 'the box grows while it is heard').toBeGreaterThan(width * 1.2);
  await expect.poll(widthOf, 'and shrinks when it has ended').toBeLessThan(width * 1.01);

  await page.getByRole('checkbox', { name: 'Gegossen' }).click();
  await page.getByRole('textbox').fill('Tomaten');
  // Turning the page takes the tick and the words off the screen, so they must have been kept
  // elsewhere to be there on return.
  await page.getByRole('button', { name: 'Nächste Seite' }).click();
  await expect(page.getByText('Die Sonnenblume')).toBeVisible();
  await page.getByRole('button', { name: 'Vorherige Seite' }).click();
  await expect(page.getByRole('checkbox', { name: 'Gegossen' })).toBeChecked();
  await expect(page.getByRole('textbox')).toHaveValue('Tomaten');
});

test('texts fit their cells however the screen is turned', async ({ page, backend, logIn }) => {
  const words = [
    'Donaudampfschifffahrtsgesellschaft',
    'Ein kurzer Text mit vielen kleinen Wörtern, der auf mehrere Zeilen verteilt wird, weil er zu lang ist. '.repeat(4),
  ];
  // The first text gets [1, 2, 1, 2], the narrow column, and the second [2, 3, 1, 2]. So the long
  // word has the least room.
  const parts = words.map((text, index): Part => ({ text, says: null, area: [index + 1, index + 2, 1, 2] }));
  const [panelId] = new BoardFiller(backend.store).fill(knownGrids.home, [
    { name: 'Texte', place: [5, 5], pages: [{ columns: '1fr 3fr', parts }] },
  ]);
  await logIn('Betrachter', `/menu/${knownGrids.home}/${panelId}`);
  await expect(page.getByText('Donau')).toBeVisible();

  for (const viewport of [
    { width: 1920, height: 1080 },
    { width: 1080, height: 1920 },
  ]) {
    await page.setViewportSize(viewport);
    const overflows = () =>
      page.locator('frontend-content-display .cell').evaluateAll((cells) =>
        cells.map((cell) => {
          const text = cell.querySelector('p')!;
          // One pixel more in height is tolerated because these measures are rounded: 401 in a
          // cell of 400 still fits.
          return { wide: text.scrollWidth > cell.clientWidth, high: text.offsetHeight > cell.clientHeight + 1 };
        }),
      );
    // The expected list has one entry for each text, so a missing or additional cell fails as
    // well.
    await expect.poll(overflows).toEqual(words.map(() => ({ wide: false, high: false })));
    // The long word stays in one piece.
    const linesOfWord = () =>
      page.getByText('Donau').evaluate((element) => element.clientHeight / parseFloat(getComputedStyle(element).fontSize));
    // Height divided by font size: at 50 pixels, one line of 60 gives 1.2, while two lines would
    // give 2.4.
    await expect.poll(linesOfWord).toBeLessThan(1.5);
  }
});

test('texts are as large as people want them, on every page and in their own typeface', async ({ page, backend, logIn }) => {
  const text = written('Zwiebel', 'Center');
  // The two pages differ only in their typeface, so their heights can be compared.
  const pages = ['"Lexend", sans-serif', '"Fredoka", sans-serif'].map((fontFamily) => ({
    content: () => ({ textContents: [{ ...text, style: { ...text.style, fontFamily } }] }),
  }));
  const [panelId] = new BoardFiller(backend.store).fill(knownGrids.home, [
    { name: 'Texte', place: [5, 5], pages, settings: () => ({ enableFontSizeSlider: true }) },
  ]);
  await logIn('Betrachter', `/menu/${knownGrids.home}/${panelId}`);
  const height = () =>
    page
      .locator('frontend-content-display')
      .getByText('Zwiebel')
      .evaluate((element) => element.clientHeight);
  // Browsers list a declared font here even if nobody uses it, hence the filter for those that are
  // loaded.
  const typefaces = () => page.evaluate(() => [...document.fonts].filter(({ status }) => status === 'loaded').map(({ family }) => family));

  // The text may still be growing into its cell. Taking the normal height too early would make
  // every comparison below wrong.
  await expect.poll(height).toBeGreaterThan(60);
  const normal = await height();
  await page.getByRole('slider', { name: 'Schriftgröße' }).fill('0.5');
  // Half the size with some slack: from 100 the text must fall below 60.
  await expect.poll(height).toBeLessThan(0.6 * normal);
  // Has to come before the page is turned: the second typeface is to be loaded only when its page
  // is shown.
  expect(await typefaces()).not.toContain('Fredoka');

  await page.getByRole('button', { name: 'Nächste Seite' }).click();
  await expect.poll(typefaces).toContain('Fredoka');
  await expect.poll(height).toBeLessThan(0.6 * normal);
  await page.getByRole('button', { name: 'Schriftgröße zurücksetzen' }).click();
  // Compared with the height in the other typeface, hence the slack of a tenth.
  await expect.poll(height).toBeGreaterThan(0.9 * normal);
});

test('a touch pauses a video and lets it go on, wherever it comes from', async ({ page, backend, logIn }) => {
  // Installed before the login, so that no sound of the page is missed.
  const sounds = await listen(page);
  const timing = { playWithPreviousSimultaneously: false, playAfterDelay: 0 };
  const ofPlatform = `${siteAddress(backend)}/embed/sonnenlicht?enablejsapi=1&controls=0`;
  const ofAnybody = '/sites/sunrise.mp4?from=archiv/film'; // some links to clips contain "v/", too
  const location = { x: 10, y: 10, width: 60, height: 60 };
  const playing = (url: string) => ({
    pictureContent: { file: picture(backend.store, 'television'), style: { scaleType: 2, size: 100 } },
    boxedAudioContents: [],
    boxedPictureContents: [],
    boxedVideoContents: [],
    checkboxContents: [],
    inputboxContents: [],
    boxedWebVideoContents: [
      {
        order: 1,
        location,
        webContent: { url, restrictionType: 'CurrentSite', whitelist: [] },
        autoFullscreen: false,
        transparencyMode: false,
        ...timing,
      },
    ],
    boxedLinkContents: [],
  });
  const pages = [
    {
      columns: '3fr 1fr',
      parts: [
        { content: (store: Store) => ({ videoContents: [{ manifestFile: video(store), volume: 1, startsAt: 0 }] }) },
        { ...dateTime('clockAnalog', 'Es ist {hour} Uhr.'), area: [2, 3, 1, 2] as [number, number, number, number] },
      ],
    },
    ...[ofPlatform, ofAnybody].map((url) => ({ content: () => ({ pictureWithContents: [playing(url)] }) })),
  ];
  const [panelId] = new BoardFiller(backend.store).fill(knownGrids.home, [{ name: 'Filme', place: [5, 5], pages }]);
  await logIn('Betrachter', `/menu/${knownGrids.home}/${panelId}`);

  // Gives a function, because expect.poll asks again and again. Where one answer is enough, it is
  // called at once.
  const isPaused = (element: Locator) => () => element.evaluate((video: HTMLVideoElement) => video.paused);
  const stored = page.locator('frontend-video-content video');
  await page.getByText('1 / 3').click(); // browsers let nothing be heard before the first touch
  // Above 2 the browser has data beyond the current frame, so playing can really begin.
  await expect.poll(() => stored.evaluate((video: HTMLVideoElement) => video.readyState)).toBeGreaterThan(2);
  await page.waitForTimeout(500); // the touch may have come early enough for the page to play by itself
  const wasPaused = await isPaused(stored)();
  // The film may be playing or not by now, so the expected states depend on what was found. If it
  // plays, three touches must give paused, playing, paused.
  for (const paused of [!wasPaused, wasPaused, !wasPaused]) {
    await stored.click();
    await expect.poll(isPaused(stored)).toBe(paused);
    await page.waitForTimeout(350); // touches at once count as one
  }
  // A clock beside it speaks, whatever plays.
  await page.locator('widget-date-time').click();
  await expect.poll(async () => (await sounds()).length).toBe(1);
  await page.waitForTimeout(350);
  // Being started is not enough: the sound must still be going on after a while, so the film has
  // not cut it off.
  expect((await sounds())[0]?.hasEnded).toBe(false);

  await page.setViewportSize({ width: 1920, height: 1080 }); // on tablets a touch shows the controls first
  const box = page.locator('frontend-web-video-box');
  // The second page has the platform's film inside a frame, the third has the file in a video
  // element of the application. Locators search only when used, so both can be named before their
  // pages are shown.
  for (const film of [box.frameLocator('iframe').locator('video'), box.locator('video')]) {
    await page.getByRole('button', { name: 'Nächste Seite' }).click();
    await expect(film).toBeVisible();
    await page.waitForTimeout(500); // a file may play by itself
    const wasPaused = await isPaused(film)();
    for (const paused of [!wasPaused, wasPaused, !wasPaused]) {
      // The button's name changes with the state of the film, so the pattern accepts both names.
      await page.getByRole('button', { name: /^Video (abspielen|anhalten)$/ }).click({ position: { x: 20, y: 20 } });
      await expect.poll(isPaused(film)).toBe(paused);
      await page.waitForTimeout(350);
    }
    await expect(page.getByText(/00:0\d : 00:0\d/)).toBeVisible();
  }
});
