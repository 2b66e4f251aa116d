/*
 * Offers a free place of a board and fills it with a new panel, an unpacked file, or a panel
 * copied or moved from the clipboard. These ways meet in fill(), which asks whether the place is
 * still free before it starts the work, holds off a second start through isBusy, and hands the
 * panel to createdPanel. The template way differs: it navigates with the place's coordinates and
 * creates nothing here. Work goes on after the component is destroyed, but its outputs then stay
 * silent, and a new panel that nobody will edit is deleted again.
 */
import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  ElementRef,
  Injector,
  afterNextRender,
  computed,
  effect,
  inject,
  input,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import type { MenuItem } from 'primeng/api';
import { ContextMenu } from 'primeng/contextmenu';
import { EMPTY, type Observable, filter, switchMap, tap } from 'rxjs';
import { ContextMenuService } from '../../core/boards/context-menu.service';
import { NavigationService } from '../../core/navigation/navigation.service';
import { PanelClipboardService } from '../../core/boards/panel-clipboard.service';
import { PanelService } from '../../core/boards/panel.service';
import { removeNewPanel } from '../../core/boards/remove-new-panel';
import { ConfirmDialogResult } from '../../core/dialogs/confirm-dialog-result';
import { FileTypeService } from '../../core/media/files/file-type.service';
import { MediaPoolInsertService } from '../../core/media/files/media-pool-insert.service';
import { UserSettingsService } from '../../core/resources/people/user-settings.service';
import { firstFileOfInput } from '../../core/media/files/first-file-of-input';
import { type Failure, type FailureReasons, showFailure } from '../../core/dialogs/toast/request-failure';
import { Dialogs } from '../../core/dialogs/dialogs';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { showWrongFileType } from '../../core/dialogs/toast/wrong-file-type';
import { PolicyHierarchyService } from '../../core/session/rights/policy-hierarchy.service';
import type { Panel } from '../../model/board/panel';
import { GridViewEntryContextMenuService } from '../view-entries/grid-view-entry-context-menu.service';
import { type EmptySpot, PanelCreation } from './panel-creation';
import { TileSurroundings } from './tile-surroundings';

/**
 * The failure text fill() falls back on when its caller names no other.
 */
const notCreated = { summary: 'Taste konnte nicht erstellt werden', detail: 'Der Platz bleibt frei' };
/**
 * Shown on a 404 by both copying and moving: the source was deleted after it went to the
 * clipboard.
 */
const isGone = 'Die ausgewählte Taste gibt es nicht mehr.';

/** A free place of a board, on which editors make a panel or put one. */
@Component({
  selector: 'frontend-empty-panel',
  imports: [ContextMenu],
  templateUrl: './empty-panel.component.html',
  styleUrl: './empty-panel.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: {
    role: 'group',
    class: 'touchable',
    '[attr.aria-label]': '`Freier Platz, Zeile ${row() + 1}, Spalte ${column() + 1}`',
    '[class.in-editing-space]': 'isInEditingSpace()',
    '[style.grid-column]': 'column() + 1',
    '[style.grid-row]': 'row() + 1',
    '(contextmenu)': 'openMenu($event)',
  },
})
export class EmptyPanelComponent {
  private readonly policyHierarchyService = inject(PolicyHierarchyService);
  private readonly panelCreation = inject(PanelCreation);
  private readonly panelService = inject(PanelService);
  private readonly navigationService = inject(NavigationService);
  private readonly panelClipboardService = inject(PanelClipboardService);
  private readonly fileTypesService = inject(FileTypeService);
  private readonly toastService = inject(ToastService);
  private readonly dialogs = inject(Dialogs);
  private readonly contextMenuService = inject(ContextMenuService);
  private readonly gridViewEntryContextMenuService = inject(GridViewEntryContextMenuService);
  private readonly injector = inject(Injector);
  private readonly destroyRef = inject(DestroyRef);
  protected readonly surroundings = inject(TileSurroundings);

  /** The place, counted from 0. */
  readonly row = input.required<number>();
  readonly column = input.required<number>();
  readonly parentGridID = input.required<number>();
  readonly isInEditingSpace = input(false);

  /** At most once: the place is taken then. */
  readonly createdPanel = output<{ panel: Panel; moved: boolean }>();
  /** Somebody else has filled the place, or deleted the board. */
  readonly outdated = output();

  /**
   * Stays true after a success, because the place is taken then; a failure or a cancelled question
   * sets it back to false.
   */
  protected readonly isBusy = signal(false);
  /** Filled when the menu is asked for: a board may have hundreds of free places. */
  protected readonly menuItems = signal<MenuItem[]>([]);
  private readonly menu = viewChild(ContextMenu);
  private readonly chooser = viewChild.required<ElementRef<HTMLInputElement>>('chooser');
  /**
   * Read at the moment of use, so that check and creation both get the inputs' current values. Row
   * and column stay counted from 0 here; only the host bindings add 1, for CSS grid lines and the
   * spoken label.
   */
  private readonly spot = computed<EmptySpot>(() => ({
    row: this.row(),
    column: this.column(),
    parentGridId: this.parentGridID(),
  }));

