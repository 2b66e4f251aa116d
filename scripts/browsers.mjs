/**
 * `npm run browsers [folder]`: opens the main screens in Chromium, Firefox and WebKit (the engine of Safari), and prints what
 * lies elsewhere than in Chromium, is missing, or threw an error. Stores pictures of the screens in the folder, if one is named.
 */
import { mkdirSync, mkdtempSync } from 'node:fs';
import { tmpdir } from 'node:os';
import path from 'node:path';
import ensureBuilt from './build.mjs';
import { ensureInstalled, fail, findProgram } from './support.mjs';

/**
 * Each key is the program to look for, each value the Debian package that brings it.
 */
const programs = { 'firefox-esr': 'firefox-esr', WebKitWebDriver: 'webkit2gtk-driver', Xvfb: 'xvfb' };
/**
 * A program that is found gives an empty array, which flatMap drops. With Xvfb alone missing, the
 * list is ['xvfb'] and the hint names just that package.
 */
const packages = Object.entries(programs).flatMap(([program, name]) => (findProgram(program) ? [] : name));
if (packages.length) fail(`Other browsers are missing. On Debian: apt-get install ${packages.join(' ')}`);

ensureInstalled();
// These need the installed packages.
const { tsImport } = await import('tsx/esm/api');
/**
 * The back end and the world are TypeScript, so they are loaded through tsx, while the scripts
 * below are plain modules.
 */
const { copyWorld, makeWorld, removeFolder, startBackend } = await tsImport('./browsers/back-end.ts', import.meta.url);
const { startChromium } = await import('./browsers/chromium.mjs');
const { startFirefox } = await import('./browsers/firefox.mjs');
const { startWebKit } = await import('./browsers/webkit.mjs');
const { differences, followErrors, lookAround, readErrors } = await import('./browsers/comparison.mjs');
const { screensOf } = await import('./browsers/screens.mjs');
await ensureBuilt();

const engines = { Chromium: startChromium, Firefox: startFirefox, WebKit: startWebKit };
const [pictures] = process.argv.slice(2);
if (pictures) mkdirSync(pictures, { recursive: true });

const world = await makeWorld();
/**
 * The browsers run at the same time, yet Promise.all keeps the order of `engines`. Chromium must
 * stay first there, as the first result becomes the standard.
 */
const [standard, ...others] = await Promise.all(Object.entries(engines).map(([name, start]) => visitScreens(name, start)));
// Every visit copies this world at its start, so it can go only after all visits have ended.
await removeFolder(world);

for (const [screen, expected] of standard.screens) {
  console.log(`\n${screen}`);
  // The standard is also compared with itself: that gives no differences, but brings its own
  // errors into the list.
  const findings = [standard, ...others].flatMap(({ name, screens }) => {
    const { elements, errors } = screens.get(screen);
    return [...errors, ...differences(expected.elements, elements)].map((finding) => `  ${name}: ${finding}`);
  });
  console.log(findings.join('\n') || '  the same everywhere');
  // Setting the code instead of exiting lets the remaining screens be printed.
  if (findings.length) process.exitCode = 1;
}

/** Each browser has a world of its own, since people leave traces. */
async function visitScreens(name, start) {
  const dataFolder = mkdtempSync(path.join(tmpdir(), 'dadez-browsers-'));
  copyWorld(world, dataFolder);
  const backend = await startBackend({ dataFolder });
  const screens = new Map();
  for (const [person, visits] of Object.entries(screensOf(backend.store))) {
    // A new browser for each person starts without the login of the one before.
    const browser = await start({ width: 1280, height: 800 });
    try {
      await browser.logIn(person, `${backend.address}/menu`);
      // This has to follow the login, which loads a page: loading replaces `window` and with it
      // the list of errors.
      await browser.ask(followErrors);
      for (const [screen, visit] of Object.entries(visits)) {
        let failure = [];
        // A visit that fails becomes a finding of its screen, and the next screens are still
        // visited.
        await visit(browser).catch(({ message }) => (failure = [message]));
        const elements = await lookAround(browser);
        // Reading empties the list in the page, so each error counts for one screen. It comes
        // after lookAround, so errors thrown while the screen settles are included.
        screens.set(screen, { elements, errors: [...failure, ...(await browser.ask(readErrors))] });
        if (pictures) await browser.picture(path.join(pictures, `${screen} ${name}.png`));
      }
    } finally {
      await browser.end();
    }
  }
  await backend.close();
  await removeFolder(dataFolder);
  return { name, screens };
}
