/*
 * Links pages that have an ordering task to the component that shows it, which is fetched on
 * demand.
 */
import type { CellKind } from '../../content-display/cell-kinds/cell-kind';
import type { OrderingTaskContentDisplayComponent } from './ordering-task-content-display.component';

export const orderingKind: CellKind<OrderingTaskContentDisplayComponent> = {
  isIn: ({ orderingTaskContent }) => !!orderingTaskContent,
  load: () => import('./ordering-task-content-display.component').then((m) => m.OrderingTaskContentDisplayComponent),
  // Content and record are both required by the component, so no inputs are given while one is
  // missing.
  inputs: ({ orderingTaskContent: content }, page) => {
    const orderingTaskData = page.orderingTaskData();
    return (
      content &&
      orderingTaskData && {
        content,
        orderingTaskData,
        panelSettings: page.panelSettings(),
        enablePictureZoom: page.page()?.enableTaskPictureZoom,
      }
    );
  },
};
