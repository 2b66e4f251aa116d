/*
 * Measures the media pool with a personal folder of 2,000 pictures: opening it, scrolling through
 * it and uploading twenty photos. Opening and scrolling are repeated five times and reported as
 * medians. The upload comes last and runs once, because it adds files to the folder that the other
 * figures depend on.
 */
import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import type { Page } from '@playwright/test';
import sharp from 'sharp';
import { addFile, filePath } from '../../backend/media/files';
import { MediaPool } from '../../backend/media/media-pool';
import type { Store } from '../../backend/store/store';
import { personId } from '../../backend/world/people';
import { inApplication, longestFrame, median } from './application';

const RUNS = 5;
const FILES = 2000;
const UPLOADS = 20;
/**
 * Must be the person who logs in as Bearbeiter, or the pictures would lie in a folder that isn't
 * opened.
 */
const EDITOR = 3;

/** Milliseconds. */
export interface MediaPoolFigures {
  /** From the answer until everything in sight has its picture. */
  folder: number;
  /** The longest frame while somebody scrolls through the folder. */
  scrolling: number;
  /** Of twenty photos of 5 MB. */
  upload: number;
  /** The longest frame meanwhile. */
  uploading: number;
}

export function measureMediaPool(): Promise<MediaPoolFigures> {
  return inApplication(async ({ store, folder: dataFolder, logIn }) => {
    await fillOwnFolder(store);
    const page = await logIn('Bearbeiter', '/media-pool', 'frames');
    await page.getByRole('option').first().waitFor();

    const folder: number[] = [];
    const scrolling: number[] = [];
    for (let run = 0; run < RUNS; run++) {
      folder.push(await openOwnFolder(page));
      scrolling.push(await longestFrame(page, () => scrollThrough(page)));
    }
    const photos = await makePhotos(dataFolder);
    let upload = 0;
    // One run gives two figures: longestFrame returns the frame, while the callback stores the
    // duration in upload.
    const uploading = await longestFrame(page, async () => (upload = await uploadAll(page, photos)));
    return { folder: median(folder), scrolling: median(scrolling), upload, uploading };
  });
}

/** Two thousand pictures, each with a small version of its own. */
async function fillOwnFolder(store: Store): Promise<void> {
  const pool = new MediaPool(store);
  const { id: parentId } = pool.personalRoot(personId(EDITOR));
  const background = { r: 15, g: 112, b: 183 };
  const small = await sharp({ create: { width: 320, height: 240, channels: 3, background } })
    .webp()
    .toBuffer();
  store.transaction(() => {
    for (let number = 1; number <= FILES; number++) {
      const { id: guid, size } = addFile(store, 'pictures', `Foto ${number}.webp`, small);
      // Written straight beside the file, under its path with .small added. The picture is already
      // 320 by 240, so the same bytes serve for both.
      writeFileSync(`${filePath(store, guid)}.small`, small);
      pool.entries.put({ id: pool.entries.nextId(), name: `Foto ${number}.webp`, parentId, file: { guid, type: 'picture', size } });
    }
  });
}

async function openOwnFolder(page: Page): Promise<number> {
  // Leaves the own folder first, so that each run really opens it; the entry awaited next shows
  // that the public files have arrived.
  await page.getByRole('button', { name: 'Öffentliche Dateien' }).first().click();
  await page.getByRole('option', { name: 'Einkaufsliste' }).waitFor();
  // Otherwise the search below would find the answer of an earlier run and count from there.
  await page.evaluate(() => performance.clearResourceTimings());
  await page.getByRole('button', { name: 'Eigene Dateien' }).click();
  const time = await page.waitForFunction(() => {
    const answer = performance.getEntriesByType('resource').find(({ name }) => name.endsWith('/media-pool/personal'));
    const icons = [...document.querySelectorAll<HTMLElement>('[role=option] .icon[class*=picture]')];
    // every is true for an empty list, so more than 20 icons must exist before their pictures are
    // checked.
    const stands = answer && icons.length > 20 && icons.every(({ style }) => style.backgroundImage);
    // Both times come from the page's clock. While something is missing the result is falsy and
    // the question is repeated.
    return stands && performance.now() - (answer as PerformanceResourceTiming).responseEnd;
  });
  return (await time.jsonValue()) || NaN;
}

async function scrollThrough(page: Page): Promise<void> {
  // Wheel events go to whatever lies under the pointer.
  await page.getByRole('listbox').hover();
  for (let step = 0; step < 100; step++) await page.mouse.wheel(0, 240);
}

async function makePhotos(folder: string): Promise<string[]> {
  const noise = { type: 'gaussian', mean: 128, sigma: 60 } as const;
  // Strong noise resists compression and so makes the file large.
  const photo = await sharp({ create: { width: 3400, height: 2550, channels: 3, background: 'white', noise } })
    .jpeg({ quality: 80 })
    .toBuffer();
  // The same photo under twenty names, Ausflug 1.jpg to Ausflug 20.jpg, so the encoding is done
  // once and before the timing starts.
  return Array.from({ length: UPLOADS }, (_, index) => {
    const path = join(folder, `Ausflug ${index + 1}.jpg`);
    writeFileSync(path, photo);
    return path;
  });
}

async function uploadAll(page: Page, photos: string[]): Promise<number> {
  // Waiting begins before the click, or the event could pass unnoticed.
  const choosing = page.waitForEvent('filechooser');
  await page.getByRole('button', { name: 'Dateien hochladen' }).click();
  const chooser = await choosing;
  // Starts after the chooser has opened, so only the handing over and the upload count. Both
  // readings use the clock of the test process, not that of the page.
  const start = performance.now();
  await chooser.setFiles(photos);
  await page.getByRole('option', { name: 'Ausflug 1.jpg' }).waitFor({ timeout: 120_000 });
  return performance.now() - start;
}
