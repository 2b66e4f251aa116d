import type { CdkDragDrop } from '@angular/cdk/drag-drop';

/** Pixels that an unsteady hand slides while it touches something. */
const UNSTEADY = 40;

/**
 * To be called where a dragged thing has come back to its place. Whoever has hardly moved it didn't mean to drag, but to
 * touch: then the button is pressed on which he began.
 */
export function pressWhereItBegan({ distance, dropPoint, item }: Pick<CdkDragDrop<unknown>, 'distance' | 'dropPoint' | 'item'>): void {
  if (Math.hypot(distance.x, distance.y) > UNSTEADY) return;
  const clientX = dropPoint.x - distance.x;
  const clientY = dropPoint.y - distance.y;
  const button = document.elementFromPoint(clientX, clientY)?.closest('button');
  if (!button || !item.element.nativeElement.contains(button)) return;
  button.dispatchEvent(new PointerEvent('click', { bubbles: true, cancelable: true, detail: 1, clientX, clientY }));
}
