import { Injectable } from '@angular/core';
import type { Grid } from '../../model/board/grid';

export interface ParentGridEntry {
  grid: Grid;
  childId: number;
  /** Milliseconds since the epoch. */
  cachedAt: number;
}

const TIME_TO_LIVE = 15 * 60_000;

/**
 * Remembers which board leads to a board. Emptied by whoever changes how boards hang together. Old entries go when the
 * cache is next used; a timer would keep the application awake.
 */
@Injectable({ providedIn: 'root' })
export class ParentGridCache {
  private entries: ParentGridEntry[] = [];

  getParentGrid(childId: number | string): ParentGridEntry | undefined {
    this.clearOldData();
    return this.entries.find((entry) => entry.childId === Number(childId));
  }

  addParentGrid(grid: Grid, childId: number | string): void {
    this.entries.push({ grid, childId: Number(childId), cachedAt: Date.now() });
  }

  invalidate(): void {
    this.entries = [];
  }

  clearOldData(): void {
    const now = Date.now();
    this.entries = this.entries.filter(({ cachedAt }) => now - cachedAt < TIME_TO_LIVE);
  }
}
