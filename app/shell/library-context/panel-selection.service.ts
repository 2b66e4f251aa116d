/*
 * Lets the user pick a panel in the search dialog and adds what lies directly behind it in the
 * name tree. The dialog comes first; its result then starts the request for the tree, in which
 * only roots with the name of the learning contents are searched.
 */
import { Injectable, inject } from '@angular/core';
import { type Observable, map, switchMap } from 'rxjs';
import { PanelService } from '../../core/boards/panel.service';
import { Dialogs } from '../../core/dialogs/dialogs';
import type { SelectedPanel } from '../../core/resources/learning-paths/learning-path-bridge';
import { PANEL_SEARCH_DIALOG, type PanelSearchResult } from '../../core/boards/panel-search-dialog';
import { LEARNING_SYSTEM } from '../../model/board/name-tree-node';
import type { Panel } from '../../model/board/panel';

/** Has a panel of the learning contents picked. */
@Injectable({ providedIn: 'root' })
export class PanelSelectionService {
  private readonly panelService = inject(PanelService);
  private readonly loadDialog = inject(PANEL_SEARCH_DIALOG);
  private readonly dialogs = inject(Dialogs);

  /**
   * Gives no value when the dialog's stream ends without one; the name tree isn't requested then.
   * A panel outside the learning contents is still returned, with an empty list of children.
   */
  selectPanel(): Observable<SelectedPanel> {
    return this.choosePanel().pipe(
      switchMap(({ id, name }) =>
        this.panelService.getNameTree().pipe(
          map((roots) => {
            // A tile of the home board may be called so, too.
            const contents = roots.filter((root) => root.name === LEARNING_SYSTEM);
            // Several roots can bear the name, so the first one that knows the id is taken.
            const branch = contents.map((root) => root.getBranch(id)).find(Boolean);
            // One level only: a child with children of its own is marked as a folder, but those
            // aren't listed.
            const children = (branch?.children ?? []).map((child) => ({
              id: child.id,
              name: child.name,
              isFolder: child.children.length > 0,
              parent: id,
            }));
            return { id, name, children };
          }),
        ),
      ),
    );
  }

  /**
   * The dialog is loaded through the injected function, and of its result only the panel is used.
   */
  private choosePanel(): Observable<Panel> {
    return this.dialogs
      .open<PanelSearchResult>(this.loadDialog, { header: 'Taste auswählen', width: '80vw', height: '80vh' })
      .pipe(map(({ panel }) => panel));
  }
}
