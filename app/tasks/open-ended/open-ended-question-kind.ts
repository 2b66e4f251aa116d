/*
 * Links pages that have open-ended questions to the component that shows them.
 */
import type { CellKind } from '../../content-display/cell-kinds/cell-kind';
import type { OpenEndedQuestionTaskDisplayComponent } from './open-ended-question-task-display.component';

export const openEndedQuestionKind: CellKind<OpenEndedQuestionTaskDisplayComponent> = {
  isIn: ({ openEndedQuestion }) => !!openEndedQuestion,
  // Imported here on demand; the import above is of the type alone and loads nothing.
  load: () => import('./open-ended-question-task-display.component').then((m) => m.OpenEndedQuestionTaskDisplayComponent),
  // On a tile nobody can write.
  inputs: ({ openEndedQuestion: content }, page) => (content && !page.isPanelContent() ? { content } : undefined),
};
