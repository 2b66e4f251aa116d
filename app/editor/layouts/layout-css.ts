import type { GridTrackSize } from '../../model/board/grid-track-size';
import type { AreaBounds } from './layout-geometry';

export function areaPlace({ rowStart, rowEnd, columnStart, columnEnd }: AreaBounds): { gridArea: string } {
  return { gridArea: `${rowStart} / ${columnStart} / ${rowEnd} / ${columnEnd}` };
}

/**
 * Tracks as CSS: no text in them may widen them. Areas that lie beyond the last track get narrow ones, so that they can be
 * seen and taken away.
 */
export function trackList(tracks: readonly GridTrackSize[], lastLine: number): string {
  const sizes = tracks.map((track) => (track.unit === 'fr' ? `minmax(0, ${track})` : String(track)));
  const beyond = Array.from({ length: Math.max(0, lastLine - 1 - tracks.length) }, () => '2rem');
  return [...sizes, ...beyond].join(' ');
}
