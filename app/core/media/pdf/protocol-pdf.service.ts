import { DOCUMENT, Injectable, inject } from '@angular/core';
import type { TDocumentDefinitions } from 'pdfmake/interfaces';
import { PictureService } from '../pictures/picture.service';
import { protocolFrame } from './protocol-layout';

export interface PdfFile {
  getBlob(): Promise<Blob>;
}

/** Makes PDF documents that look like each other. */
@Injectable({ providedIn: 'root' })
export class ProtocolPdfService {
  private readonly document = inject(DOCUMENT);
  private readonly pictureService = inject(PictureService);

  /**
   * @param revision of the document's layout
   * @param contents may still be on their way: logo and builder are loaded meanwhile
   */
  async create(revision: number, contents: TDocumentDefinitions | Promise<TDocumentDefinitions>): Promise<PdfFile> {
    const [pdfMake, logo, definition] = await Promise.all([loadPdfMake(), this.loadLogo(), contents]);
    return pdfMake.createPdf({ ...protocolFrame(revision, logo), ...definition });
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

/** Brings its typeface, Roboto. */
async function loadPdfMake(): Promise<typeof import('pdfmake/build/pdfmake')> {
  const [{ default: pdfMake }, { default: typeface }] = await Promise.all([
    import('pdfmake/build/pdfmake') as Promise<unknown> as Promise<{ default: typeof import('pdfmake/build/pdfmake') }>,
    import('pdfmake/build/vfs_fonts'),
  ]);
  pdfMake.addVirtualFileSystem(typeface);
  return pdfMake;
}
