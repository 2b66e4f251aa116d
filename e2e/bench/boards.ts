import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { type Page, chromium } from '@playwright/test';
import { Boards } from '../../backend/boards/boards';
import type { Person } from '../../backend/people/people';
import { startBackend } from '../../backend/server';
import { largeBoards } from '../../backend/world/awkward-cases';
import { personId } from '../../backend/world/people';
import { findProgram } from '../../scripts/support.mjs';

const RUNS = 7;
const HOME_TILES = 30;
const LARGE_TILES = 200;
const CHANGES = 500;
const WARM_UP = 50;

/** Milliseconds until the board is painted, with a picture on each of its tiles; after a touch from lifting the finger. */
export interface BoardTimes {
  start: number;
  firstTouch: number;
  nextTouch: number;
  largeBoard: number;
}

export interface BoardFigures {
  /** Kilobytes on the wire until the home board stands, pictures included. */
  startSize: number;
  times: BoardTimes;
  /** With a processor that is four times slower, as in a modest terminal. */
  slowedTimes: BoardTimes;
  /** Percent, from the 50th to the 500th change. */
  heapGrowth: number;
}

/** What the script in the page notes. */
interface Watched {
  boards: { name: string; count: number; time: number }[];
  touched: number;
}

/** Waits until a board whose first tile has this name is on the screen, with all its pictures; gives when that was. */
async function painted(page: Page, name: string, count: number): Promise<number> {
  const time = await page.waitForFunction(
    ([wanted, tiles]) => {
      const { boards, touched = 0 } = window as unknown as Watched;
      return boards.find((board) => board.name === wanted && board.count === tiles && board.time > touched)?.time;
    },
    [name, count] as const,
    { polling: 20, timeout: 180_000 }, // slowed on purpose, perhaps on a machine that has other work
  );
  return (await time.jsonValue()) ?? NaN;
}

async function touch(page: Page, tile: string, nextName: string, count: number): Promise<number> {
  await page.evaluate(() => ((window as unknown as Watched).boards.length = 0));
  const box = await page.locator(`frontend-panel[aria-label="${tile}"]`).boundingBox();
  if (!box) throw new Error(`There is no tile "${tile}"`);
  await press(page, { x: box.x + box.width / 2, y: box.y + box.height / 2 });
  const time = await painted(page, nextName, count);
  return time - (await page.evaluate(() => (window as unknown as Watched).touched));
}

/** A finger that rests on the screen as long as people's do. */
async function press(page: Page, place: { x: number; y: number }): Promise<void> {
  const finger = await page.context().newCDPSession(page);
  await finger.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [place] });
  await page.waitForTimeout(80);
  await finger.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });
  await finger.detach();
}

const backHome = async (page: Page) => {
  await page.evaluate(() => ((window as unknown as Watched).boards.length = 0));
  await page.keyboard.press('Backspace');
  await painted(page, 'Start 1', HOME_TILES);
};

async function open(page: Page, address: string) {
  let size = 0;
  const devTools = await page.context().newCDPSession(page);
  await devTools.send('Network.enable');
  devTools.on('Network.loadingFinished', ({ encodedDataLength }) => (size += encodedDataLength));
  await devTools.send('Network.clearBrowserCache');
  // Else the pictures of all visits before would still lie in the browser, and each new one would take it longer.
  await devTools.send('HeapProfiler.collectGarbage');
  await page.goto(address, { waitUntil: 'commit' });
  const time = await painted(page, 'Start 1', HOME_TILES);
  await devTools.detach();
  return { time, size };
}

