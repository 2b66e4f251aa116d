import { Injectable, inject } from '@angular/core';
import type Konva from 'konva';
import { type Observable, filter, finalize, fromEvent, ignoreElements, map, merge, take, takeUntil, tap } from 'rxjs';
import { KonvaFactory } from '../../../canvas/konva-factory';
import type { Rectangle } from '../../../canvas/geometry/areas';

type Point = Pick<Rectangle, 'x' | 'y'>;

/** Has people draw on the canvas. */
@Injectable({ providedIn: 'root' })
export class DrawingService {
  private readonly konvaFactory = inject(KonvaFactory);

  /**
   * A rectangle from where the pointer is now to where it is lifted. It is seen on the canvas until whoever gets it destroys
   * it. Nothing comes of one that is broken off.
   * @param surface takes the pointer's movements
   * @param isDrawing$ false breaks it off
   */
  drawRectangularBox(
    stage: Konva.Stage,
    layer: Konva.Layer | Konva.Group,
    surface: Element,
    isDrawing$: Observable<boolean>,
    fill = 'red',
  ): Observable<Konva.Rect> | undefined {
    const start = layer.getRelativePointerPosition();
    if (!start) return undefined;
    const look = { fill, opacity: 0.5, stroke: 'black', strokeWidth: 2, listening: false };
    const box = this.konvaFactory.createRect({ ...start, width: 0, height: 0, ...look });
    layer.add(box);
    const moves$ = fromEvent<PointerEvent>(surface, 'pointermove').pipe(
      tap((event) => {
        stage.setPointersPositions(event);
        box.setAttrs(between(start, layer.getRelativePointerPosition() ?? start));
      }),
      ignoreElements(),
    );
    const breaks$ = merge(fromEvent(surface, 'pointercancel'), isDrawing$.pipe(filter((isDrawing) => !isDrawing)));
    let isDrawn = false;
    return merge(moves$, fromEvent(surface, 'pointerup').pipe(map(() => box))).pipe(
      take(1),
      takeUntil(breaks$),
      tap(() => (isDrawn = true)),
      finalize(() => isDrawn || box.destroy()),
    );
  }
}

/** Also for those who draw up or to the left. */
function between(a: Point, b: Point): Rectangle {
  return { x: Math.min(a.x, b.x), y: Math.min(a.y, b.y), width: Math.abs(a.x - b.x), height: Math.abs(a.y - b.y) };
}
