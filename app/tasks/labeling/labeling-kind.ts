/*
 * Connects cells that have labelling content with their display component, which is imported only
 * when load is called; inputs are complete only once the page has labelling data, too.
 */
import type { CellKind } from '../../content-display/cell-kinds/cell-kind';
import type { LabelingTaskDisplayComponent } from './labeling-task-display.component';

export const labelingKind: CellKind<LabelingTaskDisplayComponent> = {
  isIn: ({ labelingTaskContent }) => !!labelingTaskContent,
  load: () => import('./labeling-task-display.component').then((m) => m.LabelingTaskDisplayComponent),
  inputs: ({ labelingTaskContent: content }, page) => {
    const labelingTaskData = page.labelingTaskData();
    return content && labelingTaskData && { content, labelingTaskData };
  },
};
