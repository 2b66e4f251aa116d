import { availableParallelism } from 'node:os';
import { defineConfig } from '@playwright/test';
import { findProgram } from './scripts/support.mjs';

/** Browser tests: each starts a back end of its own with the built application (see e2e/support). */
export default defineConfig({
  testDir: 'e2e',
  globalSetup: './scripts/build.mjs',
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
    launchOptions: {
      executablePath: findProgram('chromium-headless-shell', 'chromium', 'chromium-browser', 'google-chrome'),
      args: [
        ...(process.getuid?.() === 0 ? ['--no-sandbox'] : []), // Chromium won't start as root with it
        '--font-render-hinting=none', // letters as wide as in a window
        '--overscroll-history-navigation=1', // on touch screens a swipe means "back", unless the page prevents it
      ],
    },
  },
});
