/*
 * Judges pictures or texts whose labels are filled in by typing: each label has a list of accepted
 * texts, and matching one of them earns its points.
 */
import type { LabelingTaskContentRecord } from '../../app/model/mappers/records/task.record';
import { isSameWord } from '../../app/model/texts/comparing';
import type { Answer, TaskRule } from './task-rule';

interface Labels extends Answer {
  answers: { labelId: number; text: string }[];
}

export const labelingRule: TaskRule<LabelingTaskContentRecord, Labels, 'labelingTaskGuesses'> = {
  path: 'labeling-task',
  fields: { answers: 'array' },
  list: 'labelingTaskGuesses',
  taskIn: ({ labelingTaskContent }) => labelingTaskContent,
  toGuess: ({ answers }) => ({ answers }),
  solution: ({ labels }) => Object.fromEntries(labels.map(({ id, correctTexts }) => [id, correctTexts])),
  attainablePoints: ({ points, labels }) => points * labels.length,
  // Goes through the task's labels, so answers to unknown ids add nothing, and of several for one
  // label the first counts.
  gainedPoints: ({ points, labels }, { answers }) =>
    points * labels.filter(({ id, correctTexts }) => isAccepted(answers.find(({ labelId }) => labelId === id)?.text, correctTexts)).length,
};

function isAccepted(text: string | undefined, accepted: string[]): boolean {
  // A missing or empty text is refused before any comparison.
  return !!text && accepted.some((correct) => isSameWord(correct, text));
}
