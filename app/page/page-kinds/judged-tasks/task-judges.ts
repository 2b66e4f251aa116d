/*
 * Gives five kinds of tasks one common shape, so that a caller can loop over them without knowing
 * which kind it handles. Each judge picks its own record out of the page's records, tells from it
 * whether an answer was begun, is missing or is solved, and passes it on to the guess service and
 * the audio service of its kind. The judges keep no state: what they say is worked out from the
 * record and the content they are given.
 */
import { Injectable, inject } from '@angular/core';
import type { Observable } from 'rxjs';
import { AudioService } from '../../../core/media/sound/audio.service';
import {
  type Judgement,
  judgeCategoryAssignment,
  judgeLabeling,
  judgeMultipleChoice,
  judgeOrdering,
  judgeSpotTheErrors,
} from '../../../core/media/sound/judge-guess';
import { CategoryAssignmentTaskGuessService } from '../../../core/resources/tasks/category-assignment-task-guess.service';
import type {
  CategoryAssignmentGuessData,
  LabelingGuessData,
  MultipleChoiceGuessData,
  OrderingGuessData,
  SpotTheErrorsGuessData,
} from '../../../core/resources/tasks/guess-data';
import { LabelingTaskGuessService } from '../../../core/resources/tasks/labeling-task-guess.service';
import { MultipleChoiceGuessService } from '../../../core/resources/tasks/multiple-choice-guess.service';
import { OrderingTaskGuessService } from '../../../core/resources/tasks/ordering-task-guess.service';
import { SpotTheErrorsTaskGuessService } from '../../../core/resources/tasks/spot-the-errors-task-guess.service';
import type { CompositionContent } from '../../../model/contents/composition-content';
import { hasContent } from '../../../tasks/shared/item-content';
import type { PageRecords } from '../../player/page-records';

/** How the answers to one kind of task reach the service, and what follows from its judgement. */
export interface TaskJudge<Data extends object = object> {
  /**
   * Undefined means that there is no record for this kind of task. The other methods, except
   * sendAll, need a real record, so this one has to be asked first.
   */
  recordOf(records: PageRecords): Data | undefined;
  /** Somebody has begun to answer. */
  hasAnswer(record: Data, content: CompositionContent): boolean;
  /** The right answer is known. */
  isSolved(record: Data): boolean;
  /** Something that participants have to answer before they go on is still open. */
  isOpen?(record: Data, content: CompositionContent): boolean;
  /**
   * Takes a single record; the log id says to which protocol the answer belongs.
   */
  send(record: Data, panelLogId: number): Observable<unknown>;
  /**
   * Takes the records of several pages at once. Gaps are allowed, so the results of recordOf can
   * be handed over without filtering.
   */
  sendAll(records: readonly (Data | undefined)[], panelLogId: number): Observable<unknown>;
  /** Nothing as long as it isn't judged. */
  judgement(record: Data): Judgement | undefined;
  /**
   * The sound depends on the record, so the judgement has to be in it before this is called.
   */
  playResult(record: Data): Promise<unknown>;
}

/** All kinds of tasks that are judged, in the order in which their answers are sent. */
@Injectable({ providedIn: 'root' })
export class TaskJudges {
  /**
   * The judges below reach these services through arrow functions, at the time of the call.
   */
  private readonly audioService = inject(AudioService);
  private readonly multipleChoiceGuessService = inject(MultipleChoiceGuessService);
  private readonly orderingTaskGuessService = inject(OrderingTaskGuessService);
  private readonly categoryAssignmentTaskGuessService = inject(CategoryAssignmentTaskGuessService);
  private readonly spotTheErrorsTaskGuessService = inject(SpotTheErrorsTaskGuessService);
  private readonly labelingTaskGuessService = inject(LabelingTaskGuessService);

  /**
   * Selected and correct answers are both lists of places among the task's answers.
   */
  private readonly multipleChoice: TaskJudge<MultipleChoiceGuessData> = {
    recordOf: ({ multipleChoiceData }) => multipleChoiceData,
    hasAnswer: ({ selectedAnswers }) => selectedAnswers.length > 0,
    // Only the presence of the list counts: an empty one is truthy and still means that the
    // solution is known.
    isSolved: ({ correctAnswers }) => !!correctAnswers,
    // A question whose answers are all without content can't be answered sensibly, so it doesn't
    // hold anybody back.
    isOpen: ({ selectedAnswers }, { multipleChoiceContent }) =>
      selectedAnswers.length === 0 && !!multipleChoiceContent?.answers.some(hasContent),
    send: (record, panelLogId) => this.multipleChoiceGuessService.postGuess(record, panelLogId),
    sendAll: (records, panelLogId) => this.multipleChoiceGuessService.postGuesses(records, panelLogId),
    judgement: judgeMultipleChoice,
    playResult: (record) => this.audioService.playAudioForMultipleChoiceGuess(record),
  };

