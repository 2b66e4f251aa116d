import { DOCUMENT, Injectable, NgZone, inject } from '@angular/core';
import {
  EMPTY,
  type Observable,
  catchError,
  concatMap,
  defer,
  delay,
  filter,
  from,
  fromEvent,
  ignoreElements,
  map,
  merge,
  mergeMap,
  of,
  startWith,
  switchMap,
  take,
  takeWhile,
  tap,
  timer,
  toArray,
} from 'rxjs';
import type { Panel } from '../../model/board/panel';
import { picturesIn } from '../../model/contents/pictures-in';
import { KeptSounds } from '../media/sound/kept-sounds';
import { SharedPictures } from '../media/pictures/shared-pictures';
import { outsideZone } from '../platform/browser/outside-zone';
import { DateTimeProvider } from '../platform/date-time/date-time-provider';
import { PolicyHierarchyService } from '../session/rights/policy-hierarchy.service';
import { GridViewEntryService } from './grid-view-entry.service';
import { GridService } from './grid.service';

/** Milliseconds without a touch after which somebody seems to look at the board. */
const QUIET_TIME = 400;

/** Milliseconds that the boards behind a new one have for themselves. */
const SOUNDS_AFTER = 5000;

/** So few pictures are asked for together while somebody may touch the screen at any moment. */
const PICTURES_AT_ONCE = 4;

/**
 * Fetches boards and their pictures before somebody opens them, so that they stand at once. It only prepares: the board
 * that is opened asks the service itself, and shows what its user may see at that moment.
 */
@Injectable({ providedIn: 'root' })
export class BoardsAhead {
  private readonly gridService = inject(GridService);
  private readonly gridViewEntryService = inject(GridViewEntryService);
  private readonly sharedPictures = inject(SharedPictures);
  private readonly dateTimeProvider = inject(DateTimeProvider);
  private readonly policyHierarchyService = inject(PolicyHierarchyService);
  private readonly document = inject(DOCUMENT);
  private readonly zone = inject(NgZone);
  private readonly keptSounds = inject(KeptSounds);

  /** Which pictures came for a board, by its id. */
  private readonly picturesByGrid = new Map<number, readonly string[]>();

  /** For a board that is about to be opened: all it needs, as soon as possible. */
  fetch(gridId: number): void {
    this.load(gridId, Infinity).subscribe();
  }

  /** Completes when all the panels' pictures have come that are to be had. */
  untilShown(panels: readonly Panel[]): Observable<never> {
    return this.loadPictures(panels, Infinity).pipe(ignoreElements());
  }

  /**
   * While nobody touches the screen: one board after the other and none twice, until they would push each other out of the
   * memory for pictures. Goes on until unsubscribed.
   */
  fetchWhileQuiet(gridIds: readonly number[]): Observable<never> {
    const touches$ = ['pointerdown', 'keydown'].map((name) => fromEvent(this.document, name, { capture: true, passive: true }));
    return merge(...touches$).pipe(
      delay(0), // who opens the very board that is being fetched takes over the pictures under way
      startWith(undefined),
      switchMap(() => timer(QUIET_TIME).pipe(switchMap(() => this.loadMissing(gridIds)))),
      ignoreElements(),
      outsideZone(this.zone),
    );
  }

  /** People speak by their board, also where there is no network. */
  fetchSounds(panels: readonly Panel[]): Observable<never> {
    const sounds = panels.flatMap(({ panelContentDescriptors: [face] }) =>
      (face?.layoutContent.cells ?? []).flatMap(({ content }) => content.audioContents.map(({ file }) => file)),
    );
    return timer(SOUNDS_AFTER).pipe(
      switchMap(() => from(new Set(sounds))),
      filter(Boolean),
      concatMap((file) => this.keptSounds.fetch(file).pipe(catchError(() => EMPTY))),
      ignoreElements(),
      outsideZone(this.zone),
    );
  }

  private loadMissing(gridIds: readonly number[]): Observable<unknown> {
    return defer(() => {
      let first: string | undefined;
      return from(gridIds).pipe(
        filter((id) => !this.picturesByGrid.get(id)?.every((address) => this.sharedPictures.has(address))),
        concatMap((id) => this.load(id, PICTURES_AT_ONCE)),
        tap(([picture]) => (first ??= picture)),
        takeWhile(() => !first || this.sharedPictures.has(first)),
      );
    });
  }

  /** Gives the pictures that came. Whoever opens the board learns what went wrong. */
  private load(gridId: number, picturesAtOnce: number): Observable<string[]> {
    return defer(() => this.zone.run(() => this.gridService.getById(gridId))).pipe(
      switchMap((grid) => this.gridViewEntryService.mergeViews(grid, true, this.dateTimeProvider.currentDate)),
      switchMap(({ panels }) => this.loadPictures(panels, picturesAtOnce)),
      toArray(),
      tap((pictures) => this.picturesByGrid.set(gridId, pictures)),
      catchError(() => EMPTY),
    );
  }

  private loadPictures(panels: readonly Panel[], atOnce: number): Observable<string> {
    const addresses = panels
      .filter((panel) => this.policyHierarchyService.may('Read', panel))
      .flatMap(({ panelContentDescriptors: [face] }) => face?.layoutContent.cells.flatMap(({ content }) => picturesIn(content)) ?? []);
    const load = (address: string) =>
      this.sharedPictures.has(address)
        ? of(address)
        : this.sharedPictures.load(address).pipe(
            take(1),
            map(() => address),
            catchError(() => EMPTY),
          );
    return from(new Set(addresses)).pipe(mergeMap(load, atOnce));
  }
}
