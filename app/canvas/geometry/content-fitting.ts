import type { ScalingConfig } from '../../model/editor/editor-content';
import type { LocationRecord } from '../../model/mappers/records/boxed-content.record';
import { ScalingMode } from '../../model/options/scaling-mode';
import type { Rectangle, Size } from './areas';

/** Top left corner of a shape, and by how much it is drawn larger than it is. */
export interface Fit {
  x: number;
  y: number;
  scale: number;
}

/** As large as fits into the part of the area that the configuration leaves to the content. */
export function fitContent(area: Size, shape: Size, config: ScalingConfig): Fit {
  const scale = fittingScale(area, shape, config);
  const height = shape.height * scale;
  return {
    scale,
    x: (area.width - shape.width * scale) / 2,
    y: config.center ? (area.height - height) / 2 : config.y * area.height,
  };
}

/** All of that part. */
export function fillArea(area: Size, { y, maxWidth, maxHeight, center }: ScalingConfig): Rectangle {
  const width = maxWidth * area.width;
  const height = maxHeight * area.height;
  return { width, height, x: (area.width - width) / 2, y: center ? (area.height - height) / 2 : y * area.height };
}

/** A picture in the size that its style gives it. Nothing for an unknown style. */
export function fitPicture(
  area: Size,
  picture: Size,
  { scaleType, size }: { scaleType: number; size: number },
  config: ScalingConfig,
): Fit | undefined {
  switch (scaleType) {
    case ScalingMode.ScaleToFit:
      return fitContent(area, picture, config);
    case ScalingMode.Cover: {
      const scale = Math.max(area.width / picture.width, area.height / picture.height);
      return { scale, x: (area.width - picture.width * scale) / 2, y: (area.height - picture.height * scale) / 2 };
    }
    case ScalingMode.RelativeSize: {
      const part = size >= 0 ? size / 100 : 1;
      const full = fittingScale(area, picture, config);
      const scale = full * part;
      return {
        scale,
        x: (area.width - picture.width * scale) / 2,
        // In the middle of the height that the picture would take in full.
        y: config.center ? (area.height - picture.height * scale) / 2 : config.y * area.height + (picture.height * full * (1 - part)) / 2,
      };
    }
    default:
      return undefined;
  }
}

/**
 * The top of a text.
 * @param lines in which it is drawn
 */
export function textTop(areaHeight: number, lines: number, { y, maxHeight, center }: ScalingConfig): number {
  const lineHeight = areaHeight * maxHeight;
  const top = center ? (areaHeight - lines * lineHeight) / 2 : y * areaHeight - (lines - 1) * lineHeight * y;
  return Math.min(Math.max(top, 0), Math.max(areaHeight - lines * lineHeight, 0));
}

/** A box on its picture, from its stored place (percent of the picture). The border lies half outside. */
export function boxOnPicture(picture: Rectangle, location: LocationRecord, border: number): Rectangle {
  return {
    x: picture.x + (picture.width * location.x) / 100 - border / 2,
    y: picture.y + (picture.height * location.y) / 100 - border / 2,
    width: (picture.width * location.width) / 100 + border,
    height: (picture.height * location.height) / 100 + border,
  };
}

/** The place to store for a box that has been moved or resized; the reverse of `boxOnPicture`. */
export function locationOnPicture(picture: Rectangle, box: Rectangle, border: number): LocationRecord {
  return {
    x: ((box.x + border / 2 - picture.x) / picture.width) * 100,
    y: ((box.y + border / 2 - picture.y) / picture.height) * 100,
    width: ((box.width - border) / picture.width) * 100,
    height: ((box.height - border) / picture.height) * 100,
  };
}

function fittingScale(area: Size, shape: Size, { maxWidth, maxHeight }: ScalingConfig): number {
  const byHeight = (maxHeight * area.height) / shape.height;
  return maxWidth > 0 ? Math.min((maxWidth * area.width) / shape.width, byHeight) : byHeight;
}
