import { Injectable, inject } from '@angular/core';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { FileTypeService } from '../../core/media/files/file-type.service';
import type { ContentPage } from '../../model/editor/content-page';
import type { StoredFile } from '../../model/editor/pending-files';
import { warnIfUnplayable } from '../audio-config/unplayable-sound';

/** Gives files that are still to be stored an address, by which contents name them and browsers show them. */
@Injectable({ providedIn: 'root' })
export class LocalFiles {
  private readonly fileTypeService = inject(FileTypeService);
  private readonly toastService = inject(ToastService);
  private readonly addresses = new Set<string>();

  addressOf(file: Blob): string {
    const address = URL.createObjectURL(file);
    this.addresses.add(address);
    if (file instanceof File && this.fileTypeService.checkAudioFile(file.name)) warnIfUnplayable(this.toastService, file);
    return address;
  }

  /** As contents name a file: a stored one by its id. */
  referenceTo(file: File | StoredFile): string {
    return file instanceof File ? this.addressOf(file) : file.fileId;
  }

  /**
   * When an editor closes: frees the files that nobody needs any more.
   * @param copied the page on the clipboard, which may be pasted into the next panel
   */
  release(copied?: ContentPage): void {
    const records = copied?.layout.cells.flatMap(({ contents }) => contents.map(({ content }) => content));
    const needed = JSON.stringify(records ?? []);
    for (const address of this.addresses) {
      if (needed.includes(address)) continue;
      URL.revokeObjectURL(address);
      this.addresses.delete(address);
    }
  }
}
