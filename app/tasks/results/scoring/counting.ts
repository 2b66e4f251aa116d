/*
 * Holds the counting rules for each kind of task as plain functions without state. Some compare a
 * guess with its solution and return a number of hits or misses, which callers multiply by the
 * points for one hit. `attainablePoints` works from the content alone and gives the most that
 * `points` allows, so its rules must fit those for the hits, for example in leaving out fixed
 * entries.
 */
import type { CategoryAssignment, Point } from '../../../core/resources/tasks/guess-data';
import { contains } from '../../../core/resources/tasks/spot-the-errors-task-guess.service';
import type { BoxedAudioContent } from '../../../model/contents/boxed-audio-content';
import type { CompositionContent } from '../../../model/contents/composition-content';
import type { H5pTaskContent } from '../../../model/tasks/h5p-task-content';
import type { MultipleChoiceContent } from '../../../model/tasks/multiple-choice-content';
import type { OrderingEntry } from '../../../model/tasks/ordering-task-content';
import { isSameWord } from '../../../model/texts/comparing';

/** Who chooses everything gains nothing: each wrong choice takes a right one back. */
export function countCorrectMultipleChoiceAnswers(selected: readonly number[], correct: readonly number[]): number {
  const hits = selected.filter((answer) => correct.includes(answer)).length;
  // The same as hits minus misses: three chosen with two right give 4 - 3 = 1.
  return Math.max(0, 2 * hits - selected.length);
}

export function isMultipleChoiceCorrect(selected: readonly number[], correct: readonly number[]): boolean {
  // The order of choosing doesn't matter. Equal length shows that none is missing, provided that
  // no answer is named twice.
  return selected.length === correct.length && selected.every((answer) => correct.includes(answer));
}

export function multipleChoicePoints(
  { points, partialPoints }: Pick<MultipleChoiceContent, 'points' | 'partialPoints'>,
  selected: readonly number[],
  correct: readonly number[],
): number {
  // Partial points of 0 count as none, which leads to all or nothing.
  if (partialPoints) return partialPoints * countCorrectMultipleChoiceAnswers(selected, correct);
  return isMultipleChoiceCorrect(selected, correct) ? points : 0;
}

export function inCorrectOrder(entries: readonly OrderingEntry[]): OrderingEntry[] {
  // Sorts a copy, because `sort` would rearrange the caller's list. Entries without a number count
  // as 0 and come first among positive ones.
  return [...entries].sort((first, second) => (first.orderNumber ?? 0) - (second.orderNumber ?? 0));
}

/** Entries that participants put in their place themselves. */
export function countOrderedEntries(
  guessedOrder: readonly (number | '')[],
  correctOrder: readonly number[],
  entries: readonly OrderingEntry[],
): number {
  const fixed = entries.flatMap(({ id, isFixedAtStart }) => (isFixedAtStart ? id : []));
  // Compares place by place, so one entry inserted too early also shifts those behind it. An empty
  // place ('') or a guess that is too short matches no id.
  return correctOrder.filter((id, place) => guessedOrder[place] === id && !fixed.includes(id)).length;
}

export function countMovableEntries(entries: readonly OrderingEntry[]): number {
  return entries.filter(({ isFixedAtStart }) => !isFixedAtStart).length;
}

/** An item that was assigned twice counts once. */
export function countCorrectAssignments(guessed: readonly CategoryAssignment[], correct: readonly CategoryAssignment[]): number {
  // Goes through the solution and not the guesses, which is why no item can count twice. If an
  // item was assigned several times, the first assignment decides.
  return correct.filter(
    ({ taskItemId, categoryIndex }) => guessed.find((assignment) => assignment.taskItemId === taskItemId)?.categoryIndex === categoryIndex,
  ).length;
}

export function countSpottedErrors(positions: readonly Point[], errors: readonly BoxedAudioContent[]): number {
  // Counts errors, not touches: two touches in one box are one hit.
  return errors.filter(({ location }) => positions.some((position) => contains(location, position))).length;
}

export function countMisses(positions: readonly Point[], errors: readonly BoxedAudioContent[]): number {
  // Here each touch counts, so two beside the errors are two misses.
  return positions.filter((position) => !errors.some(({ location }) => contains(location, position))).length;
}

/** Upper and lower case are the same; both maps are by label id. */
export function countCorrectLabels(guessed: ReadonlyMap<string, string>, correct: ReadonlyMap<string, readonly string[]>): number {
  // One of the accepted spellings is enough. A label id that the solution doesn't know is no hit.
  return [...guessed].filter(([labelId, text]) => correct.get(labelId)?.some((correctText) => isSameWord(correctText, text))).length;
}

/** Open-ended questions count only once somebody has graded them. */
export function attainablePoints(content: CompositionContent): number {
  const { multipleChoiceContent, orderingTaskContent, categoryAssignmentTaskContent, spotTheErrorsTaskContent, labelingTaskContent } =
    content;
  // Absent tasks leave undefined here and add 0 below. Multiple choice has its points for the
  // whole task, the others for each entry, item, error or label. A given `errorCount` goes before
  // the length of the list.
  const points = [
    multipleChoiceContent?.points,
    orderingTaskContent && orderingTaskContent.points * countMovableEntries(orderingTaskContent.entriesToOrder),
    categoryAssignmentTaskContent && categoryAssignmentTaskContent.points * categoryAssignmentTaskContent.items.length,
    spotTheErrorsTaskContent &&
      spotTheErrorsTaskContent.points * (spotTheErrorsTaskContent.errorCount ?? spotTheErrorsTaskContent.errors.length),
    labelingTaskContent && labelingTaskContent.points * labelingTaskContent.labels.length,
    content.h5pTaskContent && exercisePoints(content.h5pTaskContent),
  ];
  return points.reduce<number>((sum, each) => sum + (each ?? 0), 0);
}

/** 0 for an exercise that tells its points only when it is finished. */
export function exercisePoints({ maxPoints, points }: H5pTaskContent): number {
  // With `||`, a maximum of 0 also falls back to `points`.
  return maxPoints || points;
}
