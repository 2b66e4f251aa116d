import type { BoxLocation } from '../../model/contents/box-location';

/** Locations are in percent of the picture. */
export interface Interactions {
  ticked: readonly BoxLocation[];
  written: readonly { location: BoxLocation; text: string }[];
}

/** Pixels between a text and the edges of its box. */
const INSET = 3;
/** Pixels, on a picture whose longer side has 1000. */
const FONT_SIZE = 16;

/** The picture at its own size, with ticks and texts in their boxes, as a PNG file. */
export async function drawInteractions(picture: HTMLImageElement, { ticked, written }: Interactions): Promise<Blob> {
  const { naturalWidth: width, naturalHeight: height } = picture;
  const canvas = document.createElement('canvas');
  canvas.width = width;
  canvas.height = height;
  const surface = canvas.getContext('2d');
  if (!surface) throw new Error('Picture could not be created');
  surface.drawImage(picture, 0, 0);

  const toArea = (location: BoxLocation) => areaIn(location, width, height);
  for (const location of ticked) drawTick(surface, toArea(location));
  for (const { location, text } of written) drawText(surface, toArea(location), text, (Math.max(width, height) / 1000) * FONT_SIZE);

  const image = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, 'image/png'));
  if (!image) throw new Error('Picture could not be created');
  return image;
}

/** Boxes that were drawn backwards have negative sizes. */
function areaIn({ x, y, width, height }: BoxLocation, pictureWidth: number, pictureHeight: number): BoxLocation {
  return {
    x: (Math.min(x, x + width) / 100) * pictureWidth,
    y: (Math.min(y, y + height) / 100) * pictureHeight,
    width: (Math.abs(width) / 100) * pictureWidth,
    height: (Math.abs(height) / 100) * pictureHeight,
  };
}

function drawTick(surface: CanvasRenderingContext2D, { x, y, width, height }: BoxLocation): void {
  const size = 0.8 * Math.min(width, height);
  const [left, top] = [x + (width - size) / 2, y + (height - size) / 2];
  surface.beginPath();
  surface.moveTo(left + 0.1 * size, top + 0.55 * size);
  surface.lineTo(left + 0.4 * size, top + 0.85 * size);
  surface.lineTo(left + 0.95 * size, top + 0.2 * size);
  surface.lineWidth = 0.12 * size;
  surface.lineCap = 'round';
  surface.lineJoin = 'round';
  surface.stroke();
}

/** Makes a text smaller until it fits its box. */
function drawText(surface: CanvasRenderingContext2D, box: BoxLocation, text: string, largestSize: number): void {
  const [width, height] = [box.width - 2 * INSET, box.height - 2 * INSET];
  let size = largestSize;
  let lines = wrap(surface, text, width, size);
  while (size > 1 && lines.length * size > height) lines = wrap(surface, text, width, --size);
  surface.textBaseline = 'top';
  lines.forEach((line, index) => surface.fillText(line, box.x + INSET, box.y + INSET + index * size, width));
}

function wrap(surface: CanvasRenderingContext2D, text: string, width: number, size: number): string[] {
  surface.font = `${size}px Roboto, sans-serif`;
  return text.split('\n').flatMap((paragraph) => {
    const lines = [''];
    for (const word of paragraph.split(' ')) {
      const longer = `${lines.at(-1)} ${word}`.trimStart();
      if (lines.at(-1) && surface.measureText(longer).width > width) lines.push(word);
      else lines[lines.length - 1] = longer;
    }
    return lines;
  });
}
