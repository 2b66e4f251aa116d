import type { PdfPlace } from './page-recognition';

/** Paler than this is paper (0 to 255). */
const PAPER = 245;

/** The rectangle around all that isn't paper, in pixels. Nothing for an empty page. */
export function contentBoundsOf({ data, width, height }: Pick<ImageData, 'data' | 'width' | 'height'>): PdfPlace | undefined {
  const bounds = { left: width, top: height, right: 0, bottom: 0 };
  for (let y = 0; y < height; y++) {
    for (let x = 0; x < width; x++) {
      const index = (y * width + x) * 4;
      if (Math.min(data[index], data[index + 1], data[index + 2]) >= PAPER) continue;
      bounds.left = Math.min(bounds.left, x);
      bounds.top = Math.min(bounds.top, y);
      bounds.right = Math.max(bounds.right, x + 1);
      bounds.bottom = y + 1;
    }
  }
  return bounds.right ? bounds : undefined;
}
