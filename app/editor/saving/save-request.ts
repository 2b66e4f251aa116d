import type { EditorExitTarget } from '../../core/navigation/editor-exit-target';
import type { CanvasEditorState } from '../../model/canvas/canvas-editor-state';
import type { PagesToStore } from '../../editing/pages/page-upload.service';
import type { Subject } from 'rxjs';

/** The pages of an editor, and where people go once they are stored. */
export interface SaveRequest extends PagesToStore {
  switchTo: EditorExitTarget;
  /** Taken from the screen when the editor is left. */
  konvaData?: CanvasEditorState;
  /** Told when the pages are stored. */
  doneCallback$?: Subject<boolean>;

  // From where the editor was opened
  parentGridId: number;
  isLearningUnit?: boolean;
  isCalendarManagement?: boolean;
  gridId?: number;
  calendarId?: number;
  navigationDate?: Date;
  /** Place of the page on show. */
  currentContentPage?: number;
}
