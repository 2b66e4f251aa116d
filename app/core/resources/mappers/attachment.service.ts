import { Injectable } from '@angular/core';
import type { Attachment } from '../../../model/board/attachment';

/** The attachments of the panels read so far: links on a page know their panel's id only. */
@Injectable({ providedIn: 'root' })
export class AttachmentService {
  /** By panel id. Other panels are read while a page is open, so the last one would not do. */
  private readonly attachments = new Map<number, Attachment[]>();

  setData(panelId: number, attachments: Attachment[]): void {
    if (attachments.length > 0) this.attachments.set(panelId, attachments);
    else this.attachments.delete(panelId);
  }

  getAttachments(panelId: number): Attachment[] {
    return this.attachments.get(panelId) ?? [];
  }
}
