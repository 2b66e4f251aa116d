/*
 * Turns an evaluated answer into the judgement whose sound is played. Ordering, category
 * assignment and labeling compare each expected entry with the guess and weigh right against
 * wrong, so they need at least half right for 'Partial'. Multiple choice and error spotting count
 * hits instead, and a single hit is enough there.
 */
import type {
  CategoryAssignmentGuessData,
  LabelingGuessData,
  MultipleChoiceGuessData,
  OrderingGuessData,
  SpotTheErrorsGuessData,
} from '../../resources/tasks/guess-data';
import { isSameWord } from '../../../model/texts/comparing';

/** How an answer did; also the names of the sounds that say so. */
export type Judgement = 'Correct' | 'Partial' | 'Wrong';

/** Each rule gives nothing while the answer hasn't been evaluated. */

export function judgeMultipleChoice({ correctAnswers, selectedAnswers }: MultipleChoiceGuessData): Judgement | undefined {
  if (!correctAnswers?.length || !selectedAnswers?.length) return undefined;
  // Counts by content, so the order of choosing plays no part.
  const hits = correctAnswers.filter((answer) => selectedAnswers.includes(answer)).length;
  if (hits === 0) return 'Wrong';
  // Both lengths must match: the first finds missing answers, the second surplus ones. Correct 1
  // and chosen 1, 3 give one hit of two choices, hence 'Partial'.
  return hits === correctAnswers.length && hits === selectedAnswers.length ? 'Correct' : 'Partial';
}

export function judgeOrdering({ correctOrder, guessedOrder }: OrderingGuessData): Judgement | undefined {
  // A guess that is too short yields undefined at the missing positions, which counts as wrong.
  return correctOrder && judgeEach(correctOrder.map((entry, position) => guessedOrder[position] === entry));
}

export function judgeCategoryAssignment(guess: CategoryAssignmentGuessData): Judgement | undefined {
  // Should an item be assigned twice, the later assignment counts. Items without a guess are
  // wrong, and guesses for items that aren't expected are ignored.
  const guessedCategories = new Map(guess.guessedAssignments.map(({ taskItemId, categoryIndex }) => [taskItemId, categoryIndex]));
  return (
    guess.correctAssignments &&
    judgeEach(guess.correctAssignments.map(({ taskItemId, categoryIndex }) => guessedCategories.get(taskItemId) === categoryIndex))
  );
}

export function judgeLabeling({ correctLabelTexts, guessedLabelTexts }: LabelingGuessData): Judgement | undefined {
  return (
    correctLabelTexts && judgeEach([...correctLabelTexts].map(([label, accepted]) => isAccepted(guessedLabelTexts.get(label), accepted)))
  );
}

export function judgeSpotTheErrors(guess: SpotTheErrorsGuessData): Judgement | undefined {
  if (!guess.isCorrectGuessMap || !guess.wasLocationGuessedMap) return undefined;
  const found = guess.errorBoxes.filter((box) => guess.wasLocationGuessedMap?.get(box)).length;
  if (found === 0) return 'Wrong';
  return found === guess.errorBoxes.length ? 'Correct' : 'Partial';
}

/** Right answers that at least balance the wrong ones are good enough. */
export function judge(isGoodEnough: boolean, hasErrors: boolean): Judgement {
  if (!isGoodEnough) return 'Wrong';
  return hasErrors ? 'Partial' : 'Correct';
}

/**
 * Two right and two wrong give 'Partial', one right and two wrong 'Wrong'; 'Correct' needs zero
 * wrong.
 */
function judgeEach(answers: boolean[]): Judgement {
  const right = answers.filter(Boolean).length;
  const wrong = answers.length - right;
  return judge(right >= wrong, wrong > 0);
}

/**
 * One matching variant is enough; a missing or empty text never matches.
 */
function isAccepted(text: string | undefined, accepted: string[]): boolean {
  return !!text && accepted.some((correct) => isSameWord(correct, text));
}
