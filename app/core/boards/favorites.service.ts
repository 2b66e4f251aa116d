/*
 * Holds the favorites in one subject from which pages read and to which answers of the core
 * service are applied. Loading replaces the whole list, while the other changes send their request
 * first and then derive a new list from the current one through publish. The list starts empty,
 * and deleting by board looks up its ids there, so loadFavorites has to be answered before that
 * finds anything.
 */
import { Injectable, inject } from '@angular/core';
import { BehaviorSubject, type Observable, distinctUntilChanged, forkJoin, map, of, switchMap, tap } from 'rxjs';
import type { Panel } from '../../model/board/panel';
import { Favorite } from '../../model/favorites/favorite';
import type { FavoriteRecord } from '../../model/mappers/records/favorite.record';
import { mapToVoid } from '../platform/cache/map-to-void';
import { CoreHttpService } from '../platform/http/core-http.service';
import { DtoMapperService } from '../resources/mappers/dto-mapper.service';
import { ModelMapperService } from '../resources/mappers/model-mapper.service';
import { GridService } from './grid.service';

/** The boards that staff keep at hand. The list changes only after the core service has agreed. */
@Injectable({ providedIn: 'root' })
export class FavoritesService {
  private readonly coreHttpService = inject(CoreHttpService);
  private readonly modelMapper = inject(ModelMapperService);
  private readonly dtoMapper = inject(DtoMapperService);
  private readonly gridService = inject(GridService);
  private readonly list$ = new BehaviorSubject<Favorite[]>([]);

  /** The last try to make one may have succeeded although its answer got lost. */
  private mayBeMore = false;

  readonly favorites$: Observable<Favorite[]> = this.list$.asObservable();

  loadFavorites(): Observable<Favorite[]> {
    return this.coreHttpService.getBasic<FavoriteRecord[]>('favorites').pipe(
      map((answer) => answer.map((record) => this.modelMapper.fromFavoriteResponse(record))),
      tap((favorites) => this.list$.next(favorites)),
    );
  }

  createFavorite(favorite: Favorite): Observable<Favorite[]> {
    // Prepared here but subscribed to further down, so that no POST goes out when a rename is
    // enough.
    const create$ = this.coreHttpService
      .postData<FavoriteRecord>('favorites', this.dtoMapper.fromFavorite(favorite))
      .pipe(map((answer) => this.publish((list) => [...list, this.modelMapper.fromFavoriteResponse(answer)])));
    // The empty list finds nothing and leads straight to the POST. After a failure the stored list
    // is fetched first: an entry with the same gridId is renamed, and without one the POST is sent
    // after all.
    const made$ = this.mayBeMore ? this.loadFavorites() : of([]);
    return made$.pipe(
      map((list) => list.find(({ gridId }) => gridId === favorite.gridId)),
      switchMap((made) => (made ? this.updateFavorite(made.id, favorite.name) : create$)),
      tap({ next: () => (this.mayBeMore = false), error: () => (this.mayBeMore = true) }),
    );
  }

  /**
   * Puts a new Favorite in place of the old one, so lists handed out earlier keep the old name.
   */
  updateFavorite(id: number, name: string): Observable<Favorite[]> {
    const renamed = (favorite: Favorite) => (favorite.id === id ? new Favorite(id, name, favorite.gridId) : favorite);
    return this.coreHttpService.patchData(`favorites/${id}`, { name }).pipe(map(() => this.publish((list) => list.map(renamed))));
  }

  deleteFavorite(id: number): Observable<Favorite[]> {
    return this.coreHttpService
      .delete(`favorites/${id}`)
      .pipe(map(() => this.publish((list) => list.filter((favorite) => favorite.id !== id))));
  }

  deleteFavoriteForGrid(gridId: number): Observable<Favorite[]> {
    // Noted before the requests, so that exactly the favorites that were deleted leave the list,
    // even if it has changed by the time of the answers.
    const ids = this.list$.value.filter((favorite) => favorite.gridId === gridId).map(({ id }) => id);
    // forkJoin completes without a value for an empty array, so the caller would get no list.
    if (!ids.length) return of(this.list$.value);
    return forkJoin(ids.map((id) => this.coreHttpService.delete(`favorites/${id}`).pipe(mapToVoid()))).pipe(
      map(() => this.publish((list) => list.filter(({ id }) => !ids.includes(id)))),
    );
  }

  /** Follows the list. */
  isFavorite(gridId: number): Observable<boolean> {
    // A change that leaves the answer as it was, such as a rename, emits nothing.
    return this.list$.pipe(
      map((list) => list.some((favorite) => favorite.gridId === gridId)),
      distinctUntilChanged(),
    );
  }

  /** The text on the tile that leads to the board, else "Ebene" and its id. */
  getNameRecommendation(gridId: number): Observable<string> {
    // For the root no panel is looked up. An empty text counts like a missing one and gives the
    // name with the id, such as "Ebene 17".
    return this.gridService.isRoot(gridId).pipe(
      switchMap((isRoot) => (isRoot ? of(undefined) : this.gridService.getParentPanel(gridId))),
      map((panel) => (panel && firstText(panel)) || `Ebene ${gridId}`),
    );
  }

  /**
   * Applies the change to the list as it is when the answer arrives, not as it was when the
   * request was sent, so overlapping answers don't undo each other.
   */
  private publish(change: (list: Favorite[]) => Favorite[]): Favorite[] {
    const changed = change(this.list$.value);
    this.list$.next(changed);
    return changed;
  }
}

/**
 * Cells without texts are passed over: texts of [] and ['Trinken'] give 'Trinken'. Without a
 * descriptor, or without any text, the result is undefined.
 */
function firstText(panel: Panel): string | undefined {
  const cells = panel.panelContentDescriptors[0]?.layoutContent.cells ?? [];
  return cells.flatMap(({ content }) => content.textContents)[0]?.text;
}
