/*
 * Links pages that have a multiple-choice task to the component that shows it, which is fetched on
 * demand.
 */
import type { CellKind } from '../../content-display/cell-kinds/cell-kind';
import type { MultipleChoiceContentDisplayComponent } from './multiple-choice-content-display.component';

export const multipleChoiceKind: CellKind<MultipleChoiceContentDisplayComponent> = {
  isIn: ({ multipleChoiceContent }) => !!multipleChoiceContent,
  load: () => import('./multiple-choice-content-display.component').then((m) => m.MultipleChoiceContentDisplayComponent),
  // The component requires both content and record, so there are no inputs while either is
  // missing.
  inputs: ({ multipleChoiceContent: content }, page) => {
    const multipleChoiceData = page.multipleChoiceData();
    return (
      content &&
      multipleChoiceData && {
        content,
        multipleChoiceData,
        panelSettings: page.panelSettings(),
        enablePictureZoom: page.page()?.enableTaskPictureZoom,
      }
    );
  },
};
