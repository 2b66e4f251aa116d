/*
 * Builds new category assignments with their categories and items, and links the task to the
 * single field that a page's request has for it. An item is made like a category, with an index
 * added that says where it belongs.
 */
import type {
  CategoryAssignmentItemRequest,
  CategoryAssignmentTaskContentRequest,
  TaskMediaRecord,
} from '../../../model/mappers/records/task.record';
import type { MainKind } from '../content-kind';
import { createTaskStyle, withoutThumbnail } from '../shared/task';
import { createText } from '../text/text-kind';

export function createCategoryAssignmentTask(): CategoryAssignmentTaskContentRequest {
  // The indexes count from 0 in `categories`: the first item belongs to 'Kategorie 1', the second
  // to 'Kategorie 2'. Whoever removes or moves a category has to adjust them.
  return {
    textContent: createText('Kategoriezuordnung'),
    categories: [createCategory('Kategorie 1'), createCategory('Kategorie 2')],
    itemsToAssign: [createCategoryItem(0, 'Neues Element'), createCategoryItem(1, 'Neues Element')],
    points: 1,
    style: createTaskStyle(),
  };
}

/**
 * Only a missing text leaves the text content out; an empty one still gets its record.
 */
export function createCategory(text?: string): TaskMediaRecord {
  return { textContent: text === undefined ? undefined : createText(text), style: createTaskStyle() };
}

export function createCategoryItem(categoryIndex: number, text?: string): CategoryAssignmentItemRequest {
  return { ...createCategory(text), categoryIndex };
}

export const categoryAssignmentKind: MainKind<'CategoryAssignmentTaskContent'> = {
  name: 'Kategoriezuordnung',
  icon: 'category',
  needsWholePage: true,
  parts: (task) => ({ own: task, answers: task.itemsToAssign, categories: task.categories }),
  read: (request) => [request.categoryAssignmentTaskContent],
  // Assigns where other kinds append, so a second task in the same request would replace the
  // first.
  write: (request, { content }) => (request.categoryAssignmentTaskContent = withoutThumbnail(content)),
};
