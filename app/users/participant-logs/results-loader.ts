/*
 * Turns the guesses and answers of one task log into a list of tasks with their records, ready for
 * display. load prepares one observable for each guess of six kinds, plus one for each distinct
 * content reference among the open-ended answers, and runs them one after the other. eachTask
 * gives the six kinds their common shape: fetch the content for a single guess, then convert that
 * guess with it. What fails is logged and turned into undefined, so that the final step can count
 * it, and the caller gets a single value once the last task is through.
 */
import { Injectable, inject } from '@angular/core';
import { type Observable, catchError, concat, map, of, toArray } from 'rxjs';
import { OpenEndedQuestionAnswerService } from '../../core/resources/tasks/open-ended-question-answer.service';
import type { CompositionContent } from '../../model/contents/composition-content';
import type { TaskResult } from '../../model/tasks/task-result';
import { CategoryAssignmentTaskResultService } from '../../tasks/results/scoring/category-assignment-task-result.service';
import { H5pTaskResultService } from '../../tasks/results/scoring/h5p-task-result.service';
import { LabelingTaskResultService } from '../../tasks/results/scoring/labeling-task-result.service';
import { MultipleChoiceResultService } from '../../tasks/results/scoring/multiple-choice-result.service';
import { OrderingTaskResultService } from '../../tasks/results/scoring/ordering-task-result.service';
import { SpotTheErrorsTaskResultService } from '../../tasks/results/scoring/spot-the-errors-task-result.service';
import type { TaskResultService } from '../../tasks/results/scoring/task-result.service';
import type { TaskRecords } from '../../tasks/results/task-score';

export interface AnsweredTask {
  content: CompositionContent;
  /**
   * Holds one filled field for a guess, such as orderingTaskData. For open-ended answers it is an
   * empty object, because load converts nothing for them.
   */
  records: TaskRecords;
}

export interface LoadedResults {
  tasks: AnsweredTask[];
  /** Tasks that couldn't be loaded, or that are gone. */
  missing: number;
}

/** Finds the tasks to which a protocol holds answers. One that can't be had doesn't take the others with it. */
@Injectable({ providedIn: 'root' })
export class ResultsLoader {
  private readonly multipleChoiceResultService = inject(MultipleChoiceResultService);
  private readonly orderingTaskResultService = inject(OrderingTaskResultService);
  private readonly categoryAssignmentTaskResultService = inject(CategoryAssignmentTaskResultService);
  private readonly spotTheErrorsTaskResultService = inject(SpotTheErrorsTaskResultService);
  private readonly labelingTaskResultService = inject(LabelingTaskResultService);
  private readonly h5pTaskResultService = inject(H5pTaskResultService);
  private readonly openEndedQuestionAnswerService = inject(OpenEndedQuestionAnswerService);

  /**
   * The tasks come in the order of the kinds below, multiple choice first and open-ended questions
   * last, and not in the order in which people answered. A log without guesses and answers gives
   * no tasks and a missing count of 0.
   */
  load(log: TaskResult): Observable<LoadedResults> {
    const { openEndedQuestionTextAnswers: answers } = log;
    // The display methods take lists, so each gets a list of one guess and the [0] picks its
    // single counterpart. Open-ended answers are grouped instead: references 7, 7 and 9 make two
    // tasks, and the first is requested with both answers to 7.
    const tasks = [
      ...eachTask(this.multipleChoiceResultService, log.multipleChoiceGuesses, (guess, contents) => ({
        multipleChoiceData: this.multipleChoiceResultService.multipleChoiceGuessesToDisplayDTO([guess], contents)[0],
      })),
      ...eachTask(this.orderingTaskResultService, log.orderingTaskGuesses, (guess, contents) => ({
        orderingTaskData: this.orderingTaskResultService.orderingTaskGuessesToDisplayDTO([guess], contents)[0],
      })),
      ...eachTask(this.categoryAssignmentTaskResultService, log.categoryAssignmentTaskGuesses, (guess, contents) => ({
        categoryAssignmentTaskData: this.categoryAssignmentTaskResultService.categoryAssignmentTaskGuessesToDisplayDTO(
          [guess],
          contents,
        )[0],
      })),
      ...eachTask(this.spotTheErrorsTaskResultService, log.spotTheErrorsTaskGuesses, (guess, contents) => ({
        spotTheErrorsTaskData: this.spotTheErrorsTaskResultService.spotTheErrorsTaskGuessesToDisplayDTO([guess], contents)[0],
      })),
      ...eachTask(this.labelingTaskResultService, log.labelingTaskGuesses, (guess, contents) => ({
        labelingTaskData: this.labelingTaskResultService.labelingTaskGuessesToDisplayDTO([guess], contents)[0],
      })),
      ...eachTask(this.h5pTaskResultService, log.h5pTaskGuesses, (guess, contents) => ({
        h5pData: this.h5pTaskResultService.h5pTaskGuessesToDisplayDTO([guess], contents)[0],
      })),
      ...[...new Set(answers.map(({ contentReferenceId }) => contentReferenceId))].map((id) =>
        this.openEndedQuestionAnswerService
          .getContentsForAnswers(answers.filter(({ contentReferenceId }) => contentReferenceId === id))
          .pipe(map(([content]) => ({ content, records: {} }))),
      ),
    ];
    // catchError belongs to each single task. Placed behind concat, it would see the first error
    // only after the sequence had ended, and the tasks still waiting would be lost. concat
    // subscribes to a task when the one before it has completed, so the requests don't run side by
    // side.
    return concat(...tasks.map((task) => task.pipe(catchError((error: unknown) => this.leaveOut(error))))).pipe(
      toArray(),
      map((loaded) => {
        // Five values of which two are undefined give three tasks and a missing count of 2.
        const found = loaded.filter((task) => task !== undefined);
        return { tasks: found, missing: loaded.length - found.length };
      }),
    );
  }

  /**
   * Emits undefined instead of completing silently: toArray collects values, so a task that
   * emitted nothing would not be counted as missing.
   */
  private leaveOut(error: unknown): Observable<undefined> {
    console.error('A task is missing in the results', error);
    return of(undefined);
  }
}

function eachTask<Guess extends { contentReferenceId: number }>(
  service: TaskResultService,
  guesses: readonly Guess[],
  toRecords: (guess: Guess, contents: CompositionContent[]) => TaskRecords,
): Observable<AnsweredTask>[] {
  // Guesses aren't grouped: two guesses at the same content give two entries and two requests.
  // toRecords runs inside map, so an error thrown while converting becomes an error of this one
  // observable, and load treats it like a failed request.
  return guesses.map((guess) =>
    service.getContentsForGuesses([guess]).pipe(map((contents) => ({ content: contents[0], records: toRecords(guess, contents) }))),
  );
}
