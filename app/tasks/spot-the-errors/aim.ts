/** A part of the picture; all in percent of it. */
export interface Field {
  x: number;
  y: number;
  size: number;
}

export const wholePicture: Field = { x: 0, y: 0, size: 100 };

/** Small enough to be marked in its middle. */
export const SMALLEST_FIELD = 7;

/** People who can't point choose a quarter of the picture, then a quarter of that one, and so on. */
export function quartersOf({ x, y, size }: Field): (Field & { name: string })[] {
  const half = size / 2;
  return [
    { name: 'Oben links', x, y, size: half },
    { name: 'Oben rechts', x: x + half, y, size: half },
    { name: 'Unten links', x, y: y + half, size: half },
    { name: 'Unten rechts', x: x + half, y: y + half, size: half },
  ];
}
