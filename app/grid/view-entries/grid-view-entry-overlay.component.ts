import { ChangeDetectionStrategy, Component, input } from '@angular/core';

/** Frames the places that a view of another board covers. */
@Component({
  selector: 'frontend-grid-view-entry-overlay',
  template: '',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class GridViewEntryOverlayComponent {
  readonly rowIndexStart = input(0);
  readonly columnIndexStart = input(0);
  readonly rowIndexEnd = input(0);
  readonly columnIndexEnd = input(0);
  readonly currentGridId = input<number>();
}
