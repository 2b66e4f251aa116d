import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  NgZone,
  computed,
  inject,
  input,
  linkedSignal,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { filter, fromEvent, merge } from 'rxjs';
import { createDisplayTimeData, shouldBeDisplayed } from '../../core/boards/display-time-rules';
import { emptyPlaces } from '../../core/boards/empty-places';
import { GridViewEntryService } from '../../core/boards/grid-view-entry.service';
import { showFailure } from '../../core/dialogs/toast/request-failure';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { outsideZone } from '../../core/platform/browser/outside-zone';
import { PolicyHierarchyService } from '../../core/session/rights/policy-hierarchy.service';
import { DisplayTimeDialogComponent } from '../../editing/display-time/display-time-dialog.component';
import { displayedPanels } from '../../grid/board/board-layout';
import { PanelComponent } from '../../grid/panel/panel.component';
import type { Grid } from '../../model/board/grid';
import { DialogComponent } from '../../shell/dialog/dialog.component';
import { type CellPoint, type EntryAreaOverlay, type PlacementSize, areaAround, areaAt } from './areas';
import { DragToSelectSelectableDirective } from './drag-to-select-selectable.directive';
import { DragToSelectDirective } from './drag-to-select.directive';
import { GridViewEntryEditorOverlayComponent } from './grid-view-entry-editor-overlay.component';

/** A board as it looks on one day. An area of it can be chosen, or one of another board be placed on it. */
@Component({
  selector: 'frontend-grid-preview',
  imports: [
    DialogComponent,
    DisplayTimeDialogComponent,
    DragToSelectDirective,
    DragToSelectSelectableDirective,
    GridViewEntryEditorOverlayComponent,
    PanelComponent,
  ],
  templateUrl: './grid-preview.component.html',
  styleUrl: './grid-preview.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { '(pointerenter)': 'onMouseEnter()', '(pointerleave)': 'onMouseLeave($event)' },
})
export class GridPreviewComponent {
  private readonly gridViewEntryService = inject(GridViewEntryService);
  private readonly policyHierarchyService = inject(PolicyHierarchyService);
  private readonly toast = inject(ToastService);

  readonly grid = input.required<Grid>();
  /** The shown day, at 00:00. */
  readonly dateFilter = input.required<Date>();
  /** Frames over the areas of views. */
  readonly overlays = input<readonly EntryAreaOverlay[]>([]);
  /** Hides the frames of views that aren't shown on that day. */
  readonly filterOverlaysByDate = input(true);
  /** An area can be chosen by dragging. */
  readonly dragSelectable = input(false);
  /** A press on one of them keeps the chosen area. */
  readonly ignoredElements = input<readonly Element[]>([]);
  /** The size of an area that is to be placed here. */
  readonly pasteData = input<PlacementSize>();
  /** The chosen area; nothing as soon as somebody begins to choose another. */
  readonly dragSelectionResult = output<EntryAreaOverlay | undefined>();

  private readonly cells = viewChild.required<DragToSelectDirective<CellPoint>>(DragToSelectDirective);

  protected readonly displayedPanels = computed(() =>
    displayedPanels(this.grid(), false).filter(
      (panel) =>
        this.policyHierarchyService.may('Read', panel) &&
        shouldBeDisplayed(createDisplayTimeData(panel.displayTimeStringAsView), this.dateFilter()),
    ),
  );
  protected readonly placeholders = computed(() =>
    emptyPlaces(this.grid().with({ panels: this.displayedPanels(), learningPathAllocations: [] }), false),
  );
  protected readonly displayedOverlays = computed(() =>
    this.overlays().filter(
      ({ displayTimeData }) => !this.filterOverlaysByDate() || !displayTimeData || shouldBeDisplayed(displayTimeData, this.dateFilter()),
    ),
  );

