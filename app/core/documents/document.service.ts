import { DOCUMENT, Injectable, inject } from '@angular/core';
import { type Observable, firstValueFrom, map } from 'rxjs';
import type { Attachment } from '../../model/board/attachment';
import type { Incomplete } from '../../model/mappers/reading';
import type { ContentDescriptorRecord } from '../../model/mappers/records/content-descriptor.record';
import { PanelService } from '../boards/panel.service';
import { FileInfoService } from '../files/file-info.service';
import { CoreHttpService } from '../http/core-http.service';
import { showableMediaType } from './showable-media-type';

/** Opens the documents that the pages of a panel link to: in a new tab what a browser can show, else as a download. */
@Injectable({ providedIn: 'root' })
export class DocumentService {
  private readonly coreHttpService = inject(CoreHttpService);
  private readonly fileInfoService = inject(FileInfoService);
  private readonly panelService = inject(PanelService);
  private readonly downloadLink = createLink(inject(DOCUMENT));
  private readonly displayLink = createLink(inject(DOCUMENT));

  /** Local addresses of the fetched documents, by document id. */
  private readonly urls = new Map<string, string>();

  async onClick(attachment: Attachment): Promise<void> {
    attachment.fileInformation ??= await this.fileInfoService.getDocumentInfo(attachment.documentGuid);
    await this.openUrlInNewTab(attachment, !mediaTypeOf(attachment));
  }

  async openUrlInNewTab(attachment: Attachment, isDownload: boolean): Promise<void> {
    this.updateAnchor(attachment, isDownload, this.urls.get(attachment.documentGuid) ?? (await this.fetch(attachment)));
  }

  private async fetch(attachment: Attachment): Promise<string> {
    const id = attachment.documentGuid;
    const bytes = await firstValueFrom(this.coreHttpService.getBinary(`files/documents/${id}`));
    // Local addresses belong to the application: a page in there must not run, whatever the service calls it.
    const safeBytes = bytes.slice(0, bytes.size, mediaTypeOf(attachment) ?? 'application/octet-stream');
    // Somebody may have touched the link twice.
    const url = this.urls.get(id) ?? URL.createObjectURL(safeBytes);
    this.urls.set(id, url);
    return url;
  }

  updateAnchor(attachment: Attachment, isDownload: boolean, url: string): void {
    const link = isDownload ? this.downloadLink : this.displayLink;
    link.href = url;
    if (isDownload) link.download = attachment.fileInformation?.fileName ?? attachment.documentGuid;
    link.click();
  }

  /** The document has been opened since the last `reset`. */
  wasVisited(attachment: Attachment): boolean {
    return this.urls.has(attachment.documentGuid);
  }

  /** Those that the pages of the panel link to. */
  getUsedAttachments(panelId: number, attachments: Attachment[]): Observable<Attachment[]> {
    return this.panelService.getPageContentById(panelId).pipe(
      map((pages) => {
        const usedIds = new Set((pages as Incomplete<ContentDescriptorRecord>[]).flatMap(linkedAttachmentIds));
        return attachments.filter(({ id }) => usedIds.has(id));
      }),
    );
  }

  /** Frees the fetched documents; tabs that show them keep them. */
  reset(): void {
    for (const url of this.urls.values()) URL.revokeObjectURL(url);
    this.urls.clear();
  }
}

function createLink(document: Document): HTMLAnchorElement {
  const link = document.createElement('a');
  link.target = '_blank';
  return link;
}

function mediaTypeOf({ fileInformation }: Attachment): string | undefined {
  return fileInformation && showableMediaType(`${fileInformation.fileName}.${fileInformation.fileExtension}`);
}

function linkedAttachmentIds(page: Incomplete<ContentDescriptorRecord>): (number | null | undefined)[] {
  return (page.layoutContent?.cells ?? [])
    .flatMap((cell) => cell?.content?.pictureWithContents ?? [])
    .flatMap((picture) => picture?.boxedLinkContents ?? [])
    .map((link) => link?.attachmentId);
}
