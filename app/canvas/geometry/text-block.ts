import { LINE_HEIGHT, TEXT_PADDING, textSize } from '../../model/contents/text-size';
import type { Size } from '../../model/size';

/** A text as players lay it out, in pixels. */
export interface TextBlock {
  fontSize: number;
  height: number;
}

/**
 * Letters take their size from the page. They become smaller until the longest word fits into the area's width, and the whole
 * text into its height.
 * @param widthOf words, in letters of one pixel
 */
export function layOutText(text: string, scale: number, whole: Size, area: Size, widthOf: (words: string) => number): TextBlock {
  const room = area.width - 2 * TEXT_PADDING;
  const widest = Math.max(0, ...text.split(/\s+/).map(widthOf));
  const heightAt = (fontSize: number) => countLines(text, room / fontSize, widthOf) * fontSize * LINE_HEIGHT;
  const wanted = textSize(whole, area, scale);
  const fitting = Math.max(1, widest * wanted > room ? room / widest : wanted);
  const excess = heightAt(fitting) / area.height;
  const fontSize = excess > 1 ? fitting / excess : fitting;
  return { fontSize, height: heightAt(fontSize) };
}

/** Also empty lines count. */
function countLines(text: string, room: number, widthOf: (words: string) => number): number {
  let count = 0;
  for (const paragraph of text.split('\n')) {
    count++;
    let line = '';
    for (const word of paragraph.split(' ')) {
      const longer = line ? `${line} ${word}` : word;
      if (line && widthOf(longer) > room) {
        count++;
        line = word;
      } else {
        line = longer;
      }
    }
  }
  return count;
}
