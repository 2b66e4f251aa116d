import { DOCUMENT, Injectable, inject } from '@angular/core';
import { type Observable, firstValueFrom, map } from 'rxjs';
import type { Attachment } from '../../../model/board/attachment';
import type { Incomplete } from '../../../model/mappers/reading';
import type { ContentDescriptorRecord } from '../../../model/mappers/records/content-descriptor.record';
import { PanelService } from '../../boards/panel.service';
import { FileInfoService } from '../../media/files/file-info.service';
import { CoreHttpService } from '../../platform/http/core-http.service';
import { showableMediaType } from './showable-media-type';

/** Milliseconds after a touch in which all browsers still open a tab for it. */
const TOUCH_COUNTS = 800;

/** Opens the documents that the pages of a panel link to: in a new tab what a browser can show, else as a download. */
@Injectable({ providedIn: 'root' })
export class DocumentService {
  private readonly coreHttpService = inject(CoreHttpService);
  private readonly fileInfoService = inject(FileInfoService);
  private readonly panelService = inject(PanelService);
  private readonly document = inject(DOCUMENT);
  private readonly downloadLink = createLink(this.document);
  private readonly displayLink = createLink(this.document);

  /** Local addresses of the fetched documents, by document id; each is fetched once. */
  private readonly urls = new Map<string, Promise<string>>();

  async onClick(attachment: Attachment): Promise<void> {
    let tab: Window | null | undefined;
    if (!attachment.fileInformation) {
      const information = this.fileInfoService.getDocumentInfo(attachment.documentGuid);
      // Whether it needs one is known only then.
      const timer = setTimeout(() => (tab = this.openTab()), TOUCH_COUNTS);
      try {
        attachment.fileInformation = await information;
      } catch (error) {
        tab?.close();
        throw error;
      } finally {
        clearTimeout(timer);
      }
    }
    const isDownload = !mediaTypeOf(attachment);
    if (isDownload) tab?.close();
    await this.openUrlInNewTab(attachment, isDownload, isDownload ? null : tab);
  }

  /** Browsers open a tab only while somebody touches, not when a large document has arrived at last. */
  async openUrlInNewTab(attachment: Attachment, isDownload: boolean, tab = isDownload ? null : this.openTab()): Promise<void> {
    try {
      const url = await this.getUrl(attachment);
      if (tab) tab.location.replace(url);
      else this.updateAnchor(attachment, isDownload, url);
    } catch (error) {
      tab?.close();
      throw error;
    }
  }

  private openTab(): Window | null {
    const tab = this.document.defaultView?.open('', '_blank') ?? null;
    tab?.document.body.append('Das Dokument wird geladen …');
    return tab;
  }

  private getUrl(attachment: Attachment): Promise<string> {
    const { documentGuid } = attachment;
    let url = this.urls.get(documentGuid);
    if (!url) {
      url = this.fetch(attachment);
      this.urls.set(documentGuid, url);
      url.catch(() => this.urls.delete(documentGuid)); // the next touch tries again
    }
    return url;
  }

  private async fetch(attachment: Attachment): Promise<string> {
    const bytes = await firstValueFrom(this.coreHttpService.getBinary(`files/documents/${attachment.documentGuid}`));
    // Local addresses belong to the application: a page in there must not run, whatever the service calls it.
    return URL.createObjectURL(bytes.slice(0, bytes.size, mediaTypeOf(attachment) ?? 'application/octet-stream'));
  }

  updateAnchor(attachment: Attachment, isDownload: boolean, url: string): void {
    const link = isDownload ? this.downloadLink : this.displayLink;
    link.href = url;
    if (isDownload) link.download = fileNameOf(attachment);
    link.click();
  }

  /** The document has been touched since the last `reset`, and could be had. */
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
    for (const url of this.urls.values()) url.then((made) => URL.revokeObjectURL(made)).catch(() => undefined);
    this.urls.clear();
  }
}

function createLink(document: Document): HTMLAnchorElement {
  const link = document.createElement('a');
  link.target = '_blank';
  return link;
}

/** Without its ending, no program would open it. */
function fileNameOf({ fileInformation, documentGuid }: Attachment): string {
  const { fileName, fileExtension } = fileInformation ?? {};
  return [fileName || documentGuid, fileExtension].filter(Boolean).join('.');
}

function mediaTypeOf(attachment: Attachment): string | undefined {
  return attachment.fileInformation && showableMediaType(fileNameOf(attachment));
}

function linkedAttachmentIds(page: Incomplete<ContentDescriptorRecord>): (number | null | undefined)[] {
  return (page.layoutContent?.cells ?? [])
    .flatMap((cell) => cell?.content?.pictureWithContents ?? [])
    .flatMap((picture) => picture?.boxedLinkContents ?? [])
    .map((link) => link?.attachmentId);
}
