import { Injectable, inject } from '@angular/core';
import { EMPTY, type Observable, map, switchMap } from 'rxjs';
import { PanelService } from '../../core/boards/panel.service';
import type { SelectedPanel } from '../../core/learning-paths/learning-path-bridge';
import type { Panel } from '../../model/board/panel';

/** The top entry of the tree of panel names below which the learning contents hang. */
const LEARNING_SYSTEM = 'Lernsystem';

/** Has a panel of the learning contents picked. */
@Injectable({ providedIn: 'root' })
export class PanelSelectionService {
  private readonly panelService = inject(PanelService);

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

  /** The dialog for it is still to come: as if it had been closed. */
  protected choosePanel(): Observable<Pick<Panel, 'id' | 'name'>> {
    return EMPTY;
  }
}
