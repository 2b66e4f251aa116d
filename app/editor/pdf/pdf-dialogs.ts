import type { Type } from '@angular/core';

/** For the dialog in which pages of a document are picked. */
export interface PdfPagePickData {
  /** One for each page: pictures, or documents of one page. */
  elements: readonly File[];
  elementType: 'PDF' | 'Image';
  allowOnlyOneImage: boolean;
  /** The whole document; given with pictures. */
  pdfFile?: File;
}

export interface PdfPagePickResult {
  /** Places of the picked pages, in the order in which they are wanted. */
  selectedFiles: number[];
  /** In pixels of a picture of `originalSize`. */
  croppedArea?: { x: number; y: number; width: number; height: number };
  originalSize?: { width: number; height: number };
}

type DialogLoader = () => Promise<Type<unknown>>;

/** The dialogs that are asked when a PDF document is added. Without the first one all pages are taken. */
export const pdfDialogs: { pagePicker?: DialogLoader; voiceover?: DialogLoader } = {
  pagePicker: () => import('./split-pdf-dialog.component').then((m) => m.SplitPdfDialogComponent),
};
