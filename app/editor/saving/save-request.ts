import type { EditorExitTarget } from '../../core/navigation/editor-exit-target';
import type { CanvasEditorState } from '../../model/canvas/canvas-editor-state';
import type { ContentPage } from '../../model/editor/content-page';
import type { Subject } from 'rxjs';

/** The pages of an editor, and where people go once they are stored. */
export interface SaveRequest {
  panelId: number;
  /** In the order in which they are played. */
  contentPages: readonly ContentPage[];
  /** The panel's pages, not its tile. */
  pageMode: boolean;
  /** The panel counts as new again. */
  hasSignificantChange: boolean;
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
