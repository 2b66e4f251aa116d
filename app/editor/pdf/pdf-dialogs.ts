import type { PanelSettings } from '../../model/board/panel-settings';
import type { RecognisedBoxSettings } from '../contents/boxed-content.service';
import type { RecognitionOptions } from './pdf.service';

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

/** For the dialog that offers to speak a document. */
export interface PdfVoiceOverData {
  /** There is no picture to put boxes on. */
  onlyFullText: boolean;
  /** The AI service may read the document. */
  showAiContentDetection?: boolean;
  showAdditionalOptions?: boolean;
  panelSettings?: PanelSettings;
}

/** Its answer; none when nothing is to be spoken. */
export interface PdfVoiceOverSettings extends RecognisedBoxSettings {
  /** All that a page says becomes the page's sound. */
  enableFullText: boolean;
  /** The AI service reads the document. */
  enableAiContentDetection: boolean;
  additionalOptions?: RecognitionOptions;
  /** Only when it was changed; it holds for the whole panel. */
  boxedContentAutoplay?: boolean;
}
