/*
 * Judges multiple-choice answers by place: the places of the correct answers, counted from 0, are
 * both the solution that is told and the measure for the points.
 */
import type { MultipleChoiceContentRecord } from '../../app/model/mappers/records/task.record';
import type { Answer, TaskRule } from './task-rule';

interface Selection extends Answer {
  /** Places of the chosen answers. */
  answers: number[];
}

export const multipleChoiceRule: TaskRule<MultipleChoiceContentRecord, Selection, 'multipleChoiceGuesses'> = {
  path: 'multiple-choice',
  fields: { answers: 'array' },
  list: 'multipleChoiceGuesses',
  taskIn: ({ multipleChoiceContent }) => multipleChoiceContent,
  toGuess: ({ answers }) => ({ answers }),
  solution: correctAnswers,
  attainablePoints: ({ points }) => points,
  gainedPoints: (task, { answers }) => {
    const correct = correctAnswers(task);
    const hits = answers.filter((answer) => correct.includes(answer)).length;
    const mistakes = answers.length - hits;
    // A mistake cancels a hit: with 1 partial point, two hits and one mistake bring 1 * (2 - 1) =
    // 1, and more mistakes than hits bring 0.
    if (task.partialPoints) return task.partialPoints * Math.max(0, hits - mistakes);
    return hits === correct.length && mistakes === 0 ? task.points : 0;
  },
};

function correctAnswers({ answers }: MultipleChoiceContentRecord): number[] {
  // The empty list vanishes in flatMap, while place 0 stays.
  return answers.flatMap(({ correct }, place) => (correct ? place : []));
}
