import type { PDFOperatorList } from 'pdfjs-dist/types/src/display/api';
import { type PdfPlace, type PdfText, overlaps } from './page-recognition';

/** Maps points of one system of coordinates to another: [a, b, c, d, e, f] as in PDF documents. */
export type Matrix = readonly number[];

/** The numbers of those drawing commands that are read here. */
export interface DrawingCommands {
  save: number;
  restore: number;
  transform: number;
  constructPath: number;
  paintFormXObjectBegin: number;
  paintFormXObjectEnd: number;
  paintImageXObject: number;
  paintInlineImageXObject: number;
  paintImageMaskXObject: number;
}

export interface PdfShapes {
  pictures: PdfPlace[];
  /** Lines and frames, also filled areas. */
  lines: PdfPlace[];
}

/** Room above a line for what is written on it (units of the page). */
const WRITING_HEIGHT = 18;

/** Where a page has pictures and lines. */
export function findShapes({ fnArray, argsArray }: PDFOperatorList, commands: DrawingCommands, page: Matrix): PdfShapes {
  const shapes: PdfShapes = { pictures: [], lines: [] };
  const outer: Matrix[] = [];
  let matrix = page;
  fnArray.forEach((command, index) => {
    const values = argsArray[index];
    switch (command) {
      case commands.save:
        return void outer.push(matrix);
      case commands.restore:
      case commands.paintFormXObjectEnd:
        return void (matrix = outer.pop() ?? page);
      case commands.transform:
        return void (matrix = multiply(matrix, values));
      case commands.paintFormXObjectBegin:
        outer.push(matrix);
        if (values[0]) matrix = multiply(matrix, values[0]);
        return;
      case commands.constructPath:
        if (values[2]) shapes.lines.push(placeOf(matrix, values[2]));
        return;
      case commands.paintImageXObject:
      case commands.paintInlineImageXObject:
      case commands.paintImageMaskXObject:
        return void shapes.pictures.push(placeOf(matrix, [0, 0, 1, 1]));
    }
  });
  return shapes;
}

/** Small empty squares are there to be ticked, empty frames and lines to be written on. */
export function findPrintedFields({ lines }: PdfShapes, texts: readonly PdfText[]): { checkBoxBoxes: PdfPlace[]; inputBoxes: PdfPlace[] } {
  const isEmpty = (place: PdfPlace) => !texts.some((text) => overlaps(text, place));
  const isNew = (place: PdfPlace, index: number, all: PdfPlace[]) => !all.slice(0, index).some((other) => overlaps(other, place));
  const places = lines.map((line) => ({ line, width: line.right - line.left, height: line.bottom - line.top }));
  const squares = places.filter(({ width, height }) => height >= 6 && height <= 45 && Math.abs(width - height) < height / 5);
  const frames = places.filter(({ width, height }) => height >= 12 && height <= 90 && width >= Math.max(50, 2 * height));
  const rules = places.filter(({ width, height }) => height < 3 && width >= 50);
  const writable = rules.map(({ line }) => ({ ...line, top: line.bottom - WRITING_HEIGHT }));
  return {
    checkBoxBoxes: squares
      .map(({ line }) => line)
      .filter(isEmpty)
      .filter(isNew),
    inputBoxes: [...frames.map(({ line }) => line), ...writable].filter(isEmpty).filter(isNew),
  };
}

export function multiply([a, b, c, d, e, f]: Matrix, [g, h, i, j, k, l]: Matrix): Matrix {
  return [a * g + c * h, b * g + d * h, a * i + c * j, b * i + d * j, a * k + c * l + e, b * k + d * l + f];
}

/** The rectangle around a mapped one, which may be turned. */
export function placeOf([a, b, c, d, e, f]: Matrix, [left, top, right, bottom]: ArrayLike<number> & Iterable<number>): PdfPlace {
  const corners = [
    [left, top],
    [right, top],
    [left, bottom],
    [right, bottom],
  ];
  const xs = corners.map(([x, y]) => a * x + c * y + e);
  const ys = corners.map(([x, y]) => b * x + d * y + f);
  return { left: Math.min(...xs), top: Math.min(...ys), right: Math.max(...xs), bottom: Math.max(...ys) };
}
