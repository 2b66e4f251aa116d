/*
 * Checks the list functions on one task with four items and two categories: guesses become lists,
 * the lists become the same guesses again, and a solution adds what is missing.
 */
import { CategoryAssignmentItem, CategoryAssignmentTaskContent } from '../../model/tasks/category-assignment-task-content';
import { TaskMedia } from '../../model/tasks/task-media';
import { assignedItems, toAssignments, unassignedItems } from './assignment-lists';

/**
 * Odd ids get 1 and even ids 0, in line with the solution further down.
 */
const items = [1, 2, 3, 4].map((id) => new CategoryAssignmentItem(id, id % 2));
const task = new CategoryAssignmentTaskContent([new TaskMedia(), new TaskMedia()], items, 1);
const at = (categoryIndex: number, ...ids: number[]) => ids.map((taskItemId) => ({ categoryIndex, taskItemId }));

it('shows what was put where, in that order, and later what should have been there', () => {
  const guessedAssignments = [...at(0, 4, 1), ...at(1, 3)];
  const record = { contentId: 1, guessedAssignments };
  const ids = (lists: ReturnType<typeof assignedItems>) => lists.map((list) => list.map(({ id }) => id));
  expect(ids(assignedItems(task, record))).toEqual([[4, 1], [3]]);
  expect(unassignedItems(task, record)).toEqual([items[1]]);
  expect(toAssignments(assignedItems(task, record))).toEqual(guessedAssignments);

  // Category 0 got 4 and 1, but should hold 2 and 4: 2 comes behind, 4 isn't repeated, and the
  // wrong 1 stays.
  const solved = { ...record, correctAssignments: [...at(0, 2, 4), ...at(1, 1, 3)] };
  expect(ids(assignedItems(task, solved))).toEqual([
    [4, 1, 2],
    [3, 1],
  ]);
});
