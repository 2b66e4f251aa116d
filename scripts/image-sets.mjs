// Draws the image sets that come with the application into assets/imagesets: `node scripts/image-sets.mjs`, after a change
// of the drawings in image-sets/. The pictures are committed, so nothing runs this at build time.
import { mkdirSync, readFileSync, rmSync } from 'node:fs';
import { createRequire } from 'node:module';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { chromium } from '@playwright/test';
import sharp from 'sharp';
import { analogClock, calendar, digitalClock, separator } from './image-sets/clocks.mjs';
import { dayCards, daytimes, monthCards, seasons } from './image-sets/scenes.mjs';
import { outlined } from './image-sets/shapes.mjs';
import { weather } from './image-sets/weather.mjs';
import { findProgram } from './support.mjs';

/**
 * Resolved from this script's own place, so it may be started from any folder.
 */
const target = fileURLToPath(new URL('../assets/imagesets', import.meta.url));

const [metacom, icons] = ['vandrelta.metacom', 'vandrelta.icons'];
/**
 * The same weather drawings serve two sets: one plain, and this one with each slot wrapped in an
 * ink outline.
 */
const outlinedWeather = Object.fromEntries(Object.entries(weather).map(([slot, shapes]) => [slot, outlined(shapes)]));
/** Folder, drawings by slot, and the size of the pictures. The field that is drawn on is 100 high. */
const sets = [
  [`weather_codes/${icons}`, weather, 256],
  [`weather_codes/${metacom}`, outlinedWeather, 256],
  [`date_time_clock_analog/${metacom}`, analogClock, 800],
  [`date_time_clock_digital/${metacom}`, digitalClock, 300, 180],
  [`date_time_clock_digital/${metacom}`, { separator }, 300, 72],
  [`date_time_calendar/${metacom}`, calendar, 512],
  [`date_time_day/${metacom}`, dayCards, 512],
  [`date_time_month/${metacom}`, monthCards, 512],
  [`date_time_daytime/${metacom}`, daytimes, 512],
  [`date_time_seasons/${metacom}`, seasons, 512],
];

/**
 * The font goes into the page as a data URL, so the page needs neither a server nor an installed
 * font.
 */
const lettering = readFileSync(createRequire(import.meta.url).resolve('@fontsource/lexend/files/lexend-latin-600-normal.woff2'));
/**
 * When none of these is on the PATH, findProgram gives undefined and Playwright falls back to its
 * own browser.
 */
const browser = await chromium.launch({
  executablePath: findProgram('chromium', 'chromium-browser', 'google-chrome'),
  args: ['--no-sandbox'],
});
const page = await browser.newPage();
await page.setContent(`<style>
  @font-face { font-family: Lettering; src: url(data:font/woff2;base64,${lettering.toString('base64')}) }
  body { margin: 0; font-family: Lettering }
  svg { display: block; stroke-linejoin: round; stroke-linecap: round }
</style><main>Ä</main>`);
// Waits until the font is usable; otherwise the first pictures with text could be taken in a
// fallback font.
await page.evaluate(() => document.fonts.load('10px Lettering'));

// Empties the whole folder, so pictures of dropped slots don't linger. It has to come before the
// loop, because two sets share the folder of the digital clock.
rmSync(target, { recursive: true, force: true });
let bytes = 0;
// A set without a width is square; 300 and 180 give a picture 180 wide and 300 high.
for (const [folder, drawings, height, width = height] of sets) {
  mkdirSync(join(target, folder), { recursive: true });
  await page.setViewportSize({ width, height });
  for (const [slot, shapes] of Object.entries(drawings)) {
    // Keeps the field 100 high at any size: 180 by 300 pixels gives a field of 60 by 100, 72 by
    // 300 one of 24 by 100.
    const svg = `<svg width="${width}" height="${height}" viewBox="0 0 ${(width * 100) / height} 100">${shapes}</svg>`;
    await page.locator('main').evaluate((main, drawing) => (main.innerHTML = drawing), svg);
    // Leaves the page's background out, so what isn't drawn on stays transparent.
    const picture = sharp(await page.screenshot({ omitBackground: true })).png({ palette: true, colours: 32, dither: 0, effort: 10 });
    const { size } = await picture.toFile(join(target, folder, `${slot}.png`));
    bytes += size;
  }
}
await browser.close();
console.log(`Image sets written to assets/imagesets: ${Math.round(bytes / 1024)} KB`);
