/*
 * Follows a PDF page through its recognition with small made-up pages: text pieces become blocks,
 * pictures join texts, drawing commands yield fields, pixels yield the printed area, and a crop
 * moves the places found. The expected numbers follow from the helpers place and piece, which
 * build rectangles from the top left corner.
 */
import { contentBoundsOf } from './content-bounds';
import { cropRecognition } from './page-recognition';
import { findPrintedFields, findShapes } from './pdf-shapes';
import { assignPictures, joinToBlocks } from './text-blocks';

const place = (left: number, top: number, right: number, bottom: number) => ({ left, top, right, bottom });
/**
 * Five units a letter unless a width is given, so the 18 letters and spaces of "Wir fahren mit
 * dem" reach from 10 to 100, and "Bus." at 103 follows after a gap of 3.
 */
const piece = (text: string, left: number, top: number, width = text.length * 5, height = 10) => ({
  text,
  ...place(left, top, left + width, top + height),
});

it('joins the pieces of a PDF page to what people see as one text', () => {
  const blocks = joinToBlocks([
    piece('Ausflug', 10, 10, 80, 20),
    piece('Wir fahren mit dem', 10, 50),
    piece('Bus.', 103, 50),
    piece('Im Zoo sehen wir Ele-', 10, 62),
    piece('fanten.', 10, 74),
    piece('Bring Brot mit.', 300, 50),
    piece('Seite', 10, 200),
    piece('1', 38, 200),
  ]);
  // The hyphen at the line's end vanishes when the word is joined. The piece at 300 shares a line
  // with the others but is too far away to belong to them.
  expect(blocks.map(({ text }) => text)).toEqual([
    'Ausflug',
    'Wir fahren mit dem Bus. Im Zoo sehen wir Elefanten.',
    'Bring Brot mit.',
    'Seite 1',
  ]);
  // The right edge comes from "Bus." (103 + 20), the bottom from "fanten." (74 + 10).
  expect(blocks[1]).toMatchObject(place(10, 50, 123, 84));
});

it('has the nearest text speak for a picture', () => {
  const [hund, katze] = assignPictures([piece('Hund', 10, 100), piece('Katze', 200, 100)], [place(190, 10, 260, 90)]);
  // The picture lies right above "Katze", whose place grows to hold both. "Hund" keeps its own.
  expect([hund, katze]).toMatchObject([place(10, 100, 30, 110), place(190, 10, 260, 110)]);
});

it('finds where a page can be ticked and filled in', () => {
  // The numbers are arbitrary, but the drawing below must use the same ones, because findShapes
  // gets this table to tell the commands apart.
  const commands = {
    save: 1,
    restore: 2,
    transform: 3,
    constructPath: 4,
    paintFormXObjectBegin: 5,
    paintFormXObjectEnd: 6,
    paintImageXObject: 7,
    paintInlineImageXObject: 8,
    paintImageMaskXObject: 9,
  };
  const path = (...box: number[]) => [4, [0, [], box]] as const;
  // The transform after the save moves the square and the first line by 10 to the right. The
  // restore ends that, so the later paths stand where they are written.
  const drawing = [
    [1, null],
    [3, [1, 0, 0, 1, 10, 0]],
    path(0, 400, 20, 420), // a square
    path(0, 350, 300, 350), // a line
    [2, null],
    path(10, 300, 210, 300), // a line below a headline
    path(10, 100, 210, 200), // a frame around a text
    [3, [50, 0, 0, 40, 300, 0]],
    [7, ['picture']],
  ] as const;
  const operators = { fnArray: drawing.map(([command]) => command), argsArray: drawing.map(([, values]) => values), lastChunk: true };
  // PDF documents count from the lower left corner.
  const shapes = findShapes(operators as never, commands, [1, 0, 0, -1, 0, 500]);
  // The picture fills a unit square scaled to 50 by 40 at x 300. Turned upside down on a page 500
  // high, its y from 0 to 40 becomes 460 to 500.
  expect(shapes.pictures).toEqual([place(300, 460, 350, 500)]);
  const texts = [piece('Name', 10, 188), piece('Im Rahmen', 20, 340)];
  // The square is to be ticked, and the free line gets a field of 18 above it, from 132 to 150.
  // The line under "Name" and the frame around "Im Rahmen" give none, as text already stands
  // there.
  expect(findPrintedFields(shapes, texts)).toEqual({
    checkBoxBoxes: [place(10, 80, 30, 100)],
    inputBoxes: [place(10, 132, 310, 150)],
  });
});

it('finds the printed part of a page', () => {
  const data = new Uint8ClampedArray(5 * 4 * 4).fill(255);
  expect(contentBoundsOf({ data, width: 5, height: 4 })).toBeUndefined();
  // Darkens just the green channel of two pixels, which is enough, as the darkest channel decides.
  for (const [x, y] of [
    [1, 2],
    [3, 1],
  ])
    data[(y * 5 + x) * 4 + 1] = 0;
  // Right and bottom lie one past the last printed pixel: 3 + 1 = 4 and 2 + 1 = 3.
  expect(contentBoundsOf({ data, width: 5, height: 4 })).toEqual(place(1, 1, 4, 3));
});

it('keeps of a page what lies in the part that was cut out', () => {
  const boxes = [piece('draußen', 100, 200, 50), piece('halb', 150, 200, 150), piece('drin', 400, 300, 50)];
  const page = { pageIndex: 0, pageWidth: 1600, pageHeight: 1200, fullText: 'alles', boxes, checkBoxBoxes: [], inputBoxes: [] };
  // The page is twice the picture's size, so the part spans 200 to 1000 across and 100 to 700
  // down. "draußen" ends at 150 and is dropped, while "halb" from 150 to 300 is cut to 0 to 100.
  const cropped = cropRecognition(page, { x: 100, y: 50, width: 400, height: 300 }, { width: 800, height: 600 });
  expect(cropped).toMatchObject({ pageWidth: 800, pageHeight: 600, fullText: 'alles' });
  expect(cropped.boxes).toMatchObject([
    { text: 'halb', ...place(0, 100, 100, 110) },
    { text: 'drin', ...place(200, 200, 250, 210) },
  ]);
});
