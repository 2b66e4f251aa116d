/*
 * Brings guesses and solutions of category assignments into one common shape, either as records to
 * display or to count the points. Both ways go through `toAssignment`, so a guess and a task item
 * can be compared by item id and category.
 */
import { Injectable } from '@angular/core';
import type { CategoryAssignment, CategoryAssignmentGuessData } from '../../../core/resources/tasks/guess-data';
import type { CompositionContent } from '../../../model/contents/composition-content';
import type { CategoryAssignmentItem, CategoryAssignmentTaskContent } from '../../../model/tasks/category-assignment-task-content';
import type { CategoryAssignmentGuess, CategoryAssignmentItemGuess } from '../../../model/tasks/guesses';
import { countCorrectAssignments } from './counting';
import { TaskResultService, withTasks } from './task-result.service';

@Injectable({ providedIn: 'root' })
export class CategoryAssignmentTaskResultService extends TaskResultService {
  categoryAssignmentTaskGuessesToDisplayDTO(
    guesses: readonly CategoryAssignmentGuess[],
    contents: readonly CompositionContent[],
  ): CategoryAssignmentGuessData[] {
    // Guess and solution go into the same record, so whoever reads it can compare them without the
    // task.
    return withTasks(
      guesses,
      contents,
      ({ categoryAssignmentTaskContent }) => categoryAssignmentTaskContent,
      ({ items }, task, contentId) => ({
        contentId,
        guessedAssignments: items.map(toAssignment),
        correctAssignments: task.items.map(toAssignment),
      }),
    );
  }

  calcCorrectlyAssignedItems(guessed: readonly CategoryAssignmentItemGuess[], items: readonly CategoryAssignmentItem[]): number {
    return countCorrectAssignments(guessed.map(toAssignment), items.map(toAssignment));
  }

  /**
   * Points are per item: with 3 points and two items in their category it is 6. Wrong assignments
   * take nothing away.
   */
  calcPoints(guessed: readonly CategoryAssignmentItemGuess[], { points, items }: CategoryAssignmentTaskContent): number {
    return points * this.calcCorrectlyAssignedItems(guessed, items);
  }
}

/**
 * Task items fit in here as well, since they have the same two fields.
 */
function toAssignment({ id: taskItemId, categoryIndex }: CategoryAssignmentItemGuess): CategoryAssignment {
  return { taskItemId, categoryIndex };
}
