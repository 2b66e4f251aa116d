import { Injectable, inject } from '@angular/core';
import { type LeavingOptions, UnsavedChanges } from '../../core/dialogs/unsaved-changes';

/** Takes part in the screen's question whether changes are given up, and knows which of them are in one tab. */
@Injectable()
export class TabChanges extends UnsavedChanges {
  private readonly onScreen = inject(UnsavedChanges, { skipSelf: true });
  private readonly own = new Set<() => boolean>();

  override exist(): boolean {
    return [...this.own].some((hasChanges) => hasChanges());
  }

  override watch(hasChanges: () => boolean, options?: LeavingOptions): () => void {
    const end = this.onScreen.watch(hasChanges, options);
    // Nobody is asked about what goes on without the screen.
    if (!options?.outlivesScreen) this.own.add(hasChanges);
    return () => {
      end();
      this.own.delete(hasChanges);
    };
  }
}
