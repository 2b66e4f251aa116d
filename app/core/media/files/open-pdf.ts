import type { PDFDocumentLoadingTask } from 'pdfjs-dist';

/**
 * Starts to read a PDF document. The reader is large: it is loaded on first use, with all its parts from our own server.
 * Whoever opens a document calls `destroy` when it is no longer needed.
 */
export async function openPdf(file: Blob): Promise<PDFDocumentLoadingTask> {
  // The plain build needs browsers of this year.
  const { GlobalWorkerOptions, getDocument } = await import('pdfjs-dist/legacy/build/pdf.mjs');
  const files = new URL('./assets/lib/pdf/', document.baseURI).href;
  GlobalWorkerOptions.workerSrc = `${files}pdf.worker.min.mjs`;
  return getDocument({
    data: await file.arrayBuffer(),
    cMapUrl: `${files}cmaps/`,
    standardFontDataUrl: `${files}standard_fonts/`,
    wasmUrl: `${files}wasm/`,
    // Documents are written by many people.
    isEvalSupported: false,
    enableXfa: false,
  });
}

/** Fails for a document that asks for a password: no viewer could open it. */
export async function refuseLockedPdf(file: Blob): Promise<void> {
  // Few are protected at all. Nobody waits for the reader because of the others.
  if (!(await file.text()).includes('/Encrypt')) return;
  const reading = await openPdf(file);
  try {
    await reading.promise;
  } finally {
    await reading.destroy();
  }
}
