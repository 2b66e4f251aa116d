/*
 * Builds the entries of the breadcrumb from the path of boards, and adds the current panel's name
 * where that is asked for. Entries lead to their boards only while navigation is enabled and no
 * panel name is shown. A click on an editable name merely records the wish; an effect opens the
 * dialog once the wish and the deferred dialog are both there. The panel's name is followed only
 * while it is displayed, and the code for that is loaded on demand.
 */
import { ChangeDetectionStrategy, Component, Injector, computed, effect, inject, input, signal, untracked, viewChild } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { type Observable, catchError, from, of, switchMap } from 'rxjs';
import { BreadcrumbPathService } from '../../core/boards/breadcrumb-path.service';
import { GridService } from '../../core/boards/grid.service';
import { NavigationService } from '../../core/navigation/navigation.service';
import { loadPatiently } from '../../core/platform/load-patiently';
import { NavigationMode } from '../../model/options/navigation-mode';
import type { MenuEntry } from '../menu-entry';
import { BreadcrumbComponent } from './breadcrumb.component';
import { PanelNameDialogComponent } from './panel-name-dialog.component';

/** The way from the home board to the current one and, in editors, to the panel that is being edited. */
@Component({
  selector: 'frontend-breadcrumb-path',
  imports: [BreadcrumbComponent, PanelNameDialogComponent],
  template: `
    <nav aria-label="Pfad">
      <frontend-legacy-breadcrumb [home]="home()" [model]="entries()" />
    </nav>
    @if (displayCurrentNameBox() && currentNameBoxEditable()) {
      @defer (on idle; when isNameWanted()) {
        <frontend-panel-name-dialog #panelNameDialog [panelId]="panelId()" />
      }
    }
  `,
  styles: `
    :host {
      display: block;
      min-width: 0;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class BreadcrumbPathComponent {
  private readonly navigationService = inject(NavigationService);
  private readonly injector = inject(Injector);

  /** Ends with the name of the current panel. */
  readonly displayCurrentNameBox = input(false);
  /** A click on that name opens a dialog to change it. */
  readonly currentNameBoxEditable = input(false);
  readonly enableNavigation = input(false);

  private readonly panelNameDialog = viewChild<PanelNameDialogComponent>('panelNameDialog');
  /** Somebody has pressed the name; the dialog may still be on its way. */
  protected readonly isNameWanted = signal(false);
  private readonly path = toSignal(inject(BreadcrumbPathService).breadcrumbPath$, { requireSync: true });
  /**
   * Here -1 stands for an unknown home board, both before the answer and after a failure. The home
   * entry then has no command.
   */
  private readonly rootGridId = toSignal(
    inject(GridService)
      .getRootGridId()
      .pipe(catchError(() => of(-1))),
    {
      initialValue: -1,
    },
  );
  protected readonly panelId = toSignal(this.navigationService.currentPanelId$, { requireSync: true });
  /** Boards show no panel's name, and do without all that belongs to it. */
  private readonly panelName = toSignal(
    toObservable(this.displayCurrentNameBox).pipe(switchMap((isShown) => (isShown ? this.followPanelName() : of(undefined)))),
  );

  /** While a panel is being edited, a stray click must not leave the editor. */
  private readonly leadsToBoards = computed(() => this.enableNavigation() && !this.displayCurrentNameBox());

  protected readonly home = computed<MenuEntry>(() => ({
    icon: 'custom-icon-home',
    command: this.leadsToBoards() && this.rootGridId() !== -1 ? () => this.openGrid(this.rootGridId()) : undefined,
  }));

  /**
   * With a path of two boards this gives two entries, or three with the panel's name, which comes
   * last.
   */
  protected readonly entries = computed<MenuEntry[]>(() => {
    const entries = this.path().map(({ name, gridId }): MenuEntry => ({
      label: name,
      command: this.leadsToBoards() ? () => this.openGrid(gridId) : undefined,
    }));
    return this.displayCurrentNameBox() ? [...entries, this.currentNameEntry()] : entries;
  });

  constructor() {
    effect(() => {
      const dialog = this.panelNameDialog();
      // Runs again when either the dialog or the wish changes, so it doesn't matter which comes
      // first.
      if (!dialog || !this.isNameWanted()) return;
      // Taken back before the dialog opens, so that the next click changes the signal again. If it
      // stayed true, setting it once more would trigger nothing.
      this.isNameWanted.set(false);
      // Untracked, so that signals read by the dialog's listeners don't become triggers of this
      // effect.
      untracked(() => dialog.dialogControl.emit(true));
    });
  }

  /**
   * The service is fetched from the injector only after its module has arrived; until it emits,
   * the name is undefined.
   */
  private followPanelName(): Observable<string | undefined> {
    return from(loadPatiently(() => import('../../core/boards/current-panel-name.service'))).pipe(
      switchMap((m) => this.injector.get(m.CurrentPanelNameService).follow()),
    );
  }

  private currentNameEntry(): MenuEntry {
    // The general word stands in until the name is known. An empty name is kept, as only null and
    // undefined are replaced.
    const label = this.panelName() ?? 'Taste';
    if (!this.currentNameBoxEditable()) return { label };
    return {
      label,
      icon: 'custom-icon-edit',
      title: 'Tastenname bearbeiten',
      // Also triggers the deferred block, in case the browser hasn't been idle long enough to load
      // the dialog.
      command: () => this.isNameWanted.set(true),
    };
  }

  private openGrid(gridId: number): void {
    void this.navigationService.navigateToGrid(gridId, NavigationMode.NAVIGATION_CLEAR);
  }
}
