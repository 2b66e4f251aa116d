/*
 * Draws the board from the signals of GridEditorService, one div for each cell, so changed rows,
 * columns or colours show without a reload. The size is worked out first, turned over if need be,
 * and gives the number of cells to repeat. Each cell then asks DisplayGridService for its style
 * and reports the pointer to it. That service is shared throughout the application, so previews
 * shown together react to the same cell index.
 */
import { ChangeDetectionStrategy, Component, booleanAttribute, computed, inject, input } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { GridEditorService } from '../../core/boards/design/grid-editor.service';
import { GridBackgroundService } from '../../core/boards/grid-background.service';
import { type CellInteraction, DisplayGridService } from './display-grid.service';
import { RepeatPipe } from './repeat.pipe';

/** The board that is being edited, as it will look: a screen of empty tiles that answer to the pointer. */
@Component({
  selector: 'frontend-grid-editor-grid-preview',
  imports: [RepeatPipe],
  template: `
    <div class="screen" role="img" aria-label="Vorschau der Ebene" [style]="gridBackgroundString()">
      @if (!hideGrid()) {
        <div class="cells" [style.--columns]="columns() + editingColumns()" [style.--rows]="rows() + editingRows()">
          @for (index of cellCount() | repeat; track index) {
            <div
              class="cell"
              [style]="getCellStyles(index)"
              (pointerenter)="onCellInteraction(index, 'enter')"
              (pointerleave)="onCellInteraction(index, 'leave')"
              (pointerdown)="onCellInteraction(index, 'down')"
            ></div>
          }
        </div>
      }
    </div>
  `,
  styleUrl: './grid-editor-preview.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: {
    '[class.vertical-mode]': 'verticalMode()',
    // Also beside the cell that was pressed, which would stay dark otherwise.
    '(document:pointerup)': 'onCellInteraction(-1, "up")',
    '(document:pointercancel)': 'onCellInteraction(-1, "up")',
  },
})
export class GridEditorPreviewComponent {
  private readonly gridEditorService = inject(GridEditorService);
  private readonly displayGridService = inject(DisplayGridService);

  /** As upright screens show the board. */
  readonly verticalMode = input(false, { transform: booleanAttribute });

  protected readonly gridBackgroundString = inject(GridBackgroundService).gridBackgroundString;
  /**
   * Undefined until a configuration has been emitted; the cells then get no colour of their own.
   */
  protected readonly colorConfig = toSignal(this.gridEditorService.selectedConfig$);
  protected readonly hideGrid = this.gridEditorService.hideGrid;

  private readonly boardRows = this.gridEditorService.rows;
  private readonly boardColumns = this.gridEditorService.columns;
  /** Upright screens turn over a board that is wider than high. */
  private readonly shouldFlip = computed(() => this.verticalMode() && this.boardColumns() > this.boardRows());
  protected readonly columns = computed(() => (this.shouldFlip() ? this.boardRows() : this.boardColumns()));
  protected readonly rows = computed(() => (this.shouldFlip() ? this.boardColumns() : this.boardRows()));
  /**
   * The upright view leaves out the editing space. getCellStyles relies on this: a turned board is
   * exactly as wide as the board has rows.
   */
  protected readonly editingRows = computed(() => (this.verticalMode() ? 0 : this.gridEditorService.editingRows()));
  protected readonly editingColumns = computed(() => (this.verticalMode() ? 0 : this.gridEditorService.editingColumns()));
  protected readonly cellCount = computed(() => (this.rows() + this.editingRows()) * (this.columns() + this.editingColumns()));

  protected getCellStyles(index: number): Record<string, string> {
    // The board's own size, not the turned one, since the source index below counts in the board
    // as it is edited.
    const columns = this.boardColumns();
    const rows = this.boardRows();
    // Swaps row and column. With 2 rows and 4 columns, shown cell 5 is row 2, column 1; its source
    // is 1 * 4 + 2 = 6, which is row 1, column 2 of the board.
    const source = this.shouldFlip() ? (index % rows) * columns + Math.floor(index / rows) : index;
    // Both indexes are needed: the shown one is compared with the hovered and pressed cell, the
    // source one picks the colour.
    return this.displayGridService.getCellStyles(index, this.colorConfig(), columns, rows, this.editingColumns(), source);
  }

  protected onCellInteraction(index: number, interaction: CellInteraction): void {
    this.displayGridService.onCellInteraction(index, interaction);
  }
}
