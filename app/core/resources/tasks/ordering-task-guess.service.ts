import { Injectable, inject } from '@angular/core';
import { type Observable, map } from 'rxjs';
import { CoreHttpService } from '../../platform/http/core-http.service';
import type { OrderingGuessData } from './guess-data';
import { postOpenGuesses } from './post-open-guesses';

/** Sends answers to ordering tasks and puts the solution into their records. */
@Injectable({ providedIn: 'root' })
export class OrderingTaskGuessService {
  private readonly coreHttpService = inject(CoreHttpService);

  postGuess(data: OrderingGuessData, panelLogId: number): Observable<void> {
    return this.coreHttpService.postData<number[]>('ordering-task/guesses', toRequest(data, panelLogId)).pipe(
      map((correctOrder) => {
        data.correctOrder = correctOrder;
      }),
    );
  }

  postGuesses(records: readonly (OrderingGuessData | undefined)[], panelLogId: number): Observable<void> {
    return postOpenGuesses<OrderingGuessData, number[]>(this.coreHttpService, records, {
      path: 'ordering-task/guesses/multiple',
      isSolved: (data) => !!data.correctOrder,
      toRequest: (data) => toRequest(data, panelLogId),
      solve: (data, correctOrder) => (data.correctOrder = correctOrder),
    });
  }
}

function toRequest({ contentId, guessedOrder }: OrderingGuessData, panelLogId: number): unknown {
  return { contentId, order: guessedOrder, panelLogId };
}
