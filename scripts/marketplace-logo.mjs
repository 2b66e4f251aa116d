// Draws the marketplace's logo: `node scripts/marketplace-logo.mjs`, after a change of the drawing. The picture is
// committed, so nothing runs this at build time.
import { readFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { fileURLToPath } from 'node:url';
import { chromium } from '@playwright/test';
import sharp from 'sharp';
import { findProgram } from './support.mjs';

const [BLUE, ORANGE, INK] = ['#0f70b7', '#ee751a', '#1b242b'];

/** A stall that sells tiles. Its awning hangs in six strips. */
const awning = Array.from({ length: 6 }, (_, index) => {
  // Six strips of 14 run from x 8 to 92, exactly the width of the counter. Even ones are blue, odd
  // ones white.
  const x = 8 + index * 14;
  return `<path d="M${x} 14h14v22a7 7 0 0 1-14 0z" fill="${index % 2 ? '#fff' : BLUE}" stroke="${BLUE}" stroke-width="2"/>`;
});
/**
 * Tiles start at x 18, 40 and 62 and end at y 72, so they stand just above the counter at 74.
 */
const tiles = ['#ffe3c2', '#d3efc9', '#cde8fa'].map(
  (colour, index) =>
    `<rect x="${18 + index * 22}" y="54" width="18" height="18" rx="4" fill="${colour}" stroke="${INK}" stroke-width="2"/>`,
);
/**
 * The field of 480 by 100 is drawn at two pixels per unit. The awning follows the tiles and would
 * cover them where they overlap.
 */
const drawing = `<svg width="960" height="200" viewBox="0 0 480 100">
  <path d="M14 40v48M86 40v48" stroke="${INK}" stroke-width="4"/>
  <rect x="8" y="74" width="84" height="16" rx="4" fill="${ORANGE}"/>
  ${tiles.join('')}${awning.join('')}
  <text x="108" y="66" font-size="42" fill="${INK}">Tasten<tspan fill="${BLUE}">marktplatz</tspan></text>
</svg>`;

const lettering = readFileSync(createRequire(import.meta.url).resolve('@fontsource/lexend/files/lexend-latin-600-normal.woff2'));
const browser = await chromium.launch({
  executablePath: findProgram('chromium', 'chromium-browser', 'google-chrome'),
  args: ['--no-sandbox'],
});
const page = await browser.newPage({ viewport: { width: 960, height: 200 } });
// The font is embedded, so the lettering doesn't depend on the fonts of the machine.
await page.setContent(`<style>
  @font-face { font-family: Lettering; src: url(data:font/woff2;base64,${lettering.toString('base64')}) }
  body { margin: 0; font-family: Lettering }
</style>${drawing}`);
// The text is already in the page and has requested its font; the picture has to wait for it.
await page.evaluate(() => document.fonts.ready);
const picture = await page.screenshot({ omitBackground: true });
await browser.close();
// Trims the empty margin before resizing, so that the 100 pixels measure the drawing itself; the
// width follows from its proportions.
await sharp(picture)
  .trim()
  .resize({ height: 100 })
  .png({ palette: true, effort: 10 })
  .toFile(fileURLToPath(new URL('../assets/dadez-tastenmarktplatz.png', import.meta.url)));
