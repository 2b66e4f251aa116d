import { Injectable, inject } from '@angular/core';
import { type Observable, concat, defer, map, of, switchMap, take, tap, toArray } from 'rxjs';
import type { Grid } from '../../model/board/grid';
import type { GridAccessibilitySettings } from '../../model/board/grid-accessibility-settings';
import type { GridSettingsRequest } from '../../model/mappers/records/grid.record';
import { NavigationMode } from '../../model/options/navigation-mode';
import { mapToVoid } from '../platform/cache/map-to-void';
import { CoreHttpService } from '../platform/http/core-http.service';
import { UploadService } from '../media/files/upload.service';
import { NavigationService } from '../navigation/navigation.service';
import { SessionKeys } from '../session/identity/session-keys';
import { GridEditorService } from './design/grid-editor.service';
import { GridService } from './grid.service';
import { PanelService } from './panel.service';
import { ParentGridCache } from './parent-grid-cache';
import { PictureService } from '../media/pictures/picture.service';

/** Saves boards and leads back to them. */
@Injectable({ providedIn: 'root' })
export class GridSaveService {
  private readonly coreHttpService = inject(CoreHttpService);
  private readonly gridService = inject(GridService);
  private readonly panelService = inject(PanelService);
  private readonly navigationService = inject(NavigationService);
  private readonly uploadService = inject(UploadService);
  private readonly pictureService = inject(PictureService);
  private readonly parentGridCache = inject(ParentGridCache);
  private readonly gridEditorService = inject(GridEditorService);

  /** Panels outside a smaller board stay stored. */
  updateGrid(
    id: number,
    rows: number,
    columns: number,
    editingRows: number,
    editingColumns: number,
    gridAccessibilitySettings: GridAccessibilitySettings,
  ): Observable<void> {
    const request: GridSettingsRequest = { rows, cols: columns, editingRows, editingColumns, gridAccessibilitySettings };
    return this.coreHttpService.putData(`grids/${id}`, request).pipe(
      tap(() => this.gridService.invalidateCache(id)),
      mapToVoid(),
    );
  }

  /**
   * Saves how the board that is being edited looks and is read out, then leads back to it.
   * @param isInherited it takes its design from the board above, and keeps none of its own
   * @param grid as it was loaded: only what differs is sent
   */
  onSaveClick(
    gridId: number,
    isInherited: boolean,
    grid: Grid,
    rows: number,
    columns: number,
    editingRows: number,
    editingColumns: number,
    accessibilitySettings: GridAccessibilitySettings,
  ): Observable<void> {
    // What a save that failed half way has stored is no longer as it was loaded.
    const isSame =
      !this.gridEditorService.hasBegunToSave &&
      hasSameSettings(grid, { rows, columns, editingRows, editingColumns }, accessibilitySettings);
    const saveSettings = defer(() =>
      isSame ? of(undefined) : this.updateGrid(gridId, rows, columns, editingRows, editingColumns, accessibilitySettings),
    );
    const hasOwnDesign = grid.gridDesign?.gridId === gridId;
    // One that was just made looks as its editor shows it.
    const isNew = sessionStorage.getItem(SessionKeys.NewGridId) === String(gridId);
    const isDesigned = !!grid.gridDesign || isNew || this.gridEditorService.hasNewDesign();
    const steps = isInherited
      ? [hasOwnDesign ? this.gridService.deleteGridDesign(gridId) : of(undefined), saveSettings]
      : [this.uploadBackgroundImages(), saveSettings, isDesigned ? this.saveDesign() : of(undefined)];
    this.gridEditorService.hasBegunToSave = true;
    return concat(...steps).pipe(
      toArray(),
      switchMap(() => {
        this.gridEditorService.markAsClean();
        this.gridEditorService.isStoring.set(false);
        sessionStorage.removeItem(SessionKeys.NewGridId); // it is here to stay
        // Before the board is shown again: templates may have changed other boards, too.
        this.parentGridCache.invalidate();
        this.gridService.invalidateCache();
        // Somebody may be on his way already.
        return this.navigationService.isLeaving() ? of(true) : this.navigateBackToGrid(gridId);
      }),
      mapToVoid(),
    );
  }

  /** Takes a board that was created for nothing off the panel that leads to it; gives whether there was one. */
  deleteAsSubgrid(gridId: number): Observable<boolean> {
    return this.gridService.getParentPanel(gridId).pipe(
      switchMap((leading) => {
        if (!leading) return of(false);
        return this.panelService.deleteNavigationGrid(leading.id).pipe(
          tap(() => this.gridService.invalidateCache(leading.parentGridId)),
          map(() => true),
        );
      }),
    );
  }

  /** Has the core service take over what changed in its neighbours. */
  syncData(): Observable<void> {
    return this.coreHttpService.postData('admin/sync', {}).pipe(mapToVoid());
  }

  /** Without a board to the home board. */
  navigateBackToGrid(gridId: number | undefined): Promise<boolean> {
    return gridId
      ? this.navigationService.navigateToGrid(gridId, NavigationMode.NAVIGATION_SLEEP)
      : this.navigationService.navigateToHome();
  }

  /** Those that were chosen and aren't stored yet, also where another kind of background is shown by now. */
  private uploadBackgroundImages(): Observable<unknown> {
    const { gridBackgroundEditor, gridVerticalBackgroundEditor } = this.gridEditorService;
    const uploads = [gridBackgroundEditor, gridVerticalBackgroundEditor()].map((editor) =>
      defer(async () => {
        const file = editor?.imageBackground.backgroundImage;
        return file && this.pictureService.shownByAll(file);
      }).pipe(
        switchMap((file) => this.uploadService.tryPostFile('PictureContent', file)),
        tap((fileId) => fileId && editor?.imageBackground.noteUpload(`${this.coreHttpService.PictureUrl}/${fileId}`)),
      ),
    );
    return concat(...uploads);
  }

  private saveDesign(): Observable<unknown> {
    return this.gridEditorService.gridDesign$.pipe(
      take(1),
      tap(() => (this.gridEditorService.savedDesign = undefined)),
      switchMap((design) => this.gridService.saveGridDesign(design)),
    );
  }
}

/** Then neither its size nor how it is read is sent. */
export function hasSameSettings(
  grid: Grid,
  size: Pick<Grid, 'rows' | 'columns' | 'editingRows' | 'editingColumns'>,
  reading: GridAccessibilitySettings,
): boolean {
  return (
    size.rows === grid.rows &&
    size.columns === grid.columns &&
    size.editingRows === grid.editingRows &&
    size.editingColumns === grid.editingColumns &&
    isSameReading(reading, grid.gridAccessibilitySettings)
  );
}

function isSameReading(a: GridAccessibilitySettings, b: GridAccessibilitySettings): boolean {
  return (
    a.readingDirection === b.readingDirection &&
    a.readRowInformation === b.readRowInformation &&
    a.readColumnInformation === b.readColumnInformation
  );
}
