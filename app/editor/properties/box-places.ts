import type { Area } from '../../core/media/pictures/crop-area';
import { withinPicture } from '../../canvas/geometry/content-fitting';
import type { LocationRecord } from '../../model/mappers/records/boxed-content.record';
import type { Size } from '../../model/size';

/** Where a box lies after its picture has been turned by a quarter. All in percent of the picture. */
export function turnedLocation({ x, y, width, height }: LocationRecord, direction: 'left' | 'right'): LocationRecord {
  const corner = direction === 'right' ? { x: 100 - y - height, y: x } : { x: y, y: 100 - x - width };
  return { ...corner, width: height, height: width };
}

/**
 * Of a photo that keeps its proportions and its middle, whatever picture it lies on. It covers as much of that as before: whoever
 * turns the picture and back finds it as it was.
 */
export function photoLocation({ x, y, width, height }: LocationRecord, photo: Size, below: Size): LocationRecord {
  const proportions = (photo.width / photo.height) * (below.height / below.width);
  const fitted = { width: Math.sqrt(width * height * proportions), height: Math.sqrt((width * height) / proportions) };
  return withinPicture({ x: x + (width - fitted.width) / 2, y: y + (height - fitted.height) / 2, ...fitted });
}

/**
 * Where a box lies on what was cut out of its picture; nothing when it lay beside that.
 * @param picture its size, in the pixels of `cut`
 */
export function croppedLocation(
  location: LocationRecord,
  picture: { width: number; height: number },
  cut: Area,
): LocationRecord | undefined {
  const left = (location.x / 100) * picture.width;
  const top = (location.y / 100) * picture.height;
  const right = ((location.x + location.width) / 100) * picture.width;
  const bottom = ((location.y + location.height) / 100) * picture.height;
  const [cutRight, cutBottom] = [cut.x + cut.width, cut.y + cut.height];
  if (right <= cut.x || left >= cutRight || bottom <= cut.y || top >= cutBottom) return undefined;
  const [x, y] = [Math.max(left, cut.x), Math.max(top, cut.y)];
  return {
    x: ((x - cut.x) / cut.width) * 100,
    y: ((y - cut.y) / cut.height) * 100,
    width: ((Math.min(right, cutRight) - x) / cut.width) * 100,
    height: ((Math.min(bottom, cutBottom) - y) / cut.height) * 100,
  };
}
