import { DOCUMENT, Injectable, inject } from '@angular/core';
import { PictureService } from '../../core/media/pictures/picture.service';
import { FontService } from '../../core/platform/browser/font.service';
import type { MappedContents } from '../../model/contents/mapped-contents';
import type { PageInteraction, TaskResult } from '../../model/tasks/task-result';
import { PageInteractionDisplayService } from '../page-interactions/page-interaction-display.service';
import { protocolDocument } from './protocol-document';
import { TaskBlocks } from './task-blocks';

/** Writes the protocol of one participant's way through a panel as a PDF document. */
@Injectable({ providedIn: 'root' })
export class StudentProtocolService {
  private readonly document = inject(DOCUMENT);
  private readonly fontService = inject(FontService);
  private readonly pageInteractionDisplayService = inject(PageInteractionDisplayService);
  private readonly pictureService = inject(PictureService);
  private readonly taskBlocks = inject(TaskBlocks);

  /** @param _detailed changes nothing yet: there is one form of the document */
  async createPDF(
    participantName: string,
    panelName: string,
    log: TaskResult,
    contents: MappedContents,
    _detailed: boolean,
    pictures: ReadonlyMap<string, string>,
  ): Promise<{ getBlob(): Promise<Blob> }> {
    const [pdfMake, logo, images] = await Promise.all([
      loadPdfMake(),
      this.loadLogo(),
      this.loadInteractionPictures(log.pageInteractions, contents, pictures),
    ]);
    return pdfMake.createPdf(
      protocolDocument({
        participantName,
        panelName,
        log,
        images,
        logo,
        tasks: this.taskBlocks.of(log, contents),
        countLines: (text, width) => this.fontService.getRequiredLines(text, width, 'normal', 12, 'Roboto'),
      }),
    );
  }

  /** Data addresses of PNG pictures that show what the participant ticked and wrote. */
  async loadInteractionPictures(
    interactions: readonly PageInteraction[],
    { mappedContents }: MappedContents,
    pictures: ReadonlyMap<string, string>,
  ): Promise<string[]> {
    const contents = interactions.flatMap(({ contentReferenceId }) => mappedContents.get(contentReferenceId) ?? []);
    const images = await this.pageInteractionDisplayService.renderInteractionImages(interactions, contents, pictures);
    return Promise.all(images.map(toDataUrl));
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

function toDataUrl(image: Blob): Promise<string> {
  return new Promise((resolve, reject) => {
    const reader = new FileReader();
    reader.onload = () => resolve(reader.result as string);
    reader.onerror = () => reject(reader.error);
    reader.readAsDataURL(image);
  });
}
