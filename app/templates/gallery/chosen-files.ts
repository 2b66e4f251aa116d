/*
 * Opens the selection for pictures and videos, and sorts out files of other kinds. These are
 * separate steps: `choose` gives back the selection unchecked, and the caller passes it through
 * `picturesAndVideos`, as it does with dropped files.
 */
import { Injectable, inject } from '@angular/core';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { showWrongFileType } from '../../core/dialogs/toast/wrong-file-type';
import { AcceptAttributeFactory } from '../../core/media/files/accept-attribute-factory';
import { FileSelectionService } from '../../core/media/files/file-selection.service';
import { FileTypeService } from '../../core/media/files/file-type.service';

/** Has people choose pictures and videos on their computer. */
@Injectable({ providedIn: 'root' })
export class ChosenFiles {
  private readonly fileSelectionService = inject(FileSelectionService);
  private readonly fileTypeService = inject(FileTypeService);
  private readonly toastService = inject(ToastService);
  private readonly accept = inject(AcceptAttributeFactory).generateAcceptAttribute('Image', 'Video');

  choose(): Promise<File[]> {
    return this.fileSelectionService.selectFiles(this.accept, true);
  }

  /** The system's chooser only suggests kinds of files, and anything can be dropped. */
  picturesAndVideos(files: readonly File[]): File[] {
    const { fileTypeService: types } = this;
    // Goes by the name alone; the content isn't read.
    const known = files.filter(({ name }) => types.checkImageFile(name) || types.checkVideoFile(name));
    // Called once, however many are left out: of five files with two unknown ones, three are given
    // back. An empty list brings no message, as 0 is not less than 0.
    if (known.length < files.length) showWrongFileType(this.toastService);
    return known;
  }
}
