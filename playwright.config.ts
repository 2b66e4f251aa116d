import { availableParallelism } from 'node:os';
import { defineConfig } from '@playwright/test';
import { findProgram } from './scripts/support.mjs';

const args = process.getuid?.() === 0 ? ['--no-sandbox'] : []; // Chromium won't start as root with it

export const browserWithWindows = {
  executablePath: findProgram('chromium', 'chromium-browser', 'google-chrome'),
  args: [...args, '--overscroll-history-navigation=1'], // on touch screens a swipe means "back", unless the page prevents it
};

/** It takes half the processor time. */
const browserWithoutWindows = {
  executablePath: findProgram('chromium-headless-shell') ?? browserWithWindows.executablePath,
  args: [...args, '--font-render-hinting=none'], // letters are as wide as in a window
};

/** Browser tests: each starts a back end of its own with the built application (see e2e/support). */
export default defineConfig({
  testDir: 'e2e',
  globalSetup: './e2e/support/setup.ts',
  fullyParallel: true,
  workers: Math.max(1, Math.min(4, Math.floor(availableParallelism() / 2))), // each has a browser and a back end
  retries: 1, // a busy machine may miss a moment; what fails twice is broken
  timeout: 90_000, // also on a machine that has other work
  expect: { timeout: 15_000 },
  reporter: 'list',
  use: {
    locale: 'de-DE',
    timezoneId: 'Europe/Berlin',
    viewport: { width: 1280, height: 800 },
    actionTimeout: 20_000,
    trace: 'on-first-retry', // recording costs every test a good part of its time
    launchOptions: browserWithoutWindows,
  },
});
