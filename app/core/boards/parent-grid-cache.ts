import { Injectable } from '@angular/core';
import type { Grid } from '../../model/board/grid';
import type { NameTreeNode } from '../../model/board/name-tree-node';
import { ValueCache } from '../platform/cache/value-cache';

export interface ParentGridEntry {
  grid: Grid;
  childId: number;
  /** Milliseconds since the epoch. */
  cachedAt: number;
}

const TIME_TO_LIVE = 15 * 60_000;

/** Seconds; the names of all panels are a large answer. */
const NAMES_LIVE = 300;

/**
 * Remembers which board leads to a board, and the tree of all names. Emptied by whoever changes how boards hang together. Old entries go when the
 * cache is next used; a timer would keep the application awake.
 */
@Injectable({ providedIn: 'root' })
export class ParentGridCache {
  readonly nameTree = new ValueCache<NameTreeNode[]>(NAMES_LIVE);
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
    this.nameTree.invalidate();
  }

  clearOldData(): void {
    const now = Date.now();
    this.entries = this.entries.filter(({ cachedAt }) => now - cachedAt < TIME_TO_LIVE);
  }
}
