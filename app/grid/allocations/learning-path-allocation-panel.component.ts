/*
 * Shows a learning path as a board tile and turns input on it into either a visit to the path or
 * an allocation menu. The allocation input feeds a stream that fetches the tile's content, and the
 * template draws nothing until that has arrived. A click goes through PanelTouch, waits for the
 * tile's sound and only then navigates. A context menu event loads the menu's entries and shows
 * them in the menu shared by the board. Both ways stop when readonly is set, and both watch the
 * DestroyRef because their asynchronous steps can outlast the tile.
 */
import { ChangeDetectionStrategy, Component, DestroyRef, ElementRef, inject, input, output } from '@angular/core';
import { takeUntilDestroyed, toObservable, toSignal } from '@angular/core/rxjs-interop';
import type { ContextMenu } from 'primeng/contextmenu';
import { firstValueFrom, switchMap } from 'rxjs';
import { ContextMenuService } from '../../core/boards/context-menu.service';
import { lazyInstance } from '../../core/platform/lazy-instance';
import { LearningPathBridge } from '../../core/resources/learning-paths/learning-path-bridge';
import { LearningPathNavigationService } from '../../core/resources/learning-paths/learning-path-navigation.service';
import { LearningPathService } from '../../core/resources/learning-paths/learning-path.service';
import type { PanelColor } from '../../model/board/panel-color';
import type { LearningPathAllocation } from '../../model/learning-paths/learning-path-allocation';
import { PanelTouch } from '../panel/panel-touch';
import { LearningPathPanelDisplayComponent } from './learning-path-panel-display.component';

/** The tile that opens a learning path for a participant. */
@Component({
  selector: 'learningpath-learning-path-allocation-panel',
  imports: [LearningPathPanelDisplayComponent],
  template: `
    @if (panelContent(); as content) {
      <learningpath-learning-path-panel-display
        [learningPath]="allocation().learningPath"
        [learningPathPanel]="content"
        [colorPalette]="colorPalette()"
        [place]="allocation().position"
        (click)="onClick()"
        (contextMenu)="onContextMenu($event)"
      />
    }
  `,
  styles: `
    :host {
      display: grid;
      min-width: 0;
      min-height: 0;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LearningPathAllocationPanelComponent {
  private readonly learningPathService = inject(LearningPathService);
  private readonly allocationMenu = lazyInstance(() => import('./allocation-menu').then((m) => m.AllocationMenu));
  private readonly learningpathBridge = inject(LearningPathBridge);
  private readonly learningPathNavigationService = inject(LearningPathNavigationService);
  private readonly contextMenuService = inject(ContextMenuService);
  private readonly panelTouch = inject(PanelTouch);
  /**
   * Stands for this tile in PanelTouch: open() marks it, and asks after the sound whether it is
   * still the one touched last.
   */
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly destroyRef = inject(DestroyRef);

  readonly allocation = input.required<LearningPathAllocation>();
  /** Those of others that lie below this one. */
  readonly covered = input<readonly LearningPathAllocation[]>([]);
  readonly colorPalette = input.required<PanelColor>();
  /** Shared by all tiles of the board, which fill it. */
  readonly contextMenu = input<ContextMenu>();
  readonly readonly = input(false);
  /**
   * Holds back the menu only; the tile still opens on a click, which readonly prevents as well.
   */
  readonly canEdit = input(true);
  /** It no longer lies on the board. */
  readonly removed = output<LearningPathAllocation>();

  /**
   * With switchMap, a late answer for an earlier allocation can't replace the content of the
   * current one. Undefined until the first answer.
   */
  protected readonly panelContent = toSignal(
    toObservable(this.allocation).pipe(
      switchMap(({ learningPath }) => this.learningPathService.getLearningPathPanelContentOrDefault(learningPath)),
    ),
  );

  private isOpening = false;

  protected async onClick(): Promise<void> {
    // Whoever touches again means the same: it would cut off the sound.
    if (this.readonly() || this.isOpening) return;
    this.isOpening = true;
    try {
      await this.panelTouch.choose(() => this.open());
    } finally {
      // Also after a failure, or the tile would ignore every later click.
      this.isOpening = false;
    }
  }

  private async open(): Promise<void> {
    // Read before the wait, so that the path that was touched opens even if the input changes
    // during the sound.
    const { gridId, learningPath } = this.allocation();
    this.panelTouch.markAsTouched(this.element);
    // Needs play() to emit at least once: firstValueFrom rejects on an empty stream, and the path
    // would not open.
    await firstValueFrom(this.learningpathBridge.audio.play(this.panelContent()?.audioContent));
    // The sound may have ended because somebody touched another tile or left the board.
    const isStillWanted = this.panelTouch.wasTouchedLast(this.element) && !this.destroyRef.destroyed;
    if (isStillWanted) await this.learningPathNavigationService.openFromGrid(gridId, learningPath.id);
  }

  protected onContextMenu(event: MouseEvent): void {
    // Before the checks, so that the browser's own menu stays away even where this tile offers
    // none.
    event.preventDefault();
    const menu = this.contextMenu();
    if (!menu || this.readonly() || !this.canEdit()) return;
    event.stopPropagation(); // a finger has its menu, and doesn't open the path
    // May be called long after the menu was opened, and emitting from a destroyed output throws.
    const removed = (allocation: LearningPathAllocation): void => {
      if (!this.destroyRef.destroyed) this.removed.emit(allocation);
    };
    this.allocationMenu
      .pipe(
        switchMap((entries) => entries.entriesFor([this.allocation(), ...this.covered()], removed)),
        takeUntilDestroyed(this.destroyRef),
      )
      .subscribe((entries) => {
        // What openFor returns is run when the tile goes. takeUntilDestroyed above ensures that no
        // entries arrive after that.
        this.destroyRef.onDestroy(this.contextMenuService.openFor(entries, menu, event));
      });
  }
}
