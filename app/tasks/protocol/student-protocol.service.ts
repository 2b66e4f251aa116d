/*
 * Brings together what a participant's protocol needs: the pictures are drawn first, then the
 * definition is built from them, the log and the task blocks, and the PDF service receives it as a
 * promise. The pictures can also be loaded without making a document.
 */
import { Injectable, inject } from '@angular/core';
import { type PdfFile, ProtocolPdfService } from '../../core/media/pdf/protocol-pdf.service';
import { FontService } from '../../core/platform/browser/font.service';
import type { MappedContents } from '../../model/contents/mapped-contents';
import type { PageInteraction, TaskResult } from '../../model/tasks/task-result';
import { PageInteractionDisplayService } from '../page-interactions/page-interaction-display.service';
import { protocolDocument, REVISION } from './protocol-document';
import { TaskBlocks } from './task-blocks';

/** Writes the protocol of one participant's way through a panel as a PDF document. */
@Injectable({ providedIn: 'root' })
export class StudentProtocolService {
  private readonly fontService = inject(FontService);
  private readonly pageInteractionDisplayService = inject(PageInteractionDisplayService);
  private readonly protocolPdfService = inject(ProtocolPdfService);
  private readonly taskBlocks = inject(TaskBlocks);

  /** @param _detailed changes nothing yet: there is one form of the document */
  createPDF(
    participantName: string,
    panelName: string,
    log: TaskResult,
    contents: MappedContents,
    _detailed: boolean,
    pictures: ReadonlyMap<string, string>,
  ): Promise<PdfFile> {
    // Not awaited here. The task blocks are built inside then, so a missing task rejects this
    // promise instead of throwing out of createPDF.
    const document = this.loadInteractionPictures(log.pageInteractions, contents, pictures).then((images) =>
      protocolDocument({
        participantName,
        panelName,
        log,
        images,
        tasks: this.taskBlocks.of(log, contents),
        // Typeface and size have to be those the headings are set in, or the frames drawn from
        // this count no longer fit their rows.
        countLines: (text, width) => this.fontService.getRequiredLines(text, width, 'normal', 12, 'Roboto'),
      }),
    );
    return this.protocolPdfService.create(REVISION, document);
  }

  /** Data addresses of PNG pictures that show what the participant ticked and wrote. */
  async loadInteractionPictures(
    interactions: readonly PageInteraction[],
    { mappedContents }: MappedContents,
    pictures: ReadonlyMap<string, string>,
  ): Promise<string[]> {
    // An interaction whose content is not in the map is left out silently, whereas TaskBlocks
    // throws when the content of a task is missing.
    const contents = interactions.flatMap(({ contentReferenceId }) => mappedContents.get(contentReferenceId) ?? []);
    const images = await this.pageInteractionDisplayService.renderInteractionImages(interactions, contents, pictures);
    // Converted side by side, yet in the order of the images.
    return Promise.all(images.map(toDataUrl));
  }
}

/**
 * Wraps the reader's events in a promise. The result can be cast because readAsDataURL yields a
 * string. A data address holds the picture itself, so there is nothing to release afterwards.
 */
function toDataUrl(image: Blob): Promise<string> {
  return new Promise((resolve, reject) => {
    const reader = new FileReader();
    reader.onload = () => resolve(reader.result as string);
    reader.onerror = () => reject(reader.error);
    reader.readAsDataURL(image);
  });
}
