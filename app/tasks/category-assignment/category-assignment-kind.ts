/*
 * Tells the page how to recognise, load and feed the cell of a category assignment. The component
 * comes by a dynamic import, so its code isn't fetched before load is called.
 */
import type { CellKind } from '../../content-display/cell-kinds/cell-kind';
import type { CategoryAssignmentTaskDisplayComponent } from './category-assignment-task-display.component';

export const categoryAssignmentKind: CellKind<CategoryAssignmentTaskDisplayComponent> = {
  isIn: ({ categoryAssignmentTaskContent }) => !!categoryAssignmentTaskContent,
  load: () => import('./category-assignment-task-display.component').then((m) => m.CategoryAssignmentTaskDisplayComponent),
  inputs: ({ categoryAssignmentTaskContent: content }, page) => {
    const categoryAssignmentTaskData = page.categoryAssignmentTaskData();
    // Without content or record there is no inputs object, since the component requires both.
    return (
      content &&
      categoryAssignmentTaskData && {
        content,
        categoryAssignmentTaskData,
        panelSettings: page.panelSettings(),
        enablePictureZoom: page.page()?.enableTaskPictureZoom,
      }
    );
  },
};
