import { Injectable, inject } from '@angular/core';
import type { Observable } from 'rxjs';
import { mapToVoid } from '../platform/cache/map-to-void';
import { CoreHttpService } from '../platform/http/core-http.service';

/** What was deleted and could still be brought back. */
@Injectable({ providedIn: 'root' })
export class RecycleBinService {
  private readonly coreHttpService = inject(CoreHttpService);

  deletePanelForever(panelId: number): Observable<void> {
    return this.coreHttpService.delete(`recycle-bin/panel/${panelId}`).pipe(mapToVoid());
  }
}
