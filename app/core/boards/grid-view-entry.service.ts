import { HttpErrorResponse } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { type Observable, Subject, catchError, forkJoin, map, of, tap, throwError } from 'rxjs';
import type { Grid } from '../../model/board/grid';
import type { GridViewEntry } from '../../model/board/grid-view-entry';
import type { Panel } from '../../model/board/panel';
import { mapToVoid } from '../platform/cache/map-to-void';
import { CoreHttpService } from '../platform/http/core-http.service';
import { DisplayTimeService } from './display-time.service';
import type { Place } from './empty-places';
import { GridService } from './grid.service';
import { mergeViews, panelsForGridView } from './merge-views';

/** A rectangle of a board; both ends belong to it. */
export interface SourceArea {
  rowStart: number;
  rowEnd: number;
  columnStart: number;
  columnEnd: number;
}

/** Views that show a part of one board on another. */
@Injectable({ providedIn: 'root' })
export class GridViewEntryService {
  sourceGrid = -1;
  targetGrid = -1;
  sourceData?: SourceArea;

  /** An entry was created: editors reset their selection. */
  readonly resetPositionData$ = new Subject<void>();
  /** Ids of entries that the user wants to time anew or delete. */
  readonly editView$ = new Subject<number>();
  readonly deleteView$ = new Subject<number>();

  private readonly coreHttpService = inject(CoreHttpService);
  private readonly gridService = inject(GridService);
  private readonly displayTimeService = inject(DisplayTimeService);

  /** The board with the panels of its views. With the filter only those that are shown on the day (at 00:00), today without one. */
  mergeViews(grid: Grid, filterByDisplayTime = false, day?: Date): Observable<Grid> {
    if (!grid.gridViewEntries.length) return of(grid);
    const isShown = (displayTime: string) =>
      !filterByDisplayTime || this.displayTimeService.shouldBeDisplayed(this.displayTimeService.createDisplayTimeData(displayTime), day);
    const sourceIds = new Set(grid.gridViewEntries.map(({ sourceGridId }) => sourceGridId));
    return forkJoin([...sourceIds].map((id) => this.loadSource(id))).pipe(map((sources) => mergeViews(grid, sources.flat(), isShown)));
  }

  getPanelsForGridView(grids: Grid[], entry: GridViewEntry): Panel[] {
    return panelsForGridView(grids, entry);
  }

  setSourceGrid(id: number): void {
    this.sourceGrid = id;
  }

  setTargetGrid(id: number): void {
    this.targetGrid = id;
  }

  setSourceData(area: SourceArea | undefined): void {
    this.sourceData = area;
  }

  /** Shows the chosen area of the source on the target. */
  createGridViewEntry({ row, column }: Place, displayTime?: string | null): Observable<void> {
    if (this.sourceGrid <= 0 || this.targetGrid <= 0 || !this.sourceData) {
      return throwError(() => new Error('Grids not defined'));
    }
    const area = this.sourceData;
    const { rowStart, rowEnd, columnStart, columnEnd } = area;
    return this.coreHttpService
      .postData('grid-view-entries', {
        sourceGridId: this.sourceGrid,
        targetGridId: this.targetGrid,
        sourceColumnStart: columnStart,
        sourceColumnEnd: columnEnd,
        sourceRowStart: rowStart,
        sourceRowEnd: rowEnd,
        targetColumn: column,
        targetRow: row,
        displayTime: displayTime ?? undefined,
      })
      .pipe(
        tap(() => {
          if (this.sourceData === area) this.sourceData = undefined; // else the next one has been chosen by now
          this.resetPositionData$.next();
        }),
        mapToVoid(),
      );
  }

  deleteGridViewEntry(id: number): Observable<void> {
    return this.coreHttpService.delete(`grid-view-entries/${id}`).pipe(mapToVoid());
  }

  editGridViewEntryDisplayTime(id: number, displayTime: string | null): Observable<void> {
    return this.coreHttpService.putData(`grid-view-entries/${id}/time`, { displayTime }).pipe(mapToVoid());
  }

  /** A board that was deleted, or isn't for somebody, shows him nothing, but must not take those with it that have a view of it. */
  private loadSource(id: number): Observable<Grid[]> {
    return this.gridService.getById(id).pipe(
      map((source) => [source]),
      catchError((error: unknown) => {
        if (error instanceof HttpErrorResponse && [403, 404].includes(error.status)) return of([]);
        throw error;
      }),
    );
  }
}
