/*
 * Takes the RGB pictures straight out of a PDF's objects, without drawing its pages, and has
 * `scan` read each; a single one without a code makes the whole call fail.
 */
import { PDFDocument, PDFName, PDFRawStream, decodePDFRawStream } from 'pdf-lib';
import { scan } from './scan';

const valueOf = (picture: PDFRawStream, name: string) => picture.dict.get(PDFName.of(name));

/** What a scanner reads from each card of a printed document. */
export async function scanCards(document: Uint8Array): Promise<string[]> {
  const objects = (await PDFDocument.load(document)).context.enumerateIndirectObjects().map(([, object]) => object);
  const pictures = objects
    .filter((object) => object instanceof PDFRawStream)
    .filter((each) => String(valueOf(each, 'ColorSpace')) === '/DeviceRGB');
  return Promise.all(
    pictures.map((picture) => {
      const colours = decodePDFRawStream(picture).decode();
      // Three bytes per pixel become four, with full opacity: index 6 is channel 2 of pixel 1 and
      // takes byte 1 * 3 + 2 = 5.
      const data = new Uint8ClampedArray((colours.length / 3) * 4).map((_, index) =>
        index % 4 === 3 ? 255 : colours[Math.floor(index / 4) * 3 + (index % 4)]!,
      );
      return scan({
        data,
        width: Number(String(valueOf(picture, 'Width'))),
        height: Number(String(valueOf(picture, 'Height'))),
        colorSpace: 'srgb',
      });
    }),
  );
}
