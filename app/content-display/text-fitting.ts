import { Injectable, inject } from '@angular/core';
import { FontService } from '../core/platform/browser/font.service';
import type { TextContent, TextStyle } from '../model/contents/text-content';
import { textSize } from '../model/contents/text-size';
import type { Size } from '../model/size';

/** A display whose cells are elements of the class "cell", their texts direct children of the class "text". */
export interface FittedPage {
  cells(): readonly { texts: readonly TextContent[] }[];
  /** How large a text is to be against the normal size. */
  textScale(ownScale: number): number;
}

interface TextInCell {
  element: HTMLElement;
  cell: Size;
  /** In proportion to the page. */
  usualSize: number;
  /** The same, or raised until it can be read. */
  fontSize: number;
}

/** Pixels. On phones, tiles are so small that their names would be smaller. */
const LEGIBLE = 12;

/** Words are measured at this size (pixels); their width grows in proportion to it. */
const measuredSize = 100;
const rememberedWords = 5000;

/**
 * Gives the texts of pages and tiles their size. A board may show hundreds of displays: all that ask in one frame are served
 * together, before it is painted, so that the browser lays the page out twice and not twice for each text.
 */
@Injectable({ providedIn: 'root' })
export class TextFitting {
  private readonly fontService = inject(FontService);
  private readonly pages = new Map<Element, FittedPage>();
  /** Reports new sizes after the layout and before the frame is painted, in one go for all displays. */
  private readonly observer = new ResizeObserver((entries) => this.fit(entries.map(({ target }) => target)));
  /** Width of a word at `measuredSize`, by font and word. */
  private readonly widths = new Map<string, number>();

  constructor() {
    this.fontService.typefaceLoaded$.subscribe(() => {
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
    texts.forEach(({ element, cell, fontSize, usualSize }, index) => {
      const sizeFor = (height: number) => Math.min(fontSize, (fontSize * height) / heights[index]);
      // Not everybody reads: a name that was raised leaves half of the tile to the picture.
      const wanted = fontSize > usualSize ? Math.max(usualSize, sizeFor(cell.height / 2)) : fontSize;
      const size = Math.min(wanted, sizeFor(cell.height));
      if (size < fontSize) element.style.fontSize = `${size}px`;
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
        const { style } = texts[index];
        const size = textSize(whole, cell, page.textScale(style.scale));
        const { paddingLeft, paddingRight } = getComputedStyle(element);
        // The cell may be up to half a pixel narrower than it says; a letter too wide would stand on a line of its own.
        const room = cell.width - parseFloat(paddingLeft) - parseFloat(paddingRight) - 0.5;
        const largest = (room * measuredSize) / this.widestWord(texts[index]);
        return { element, cell, usualSize: Math.min(size, largest), fontSize: Math.min(Math.max(size, LEGIBLE), largest) };
      });
    });
  }

  private widestWord({ text, style }: TextContent): number {
    return Math.max(0, ...text.split(/\s+/).map((word) => (word ? this.widthOf(word, style) : 0)));
  }

  private widthOf(word: string, { bold, fontFamily }: TextStyle): number {
    const key = `${bold} ${fontFamily} ${word}`;
    let width = this.widths.get(key);
    if (width === undefined) {
      if (this.widths.size >= rememberedWords) this.widths.clear();
      width = this.fontService.getTextWidth(word, bold ? 'bold' : 'normal', measuredSize, fontFamily || defaultFont);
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
