/*
 * Posts the guessed order of one ordering task, or of several in one request, and stores the
 * returned numbers as correctOrder in the records passed in. Reporting comes after storing, so
 * whoever reacts to the report finds the solution in place.
 */
import { Injectable, inject } from '@angular/core';
import { type Observable, map, tap } from 'rxjs';
import { CoreHttpService } from '../../platform/http/core-http.service';
import { UnsentAnswers } from '../unsent-answers';
import type { OrderingGuessData } from './guess-data';
import { postOpenGuesses } from './post-open-guesses';
import { TaskRecordChanges } from './task-record-changes';

/** Sends answers to ordering tasks and puts the solution into their records. */
@Injectable({ providedIn: 'root' })
export class OrderingTaskGuessService {
  private readonly coreHttpService = inject(CoreHttpService);
  private readonly unsentAnswers = inject(UnsentAnswers);
  private readonly taskRecordChanges = inject(TaskRecordChanges);

  postGuess(data: OrderingGuessData, panelLogId: number): Observable<void> {
    return this.coreHttpService.postData<number[]>('ordering-task/guesses', toRequest(data, panelLogId)).pipe(
      map((correctOrder) => {
        data.correctOrder = correctOrder;
      }),
      tap(this.taskRecordChanges.report),
    );
  }

  postGuesses(records: readonly (OrderingGuessData | undefined)[], panelLogId: number): Observable<void> {
    // Gaps and solved records are left out before sending, and the answers are assigned by
    // position among the rest, so the service has to answer in the order of the guesses.
    return postOpenGuesses<OrderingGuessData, number[]>(this.unsentAnswers, records, {
      panelLogId,
      path: 'ordering-task/guesses/multiple',
      // Once correctOrder is set, by either method, the record isn't sent again.
      isSolved: (data) => !!data.correctOrder,
      toRequest: (data) => toRequest(data, panelLogId),
      solve: (data, correctOrder) => (data.correctOrder = correctOrder),
    }).pipe(tap(this.taskRecordChanges.report));
  }
}

function toRequest({ contentId, guessedOrder }: OrderingGuessData, panelLogId: number): unknown {
  return { contentId, order: guessedOrder, panelLogId };
}
