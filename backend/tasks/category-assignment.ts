/*
 * Judges tasks in which items are sorted into categories. A category is known by its position in
 * the list, so answer, solution and points all compare these indexes.
 */
import type { CategoryAssignmentTaskContentRecord } from '../../app/model/mappers/records/task.record';
import type { Answer, TaskRule } from './task-rule';

interface Assignments extends Answer {
  assignments: { categoryIndex: number; taskItemId: number }[];
}

export const categoryAssignmentRule: TaskRule<CategoryAssignmentTaskContentRecord, Assignments, 'categoryAssignmentTaskGuesses'> = {
  path: 'category-assignment-task',
  fields: { assignments: 'array' },
  list: 'categoryAssignmentTaskGuesses',
  taskIn: ({ categoryAssignmentTaskContent }) => categoryAssignmentTaskContent,
  toGuess: ({ assignments }) => ({ items: assignments.map(({ taskItemId: id, categoryIndex }) => ({ id, categoryIndex })) }),
  // Items 5, 6 and 7 with indexes 1, 0 and 1 give { 0: [6], 1: [5, 7] }; a category without items
  // keeps an empty list.
  solution: ({ categories, items }) =>
    Object.fromEntries(
      categories.map((_, category) => [category, items.flatMap(({ id, categoryIndex }) => (categoryIndex === category ? id : []))]),
    ),
  attainablePoints: ({ points, items }) => points * items.length,
  // Counts over the task's items: one left out earns nothing, and of two assignments for the same
  // item the first counts.
  gainedPoints: ({ points, items }, guess) =>
    points * items.filter((item) => guess.items.find(({ id }) => id === item.id)?.categoryIndex === item.categoryIndex).length,
};
