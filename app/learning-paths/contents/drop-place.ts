import type { Place } from '../../core/boards/empty-places';

/**
 * Where a dragged tile would land; nothing beside the board. A tile is held at its upper right corner: a point a quarter of
 * a place further in tells where most of it lies.
 */
export function dropPlace(
  pointer: { x: number; y: number },
  board: Pick<DOMRect, 'left' | 'top' | 'width' | 'height'>,
  { rows, columns }: { rows: number; columns: number },
): Place | undefined {
  const width = board.width / columns;
  const height = board.height / rows;
  const column = Math.floor((pointer.x - board.left - width / 4) / width);
  const row = Math.floor((pointer.y - board.top + height / 4) / height);
  return row >= 0 && row < rows && column >= 0 && column < columns ? { row, column } : undefined;
}
