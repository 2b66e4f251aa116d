import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import type { Panel } from '../../model/board/panel';

/** A free place of a board, on which editors make or put a panel. */
@Component({
  selector: 'frontend-empty-panel',
  template: '',
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { '[style.grid-column]': 'column() + 1', '[style.grid-row]': 'row() + 1' },
})
export class EmptyPanelComponent {
  readonly row = input.required<number>();
  readonly column = input.required<number>();
  readonly parentGridID = input.required<number>();
  readonly isInEditingSpace = input(false);
  readonly createdPanel = output<{ panel: Panel; moved: boolean }>();
}
