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
  private worker?: Worker;

  /**
   * @param revision of the document's layout
   * @param contents may still be on their way. Without functions: the layouts of tables are in `tableLayouts`
   */
  async create(revision: number, contents: TDocumentDefinitions | Promise<TDocumentDefinitions>): Promise<PdfFile> {
    const worker = (this.worker ??= new Worker(new URL('./pdf.worker', import.meta.url), { type: 'module' }));
    const [logo, definition] = await Promise.all([this.loadLogo(), contents]);
    const file = await this.order(worker, { revision, logo, definition });
    return { getBlob: async () => file };
  }

  private order(worker: Worker, order: PdfOrder): Promise<Blob> {
    return new Promise((resolve, reject) => {
      const { port1, port2 } = new MessageChannel();
      // Its file can't be had: the next document tries again.
      const giveUp = () => {
        this.worker = undefined;
        reject(new Error('The document builder could not be loaded'));
      };
      worker.addEventListener('error', giveUp);
      port1.onmessage = ({ data: { file, error } }: MessageEvent<PdfAnswer>) => {
        worker.removeEventListener('error', giveUp);
        port1.close();
        if (file) resolve(file);
        else reject(new Error(error));
      };
      worker.postMessage(order, [port2]);
    });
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
