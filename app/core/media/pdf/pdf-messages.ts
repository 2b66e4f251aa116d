import type { TDocumentDefinitions } from 'pdfmake/interfaces';

/** What a document says. Functions don't reach the worker: it knows the layouts of tables by their names. */
export interface PdfOrder {
  revision: number;
  /** A data address. */
  logo: string;
  definition: TDocumentDefinitions;
}

/** One of both. */
export interface PdfAnswer {
  file?: Blob;
  error?: string;
}
