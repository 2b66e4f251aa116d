import { Injectable, signal } from '@angular/core';
import { type MediaPoolEntry, keyOf } from '../../model/media-pool/media-pool-entry';

/** What is selected in the media pool, in the order in which it was. */
@Injectable({ providedIn: 'root' })
export class MediaPoolSelectionService {
  private readonly items = signal<readonly MediaPoolEntry[]>([]);
  private readonly mode = signal<'single' | 'multiple'>('multiple');

  get selectedItems(): readonly MediaPoolEntry[] {
    return this.items();
  }

  get selectionMode(): 'single' | 'multiple' {
    return this.mode();
  }
  set selectionMode(mode: 'single' | 'multiple') {
    this.mode.set(mode);
  }

  /** @param additive adds the entry to what is selected, or takes it away again */
  selectItem(entry: MediaPoolEntry, additive = false): void {
    if (!additive || this.selectionMode === 'single') this.items.set([entry]);
    else {
      const others = this.items().filter((item) => keyOf(item) !== keyOf(entry));
      this.items.update((items) => (others.length < items.length ? others : [...items, entry]));
    }
  }

  /** Selects these alone; where only one may be selected, the last. */
  selectItems(entries: readonly MediaPoolEntry[]): void {
    this.items.set(this.selectionMode === 'single' ? entries.slice(-1) : entries);
  }

  clearSelection(): void {
    this.items.set([]);
  }

  reset(): void {
    this.clearSelection();
    this.selectionMode = 'multiple';
  }
}
