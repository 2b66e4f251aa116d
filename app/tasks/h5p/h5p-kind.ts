/*
 * Tells the page how to recognise, load and connect the cell of an H5P exercise; its component is
 * fetched when load is called.
 */
import type { CellKind } from '../../content-display/cell-kinds/cell-kind';
import type { H5pPlayerDisplayComponent } from './h5p-player-display.component';

export const h5pKind: CellKind<H5pPlayerDisplayComponent> = {
  isIn: ({ h5pTaskContent }) => !!h5pTaskContent,
  load: () => import('./h5p-player-display.component').then((m) => m.H5pPlayerDisplayComponent),
  inputs: ({ h5pTaskContent: content }, page) => {
    const h5pTaskData = page.h5pData();
    // Both are required inputs, so there is no inputs object until both are there.
    return (
      content &&
      h5pTaskData && {
        content,
        h5pTaskData,
        panelSettings: page.panelSettings(),
        saveH5pContentState: page.saveH5pContentState(),
        finishH5pQuestionSetState: page.finishH5pQuestionSetState(),
      }
    );
  },
  // Only the moment is passed on, not the value.
  outputs: (page) => ({ h5pLoaded: () => page.h5pLoaded.emit() }),
};
