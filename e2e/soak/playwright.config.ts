import { defineConfig } from '@playwright/test';
import usual from '../../playwright.config';

/** For what runs as long as somebody lets it: no browser test, and none of `npm test`. */
export default defineConfig(usual, {
  testDir: '.',
  testMatch: '*.soak.ts',
  globalSetup: '../support/setup.ts',
  timeout: 0,
  retries: 0,
  reporter: 'dot',
});