  /** It writes pages and settings: whoever lacks the right would fail at its end, each time anew. */
  protected readonly mayUseGuide = computed(() =>
    (['UpdateSettings', 'UpdatePageContent'] as const).every((action) =>
      this.policyHierarchyService.may(action, { id: 0, parentGridId: this.parentGridID() }),
    ),
  );

  constructor() {
    // The menu is a view query, so it may be undefined at first. The effect runs again when the
    // query's result changes, and the cleanup takes the former menu out of the service, also when
    // the component is destroyed.
    effect((onCleanup) => {
      const menu = this.menu();
      if (!menu) return;
      this.contextMenuService.addContextMenu(menu);
      onCleanup(() => this.contextMenuService.removeContextMenu(menu));
    });
  }

  protected onNewPanelClick(): void {
    const create = () =>
      this.panelCreation.create(this.spot()).pipe(
        tap(({ id }) => {
          // Both steps sit inside the work, not in the callback below, because fill() skips the
          // callback once the component is destroyed. Without the second one, an empty panel would
          // stay on the board.
          this.panelService.markPanelAsNewlyCreated(id);
          if (this.destroyRef.destroyed) this.removeNewPanel(id);
        }),
      );
    this.fill(create, (panel) => {
      // The board hears of the panel before the editor opens; if the editor doesn't open,
      // openEditor() removes the panel again.
      this.createdPanel.emit({ panel, moved: false });
      void this.openEditor(panel);
    });
  }

  protected onTemplateClick(): void {
    // Mind the order: the column goes before the row here, unlike in the spot.
    void this.navigationService.navigateToPanelTemplates(this.parentGridID(), this.column(), this.row());
  }

  /** From the computer or, for those who have set it so, from the media pool. */
  protected onImport(): void {
    // Both services of the import are fetched when it is asked for, so that a free place which is
    // merely shown doesn't request them.
    if (!this.injector.get(UserSettingsService).get('UseMediaPoolForFileSelection')) {
      // The choice comes back through onFileSelected(), not from this call.
      this.chooser().nativeElement.click();
      return;
    }
    this.injector
      .get(MediaPoolInsertService)
      .getContent('document')
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe({
        next: (file) => this.unpack(file),
        error: (error: unknown) => showFailure(this.toastService, 'Die Datei konnte nicht geladen werden.', error),
      });
  }

  protected onFileSelected(chooser: HTMLInputElement): void {
    // The file must be read before the value is cleared, since clearing also empties the input's
    // file list.
    const file = firstFileOfInput(chooser);
    chooser.value = ''; // else the same file couldn't be chosen again
    if (file) this.unpack(file);
  }

  /** Where there is a place, the clipboard is empty afterwards, whatever becomes of the panel. */
  protected onPasteClick(): void {
    // An empty clipboard also leads to copyPanel(), which ends without a panel if there is nothing
    // to pop.
    if (this.surroundings.clipboard()?.isCut) this.movePanel();
    else this.copyPanel();
  }

  protected openMenu(event: MouseEvent): void {
    // Keeps the browser's own menu away, and the event from handlers further out. The host is
    // "touchable", so the event that LongPress dispatches for a resting finger arrives here as
    // well.
    event.preventDefault();
    event.stopPropagation();
    // Built anew at each opening, so the entry for the guide follows the rights as they are now.
    this.menuItems.set([
      { label: 'Taste erstellen', icon: 'custom-icon-panel-add', command: () => this.onNewPanelClick() },
      {
        label: 'Taste mit Anleitung erstellen',
        icon: 'custom-icon-create-from-template',
        visible: this.mayUseGuide(),
        command: () => this.onTemplateClick(),
      },
      { label: 'Ksp-Datei importieren', icon: 'custom-icon-upload-file', command: () => this.onImport() },
      { separator: true },
      ...this.gridViewEntryContextMenuService.getContextMenu(this.parentGridID()),
    ]);
    // The items have just been set and reach the menu with the next rendering; shown at once, it
    // would still hold the former ones. The injector is passed because an event handler runs
    // outside an injection context.
    afterNextRender(() => this.showMenu(event), { injector: this.injector });
  }

  private async openEditor(panel: Panel): Promise<void> {
    // Stays false when the navigation throws, so the finally block removes the panel in that case
    // just as when the navigation is refused.
    let isOpen = false;
    try {
      // It leads back to where the panel was made.
      isOpen = await this.navigationService.navigateToPanelEditor(panel, this.navigationService.origin);
    } finally {
      if (!isOpen) this.removeNewPanel(panel.id); // also when the editor's code can't be had
    }
  }

