import { Injectable, signal } from '@angular/core';
import type { MediaPoolDirectory, MediaPoolEntry } from '../../model/media-pool/media-pool-entry';

export type ClipboardMode = 'copy' | 'move';

interface Clipboard {
  entries: readonly MediaPoolEntry[];
  mode: ClipboardMode;
  /** The folder that the entries were taken from. */
  parentDirectory?: MediaPoolDirectory;
}

const empty: Clipboard = { entries: [], mode: 'copy' };

/** What is to be copied or moved. It outlives the media pool's screens: people cut here and paste there. */
@Injectable({ providedIn: 'root' })
export class MediaPoolClipboardService {
  private readonly clipboard = signal(empty);

  setEntries(entries: readonly MediaPoolEntry[], mode: ClipboardMode, parentDirectory?: MediaPoolDirectory): void {
    this.clipboard.set({ entries, mode, parentDirectory });
  }

  getEntries(): readonly MediaPoolEntry[] {
    return this.clipboard().entries;
  }

  getMode(): ClipboardMode {
    return this.clipboard().mode;
  }

  getParentDirectory(): MediaPoolDirectory | undefined {
    return this.clipboard().parentDirectory;
  }

  clear(): void {
    this.clipboard.set(empty);
  }
}
