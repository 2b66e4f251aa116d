/*
 * Draws a frame over a rectangle of board cells and reports what is done with it. The required
 * `overlay` input feeds everything: the host's place in the surrounding CSS grid, the button's
 * colour, tooltip and label, and the menu. A click hands the same overlay back through `clicked$`,
 * while the menu commands go through subjects of `GridViewEntryService`, so the listener needs no
 * tie to this component.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, output } from '@angular/core';
import { Tooltip } from 'primeng/tooltip';
import { GridViewEntryService } from '../../core/boards/grid-view-entry.service';
import { ContextMenus } from '../../staff-kit/context-menu/context-menus';
import { MenuRequestDirective } from '../../staff-kit/context-menu/menu-request.directive';
import type { EntryAreaOverlay } from './areas';
import { DisplayTimeLabelPipe } from './display-time-label.pipe';

/** Frames an area of a board. That of a view has a menu, by which it is timed anew or deleted. */
@Component({
  selector: 'frontend-grid-view-entry-editor-overlay',
  imports: [DisplayTimeLabelPipe, MenuRequestDirective, Tooltip],
  template: `
    <button
      type="button"
      [attr.aria-label]="label()"
      [pTooltip]="overlay().displayTimeData | displayTime"
      [style.background]="overlay().color"
      [tooltipDisabled]="!overlay().entryId"
      (click)="clicked$.emit(overlay())"
      (menuRequest)="openMenu($event)"
    ></button>
  `,
  styles: `
    :host {
      display: grid;
      z-index: 1;
      min-width: 0;
    }
    button {
      border: 0.2em dotted var(--text-muted);
      border-radius: var(--radius-tile);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: {
    '[style.grid-column]': '`${overlay().columnIndexStart + 1} / ${overlay().columnIndexEnd + 2}`',
    '[style.grid-row]': '`${overlay().rowIndexStart + 1} / ${overlay().rowIndexEnd + 2}`',
  },
})
export class GridViewEntryEditorOverlayComponent {
  private readonly gridViewEntryService = inject(GridViewEntryService);
  private readonly contextMenus = inject(ContextMenus);

  /**
   * Indexes count from 0 and include the end, whereas CSS grid lines count from 1 and the end line
   * lies behind the last cell. Columns 1 to 2 therefore become `2 / 4`.
   */
  readonly overlay = input.required<EntryAreaOverlay>();
  readonly clicked$ = output<EntryAreaOverlay>();

  protected readonly label = computed(() => {
    const { entryId, rowIndexStart, columnIndexStart } = this.overlay();
    return `${entryId ? 'Ansicht' : 'Auswahl'} ab Zeile ${rowIndexStart + 1}, Spalte ${columnIndexStart + 1}`;
  });

  protected openMenu(event: MouseEvent): void {
    const { entryId } = this.overlay();
    const { editView$, deleteView$ } = this.gridViewEntryService;
    // Both commands keep the id read when the menu opened, even if the input changes meanwhile. An
    // area without an `entryId` gets an empty list.
    const entries = entryId
      ? [
          { label: 'Anzeigezeitraum bearbeiten', icon: 'custom-icon-edit', command: () => editView$.next(entryId) },
          { label: 'Ansicht löschen', icon: 'custom-icon-delete', command: () => deleteView$.next(entryId) },
        ]
      : [];
    this.contextMenus.open(event, entries);
  }
}
