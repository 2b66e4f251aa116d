import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { type Page, chromium } from '@playwright/test';
import type Konva from 'konva';
import sharp from 'sharp';
import type { CompositionContentRequest } from '../../app/model/mappers/records/composition-content.record';
import { knownGrids } from '../../backend/boards/boards';
import { addFile } from '../../backend/media/files';
import { startBackend } from '../../backend/server';
import type { Store } from '../../backend/store/store';
import { pictured, said } from '../../backend/world/pages';
import { BoardFiller } from '../../backend/world/tiles';
import { findProgram } from '../../scripts/support.mjs';

const BOXES = 60;
const RUNS = 7;
const CHANGES = 50;
const WARM_UP = 20;

/** Milliseconds. */
export interface CanvasFigures {
  /** The longest frame while a box is dragged among sixty. */
  dragging: number;
  /** From a touch in the list of pages until everything stands on the canvas. */
  pageChange: number;
  /** Percent, from the 20th to the 50th change of page. */
  heapGrowth: number;
  /** The same for opening and leaving the editor. */
  visitGrowth: number;
}

interface Watched {
  longestFrame: number;
  Konva?: { stages: Konva.Stage[] };
}

export async function measureCanvas(): Promise<CanvasFigures> {
  const dataFolder = await mkdtemp(join(tmpdir(), 'dadez-bench-'));
  const backend = await startBackend({ dataFolder });
  try {
    const address = `${backend.address}/panel/${await makePages(backend.store)}/content/edit`;
    const times = await asEditor(address, [], measureTimes);
    // Without the engine's compiled code, which goes on growing for a while and would hide what the canvas keeps.
    const steady = ['--js-flags=--jitless'];
    const heapGrowth = await asEditor(address, steady, (page) => measureHeap(page, changeTwice));
    const visitGrowth = await asEditor(address, steady, (page) => measureHeap(page, leaveAndReturn));
    return { ...times, heapGrowth, visitGrowth };
  } finally {
    await backend.close();
    await rm(dataFolder, { recursive: true });
  }
}

async function asEditor<T>(address: string, args: string[], measure: (page: Page) => Promise<T>): Promise<T> {
  const browser = await chromium.launch({
    executablePath: findProgram('chromium', 'chromium-browser', 'google-chrome'),
    args: [...args, ...(process.getuid?.() === 0 ? ['--no-sandbox'] : [])], // Chromium won't start as root with it
  });
  try {
    const page = await browser.newPage({ viewport: { width: 1920, height: 1080 } });
    await page.addInitScript({ path: fileURLToPath(new URL('watch-frames.js', import.meta.url)) });
    await page.goto(address);
    await page
      .locator('button', { has: page.getByText('Koordinator', { exact: true }) })
      .first()
      .click();
    await untilDrawn(page, BOXES);
    return await measure(page);
  } finally {
    await browser.close();
  }
}

async function measureTimes(page: Page): Promise<Pick<CanvasFigures, 'dragging' | 'pageChange'>> {
  const dragging = await dragThrough(page);
  const times: number[] = [];
  for (let run = 0; run < RUNS; run++) {
    await changePage(page, 2, 0);
    times.push(await changePage(page, 1, BOXES));
  }
  return { dragging, pageChange: median(times) };
}

