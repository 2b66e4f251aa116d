import type { Size } from '../../../model/size';

/** A copy of the picture in blocks of one colour each. */
export function pixelate(picture: HTMLImageElement, size: Size, blockSize: number): Promise<HTMLImageElement> {
  const { canvas, context } = createCanvas(size);
  context.imageSmoothingEnabled = false;
  context.drawImage(reduce(picture, size, blockSize), 0, 0, canvas.width, canvas.height);
  return toPicture(canvas);
}

/**
 * A blurred copy of the picture. What is blurred has lost its details before: a blur alone can be undone in part, it lets the
 * picture's edges shine through, and some browsers can't draw it.
 */
export function blur(picture: HTMLImageElement, size: Size, radius: number): Promise<HTMLImageElement> {
  const { canvas, context } = createCanvas(size);
  const reduced = reduce(picture, size, radius);
  context.imageSmoothingQuality = 'high';
  context.drawImage(reduced, 0, 0, canvas.width, canvas.height);
  context.filter = `blur(${radius}px)`;
  context.globalCompositeOperation = 'source-atop'; // transparent parts stay so
  context.drawImage(reduced, 0, 0, canvas.width, canvas.height);
  return toPicture(canvas);
}

export async function toPngBlob(canvas: HTMLCanvasElement): Promise<Blob> {
  const blob = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, 'image/png'));
  if (!blob) throw new Error('Cannot be converted to blob');
  return blob;
}

/** One dot for each block, with the colour of the whole block: what Firefox makes much smaller at once keeps single real dots. */
function reduce(picture: HTMLImageElement, size: Size, blockSize: number): HTMLCanvasElement {
  const [columns, rows] = [size.width / blockSize, size.height / blockSize];
  let reduced: HTMLImageElement | HTMLCanvasElement = picture;
  let { naturalWidth: width, naturalHeight: height } = picture;
  while (width > 2 * columns || height > 2 * rows) {
    width = Math.max(width / 2, columns);
    height = Math.max(height / 2, rows);
    reduced = scaled(reduced, { width, height });
  }
  return scaled(reduced, { width: columns, height: rows });
}

function scaled(picture: HTMLImageElement | HTMLCanvasElement, size: Size): HTMLCanvasElement {
  const { canvas, context } = createCanvas(size);
  context.imageSmoothingQuality = 'high';
  context.drawImage(picture, 0, 0, canvas.width, canvas.height);
  return canvas;
}

function createCanvas({ width, height }: Size): { canvas: HTMLCanvasElement; context: CanvasRenderingContext2D } {
  const canvas = document.createElement('canvas');
  canvas.width = Math.max(1, Math.round(width));
  canvas.height = Math.max(1, Math.round(height));
  const context = canvas.getContext('2d');
  if (!context) throw new Error('Cavas has no 2d drawing context');
  return { canvas, context };
}

async function toPicture(canvas: HTMLCanvasElement): Promise<HTMLImageElement> {
  const url = URL.createObjectURL(await toPngBlob(canvas));
  const picture = new Image();
  picture.crossOrigin = 'anonymous';
  try {
    await new Promise((resolve, reject) => {
      picture.onload = resolve;
      picture.onerror = () => reject(new Error('The effect could not be loaded'));
      picture.src = url;
    });
    return picture;
  } finally {
    URL.revokeObjectURL(url);
  }
}
