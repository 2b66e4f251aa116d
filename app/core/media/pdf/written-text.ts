import type { ContentImage, ContentText } from 'pdfmake/interfaces';

/** PDF points. */
const SIZE = 12;
const LINE = 14;
/** Pixels for each point, as sharp as print. */
const SHARPNESS = 4;

/** What the documents' typeface lacks: Arabic letters, emoji, arrows and the like. */
const foreign =
  /[^\s\x20-\x7e\xa0-\u017f\u0218-\u021b\u0300\u0301\u0386-\u03ce\u0400-\u0513\u1e80-\u1ef9\u2010-\u203a\u20a3-\u20bd\u2122\u2212]/u;
const rightToLeft = /^\P{L}*[\u0590-\u08ff]/u;
/** Addresses, mostly. No line would hold them. */
const longWords = /(\S{30,})/;

/** A text as documents can show it, whatever somebody has written; `width` (PDF points) is that of its place. */
export function writtenText(text: string, width: number): ContentText | ContentImage {
  if (foreign.test(text)) return drawnText(text, width);
  const parts = text.split(longWords);
  return { text: parts.length > 1 ? parts.map((part, index) => ({ text: part, wordBreak: index % 2 ? 'break-all' : 'normal' })) : text };
}

/** The browser has a typeface for all. */
function drawnText(text: string, room: number): ContentImage {
  const canvas = document.createElement('canvas');
  const surface = canvas.getContext('2d');
  if (!surface) throw new Error('The browser gives no surface to write on');
  const typeface = `${SIZE}px Roboto, sans-serif`;
  surface.font = typeface;
  const widthOf = (line: string) => Math.ceil(surface.measureText(line.trimEnd()).width);
  const lines = wrapped(text, (line) => widthOf(line) <= room);
  const width = Math.min(room, Math.max(...lines.map(widthOf)));
  const height = lines.length * LINE;
  [canvas.width, canvas.height] = [width * SHARPNESS, height * SHARPNESS]; // forgets the typeface
  surface.scale(SHARPNESS, SHARPNESS);
  surface.font = typeface;
  surface.textBaseline = 'middle';
  surface.direction = rightToLeft.test(text) ? 'rtl' : 'ltr';
  const start = surface.direction === 'rtl' ? width : 0;
  for (const [index, line] of lines.entries()) surface.fillText(line.trimEnd(), start, (index + 0.5) * LINE, width);
  return { image: canvas.toDataURL(), width, height };
}

function wrapped(text: string, fits: (line: string) => boolean): string[] {
  return text.split('\n').flatMap((paragraph) => {
    const lines = [''];
    for (const word of paragraph.match(/\S+\s*/g) ?? []) {
      const line = lines[lines.length - 1]!;
      if (line && !fits(line + word)) lines.push(word);
      else lines[lines.length - 1] = line + word;
    }
    return lines;
  });
}
