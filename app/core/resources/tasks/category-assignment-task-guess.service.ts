/*
 * Posts the assignments of one record or of several and writes the returned solution into the same
 * record objects. Both ways share the request format and the conversion of the solution, and
 * report a change only after the solution is in place. If sending fails, the record keeps no
 * solution and so still counts as open.
 */
import { Injectable, inject } from '@angular/core';
import { type Observable, map, tap } from 'rxjs';
import { CoreHttpService } from '../../platform/http/core-http.service';
import { UnsentAnswers } from '../unsent-answers';
import type { CategoryAssignment, CategoryAssignmentGuessData } from './guess-data';
import { postOpenGuesses } from './post-open-guesses';
import { TaskRecordChanges } from './task-record-changes';

/** Item ids by category index. */
type Solution = Record<string, number[]>;

/** Sends answers to category assignment tasks and puts the solution into their records. */
@Injectable({ providedIn: 'root' })
export class CategoryAssignmentTaskGuessService {
  private readonly coreHttpService = inject(CoreHttpService);
  private readonly unsentAnswers = inject(UnsentAnswers);
  private readonly taskRecordChanges = inject(TaskRecordChanges);

  postGuess(data: CategoryAssignmentGuessData, panelLogId: number): Observable<void> {
    return this.coreHttpService.postData<Solution>('category-assignment-task/guesses', toRequest(data, panelLogId)).pipe(
      map((solution) => {
        // Has to happen before the report below, so that whoever reacts to it finds the solution
        // in the record.
        data.correctAssignments = readSolution(solution);
      }),
      tap(this.taskRecordChanges.report),
    );
  }

  postGuesses(records: readonly (CategoryAssignmentGuessData | undefined)[], panelLogId: number): Observable<void> {
    return postOpenGuesses<CategoryAssignmentGuessData, Solution>(this.unsentAnswers, records, {
      panelLogId,
      path: 'category-assignment-task/guesses/multiple',
      // An empty list counts as solved too, since only a missing one is falsy. A solution without
      // items therefore doesn't make the task open again.
      isSolved: (data) => !!data.correctAssignments,
      toRequest: (data) => toRequest(data, panelLogId),
      solve: (data, solution) => (data.correctAssignments = readSolution(solution)),
    }).pipe(tap(this.taskRecordChanges.report));
  }
}

function toRequest({ contentId, guessedAssignments }: CategoryAssignmentGuessData, panelLogId: number): unknown {
  return { contentId, assignments: guessedAssignments, panelLogId };
}

/**
 * JSON keys are text, hence `Number`. Whole-number keys are listed in ascending order whatever
 * order they came in: `{ 1: [12], 0: [11, 13] }` gives items 11 and 13 for category 0, then 12 for
 * category 1. A category without items leaves no entry.
 */
function readSolution(solution: Solution): CategoryAssignment[] {
  return Object.entries(solution).flatMap(([categoryIndex, taskItemIds]) =>
    taskItemIds.map((taskItemId) => ({ categoryIndex: Number(categoryIndex), taskItemId })),
  );
}
