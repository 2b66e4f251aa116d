/** Chromium, as the browser tests use it. */
import { chromium } from '@playwright/test';
import { findProgram } from '../support.mjs';
import { withHands } from './hands.mjs';

/**
 * Texts that stand for a key. Anything else given to `type` is entered as characters.
 */
const keys = ['Backspace', 'Tab', 'Enter', 'Escape', 'Delete'];

export async function startChromium(viewport) {
  const browser = await chromium.launch({
    executablePath: findProgram('chromium-headless-shell', 'chromium', 'chromium-browser', 'google-chrome'),
    args: [
      '--font-render-hinting=none', // letters are as wide as in Firefox
      ...(process.getuid?.() === 0 ? ['--no-sandbox'] : []), // root can't start it otherwise
    ],
  });
  const page = await browser.newPage({ viewport, locale: 'de-DE', timezoneId: 'Europe/Berlin' });
  return withHands({
    // The function travels as source text and its arguments as JSON, so it can't use variables
    // from around it. A question with the argument 'input' is evaluated as
    // (question)(...["input"]).
    ask: (question, ...args) => page.evaluate(`(${question})(...${JSON.stringify(args)})`),
    go: (address) => page.goto(address),
    click: (x, y) => page.mouse.click(x, y),
    type: (text) => (keys.includes(text) ? page.keyboard.press(text) : page.keyboard.type(text)),
    screenshot: () => page.screenshot(),
    end: () => browser.close(),
  });
}
