import { Injectable, inject } from '@angular/core';
import type { PDFDocumentProxy, PDFPageProxy } from 'pdfjs-dist';
import { firstValueFrom } from 'rxjs';
import { openPdf } from '../../core/media/files/open-pdf';
import { canvasToPictureFile } from '../../core/media/pictures/canvas-to-picture-file';
import { AiHttpService } from '../../core/platform/http/ai-http.service';
import { CoreHttpService } from '../../core/platform/http/core-http.service';
import { contentBoundsOf } from './content-bounds';
import { type PageRecognitionData, type PdfAnalysis, type PdfPlace, around } from './page-recognition';
import { readPdfPage } from './read-pdf-page';

/** Pixels of the longer side of a page's picture: what the largest screens show. */
const PICTURE_SIZE = 1920;
/** Enough to know a page by, and to read its headings. */
const PREVIEW_SIZE = 800;
/** Enough to see where something is printed. */
const DRAFT_SIZE = 600;

export interface RecognitionOptions {
  /** The box of a text also reaches over the picture that it belongs to. */
  assignPicturesToTextboxes?: boolean;
}

export interface ContentBounds {
  /** Around all that is printed; the whole page when that is empty. */
  contentBounds: PdfPlace;
  /** In the same unit. */
  pageWidth: number;
  pageHeight: number;
}

/** Takes PDF documents apart. Load it on first use: the reader is large. */
@Injectable({ providedIn: 'root' })
export class PdfService {
  private readonly coreHttpService = inject(CoreHttpService);
  private readonly aiHttpService = inject(AiHttpService);

  /** @param fileId of a stored document */
  downloadPdfBlob(fileId: string): Promise<Blob> {
    return firstValueFrom(this.coreHttpService.getBlobResponse(`${this.coreHttpService.PdfUrl}/${fileId}`));
  }

  hasOnePage(pdf: Blob): Promise<boolean> {
    return read(pdf, async ({ numPages }) => numPages === 1);
  }

  /** A picture of each of these pages, counted from 0. */
  convertToImages(pdf: File, pageIndices: readonly number[]): Promise<File[]> {
    return readPages(pdf, (page) => picture(pdf, page, PICTURE_SIZE), pageIndices);
  }

  /**
   * A small picture of each page, to choose from: large ones of hundreds of pages would take a minute.
   * @param begin hears of each page before it is drawn
   */
  convertToPreviews(pdf: File, begin?: (page: number, count: number) => void): Promise<File[]> {
    return readPages(pdf, (page, count) => {
      begin?.(page.pageNumber, count);
      return picture(pdf, page, PREVIEW_SIZE);
    });
  }

  /** One document of each page. */
  async splitPdf(pdf: File): Promise<File[]> {
    const { PDFDocument } = await import('pdf-lib');
    // Some documents forbid changes; to show single pages of them is none.
    const source = await PDFDocument.load(await pdf.arrayBuffer(), { ignoreEncryption: true });
    const files: File[] = [];
    for (const index of source.getPageIndices()) {
      const target = await PDFDocument.create();
      const [page] = await target.copyPages(source, [index]);
      target.addPage(page);
      const bytes = (await target.save()) as Uint8Array<ArrayBuffer>;
      files.push(new File([bytes], nameOfPage(pdf, index + 1, 'pdf'), { type: 'application/pdf' }));
    }
    return files;
  }

  convertToBoxes(pdf: Blob): Promise<PageRecognitionData[]> {
    return this.convertToBoxesNew(pdf);
  }

  convertToBoxesNew(pdf: Blob, { assignPicturesToTextboxes }: RecognitionOptions = {}): Promise<PageRecognitionData[]> {
    return readPages(pdf, (page) => readPdfPage(page, assignPicturesToTextboxes));
  }

  /** Has the AI service read the document: that costs, and takes a while. */
  analyzePdf(pdf: File): Promise<PdfAnalysis> {
    return firstValueFrom(this.aiHttpService.postFile<PdfAnalysis>('pdfs/analysis', pdf));
  }

  /** Where something is printed on these pages, taken together. */
  getContentBounds(pdf: Blob, pageIndices: readonly number[]): Promise<ContentBounds> {
    return read(pdf, async (document) => {
      const found: ContentBounds[] = [];
      for (const index of pageIndices) found.push(await measure(await document.getPage(index + 1)));
      const [first] = found;
      if (!first) throw new Error('No page to measure');
      return { ...first, contentBounds: found.map(({ contentBounds }) => contentBounds).reduce(around) };
    });
  }
}

async function measure(page: PDFPageProxy): Promise<ContentBounds> {
  const { width: pageWidth, height: pageHeight } = page.getViewport({ scale: 1 });
  const canvas = await draw(page, DRAFT_SIZE);
  const bounds = contentBoundsOf(canvas.getContext('2d')!.getImageData(0, 0, canvas.width, canvas.height));
  const [x, y] = [pageWidth / canvas.width, pageHeight / canvas.height];
  const contentBounds = bounds
    ? { left: bounds.left * x, right: bounds.right * x, top: bounds.top * y, bottom: bounds.bottom * y }
    : { left: 0, top: 0, right: pageWidth, bottom: pageHeight };
  return { contentBounds, pageWidth, pageHeight };
}

async function read<Result>(pdf: Blob, work: (document: PDFDocumentProxy) => Promise<Result>): Promise<Result> {
  const loading = await openPdf(pdf);
  try {
    return await work(await loading.promise);
  } finally {
    await loading.destroy();
  }
}

/** One page after the other: drawn pages are large. */
function readPages<Result>(
  pdf: Blob,
  work: (page: PDFPageProxy, count: number) => Promise<Result>,
  pageIndices?: readonly number[],
): Promise<Result[]> {
  return read(pdf, async (document) => {
    const results: Result[] = [];
    for (const index of pageIndices ?? Array(document.numPages).keys()) {
      const page = await document.getPage(index + 1);
      results.push(await work(page, document.numPages));
      page.cleanup();
    }
    return results;
  });
}

async function picture(pdf: File, page: PDFPageProxy, size: number): Promise<File> {
  return canvasToPictureFile(await draw(page, size), nameOfPage(pdf, page.pageNumber, 'png'));
}

async function draw(page: PDFPageProxy, size: number): Promise<HTMLCanvasElement> {
  const { width, height } = page.getViewport({ scale: 1 });
  const viewport = page.getViewport({ scale: size / Math.max(width, height) });
  const canvas = document.createElement('canvas');
  Object.assign(canvas, { width: Math.round(viewport.width), height: Math.round(viewport.height) });
  await page.render({ canvas, viewport }).promise;
  return canvas;
}

function nameOfPage({ name }: File, number: number, extension: string): string {
  return `${name.replace(/\.pdf$/i, '')} ${number}.${extension}`;
}
