import { Injectable, inject } from '@angular/core';
import { type Observable, concat, defer, from, last, map, of, switchMap, tap } from 'rxjs';
import { type Place, isFree } from '../../core/boards/empty-places';
import { GridViewEntryService } from '../../core/boards/grid-view-entry.service';
import { GridService } from '../../core/boards/grid.service';
import { type PanelFilter, PanelService } from '../../core/boards/panel.service';
import { UserService } from '../../core/session/current-user/user.service';
import type { Panel } from '../../model/board/panel';

/** Finds deleted panels and brings them back. */
@Injectable({ providedIn: 'root' })
export class PanelRecycleBinService {
  private readonly panelService = inject(PanelService);
  private readonly gridService = inject(GridService);
  private readonly gridViewEntryService = inject(GridViewEntryService);
  private readonly userGuid = inject(UserService).getGuid();

  /** Panels that are back already, though not yet at their new place. */
  private readonly halfRestored = new Set<number>();

  /** Those deleted last come first. `page` counts from 1; without a board those of all are found. */
  getDeletedPanels(page: number, pageSize: number, name: string, onlyOwn: boolean, gridId?: number): Observable<Panel[]> {
    return this.toFilter(name, onlyOwn, gridId).pipe(
      switchMap((filter) => this.panelService.get({ ...filter, page, pageSize, orderBy: 'lastEditedTime', orderDirection: 'desc' }, true)),
      // Somebody has deleted them anew.
      tap((panels) => panels.forEach(({ id }) => this.halfRestored.delete(id))),
    );
  }

  getDeletedPanelCount(name: string, onlyOwn: boolean, gridId?: number): Observable<number> {
    return this.toFilter(name, onlyOwn, gridId).pipe(switchMap((filter) => this.panelService.getCount(filter, true)));
  }

  /**
   * Also when a learning path or a view lies there, or when the board has become too small to have the place. A panel that
   * somebody else has brought back isn't in its own way.
   */
  isPositionOccupied(panel: Place & Pick<Panel, 'id'>, gridId: number): Observable<boolean> {
    return this.gridService.getById(gridId, true).pipe(
      switchMap((grid) => this.gridViewEntryService.mergeViews(grid)),
      map((grid) => !isFree(grid.with({ panels: grid.panels.filter(({ id }) => id !== panel.id) }), panel)),
    );
  }

  /** After a failure it can be called again: what has been done is not asked for twice. */
  restorePanel(panel: Panel, gridId: number, position?: Place): Observable<void> {
    const { id, parentGridId } = panel;
    return concat(
      defer(() => (this.halfRestored.has(id) ? of(undefined) : this.panelService.restorePanelById(id))).pipe(
        tap(() => this.halfRestored.add(id)),
      ),
      position ? this.panelService.movePanel(id, { row: position.row, column: position.column }) : of(undefined),
      gridId === parentGridId ? of(undefined) : this.panelService.updateParentGrid(id, { parentGridId: gridId }),
    ).pipe(
      last(),
      tap(() => this.halfRestored.delete(id)),
    );
  }

  private toFilter(name: string, onlyOwn: boolean, gridId?: number): Observable<PanelFilter> {
    return from(this.userGuid).pipe(map((userGuid) => ({ name, gridId, editorId: onlyOwn ? userGuid : undefined })));
  }
}
