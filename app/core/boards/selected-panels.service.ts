import { Injectable, signal } from '@angular/core';

/** The panels chosen on a board to be changed together. */
@Injectable({ providedIn: 'root' })
export class SelectedPanelsService {
  private readonly isActive = signal(false);
  private readonly ids = signal<readonly number[]>([]);

  get selectionActive(): boolean {
    return this.isActive();
  }

  set selectionActive(isActive: boolean) {
    this.isActive.set(isActive);
  }

  /** Give it a new list to change it: templates follow. */
  get selectedPanelIds(): readonly number[] {
    return this.ids();
  }

  set selectedPanelIds(ids: readonly number[]) {
    this.ids.set(ids);
  }
}
