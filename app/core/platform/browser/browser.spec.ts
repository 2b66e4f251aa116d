/*
 * Checks browser detection, the sharing of a box and the fitting of text, without a real screen.
 * What the services read from the browser is replaced first: the user agent, the window size, the
 * canvas and the size of elements. The expected numbers can therefore be worked out by hand.
 */
import { TestBed } from '@angular/core/testing';
import { BrowserDetectionService } from './browser-detection.service';
import { ContentPositionService } from './content-position.service';
import { FontService } from './font.service';

/**
 * Version 99 counts as old because the pattern wants one or two digits and then a dot; in "120." a
 * third digit comes first. The text also contains "Safari", so it tests that Chrome isn't taken
 * for it.
 */
const chrome = (version: number) => `Mozilla/5.0 (X11; Linux) AppleWebKit/537.36 Chrome/${version}.0.0.0 Safari/537.36`;
const safari = 'Mozilla/5.0 (iPad; CPU OS 17_0) AppleWebKit/605.1.15 Version/17.0 Safari/604.1';
/**
 * Names neither "Chrome" nor "Android", so only "CriOS" tells it from Safari.
 */
const chromeOnIpad = 'Mozilla/5.0 (iPad; CPU OS 17_0) AppleWebKit/605.1.15 CriOS/120.0 Safari/604.1';

it.each([
  [chrome(99), { isLegacyBrowser: true, isSafariOnAppleDevice: false }],
  [chrome(120), { isLegacyBrowser: false, isSafariOnAppleDevice: false }],
  [safari, { isLegacyBrowser: false, isSafariOnAppleDevice: true }],
  [chromeOnIpad, { isLegacyBrowser: false, isSafariOnAppleDevice: false }],
  ['Mozilla/5.0 (Windows NT 10.0; Trident/7.0; rv:11.0) like Gecko', { isLegacyBrowser: true }],
])('recognises %s', (userAgent, expected) => {
  // `userAgent` can't be assigned, so its getter is replaced.
  vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue(userAgent);
  const browser = TestBed.inject(BrowserDetectionService);
  for (const [question, answer] of Object.entries(expected)) {
    // The cast only satisfies the compiler; the method called is the one named in the table. The
    // name is also the message of a failure.
    expect(browser[question as 'isLegacyBrowser'](), question).toBe(answer);
  }
});

// The two answers don't exclude each other: 900 by 400 is both. Turned to 400 by 900, it is a
// phone only.
it.each([
  [700, 1000, true, false],
  [900, 400, true, true],
  [400, 900, false, true],
  [1920, 1080, false, false],
])('a window of %i by %i: tablet %s, phone %s', (width, height, isTablet, isPhone) => {
  vi.stubGlobal('innerWidth', width);
  vi.stubGlobal('innerHeight', height);
  const browser = TestBed.inject(BrowserDetectionService);
  expect([browser.isTablet(), browser.isPhone()]).toEqual([isTablet, isPhone]);
});

