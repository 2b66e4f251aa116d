/*
 * Removes parts from a draft while keeping one rule: each item's categoryIndex is the position of
 * its category in the list.
 */
import type { CategoryAssignmentItemRequest, TaskMediaRecord } from '../../../model/mappers/records/task.record';
import { hasContent } from '../../../tasks/shared/item-content';
import type { TaskDraft } from '../task-draft';

interface Task extends TaskMediaRecord {
  categories: TaskMediaRecord[];
  itemsToAssign: CategoryAssignmentItemRequest[];
}

/** With all that belongs to it. The items of the categories behind it follow them. */
export function removeCategory(draft: TaskDraft<Task>, category: TaskMediaRecord): void {
  const { categories, itemsToAssign } = draft.content;
  const removed = categories.indexOf(category);
  // The filter yields a list of its own, so removing from the original skips nothing.
  for (const item of itemsToAssign.filter(({ categoryIndex }) => categoryIndex === removed)) draft.removePart(item, itemsToAssign);
  draft.removePart(category, categories);
  // With category 1 removed, items of category 2 now belong to 1, and those of 0 stay.
  for (const item of itemsToAssign) if (item.categoryIndex > removed) item.categoryIndex--;
}

/** A category without a name stays as long as something belongs to it. */
export function removeBlankEntries(draft: TaskDraft<Task>): void {
  const { categories, itemsToAssign } = draft.content;
  // Blank items go first, so that a nameless category holding nothing else counts as unused.
  draft.removeBlankParts(itemsToAssign);
  const isUsed = (category: TaskMediaRecord) => itemsToAssign.some(({ categoryIndex }) => categories[categoryIndex] === category);
  for (const category of categories.filter((each) => !hasContent(each) && !isUsed(each))) removeCategory(draft, category);
}

/**
 * Only categories with content count: three with one filled in still give the message.
 */
export function categoryProblem({ categories }: Pick<Task, 'categories'>): string | undefined {
  return categories.filter(hasContent).length < 2 ? 'Es müssen mindestens 2 Kategorien vorhanden sein.' : undefined;
}
