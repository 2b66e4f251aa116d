import { rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import sharp from 'sharp';
import { browserWithWindows } from '../../playwright.config';
import { test } from './test';

/** What the camera sees; the browser reads it each time the camera starts. */
const view = join(tmpdir(), `dadez-camera-${process.pid}.y4m`);
const [width, height] = [640, 480];

/** A browser that is started with these has a pretended camera. */
export const cameraArguments = ['--use-fake-device-for-media-stream', `--use-file-for-fake-video-capture=${view}`];

/** The browser without windows can't have devices. */
const browserWith = (devices: string[]) => ({ launchOptions: { ...browserWithWindows, args: [...browserWithWindows.args, ...devices] } });

/** Gives it to the browser of a file's tests: `test.use(withCamera)`. */
export const withCamera = browserWith(cameraArguments);
/** The same for any camera and microphone that run. */
export const withDevices = browserWith(cameraArguments.slice(0, 1));

test.afterAll(() => rmSync(view, { force: true }));

/** Holds a picture before it, as a printed card. */
export async function holdBeforeCamera(picture: Buffer): Promise<void> {
  const paper = { r: 200, g: 200, b: 200 };
  const card = await sharp(picture).resize(360, 360).flatten({ background: paper }).toBuffer();
  const brightness = await sharp({ create: { width, height, channels: 3, background: paper } })
    .composite([{ input: card }])
    .greyscale()
    .raw()
    .toBuffer();
  const colours = Buffer.alloc((width * height) / 2, 128);
  writeFileSync(view, Buffer.concat([Buffer.from(`YUV4MPEG2 W${width} H${height} F30:1 Ip A1:1 C420\nFRAME\n`), brightness, colours]));
}
