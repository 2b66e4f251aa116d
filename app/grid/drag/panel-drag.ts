/*
 * Turns the tiles on the current page into CDK drags and carries out what is dropped. An effect
 * keeps one drag for each draggable element. While a drag runs, the pointer is translated into the
 * highlighted place; when it ends, that place becomes the destination. The drop then waits in a
 * queue, reads the board afresh, builds a PanelMovePlan from it, asks before something is
 * replaced, applies the plan and reads the board again.
 */
import { DragDrop, type DragRef } from '@angular/cdk/drag-drop';
import { DestroyRef, Injectable, effect, inject, signal, untracked } from '@angular/core';
import { EMPTY, type Observable, Subject, catchError, concatMap, defer, filter, finalize, of, switchMap } from 'rxjs';
import { type Place, emptyPlaces } from '../../core/boards/empty-places';
import { showFailure } from '../../core/dialogs/toast/request-failure';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { loggedWithRequest } from '../../core/platform/http/logged-with-request';
import { Panel } from '../../model/board/panel';
import { BoardLoader } from '../board/board-loader';
import { BoardState } from '../board/board-state';
import { type BoardTile, BoardTiles } from '../board/board-tiles';
import { DeletionQuestion } from '../panel/deletion-question';
import { DraggedPanelService } from './dragged-panel.service';
import { PanelDropService } from './panel-drop.service';
import { type DropDestination, PanelMovePlan } from './panel-move-plan';
import { placeAt } from './place-at';

/** Milliseconds. A finger that only slips changes nothing for anybody. */
const DRAG_DELAY = { touch: 200, mouse: 0 };

/** Lets editors drag the tiles of a board to other places. */
@Injectable()
export class PanelDrag {
  private readonly state = inject(BoardState);
  private readonly boardTiles = inject(BoardTiles);
  private readonly boardLoader = inject(BoardLoader);
  private readonly dragDrop = inject(DragDrop);
  private readonly draggedPanelService = inject(DraggedPanelService);
  private readonly panelDropService = inject(PanelDropService);
  private readonly deletionQuestion = inject(DeletionQuestion);
  private readonly toastService = inject(ToastService);

  /** Where the tile would land. */
  readonly highlightedPlace = signal<Place | undefined>(undefined);

  /**
   * Keyed by element, so that a tile which is drawn again in the same element keeps its drag.
   */
  private readonly drags = new Map<HTMLElement, DragRef<BoardTile>>();
  /** Each is carried out when the one before is done: it may have filled the same place. */
  private readonly drops$ = new Subject<Observable<unknown>>();
  /**
   * Measured when a drag starts and used for all its moves, which spares a measurement for each of
   * them.
   */
  private boardBox = new DOMRect();

  constructor() {
    // An error from one drop would end this subscription and with it the queue, so the work made
    // in dragEnded catches errors itself.
    this.drops$.pipe(concatMap((drop$) => drop$)).subscribe(); // what was dropped counts, also for those who have gone on
    effect(() => {
      const tiles = this.boardTiles.onPage().filter(({ item }) => this.isDraggable(item));
      // Only the tiles and what isDraggable reads shall run the effect again, not signals read
      // while drags are made or disposed of.
      untracked(() => this.followTiles(tiles));
    });
    // With no tiles left, every remaining drag is disposed of.
    inject(DestroyRef).onDestroy(() => this.followTiles([]));
  }

  private isDraggable(item: BoardTile['item']): boolean {
    return !(item instanceof Panel) || this.draggedPanelService.canBeMoved(item);
  }

  private followTiles(tiles: readonly BoardTile[]): void {
    const elements = new Set(tiles.map(({ element }) => element));
    for (const [element, drag] of this.drags) {
      if (elements.has(element)) continue;
      drag.dispose();
      this.drags.delete(element);
    }
    for (const tile of tiles) {
      const drag = this.drags.get(tile.element) ?? this.makeDraggable(tile.element);
      // Renewed also for a drag that was kept: the handlers read the data when something happens,
      // and so find the latest item instead of the one from the start.
      drag.data = tile;
    }
  }

  private makeDraggable(element: HTMLElement): DragRef<BoardTile> {
    const drag = this.dragDrop.createDrag<BoardTile>(element);
    drag.dragStartDelay = DRAG_DELAY;
    drag.started.subscribe(() => this.dragStarted(drag));
    drag.moved.subscribe(({ pointerPosition }) => this.dragMove(pointerPosition));
    drag.ended.subscribe(() => this.dragEnded(drag));
    this.drags.set(element, drag);
    return drag;
  }

