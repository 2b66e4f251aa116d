/*
 * Scores tasks in which entries have to be put in order. The right order is a list of entry ids
 * worked out from the task's entries, and the guess is set against it. Display data and points
 * both rest on that same list.
 */
import { Injectable } from '@angular/core';
import type { OrderingGuessData } from '../../../core/resources/tasks/guess-data';
import type { CompositionContent } from '../../../model/contents/composition-content';
import type { OrderingGuess } from '../../../model/tasks/guesses';
import type { OrderingEntry, OrderingTaskContent } from '../../../model/tasks/ordering-task-content';
import { countOrderedEntries, inCorrectOrder } from './counting';
import { TaskResultService, withTasks } from './task-result.service';

@Injectable({ providedIn: 'root' })
export class OrderingTaskResultService extends TaskResultService {
  orderingTaskGuessesToDisplayDTO(guesses: readonly OrderingGuess[], contents: readonly CompositionContent[]): OrderingGuessData[] {
    return withTasks(
      guesses,
      contents,
      ({ orderingTaskContent }) => orderingTaskContent,
      ({ answers }, { entriesToOrder }, contentId) => ({
        contentId,
        guessedOrder: [...answers],
        correctOrder: correctOrder(entriesToOrder),
      }),
    );
  }

  /**
   * A guess may hold empty strings among its ids. They are passed on as they are, so that the ids
   * after them keep their places.
   */
  calcCorrectlyOrderedEntries(guessedOrder: readonly (number | '')[], entries: readonly OrderingEntry[]): number {
    return countOrderedEntries(guessedOrder, correctOrder(entries), entries);
  }

  /**
   * Each entry counted as right brings the full points of the task: 3 entries at 2 points make 6.
   */
  calcPoints(guessedOrder: readonly (number | '')[], { points, entriesToOrder }: OrderingTaskContent): number {
    return points * this.calcCorrectlyOrderedEntries(guessedOrder, entriesToOrder);
  }
}

function correctOrder(entries: readonly OrderingEntry[]): number[] {
  return inCorrectOrder(entries).map(({ id }) => id);
}
