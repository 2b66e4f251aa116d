/*
 * Turns a learning path and the progress of its units into the tiles of the level that navigation
 * currently shows, and opens what a touched tile stands for. The unit ids drive the progress
 * request; its answer becomes a map by unit id, from which visible units, locks, next tile and the
 * text for an empty level are derived as signals. The board calls back through `open` and reports
 * touches on locked tiles through `refused`, which makes progress be read again. Opening a panel
 * also ends in a reload, so the tiles follow what was done.
 */
import { ChangeDetectionStrategy, Component, DestroyRef, computed, inject, input } from '@angular/core';
import { rxResource, takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import {
  EMPTY,
  type Observable,
  Subject,
  catchError,
  concatMap,
  merge,
  of,
  skip,
  startWith,
  switchMap,
  takeUntil,
  tap,
  throwError,
} from 'rxjs';
import { showFailure } from '../../core/dialogs/toast/request-failure';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { LearningPathBridge } from '../../core/resources/learning-paths/learning-path-bridge';
import { LearningPathNavigationService } from '../../core/resources/learning-paths/learning-path-navigation.service';
import { LearningProgressService } from '../../core/resources/learning-paths/learning-progress.service';
import type { LearningPath } from '../../model/learning-paths/learning-path';
import type { UnitProgress } from '../../model/learning-paths/unit-progress';
import { PanelColorPresets } from '../../model/options/panel-color-presets';
import { LoadStateComponent } from '../../shell/loading/load-state.component';
import { subUnitsByParent } from '../unlock-events';
import { type BoardTile, nextTile } from './board-tile';
import { LearningBoardComponent } from './learning-board.component';
import { openConditions, shownProgresses } from './locked-units';
import { openPanel } from './panel-opening';
import { buildUnlockGraph, filterUnlockedUnits, sortTopologically, unitsOfLevel } from './unit-order';

/** "dynamic": only what can be done now, and what that opens. */
export type PathViewMode = 'all' | 'dynamic';

/** One level of a learning path: what is done, what comes next, and what is still locked. */
@Component({
  selector: 'learningpath-learning-path-display',
  imports: [LearningBoardComponent, LoadStateComponent],
  template: `
    @if (progresses.hasValue()) {
      <learningpath-board
        [tiles]="tiles()"
        [name]="name()"
        [nextId]="nextId()"
        [allocationColors]="allocationColors"
        [emptiness]="emptiness()"
        [open]="open"
        (refused)="refusals$.next()"
      />
    } @else if (progresses.error()) {
      <frontend-load-state state="failed" text="Das kann gerade nicht gezeigt werden." (retry)="progresses.reload()" />
    } @else {
      <frontend-load-state state="loading" />
    }
  `,
  styles: `
    :host {
      display: grid;
      min-height: 0;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LearningPathDisplayComponent {
  private readonly progressService = inject(LearningProgressService);
  private readonly learningPathNavigationService = inject(LearningPathNavigationService);
  private readonly learningpathBridge = inject(LearningPathBridge);
  private readonly toastService = inject(ToastService);
  private readonly destroyRef = inject(DestroyRef);

  readonly learningPath = input.required<LearningPath>();
  readonly viewMode = input.required<PathViewMode>();

  protected readonly allocationColors = PanelColorPresets.lightBlue;
  private readonly units = computed(() => this.learningPath().units);
  /**
   * Compared by content: a new path object with the same ids, say `[3, 5]` again, doesn't restart
   * the request and its stream, whereas `[5, 3]` does.
   */
  private readonly unitIds = computed(() => this.units().map(({ id }) => id), { equal: areSame });
  /** Somebody has touched a locked tile. */
  protected readonly refusals$ = new Subject<void>();
  protected readonly progresses = rxResource({
    params: this.unitIds,
    // One stream lives as long as the ids stay the same. `startWith` causes the first request,
    // turn 0; each ended session or refusal adds another. `concatMap` runs them one after the
    // other, so an older answer can't replace a newer one. An error in turn 0 ends the stream and
    // is shown; a later one becomes `EMPTY`, which keeps the last value and goes on listening.
    stream: ({ params: unitIds }) =>
      // Who comes back from a unit may be here before its last page has been counted.
      merge(this.progressService.sessionEnded$, this.refusals$).pipe(
        startWith(undefined),
        // What is shown stays where nothing newer can be had.
        concatMap((_, turn) =>
          this.progressService.getUnitProgresses(unitIds).pipe(catchError((error: unknown) => (turn ? EMPTY : throwError(() => error)))),
        ),
        tap({
          // Reached by a failure of turn 0 alone, as later ones are swallowed above.
          error: (error: unknown) => showFailure(this.toastService, 'Der Fortschritt konnte nicht geladen werden.', error),
        }),
      ),
  });
  readonly isOnItsWay = computed(() => !this.progresses.hasValue() && !this.progresses.error());
  /**
   * Empty until the first answer is there. A unit without an entry counts as not completed.
   */
  private readonly progressById = computed(
    () => new Map((this.progresses.hasValue() ? this.progresses.value() : []).map((progress) => [progress.unitId, progress])),
  );

  /**
   * `requireSync` throws unless the observable emits on subscription. `skip(1)` in `openPanel`
   * relies on the same behaviour.
   */
  private readonly shownUnitId = toSignal(this.learningPathNavigationService.childUnitsNavigation$, { requireSync: true });
  /**
   * The graph spans just the units of this level, but the filter also gets the whole path. With
   * "all", progress isn't read here, so new progress doesn't sort the units again.
   */
  private readonly visibleUnits = computed(() => {
    const units = unitsOfLevel(this.units(), this.shownUnitId());
    const graph = buildUnlockGraph(units);
    const isDynamic = this.viewMode() === 'dynamic';
    return sortTopologically(isDynamic ? filterUnlockedUnits(units, graph, this.progressById(), this.units()) : units, graph);
  });

  protected readonly name = computed(() => {
    const shown = this.units().find(({ id }) => id === this.shownUnitId());
    // `||` rather than `??`: an empty unit name falls back to the path's name too, as does an id
    // that no unit has.
    return shown?.name || `Lernpfad. ${this.learningPath().name}`;
  });
  /**
   * The lookups are built from all units of the path, not the visible ones, so a condition set by
   * a unit that is filtered out still locks its target.
   */
  protected readonly tiles = computed(() => {
    const subUnits = subUnitsByParent(this.units());
    const conditions = openConditions(this.units(), this.progressById());
    const progresses = shownProgresses(this.units(), this.progressById());
    return this.visibleUnits().map(({ id, name, referenceType, referenceId }): BoardTile => ({
      id,
      name,
      referenceType,
      referenceId: Number(referenceId),
      progress: progresses.get(id),
      subUnits: subUnits.get(id),
      openConditions: conditions.get(id),
    }));
  });
  /** Why there is nothing to do: what is done isn't shown to everybody. */
  protected readonly emptiness = computed(() => {
    const units = unitsOfLevel(this.units(), this.shownUnitId());
    // Has to come before `every`, which is true for an empty list and would praise somebody for a
    // level without units.
    if (units.length === 0) return 'Hier gibt es noch nichts zu lernen.';
    const isDone = units.every(({ id }) => this.progressById().get(id)?.completed);
    return isDone ? 'Geschafft! Du hast hier alles erledigt.' : 'Gerade gibt es hier nichts zu tun. Später geht es weiter.';
  });
  /**
   * With tile 1 done, 2 locked and 3 open, this is 3; once 3 is done too, it is 2. With everything
   * done it is `undefined`, and the board doesn't scroll.
   */
  protected readonly nextId = computed(() => nextTile(this.tiles())?.id);

  /**
   * An arrow function, because the board calls it detached from this component. The reference type
   * is checked before the sub-units, so these matter just for the remaining types.
   */
  protected readonly open = ({ id, referenceType, referenceId, progress, subUnits }: BoardTile): Observable<unknown> => {
    if (referenceType === 'learningpath') void this.learningPathNavigationService.learningPathForUser(referenceId);
    else if (referenceType === 'subfolder') this.learningPathNavigationService.navigateToFolder(referenceId);
    else if (subUnits?.length) this.learningPathNavigationService.navigateToNavigationGrid(id);
    else return this.openPanel(referenceId, progress).pipe(tap(() => this.progresses.reload()));
    // The board takes `false` alone as not having got there; `undefined` counts as arrived, so the
    // scan isn't resumed.
    return of(undefined);
  };

  private openPanel(panelId: number, progress: UnitProgress | undefined): Observable<unknown> {
    const { navigation, panelNavigationInfo } = this.learningpathBridge;
    // The stops stand before `switchMap`, so they end the wait for the panel's info, but not an
    // opening that has begun. Without `skip(1)`, the value emitted on subscription would end the
    // request at once.
    return panelNavigationInfo.request(panelId).pipe(
      // Whoever has gone back or home meanwhile isn't called back, and can open something else.
      takeUntil(this.learningPathNavigationService.childUnitsNavigation$.pipe(skip(1))),
      takeUntilDestroyed(this.destroyRef),
      switchMap((info) => openPanel(navigation, panelId, info, startPage(progress))),
    );
  }
}

/** Counted from 0. Whoever has stopped goes on where he was, but answers tasks from the start. */
function startPage(progress: UnitProgress | undefined): number {
  // A furthest page of 4 gives index 3. `Math.max` turns the -1 of a unit with furthest page 0
  // into 0.
  return progress && !progress.completed && !progress.hasTasks ? Math.max(0, progress.furthestPage - 1) : 0;
}

function areSame(ids: readonly number[], others: readonly number[]): boolean {
  // The lengths are compared first, since `every` alone would accept `[1]` against `[1, 2]`.
  return ids.length === others.length && ids.every((id, index) => id === others[index]);
}
