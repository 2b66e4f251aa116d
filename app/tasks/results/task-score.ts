/*
 * Turns the record of one answered task into points and a verdict. The kinds of task are tried in
 * turn, and the first record that shows signs of having been judged decides. Solutions come from
 * the record, points and sizes from the content, except for H5P, whose record brings its own
 * scores. Where no record decides, the score is undefined, which is how tasks still to be judged
 * are told apart.
 */
import type {
  CategoryAssignmentGuessData,
  H5pGuessData,
  LabelingGuessData,
  MultipleChoiceGuessData,
  OrderingGuessData,
  SpotTheErrorsGuessData,
} from '../../core/resources/tasks/guess-data';
import type { CompositionContent } from '../../model/contents/composition-content';
import { isTaskContent } from '../../model/tasks/is-task-content';
import {
  countCorrectAssignments,
  countCorrectLabels,
  countMovableEntries,
  countOrderedEntries,
  countSpottedErrors,
  isMultipleChoiceCorrect,
  multipleChoicePoints,
} from './scoring/counting';
import { isH5pCorrect } from './scoring/h5p-task-result.service';

/** What a participant answered to the task of one content: at most one record. */
export interface TaskRecords {
  multipleChoiceData?: MultipleChoiceGuessData;
  orderingTaskData?: OrderingGuessData;
  categoryAssignmentTaskData?: CategoryAssignmentGuessData;
  spotTheErrorsTaskData?: SpotTheErrorsGuessData;
  labelingTaskData?: LabelingGuessData;
  h5pData?: H5pGuessData;
}

export type TaskResultClass = 'correct' | 'half-correct' | 'wrong';

export interface TaskScore {
  points: number;
  /**
   * 'wrong' may come with points above 0: only multiple choice makes use of 'half-correct'.
   */
  result: TaskResultClass;
}

/** Nothing for a task that hasn't been judged: it must not pass for a wrong answer. */
export function scoreTask(content: CompositionContent, records: TaskRecords): TaskScore | undefined {
  const { multipleChoiceData, orderingTaskData, categoryAssignmentTaskData, spotTheErrorsTaskData, labelingTaskData, h5pData } = records;

  // The solution is the sign that the task has been judged. An empty list is truthy and so counts
  // as judged as well.
  if (multipleChoiceData?.correctAnswers) {
    const { selectedAnswers, correctAnswers } = multipleChoiceData;
    const points = multipleChoicePoints(content.multipleChoiceContent ?? { points: 0 }, selectedAnswers, correctAnswers);
    if (isMultipleChoiceCorrect(selectedAnswers, correctAnswers)) return { points, result: 'correct' };
    // Reached only if the selection isn't right as a whole, so any points left mean that part of
    // it was.
    return { points, result: points > 0 ? 'half-correct' : 'wrong' };
  }
  if (orderingTaskData?.correctOrder) {
    const { guessedOrder, correctOrder } = orderingTaskData;
    const entries = content.orderingTaskContent?.entriesToOrder ?? [];
    const count = countOrderedEntries(guessedOrder, correctOrder, entries);
    // Measured against the movable entries, not all of them: with 4 movable out of 5, a count of 4
    // is 'correct'.
    return allOrNothing(count, countMovableEntries(entries), content.orderingTaskContent);
  }
  if (categoryAssignmentTaskData?.correctAssignments) {
    const { guessedAssignments, correctAssignments } = categoryAssignmentTaskData;
    const count = countCorrectAssignments(guessedAssignments, correctAssignments);
    return allOrNothing(count, content.categoryAssignmentTaskContent?.items.length, content.categoryAssignmentTaskContent);
  }
  if (spotTheErrorsTaskData?.finished) {
    const task = content.spotTheErrorsTaskContent;
    const count = countSpottedErrors(spotTheErrorsTaskData.guessedPositions, spotTheErrorsTaskData.errorBoxes);
    // A given errorCount goes before the length of the list, even if it is 0. With neither known
    // the result can't be 'correct'.
    return allOrNothing(count, task?.errorCount ?? task?.errors.length, task);
  }
  if (labelingTaskData?.correctLabelTexts) {
    const count = countCorrectLabels(labelingTaskData.guessedLabelTexts, labelingTaskData.correctLabelTexts);
    return allOrNothing(count, content.labelingTaskContent?.labels.length, content.labelingTaskContent);
  }
  if (h5pData) {
    const isFinished = h5pData.maxScore >= 0;
    // Part of the score keeps its points but is still 'wrong': 3 of 5 gives 3 points. A negative
    // maxScore gives 0 points and 'wrong', not undefined.
    return { points: isFinished ? h5pData.score : 0, result: isH5pCorrect(h5pData.score, h5pData.maxScore) ? 'correct' : 'wrong' };
  }
  return undefined;
}

/** Whether the service still has to judge a task. Answers in own words are graded by people. */
export function isUnjudged(content: CompositionContent, records: TaskRecords): boolean {
  // Contents without a task are left out too, as scoreTask finds nothing for them and they would
  // seem to wait forever.
  return isTaskContent(content) && !content.openEndedQuestion && !scoreTask(content, records);
}

/** Each right part brings its points, but only the whole is right. */
function allOrNothing(count: number, all: number | undefined, task: { points: number } | undefined): TaskScore {
  // 2 of 3 right parts at 4 points make 8 points and 'wrong'. An undefined total never equals the
  // count, and a missing task brings 0 points.
  return { points: count * (task?.points ?? 0), result: count === all ? 'correct' : 'wrong' };
}

/** Touches on the picture that hit nothing, as far as they have been judged. */
export function countWrongPins({ spotTheErrorsTaskData }: TaskRecords): number {
  const { guessedPositions = [], isCorrectGuessMap } = spotTheErrorsTaskData ?? {};
  // Asks for exactly false, since a touch that isn't in the map gives undefined and must not count
  // as wrong. Keys are objects, so positions and map have to come from the same record.
  return guessedPositions.filter((position) => isCorrectGuessMap?.get(position) === false).length;
}
