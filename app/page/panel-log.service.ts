import { Injectable, inject } from '@angular/core';
import type { Observable } from 'rxjs';
import { mapToVoid } from '../core/cache/map-to-void';
import { CoreHttpService } from '../core/http/core-http.service';
import type { PanelLogRecord } from '../model/mappers/records/panel-log.record';

/** The protocols ("Teilnehmerprotokoll") of what participants did on a panel's pages. */
@Injectable({ providedIn: 'root' })
export class PanelLogService {
  private readonly coreHttpService = inject(CoreHttpService);

  /** Opens a protocol for the user. */
  createLog(panelId: number): Observable<Pick<PanelLogRecord, 'id' | 'totalPoints'>> {
    return this.coreHttpService.postData('panel-logs', { panelId });
  }

  setStatus(id: number, status: 'started' | 'ended' | 'canceled'): Observable<void> {
    return this.coreHttpService.putData(`panel-logs/${id}/status`, { status }).pipe(mapToVoid());
  }

  setEndedStatus(id: number): Observable<void> {
    return this.setStatus(id, 'ended');
  }

  setCanceledStatus(id: number): Observable<void> {
    return this.setStatus(id, 'canceled');
  }
}
