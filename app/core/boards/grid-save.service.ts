import { Injectable, inject } from '@angular/core';
import { type Observable, map, of, switchMap, tap } from 'rxjs';
import type { GridAccessibilitySettings } from '../../model/board/grid-accessibility-settings';
import type { GridSettingsRequest } from '../../model/mappers/records/grid.record';
import { NavigationMode } from '../../model/options/navigation-mode';
import { mapToVoid } from '../platform/cache/map-to-void';
import { CoreHttpService } from '../platform/http/core-http.service';
import { GridService } from './grid.service';
import { NavigationService } from '../navigation/navigation.service';
import { PanelService } from './panel.service';

/** Saves boards and leads back to them. */
@Injectable({ providedIn: 'root' })
export class GridSaveService {
  private readonly coreHttpService = inject(CoreHttpService);
  private readonly gridService = inject(GridService);
  private readonly panelService = inject(PanelService);
  private readonly navigationService = inject(NavigationService);

  /** Panels outside a smaller board stay stored. */
  updateGrid(
    id: number,
    rows: number,
    columns: number,
    editingRows: number,
    editingColumns: number,
    gridAccessibilitySettings: GridAccessibilitySettings,
  ): Observable<void> {
    const request: GridSettingsRequest = { rows, cols: columns, editingRows, editingColumns, gridAccessibilitySettings };
    return this.coreHttpService.putData(`grids/${id}`, request).pipe(
      tap(() => this.gridService.invalidateCache(id)),
      mapToVoid(),
    );
  }

  /** Takes a board that was created for nothing off the panel that leads to it; gives whether there was one. */
  deleteAsSubgrid(gridId: number): Observable<boolean> {
    return this.gridService.getParentPanel(gridId).pipe(
      switchMap((leading) => {
        if (!leading) return of(false);
        return this.panelService.deleteNavigationGrid(leading.id).pipe(
          tap(() => this.gridService.invalidateCache(leading.parentGridId)),
          map(() => true),
        );
      }),
    );
  }

  /** Has the core service take over what changed in its neighbours. */
  syncData(): Observable<void> {
    return this.coreHttpService.postData('admin/sync', {}).pipe(mapToVoid());
  }

  /** Without a board to the home board. */
  navigateBackToGrid(gridId: number | undefined): Promise<boolean> {
    return gridId
      ? this.navigationService.navigateToGrid(gridId, NavigationMode.NAVIGATION_SLEEP)
      : this.navigationService.navigateToHome();
  }
}
