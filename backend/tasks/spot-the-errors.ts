/*
 * Judges positions on a picture: each error is a box, and it brings the task's points once at
 * least one sent position lies inside.
 */
import type { BoxedAudioContentRecord } from '../../app/model/mappers/records/boxed-content.record';
import type { SpotTheErrorsTaskContentRecord } from '../../app/model/mappers/records/task.record';
import type { Answer, TaskRule } from './task-rule';

export interface Position {
  /** Percent of the picture. */
  posX: number;
  posY: number;
}

export interface Positions extends Answer {
  errorPositions: Position[];
}

export const spotTheErrorsRule: TaskRule<SpotTheErrorsTaskContentRecord, Positions, 'spotTheErrorsTaskGuesses'> = {
  path: 'spot-the-errors-task',
  fields: { errorPositions: 'array' },
  list: 'spotTheErrorsTaskGuesses',
  taskIn: ({ spotTheErrorsTaskContent }) => spotTheErrorsTaskContent,
  toGuess: ({ errorPositions }) => ({ answers: errorPositions }),
  solution: ({ errors }) => errors,
  attainablePoints: ({ points, errors }) => points * errors.length,
  // Filters the errors, not the positions: two positions in one box count once, and a position
  // outside costs nothing.
  gainedPoints: ({ points, errors }, { answers }) => points * errors.filter((error) => isSpotted(error, answers)).length,
};

export function isSpotted({ location: { x, y, width, height } }: BoxedAudioContentRecord, positions: Position[]): boolean {
  // The edges belong to the box: with x 10 and width 30, posX may be 10 to 40.
  return positions.some(({ posX, posY }) => posX >= x && posX <= x + width && posY >= y && posY <= y + height);
}
