/*
 * Posts the label texts of one task, or those of several tasks in one request, and writes the
 * returned solution into the same record object that was passed in. Both ways build their request
 * body with toRequest and report the change only after the solution is in the record, so an error
 * on the way leaves correctLabelTexts as it was and reports nothing.
 */
import { Injectable, inject } from '@angular/core';
import { type Observable, map, tap } from 'rxjs';
import { CoreHttpService } from '../../platform/http/core-http.service';
import { UnsentAnswers } from '../unsent-answers';
import type { LabelingGuessData } from './guess-data';
import { postOpenGuesses } from './post-open-guesses';
import { TaskRecordChanges } from './task-record-changes';

/** Accepted texts by label id. */
type Solution = Record<string, string[]>;

/** Sends answers to labelling tasks and puts the solution into their records. */
@Injectable({ providedIn: 'root' })
export class LabelingTaskGuessService {
  private readonly coreHttpService = inject(CoreHttpService);
  private readonly unsentAnswers = inject(UnsentAnswers);
  private readonly taskRecordChanges = inject(TaskRecordChanges);

  postGuess(panelLogId: number, data: LabelingGuessData): Observable<void> {
    return this.coreHttpService.postData<Solution>('labeling-task/guesses', toRequest(data, panelLogId)).pipe(
      map((solution) => {
        data.correctLabelTexts = new Map(Object.entries(solution));
      }),
      tap(this.taskRecordChanges.report),
    );
  }

  postGuesses(panelLogId: number, records: readonly (LabelingGuessData | undefined)[]): Observable<void> {
    return postOpenGuesses<LabelingGuessData, Solution>(this.unsentAnswers, records, {
      panelLogId,
      path: 'labeling-task/guesses/multiple',
      // A solution without entries still becomes a Map, which is truthy, so such a record isn't
      // sent again.
      isSolved: (data) => !!data.correctLabelTexts,
      toRequest: (data) => toRequest(data, panelLogId),
      solve: (data, solution) => (data.correctLabelTexts = new Map(Object.entries(solution))),
    }).pipe(tap(this.taskRecordChanges.report));
  }
}

function toRequest({ contentId, guessedLabelTexts, labelIds }: LabelingGuessData, panelLogId: number): unknown {
  // Map keys are text here, so the id is looked up by its text form and goes out in its own type.
  // Without a match the key is converted: '12' becomes 12.
  const idOf = (key: string) => labelIds?.find((id) => String(id) === key) ?? Number(key);
  const answers = [...guessedLabelTexts].map(([key, text]) => ({ labelId: idOf(key), text }));
  return { contentId, answers, panelLogId };
}
