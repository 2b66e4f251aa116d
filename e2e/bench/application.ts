import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { type BrowserContextOptions, type Page, chromium } from '@playwright/test';
import { startBackend } from '../../backend/server';
import type { Store } from '../../backend/store/store';
import { findProgram } from '../../scripts/support.mjs';

/** Has the engine run without compiled code, which goes on growing for a while and would hide what the application keeps. */
export const withoutCompiledCode = ['--js-flags=--jitless'];

/** The built application, with a browser, and a back end whose example world can be filled before anybody looks. */
export interface Application {
  store: Store;
  /** Gone afterwards. */
  folder: string;
  /** @param watch the script beside this one that watches the page from its first moment */
  logIn(role: string, path: string, watch: 'boards' | 'frames', options?: BrowserContextOptions): Promise<Page>;
}

export async function inApplication<Figures>(
  measure: (application: Application) => Promise<Figures>,
  browserArguments: string[] = [],
): Promise<Figures> {
  const folder = await mkdtemp(join(tmpdir(), 'dadez-bench-'));
  const backend = await startBackend({ dataFolder: folder });
  const browser = await chromium.launch({
    executablePath: findProgram('chromium', 'chromium-browser', 'google-chrome'),
    args: [...browserArguments, ...(process.getuid?.() === 0 ? ['--no-sandbox'] : [])], // Chromium won't start as root with it
  });
  const logIn: Application['logIn'] = async (role, path, watch, options) => {
    const page = await browser.newPage({ viewport: { width: 1920, height: 1080 }, ...options });
    await page.addInitScript({ path: fileURLToPath(new URL(`watch-${watch}.js`, import.meta.url)) });
    await page.goto(`${backend.address}${path}`);
    await page
      .locator('button', { has: page.getByText(role, { exact: true }) })
      .first()
      .click();
    return page;
  };
  try {
    return await measure({ store: backend.store, folder, logIn });
  } finally {
    await browser.close();
    await backend.close();
    await rm(folder, { recursive: true });
  }
}

/** Milliseconds, of the longest frame while somebody works. */
export async function longestFrame(page: Page, work: () => Promise<unknown>): Promise<number> {
  await page.evaluate(() => ((window as unknown as { longestFrame: number }).longestFrame = 0));
  await work();
  return page.evaluate(() => (window as unknown as { longestFrame: number }).longestFrame);
}

/**
 * How much the memory of the page's scripts grows while the same is done again and again.
 * @param warmUp how often it is done before the first look
 * @returns percent
 */
export async function heapGrowth(
  page: Page,
  { times, warmUp }: { times: number; warmUp: number },
  act: () => Promise<void>,
): Promise<number> {
  const devTools = await page.context().newCDPSession(page);
  const heap = async () => {
    await devTools.send('HeapProfiler.collectGarbage');
    return (await devTools.send('Runtime.getHeapUsage')).usedSize;
  };
  let before = NaN;
  for (let time = 1; time <= times; time++) {
    await act();
    if (time === warmUp) before = await heap();
  }
  return ((await heap()) / before - 1) * 100;
}

export function median(values: number[]): number {
  return [...values].sort((a, b) => a - b)[Math.floor(values.length / 2)] ?? NaN;
}
