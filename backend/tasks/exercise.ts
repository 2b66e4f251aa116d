/*
 * Takes over the score that an exercise reports, instead of comparing answers with a stored
 * solution as the other rules do.
 */
import type { H5pTaskContentRecord } from '../../app/model/mappers/records/task.record';
import type { Answer, Guess, TaskRule } from './task-rule';

type Result = Answer & Omit<Guess<'h5pTaskGuesses'>, 'contentReferenceId'>;

/** Exercises judge themselves, and tell their points. */
export const exerciseRule: TaskRule<H5pTaskContentRecord, Result, 'h5pTaskGuesses'> = {
  path: 'h5p-task',
  fields: { h5pContentId: 'string', library: 'string', score: 'number', maxScore: 'number', taskId: 'string' },
  list: 'h5pTaskGuesses',
  taskIn: ({ h5pTaskContent }) => h5pTaskContent,
  // Picks fields by name, so whatever else comes with the answer stays out of the stored guess.
  toGuess: ({ contentId, h5pContentId, library, score, maxScore, taskId }) => ({
    contentId,
    h5pContentId,
    library,
    score,
    maxScore,
    taskId,
  }),
  solution: () => null,
  // A maxPoints of 0 counts too; points steps in only for null or undefined.
  attainablePoints: ({ points, maxPoints }) => maxPoints ?? points,
  gainedPoints: (_, { score }) => score,
};
