import { Injectable, inject } from '@angular/core';
import { type Observable, map, of } from 'rxjs';
import { CoreHttpService } from '../platform/http/core-http.service';

/** Counts the touches of those for whom the boards are made; staff don't count. */
@Injectable({ providedIn: 'root' })
export class StatisticsService {
  private readonly coreHttpService = inject(CoreHttpService);

  /** Gives whether the click was counted. */
  onPanelClick(panelId: number, isViewer: boolean): Observable<boolean> {
    return isViewer ? this.coreHttpService.postData(`statistics/clicks/${panelId}`, {}).pipe(map(() => true)) : of(false);
  }
}
