import { Injectable, inject } from '@angular/core';
import { type Observable, catchError, defer, map, of, switchMap } from 'rxjs';
import { isMissing } from '../../platform/http/is-missing';
import { type FileFolder, storedFileId } from '../../../model/mappers/file-reference';
import { CoreHttpService } from '../../platform/http/core-http.service';
import { EXERCISE_PATIENCE, endSilence } from '../../platform/http/silence.interceptor';
import { PictureService } from '../pictures/picture.service';

/** A GIF may be animated, and an SVG has no size to be reduced. */
const UNCHANGED = ['image/gif', 'image/svg+xml'];

/** Stores files that belong to contents, one at a time. */
@Injectable({ providedIn: 'root' })
export class UploadService {
  private readonly coreHttpService = inject(CoreHttpService);
  private readonly pictureService = inject(PictureService);

  /** Gives the new file's id, or nothing without a file. */
  tryPostFile(kind: 'PictureContent' | 'AudioContent', file?: File): Observable<string | undefined> {
    if (!file) return of(undefined);
    const stored = kind === 'PictureContent' ? this.postPicture(file) : this.postFile('audios', file);
    return stored.pipe(map(storedFileId));
  }

  postAudio(file: File): Observable<string> {
    return this.postFile('audios', file).pipe(map(storedFileId));
  }

  /** Gives the address of the new file, whose `storedFileId` names it. */
  postFile(folder: FileFolder, file: File): Observable<string> {
    return this.coreHttpService.postFile(`files/${folder}`, file);
  }

  /** Reduces the picture of a content to what a screen can show. */
  postPicture(file: File): Observable<string> {
    return defer(() => (UNCHANGED.includes(file.type) ? of(file) : this.reduced(file))).pipe(
      switchMap((reduced) => this.postFile('pictures', reduced)),
    );
  }

  /** Files that no page names yet may be tidied up meanwhile. */
  isStored(folder: FileFolder, fileId: string): Observable<boolean> {
    return this.coreHttpService.get(`files/information/${folder}/${fileId}`).pipe(
      map(() => true),
      catchError((error: unknown) => {
        if (isMissing(error)) return of(false);
        throw error;
      }),
    );
  }

  /** Copies a stored file, so that two contents never share one. Gives the address of the copy. */
  cloneFile(folder: FileFolder, fileId: string): Observable<string> {
    return this.coreHttpService.postDataWithLocationResponse(`files/${folder}/${fileId}/clone`, null);
  }

  /** Gives the id of the copy. Whoever saves waits for it, but not for ever. */
  cloneH5pContent(contentId: string): Observable<string> {
    const path = `h5p-task/${contentId}/clone`;
    return this.coreHttpService.postDataWithLocationResponse(path, null).pipe(endSilence(EXERCISE_PATIENCE, path), map(storedFileId));
  }

  private async reduced(picture: File): Promise<File> {
    const address = URL.createObjectURL(picture);
    try {
      return await this.pictureService.clampImageSize(address, picture.name);
    } catch {
      return picture; // a kind that this browser can't show, such as a camera's raw picture
    } finally {
      URL.revokeObjectURL(address);
    }
  }
}
