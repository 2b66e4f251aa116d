import { GridTrackSize } from '../../model/board/grid-track-size';
import type { EditorCell, EditorLayout } from '../../model/editor/content-page';
import type { Size } from '../../model/size';

export interface Rectangle extends Size {
  x: number;
  y: number;
}

/** Where each area of a page lies on a canvas of this size. Fails for a layout with an unknown unit. */
export function areaRectangles({ columnTemplate, rowTemplate, cells }: EditorLayout, { width, height }: Size): Rectangle[] {
  const columns = trackSizes(columnTemplate, width);
  const rows = trackSizes(rowTemplate, height);
  return cells.map((cell) => areaRectangle(cell, columns, rows));
}

/** In pixels. What fixed tracks leave is shared among the others; nothing keeps fixed ones from taking too much. */
export function trackSizes(template: string, length: number): number[] {
  const tracks = template.split(' ').map((track) => new GridTrackSize(track));
  const fixed = ({ value, unit }: GridTrackSize) => (unit === 'fr' ? 0 : unit === '%' ? (value / 100) * length : value);
  const shares = sum(tracks.map(({ value, unit }) => (unit === 'fr' ? value : 0)));
  const share = shares > 0 ? (length - sum(tracks.map(fixed))) / shares : 0;
  return tracks.map((track) => (track.unit === 'fr' ? track.value * share : fixed(track)));
}

function areaRectangle(
  { columnStart, columnEnd, rowStart, rowEnd }: Pick<EditorCell, 'columnStart' | 'columnEnd' | 'rowStart' | 'rowEnd'>,
  columns: readonly number[],
  rows: readonly number[],
): Rectangle {
  return {
    x: sum(columns.slice(0, columnStart - 1)),
    y: sum(rows.slice(0, rowStart - 1)),
    width: sum(columns.slice(columnStart - 1, columnEnd - 1)),
    height: sum(rows.slice(rowStart - 1, rowEnd - 1)),
  };
}

function sum(values: readonly number[]): number {
  return values.reduce((total, value) => total + value, 0);
}
