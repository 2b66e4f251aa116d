/*
 * Measures how quickly an editor page with sixty movable boxes responds, and how much memory
 * repeated use leaves behind. Each measurement starts in asEditor, which stores a board with two
 * pages, opens its editor and hands over only once the first page is fully drawn. untilDrawn is
 * the shared yardstick: it looks into the Konva stage inside the browser and yields the browser's
 * own time at which the page stood. Each measured action has to end on the first page, because the
 * next round starts from there.
 */
import type { Page } from '@playwright/test';
import type Konva from 'konva';
import sharp from 'sharp';
import type { CompositionContentRequest } from '../../app/model/mappers/records/composition-content.record';
import { knownGrids } from '../../backend/boards/boards';
import { addFile } from '../../backend/media/files';
import type { Store } from '../../backend/store/store';
import { pictured, said } from '../../backend/world/pages';
import { BoardFiller } from '../../backend/world/tiles';
import { heapGrowth, inApplication, longestFrame, median, withoutCompiledCode } from './application';

/**
 * Divisible by three, so that makePages gets 20 boxes of each kind. untilDrawn compares this
 * number with the draggable shapes on the stage, so a kind of box that can't be dragged would keep
 * it waiting until it times out.
 */
const BOXES = 60;
const RUNS = 7;

/** Milliseconds. */
export interface CanvasTimes {
  /** The longest frame while a box is dragged among sixty. */
  dragging: number;
  /** From a touch in the list of pages until everything stands on the canvas. */
  pageChange: number;
}

/**
 * Konva may not have loaded yet when the page is first asked, hence the optional field.
 */
interface Watched {
  Konva?: { stages: Konva.Stage[] };
}

export function measureCanvas(): Promise<CanvasTimes> {
  return asEditor(async (page) => {
    const dragging = await dragThrough(page);
    const times: number[] = [];
    for (let run = 0; run < RUNS; run++) {
      // Going to the simple page isn't timed; it only clears the canvas, so that the next line
      // measures a complete build of the sixty boxes.
      await changePage(page, 2, 0);
      times.push(await changePage(page, 1, BOXES));
    }
    return { dragging, pageChange: median(times) };
  });
}

/** Percent by which the application's memory grows from the 20th to the 50th change of page. */
export function measurePageMemory(): Promise<number> {
  return measureMemory(changeTwice);
}

/** The same for opening and leaving the editor. */
export function measureVisitMemory(): Promise<number> {
  return measureMemory(leaveAndReturn);
}

/**
 * The first 20 rounds are warm-up, so that what is loaded once and kept doesn't count as growth.
 * Only the memory measurements pass special arguments to the browser; the timings run without
 * them.
 */
function measureMemory(act: (page: Page) => Promise<void>): Promise<number> {
  return asEditor((page) => heapGrowth(page, { times: 50, warmUp: 20 }, () => act(page)), withoutCompiledCode);
}

function asEditor<Figures>(measure: (page: Page) => Promise<Figures>, browserArguments?: string[]): Promise<Figures> {
  return inApplication(async ({ store, logIn }) => {
    const page = await logIn('Koordinator', `/panel/${await makePages(store)}/content/edit`, 'frames');
    // Without this wait, the first drag or page change would also measure the loading of the
    // editor.
    await untilDrawn(page, BOXES);
    return measure(page);
  }, browserArguments);
}

