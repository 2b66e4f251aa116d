import { Injectable, inject } from '@angular/core';
import { EMPTY, type Observable, catchError, concat, defer, forkJoin, ignoreElements, map, of, switchMap, tap, throwError } from 'rxjs';
import type { Place } from '../../core/boards/empty-places';
import { ProgressDialogService } from '../../core/dialogs/progress/progress-dialog.service';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { DraggedAllocationService } from './dragged-allocation.service';
import { DraggedEmptyService } from './dragged-empty.service';
import { DraggedPanelService } from './dragged-panel.service';
import { PanelDropHandler } from './panel-drop-handler';
import type { DropDestination, PanelMovePlan } from './panel-move-plan';

type AnyHandler = Pick<PanelDropHandler<unknown>, keyof PanelDropHandler<unknown>>;

/** Of half a swap. */
interface Outcome {
  readonly takeBack: Observable<void>;
  readonly error?: unknown;
}

/** Carries out what somebody wants who has dropped a tile. */
@Injectable({ providedIn: 'root' })
export class PanelDropService {
  private readonly draggedPanelService = inject(DraggedPanelService);
  private readonly draggedAllocationService = inject(DraggedAllocationService);
  private readonly draggedEmptyService = inject(DraggedEmptyService);
  private readonly progressDialogService = inject(ProgressDialogService);
  private readonly toastService = inject(ToastService);

  /**
   * Within the board, and within the editing space beside it, the two things change places. From one to the other the
   * dragged thing is copied, and replaces what was there.
   *
   * Gives one empty value when it is done, and none when nothing was to be done.
   */
  apply(plan: PanelMovePlan): Observable<void> {
    if (plan.isSamePosition || !this.isAllowed(plan)) return EMPTY;
    const source = this.handlerFor(plan);
    const destination = this.handlerFor(plan.destination);
    const staysInArea = plan.startsInEditingSpace === plan.endsInEditingSpace;
    const work = staysInArea ? this.swap(source, destination, plan) : this.replace(source, destination, plan);
    this.progressDialogService.show('Operationen ausführen', { autoCloseOnSuccess: 0 });
    return concat(work.pipe(ignoreElements()), of(undefined));
  }

  /** People are told what they may not do. */
  isAllowed(plan: PanelMovePlan): boolean {
    const source = this.handlerFor(plan);
    const destination = this.handlerFor(plan.destination);
    const staysInArea = plan.startsInEditingSpace === plan.endsInEditingSpace;
    const refused = [source, destination].find((handler) => !handler.canBeMoved());
    if (!refused && (staysInArea || destination.canBeDeleted())) return true;
    (refused ?? destination).movingForbiddenToast();
    return false;
  }

  /** Half a swap is taken back: one of the two would lie under the other, where nobody finds it. */
  private swap(source: AnyHandler, destination: AnyHandler, plan: PanelMovePlan): Observable<unknown> {
    const { destinationPosition: to, sourcePosition: from } = plan;
    const moving = (start: Place, end: Place) => (handler: AnyHandler) => ({
      move: handler.move(end.row, end.column),
      takeBack: defer(() => handler.move(start.row, start.column)),
    });
    const moves = [
      ...(plan.panel ? [source] : this.pathsAt(from, plan)).map(moving(from, to)),
      ...[...(plan.destination.panel ? [destination] : []), ...this.pathsAt(to, plan)].map(moving(to, from)),
    ];
    const outcomes = moves.map(({ move, takeBack }) =>
      move.pipe(
        map((): Outcome => ({ takeBack })),
        catchError((error: unknown) => of<Outcome>({ takeBack: EMPTY, error })),
      ),
    );
    return forkJoin(outcomes).pipe(
      switchMap((results) => {
        const failed = results.find(({ error }) => error);
        if (!failed) return of(undefined);
        return concat(
          ...results.map((result) => result.takeBack.pipe(ignoreElements())),
          throwError(() => failed.error),
        );
      }),
    );
  }

  /** One after the other. What has gone comes back when the rest fails. */
  private replace(source: AnyHandler, destination: AnyHandler, plan: PanelMovePlan): Observable<unknown> {
    const { sourcePosition: from, destinationPosition: to } = plan;
    const replaced = [...(plan.destination.panel ? [destination] : []), ...this.pathsAt(to, plan)];
    const copied = plan.panel ? [source] : this.pathsAt(from, plan);
    const deleted: AnyHandler[] = [];
    const deletions = replaced.map((each) => each.delete().pipe(tap({ complete: () => deleted.push(each) })));
    const copies = copied.map((each) => each.copy(to.row, to.column));
    return concat(...deletions, ...copies).pipe(
      catchError((error: unknown) =>
        concat(
          ...deleted.map((each) => each.restore().pipe(ignoreElements())),
          throwError(() => error),
        ),
      ),
    );
  }

  /** Where several people start on the same learning path, their tiles cover each other and look like one. */
  private pathsAt({ row, column }: Place, { allocations }: PanelMovePlan): AnyHandler[] {
    return allocations
      .filter(({ position }) => position.row === row && position.column === column)
      .map((allocation) => this.handlerFor({ allocation }));
  }

  private handlerFor({ panel, allocation, empty }: DropDestination): AnyHandler {
    const { toastService } = this;
    if (panel) return new PanelDropHandler(this.draggedPanelService, toastService, panel);
    if (allocation) return new PanelDropHandler(this.draggedAllocationService, toastService, allocation);
    return new PanelDropHandler(this.draggedEmptyService, toastService, empty ?? { row: -1, column: -1 });
  }
}
