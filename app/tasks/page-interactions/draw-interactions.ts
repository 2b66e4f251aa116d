import { backgroundFill } from '../../model/boxed-contents/box-frame';
import type { BoxedContentStateStyle } from '../../model/boxed-contents/boxed-content-style';
import type { BoxLocation } from '../../model/contents/box-location';
import type { CheckboxCaption } from '../../model/contents/text-content';
import { Direction } from '../../model/options/direction';
import type { Size } from '../../model/size';

/** In percent of the picture. */
interface Box {
  location: BoxLocation;
  frame: BoxedContentStateStyle;
}

export interface Interactions {
  /** Without a picture: a frame alone. */
  pictures: readonly (Box & { picture?: HTMLImageElement })[];
  checkboxes: readonly (Box & { caption: CheckboxCaption; isTicked: boolean })[];
  inputboxes: readonly (Box & { text: string })[];
}

/** Pixels between a text and the edges of its box. */
const INSET = 3;
/** Pixels, on a picture whose longer side has 1000 or less; on larger ones more, as on pages. */
const FONT_SIZE = 16;
/** Pixels between a box and its caption, on a picture whose longer side has 1000. */
const CAPTION_DISTANCE = 10;

/** The picture at its own size as a PNG file, with all that tells what somebody has ticked and written on it. */
export async function drawInteractions(picture: HTMLImageElement, { pictures, checkboxes, inputboxes }: Interactions): Promise<Blob> {
  const size = { width: picture.naturalWidth, height: picture.naturalHeight };
  const canvas = Object.assign(document.createElement('canvas'), size);
  const surface = canvas.getContext('2d');
  if (!surface) throw new Error('Picture could not be created');
  surface.drawImage(picture, 0, 0);

  const unit = Math.max(size.width, size.height) / 1000;
  const drawBox = ({ location, frame }: Box) => {
    const area = areaIn(location, size);
    drawFrame(surface, area, frame, unit);
    return area;
  };
  for (const box of pictures) {
    const { x, y, width, height } = drawBox(box);
    if (box.picture) surface.drawImage(box.picture, x, y, width, height);
  }
  for (const box of checkboxes) {
    const area = drawBox(box);
    if (box.isTicked) drawTick(surface, area);
    drawCaption(surface, area, box.caption, unit * CAPTION_DISTANCE, size);
  }
  for (const box of inputboxes) drawText(surface, drawBox(box), box.text, Math.max(1, unit) * FONT_SIZE);

  const image = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, 'image/png'));
  if (!image) throw new Error('Picture could not be created');
  return image;
}

/** Boxes that were drawn backwards have negative sizes. */
function areaIn({ x, y, width, height }: BoxLocation, picture: Size): BoxLocation {
  return {
    x: (Math.min(x, x + width) / 100) * picture.width,
    y: (Math.min(y, y + height) / 100) * picture.height,
    width: (Math.abs(width) / 100) * picture.width,
    height: (Math.abs(height) / 100) * picture.height,
  };
}

/** The border lies outside of the box. */
function drawFrame(
  surface: CanvasRenderingContext2D,
  { x, y, width, height }: BoxLocation,
  frame: BoxedContentStateStyle,
  unit: number,
): void {
  const border = frame.borderSize * unit;
  surface.fillStyle = backgroundFill(frame);
  surface.fillRect(x, y, width, height);
  if (!border) return;
  surface.strokeStyle = frame.borderColor;
  surface.lineWidth = border;
  surface.setLineDash(frame.borderStyle === 'dotted' ? [border, border] : []);
  surface.strokeRect(x - border / 2, y - border / 2, width + border, height + border);
  surface.setLineDash([]);
}

function drawTick(surface: CanvasRenderingContext2D, { x, y, width, height }: BoxLocation): void {
  const size = 0.8 * Math.min(width, height);
  const [left, top] = [x + (width - size) / 2, y + (height - size) / 2];
  surface.beginPath();
  surface.moveTo(left + 0.1 * size, top + 0.55 * size);
  surface.lineTo(left + 0.4 * size, top + 0.85 * size);
  surface.lineTo(left + 0.95 * size, top + 0.2 * size);
  surface.strokeStyle = 'black';
  surface.lineWidth = 0.12 * size;
  surface.lineCap = 'round';
  surface.lineJoin = 'round';
  surface.stroke();
}

/** Beside its box, and on the picture: on a page there may be room beyond it. */
function drawCaption(
  surface: CanvasRenderingContext2D,
  { x, y, width, height }: BoxLocation,
  { text, position, style }: CheckboxCaption,
  distance: number,
  picture: Size,
): void {
  const fontSize = (height / 2) * style.scale;
  surface.font = `${fontSize}px ${style.fontFamily || 'Arial'}`;
  surface.fillStyle = style.color;
  surface.textBaseline = 'middle';
  const textWidth = Math.min(surface.measureText(text).width, picture.width);
  const [left, middle] = {
    [Direction.North]: [x + (width - textWidth) / 2, y - distance - fontSize / 2],
    [Direction.South]: [x + (width - textWidth) / 2, y + height + distance + fontSize / 2],
    [Direction.East]: [x + width + distance, y + height / 2],
    [Direction.West]: [x - distance - textWidth, y + height / 2],
  }[position];
  const within = (value: number, lowest: number, highest: number) => Math.max(lowest, Math.min(value, highest));
  surface.fillText(
    text,
    within(left, 0, picture.width - textWidth),
    within(middle, fontSize / 2, picture.height - fontSize / 2),
    textWidth,
  );
}

/** Makes a text smaller until it fits its box. */
function drawText(surface: CanvasRenderingContext2D, box: BoxLocation, text: string, largestSize: number): void {
  const [width, height] = [box.width - 2 * INSET, box.height - 2 * INSET];
  let size = largestSize;
  let lines = wrap(surface, text, width, size);
  while (size > 1 && lines.length * size > height) lines = wrap(surface, text, width, --size);
  surface.fillStyle = 'black';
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
