import type { OpenEndedQuestionContent } from '../../model/tasks/open-ended-question-content';
import type { OpenEndedQuestionTextAnswer } from '../../model/tasks/task-result';
import type { TaskResultClass } from './task-score';

/** The stored answers to one open-ended task, in the order of its questions. */
export interface OpenEndedQuestionAnswerData {
  answers: readonly OpenEndedQuestionTextAnswer[];
  /** What a teacher gives; null where the field has been emptied. Kept while the dialog is closed. */
  points: readonly (number | null)[];
  hasUnevaluatedQuestions: boolean;
}

/** By the first answer. Each grade has all results worked out anew; what was typed for other tasks stays. */
const known = new WeakMap<OpenEndedQuestionTextAnswer, OpenEndedQuestionAnswerData>();

/** Nothing unless every question has its answer. */
export function answersTo(
  { questions }: OpenEndedQuestionContent,
  stored: readonly OpenEndedQuestionTextAnswer[],
): OpenEndedQuestionAnswerData | undefined {
  const answers = questions.flatMap(({ id }) => stored.find(({ questionId }) => questionId === id) ?? []);
  if (answers.length < questions.length) return undefined;
  const [first] = answers;
  const before = first && known.get(first);
  if (before?.answers.every((answer, index) => answer === answers[index])) return before;
  const data: OpenEndedQuestionAnswerData = {
    answers,
    points: answers.map(({ points }) => points ?? 0),
    hasUnevaluatedQuestions: answers.some(({ points }) => points === undefined),
  };
  if (first) known.set(first, data);
  return data;
}

/** Nothing until somebody has graded all answers. */
export function gradeOf({ points }: OpenEndedQuestionContent, data: OpenEndedQuestionAnswerData | undefined): TaskResultClass | undefined {
  if (!data || data.hasUnevaluatedQuestions) return undefined;
  const gained = sumOfPoints(data.answers);
  if (gained === 0) return 'wrong';
  return gained === points ? 'correct' : 'half-correct';
}

export function sumOfPoints(answers: readonly OpenEndedQuestionTextAnswer[]): number {
  return answers.reduce((sum, { points = 0 }) => sum + points, 0);
}
