import { Injectable, inject } from '@angular/core';
import { type Observable, catchError, finalize, map, of, switchMap, tap, throwError } from 'rxjs';
import { DateTimeProvider } from '../../core/platform/date-time/date-time-provider';
import { isMissing } from '../../core/platform/http/is-missing';
import { type Place, isFree } from '../../core/boards/empty-places';
import { GridService } from '../../core/boards/grid.service';
import { GridViewEntryService } from '../../core/boards/grid-view-entry.service';
import { HalfMadePanels } from '../../core/boards/half-made-panels';
import { PanelService } from '../../core/boards/panel.service';
import { CoreHttpService } from '../../core/platform/http/core-http.service';
import type { Panel } from '../../model/board/panel';
import { LongWork } from '../../core/dialogs/long-work';

/** A free place of a board. */
export interface EmptySpot extends Place {
  parentGridId: number;
}

/** The ways in which a free place gets a panel. */
@Injectable({ providedIn: 'root' })
export class PanelCreation {
  private readonly panelService = inject(PanelService);
  private readonly gridService = inject(GridService);
  private readonly gridViewEntryService = inject(GridViewEntryService);
  private readonly dateTimeProvider = inject(DateTimeProvider);
  private readonly longWork = inject(LongWork);
  private readonly halfMadePanels = inject(HalfMadePanels);
  private readonly coreHttpService = inject(CoreHttpService);

  /** Others may have filled the place since the board was read. Of a board that was deleted nothing is free. */
  isStillFree(spot: EmptySpot): Observable<boolean> {
    return this.gridService.getById(spot.parentGridId, true).pipe(
      // As it was offered: what a view shows on other days leaves the place free today.
      switchMap((grid) => this.gridViewEntryService.mergeViews(grid, true, this.dateTimeProvider.currentDate)),
      map((grid) => isFree(grid, spot)),
      catchError((error: unknown) => (isMissing(error) ? of(false) : throwError(() => error))),
    );
  }

  create(spot: EmptySpot): Observable<Panel> {
    return this.panelService.createPanel(spot);
  }

  /** Makes a panel from a package. */
  unpack(file: File, spot: EmptySpot): Observable<Panel> {
    const unpacked = this.create(spot).pipe(
      switchMap(({ id }) => {
        this.halfMadePanels.add(id);
        return this.panelService.importKspPackage(id, file).pipe(
          catchError((error: unknown) => this.takeBack(id, error)),
          finalize(() => this.halfMadePanels.remove(id)),
        );
      }),
    );
    return this.longWork.during(unpacked);
  }

  /** @param includeAll with the boards behind the panel */
  copy(sourcePanelId: number, spot: EmptySpot, includeAll: boolean): Observable<Panel> {
    const { column, row, parentGridId } = spot;
    return this.coreHttpService
      .postData<{ data: { id: number } }>('panels/copy', { column, row, parentGridId, includeAll, sourcePanelId })
      .pipe(switchMap(({ data }) => this.panelService.getById(data.id)));
  }

  move(sourcepanelId: number, { column, row, parentGridId }: EmptySpot): Observable<Panel> {
    // The service spells the id so here, and differently for copies.
    return this.coreHttpService.putData('panels/move', { sourcepanelId, column, row, parentGridId }).pipe(
      tap(() => this.panelService.invalidateCacheForPanel(sourcepanelId)),
      switchMap(() => this.panelService.getById(sourcepanelId)),
    );
  }

  /** The place looks free: an empty panel left on it would lie under the next one. */
  private takeBack(id: number, error: unknown): Observable<never> {
    return this.panelService.deletePanelByID(id).pipe(
      // What has cut off the file cuts off this, too.
      catchError(() => of(this.panelService.takeAway(id))),
      switchMap(() => throwError(() => error)),
    );
  }
}
