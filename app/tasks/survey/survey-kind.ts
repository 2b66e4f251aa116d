/*
 * Registers surveys as a kind of cell, whose component is loaded by a dynamic import when it is
 * needed.
 */
import type { CellKind } from '../../content-display/cell-kinds/cell-kind';
import type { SurveyContentDisplayComponent } from './survey-content-display.component';

export const surveyKind: CellKind<SurveyContentDisplayComponent> = {
  isIn: ({ surveyContent }) => !!surveyContent,
  load: () => import('./survey-content-display.component').then((m) => m.SurveyContentDisplayComponent),
  inputs: ({ surveyContent }, page) => {
    // Compared with undefined below, so a panel with the id 0 would count, too.
    const panelId = page.panelId();
    // Tiles show no surveys: nobody could answer there.
    return surveyContent && panelId !== undefined && !page.isPanelContent() ? { contentLink: surveyContent, panelId } : undefined;
  },
};
