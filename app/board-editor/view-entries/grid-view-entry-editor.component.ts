/*
 * Loads the target board with its views merged in, derives the possible source boards from those
 * views, and keeps the area chosen on the source until it is placed. Choices run down a chain of
 * signals: source option, source id, source board and selection, so a change further up resets
 * what hangs on it. The chosen area is also handed to `GridViewEntryService`, through whose
 * subjects the requests to edit, delete or reset come back. Successful edits and deletions, as
 * well as each reset, end in `reload`, which fetches the board and the name tree again.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, linkedSignal, numberAttribute, signal } from '@angular/core';
import { rxResource, takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FormsModule } from '@angular/forms';
import { Button } from 'primeng/button';
import { Select } from 'primeng/select';
import { Tooltip } from 'primeng/tooltip';
import { type Observable, switchMap } from 'rxjs';
import { startOfDay } from '../../core/boards/display-time-rules';
import { GridViewEntryService } from '../../core/boards/grid-view-entry.service';
import { GridService } from '../../core/boards/grid.service';
import { PanelService } from '../../core/boards/panel.service';
import { showFailure } from '../../core/dialogs/toast/request-failure';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { NavigationService } from '../../core/navigation/navigation.service';
import { isMissing } from '../../core/platform/http/is-missing';
import { changingResource } from '../../core/platform/changing-resource';
import { DisplayTimeDialogComponent } from '../../editing/display-time/display-time-dialog.component';
import type { GridViewEntry } from '../../model/board/grid-view-entry';
import { NavigationMode } from '../../model/options/navigation-mode';
import { LoadStateComponent } from '../../shell/loading/load-state.component';
import { LoadedDirective } from '../../shell/loading/loaded.directive';
import { AdminScreenComponent } from '../../staff-kit/screen/admin-screen.component';
import { DialogComponent } from '../../shell/dialog/dialog.component';
import { GridSelectorComponent } from '../../editing/grid-selector/grid-selector.component';
import { datePicker } from '../../staff-kit/date-picker/date-picker';
import { type EntryAreaOverlay, fitsOn, sizeOf } from './areas';
import { entryFrames } from './entry-frames';
import { GridPreviewComponent } from './grid-preview.component';
import { type SourceGridOption, sourceGridsOf } from './source-grids';

/** Shows parts of other boards on a board: an area is chosen on the left and placed on the right. */
@Component({
  selector: 'frontend-grid-view-entry-editor',
  imports: [
    AdminScreenComponent,
    Button,
    datePicker,
    DialogComponent,
    DisplayTimeDialogComponent,
    FormsModule,
    GridPreviewComponent,
    GridSelectorComponent,
    LoadStateComponent,
    LoadedDirective,
    Select,
    Tooltip,
  ],
  templateUrl: './grid-view-entry-editor.component.html',
  styleUrl: './grid-view-entry-editor.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class GridViewEntryEditorComponent {
  private readonly gridService = inject(GridService);
  private readonly panelService = inject(PanelService);
  private readonly gridViewEntryService = inject(GridViewEntryService);
  private readonly navigationService = inject(NavigationService);
  private readonly toast = inject(ToastService);

  /** The board that shows parts of others. */
  readonly gridId = input.required({ transform: numberAttribute });

  /**
   * Kept at 00:00, as the `dateFilter` of the preview expects; `showDay` and `onCalendarChange`
   * both keep to that.
   */
  protected readonly previewDate = signal(startOfDay(new Date()));
  protected readonly grid = changingResource({
    params: () => this.gridId(),
    stream: ({ params: id }) => this.gridService.getById(id).pipe(switchMap((grid) => this.gridViewEntryService.mergeViews(grid))),
  });
  /**
   * Empty while the board has no value, so whatever is derived from it needs no check of its own.
   */
  private readonly entries = computed(() => (this.grid.hasValue() ? this.grid.value().gridViewEntries : []));

  private readonly nameTree = changingResource({ stream: () => this.panelService.getNameTree() });
  /** Its name follows. */
  protected foundGridId = 0;
  private readonly foundGrids = signal<readonly SourceGridOption[]>([]);
  /**
   * Found boards come after those in use and drop out as soon as a view shows them, so a board
   * placed for the first time isn't listed twice after the reload. Those in use may still repeat
   * an id, once for each panel that leads there.
   */
  protected readonly sourceGridElements = computed(() => {
    const inUse = sourceGridsOf(this.entries(), this.nameTree.hasValue() ? this.nameTree.value() : []);
    return [...inUse, ...this.foundGrids().filter(({ id }) => !inUse.some((grid) => grid.id === id))];
  });
  /** What was chosen stays chosen. A board that is the only one needs no choice. */
  protected readonly selectedSourceGrid = linkedSignal<SourceGridOption[], SourceGridOption | undefined>({
    source: this.sourceGridElements,
    // A reload builds new option objects, so the former choice is looked up again. The id alone
    // wouldn't do, because one board can be listed under several names. If the option has gone,
    // for instance with its last view, the old object is kept.
    computation: (grids, previous) => {
      const chosen = previous?.value;
      if (!chosen) return grids.length === 1 ? grids[0] : undefined;
      return grids.find(({ id, name }) => id === chosen.id && name === chosen.name) ?? chosen;
    },
  });
  /**
   * Reducing the option to its id shields what follows: when a reload swaps the option for another
   * object with the same id, this value stays equal, so the source board isn't loaded again and
   * the selection survives.
   */
  private readonly sourceGridId = computed(() => this.selectedSourceGrid()?.id);
  /**
   * Without an id the resource stays idle and nothing is requested.
   */
  protected readonly sourceGrid = rxResource({
    params: () => this.sourceGridId(),
    stream: ({ params: id }) => this.gridService.getById(id),
  });

  /** The area of the source that is to be placed. Another source begins without one. */
  private readonly selection = linkedSignal<number | undefined, EntryAreaOverlay | undefined>({
    source: this.sourceGridId,
    computation: () => undefined,
  });
  /**
   * The same size object is handed out as long as the selection stays. `GridPreviewComponent`
   * tells sizes apart by identity, not by their numbers.
   */
  protected readonly selectionSize = computed(() => {
    const area = this.selection();
    return area && sizeOf(area);
  });
  private readonly frames = computed(() => entryFrames(this.entries(), this.sourceGridId()));
  protected readonly targetOverlays = computed(() => this.frames().target);
  /**
   * With no selection the empty array takes its place and `flat` removes it, so the list never
   * holds undefined.
   */
  protected readonly sourceOverlays = computed(() => [...this.frames().source, this.selection() ?? []].flat());
  protected readonly hint = computed(() => {
    if (!this.sourceGridId()) return 'Quelle auswählen';
    if (!this.selection()) return 'Linksklick + ziehen um Quelltasten zu wählen';
    return 'Tasten in Ziel positionieren und linksklicken um Anzeigezeit zu wählen';
  });

  /** The view that is timed anew; it stays until its dialog can't be seen any more. */
  protected readonly currentEntry = signal<GridViewEntry | undefined>(undefined);
  protected readonly showDisplayTimeDialog = signal(false);

  /**
   * The subscriptions belong here because `takeUntilDestroyed` without an argument needs the
   * injection context.
   */
  constructor() {
    const { resetPositionData$, editView$, deleteView$ } = this.gridViewEntryService;
    resetPositionData$.pipe(takeUntilDestroyed()).subscribe(() => {
      // Whoever has chosen the next area meanwhile goes on with that.
      if (!this.gridViewEntryService.sourceData) this.selection.set(undefined);
      this.reload();
    });
    editView$.pipe(takeUntilDestroyed()).subscribe((entryId) => this.editEntry(entryId));
    deleteView$.pipe(takeUntilDestroyed()).subscribe((entryId) => this.deleteEntry(entryId));
  }

  /**
   * An arrow function in a field, so `this` stays bound when it is handed over as a plain value.
   */
  protected readonly onClose = (): void => {
    void this.navigationService.navigateToGrid(this.gridId(), NavigationMode.NAVIGATION_SLEEP);
  };

  protected showDay(offset: number): void {
    // The copy matters: changing the date inside the signal and setting the same object again
    // would notify nobody. `setDate` rolls over months, so 31 January plus 1 gives 1 February, and
    // it keeps to local midnight where the clocks change, which adding 24 hours wouldn't.
    const day = new Date(this.previewDate());
    day.setDate(day.getDate() + offset);
    this.previewDate.set(day);
  }

  protected onCalendarChange(day: Date): void {
    this.previewDate.set(startOfDay(day));
  }

  protected onGridFound(id: number, name: string): void {
    if (!this.sourceGridElements().some((grid) => grid.id === id)) this.foundGrids.update((grids) => [...grids, { id, name }]);
    // `sourceGridElements` is computed afresh on this read, so a board added one line above is
    // found already. For a board in use the first of its options is taken, under the name of that
    // panel rather than the one passed in.
    this.selectedSourceGrid.set(this.sourceGridElements().find((grid) => grid.id === id));
  }

  protected onSourceSelection(area: EntryAreaOverlay | undefined): void {
    const target = this.grid.hasValue() ? this.grid.value() : undefined;
    const source = this.sourceGridId();
    // An area is measured only once the target has loaded. One that is too large never becomes the
    // selection; the earlier one was cleared when the dragging began.
    if (area && target && !fitsOn(target, sizeOf(area))) {
      this.toast.error('Auswahl zu groß', 'Die Ziel-Ebene hat weniger Zeilen oder Spalten. Wählen Sie bitte weniger Tasten.', 10_000);
      return;
    }
    this.selection.set(area);
    if (!area || !source) return;
    // `createGridViewEntry` is later given just a cell and a display time, so source, target and
    // area must be in the service before anything is placed.
    this.gridViewEntryService.setSourceGrid(source);
    this.gridViewEntryService.setTargetGrid(this.gridId());
    this.gridViewEntryService.setSourceData({
      rowStart: area.rowIndexStart,
      rowEnd: area.rowIndexEnd,
      columnStart: area.columnIndexStart,
      columnEnd: area.columnIndexEnd,
    });
  }

  /** Nothing: cancelled; null: always shown. */
  protected changeDisplayTime(displayTime: string | null | undefined): void {
    const entry = this.currentEntry();
    // The flag is read before it is cleared, so that one dialog gives one answer: a second press
    // during the fade finds it false and sends nothing. Only undefined stops here as a
    // cancellation; null goes on to the service.
    const isFirstAnswer = this.showDisplayTimeDialog();
    this.showDisplayTimeDialog.set(false);
    if (displayTime === undefined || !entry || !isFirstAnswer) return;
    this.change(
      this.gridViewEntryService.editGridViewEntryDisplayTime(entry.id, displayTime),
      ['Anzeigezeitraum angepasst', 'Der Anzeigezeitraum wurde geändert'],
      ['Fehler bei Anpassung', 'Der Anzeigezeitraum konnte nicht angepasst werden'],
    );
  }

  private editEntry(entryId: number): void {
    // The entry is looked up among those loaded. If the id isn't there, the dialog stays closed.
    this.currentEntry.set(this.entries().find(({ id }) => id === entryId));
    this.showDisplayTimeDialog.set(!!this.currentEntry());
  }

  private deleteEntry(entryId: number): void {
    this.change(
      this.gridViewEntryService.deleteGridViewEntry(entryId),
      ['Ansicht gelöscht', 'Die Ansicht wurde gelöscht'],
      ['Fehler beim Löschen', 'Die Ansicht konnte nicht gelöscht werden'],
    );
  }

  /**
   * Takes the texts as pairs, summary first. The subscription isn't tied to the component's life,
   * so leaving the screen doesn't cancel a change under way. After a failure the board is read
   * again only if the entry no longer exists; otherwise what is on screen stays.
   */
  private change(work: Observable<void>, success: [summary: string, detail: string], failure: [summary: string, detail: string]): void {
    work.subscribe({
      next: () => {
        this.toast.success(...success);
        this.reload();
      },
      error: (error: unknown) => {
        showFailure(this.toast, { summary: failure[0], detail: failure[1] }, error);
        if (isMissing(error)) this.reload(); // somebody else has deleted it
      },
    });
  }

  private reload(): void {
    // The cache goes first, since `grid.reload()` asks the same service for the same id and could
    // otherwise be given the former board. The name tree follows because the options take their
    // names from it.
    this.gridService.invalidateCache(this.gridId());
    this.grid.reload();
    this.nameTree.reload();
  }
}