export async function measureBoards(): Promise<BoardFigures> {
  const dataFolder = await mkdtemp(join(tmpdir(), 'dadez-bench-'));
  const backend = await startBackend({ dataFolder });
  // The viewer starts on a board of 30 tiles: one leads to another of that size, one to a large one, and one to pages.
  backend.store.records<Person>('people').change(personId(4), { rootGridId: largeBoards.Start.id });
  addPages(new Boards(backend.store), 'Start 3');
  try {
    const { startSize, ...times } = await asViewer(backend.address, [], measureTimes);
    const { startSize: _, ...slowedTimes } = await asViewer(backend.address, [], async (page, address) => {
      await (await page.context().newCDPSession(page)).send('Emulation.setCPUThrottlingRate', { rate: 4 });
      return measureTimes(page, address);
    });
    // Without the engine's compiled code, which goes on growing for a while and would hide what the application keeps.
    const heapGrowth = await asViewer(backend.address, ['--js-flags=--jitless'], measureHeap);
    return { startSize, times, slowedTimes, heapGrowth };
  } finally {
    await backend.close();
    await rm(dataFolder, { recursive: true });
  }
}

async function asViewer<T>(address: string, args: string[], measure: (page: Page, address: string) => Promise<T>): Promise<T> {
  const browser = await chromium.launch({
    executablePath: findProgram('chromium', 'chromium-browser', 'google-chrome'),
    args: [...args, ...(process.getuid?.() === 0 ? ['--no-sandbox'] : [])], // Chromium won't start as root with it
  });
  try {
    const page = await browser.newPage({ viewport: { width: 1920, height: 1080 }, hasTouch: true });
    await page.addInitScript({ path: fileURLToPath(new URL('watch-boards.js', import.meta.url)) });
    await page.goto(address);
    await page
      .locator('button', { has: page.getByText('Betrachter', { exact: true }) })
      .first()
      .click();
    await painted(page, 'Start 1', HOME_TILES);
    return await measure(page, address);
  } finally {
    await browser.close();
  }
}

async function measureTimes(page: Page, address: string): Promise<BoardTimes & Pick<BoardFigures, 'startSize'>> {
  const starts: { time: number; size: number }[] = [];
  const first: number[] = [];
  const next: number[] = [];
  const large: number[] = [];
  for (let run = 0; run < RUNS; run++) {
    starts.push(await open(page, address));
    await page.waitForTimeout(2500); // as long as somebody looks before the first touch
    first.push(await touch(page, 'Start 1', 'Nächste 1', HOME_TILES));
    await backHome(page);
    await page.waitForTimeout(1500);
    next.push(await touch(page, 'Start 1', 'Nächste 1', HOME_TILES));
    await backHome(page);
    await page.waitForTimeout(1500);
    large.push(await touch(page, 'Start 2', 'Viele 1', LARGE_TILES));
    await backHome(page);
  }
  return {
    startSize: median(starts.map(({ size }) => size)) / 1000,
    start: median(starts.map(({ time }) => time)),
    firstTouch: median(first),
    nextTouch: median(next),
    largeBoard: median(large),
  };
}

/** Percent, over boards and pages in turn. */
async function measureHeap(page: Page): Promise<number> {
  const devTools = await page.context().newCDPSession(page);
  const heap = async () => {
    await devTools.send('HeapProfiler.collectGarbage');
    return (await devTools.send('Runtime.getHeapUsage')).usedSize;
  };
  let early = 0;
  for (let change = 0; change < CHANGES; change += 4) {
    if (change >= WARM_UP) early ||= await heap();
    await touch(page, 'Start 1', 'Nächste 1', HOME_TILES);
    await backHome(page);
    await page.locator('frontend-panel[aria-label="Start 3"]').click();
    await page.locator('frontend-content-display:not(frontend-panel *)').waitFor();
    await page.goBack();
    await painted(page, 'Start 1', HOME_TILES);
  }
  return ((await heap()) / early - 1) * 100;
}

/** Lets a tile lead to the pages of another one. */
function addPages(boards: Boards, name: string): void {
  const [source] = boards.panels.where('name', 'Speiseplan');
  const [target] = boards.panels.where('name', name);
  const pages = source && boards.pages.get(source.id)?.pages;
  if (!target || !pages) throw new Error(`There are no pages for "${name}"`);
  boards.pages.put({ id: target.id, pages });
  boards.panels.change(target.id, { hasPageContent: true });
}

function median(values: number[]): number {
  return [...values].sort((a, b) => a - b)[Math.floor(values.length / 2)] ?? NaN;
}