/** A photo with boxes of several kinds, and a simple page beside it. */
async function makePages(store: Store): Promise<number> {
  const noise = { type: 'gaussian', mean: 128, sigma: 20 } as const;
  const photo = await sharp({ create: { width: 1920, height: 1080, channels: 3, background: 'white', noise } })
    .jpeg()
    .toBuffer();
  const { id: file } = addFile(store, 'pictures', 'Foto.jpg', photo);
  const timing = { playWithPreviousSimultaneously: false, playAfterDelay: 0 };
  const caption = { text: 'Ja', position: 2, style: { fontFamily: 'Roboto, sans-serif', color: '#000000', scale: 1 } };
  const places = Array.from({ length: BOXES }, (_, order) => ({
    order,
    location: { x: 2 + (order % 10) * 9.5, y: 2 + Math.floor(order / 10) * 16, width: 7, height: 12 },
  }));
  const every = (remainder: number) => places.filter(({ order }) => order % 3 === remainder);
  const boxes: CompositionContentRequest['pictureWithContents'][number] = {
    pictureContent: { file, style: { scaleType: 2, size: 100 } },
    boxedAudioContents: every(0).map((place) => ({ ...place, audioContent: said(store, 'Hallo'), ...timing })),
    boxedPictureContents: every(1).map((place) => ({
      ...place,
      scaling: 1,
      audioContent: null,
      pictureContent: pictured(store, 'tulip'),
      transparencyMode: false,
      ...timing,
    })),
    boxedVideoContents: [],
    checkboxContents: every(2).map(({ order, location }) => ({ id: order + 1, location, caption })),
    inputboxContents: [],
    boxedWebVideoContents: [],
    boxedLinkContents: [],
  };
  const pages = [
    { says: null, content: () => ({ pictureWithContents: [boxes] }) },
    { says: null, picture: 'sunflower', text: 'Sonnenblume' },
  ];
  return new BoardFiller(store).fill(knownGrids.home, [{ name: 'Viele Felder', place: [5, 5], pages }])[0];
}

/** All pictures and icons are there, and a frame has been painted with them. */
async function untilDrawn(page: Page, boxes: number): Promise<number> {
  const time = await page.waitForFunction((count) => {
    const stage = (window as unknown as Watched).Konva?.stages[0];
    const pictures = stage?.find<Konva.Image>('Image') ?? [];
    const isDrawn = stage?.find('.content').filter((shape) => shape.draggable()).length === count && pictures.length > 0;
    return isDrawn && pictures.every((picture) => picture.image()) && performance.now();
  }, boxes);
  return (await time.jsonValue()) || NaN;
}

async function changePage(page: Page, number: number, boxes: number): Promise<number> {
  const entry = await page.locator('frontend-editor-page-selection').getByText(String(number), { exact: true }).first().elementHandle();
  const start = await entry!.evaluate((element) => {
    const now = performance.now();
    (element as HTMLElement).click();
    return now;
  });
  return (await untilDrawn(page, boxes)) - start;
}

/** Takes the first box across all others. */
async function dragThrough(page: Page): Promise<number> {
  const { x, y, width, height } = await page.evaluate(() => {
    const [stage] = (window as unknown as Watched).Konva!.stages;
    const { left, top, width, height } = stage.container().getBoundingClientRect();
    return { x: left, y: top, width, height };
  });
  await page.mouse.move(x + 0.07 * width, y + 0.1 * height);
  await page.mouse.down();
  await page.mouse.move(x + 0.1 * width, y + 0.15 * height, { steps: 5 });
  await page.evaluate(() => ((window as unknown as Watched).longestFrame = 0));
  for (let step = 0; step < 4; step++)
    await page.mouse.move(x + (step % 2 ? 0.1 : 0.9) * width, y + (0.2 + 0.2 * step) * height, { steps: 60 });
  const longest = await page.evaluate(() => (window as unknown as Watched).longestFrame);
  await page.mouse.up();
  return longest;
}

async function changeTwice(page: Page): Promise<void> {
  await changePage(page, 2, 0);
  await changePage(page, 1, BOXES);
}

/** Without loading the application anew. */
async function leaveAndReturn(page: Page): Promise<void> {
  const goTo = (address: string) =>
    page.evaluate((url) => {
      history.pushState(undefined, '', url);
      dispatchEvent(new PopStateEvent('popstate'));
    }, address);
  const address = page.url();
  await goTo('/menu');
  await page.locator('frontend-panel').first().waitFor();
  await goTo(address);
  await untilDrawn(page, BOXES);
}

async function measureHeap(page: Page, act: (page: Page) => Promise<void>): Promise<number> {
  const devTools = await page.context().newCDPSession(page);
  const heap = async () => {
    await devTools.send('HeapProfiler.collectGarbage');
    return (await devTools.send('Runtime.getHeapUsage')).usedSize;
  };
  let before = NaN;
  for (let change = 1; change <= CHANGES; change++) {
    await act(page);
    if (change === WARM_UP) before = await heap();
  }
  return ((await heap()) / before - 1) * 100;
}

function median(values: number[]): number {
  return [...values].sort((a, b) => a - b)[Math.floor(values.length / 2)] ?? NaN;
}