  /** The area that is being chosen. */
  private readonly selection = linkedSignal<Grid, EntryAreaOverlay | undefined>({ source: this.grid, computation: () => undefined });
  /** The middle of the area that is to be placed. */
  private readonly pastePosition = signal<CellPoint>({ x: 0, y: 0 });
  private readonly mouseInside = signal(false);
  /** That of an area which is on its way to the service: nobody should place it twice. */
  private readonly placedSize = signal<PlacementSize | undefined>(undefined);
  protected readonly tempOverlay = computed(() => {
    const size = this.pasteData();
    if (!size) return this.selection();
    return this.mouseInside() && size !== this.placedSize() ? areaAt(this.pastePosition(), size, this.grid()) : undefined;
  });

  protected readonly showDisplayTimeDialog = signal(false);
  /** The one that was placed last. Each has a form of its own: none begins with the days of another. */
  protected readonly placedAreas = signal<readonly EntryAreaOverlay[]>([]);

  constructor() {
    const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    const on = (name: string) => fromEvent<PointerEvent>(element, name);
    // A finger comes without a move.
    merge(on('pointermove'), on('pointerdown'))
      .pipe(outsideZone(inject(NgZone)), takeUntilDestroyed())
      .subscribe((event) => this.onMouseMove(event));
    // An area that comes under the finger with a tap is confirmed by the next one.
    const isOnArea = ({ target }: Event) => !!(target as Element).closest('frontend-grid-view-entry-editor-overlay');
    let pressBeganOnArea = false;
    on('pointerdown')
      .pipe(outsideZone(inject(NgZone)), takeUntilDestroyed())
      .subscribe((event) => (pressBeganOnArea = isOnArea(event)));
    fromEvent<MouseEvent>(element, 'click', { capture: true })
      .pipe(
        outsideZone(inject(NgZone)),
        filter((click) => click.detail > 0 && isOnArea(click) && !pressBeganOnArea),
        takeUntilDestroyed(),
      )
      .subscribe((click) => click.stopPropagation());
  }

  protected onMouseEnter(): void {
    this.cells().measure();
    this.mouseInside.set(true);
  }

  /** A finger leaves with each touch, and comes back to confirm. */
  protected onMouseLeave({ pointerType }: PointerEvent): void {
    if (pointerType !== 'touch') this.mouseInside.set(false);
  }

  protected onDragSelectStarted(): void {
    this.dragSelectionResult.emit(undefined);
  }

  protected onDragSelect(cells: readonly CellPoint[]): void {
    this.selection.set(areaAround(cells));
  }

  protected onDragSelectFinished(): void {
    const area = this.selection();
    if (!area) return;
    this.selection.set(undefined);
    this.dragSelectionResult.emit(area);
  }

  protected onPositionSelected(area: EntryAreaOverlay): void {
    this.placedAreas.set([{ ...area }]);
    this.showDisplayTimeDialog.set(true);
  }

  protected createEntry({ rowIndexStart: row, columnIndexStart: column }: EntryAreaOverlay, displayTime: string | null | undefined): void {
    if (!this.showDisplayTimeDialog()) return; // a second tap on the button, while it fades, means the same
    this.showDisplayTimeDialog.set(false);
    if (displayTime === undefined) return;
    const size = this.pasteData();
    this.placedSize.set(size);
    this.gridViewEntryService.createGridViewEntry({ row, column }, displayTime).subscribe({
      next: () => this.toast.success('Ansicht erstellt', 'Die Ansicht wurde erfolgreicht erstellt'),
      error: (error: unknown) => {
        if (this.placedSize() === size) this.placedSize.set(undefined); // it can be placed again
        showFailure(
          this.toast,
          { summary: 'Fehler bei erstellung der Ansicht', detail: 'Die Ansicht konnte nicht erstellt werden' },
          error,
        );
      },
    });
  }

  private onMouseMove({ clientX: x, clientY: y }: PointerEvent): void {
    if (!this.pasteData()) return;
    const cell = this.cells().elementsIn({ x, y, width: 1, height: 1 }).at(-1);
    if (cell) this.pastePosition.set(cell);
  }
}
