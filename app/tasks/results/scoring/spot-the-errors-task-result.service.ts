/*
 * Judges touches on a picture against the boxes of its errors. Stored positions are first turned
 * into points, which are then counted as hits or misses. For display each touch and each box is
 * judged by itself, whereas the score rests on the number of errors spotted.
 */
import { Injectable } from '@angular/core';
import type { Point, SpotTheErrorsGuessData } from '../../../core/resources/tasks/guess-data';
import type { BoxedAudioContent } from '../../../model/contents/boxed-audio-content';
import type { CompositionContent } from '../../../model/contents/composition-content';
import type { GuessPosition, SpotTheErrorsGuess } from '../../../model/tasks/guesses';
import type { SpotTheErrorsTaskContent } from '../../../model/tasks/spot-the-errors-task-content';
import { countMisses, countSpottedErrors } from './counting';
import { TaskResultService, withTasks } from './task-result.service';

@Injectable({ providedIn: 'root' })
export class SpotTheErrorsTaskResultService extends TaskResultService {
  spotTheErrorsTaskGuessesToDisplayDTO(
    guesses: readonly SpotTheErrorsGuess[],
    contents: readonly CompositionContent[],
  ): SpotTheErrorsGuessData[] {
    return withTasks(
      guesses,
      contents,
      ({ spotTheErrorsTaskContent }) => spotTheErrorsTaskContent,
      ({ answers }, { errors }, contentId) => {
        // Mapped once and shared, because isCorrectGuessMap is keyed by these very objects: a
        // lookup works with a point out of guessedPositions, not with an equal copy.
        const guessedPositions = answers.map(toPoint);
        // Lists of one let the common counting judge a single touch or box: no miss means that the
        // touch hit, a count of 1 that the box was found.
        return {
          contentId,
          guessedPositions,
          errorBoxes: errors,
          isCorrectGuessMap: new Map(guessedPositions.map((point) => [point, countMisses([point], errors) === 0])),
          wasLocationGuessedMap: new Map(errors.map((error) => [error, countSpottedErrors(guessedPositions, [error]) === 1])),
          finished: true,
        };
      },
    );
  }

  calcSpottedErrorsCount(positions: readonly GuessPosition[], errors: readonly BoxedAudioContent[]): number {
    return countSpottedErrors(positions.map(toPoint), errors);
  }

  calcWrongGuessesCount(positions: readonly GuessPosition[], errors: readonly BoxedAudioContent[]): number {
    return countMisses(positions.map(toPoint), errors);
  }

  /**
   * Misses take nothing off: 2 spotted errors at 4 points make 8, however many touches went wrong.
   */
  calcPoints(positions: readonly GuessPosition[], { points, errors }: SpotTheErrorsTaskContent): number {
    return points * this.calcSpottedErrorsCount(positions, errors);
  }
}

function toPoint({ posX: x, posY: y }: GuessPosition): Point {
  return { x, y };
}