  private dragStarted(drag: DragRef<BoardTile>): void {
    this.state.tileMenu()?.hide();
    // Keeps the end of the drag from counting as a touch. PanelPress switches the tiles on again
    // with the next pointerdown.
    this.state.disablePanels.set(true);
    this.boardBox = this.boardTiles.board()?.getBoundingClientRect() ?? new DOMRect();
    drag.data.element.classList.add('dragged');
  }

  private dragMove(pointer: { x: number; y: number }): void {
    const place = placeAt(pointer, this.boardBox, this.state.size());
    const former = this.highlightedPlace();
    // Many moves fall into the same place. Comparing row and column, not the objects, lets the
    // signal change only when the pointer reaches another place or leaves them all.
    if (place?.row !== former?.row || place?.column !== former?.column) this.highlightedPlace.set(place);
  }

  /** The board is read first: somebody else may have changed it meanwhile. */
  private dragEnded(drag: DragRef<BoardTile>): void {
    const destination = this.highlightedPlace();
    const { item } = drag.data;
    this.highlightedPlace.set(undefined);
    // A tile let go outside the places, or where it already lies, goes back at once without a
    // request. One at row 1, column 2 dropped on row 1, column 2 is such a case.
    if (!destination || isAt(item, destination)) {
      this.reset(drag);
      return;
    }
    const gridId = this.state.grid()?.id; // the next one may be on its way already
    // With defer the board is asked for only when the queue reaches this drop, and so already
    // shows what earlier drops have changed. Until finalize runs, the tile stays where it was let
    // go.
    const drop$ = defer(() => this.boardLoader.refresh(gridId)).pipe(
      switchMap((grid) => {
        const items: readonly BoardTile['item'][] = item instanceof Panel ? grid.panels : grid.learningPathAllocations;
        // The dragged item may be outdated, so the plan starts from its present state, found by
        // id. If it has gone, the error leads to the message below and another reading of the
        // board.
        const current = items.find(({ id }) => id === item.id);
        if (!current) throw new Error('The tile is no longer on the board');
        return this.carryOut(new PanelMovePlan(current, destination, grid, emptyPlaces(grid, this.state.editingSpaceVisible())));
      }),
      switchMap(() => this.boardLoader.refresh(gridId)),
      catchError((error: unknown) => {
        showFailure(
          this.toastService,
          { summary: 'Taste konnte nicht verschoben werden', detail: 'Beim verschieben der Taste ist ein Fehler aufgetreten' },
          error,
        );
        return this.boardLoader.refresh(gridId);
      }),
      catchError(loggedWithRequest),
      finalize(() => this.reset(drag)),
    );
    this.drops$.next(drop$);
  }

  private carryOut(plan: PanelMovePlan): Observable<void> {
    // Crossing the border between board and editing space, in either direction, counts as copying;
    // within one of them the tile is moved and nothing is asked here. From the editing space
    // (true) to the board (false) the two differ, so it is a copy.
    const isCopied = plan.startsInEditingSpace !== plan.endsInEditingSpace;
    if (isCopied && !this.panelDropService.isAllowed(plan)) return EMPTY; // nobody is asked for what he may not do
    // A refusal gives an empty stream, as EMPTY does above: nothing is applied, the board is not
    // read a second time and no error is shown, but the tile is still reset.
    return (isCopied ? this.mayReplace(plan.destination) : of(true)).pipe(
      filter(Boolean),
      switchMap(() => this.panelDropService.apply(plan)),
    );
  }

  /**
   * Only something that lies at the destination is worth a question; an empty place gives true at
   * once.
   */
  private mayReplace({ panel, allocation }: DropDestination): Observable<boolean> {
    if (panel) return this.deletionQuestion.mayBeReplaced(panel);
    return allocation ? this.deletionQuestion.mayPathBeReplaced(allocation.learningPath.name) : of(true);
  }

  private reset(drag: DragRef<BoardTile>): void {
    const { element } = drag.data;
    element.classList.remove('dragged');
    if (this.drags.get(element) === drag) drag.reset(); // else the tile has left the board
  }
}

/**
 * A panel has row and column itself, an allocation has them in its position.
 */
function isAt(item: BoardTile['item'], { row, column }: Place): boolean {
  const place = item instanceof Panel ? item : item.position;
  return place.row === row && place.column === column;
}
