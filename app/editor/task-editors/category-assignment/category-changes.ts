import type { CategoryAssignmentItemRequest, TaskMediaRecord } from '../../../model/mappers/records/task.record';
import { type TaskDraft, hasContent } from '../task-draft';

interface Task extends TaskMediaRecord {
  categories: TaskMediaRecord[];
  itemsToAssign: CategoryAssignmentItemRequest[];
}

/** With all that belongs to it. The items of the categories behind it follow them. */
export function removeCategory(draft: TaskDraft<Task>, category: TaskMediaRecord): void {
  const { categories, itemsToAssign } = draft.content;
  const removed = categories.indexOf(category);
  for (const item of itemsToAssign.filter(({ categoryIndex }) => categoryIndex === removed)) draft.removePart(item, itemsToAssign);
  draft.removePart(category, categories);
  for (const item of itemsToAssign) if (item.categoryIndex > removed) item.categoryIndex--;
}

export function categoryProblem({ categories }: Pick<Task, 'categories'>): string | undefined {
  return categories.filter(hasContent).length < 2 ? 'Es müssen mindestens 2 Kategorien vorhanden sein.' : undefined;
}
