/*
 * Takes files from the chooser or straight from a caller of upload, sorts out what can't be used,
 * sends the rest to the shown folder and adds what was uploaded to the loaded folders. Sorting
 * runs in two steps, first by kind and then by whether the file can be read, and each step names
 * what it refused in a warning of its own. The callback gets the uploaded files at the very end.
 */
import { inject, Injectable } from '@angular/core';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { AcceptAttributeFactory } from '../../core/media/files/accept-attribute-factory';
import { FileSelectionService } from '../../core/media/files/file-selection.service';
import { FileTypeDetectionService } from '../../core/media/files/file-type-detection.service';
import type { MediaPoolFile } from '../../model/media-pool/media-pool-entry';
import { MediaPoolService } from '../media-pool.service';
import { acceptKinds } from '../selection/accept-kinds';
import { FolderRoute } from './folder-route';
import { addEntries } from './loaded-folders';

/** Brings files from the computer into the folder that is shown. One per contents view. */
@Injectable()
export class PoolUploads {
  private readonly mediaPoolService = inject(MediaPoolService);
  private readonly fileSelectionService = inject(FileSelectionService);
  private readonly fileTypeDetectionService = inject(FileTypeDetectionService);
  private readonly acceptAttributeFactory = inject(AcceptAttributeFactory);
  private readonly toastService = inject(ToastService);
  private readonly route = inject(FolderRoute);

  /** Lets somebody choose the files. */
  async choose(then: (uploaded: MediaPoolFile[]) => void): Promise<void> {
    // Without a folder to put files into, the chooser doesn't even open.
    if (!this.route.shown()) return;
    const kinds = this.mediaPoolService.filters.fileTypes.map((type) => acceptKinds[type]);
    const files = await this.fileSelectionService.selectFiles(this.acceptAttributeFactory.generateAcceptAttribute(...kinds), true);
    await this.upload(files, then);
  }

  /**
   * The folder is read after the sorting, which takes time, and is then kept: whoever opens
   * another folder during the upload still finds the files in the one they were sent to. The
   * callback isn't called for an empty result.
   */
  async upload(files: readonly File[], then: (uploaded: MediaPoolFile[]) => void): Promise<void> {
    const usable = await this.sortOut(files);
    const folder = this.route.shown();
    if (!usable.length || !folder) return;
    this.mediaPoolService.uploadFilesToDirectory(folder.id, usable).subscribe((uploaded) => {
      addEntries(this.route.loaded(), folder, uploaded);
      if (uploaded.length) then(uploaded);
    });
  }

  /** Whoever drops files can drop anything: folders, and kinds that aren't asked for. */
  private async sortOut(files: readonly File[]): Promise<File[]> {
    const { fileTypes } = this.mediaPoolService.filters;
    // An empty list of kinds lets every file through.
    const isWanted = (file: File) => !fileTypes.length || fileTypes.includes(this.fileTypeDetectionService.detectFileType(file, fileTypes));
    const wanted = files.filter(isWanted);
    if (wanted.length < files.length) this.refuse('Diese Art von Datei passt hier nicht', files, wanted);
    // Promise.all keeps the order, so the index links each answer to its file: [true, false] keeps
    // the first of two. Files refused for their kind aren't tried, so no file turns up in both
    // warnings.
    const areReadable = await Promise.all(wanted.map(isReadable));
    const usable = wanted.filter((_file, index) => areReadable[index]);
    if (usable.length < wanted.length) this.refuse('Ordner können nicht hochgeladen werden, nur Dateien', wanted, usable);
    return usable;
  }

  private refuse(summary: string, files: readonly File[], accepted: readonly File[]): void {
    // Compares the file objects themselves, so two files of the same name are told apart.
    const names = files.filter((file) => !accepted.includes(file)).map(({ name }) => name);
    this.toastService.warn(summary, `Nicht hochgeladen: ${names.join(', ')}`, 10_000);
  }
}

/** Browsers hand over a dropped folder as a file that can't be read. */
function isReadable(file: File): Promise<boolean> {
  // One byte is enough to find out, and a large file needn't be loaded for it. An empty file
  // yields an empty buffer and counts as readable. The failure is turned into false, as a
  // rejection would make Promise.all drop the answers for the other files.
  return file
    .slice(0, 1)
    .arrayBuffer()
    .then(
      () => true,
      () => false,
    );
}
