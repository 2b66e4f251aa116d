import { Injectable, inject } from '@angular/core';
import { type Observable, map, of, tap } from 'rxjs';
import { GroupService } from '../core/resources/people/group.service';
import { storedFileId } from '../model/mappers/file-reference';

/** Stores a picture only once, however often people have to try to save what it belongs to. */
@Injectable({ providedIn: 'root' })
export class PictureUploads {
  private readonly groupService = inject(GroupService);
  private readonly ids = new WeakMap<File, string>();

  /** Gives the picture's file id. */
  upload(file: File): Observable<string> {
    const known = this.ids.get(file);
    if (known) return of(known);
    return this.groupService.uploadAvatar(file).pipe(
      map(storedFileId),
      tap((id) => this.ids.set(file, id)),
    );
  }
}
