import type { Observable } from 'rxjs';
import type { Dialogs } from '../../core/dialogs/dialogs';
import type { Grid } from '../../model/board/grid';

/** Opens the dialog in which the selected panels of a board are changed together. */
export class MultiPanelEditDialogOpener {
  constructor(private readonly dialogs: Dialogs) {}

  /** Gives true once the changes are written; a cancelled dialog only ends the stream. */
  editMultiplePanels(grid: Grid): Observable<true> {
    return this.dialogs.open<true, { grid: Grid }>(
      () => import('./panels-multi-edit-dialog.component').then((m) => m.PanelsMultiEditDialogComponent),
      { header: 'Tastenbearbeitung', data: { grid }, width: '44rem' },
    );
  }
}
