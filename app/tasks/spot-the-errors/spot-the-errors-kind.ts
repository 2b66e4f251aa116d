/*
 * Tells when a cell holds a spot-the-errors task, loads its component on demand and connects it
 * with the page.
 */
import type { CellKind } from '../../content-display/cell-kinds/cell-kind';
import type { SpotTheErrorsTaskDisplayComponent } from './spot-the-errors-task-display.component';

export const spotTheErrorsKind: CellKind<SpotTheErrorsTaskDisplayComponent> = {
  isIn: ({ spotTheErrorsTaskContent }) => !!spotTheErrorsTaskContent,
  load: () => import('./spot-the-errors-task-display.component').then((m) => m.SpotTheErrorsTaskDisplayComponent),
  inputs: ({ spotTheErrorsTaskContent: content }, page) => {
    const spotTheErrorsData = page.spotTheErrorsTaskData();
    // Falsy until both content and data are there, as the component requires both.
    return content && spotTheErrorsData && { content, spotTheErrorsData };
  },
  outputs: (page) => ({ guess: (point) => page.spotTheErrorsTaskGuess.emit(point) }),
};
