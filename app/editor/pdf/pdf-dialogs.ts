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
