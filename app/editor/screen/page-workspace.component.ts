/*
 * Surrounds the page canvas with what concerns the page as a whole. Nearly all of its state is
 * computed from the session's current page, cell, settings and mode; the one flag kept here tells
 * whether files are being dragged. The methods answer events by passing work on to the canvas, the
 * file service, the saving service or the layout dialog. A new layout is written into the page
 * object itself, so the canvas and other listeners have to be told of it afterwards.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { Button } from 'primeng/button';
import { Popover } from 'primeng/popover';
import { Tooltip } from 'primeng/tooltip';
import { GridBackgroundService } from '../../core/boards/grid-background.service';
import { Dialogs } from '../../core/dialogs/dialogs';
import { EditorExitTarget } from '../../core/navigation/editor-exit-target';
import { ScreenShape } from '../../core/platform/browser/screen-shape';
import { areaColorWithoutWhite } from '../../model/boxed-contents/area-palette';
import { OverlayManager } from '../../shell/overlays/overlay-manager';
import { needsWholePage } from '../../editing/content-kinds/content-kinds';
import { EditorSession } from '../editor-session';
import { WorkUnderWay } from '../../editing/under-way/work-under-way';
import { FileService } from '../../editing/files/file.service';
import { CellAreaSelectionOverlayComponent } from '../layouts/cell-area-selection-overlay.component';
import type { LayoutEditorData, LayoutEditorResult } from '../layouts/content-layout-editor-dialog.component';
import { changeLayout } from '../pages/change-layout';
import { PanelColorPickerComponent } from '../panel-settings/panel-color-picker.component';
import { BoxTools } from '../pictures/tools/box-tools';
import { BoxToolsComponent } from '../pictures/tools/box-tools.component';
import { DrawingSurfaceComponent } from '../pictures/tools/drawing-surface.component';
import { EditorCanvas } from './editor-canvas';
import { EditorRights } from './editor-rights';
import { EditorSaving } from './editor-saving';
import { PageCanvasComponent } from './page-canvas.component';
import { PageZonesComponent } from './page-zones.component';
import { TileColors } from './tile-colors';

/** The canvas, and around it what belongs to the page as a whole. */
@Component({
  selector: 'frontend-page-workspace',
  imports: [
    BoxToolsComponent,
    Button,
    CellAreaSelectionOverlayComponent,
    DrawingSurfaceComponent,
    PageCanvasComponent,
    PageZonesComponent,
    PanelColorPickerComponent,
    Popover,
    Tooltip,
  ],
  templateUrl: './page-workspace.component.html',
  styleUrl: './page-workspace.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PageWorkspaceComponent {
  private readonly saving = inject(EditorSaving);
  private readonly editorCanvas = inject(EditorCanvas);
  private readonly fileService = inject(FileService);
  private readonly work = inject(WorkUnderWay);
  private readonly dialogs = inject(Dialogs);
  /**
   * Kept as a function and called only inside `background`, so the value is read anew whenever
   * that is computed.
   */
  private readonly boardBackground = inject(GridBackgroundService).gridBackgroundString;
  protected readonly rights = inject(EditorRights);
  protected readonly tileColors = inject(TileColors);
  protected readonly session = inject(EditorSession);
  protected readonly boxTools = inject(BoxTools);
  protected readonly isPortrait = inject(ScreenShape).isPortrait;

  protected readonly areaColor = computed(() => areaColorWithoutWhite(this.session.cellIndex()));
  protected readonly areaOverlay = new OverlayManager();
  /**
   * Three cells give [0, 1, 2]; without a page the list is empty.
   */
  protected readonly cellIndices = computed(() => this.session.currentContentPage()?.layout.cells.map((_, index) => index) ?? []);
  /** Some contents need the page for themselves. */
  protected readonly hasLayoutIncompatibleContent = computed(() => {
    // Without a current cell the answer is true as well, so a missing page counts as one that
    // can't be divided.
    const cell = this.session.currentContentPageLayoutCell();
    return !cell || cell.contents.some(needsWholePage);
  });
  /** What is on its way to an area would end in another one. */
  protected readonly isAwaiting = computed(() => this.work.isFor(this.session.currentContentPage()));
  /** The tile shows its first page in place of what is edited here. */
  protected readonly isReplaced = computed(() => !this.session.pageMode() && !!this.session.settings()?.inheritPageContent);

  /** As participants see it: a text may be legible on this one only. */
  protected readonly background = computed(() => {
    // Outside page mode a colour of #ffeeaa becomes "background: #ffeeaa". While no colour is
    // known the result is undefined, which leaves the style out.
    const color = this.tileColors.color()?.normal;
    return this.session.pageMode() ? this.boardBackground() : color && `background: ${color}`;
  });

  /**
   * Goes back to false in two places: `leave`, when the files go away, and `takeFile`, when they
   * are dropped.
   */
  protected readonly isDragging = signal(false);

  protected leave({ currentTarget, relatedTarget }: DragEvent): void {
    // On the way from one area to the next, the files are still over the page.
    const isInside = relatedTarget instanceof Node && (currentTarget as Element).contains(relatedTarget);
    // When files are dragged out of the browser window, relatedTarget is null; that counts as
    // outside and ends the dragging.
    if (!isInside) this.isDragging.set(false);
  }

  protected switchCell(index: number): void {
    this.editorCanvas.onSwitchCellIndex(index, true);
  }

  protected onOpenContentLayoutEditor(): void {
    const page = this.session.currentContentPage();
    if (!page) return;
    const { columnTemplate, rowTemplate } = page.layout;
    // The dialog gets new objects with the bounds and a flag for contents, not the cells
    // themselves. The index keeps each one's place in the present layout.
    const cells = page.layout.cells.map(({ columnStart, columnEnd, rowStart, rowEnd, contents }, index) => {
      return { index, columnStart, columnEnd, rowStart, rowEnd, hasContent: contents.length > 0 };
    });
    const data: LayoutEditorData = { columnTemplate, rowTemplate, cells };
    this.dialogs
      .open<LayoutEditorResult>(
        () => import('../layouts/content-layout-editor-dialog.component').then((m) => m.ContentLayoutEditorDialogComponent),
        { header: 'Layout Bearbeiten', width: '80vw', height: '80vh', data },
      )
      .subscribe((layout) => {
        // The page is the one that was current when the dialog was opened, not whichever is
        // current when it answers.
        changeLayout(page, layout);
        // The index selected before may not exist any more: with cell 3 selected, a new layout of
        // two cells has only 0 and 1. The first is the one to fall back on.
        this.editorCanvas.onSwitchCellIndex(0, true);
        this.editorCanvas.redraw();
        // Comes last, so that listeners are told only after the page has its new layout.
        this.session.contentUpdate$.next();
      });
  }

  /** One file fills an area. */
  protected takeFile({ files, cellIndex }: { files: File[]; cellIndex: number }): void {
    // A drop is not followed by a dragleave event, so `leave` would not reset this.
    this.isDragging.set(false);
    // The area has to be switched first, because the file service is given only the file and no
    // index. Of several dropped files, the first is taken.
    this.session.switchCell(cellIndex);
    this.fileService.setAsMainContent(files[0]);
  }

  protected preview(): void {
    void this.saving.save(EditorExitTarget.PagePreview);
  }
}
