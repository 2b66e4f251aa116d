import { DestroyRef, Injectable, inject } from '@angular/core';
import { type Subscription, defer, firstValueFrom, repeat } from 'rxjs';
import type { EditorCell } from '../model/editor/content-page';
import type { EditorContent } from '../model/editor/editor-content';
import { isLocalAddress, videoFileId } from '../model/mappers/file-reference';
import { UploadState } from '../model/options/upload-state';
import { kindOf } from '../editing/content-kinds/content-kinds';
import { EditorSession } from './editor-session';
import { EditorService } from './editor.service';

/** Milliseconds between two looks at the videos. */
const PAUSE = 2000;

/** Watches the core service convert the videos of an open editor. Provided beside `EditorSession`. */
@Injectable()
export class TranscodingProgressionService {
  private readonly session = inject(EditorSession);
  private readonly editorService = inject(EditorService);
  private watch?: Subscription;

  constructor() {
    inject(DestroyRef).onDestroy(() => this.stopProgressUpdater());
  }

  /** When the pages have been opened. Boxes are asked about once; other videos are known when their page is shown. */
  setupProgressUpdater(): void {
    this.stopProgressUpdater();
    let isFirstLook = true;
    const look = defer(() => {
      const videos = this.session.contentPages().flatMap(({ layout }) => layout.cells.flatMap((cell) => videosIn(cell, isFirstLook)));
      isFirstLook = false;
      return this.update(videos);
    });
    // Without an end: how far a video has come is known only once its page is shown.
    this.watch = look.pipe(repeat({ delay: PAUSE })).subscribe();
  }

  stopProgressUpdater(): void {
    this.watch?.unsubscribe();
  }

  /** One after the other. */
  private async update(videos: readonly { cell: EditorCell; id: string; manifest: string }[]): Promise<void> {
    for (const { cell, id, manifest } of videos) {
      try {
        const status = await firstValueFrom(this.editorService.getTranscodingStatus(videoFileId(manifest)));
        if (status.progression === UploadState.Failed) console.error(`Transcoding failed for content '${id}'`);
        if (status.progression === UploadState.Finished) delete cell.transcodingProgresses[id];
        else cell.transcodingProgresses[id] = status;
      } catch {
        // Logged with the request; the next look may succeed.
      }
    }
    if (videos.length) this.session.contentUpdate$.next();
  }
}

function videosIn(cell: EditorCell, withAllBoxes: boolean) {
  const isWatched = ({ id, type }: EditorContent) =>
    id in cell.transcodingProgresses
      ? cell.transcodingProgresses[id].progression !== UploadState.Failed
      : withAllBoxes && type === 'BoxedVideoContent';
  return cell.contents.filter(isWatched).flatMap((content) => {
    const manifest = kindOf(content).files?.(content.content).main?.reference;
    return manifest && !isLocalAddress(manifest) ? [{ cell, id: content.id, manifest }] : [];
  });
}
