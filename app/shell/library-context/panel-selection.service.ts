import { Injectable, Injector, inject } from '@angular/core';
import { DialogService } from 'primeng/dynamicdialog';
import { type Observable, from, map, switchMap } from 'rxjs';
import { PanelService } from '../../core/boards/panel.service';
import { DialogOpener } from '../../core/dialogs/dialog-opener';
import type { SelectedPanel } from '../../core/resources/learning-paths/learning-path-bridge';
import { PANEL_SEARCH_DIALOG, type PanelSearchResult } from '../../core/boards/panel-search-dialog';
import { LEARNING_SYSTEM } from '../../model/board/name-tree-node';
import type { Panel } from '../../model/board/panel';

/** Has a panel of the learning contents picked. */
@Injectable({ providedIn: 'root' })
export class PanelSelectionService {
  private readonly panelService = inject(PanelService);
  private readonly loadDialog = inject(PANEL_SEARCH_DIALOG);
  private readonly opener = new DialogOpener(Injector.create({ providers: [DialogService], parent: inject(Injector) }).get(DialogService));

  selectPanel(): Observable<SelectedPanel> {
    return this.choosePanel().pipe(
      switchMap(({ id, name }) =>
        this.panelService.getNameTree().pipe(
          map((roots) => {
            const branch = roots.find((root) => root.name === LEARNING_SYSTEM)?.getBranch(id);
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

  private choosePanel(): Observable<Panel> {
    return from(this.loadDialog()).pipe(
      switchMap((dialog) => this.opener.open<PanelSearchResult>(dialog, 'Taste auswählen', undefined, '80vw', '80vh')),
      map(({ panel }) => panel),
    );
  }
}
