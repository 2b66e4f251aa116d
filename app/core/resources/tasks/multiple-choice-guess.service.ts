/*
 * Posts the selected answers of one multiple-choice task, or of several in one request, and stores
 * the returned numbers as correctAnswers in the records passed in. That field also marks a record
 * as solved: postGuesses skips records that have it, including those that postGuess filled before.
 */
import { Injectable, inject } from '@angular/core';
import { type Observable, map, tap } from 'rxjs';
import { CoreHttpService } from '../../platform/http/core-http.service';
import { UnsentAnswers } from '../unsent-answers';
import type { MultipleChoiceGuessData } from './guess-data';
import { postOpenGuesses } from './post-open-guesses';
import { TaskRecordChanges } from './task-record-changes';

/** Sends answers to multiple-choice tasks and puts the solution into their records. */
@Injectable({ providedIn: 'root' })
export class MultipleChoiceGuessService {
  private readonly coreHttpService = inject(CoreHttpService);
  private readonly unsentAnswers = inject(UnsentAnswers);
  private readonly taskRecordChanges = inject(TaskRecordChanges);

  postGuess(data: MultipleChoiceGuessData, panelLogId: number): Observable<void> {
    return this.coreHttpService.postData<number[]>('multiple-choice/guesses', toRequest(data, panelLogId)).pipe(
      map((correctAnswers) => {
        data.correctAnswers = correctAnswers;
      }),
      tap(this.taskRecordChanges.report),
    );
  }

  postGuesses(records: readonly (MultipleChoiceGuessData | undefined)[], panelLogId: number): Observable<void> {
    // Answers are matched to records by position among those sent: of [solved, undefined, open]
    // only the third goes out, and it takes the first answer.
    return postOpenGuesses<MultipleChoiceGuessData, number[]>(this.unsentAnswers, records, {
      panelLogId,
      path: 'multiple-choice/guesses/multiple',
      // An empty array is truthy, so a task without correct answers counts as solved, too.
      isSolved: (data) => !!data.correctAnswers,
      toRequest: (data) => toRequest(data, panelLogId),
      solve: (data, correctAnswers) => (data.correctAnswers = correctAnswers),
    }).pipe(tap(this.taskRecordChanges.report));
  }
}

function toRequest({ contentId, selectedAnswers }: MultipleChoiceGuessData, panelLogId: number): unknown {
  return { contentId, answers: selectedAnswers, panelLogId };
}
