import type { CategoryAssignment, CategoryAssignmentGuessData } from '../../core/resources/tasks/guess-data';
import type { CategoryAssignmentItem, CategoryAssignmentTaskContent } from '../../model/tasks/category-assignment-task-content';

export type Items = readonly CategoryAssignmentItem[];

/**
 * What lies in each category: first what the participant put there, in his order; once the solution is known, also what he
 * should have put there.
 */
export function assignedItems(
  { categories, items }: CategoryAssignmentTaskContent,
  { guessedAssignments, correctAssignments = [] }: CategoryAssignmentGuessData,
): Items[] {
  return categories.map((_, category) => {
    const inCategory = (assignments: readonly CategoryAssignment[]) =>
      assignments.flatMap(({ categoryIndex, taskItemId }) => (categoryIndex === category ? taskItemId : []));
    const guessed = inCategory(guessedAssignments);
    const correct = inCategory(correctAssignments);
    const put = guessed.flatMap((id) => items.find((item) => item.id === id) ?? []);
    return [...put, ...items.filter(({ id }) => correct.includes(id) && !guessed.includes(id))];
  });
}

export function unassignedItems({ items }: CategoryAssignmentTaskContent, { guessedAssignments }: CategoryAssignmentGuessData): Items {
  return items.filter(({ id }) => !guessedAssignments.some(({ taskItemId }) => taskItemId === id));
}

/** The participant's record for what lies in the categories. */
export function toAssignments(assigned: readonly Items[]): CategoryAssignment[] {
  return assigned.flatMap((items, categoryIndex) => items.map(({ id: taskItemId }) => ({ categoryIndex, taskItemId })));
}
