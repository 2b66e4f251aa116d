import { computed, inject, Injectable, signal } from '@angular/core';
import type { MediaPoolDirectory } from '../../model/media-pool/media-pool-entry';
import type { MediaPoolRootType } from '../media-pool-root-type';
import { MediaPoolSelectionService } from '../selection/media-pool-selection.service';

interface Stop {
  directory: MediaPoolDirectory;
  /** Stands for what a search has found. */
  isSearchResult: boolean;
}

/** The way from the root of a tree to the folder that is shown; one per screen. */
@Injectable()
export class FolderRoute {
  private readonly mediaPoolSelectionService = inject(MediaPoolSelectionService);

  private type?: MediaPoolRootType;
  private root?: MediaPoolDirectory;
  readonly stops = signal<readonly Stop[]>([]);
  readonly shown = computed(() => this.stops().at(-1)?.directory);
  /** All folders whose contents are known: those of the tree, and what searches have found. */
  readonly loaded = computed(() =>
    this.stops().flatMap(({ directory, isSearchResult }, index) => (!index || isSearchResult ? directory : [])),
  );

  /** For every tree that is chosen or loaded. The same once more changes nothing: the screen may only have been turned. */
  start(type: MediaPoolRootType, directory: MediaPoolDirectory | undefined): void {
    if (type === this.type && directory === this.root) return;
    [this.type, this.root] = [type, directory];
    this.stops.set(directory ? [{ directory, isSearchResult: false }] : []);
    this.mediaPoolSelectionService.clearSelection();
  }

  navigateTo(directory: MediaPoolDirectory): void {
    if (directory === this.shown()) return;
    this.stops.update((stops) => [...stops, { directory, isSearchResult: false }]);
    this.mediaPoolSelectionService.clearSelection();
  }

  /** @param position 0 is the root */
  jumpBackTo(position: number): void {
    this.stops.update((stops) => stops.slice(0, position + 1));
    this.mediaPoolSelectionService.clearSelection();
  }

  /** Back to the folder that was searched. */
  leaveSearch(): void {
    if (this.stops().at(-1)?.isSearchResult) this.stops.update((stops) => stops.slice(0, -1));
  }

  showSearchResult(directory: MediaPoolDirectory): void {
    this.stops.update((stops) => [...stops, { directory, isSearchResult: true }]);
  }
}
