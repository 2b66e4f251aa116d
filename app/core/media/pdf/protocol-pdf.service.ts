import { DOCUMENT, Injectable, inject } from '@angular/core';
import type { TDocumentDefinitions } from 'pdfmake/interfaces';
import { PictureService } from '../pictures/picture.service';
import type { PdfAnswer, PdfOrder } from './pdf-messages';

export interface PdfFile {
  getBlob(): Promise<Blob>;
}

/** Makes PDF documents that look like each other. A worker does, since each takes a good part of a second. */
@Injectable({ providedIn: 'root' })
export class ProtocolPdfService {
  private readonly document = inject(DOCUMENT);
  private readonly pictureService = inject(PictureService);
  private builder?: ReturnType<typeof startBuilder>;

  /**
   * @param revision of the document's layout
   * @param contents may still be on their way. Without functions: the layouts of tables are in `tableLayouts`
   */
  async create(revision: number, contents: TDocumentDefinitions | Promise<TDocumentDefinitions>): Promise<PdfFile> {
    const { worker, failure } = (this.builder ??= startBuilder());
    const [logo, definition] = await Promise.all([this.loadLogo(), contents]);
    try {
      const file = await Promise.race([order(worker, { revision, logo, definition }), failure]);
      return { getBlob: async () => file };
    } catch (error) {
      // It may lack a part that couldn't be loaded: the next document has a builder of its own.
      this.builder = undefined;
      throw error;
    }
  }

  /** Drawn anew: the document builder garbles PNG files of few colours. */
  private async loadLogo(): Promise<string> {
    const address = `${this.document.location.origin}/assets/res/dadez_logo.png`;
    const logo = await this.pictureService.loadAndWait(new Image(), address);
    const canvas = this.document.createElement('canvas');
    canvas.width = logo.naturalWidth;
    canvas.height = logo.naturalHeight;
    canvas.getContext('2d')?.drawImage(logo, 0, 0);
    return canvas.toDataURL();
  }
}

function startBuilder() {
  const worker = new Worker(new URL('./pdf.worker', import.meta.url), { type: 'module' });
  const failure = new Promise<never>((_, reject) => {
    worker.addEventListener('error', () => reject(new Error('The document builder could not be loaded')));
  });
  failure.catch(() => undefined); // whoever waits for a document is told
  return { worker, failure };
}

function order(worker: Worker, document: PdfOrder): Promise<Blob> {
  return new Promise((resolve, reject) => {
    const { port1, port2 } = new MessageChannel();
    port1.onmessage = ({ data: { file, error } }: MessageEvent<PdfAnswer>) => {
      port1.close();
      if (file) resolve(file);
      else reject(new Error(error));
    };
    worker.postMessage(document, [port2]);
  });
}
