import { readFileSync } from 'node:fs';
import type { Page } from '@playwright/test';
import sharp from 'sharp';
import { Boards } from '../../backend/boards/boards';
import { addFile, filePath } from '../../backend/media/files';
import { MediaPool } from '../../backend/media/media-pool';
import type { Person } from '../../backend/people/people';
import { largeBoards } from '../../backend/world/awkward-cases';
import { personId } from '../../backend/world/people';
import { type Application, heapGrowth, inApplication, median, withoutCompiledCode } from './application';

const HOME_TILES = 30;
const LARGE_TILES = 200;
/** To the next board, back, to a page, and back again. */
const CHANGES_PER_ROUND = 4;

/** Milliseconds until the board is painted, with a picture on each of its tiles; after a touch from lifting the finger. */
export interface BoardTimes {
  /** Kilobytes on the wire until the home board stands, pictures included. */
  startSize: number;
  start: number;
  firstTouch: number;
  nextTouch: number;
  largeBoard: number;
}

/** What viewers load for a board of thirty photos that staff have chosen in the media pool. */
export interface PhotoBoardFigures {
  /** Megabytes. */
  size: number;
  /** Milliseconds until the board is painted. */
  time: number;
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
    { polling: 20, timeout: 60_000 }, // slowed on purpose, perhaps on a machine that has other work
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

async function open(page: Page) {
  let size = 0;
  const devTools = await page.context().newCDPSession(page);
  await devTools.send('Network.enable');
  devTools.on('Network.loadingFinished', ({ encodedDataLength }) => (size += encodedDataLength));
  await devTools.send('Network.clearBrowserCache');
  // Else the pictures of all visits before would still lie in the browser, and each new one would take it longer.
  await devTools.send('HeapProfiler.collectGarbage');
  await page.goto(new URL('/', page.url()).href, { waitUntil: 'commit' });
  const time = await painted(page, 'Start 1', HOME_TILES);
  await devTools.detach();
  return { time, size };
}

/** @param slowdown how many times slower the processor is, as in a modest terminal */
export function measureBoards(runs: number, slowdown: number): Promise<BoardTimes> {
  return asViewer(async (page) => {
    await (await page.context().newCDPSession(page)).send('Emulation.setCPUThrottlingRate', { rate: slowdown });
    return measureTimes(page, runs);
  });
}

/** Percent by which the page's memory grows from the 50th to the 500th change, over boards and pages in turn. */
export function measureBoardMemory(): Promise<number> {
  const rounds = { times: 500 / CHANGES_PER_ROUND, warmUp: Math.ceil(50 / CHANGES_PER_ROUND) };
  return asViewer((page) => heapGrowth(page, rounds, () => goAround(page)), withoutCompiledCode);
}

export function measurePhotoBoard(): Promise<PhotoBoardFigures> {
  return inApplication(async (application) => {
    const { store, logIn } = application;
    const photo = await chooseFromPool(application);
    for (const panel of new Boards(store).panels.where('parentGridId', largeBoards.Start.id)) {
      const [face] = structuredClone(panel.panelContentDescriptors);
      // Each has a file of its own, as on any board.
      const { id: file } = addFile(store, 'pictures', 'Ausflug.jpg', photo);
      for (const { content } of face?.layoutContent.cells ?? []) for (const picture of content.pictureContents) picture.file = file;
      new Boards(store).panels.change(panel.id, { panelContentDescriptors: face ? [face] : [] });
    }
    store.records<Person>('people').change(personId(4), { rootGridId: largeBoards.Start.id });
    const page = await logIn('Betrachter', '/', 'boards');
    await painted(page, 'Start 1', HOME_TILES);
    const { size, time } = await open(page);
    return { size: size / 1_000_000, time };
  });
}

/** Staff put a photo from a phone on a page. Gives what is stored for those who look at it. */
async function chooseFromPool({ store, logIn }: Application): Promise<Buffer> {
  const noise = { type: 'gaussian', mean: 128, sigma: 60 } as const;
  const photo = await sharp({ create: { width: 4032, height: 3024, channels: 3, background: 'white', noise } })
    .blur(1.5)
    .jpeg({ quality: 92 })
    .toBuffer();
  const { id: guid, size } = addFile(store, 'pictures', 'Ausflug.jpg', photo);
  const pool = new MediaPool(store);
  pool.add({ name: 'Ausflug.jpg', parentId: pool.publicRoot.id, file: { guid, type: 'picture', size } });
  const boards = new Boards(store);
  const [{ id }] = boards.panels.where('name', 'Wochenplan');

  const page = await logIn('Bearbeiter', `/panel/${id}/content/edit`, 'boards');
  const button = (name: string) => page.getByRole('button', { name, exact: true });
  await button('Benutzermenü').click();
  await page.getByRole('switch', { name: 'Medienpool' }).check();
  await page.keyboard.press('Escape');
  await button('Bild').click();
  await page.getByRole('option', { name: 'Ausflug.jpg' }).click();
  await button('Einfügen').click();
  await button('Speichern').click();
  await page.waitForURL(/menu/);
  await page.close();
  const cells = boards.pages.get(id)?.pages[0]?.layoutContent.cells ?? [];
  const [stored] = cells.flatMap(({ content }) => content.pictureContents);
  if (!stored?.file) throw new Error('The photo was not stored');
  return readFileSync(filePath(store, stored.file));
}

/** The viewer starts on a board of 30 tiles: one leads to another of that size, one to a large one, and one to pages. */
function asViewer<Figures>(measure: (page: Page) => Promise<Figures>, browserArguments?: string[]): Promise<Figures> {
  return inApplication(async ({ store, logIn }) => {
    store.records<Person>('people').change(personId(4), { rootGridId: largeBoards.Start.id });
    addPages(new Boards(store), 'Start 3');
    const page = await logIn('Betrachter', '/', 'boards', { hasTouch: true });
    await painted(page, 'Start 1', HOME_TILES);
    return measure(page);
  }, browserArguments);
}

async function measureTimes(page: Page, runs: number): Promise<BoardTimes> {
  const starts: { time: number; size: number }[] = [];
  const first: number[] = [];
  const next: number[] = [];
  const large: number[] = [];
  for (let run = 0; run < runs; run++) {
    starts.push(await open(page));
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

async function goAround(page: Page): Promise<void> {
  await page.waitForTimeout(400); // nobody touches a board in the moment in which it comes
  await touch(page, 'Start 1', 'Nächste 1', HOME_TILES);
  await backHome(page);
  await page.locator('frontend-panel[aria-label="Start 3"]').click();
  await page.locator('frontend-content-display:not(frontend-panel *)').waitFor();
  await page.goBack();
  await painted(page, 'Start 1', HOME_TILES);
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
