import { Injectable, inject } from '@angular/core';
import { TextMeasure } from '../core/platform/browser/text-measure';
import type { TextContent, TextStyle } from '../model/contents/text-content';
import { PART_BESIDE_CONTENTS, layOutText } from '../model/contents/text-size';
import type { Size } from '../model/size';

/** A display whose cells are elements of the class "cell", their texts direct children of the class "text". */
export interface FittedPage {
  cells(): readonly { texts: readonly TextContent[] }[];
  /** How large a text is to be against the normal size. */
  textScale(ownScale: number): number;
}

interface TextInCell {
  element: HTMLElement;
  text: TextContent;
  cell: Size;
  /** Pixels of a line. */
  room: number;
  /** In proportion to the page. */
  usualSize: number;
  /** The same, or raised until it can be read. */
  fontSize: number;
}

/** Pixels. On phones, tiles are so small that their names would be smaller. */
const LEGIBLE = 12;

/** Words are measured at this size (pixels); their width grows about in proportion to it. */
const measuredSize = 100;
/** Some terminals make each letter whole pixels wide. Of words that fill less of a line, none gets too long by that. */
const SAFE_PART = 0.85;
const rememberedWords = 5000;

/**
 * Gives the texts of pages and tiles their size. A board may show hundreds of displays: all that ask in one frame are served
 * together, before it is painted, so that the browser lays the page out twice and not twice for each text.
 */
@Injectable({ providedIn: 'root' })
export class TextFitting {
  private readonly textMeasure = inject(TextMeasure);
  private readonly pages = new Map<Element, FittedPage>();
  /** Reports new sizes after the layout and before the frame is painted, in one go for all displays. */
  private readonly observer = new ResizeObserver((entries) => this.fit(entries.map(({ target }) => target)));
  /** By size, font and word. */
  private readonly widths = new Map<string, number>();

  constructor() {
    this.textMeasure.typefaceLoaded$.subscribe(() => {
      this.widths.clear();
      for (const element of this.pages.keys()) this.measure(element);
    });
  }

  /** Fits the texts before the next frame, and from then on whenever the display's size changes. */
  request(element: Element, page: FittedPage): void {
    this.pages.set(element, page);
    this.measure(element);
  }

  forget(element: Element): void {
    if (this.pages.delete(element)) this.observer.unobserve(element);
  }

  /** Has the element's size reported once more, which browsers do only for elements that they didn't observe before. */
  private measure(element: Element): void {
    this.observer.unobserve(element);
    this.observer.observe(element);
  }

  private fit(layouts: Element[]): void {
    const texts = layouts.flatMap((layout) => this.startSizes(layout));
    for (const { element, fontSize } of texts) element.style.fontSize = `${fontSize}px`;
    const heights = texts.map(({ element }) => element.offsetHeight);
    texts.forEach(({ element, text, cell, room, fontSize, usualSize }, index) => {
      const sizeFor = (height: number) => Math.min(fontSize, (fontSize * height) / heights[index]);
      const wanted = fontSize > usualSize ? Math.max(usualSize, sizeFor(PART_BESIDE_CONTENTS * cell.height)) : fontSize;
      const size = Math.min(wanted, sizeFor(cell.height));
      if (size < fontSize) element.style.fontSize = `${this.sizeForWords(text, room, size)}px`;
    });
  }

  /** The size of each text at which its longest word fits. */
  private startSizes(layout: Element): TextInCell[] {
    const page = this.pages.get(layout);
    const whole = sizeOf(layout);
    if (!page || !whole.width || !whole.height) return [];
    const cellElements = layout.querySelectorAll(':scope > .cell');
    return page.cells().flatMap(({ texts }, cellIndex) => {
      const cellElement = cellElements[cellIndex];
      const elements = cellElement?.querySelectorAll<HTMLElement>(':scope > .text') ?? [];
      const cell = cellElement && sizeOf(cellElement);
      return Array.from(elements, (element, index) => {
        const text = texts[index];
        const { paddingLeft, paddingRight } = getComputedStyle(element);
        // The cell may be up to half a pixel narrower than it says; a letter too wide would stand on a line of its own.
        const room = cell.width - parseFloat(paddingLeft) - parseFloat(paddingRight) - 0.5;
        const widthOf = (word: string) => this.widthOf(word, text.style, measuredSize) / measuredSize;
        const place = { whole, cell, room, isAlone: element.classList.contains('floating') };
        const { fontSize: size } = layOutText(text.text, page.textScale(text.style.scale), place, widthOf);
        const fontSize = this.sizeForWords(text, room, Math.max(size, LEGIBLE));
        return { element, text, cell, room, usualSize: Math.min(size, fontSize), fontSize };
      });
    });
  }

  /** The largest size, up to the wanted one, at which each word fits on a line. */
  private sizeForWords({ text, style }: TextContent, room: number, wanted: number): number {
    const words = text.split(/\s+/).filter(Boolean);
    const widest = Math.max(0, ...words.map((word) => this.widthOf(word, style, measuredSize)));
    let size = Math.min(wanted, (room * measuredSize) / widest);
    if ((size * widest) / measuredSize < SAFE_PART * room) return size;
    const isTooLong = (word: string) => this.widthOf(word, style, size) > room + 0.01;
    while (size > 1 && words.some(isTooLong)) size -= 0.25;
    return size;
  }

  private widthOf(word: string, { bold, fontFamily }: TextStyle, size: number): number {
    const key = `${size} ${bold} ${fontFamily} ${word}`;
    let width = this.widths.get(key);
    if (width === undefined) {
      if (this.widths.size >= rememberedWords) this.widths.clear();
      width = this.textMeasure.getTextWidth(word, bold ? 'bold' : 'normal', size, fontFamily || defaultFont);
      this.widths.set(key, width);
    }
    return width;
  }
}

/** As in the display's style sheet. */
const defaultFont = 'Arial, Helvetica, sans-serif';

function sizeOf({ clientWidth, clientHeight }: Element): Size {
  return { width: clientWidth, height: clientHeight };
}
