import { Injectable, inject } from '@angular/core';
import type { Observable } from 'rxjs';
import { mapToVoid } from '../platform/cache/map-to-void';
import { CoreHttpService } from '../platform/http/core-http.service';

/** What was deleted and could still be brought back, and files that nobody needs. Large deletions go on after the answer. */
@Injectable({ providedIn: 'root' })
export class RecycleBinService {
  private readonly coreHttpService = inject(CoreHttpService);

  deletePanelForever(panelId: number): Observable<void> {
    return this.coreHttpService.delete(`recycle-bin/panel/${panelId}`).pipe(mapToVoid());
  }

  emptyRecycleBin(): Observable<void> {
    return this.coreHttpService.delete('recycle-bin').pipe(mapToVoid());
  }

  deleteUnused(): Observable<void> {
    return this.coreHttpService.delete('files/unused').pipe(mapToVoid());
  }

  /** Whether the recycle bin is being emptied. */
  getRecycleBinDeletionStatus(): Observable<boolean> {
    return this.coreHttpService.get('recycle-bin/status');
  }

  /** Whether unused files are being removed. */
  getUnusedDeletionStatus(): Observable<boolean> {
    return this.coreHttpService.get('files/unused/status');
  }
}
