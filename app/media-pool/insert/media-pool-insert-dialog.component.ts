/*
 * Closes with one of two results: files picked in the embedded media pool, or files chosen from
 * the computer. The request that opened the dialog sets the selection mode and the wanted types on
 * the services the embedded pool works with, and the selection service in turn tells this dialog
 * what is picked. The confirm button and the insert service's trigger both end in onInsert, while
 * local files close the dialog as soon as they are chosen.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Button } from 'primeng/button';
import { injectDialog } from '../../core/dialogs/dialogs';
import { AcceptAttributeFactory } from '../../core/media/files/accept-attribute-factory';
import { FileSelectionService } from '../../core/media/files/file-selection.service';
import { FileTypeDetectionService } from '../../core/media/files/file-type-detection.service';
import { type MediaPoolInsertRequest, MediaPoolInsertService, type PickedFiles } from '../../core/media/files/media-pool-insert.service';
import { MediaPoolFile } from '../../model/media-pool/media-pool-entry';
import { DialogFrameComponent } from '../../shell/dialog/dialog-frame.component';
import { MediaPoolComponent } from '../media-pool.component';
import { MediaPoolService } from '../media-pool.service';
import { acceptKinds } from '../selection/accept-kinds';
import { MediaPoolSelectionService } from '../selection/media-pool-selection.service';

/** The media pool, or the computer, as the source of files for something that is being made. */
@Component({
  selector: 'frontend-media-pool-insert-dialog',
  imports: [Button, DialogFrameComponent, MediaPoolComponent],
  template: `
    <frontend-dialog-frame confirmLabel="Einfügen" [confirmDisabled]="!canInsert()" [submitOnEnter]="false" (confirm)="onInsert()">
      <frontend-media-pool />
      <p-button start label="Vom Computer auswählen" [text]="true" (onClick)="onSelectLocalFiles()" />
    </frontend-dialog-frame>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MediaPoolInsertDialogComponent {
  private readonly mediaPoolSelectionService = inject(MediaPoolSelectionService);
  private readonly fileSelectionService = inject(FileSelectionService);
  private readonly fileTypeDetectionService = inject(FileTypeDetectionService);
  private readonly acceptAttributeFactory = inject(AcceptAttributeFactory);
  private readonly dialog = injectDialog<MediaPoolInsertRequest, PickedFiles>();

  /**
   * A single folder or deleted file among the selected entries blocks the whole selection. The
   * length has to be tested as well, since every is true for an empty list. Two files are fine in
   * 'multiple' mode, but in any other mode it must be exactly one.
   */
  protected readonly canInsert = computed(() => {
    const { selectedItems, selectionMode } = this.mediaPoolSelectionService;
    const areUsable = selectedItems.every((entry) => entry instanceof MediaPoolFile && !entry.isDeleted);
    return areUsable && selectedItems.length > 0 && (selectionMode === 'multiple' || selectedItems.length === 1);
  });

  constructor() {
    // The media pool in the template reads both when it is made.
    this.mediaPoolSelectionService.selectionMode = this.dialog.data.selectionMode;
    // Replaces the filters as a whole. Uploads go by the same fileTypes, so they set what can be
    // added from within the dialog too.
    inject(MediaPoolService).filters = { fileTypes: this.dialog.data.types };
    // takeUntilDestroyed without an argument needs an injection context, so this subscription has
    // to be made while the dialog is constructed.
    inject(MediaPoolInsertService)
      .insertTriggered$()
      .pipe(takeUntilDestroyed())
      .subscribe(() => this.onInsert());
  }

  /**
   * Entries that aren't files are dropped, and the rest is reduced to three fields under the
   * receiver's names, such as fileId for fileGuid. The receiver gets plain data, not the records
   * of the media pool.
   */
  protected onInsert(): void {
    const files = this.mediaPoolSelectionService.selectedItems.filter((entry) => entry instanceof MediaPoolFile);
    this.dialog.close({
      mediaPoolFiles: files.map(({ fileGuid: fileId, fileName: filename, fileType: type }) => ({ fileId, filename, type })),
    });
  }

  /**
   * The requested types serve twice: they limit what the chooser offers, and they are the
   * candidates when each chosen file's type is detected.
   */
  protected async onSelectLocalFiles(): Promise<void> {
    const { types, selectionMode } = this.dialog.data;
    const accept = this.acceptAttributeFactory.generateAcceptAttribute(...types.map((type) => acceptKinds[type]));
    const files = await this.fileSelectionService.selectFiles(accept, selectionMode === 'multiple');
    // Whoever chooses nothing stays in the dialog and can still pick from the media pool.
    if (!files.length) return;
    // The files are handed over as they are; nothing is uploaded here, that is left to whoever
    // opened the dialog.
    this.dialog.close({ localFiles: files.map((file) => ({ file, type: this.fileTypeDetectionService.detectFileType(file, types) })) });
  }
}
