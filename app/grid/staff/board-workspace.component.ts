/*
 * Derives from the shared `BoardState` what is drawn around the tiles of a board: the free places
 * and the frames of views, both following the board as it changes. It also looks after the
 * clipboard: Escape gives up a copy, and coming back to the tab reloads the board when a cut panel
 * has meanwhile left the clipboard. A panel created here goes straight into the state, without a
 * reload of the board.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { PanelClipboardService } from '../../core/boards/panel-clipboard.service';
import { loggedWithRequest } from '../../core/platform/http/logged-with-request';
import { RuntimeSettingsService } from '../../core/resources/people/runtime-settings.service';
import { keyReaders } from '../../interaction/interaction.service';
import type { GridViewEntry } from '../../model/board/grid-view-entry';
import type { Panel } from '../../model/board/panel';
import { isInEditingSpace } from '../board/board-layout';
import { BoardLoader } from '../board/board-loader';
import { BoardState } from '../board/board-state';
import { PanelDrag } from '../drag/panel-drag';
import { EmptyPanelComponent } from '../panel/empty-panel.component';
import { GridViewEntryOverlayComponent } from '../view-entries/grid-view-entry-overlay.component';

/** What editors see on a board beside its tiles: free places, the frames of views, and where a dragged tile would land. */
@Component({
  selector: 'frontend-board-workspace',
  imports: [EmptyPanelComponent, GridViewEntryOverlayComponent],
  templateUrl: './board-workspace.component.html',
  styleUrl: './board-workspace.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
  providers: [PanelDrag],
  host: { '(document:keydown.escape)': 'endCopying($event)', '(document:visibilitychange)': 'followCutPanel()' },
})
export class BoardWorkspaceComponent {
  protected readonly boardLoader = inject(BoardLoader);
  private readonly isViewerMode = inject(RuntimeSettingsService).select('hideEmptyPanels');
  private readonly panelClipboardService = inject(PanelClipboardService);
  /**
   * Undefined until the stream first emits, which the checks below treat like an empty clipboard.
   */
  private readonly clipboard = toSignal(this.panelClipboardService.panelId$);
  /** Somebody has gone to another tab with a panel that he has cut. */
  private isCutElsewhere = false;
  protected readonly state = inject(BoardState);
  protected readonly panelDrag = inject(PanelDrag);

  /**
   * Empty while no board is loaded, where panels may not be created, and while empty panels are
   * hidden by the setting.
   */
  protected readonly emptyPlaces = computed(() => {
    const grid = this.state.grid();
    if (!grid || !this.state.panelCreationAllowed() || this.isViewerMode()) return [];
    return this.state.emptyPanels().map((place) => ({ ...place, gridId: grid.id, isInEditingSpace: isInEditingSpace(grid, place) }));
  });
  protected readonly frames = computed(() => this.state.grid()?.gridViewEntries.map(toFrame) ?? []);

  /** Dialogs and menus close by the same key. */
  protected endCopying({ target }: Event): void {
    // Inside an element that matches `keyReaders` Escape belongs to that element, and the
    // clipboard stays as it is. The target can also be the document, which has no `closest`, so
    // its type is checked first.
    if (!(target instanceof Element && target.closest(keyReaders))) this.panelClipboardService.popPanelId();
  }

  /** Back from the tab in which he has pasted it: it no longer lies here. */
  protected followCutPanel(): void {
    // Runs on leaving the tab as well as on coming back, and must read the flag before the next
    // line sets it anew. Leaving with a cut panel sets it; coming back to an empty clipboard
    // reloads, while coming back to a full one only clears the flag.
    if (!document.hidden && this.isCutElsewhere && !this.clipboard()) this.boardLoader.refresh().subscribe({ error: loggedWithRequest });
    this.isCutElsewhere = document.hidden && !!this.clipboard()?.isCut;
  }

  protected onCreation({ panel, moved }: { panel: Panel; moved: boolean }): void {
    this.state.replacePanel(panel);
    if (!moved) this.boardLoader.loadNameTree();
  }
}

/**
 * The frame starts at the target and keeps the extent of the source: source rows 2 to 4 shown from
 * row 1 give a frame from row 1 to 1 + 4 - 2 = 3. Its end therefore counts the same way as the
 * source's end does.
 */
function toFrame(entry: GridViewEntry) {
  return {
    id: entry.id,
    rowIndexStart: entry.targetRow,
    columnIndexStart: entry.targetColumn,
    rowIndexEnd: entry.targetRow + entry.sourceRowEnd - entry.sourceRowStart,
    columnIndexEnd: entry.targetColumn + entry.sourceColumnEnd - entry.sourceColumnStart,
  };
}