describe('a box with a picture and a text', () => {
  // Row by row, so that the index plus 1 is the cell: index 5 is "middle-right", cell 6.
  const names = ['top', 'middle', 'bottom'].flatMap((row) =>
    ['left', 'middle', 'right'].map((column) => (row + column === 'middlemiddle' ? 'center' : `${row}-${column}`)),
  );
  /** The cells 1 to 9 that a placement covers. */
  const cells = (area: { gridRowStart: string; gridRowEnd: string; gridColumnStart: string; gridColumnEnd: string }) =>
    [1, 2, 3, 4, 5, 6, 7, 8, 9].filter((cell) => {
      // Cell 6 lies in row 2, column 3. The end line is not covered: rows "1" to "3" are rows 1
      // and 2.
      const row = Math.ceil(cell / 3);
      const column = ((cell - 1) % 3) + 1;
      return row >= +area.gridRowStart && row < +area.gridRowEnd && column >= +area.gridColumnStart && column < +area.gridColumnEnd;
    });

  it('never shows one over the other, and the picture where it was put', () => {
    const positions = TestBed.inject(ContentPositionService);
    for (const [index, main] of names.entries()) {
      // Equal names are left out, since nothing would separate the two. That leaves 9 × 8 = 72
      // pairs.
      for (const text of names.filter((name) => name !== main)) {
        const mainCells = cells(positions.getMainContentPosition(main, text, true));
        const textCells = cells(positions.getTextContentPosition(main, text, true));
        expect(
          mainCells.filter((cell) => textCells.includes(cell)),
          `${main}, ${text}`,
        ).toEqual([]);
        expect(mainCells).toContain(index + 1);
      }
    }
  });

  // A different row splits the box into rows, the same row into columns. For "center" and
  // "middle-right" the picture gets columns 1 and 2, the text column 3.
  it.each([
    ['center', 'top-middle', [4, 5, 6, 7, 8, 9], [1, 2, 3]],
    ['middle-left', 'middle-right', [1, 4, 7], [2, 3, 5, 6, 8, 9]],
    ['center', 'middle-right', [1, 2, 4, 5, 7, 8], [3, 6, 9]],
  ])('%s and %s', (main, text, mainCells, textCells) => {
    const positions = TestBed.inject(ContentPositionService);
    expect(cells(positions.getMainContentPosition(main, text, true))).toEqual(mainCells);
    expect(cells(positions.getTextContentPosition(main, text, true))).toEqual(textCells);
  });

  it('gives either the whole box when the other is missing', () => {
    const positions = TestBed.inject(ContentPositionService);
    expect(positions.getMainContentPosition('top-left', 'center', false)).toMatchObject({
      gridRowEnd: '4',
      justifyContent: 'start',
      alignContent: 'start',
    });
    // A text alone keeps its own row over all columns, and "right" shows only in the alignment.
    expect(positions.getTextContentPosition('center', 'bottom-right', false)).toEqual({
      gridRowStart: '3',
      gridRowEnd: '4',
      gridColumnStart: '1',
      gridColumnEnd: '4',
      textAlign: 'end',
      justifyContent: 'flex-end',
    });
  });
});

describe('fitting text', () => {
  /** Every character is half as wide as the font is high. */
  const surface = {
    font: '',
    // Expects the size as the second word of `font`: ten characters at 20px are 100 wide.
    measureText(text: string) {
      return { width: (text.length * parseFloat(this.font.split(' ')[1])) / 2 };
    },
  };
  const element = (width: number, height: number, text = '') => {
    const box = document.createElement('div');
    box.textContent = text;
    // Both sizes are read-only on elements, so properties of the box itself hide them.
    Object.defineProperties(box, { clientWidth: { value: width }, clientHeight: { value: height } });
    return box;
  };
  beforeEach(() => {
    vi.spyOn(HTMLCanvasElement.prototype, 'getContext').mockReturnValue(surface as unknown as null);
  });

  // "Wolkenkratzer" has 13 letters: at 15 it is 97.5 wide and fits into 100, at 16 it would be
  // 104. In a box of 5 even size 1 needs 6.5, but the size goes no lower.
  it.each([
    ['a short text: the largest size', element(1000, 400, 'Ja'), 360, 72],
    ['three lines share the height', element(1000, 100, 'a\nb\nc'), 90, 30],
    ['a word wider than the box', element(100, 400, 'Wolkenkratzer'), 360, 15],
    ['a very narrow box: up to its edges', element(10, 101, 'Wolkenkratzer'), 90.9, 1.5],
    ['hopeless: never below one pixel', element(5, 101, 'Wolkenkratzer'), 90.9, 1],
  ])('%s', (_name, box, startSize, size) => {
    expect(TestBed.inject(FontService).computeFontSize(box, startSize)).toBeCloseTo(size);
  });

  it('wraps a long text into lines as high as the box allows', () => {
    const text = 'Heute gibt es Nudeln mit Tomatensoße und zum Nachtisch einen Apfel';
    const size = TestBed.inject(FontService).computeFontSize(element(400, 200, text), 180);
    // Counts the lines at the size just found, so the test holds for whatever size is chosen, as
    // long as the text fits.
    const lines = TestBed.inject(FontService).getRequiredLines(text, 400, 400, size, 'Roboto');
    expect(lines).toBeGreaterThan(1);
    expect(lines * size).toBeLessThanOrEqual(200);
  });

  it('keeps a single line on one line, between its limits', () => {
    const fonts = TestBed.inject(FontService);
    expect(fonts.computeFontSizeForSingleLine(element(100, 50), 45, 'zehn Buchs')).toBe(20);
    expect(fonts.computeFontSize(element(100, 50), 45, 'Wolkenkratzer', 72, 18)).toBe(18);
  });

  it('counts wrapped lines, but no empty ones', () => {
    // At size 10 four letters fill the width of 20, so six need two lines; "bb" adds the third.
    expect(TestBed.inject(FontService).getRequiredLines('aaaaaa\n\nbb', 20, 400, 10, 'Roboto')).toBe(3);
  });
});
