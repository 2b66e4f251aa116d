import { Injectable, inject } from '@angular/core';
import { type Observable, map } from 'rxjs';
import { CoreHttpService } from '../../platform/http/core-http.service';
import type { PageInteractionRequest } from './guess-data';

/** Sends what a participant ticked and filled in on picture pages. */
@Injectable({ providedIn: 'root' })
export class PageInteractionService {
  private readonly coreHttpService = inject(CoreHttpService);

  postPageInteractions(interactions: readonly PageInteractionRequest[], panelLogId: number): Observable<void> {
    return this.coreHttpService.postData('page-interactions/multiple', { panelLogId, interactions }).pipe(map(() => undefined));
  }
}
