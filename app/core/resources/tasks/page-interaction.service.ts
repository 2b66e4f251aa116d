/*
 * Posts all interactions of a protocol in one request through UnsentAnswers and drops the
 * response.
 */
import { Injectable, inject } from '@angular/core';
import { type Observable, map } from 'rxjs';
import { UnsentAnswers } from '../unsent-answers';
import type { PageInteractionRequest } from './guess-data';

/** Sends what a participant ticked and filled in on picture pages. */
@Injectable({ providedIn: 'root' })
export class PageInteractionService {
  private readonly unsentAnswers = inject(UnsentAnswers);

  postPageInteractions(interactions: readonly PageInteractionRequest[], panelLogId: number): Observable<void> {
    // The protocol id is passed twice: to UnsentAnswers as an argument and to the service within
    // the body.
    return this.unsentAnswers.post('page-interactions/multiple', panelLogId, { panelLogId, interactions }).pipe(map(() => undefined));
  }
}
