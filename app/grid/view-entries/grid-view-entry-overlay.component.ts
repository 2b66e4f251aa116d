import { ChangeDetectionStrategy, Component, input } from '@angular/core';

/** Frames the places that a view of another board covers. Touches go through to the tiles beneath. */
@Component({
  selector: 'frontend-grid-view-entry-overlay',
  template: '',
  styles: `
    :host {
      z-index: 1;
      border: 4px dotted var(--text-muted);
      border-radius: var(--radius-tile);
      pointer-events: none;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: {
    '[style.grid-column]': '`${columnIndexStart() + 1} / ${columnIndexEnd() + 2}`',
    '[style.grid-row]': '`${rowIndexStart() + 1} / ${rowIndexEnd() + 2}`',
  },
})
export class GridViewEntryOverlayComponent {
  /** Places count from 0, and both ends are covered. */
  readonly rowIndexStart = input(0);
  readonly columnIndexStart = input(0);
  readonly rowIndexEnd = input(0);
  readonly columnIndexEnd = input(0);
}
