import type { Size } from '../../../model/size';

export interface Area extends Size {
  x: number;
  y: number;
}

/** An area measured on a picture shown in another size, in the picture's own pixels. */
export function areaInPicture(area: Area, picture: Size, assumedSize?: Size): Area {
  if (!assumedSize) return area;
  const vertical = picture.height / assumedSize.height;
  const horizontal = picture.width / assumedSize.width;
  // The small addition allows for rounding: a difference of exactly 0.01 is still accepted.
  if (Math.abs(vertical - horizontal) > 0.01 + 1e-9) {
    throw new Error('Proper cropping impossible. Image has different ratio from assumption.');
  }
  return {
    x: area.x * horizontal,
    y: area.y * vertical,
    width: area.width * horizontal,
    height: area.height * vertical,
  };
}

/** The whole frame, measured from the picture's corner; nothing when the two don't overlap. */
export function frameOnPicture(frame: Area, picture: Area): Area | undefined {
  const overlaps = (start: number, length: number, otherStart: number, otherLength: number) =>
    Math.min(start + length, otherStart + otherLength) > Math.max(start, otherStart);
  return overlaps(frame.x, frame.width, picture.x, picture.width) && overlaps(frame.y, frame.height, picture.y, picture.height)
    ? { x: frame.x - picture.x, y: frame.y - picture.y, width: frame.width, height: frame.height }
    : undefined;
}
