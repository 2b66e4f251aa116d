import type { Type } from '@angular/core';
import { taskEditors } from '../task-editors/task-editors';

type DialogLoader = () => Promise<Type<unknown>>;

export type DialogName =
  | 'frame'
  | 'playOrder'
  | 'crop'
  | 'pictureEditor'
  | 'pdfVoiceover'
  | 'videoCapture'
  | 'clip'
  | 'WebContent'
  | 'HtmlContent'
  | 'GameContent'
  | 'ListContent'
  | 'MultipleChoiceContent'
  | 'OrderingTaskContent'
  | 'CategoryAssignmentTaskContent'
  | 'SpotTheErrorsTaskContent'
  | 'LabelingTaskContent'
  | 'OpenEndedQuestionTaskContent'
  | 'H5pTaskContent';

/**
 * The dialogs in which contents are edited. The property table offers what stands here, and loads each on first use; what a
 * dialog is given and what it answers is said where `ContentActions` opens it.
 */
export const contentDialogs: { [Name in DialogName]?: DialogLoader } = {
  ...Object.fromEntries(Object.entries(taskEditors).map(([type, { load }]) => [type, load])),
};
