/** The pieces of text on each page of a PDF document, and where they stand, from the page's top left corner. */
export async function readSections(bytes: Uint8Array) {
  // The reader is large; few need it.
  const { VerbosityLevel, getDocument } = await import('pdfjs-dist/legacy/build/pdf.mjs');
  const loading = getDocument({ data: new Uint8Array(bytes), verbosity: VerbosityLevel.ERRORS });
  try {
    const document = await loading.promise;
    const pages = [];
    for (let pageNumber = 1; pageNumber <= document.numPages; pageNumber++) {
      const page = await document.getPage(pageNumber);
      const { width: pageWidth, height: pageHeight } = page.getViewport({ scale: 1 });
      const { items } = await page.getTextContent();
      const sections = items.flatMap((item) => {
        if (!('str' in item) || !item.str.trim()) return [];
        const [left, baseline] = item.transform.slice(4) as [number, number];
        const bottom = pageHeight - baseline;
        return { text: item.str, boundingBoxes: [{ left, top: bottom - item.height, right: left + item.width, bottom }] };
      });
      pages.push({ pageNumber, pageWidth, pageHeight, sections });
    }
    return pages;
  } finally {
    await loading.destroy();
  }
}
