import { HttpParams } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { BehaviorSubject, type Observable, catchError, defer, filter, map, merge, of, switchMap, tap, throwError } from 'rxjs';
import { orGone } from '../platform/http/or-gone';
import type { Grid } from '../../model/board/grid';
import type { GridDesign } from '../../model/board/grid-design';
import { MetaInfoDisplay } from '../../model/board/meta-info-display';
import type { Panel } from '../../model/board/panel';
import type { GridAnswer } from '../../model/mappers/records/grid.record';
import { IdCache } from '../platform/cache/id-cache';
import { mapToVoid } from '../platform/cache/map-to-void';
import { ValueCache } from '../platform/cache/value-cache';
import { CoreHttpService } from '../platform/http/core-http.service';
import { ModelMapperService } from '../resources/mappers/model-mapper.service';
import { RequestMapperService } from '../resources/mappers/request-mapper.service';
import type { EditCheckResult } from './edit-check-result';
import { type Place, emptyPlaces } from './empty-places';
import { NavigationService } from '../navigation/navigation.service';
import { loggedWithRequest } from '../platform/http/logged-with-request';
import { ParentGridCache } from './parent-grid-cache';

/** The board last opened. */
export interface LatestGridInfo {
  id: number;
  /** "lern": a board of the learning management. */
  context: 'dadez' | 'lern';
  /** Milliseconds since the epoch. */
  timestamp: number;
}

/** Reads boards. Answers are shared for a moment, so that many may ask at once. */
@Injectable({ providedIn: 'root' })
export class GridService {
  readonly GridsUrl = 'grids';

  /** The user's home board once it has been asked for; -1 before. */
  rootGridId = -1;

  private readonly coreHttpService = inject(CoreHttpService);
  private readonly modelMapper = inject(ModelMapperService);
  private readonly requestMapper = inject(RequestMapperService);
  private readonly navigationService = inject(NavigationService);
  private readonly parentGridCache = inject(ParentGridCache);

  private readonly grids = new IdCache<Grid>();
  private readonly rootLookup = new ValueCache<number>(60);
  private readonly dummyLookup = new ValueCache<number>(60);
  private readonly learningManagementLookup = new ValueCache<number>(60);
  private readonly dadezRootLookup = new ValueCache<number>(60);
  /** Several screens ask for the same parent at once; only requests under way are shared. */
  private readonly parentLookups = new IdCache<Grid | undefined>(0);
  private dadezRootGridId = -1;
  private readonly selectedGridInfo$ = new BehaviorSubject<LatestGridInfo | null>(null);

  /** Id of the product's root board, under which the home boards of all users hang. Completes after it. */
  readonly dadezRootGrid$: Observable<number> = defer(() =>
    this.dadezRootGridId > 0 ? of(this.dadezRootGridId) : this.loadDadezRootGridId(),
  ).pipe(filter((id) => id > 0));

  constructor() {
    const { currentGridId$, currentLearningManagementGrid$ } = this.navigationService;
    const latest = (context: LatestGridInfo['context']) => map((id: number): LatestGridInfo => ({ id, context, timestamp: Date.now() }));
    merge(currentGridId$.pipe(latest('dadez')), currentLearningManagementGrid$.pipe(latest('lern')))
      .pipe(filter(({ id }) => id > 0))
      .subscribe(this.selectedGridInfo$);
  }

  /** The flags ask for more: panels in the working area beside the board, and the click counts. */
  getById(id: number, includeOutOfBounds = false, includePanelStatistics = false): Observable<Grid> {
    if (!id) return throwError(() => new Error('Id is not defined'));
    let params = new HttpParams();
    if (includeOutOfBounds) params = params.set('excludePanelsOutOfBounds', 'false');
    if (includePanelStatistics) params = params.set('includePanelStatistics', 'true');
    const request = this.coreHttpService
      .get<GridAnswer>(`${this.GridsUrl}/${id}`, params)
      .pipe(map((answer) => this.modelMapper.fromGridResponse(answer)));
    return includeOutOfBounds || includePanelStatistics ? request : this.grids.getById(id, request);
  }

  /** Forgets one board, or all. */
  invalidateCache(id?: number): void {
    this.grids.invalidate(id);
  }

  wasEditedSinceAccess(grid: Grid, accessTime: Date): Observable<EditCheckResult> {
    return this.getById(grid.id).pipe(
      map((fresh) => {
        const editedAt = fresh.meta?.lastEditInformation.editedAt;
        const isLater = !!editedAt && editedAt > accessTime;
        if (isLater) console.log('Edited', 'Access', accessTime, 'Last Edit', editedAt);
        const hasOtherDesign = JSON.stringify(grid.gridDesign) !== JSON.stringify(fresh.gridDesign);
        return { wasEdited: !!fresh.meta && (isLater || hasOtherDesign), meta: new MetaInfoDisplay(fresh.meta) };
      }),
    );
  }

