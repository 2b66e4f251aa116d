import type { Size } from '../../../model/size';

/** A part of a picture, in its pixels. */
export interface CropArea extends Size {
  x: number;
  y: number;
}

/** Smaller ones could no longer be taken hold of. */
const MIN_SIZE = 10;

export function wholePicture({ width, height }: Size): CropArea {
  return { x: 0, y: 0, width, height };
}

export function scaled({ x, y, width, height }: CropArea, horizontal: number, vertical = horizontal): CropArea {
  return { x: x * horizontal, y: y * vertical, width: width * horizontal, height: height * vertical };
}

/** What of the area lies in the picture. */
export function within(area: CropArea, picture: Size): CropArea {
  const x = Math.min(Math.max(area.x, 0), picture.width - MIN_SIZE);
  const y = Math.min(Math.max(area.y, 0), picture.height - MIN_SIZE);
  return {
    x,
    y,
    width: Math.max(Math.min(area.x + area.width, picture.width) - x, MIN_SIZE),
    height: Math.max(Math.min(area.y + area.height, picture.height) - y, MIN_SIZE),
  };
}

/** The area as large as it is, moved into the picture. */
export function movedWithin({ x, y, width, height }: CropArea, picture: Size): CropArea {
  return {
    x: Math.max(Math.min(x, picture.width - width), 0),
    y: Math.max(Math.min(y, picture.height - height), 0),
    width,
    height,
  };
}

/** With whole sizes, as pictures have them. */
export function inPixels(area: CropArea, picture: Size): CropArea {
  const { x, y, width, height } = area;
  return {
    x: Math.max(x, 0),
    y: Math.max(y, 0),
    width: Math.min(Math.round(width), picture.width),
    height: Math.min(Math.round(height), picture.height),
  };
}

export function isNearly(a: CropArea, b: CropArea, tolerance: number): boolean {
  return (['x', 'y', 'width', 'height'] as const).every((side) => Math.abs(a[side] - b[side]) < tolerance);
}
