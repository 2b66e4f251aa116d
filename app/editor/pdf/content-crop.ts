import type { Size } from '../../model/size';
import { type CropArea, scaled } from '../pictures/crop/crop-area';
import type { ContentBounds } from './pdf.service';

/** Where the contents lie in the picture of a page. Fails for a picture of another shape than the page. */
export function contentArea({ contentBounds, pageWidth, pageHeight }: ContentBounds, picture: Size): CropArea {
  const { left, top, right, bottom } = contentBounds;
  const [horizontal, vertical] = [picture.width / pageWidth, picture.height / pageHeight];
  if (Math.abs(horizontal - vertical) > 0.01) {
    throw new Error('Proper cropping impossible. Image has different ratio from assumption.');
  }
  return scaled({ x: Math.max(0, left), y: Math.max(0, top), width: right - left, height: bottom - top }, horizontal, vertical);
}

/** With some room around it, as far as the picture reaches. */
export function padded(area: CropArea, padding: number, picture: Size): CropArea {
  const [x, y] = [Math.max(area.x - padding, 0), Math.max(area.y - padding, 0)];
  return {
    x,
    y,
    width: Math.min(area.width + 2 * padding, picture.width - x),
    height: Math.min(area.height + 2 * padding, picture.height - y),
  };
}
