import { Injectable, inject } from '@angular/core';
import { type Observable, map, tap } from 'rxjs';
import { ParentGridCache } from '../../core/boards/parent-grid-cache';
import { mapToVoid } from '../../core/platform/cache/map-to-void';
import { CoreHttpService } from '../../core/platform/http/core-http.service';
import { orNothing } from '../../core/platform/http/or-gone';

const markingTime = 'systemvariables/new-panel-marking-time';

@Injectable({ providedIn: 'root' })
export class CommonSettingsService {
  private readonly coreHttpService = inject(CoreHttpService);
  private readonly parentGridCache = inject(ParentGridCache);

  /** Gives the location of the stored picture. */
  uploadLogo(file: File): Observable<string> {
    return this.coreHttpService.postFile('files/pictures', file);
  }

  /** Hours for which new panels stay marked where no panel says otherwise. */
  getNewPanelMarkingTime(): Observable<number> {
    return this.coreHttpService.get<number | null>(markingTime).pipe(
      orNothing(),
      map((hours) => hours ?? 0),
    );
  }

  setNewPanelMarkingTime(hours: number): Observable<void> {
    return this.coreHttpService.putData(markingTime, hours).pipe(
      mapToVoid(),
      // Boards read there which tiles are new.
      tap(() => this.parentGridCache.nameTree.invalidate()),
    );
  }
}
