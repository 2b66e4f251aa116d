import type { ScalingConfig } from '../../model/editor/editor-content';
import type { LocationRecord } from '../../model/mappers/records/boxed-content.record';
import { ScalingMode } from '../../model/options/scaling-mode';
import type { Size } from '../../model/size';
import type { Rectangle } from './areas';

/** Both sides together (pixels). */
const ICON_MARGIN = 20;
/** Percent of the picture. */
const VIDEO_BOX_HEIGHT = 20;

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

/** What the area's text leaves, without the margin that other contents keep. */
export function partBesideText(area: Size, { y, maxWidth, maxHeight, center }: ScalingConfig): Rectangle {
  return { x: 0, y: center ? 0 : y * area.height, width: area.width, height: (area.height * maxHeight) / maxWidth };
}

/** A picture in the size that its style gives it; as large as possible in a mode that isn't known. */
export function fitPicture(
  area: Size,
  picture: Size,
  { scaleType, size }: { scaleType: number; size: number },
  config: ScalingConfig,
): Fit {
  switch (scaleType) {
    case ScalingMode.Cover: {
      const { y, width, height } = partBesideText(area, config);
      const scale = Math.max(width / picture.width, height / picture.height);
      return { scale, x: (width - picture.width * scale) / 2, y: y + (height - picture.height * scale) / 2 };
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
      return fitContent(area, picture, config);
  }
}

/** The top of a text that is so high; it never leaves its area. */
export function textTop(areaHeight: number, height: number, { y, center }: ScalingConfig): number {
  const top = center ? (areaHeight - height) / 2 : y * areaHeight;
  return Math.max(0, Math.min(top, areaHeight - height));
}

/**
 * A box on its picture, from its stored place (percent of the picture). The border lies half outside. Boxes that were drawn
 * backwards have negative sizes.
 */
export function boxOnPicture(picture: Rectangle, { x, y, width, height }: LocationRecord, border: number): Rectangle {
  return {
    x: picture.x + (picture.width * Math.min(x, x + width)) / 100 - border / 2,
    y: picture.y + (picture.height * Math.min(y, y + height)) / 100 - border / 2,
    width: (picture.width * Math.abs(width)) / 100 + border,
    height: (picture.height * Math.abs(height)) / 100 + border,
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

/**
 * The place of a new picture box: its picture in its own size, but no larger than the one below.
 * @param below as it is drawn
 * @param picture as large as its file
 */
export function locationOfNewPicture(below: Size, picture: Size, border: number, { x, y }: LocationRecord): LocationRecord {
  const width = ((picture.width - border) / below.width) * 100;
  const height = ((picture.height - border) / below.height) * 100;
  return withinPicture({ x, y, width, height });
}

/** Of a box that may have become too large for its place. It keeps its proportions, and its size where that fits. */
export function withinPicture({ x, y, width, height }: LocationRecord): LocationRecord {
  const excess = Math.max(width, height, 100) / 100;
  const fitted = { width: width / excess, height: height / excess };
  const within = (start: number, length: number) => Math.max(0, Math.min(start, 100 - length));
  return { x: within(x, fitted.width), y: within(y, fitted.height), ...fitted };
}

/**
 * Where the copy of a box goes: below it, or wherever else beside it the picture has room, else over it.
 * @param others on the picture; one that covers another exactly would be seen by nobody
 */
export function locationOfCopy({ x, y, width, height }: LocationRecord, others: readonly LocationRecord[] = []): LocationRecord {
  const places = [
    [0, height],
    [width, 0],
    [-width, 0],
    [0, -height],
  ].flatMap(([right, down]) => Array.from({ length: 20 }, (_, index) => ({ x: x + (index + 1) * right, y: y + (index + 1) * down })));
  const hasRoom = (place: { x: number; y: number }) => Math.min(place.x, place.y) >= 0 && place.x + width <= 100 && place.y + height <= 100;
  const isTaken = (place: { x: number; y: number }) => others.some((other) => Math.hypot(other.x - place.x, other.y - place.y) < 1);
  return { ...(places.find((place) => hasRoom(place) && !isTaken(place)) ?? { x, y }), width, height };
}

/** Of a new box: its usual place, or one where it doesn't cover those that have come before it exactly. */
export function locationOfNewBox(usual: LocationRecord, others: readonly LocationRecord[]): LocationRecord {
  const isFree = (place: LocationRecord) => others.every((other) => Math.hypot(other.x - place.x, other.y - place.y) >= 1);
  const shifted = Array.from({ length: 10 }, (_, index) => withinPicture({ ...usual, x: usual.x + 3 * index, y: usual.y + 3 * index }));
  return [usual, locationOfCopy(usual, others), ...shifted].find(isFree) ?? usual;
}

/** The size of a new video box, in percent of the picture below. */
export function sizeOfVideoBox(below: Size, aspectRatio: number): Size {
  return { width: VIDEO_BOX_HEIGHT * aspectRatio * (below.height / below.width), height: VIDEO_BOX_HEIGHT };
}

/** In the middle of a frame, and smaller only where it wouldn't fit. */
export function fitIcon(icon: Size, frame: Rectangle): Rectangle {
  const scale = Math.min(1, (frame.width - ICON_MARGIN) / icon.width, (frame.height - ICON_MARGIN) / icon.height);
  const width = icon.width * scale;
  const height = icon.height * scale;
  return { x: frame.x + (frame.width - width) / 2, y: frame.y + (frame.height - height) / 2, width, height };
}

function fittingScale(area: Size, shape: Size, { maxWidth, maxHeight }: ScalingConfig): number {
  const byHeight = (maxHeight * area.height) / shape.height;
  return maxWidth > 0 ? Math.min((maxWidth * area.width) / shape.width, byHeight) : byHeight;
}
