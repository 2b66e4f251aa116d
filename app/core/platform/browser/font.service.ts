import { Injectable, NgZone, inject } from '@angular/core';
import { wrappedLines } from '../../../model/contents/text-size';
import { TextMeasure } from './text-measure';

type FontStyle = Pick<CSSStyleDeclaration, 'fontWeight' | 'fontFamily'>;

/** Text is measured at this size (pixels); its width grows about in proportion to the size. */
const MEASURED_SIZE = 100;

/** Pixels. Only words that are smaller give up the margins that texts otherwise keep. */
const READABLE = 16;
/** Of the places where texts are fitted, the largest. */
const LINE_HEIGHT = 1.15;

/** Fits texts into their elements. Sizes are pixels; texts are measured on a canvas, which needs no layout. */
@Injectable({ providedIn: 'root' })
export class FontService extends TextMeasure {
  readonly _maxFontSize = 72;
  private readonly ngZone = inject(NgZone);

  /** The largest size at which a text, wrapped into lines, fits its element. */
  computeFontSize(
    element: HTMLElement,
    startSize: number,
    text = element.textContent ?? '',
    maxSize = this._maxFontSize,
    minSize = 0,
  ): number {
    const style = getComputedStyle(element);
    const textWidth = this.relativeWidth(text, style);
    const wordWidth = this.relativeWidth(longestWord(text), style);
    const limit = Math.min(element.clientHeight - 20, startSize);
    let size = Math.max(1, startSize);
    let lines = 1;
    while (size > 1 && ((textWidth * size) / lines > element.clientWidth - 22 || wordWidth * size > element.clientWidth)) {
      size--;
      if (size < limit / (lines + 1)) lines++;
    }
    const lineBreaks = text.split('\n').length - 1;
    while (size > 1 && (lines + lineBreaks) * size > startSize) size--;
    if (size < READABLE) size = Math.max(size, Math.min(startSize, this.tightSize(element, text, style)));
    // Where letters are whole pixels wide, only a measurement at the very size tells.
    const isTooLong = (word: string) => this.getTextWidth(word, style.fontWeight, size, style.fontFamily) > element.clientWidth;
    while (size > 1 && text.split(/\s+/).some(isTooLong)) size = Math.max(1, size - 0.5);
    return Math.max(minSize, Math.min(maxSize, size));
  }

  /** The same for a text that must stay on one line. */
  computeFontSizeForSingleLine(
    element: HTMLElement,
    startSize: number,
    text = element.textContent ?? '',
    maxSize = this._maxFontSize,
  ): number {
    const width = this.relativeWidth(text, getComputedStyle(element));
    const limit = Math.min(element.clientHeight, startSize);
    let size = Math.max(1, startSize);
    while (size > 1 && (width * size > element.clientWidth || size > limit)) size--;
    return Math.min(maxSize, size);
  }

  /** Shrinks the element's font, a moment later, until its content no longer overflows at the bottom. */
  resolveOverflow(size: number, element: HTMLElement): void {
    this.ngZone.runOutsideAngular(() =>
      setTimeout(() => {
        while (size > 1 && element.scrollHeight > element.clientHeight) {
          size--;
          element.style.fontSize = `${size}px`;
        }
      }, 1),
    );
  }

  longestWordFits(text: string, style: FontStyle, size: number, width: number): boolean {
    return this.getTextWidth(longestWord(text), style.fontWeight, size, style.fontFamily) <= width;
  }

  /** Lines that a text needs at a width; empty lines don't count. */
  getRequiredLines(text: string, width: number, fontWeight: string | number, fontSize: number, fontFamily: string): number {
    return text
      .split('\n')
      .map((line) => Math.ceil(this.getTextWidth(line, fontWeight, fontSize, fontFamily) / width))
      .reduce((sum, lines) => sum + lines, 0);
  }

  /** The largest readable size, or less, at which a text fills its element from edge to edge. */
  private tightSize({ clientWidth, clientHeight }: HTMLElement, text: string, style: FontStyle): number {
    const paragraphs = text.split('\n').map((line) => line.split(' ').map((word) => this.relativeWidth(word, style)));
    const space = this.relativeWidth(' ', style);
    let size = READABLE;
    while (size > 1 && wrappedLines(paragraphs, space, clientWidth / size) * size * LINE_HEIGHT > clientHeight) size -= 0.5;
    return size;
  }

  /** Width per pixel of font size. */
  private relativeWidth(text: string, { fontWeight, fontFamily }: FontStyle): number {
    return this.getTextWidth(text, fontWeight, MEASURED_SIZE, fontFamily) / MEASURED_SIZE;
  }
}

/** By number of characters; of equally long words the later one. */
function longestWord(text: string): string {
  return text.split(' ').reduce((longest, word) => (word.length >= longest.length ? word : longest), '');
}