  isRoot(id: number): Observable<boolean> {
    return this.getRootGridId().pipe(map((rootGridId) => rootGridId === Number(id)));
  }

  /**
   * The user's home board. Once it is known the answer comes at once; staff may have given him another one meanwhile, or the
   * terminal, which runs for weeks, so it is looked up anew for the next time.
   */
  getRootGridId(): Observable<number> {
    return defer(() => {
      const found$ = this.findRootGridId();
      if (this.rootGridId <= 0) return found$;
      const known = this.rootGridId;
      found$.subscribe({ error: loggedWithRequest });
      return of(known);
    });
  }

  /** The home board as the service knows it by now. */
  findRootGridId(): Observable<number> {
    return this.rootLookup.get(this.lookUp('root')).pipe(tap((rootGridId) => (this.rootGridId = rootGridId)));
  }

  invalidateRootGridId(): void {
    this.rootGridId = -1;
    this.rootLookup.invalidate();
  }

  /** The board that holds the panel leading to the given one; absent when there is none or it can't be found out. */
  getParentGrid(id: number): Observable<Grid | undefined> {
    return defer(() => {
      const known = this.parentGridCache.getParentGrid(id);
      if (known) return of(known.grid);
      if (!Number.isFinite(Number(id))) return of(undefined);
      return this.parentLookups.getById(id, this.loadParentGrid(id));
    });
  }

  /** The panel that leads to the board. */
  getParentPanel(id: number): Observable<Panel | undefined> {
    return this.getParentGrid(id).pipe(map((parent) => parent?.panels.find((panel) => panel.navigationGridId === id)));
  }

  getLearningManagementGridId(): Observable<number> {
    return this.learningManagementLookup.get(this.lookUp('learning-management'));
  }

  /** The board that holds panels without a place of their own, such as those of calendars. */
  getDummyGridId(): Observable<number> {
    return this.dummyLookup.get(this.lookUp('dummy-grid'));
  }

  saveGridDesign(design: GridDesign): Observable<unknown> {
    const body = this.requestMapper.fromGridDesign(design);
    return this.coreHttpService.putData(`${this.GridsUrl}/${design.gridId}/grid-design`, body).pipe(tap(() => this.invalidateCache())); // boards below inherit it
  }

  deleteGridDesign(gridId: number): Observable<void> {
    return this.coreHttpService.delete(`${this.GridsUrl}/${gridId}/grid-design`).pipe(
      mapToVoid(),
      orGone(),
      tap(() => this.invalidateCache()),
    );
  }

  /** The free places of the board, with the working area beside it when asked for. */
  generateEmptyPanels(grid: Grid, withEditingSpace: boolean): Place[] {
    return emptyPlaces(grid, withEditingSpace);
  }

  /** Gives both anew: the board without the panel, the free places with the panel's. */
  replacePanelWithEmptyPanel(grid: Grid, emptyPanels: Place[], panel: Panel): { grid: Grid; emptyPanels: Place[] } {
    return {
      grid: grid.with({ panels: grid.panels.filter(({ id }) => id !== panel.id) }),
      emptyPanels: [...emptyPanels, { row: panel.row, column: panel.column }],
    };
  }

  /** Repeats the latest one to new listeners; null before the first board. */
  getLatestGridInfo(): Observable<LatestGridInfo | null> {
    return this.selectedGridInfo$.asObservable();
  }

  private lookUp(name: string): Observable<number> {
    return this.coreHttpService.getBasic<number>(`${this.GridsUrl}/${name}`);
  }

  private loadDadezRootGridId(): Observable<number> {
    return this.dadezRootLookup.get(this.lookUp('dadez')).pipe(tap((id) => (this.dadezRootGridId = id)));
  }

  private loadParentGrid(id: number): Observable<Grid | undefined> {
    return this.coreHttpService.getBasic<number | null>(`${this.GridsUrl}/parent/${id}`).pipe(
      catchError(() => of(null)),
      switchMap((parentId) => (parentId ? this.loadWithPanelTo(id, parentId) : of(undefined))),
      tap((parent) => parent && this.parentGridCache.addParentGrid(parent, id)),
    );
  }

  /** The panel that leads to a board may be parked in the working area beside its own. */
  private loadWithPanelTo(id: number, parentId: number): Observable<Grid> {
    const leadsThere = ({ panels }: Grid) => panels.some(({ navigationGridId }) => navigationGridId === id);
    return this.getById(parentId).pipe(switchMap((parent) => (leadsThere(parent) ? of(parent) : this.getById(parentId, true))));
  }
}
