import { type PdfPlace, type PdfText, around } from './page-recognition';

/** Gaps that still belong together, in heights of the letters. */
const WIDEST_BLANK = 1.5;
const WIDEST_LINE_GAP = 0.9;
/** Narrower gaps lie between the letters of one word. */
const NARROWEST_BLANK = 0.15;

/** Joins the pieces of a page to blocks such as people see: headlines, paragraphs, the words below a picture. */
export function joinToBlocks(pieces: readonly PdfText[]): PdfText[] {
  const lines: PdfText[] = [];
  for (const piece of pieces) {
    const line = lines.find((each) => continuesLine(each, piece));
    if (line) join(line, piece, piece.left - line.right > NARROWEST_BLANK * heightOf(piece) ? ' ' : '');
    else lines.push({ ...piece });
  }

  const blocks: { block: PdfText; last: PdfText }[] = [];
  for (const line of lines.sort((a, b) => a.top - b.top)) {
    const above = blocks.find(({ last }) => continuesBlock(last, line));
    if (above) {
      joinLine(above.block, line);
      above.last = line;
    } else blocks.push({ block: { ...line }, last: line });
  }
  return blocks.map(({ block }) => ({ ...block, text: block.text.trim() })).filter(({ text }) => text);
}

/** Takes each picture into the box of the text that stands nearest to it: a touch on the picture is heard, too. */
export function assignPictures(blocks: readonly PdfText[], pictures: readonly PdfPlace[]): PdfText[] {
  const boxes = blocks.map((block) => ({ ...block }));
  for (const picture of pictures) {
    const distances = blocks.map((block) => distance(block, picture));
    const nearest = boxes[distances.indexOf(Math.min(...distances))];
    if (nearest) Object.assign(nearest, around(nearest, picture));
  }
  return boxes;
}

function continuesLine(line: PdfPlace, piece: PdfPlace): boolean {
  const gap = piece.left - line.right;
  const height = heightOf(piece);
  return overlap(line.top, line.bottom, piece.top, piece.bottom) > height / 2 && gap > -height && gap < WIDEST_BLANK * height;
}

function continuesBlock(last: PdfPlace, line: PdfPlace): boolean {
  const height = Math.min(heightOf(last), heightOf(line));
  const isSameSize = Math.max(heightOf(last), heightOf(line)) < 1.3 * height;
  return isSameSize && line.top - last.bottom < WIDEST_LINE_GAP * height && overlap(last.left, last.right, line.left, line.right) > 0;
}

function join(text: PdfText, { text: added, ...place }: PdfText, between: string): void {
  Object.assign(text, around(text, place), { text: text.text + between + added });
}

/** A word that was divided at the end of its line becomes whole again. */
function joinLine(block: PdfText, line: PdfText): void {
  const isDivided = /\p{Ll}[-\u00ad]$/u.test(block.text) && /^\p{Ll}/u.test(line.text);
  if (isDivided) block.text = block.text.slice(0, -1);
  join(block, line, isDivided ? '' : ' ');
}

function heightOf({ top, bottom }: PdfPlace): number {
  return bottom - top;
}

function overlap(startA: number, endA: number, startB: number, endB: number): number {
  return Math.min(endA, endB) - Math.max(startA, startB);
}

function distance(a: PdfPlace, b: PdfPlace): number {
  return Math.hypot(Math.max(0, -overlap(a.left, a.right, b.left, b.right)), Math.max(0, -overlap(a.top, a.bottom, b.top, b.bottom)));
}