  /**
   * The guessed order is a list of entry ids, in which an empty string marks a place that is still
   * free.
   */
  private readonly ordering: TaskJudge<OrderingGuessData> = {
    recordOf: ({ orderingTaskData }) => orderingTaskData,
    // Some entries have their place from the start.
    hasAnswer: ({ guessedOrder }, { orderingTaskContent }) =>
      !!orderingTaskContent?.entriesToOrder.some(({ id, isFixedAtStart }) => !isFixedAtStart && guessedOrder.includes(id)),
    // Stays false as long as the record has no correct order, however complete the guess is.
    isSolved: ({ correctOrder }) => !!correctOrder,
    // One free place is enough to be open: ['a', '', 'c'] is open, ['a', 'b', 'c'] isn't. That
    // differs from hasAnswer, which is content with one movable entry in place, so a half-filled
    // order is both begun and open.
    isOpen: ({ guessedOrder }) => guessedOrder.includes(''),
    send: (record, panelLogId) => this.orderingTaskGuessService.postGuess(record, panelLogId),
    sendAll: (records, panelLogId) => this.orderingTaskGuessService.postGuesses(records, panelLogId),
    judgement: judgeOrdering,
    playResult: (record) => this.audioService.playAudioForOrderingGuess(record),
  };

  /**
   * Each guess pairs an item with a category.
   */
  private readonly categoryAssignment: TaskJudge<CategoryAssignmentGuessData> = {
    recordOf: ({ categoryAssignmentTaskData }) => categoryAssignmentTaskData,
    hasAnswer: ({ guessedAssignments }) => guessedAssignments.length > 0,
    isSolved: ({ correctAssignments }) => !!correctAssignments,
    // Open only while nothing at all is assigned; a single assignment is enough to go on. Without
    // items or without categories no assignment is possible, so the task never blocks the page.
    isOpen: ({ guessedAssignments }, { categoryAssignmentTaskContent: task }) =>
      guessedAssignments.length === 0 && !!task && task.items.length > 0 && task.categories.length > 0,
    send: (record, panelLogId) => this.categoryAssignmentTaskGuessService.postGuess(record, panelLogId),
    sendAll: (records, panelLogId) => this.categoryAssignmentTaskGuessService.postGuesses(records, panelLogId),
    judgement: judgeCategoryAssignment,
    playResult: (record) => this.audioService.playAudioForCategoryAssignmentTaskGuess(record),
  };

  /** With results at once each touch has been judged already: what is left is to show the errors that weren't found. */
  private readonly spotTheErrors: TaskJudge<SpotTheErrorsGuessData> = {
    // There is no isOpen for this kind, so callers must treat it as optional. A picture in which
    // no error was touched doesn't keep anybody on the page.
    recordOf: ({ spotTheErrorsTaskData }) => spotTheErrorsTaskData,
    hasAnswer: ({ guessedPositions }) => guessedPositions.length > 0,
    // Unlike the other kinds, this one has a flag of its own in the record instead of a list of
    // correct answers.
    isSolved: ({ finished }) => finished,
    // This service takes the log id before the record, the other way round than the three above;
    // the labeling service does the same.
    send: (record, panelLogId) => this.spotTheErrorsTaskGuessService.finishGuess(panelLogId, record),
    sendAll: (records, panelLogId) => this.spotTheErrorsTaskGuessService.postGuesses(panelLogId, records),
    judgement: judgeSpotTheErrors,
    playResult: (record) => this.audioService.playAudioForSpotTheErrorsGuess(record),
  };

  /**
   * Texts are kept in a map, so its size tells whether a label was filled in. Like spotting
   * errors, labeling has no isOpen and lets people go on with labels left empty.
   */
  private readonly labeling: TaskJudge<LabelingGuessData> = {
    recordOf: ({ labelingTaskData }) => labelingTaskData,
    hasAnswer: ({ guessedLabelTexts }) => guessedLabelTexts.size > 0,
    isSolved: ({ correctLabelTexts }) => !!correctLabelTexts,
    send: (record, panelLogId) => this.labelingTaskGuessService.postGuess(panelLogId, record),
    sendAll: (records, panelLogId) => this.labelingTaskGuessService.postGuesses(panelLogId, records),
    judgement: judgeLabeling,
    playResult: (record) => this.audioService.playAudioForLabelingTask(record),
  };

  /**
   * The list forgets which data belongs to which judge, so a record may only be given to the judge
   * whose recordOf returned it. TypeScript accepts the mix because TaskJudge declares methods;
   * with function-typed properties strict checking would refuse it. The field stands last because
   * the judges have to be initialized before it.
   */
  readonly all: readonly TaskJudge[] = [this.multipleChoice, this.ordering, this.categoryAssignment, this.spotTheErrors, this.labeling];
}
