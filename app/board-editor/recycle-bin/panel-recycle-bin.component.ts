/*
 * Ties the list in DeletedPanels to two actions, restoring and deleting for good, each of which
 * asks first. A new board id opens the list for that board and applies its design to the tiles.
 * Restoring finds out whether the old place can be used, asks for another if not, and hands the
 * result to PanelRecycleBinService. Afterwards the list is reloaded, whereas a deletion just takes
 * the panel out of it. If the server no longer knows the panel, both actions report that and
 * reload.
 */
import { ChangeDetectionStrategy, Component, computed, DestroyRef, inject, input, numberAttribute } from '@angular/core';
import { takeUntilDestroyed, toObservable } from '@angular/core/rxjs-interop';
import { FormsModule } from '@angular/forms';
import { Button } from 'primeng/button';
import { Paginator } from 'primeng/paginator';
import { Popover } from 'primeng/popover';
import { ToggleSwitch } from 'primeng/toggleswitch';
import { Tooltip } from 'primeng/tooltip';
import { EMPTY, type Observable, map, of, switchMap, tap } from 'rxjs';
import { GridBackgroundService } from '../../core/boards/grid-background.service';
import { GridService } from '../../core/boards/grid.service';
import { RecycleBinService } from '../../core/boards/recycle-bin.service';
import { action } from '../../core/dialogs/action';
import { Dialogs } from '../../core/dialogs/dialogs';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { NavigationService } from '../../core/navigation/navigation.service';
import { PolicyHierarchyService } from '../../core/session/rights/policy-hierarchy.service';
import { isMissing } from '../../core/platform/http/is-missing';
import { loggedWithRequest } from '../../core/platform/http/logged-with-request';
import { PanelComponent } from '../../grid/panel/panel.component';
import { type PanelPosition, PanelPositionDialogUtility } from '../../grid/position-dialog/panel-position-dialog-utility';
import type { Panel } from '../../model/board/panel';
import { NavigationMode } from '../../model/options/navigation-mode';
import { LoadStateComponent } from '../../shell/loading/load-state.component';
import { AdminScreenComponent } from '../../staff-kit/screen/admin-screen.component';
import { SearchFieldComponent } from '../../staff-kit/search-field/search-field.component';
import { DeletedPanels } from './deleted-panels';
import { PanelRecycleBinService } from './panel-recycle-bin.service';

const gone = {
  summary: 'Nicht mehr im Papierkorb',
  detail: 'Jemand hat die Taste inzwischen wiederhergestellt oder endgültig gelöscht.',
};

/**
 * Added to the question only for a panel that leads to another board.
 */
const behindIt = '\n\nAuch die Tasten und Seiten auf den Ebenen dahinter gehen verloren, soweit nichts anderes zu ihnen führt.';

/** The panels that were deleted from a board, or from any. They come back to a free place, or go for good. */
@Component({
  selector: 'frontend-panel-recycle-bin',
  imports: [
    AdminScreenComponent,
    Button,
    FormsModule,
    LoadStateComponent,
    Paginator,
    PanelComponent,
    Popover,
    SearchFieldComponent,
    ToggleSwitch,
    Tooltip,
  ],
  templateUrl: './panel-recycle-bin.component.html',
  styleUrl: './panel-recycle-bin.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
  providers: [DeletedPanels],
})
export class PanelRecycleBinComponent {
  private readonly panelRecycleBinService = inject(PanelRecycleBinService);
  private readonly recycleBinService = inject(RecycleBinService);
  private readonly gridService = inject(GridService);
  private readonly gridBackgroundService = inject(GridBackgroundService);
  private readonly navigationService = inject(NavigationService);
  private readonly toastService = inject(ToastService);
  private readonly dialogs = inject(Dialogs);
  protected readonly policyHierarchyService = inject(PolicyHierarchyService);
  /**
   * Built from the two fields above, so it has to stay below them: fields are initialised in
   * order.
   */
  private readonly positionDialog = new PanelPositionDialogUtility(this.dialogs, this.gridService);

  /** The board whose panels are shown, and to which they return. */
  readonly gridId = input(-1, { transform: numberAttribute });

  private readonly destroyRef = inject(DestroyRef);
  /**
   * Comes from this component's own providers, so each screen begins with a fresh search and page.
   */
  protected readonly list = inject(DeletedPanels);
  /**
   * Depends on the name last searched for, so the text doesn't change while somebody is still
   * typing.
   */
  protected readonly emptyText = computed(() => (this.list.searchedName() ? 'Keine gelöschte Taste heißt so.' : 'Hier liegt nichts.'));

