/*
 * Opens the layout editor with the areas of the current page and applies what it returns. The
 * dialog gets plain bounds and a flag for contents, not the cells themselves. Once a layout comes
 * back the order of steps matters: the selection is dropped, the page changed, the cell in use
 * found again, and only then the canvas redrawn and the update announced.
 */
import { Injectable, computed, inject } from '@angular/core';
import { Dialogs } from '../../core/dialogs/dialogs';
import type { EditorCell } from '../../model/editor/content-page';
import { EditorSession } from '../editor-session';
import { changeLayout } from '../pages/change-layout';
import { EditorCanvas } from '../screen/editor-canvas';
import type { LayoutEditorData, LayoutEditorResult } from './content-layout-editor-dialog.component';

/** Changes how the current page of the open editor is divided. */
@Injectable()
export class LayoutActions {
  private readonly session = inject(EditorSession);
  private readonly editorCanvas = inject(EditorCanvas);
  private readonly dialogs = inject(Dialogs);

  /** Some contents need the whole page. */
  readonly hasLayoutIncompatibleContent = computed(() => {
    // Without a current cell this is true as well.
    const cell = this.session.currentContentPageLayoutCell();
    return !cell || needsWholePage(cell);
  });
  /** The places of the page's areas. */
  readonly cellIndices = computed(() => this.session.currentContentPage()?.layout.cells.map((_, index) => index) ?? []);

  onOpenContentLayoutEditor(): void {
    const page = this.session.currentContentPage();
    if (!page) return;
    const { columnTemplate, rowTemplate, cells } = page.layout;
    // The index is the cell's present place. The draft numbers new areas from the count of cells
    // upwards, so old and new ones can't be confused.
    const data: LayoutEditorData = {
      columnTemplate,
      rowTemplate,
      cells: cells.map(({ columnStart, columnEnd, rowStart, rowEnd, contents }, index) => ({
        index,
        columnStart,
        columnEnd,
        rowStart,
        rowEnd,
        hasContent: contents.length > 0,
      })),
    };
    this.dialogs
      .open<LayoutEditorResult, LayoutEditorData>(
        () => import('./content-layout-editor-dialog.component').then((m) => m.ContentLayoutEditorDialogComponent),
        { header: 'Layout Bearbeiten', width: '80vw', height: '80vh', data },
      )
      .subscribe((layout) => {
        // Remembered as an object before the page changes, since its place may differ afterwards.
        // If it is gone, findIndex() gives -1 and Math.max() makes that 0, the first area.
        const cell = this.session.currentContentPageLayoutCell();
        this.editorCanvas.deselect();
        changeLayout(page, layout);
        // The area that somebody worked in may have moved, or gone.
        this.session.switchCell(
          Math.max(
            0,
            page.layout.cells.findIndex((other) => other === cell),
          ),
        );
        this.editorCanvas.redraw();
        this.session.contentUpdate$.next();
      });
  }
}

/**
 * One such content is enough: the chain passes over null and undefined to the first that is there.
 */
function needsWholePage(cell: EditorCell): boolean {
  return !!(
    cell.mainCategoryAssignmentTask ??
    cell.mainGame ??
    cell.mainH5pTask ??
    cell.mainLabelingTask ??
    cell.mainMultipleChoice ??
    cell.mainOrderingTask ??
    cell.mainSpotTheErrorsTask ??
    cell.mainSurvey ??
    cell.mainList ??
    cell.mainOpenEndedQuestionTask
  );
}