  /** Somebody has gone elsewhere: nobody will ever fill it. */
  private removeNewPanel(id: number): void {
    // Not tied to the component's life: the removal is needed above all when the component has
    // already gone.
    removeNewPanel(this.panelService, this.toastService, id).subscribe();
  }

  private showMenu(event: MouseEvent): void {
    const menu = this.menu();
    if (!menu) return;
    // The service is told before the menu shows.
    this.contextMenuService.openContextMenu(menu);
    menu.show(event);
  }

  private unpack(file: File): void {
    // Goes by the file's name alone. What is inside shows when it is unpacked: a damaged package
    // is answered with 400 and gets its own text below.
    if (this.fileTypesService.checkKspFile(file.name)) {
      this.fill(
        () => this.panelCreation.unpack(file, this.spot()),
        (panel) => this.createdPanel.emit({ panel, moved: false }),
        notCreated,
        { 400: 'Die Datei ist beschädigt oder kein Tastenpaket.' },
      );
    } else {
      showWrongFileType(this.toastService);
    }
  }

  private copyPanel(): void {
    // Runs after the place was found free. The clipboard is therefore untouched when the place is
    // taken, but already emptied when the question is cancelled.
    const copy = () => {
      // Whoever has gone on isn't asked, and has the panel still in the clipboard.
      const source = this.destroyRef.destroyed ? undefined : this.panelClipboardService.popPanelId();
      // Ends without a panel, so fill() makes the place usable again and shows no message.
      if (!source) return EMPTY;
      return this.dialogs
        .ask({
          caption: 'Taste Einfügen',
          description: 'Sollen ggf. vorhandene Unterebenen mit kopiert werden?',
          cancelable: true,
        })
        .pipe(
          filter((answer) => answer !== ConfirmDialogResult.CANCEL),
          switchMap((answer) => this.panelCreation.copy(source.id, this.spot(), answer === ConfirmDialogResult.ACCEPT)),
        );
    };
    this.fill(copy, (panel) => this.createdPanel.emit({ panel, moved: false }), notCreated, { 404: isGone });
  }

  private movePanel(): void {
    const move = () => {
      // Popped even when the component has gone: a move asks nothing, so it can be finished
      // without anybody present.
      const source = this.panelClipboardService.popPanelId();
      return source ? this.panelCreation.move(source.id, this.spot()) : EMPTY;
    };
    this.fill(
      move,
      (panel) => {
        // A move gets a message of its own, and moved: true tells the board that the panel came
        // from another place.
        this.toastService.success('Taste verschoben', 'Taste wurde erfolgreich verschoben');
        this.createdPanel.emit({ panel, moved: true });
      },
      { summary: 'Fehler beim verschieben', detail: 'Taste konnte nicht verschoben werden' },
      { 404: isGone, 409: 'Dieser Platz liegt auf einer Ebene hinter ihr.' },
    );
  }

  /** Work that has begun goes on when the board is left, but then there is nobody to tell. */
  private fill(
    work: () => Observable<Panel>,
    then: (panel: Panel) => void,
    failure: Failure = notCreated,
    reasons: FailureReasons = {},
  ): void {
    // The guard and the next line must stay ahead of the request: the check for the free place
    // takes time, and a second click in between would start a second panel.
    if (this.isBusy()) return; // a second click, before the buttons have gone
    this.isBusy.set(true);
    let isFilled = false;
    // A taken place yields false: tellOutdated() warns, the filter drops the value, the work never
    // starts and the stream completes with isFilled still false.
    this.panelCreation
      .isStillFree(this.spot())
      .pipe(
        tap((isFree) => !isFree && this.tellOutdated()),
        filter(Boolean),
        switchMap(work),
      )
      .subscribe({
        next: (panel) => {
          // Set even when the component is destroyed; only the callback depends on somebody still
          // being there.
          isFilled = true;
          if (!this.destroyRef.destroyed) then(panel);
        },
        error: (error: unknown) => {
          // Makes the place usable for another try. An error doesn't reach complete, so this has
          // to happen here too.
          this.isBusy.set(false);
          showFailure(this.toastService, failure, error, reasons);
        },
        // A created panel leaves isBusy at true. A cancelled copy completes without a value, so
        // isFilled is false and the buttons work again.
        complete: () => this.isBusy.set(isFilled),
      });
  }

  private tellOutdated(): void {
    this.toastService.warn(
      'Der Platz ist nicht mehr frei',
      'Jemand hat diese Ebene inzwischen geändert. Es wurde nichts eingefügt.',
      10_000,
    );
    // Emitting on an output of a destroyed component throws; the warning above is shown either
    // way.
    if (!this.destroyRef.destroyed) this.outdated.emit();
  }
}
