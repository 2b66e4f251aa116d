import { DestroyRef, Directive, type Signal, computed, inject, input } from '@angular/core';
import { PanelTouch } from '../../grid/panel/panel-touch';
import type { ReachablePanel, ReachableTile } from '../../interaction/interaction.service';
import type { PanelContentDescriptor } from '../../model/board/panel-content-descriptor';

/** What the tiles of a learning path have in common: keys, gamepads and scans reach them as they reach those of a board. */
@Directive()
export abstract class LearningTile implements ReachableTile {
  /** Absent: as what the tile shows is called. */
  readonly name = input('');
  /** On the board; both count from 0. */
  readonly row = input(0);
  readonly column = input(0);
  /** Only said: the board doesn't open it. */
  readonly locked = input(false);

  /** The element that is pressed; absent while the tile is on its way. */
  abstract readonly button: Signal<HTMLElement | undefined>;

  /** Only what was touched last is opened. */
  protected readonly panelTouch = inject(PanelTouch);
  protected readonly destroyRef = inject(DestroyRef);
  protected readonly label = computed(() => (this.locked() ? `${this.shownName()}, noch gesperrt` : this.shownName()));

  readonly panel = computed<ReachablePanel>(() => ({
    row: this.row(),
    column: this.column(),
    name: this.label(),
    // The name says more where the tile can't be opened.
    panelContentDescriptors: this.locked() ? [] : this.contents(),
  }));

  async onKeyboardClick(): Promise<void> {
    this.button()?.click();
  }

  onMagicClick(): Promise<void> {
    return this.onKeyboardClick();
  }

  protected shownName(): string {
    return this.name();
  }

  /** They may have a sound that names the tile. */
  protected contents(): PanelContentDescriptor[] {
    return [];
  }
}