  /**
   * The reload in tap doesn't swallow the error, which goes on to the failure message. The panel
   * is mapped back in because restoring yields nothing, and the success message needs its name.
   */
  protected readonly restoring = action(
    (panel: Panel) =>
      this.ask('Taste wiederherstellen', `Möchten Sie die Taste "${panel.name}" wirklich wiederherstellen?`).pipe(
        switchMap(() => this.restorePanel(panel)),
        tap({ error: (error: unknown) => isMissing(error) && this.list.reload() }),
        map(() => panel),
      ),
    {
      failure: (error) =>
        isMissing(error)
          ? gone
          : {
              summary: 'Fehler bei der Wiederherstellung',
              detail: 'Bei der Wiederherstellung der Taste ist ein Fehler ausgetreten. Versuchen Sie es erneut',
            },
      done: ({ name }) => {
        this.toastService.success('Taste wiederhergestellt', `Die Taste "${name}" wurde wiederhergestellt`, 5000);
        // Asks for page and count again, so a panel from the following page can move up.
        this.list.reload();
      },
    },
  );
  protected readonly deletion = action(
    (panel: Panel) =>
      this.ask(
        'Taste dauerhaft löschen',
        `Möchten Sie die Taste "${panel.name}" wirklich dauerhaft löschen?${panel.navigationGridId ? behindIt : ''}`,
      ).pipe(
        switchMap(() => this.recycleBinService.deletePanelForever(panel.id)),
        tap({ error: (error: unknown) => isMissing(error) && this.list.reload() }),
        map(() => panel),
      ),
    {
      failure: (error) =>
        isMissing(error) ? gone : { summary: 'Taste konnte nicht gelöscht werden', detail: 'Sie liegt weiter im Papierkorb.' },
      done: (panel) => {
        this.toastService.success('Taste gelöscht', `Die Taste "${panel.name}" wurde dauerhaft gelöscht`, 5000);
        // Takes the panel out without a request, unless it was the last one on the page.
        this.list.remove(panel);
      },
    },
  );
  /** A panel is on its way back, or out. */
  protected readonly isBusy = computed(() => this.restoring.isRunning() || this.deletion.isRunning());

  constructor() {
    // Emits again when the id changes, so list and colours follow if the screen is kept for
    // another board.
    toObservable(this.gridId)
      .pipe(takeUntilDestroyed())
      .subscribe((gridId) => {
        this.list.open(gridId);
        this.loadColors(gridId);
      });
  }

  /**
   * An arrow function in a field, so that it keeps its `this` when handed on as a callback.
   */
  protected readonly navigateBack = (): void => {
    void this.navigationService.navigateToGrid(this.gridId(), NavigationMode.NAVIGATION_SLEEP);
  };

  /** Its old place if that is free, else one that is asked for. Without an answer the panel stays where it is. */
  private restorePanel(panel: Panel): Observable<void> {
    // For a panel of this board whose place is free, no position is passed on, and it is restored
    // without being moved. Otherwise the position from the dialog decides, including its board if
    // it names one; if not, the panel goes to the board of this screen.
    return this.showPositioningPanel(panel).pipe(
      switchMap((isPlaceNeeded): Observable<PanelPosition | undefined> => {
        // A value has to be emitted even without a position, or the restoring step below would
        // never run. EMPTY further down uses just that to stop.
        if (!isPlaceNeeded) return of(undefined);
        // The rights for the panel's board were loaded together with its page.
        if (this.policyHierarchyService.may('UpdatePosition', panel)) return this.positionDialog.openForPanel(this.gridId(), panel);
        // Back on the board it would lie on top of another tile.
        this.toastService.error('Taste bleibt im Papierkorb', 'Ihr Platz ist belegt, und Sie dürfen sie nicht verschieben.', 10_000);
        return EMPTY;
      }),
      switchMap((position) => this.panelRecycleBinService.restorePanel(panel, position?.gridId ?? this.gridId(), position)),
    );
  }

  private showPositioningPanel(panel: Panel): Observable<boolean> {
    // Row and column of a panel from another board say nothing about this one, so a place is asked
    // for without checking.
    return panel.parentGridId === this.gridId() ? this.panelRecycleBinService.isPositionOccupied(panel, this.gridId()) : of(true);
  }

  /** Ends without a value unless somebody says yes. */
  private ask(caption: string, description: string): Observable<unknown> {
    return this.dialogs.confirm({ caption, description });
  }

  /** The tiles look as they would on the board. */
  private loadColors(gridId: number): void {
    // Called from a subscription, outside the injection context, which is why the DestroyRef is
    // passed along.
    this.gridService
      .getById(gridId)
      .pipe(takeUntilDestroyed(this.destroyRef)) // the next screen has a look of its own
      .subscribe({
        next: ({ gridDesign }) => void this.gridBackgroundService.applyGridDesign(gridId, gridDesign),
        error: loggedWithRequest,
      });
  }
}
