import type { PDFPageProxy } from 'pdfjs-dist';
import type { PageRecognitionData, PdfPlace, PdfText } from './page-recognition';
import { type Matrix, findPrintedFields, findShapes, multiply, placeOf } from './pdf-shapes';
import { assignPictures, joinToBlocks } from './text-blocks';

/** What letters take above and below the line that they stand on, in parts of their height. */
const ASCENT = 0.85;
const DESCENT = 0.2;

/** Finds texts and fields on a page; with pictures, each text's box reaches over the picture that it belongs to. */
export async function readPdfPage(page: PDFPageProxy, withPictures = false): Promise<PageRecognitionData> {
  const { OPS } = await import('pdfjs-dist/legacy/build/pdf.mjs');
  const { width, height, transform } = page.getViewport({ scale: 1 });
  const texts = joinToBlocks(await readTexts(page, transform));
  const shapes = findShapes(await page.getOperatorList(), OPS, transform);
  const printed = findPrintedFields(shapes, texts);
  const fillable = await readFields(page, transform);
  return {
    pageIndex: page.pageNumber - 1,
    pageWidth: width,
    pageHeight: height,
    fullText: texts.map(({ text }) => text).join('\n'),
    boxes: withPictures ? assignPictures(texts, shapes.pictures) : texts,
    checkBoxBoxes: [...fillable.checkBoxBoxes, ...printed.checkBoxBoxes],
    inputBoxes: [...fillable.inputBoxes, ...printed.inputBoxes],
  };
}

async function readTexts(page: PDFPageProxy, viewport: Matrix): Promise<PdfText[]> {
  const { items } = await page.getTextContent();
  return items.flatMap((item) => {
    if (!('str' in item) || !item.str.trim()) return [];
    // As large as it says, whatever the size of its font.
    const [a, b, c, d, e, f] = multiply(viewport, item.transform);
    const [along, up] = [Math.hypot(a, b), Math.hypot(c, d)];
    const turned: Matrix = [a / along, b / along, c / up, d / up, e, f];
    return [{ text: item.str, ...placeOf(turned, [0, -DESCENT * up, item.width, ASCENT * up]) }];
  });
}

/** Fields of a form, which programs can fill in. */
async function readFields(page: PDFPageProxy, viewport: Matrix): Promise<Record<'checkBoxBoxes' | 'inputBoxes', PdfPlace[]>> {
  const fields = (await page.getAnnotations()).filter(({ subtype }) => subtype === 'Widget');
  const placesOf = (isMeant: (field: { fieldType?: string; checkBox?: boolean; radioButton?: boolean }) => boolean) =>
    fields.filter(isMeant).map(({ rect }) => placeOf(viewport, rect));
  return {
    checkBoxBoxes: placesOf(({ checkBox, radioButton }) => !!checkBox || !!radioButton),
    inputBoxes: placesOf(({ fieldType }) => fieldType === 'Tx' || fieldType === 'Ch'),
  };
}
