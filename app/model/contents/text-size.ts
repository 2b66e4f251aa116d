import type { Size } from '../size';

/** Height of a line against that of its letters, as browsers have it for "normal". */
export const LINE_HEIGHT = 1.15;

/** Pixels on each side of a text that stay free. */
export const TEXT_PADDING = 10;

/**
 * The size of a page's letters (pixels) before they are made to fit. Large areas take theirs from the whole page, so that
 * their texts are equally large.
 * @param scale as staff have chosen it for the text
 */
export function textSize(whole: Size, cell: Size, scale: number): number {
  const isSmall = cell.width < 0.8 * whole.width || cell.height < 0.8 * whole.height;
  const base = isSmall ? 0.2 * Math.min(cell.width, cell.height) : 0.15 * Math.min(whole.width, whole.height);
  return base * scale * 0.9;
}

/** Not everybody reads: of their area's height, texts that were made larger leave the rest to what is beside them. */
export const PART_BESIDE_CONTENTS = 0.6;
/** The same for texts that need more than that in their normal size. */
const MOST_BESIDE_CONTENTS = 0.9;

export interface TextPlace {
  whole: Size;
  cell: Size;
  /** Pixels of a line. */
  room: number;
  /** A text that has its area for itself may fill it. */
  isAlone: boolean;
}

/** A text as it is laid out, in pixels. */
export interface TextBlock {
  fontSize: number;
  height: number;
}

/**
 * Letters are as large as they fit, up to what the scale asks for, so that a larger scale never gives smaller ones.
 * @param widthOf words, in letters of one pixel
 */
export function layOutText(text: string, scale: number, place: TextPlace, widthOf: (words: string) => number): TextBlock {
  const { whole, cell, room, isAlone } = place;
  const paragraphs = text.split('\n').map((line) => line.split(' ').map(widthOf));
  const space = widthOf(' ');
  const heightAt = (size: number) => wrappedLines(paragraphs, space, room / size + ROUNDING) * size * LINE_HEIGHT;

  const widest = Math.max(0, ...paragraphs.flat());
  const sizeFor = (height: number) => largestSize((size) => size * widest <= room && heightAt(size) <= height, cell.height);

  let most = cell.height;
  let fitting = sizeFor(most);
  if (!isAlone) {
    const usual = Math.min(textSize(whole, cell, 1), room / widest);
    const usualHeight = heightAt(usual);
    most *= MOST_BESIDE_CONTENTS;
    fitting = sizeFor(Math.min(most, Math.max(usualHeight, PART_BESIDE_CONTENTS * cell.height)));
    // The longer a text is, the more it leaves: those who don't read it have only what is beside it.
    if (usualHeight > cell.height) fitting = Math.min(fitting, (usual * cell.height) / usualHeight);
  }

  const fontSize = Math.max(1, Math.min(textSize(whole, cell, scale), fitting));
  return { fontSize, height: Math.min(heightAt(fontSize), most) };
}

/** In letters of one pixel; a word as wide as its line fits. */
const ROUNDING = 0.001;

/** Smaller letters also need fewer lines, so only trying tells. */
function largestSize(fits: (size: number) => boolean, limit: number): number {
  let [fitting, tooLarge] = [0, limit];
  while (tooLarge - fitting > 0.01) {
    const size = (fitting + tooLarge) / 2;
    if (fits(size)) fitting = size;
    else tooLarge = size;
  }
  return fitting;
}

/** @param paragraphs the widths of their words; without end when one of these is too long for a line */
export function wrappedLines(paragraphs: number[][], space: number, width: number): number {
  let lines = 0;
  for (const words of paragraphs) {
    let used = Infinity;
    for (const word of words) {
      if (word > width) return Infinity;
      used += space + word;
      if (used <= width) continue;
      lines++;
      used = word;
    }
  }
  return lines;
}
