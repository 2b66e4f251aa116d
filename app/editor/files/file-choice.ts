/*
 * Picks files through the media pool or the computer's file dialog, depending on a user setting.
 * Both routes end in the same shape, with pool files and local files in separate lists, so callers
 * needn't know which was taken. Calling chooseOnComputer directly bypasses the setting.
 */
import { Injectable, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { firstValueFrom, map, startWith } from 'rxjs';
import { AcceptAttributeFactory, type AcceptKind } from '../../core/media/files/accept-attribute-factory';
import { FileSelectionService } from '../../core/media/files/file-selection.service';
import { MediaPoolInsertService, type PickedFiles } from '../../core/media/files/media-pool-insert.service';
import { UserSettingsService } from '../../core/resources/people/user-settings.service';
import type { MediaFileKind } from '../../editing/files/file.service';

const acceptKinds: Record<MediaFileKind, AcceptKind> = { picture: 'Image', audio: 'Audio', video: 'Video', pdf: 'Pdf' };

/** Lets staff choose files where they prefer it: in the media pool or on their computer. */
@Injectable({ providedIn: 'root' })
export class FileChoice {
  private readonly mediaPoolInsertService = inject(MediaPoolInsertService);
  private readonly fileSelectionService = inject(FileSelectionService);
  private readonly acceptAttributeFactory = inject(AcceptAttributeFactory);
  private readonly userSettingsService = inject(UserSettingsService);

  /**
   * The setting is read anew whenever settings are updated. requireSync demands a value on
   * subscription, which startWith supplies; without it toSignal would throw.
   */
  readonly useMediapool = toSignal(
    this.userSettingsService.settingsUpdated$.pipe(
      startWith(undefined),
      map(() => this.userSettingsService.get('UseMediaPoolForFileSelection') ?? false),
    ),
    { requireSync: true },
  );

  /**
   * Nothing in either list when somebody cancels.
   * @param accept where not all files of the kind are offered
   */
  choose(kind: MediaFileKind, isMultiple = false, accept = acceptKinds[kind]): Promise<PickedFiles> {
    // A narrowed accept has an effect on the computer only: the pool is asked by kind.
    if (!this.useMediapool()) return this.chooseOnComputer(kind, isMultiple, accept);
    const pool = this.mediaPoolInsertService;
    // The pool's answer for several files already has the shape of PickedFiles, while a single one
    // is wrapped in lists below.
    if (isMultiple) return firstValueFrom(pool.getFiles(kind));
    return firstValueFrom(
      pool.getFile(kind).pipe(
        map(({ mediaPoolFile, localFile }) => ({
          mediaPoolFiles: mediaPoolFile && [mediaPoolFile],
          localFiles: localFile && [localFile],
        })),
      ),
    );
  }

  async chooseOnComputer(kind: MediaFileKind, isMultiple = false, accept = acceptKinds[kind]): Promise<PickedFiles> {
    const files = await this.fileSelectionService.selectFiles(this.acceptAttributeFactory.generateAcceptAttribute(accept), isMultiple);
    // Files take the kind that was asked for, whatever their own type says.
    return { localFiles: files.map((file) => ({ file, type: kind })) };
  }
}
