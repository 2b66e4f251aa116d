import type { Place } from '../../core/boards/empty-places';
import type { BoardSize } from '../board/board-layout';

/** The place of a board under a point of the screen; none beside the board. */
export function placeAt(
  point: { x: number; y: number },
  board: Pick<DOMRect, 'left' | 'top' | 'width' | 'height'>,
  { rows, columns }: BoardSize,
): Place | undefined {
  const column = Math.floor((point.x - board.left) / (board.width / columns));
  const row = Math.floor((point.y - board.top) / (board.height / rows));
  return row >= 0 && row < rows && column >= 0 && column < columns ? { row, column } : undefined;
}
