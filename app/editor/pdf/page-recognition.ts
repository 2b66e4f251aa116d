import type { LocationRecord } from '../../model/mappers/records/boxed-content.record';

/** A place on a PDF page, from its top left corner, in the unit of the page's size. */
export interface PdfPlace {
  left: number;
  top: number;
  right: number;
  bottom: number;
}

export interface PdfText extends PdfPlace {
  text: string;
}

/** What was found on one page of a PDF document. */
export interface PageRecognitionData {
  /** From 0. */
  pageIndex: number;
  pageWidth: number;
  pageHeight: number;
  fullText: string;
  /** Blocks of text. */
  boxes: PdfText[];
  /** Where something can be ticked. */
  checkBoxBoxes: PdfPlace[];
  /** Where something can be filled in. */
  inputBoxes: PdfPlace[];
}

/** The answer of the AI service about a document. */
export interface PdfAnalysis {
  pages: {
    /** From 1. */
    pageNumber: number;
    pageWidth: number;
    pageHeight: number;
    /** What belongs together. It may stand in several places. */
    sections: { text: string; boundingBoxes: PdfPlace[] }[];
  }[];
}

/** Each place of a section speaks all of it. */
export function toRecognitionData({ pages }: PdfAnalysis): PageRecognitionData[] {
  return pages.map(({ pageNumber, pageWidth, pageHeight, sections }) => ({
    pageIndex: pageNumber - 1,
    pageWidth,
    pageHeight,
    fullText: sections.map(({ text }) => text).join('\n'),
    boxes: sections.flatMap(({ text, boundingBoxes }) =>
      boundingBoxes.map(({ left, top, right, bottom }) => ({ text, left, top, right, bottom })),
    ),
    checkBoxBoxes: [],
    inputBoxes: [],
  }));
}

/** The place on a picture of the page, for a box with some room around (in units of the page). */
export function createPercentilePosition(
  { left, top, right, bottom }: PdfPlace,
  pageWidth: number,
  pageHeight: number,
  margin = 0,
): LocationRecord {
  return {
    x: ((left - margin) / pageWidth) * 100,
    y: ((top - margin) / pageHeight) * 100,
    width: ((right - left + 2 * margin) / pageWidth) * 100,
    height: ((bottom - top + 2 * margin) / pageHeight) * 100,
  };
}

/** The rectangle that holds both. */
export function around(a: PdfPlace, b: PdfPlace): PdfPlace {
  return {
    left: Math.min(a.left, b.left),
    top: Math.min(a.top, b.top),
    right: Math.max(a.right, b.right),
    bottom: Math.max(a.bottom, b.bottom),
  };
}

export function overlaps(a: PdfPlace, b: PdfPlace): boolean {
  return a.left < b.right && b.left < a.right && a.top < b.bottom && b.top < a.bottom;
}

/** What was found in a part of the page, measured from there. The text as a whole stays. */
export function cropRecognition(
  found: PageRecognitionData,
  area: { x: number; y: number; width: number; height: number },
  pictureSize: { width: number; height: number },
): PageRecognitionData {
  const [scaleX, scaleY] = [found.pageWidth / pictureSize.width, found.pageHeight / pictureSize.height];
  const [pageWidth, pageHeight] = [area.width * scaleX, area.height * scaleY];
  const [left, top] = [area.x * scaleX, area.y * scaleY];
  const part = { left, top, right: left + pageWidth, bottom: top + pageHeight };
  const crop = <Place extends PdfPlace>(places: readonly Place[]): Place[] =>
    places
      .filter((place) => overlaps(place, part))
      .map((place) => ({
        ...place,
        left: Math.max(place.left - left, 0),
        top: Math.max(place.top - top, 0),
        right: Math.min(place.right - left, pageWidth),
        bottom: Math.min(place.bottom - top, pageHeight),
      }));
  return {
    ...found,
    pageWidth,
    pageHeight,
    boxes: crop(found.boxes),
    checkBoxBoxes: crop(found.checkBoxBoxes),
    inputBoxes: crop(found.inputBoxes),
  };
}
