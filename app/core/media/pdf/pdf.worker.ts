/*
 * Builds PDF documents off the page's thread. Each message brings an order and a port, and that
 * port gets back either the file or the error as text. The library starts to load at once, and all
 * orders wait for that one load.
 */
import type { PdfAnswer, PdfOrder } from './pdf-messages';
import { protocolFrame, tableLayouts } from './protocol-layout';

type PdfMake = typeof import('pdfmake/build/pdfmake');

const builder = loadPdfMake();

addEventListener('message', ({ data, ports: [port] }: MessageEvent<PdfOrder>) => {
  build(data).then(
    (file) => port?.postMessage({ file } satisfies PdfAnswer),
    (error: unknown) => port?.postMessage({ error: String(error) } satisfies PdfAnswer),
  );
});

async function build({ revision, logo, definition }: PdfOrder): Promise<Blob> {
  const pdfMake = await builder;
  // Spread last, the order's definition wins over the frame where both set an entry.
  return pdfMake.createPdf({ ...protocolFrame(revision, logo), ...definition }).getBlob();
}

/** Brings its typeface, Roboto. */
async function loadPdfMake(): Promise<PdfMake> {
  const [{ default: pdfMake }, { default: typeface }] = await Promise.all([
    import('pdfmake/build/pdfmake') as Promise<unknown> as Promise<{ default: PdfMake }>,
    import('pdfmake/build/vfs_fonts'),
  ]);
  pdfMake.addVirtualFileSystem(typeface);
  pdfMake.addTableLayouts(tableLayouts);
  return pdfMake;
}
