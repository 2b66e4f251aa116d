/*
 * Fits one text in a page of plain elements and returns the font size it ends with. Element sizes,
 * text heights and letter widths are simulated, and the observer reports within the request
 * itself, so the result can be read right after it. The observer must be replaced before the
 * service is created, since the service builds its own at once.
 */
import { TestBed } from '@angular/core/testing';
import { NEVER } from 'rxjs';
import { TextMeasure } from '../core/platform/browser/text-measure';
import { aText } from '../testing/a-page';
import { TextFitting } from './text-fitting';

/** Each letter is half as wide as the font is large, and half a pixel stays free; lines are as high as the font, and there are as many as words. */
function setup(
  layout: [width: number, height: number],
  cell: [width: number, height: number],
  words: string,
  scale = 1,
  letterWidth = (size: number) => size / 2,
) {
  const sized = ([clientWidth, clientHeight]: number[], className: string) =>
    Object.defineProperties(Object.assign(document.createElement('div'), { className }), {
      clientWidth: { value: clientWidth },
      clientHeight: { value: clientHeight },
    });
  const [page, cellElement, text] = [sized(layout, 'page'), sized(cell, 'cell'), sized([0, 0], 'text')];
  page.append(cellElement);
  cellElement.append(text);
  text.style.padding = '0 10px';
  // Computed at each reading, so the height follows the font size that fitting has just written:
  // three words at 12 px are 36 px high.
  Object.defineProperty(text, 'offsetHeight', { get: () => parseFloat(text.style.fontSize) * words.split(' ').length });

  let report!: ResizeObserverCallback;
  vi.stubGlobal(
    'ResizeObserver',
    class {
      constructor(callback: ResizeObserverCallback) {
        report = callback;
      }
      private readonly observed = new Set<Element>();

      unobserve(target: Element) {
        this.observed.delete(target);
      }

      /** As in browsers, an element that is observed already isn't reported again. */
      observe(target: Element) {
        if (this.observed.has(target)) return;
        this.observed.add(target);
        report([{ target } as ResizeObserverEntry], this as never);
      }
    },
  );
  const getTextWidth = (word: string, _weight: string, size: number) => word.length * letterWidth(size);
  TestBed.configureTestingModule({ providers: [{ provide: TextMeasure, useValue: { getTextWidth, typefaceLoaded$: NEVER } }] });
  // The page before has been fitted already.
  for (const [text, textScale] of [
    ['Bus', 3],
    [words, scale],
  ] as const) {
    // Each request replaces the page's entry and has it measured again; the size left by 'Bus' at
    // scale 3 must not influence the second result.
    TestBed.inject(TextFitting).request(page, { cells: () => [{ texts: [aText(text)] }], textScale: () => textScale });
  }
  return parseFloat(text.style.fontSize);
}

// Of 1000 px, 20 of padding and the half pixel leave 979.5; 29 letters of half the font size fit
// up to 1959 / 29, about 67.55. Eight lines in a cell of 180 px allow 22.5 each.
it.each([
  ['takes a full page for the measure of its texts', [1000, 1000], [1000, 1000], 'Bus', 1, 135],
  ['takes a small cell for the measure of its texts', [1000, 1000], [500, 1000], 'Bus', 1, 90],
  ['follows the scale', [1000, 1000], [1000, 1000], 'Bus', 2, 270],
  ['shrinks a text until its longest word fits', [1000, 1000], [1000, 1000], 'Der Donaudampfschifffahrtskapitän', 2, 1959 / 29],
  ['keeps the name of a small tile legible', [100, 60], [100, 60], 'Bus', 1, 12],
  ['leaves a small tile a good part of its height for the picture', [100, 40], [100, 40], 'Bus zur Arbeit', 1, 8],
  ['shrinks a text until it is no higher than its cell', [1000, 1000], [1000, 180], 'a b c d e f g h', 1, 22.5],
] as const)('%s', (_name, layout, cell, words, scale, fontSize) => {
  expect(setup([...layout], [...cell], words, scale)).toBeCloseTo(fontSize);
});

it('tears no word where letters are whole pixels wide', () => {
  const letterWidth = (size: number) => Math.ceil(size / 2);
  // By proportion 179.5 / 8 = 22.4375 px would fit, but letters then round up to 12 and the word
  // to 192; at 22 px it takes 176.
  expect(16 * letterWidth(setup([200, 200], [200, 200], 'Fahrradwerkstatt', 1, letterWidth))).toBeLessThan(180);
});
