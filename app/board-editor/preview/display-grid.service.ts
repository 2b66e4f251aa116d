import { Injectable, inject, signal } from '@angular/core';
import { EMPTY, type Observable, catchError, defer, finalize, map, of, switchMap } from 'rxjs';
import { GridEditorService } from '../../core/boards/design/grid-editor.service';
import { GridService } from '../../core/boards/grid.service';
import { CoreHttpService } from '../../core/platform/http/core-http.service';
import { loggedWithRequest } from '../../core/platform/http/logged-with-request';
import type { ColorConfig } from '../../model/board/color-config';
import type { GradientColor } from '../../model/board/grid-background';
import type { GridDesign } from '../../model/board/grid-design';

export type CellInteraction = 'enter' | 'leave' | 'down' | 'up';

/** What the preview's cells look like, and what else several tabs of the board editor need to show a design. */
@Injectable({ providedIn: 'root' })
export class DisplayGridService {
  private readonly gridEditorService = inject(GridEditorService);
  private readonly gridService = inject(GridService);
  private readonly coreHttpService = inject(CoreHttpService);

  /** -1 for none. */
  readonly hoveredCellIndex = signal(-1);
  readonly isCellClicked = signal(false);
  readonly clickedCellIndex = signal(-1);
  /** Until it is there, saving would take the design that is still shown. */
  readonly isLoadingDesign = signal(false);

  onCellInteraction(index: number, interaction: CellInteraction): void {
    if (interaction === 'enter') this.hoveredCellIndex.set(index);
    if (interaction === 'leave') this.hoveredCellIndex.set(-1);
    if (interaction === 'down' || interaction === 'up') {
      this.isCellClicked.set(interaction === 'down');
      this.clickedCellIndex.set(interaction === 'down' ? index : -1);
    }
  }

  /**
   * @param additionalColumns of the editing space, at the right of the board
   * @param sourceIndex the cell whose colour is shown, counted row by row; another one where the board is turned over
   */
  getCellStyles(
    index: number,
    colorConfig: ColorConfig | undefined,
    columns: number,
    rows: number,
    additionalColumns: number,
    sourceIndex = index,
  ): Record<string, string> {
    const column = sourceIndex % (columns + additionalColumns);
    const row = Math.floor(sourceIndex / (columns + additionalColumns));
    const entry = (colorConfig?.columnColored ? column : row) % (colorConfig?.colors.length || 1);
    const isPressed = this.isCellClicked() && this.clickedCellIndex() === index;
    return this.getCellColors(
      !!colorConfig?.secondaryEnabled,
      isPressed,
      this.hoveredCellIndex() === index,
      colorConfig,
      column >= columns || row >= rows,
      entry,
    );
  }

  getCellColors(
    isAlternating: boolean,
    isPressed: boolean,
    isHovered: boolean,
    colorConfig: ColorConfig | undefined,
    isInEditingSpace: boolean,
    entryIndex: number,
  ): Record<string, string> {
    const entry = colorConfig?.colors[isAlternating ? entryIndex : 0];
    if (!entry) return {};
    const color = isPressed ? entry.down : isHovered ? entry.hover : entry.normal;
    return { 'background-color': color, ...(isInEditingSpace && { border: '4px solid red' }) };
  }

  generateSliderBackgroundString(stops: readonly GradientColor[]): string {
    return `linear-gradient(to right, ${stops.map(({ color, percentage }) => `${color} ${percentage}%`).join(', ')})`;
  }

  /** Where the pointer is within the element, as a percentage of its width; beside it that is below 0 or above 100. */
  calculateSliderValue(event: Event, element: Element | undefined): number {
    const pointer = event instanceof MouseEvent ? event : 'touches' in event ? (event as TouchEvent).touches[0] : undefined;
    if (!pointer || !element) return 0;
    const { left, width } = element.getBoundingClientRect();
    return ((pointer.clientX - left) / width) * 100;
  }

  /** Makes room at the end for a white stop. */
  addGradientColor(stops: readonly GradientColor[]): GradientColor[] {
    const last = stops.at(-1);
    const others = last && last.percentage >= 95 ? [...stops.slice(0, -1), { ...last, percentage: last.percentage - 5 }] : stops;
    return [...others, { color: '#FFFFFF', percentage: 100 }];
  }

  /** Shows the design that the board will have: that of the board above, or its own. What can't be read changes nothing. */
  changeToParentDesign(gridId: number, isInherited: boolean): Observable<void> {
    if (!gridId) return EMPTY;
    return defer(() => {
      this.isLoadingDesign.set(true);
      return isInherited ? this.readParentDesign(gridId) : this.readOwnDesign(gridId);
    }).pipe(
      map((design) => {
        if (isInherited && design) this.gridEditorService.gridBackgroundEditor.init(design.gridBackground);
        if (!isInherited) this.gridEditorService.takeBackgrounds(design);
        if (design) this.gridEditorService.colorTemplates.select(design.colorConfig.templateId);
        else if (!isInherited) this.gridEditorService.selectFirstTemplate();
      }),
      catchError(loggedWithRequest),
      finalize(() => this.isLoadingDesign.set(false)),
    );
  }

  getParentGridId(gridId: number): Observable<number | null> {
    return this.coreHttpService.getBasic(`grids/parent/${gridId}`);
  }

  private readParentDesign(gridId: number): Observable<GridDesign | undefined> {
    return this.getParentGridId(gridId).pipe(
      switchMap((parentId) => (parentId ? this.gridService.getById(parentId) : of(undefined))),
      map((parent) => parent?.gridDesign),
    );
  }

  private readOwnDesign(gridId: number): Observable<GridDesign | undefined> {
    return this.gridService.getById(gridId).pipe(map(({ gridDesign }) => (gridDesign?.gridId === gridId ? gridDesign : undefined)));
  }
}