/** A photo with boxes of several kinds, and a simple page beside it. */
async function makePages(store: Store): Promise<number> {
  // A plain white JPEG would shrink to almost nothing; noise gives the file the weight of a real
  // photo.
  const noise = { type: 'gaussian', mean: 128, sigma: 20 } as const;
  const photo = await sharp({ create: { width: 1920, height: 1080, channels: 3, background: 'white', noise } })
    .jpeg()
    .toBuffer();
  const { id: file } = addFile(store, 'pictures', 'Foto.jpg', photo);
  const timing = { playWithPreviousSimultaneously: false, playAfterDelay: 0 };
  const caption = { text: 'Ja', position: 2, style: { fontFamily: 'Roboto, sans-serif', color: '#000000', scale: 1 } };
  // Ten boxes to a row and six rows: box 59 has x = 2 + 9 * 9.5 = 87.5 and y = 2 + 5 * 16 = 82, so
  // with its width and height it ends at 94.5 and 94, still below 100. The gaps of 2.5 and 4 keep
  // boxes from overlapping.
  const places = Array.from({ length: BOXES }, (_, order) => ({
    order,
    location: { x: 2 + (order % 10) * 9.5, y: 2 + Math.floor(order / 10) * 16, width: 7, height: 12 },
  }));
  // Deals the places out in turn: order 0, 3, 6 to sounds, 1, 4, 7 to pictures and 2, 5, 8 to
  // checkboxes, so the kinds are mixed all over the page.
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
  // The second page has no boxes, which is why changePage waits for a count of 0 there. Its
  // picture still matters, since untilDrawn wants at least one image.
  const pages = [
    { says: null, content: () => ({ pictureWithContents: [boxes] }) },
    { says: null, picture: 'sunflower', text: 'Sonnenblume' },
  ];
  return new BoardFiller(store).fill(knownGrids.home, [{ name: 'Viele Felder', place: [5, 5], pages }])[0];
}

/** All pictures and icons are there, and a frame has been painted with them. */
async function untilDrawn(page: Page, boxes: number): Promise<number> {
  // Asked again and again until the result is truthy: 0 means not yet, a time ends the waiting. As
  // the two pages differ in their number of boxes, the page just left can't pass for the new one.
  const time = await page.waitForFunction((count) => {
    const stage = (window as unknown as Watched).Konva?.stages[0];
    const pictures = stage?.find<Konva.Image>('Image') ?? [];
    const isDrawn = stage?.find('.content').filter((shape) => shape.draggable()).length === count && pictures.length > 0;
    // The task after this frame finds it on the screen.
    const isReady = isDrawn && pictures.every((picture) => picture.image());
    return isReady ? new Promise<number>((found) => setTimeout(() => found(performance.now()))) : 0;
  }, boxes);
  return (await time.jsonValue()) || NaN;
}

async function changePage(page: Page, number: number, boxes: number): Promise<number> {
  const entry = await page.locator('frontend-editor-page-selection').getByText(String(number), { exact: true }).first().elementHandle();
  // The clock is read in the browser, right before the click, because untilDrawn also answers in
  // browser time. The entry is looked up beforehand, so the search for it doesn't count.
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
  // 7% across and 10% down lies within the first box, which spans 2 to 9 and 2 to 14.
  await page.mouse.move(x + 0.07 * width, y + 0.1 * height);
  await page.mouse.down();
  // Gets the drag going before the measurement, so that picking up the box isn't part of the
  // longest frame.
  await page.mouse.move(x + 0.1 * width, y + 0.15 * height, { steps: 5 });
  const longest = await longestFrame(page, async () => {
    // A zigzag over the rows: to 90% across at 20% down, back to 10% at 40%, then 90% at 60% and
    // 10% at 80%, in 240 small moves altogether.
    for (let step = 0; step < 4; step++)
      await page.mouse.move(x + (step % 2 ? 0.1 : 0.9) * width, y + (0.2 + 0.2 * step) * height, { steps: 60 });
  });
  await page.mouse.up();
  return longest;
}

async function changeTwice(page: Page): Promise<void> {
  await changePage(page, 2, 0);
  await changePage(page, 1, BOXES);
}

/** Without loading the application anew. */
async function leaveAndReturn(page: Page): Promise<void> {
  // pushState alone fires no event, so popstate is sent by hand for the router to notice the new
  // address. A real navigation would start with a fresh heap and hide any growth.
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
