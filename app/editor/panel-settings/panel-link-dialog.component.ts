/*
 * Has a panel picked from a tree, or the way back or home chosen, and stores this as the link of
 * the edited panel. A pick feeds a delayed preview and, on confirmation, a search for the panel
 * where its links end. Then the link is stored, and tiles that pointed to the edited panel are led
 * on to the same target. If the panel took over the target's design, name and naming settings
 * follow before the editor is reloaded.
 */
import { ChangeDetectionStrategy, Component, computed, effect, inject, input, output, signal, untracked } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import type { TreeNode } from 'primeng/api';
import { Button } from 'primeng/button';
import {
  EMPTY,
  type Observable,
  catchError,
  debounceTime,
  defaultIfEmpty,
  defer,
  distinctUntilChanged,
  forkJoin,
  map,
  of,
  switchMap,
  tap,
} from 'rxjs';
import { PanelService } from '../../core/boards/panel.service';
import { action } from '../../core/dialogs/action';
import { showFailure } from '../../core/dialogs/toast/request-failure';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { NavigationService } from '../../core/navigation/navigation.service';
import { PanelComponent } from '../../grid/panel/panel.component';
import type { Panel } from '../../model/board/panel';
import { NavigationOrigin } from '../../model/options/navigation-origin';
import { ContextMenus } from '../../staff-kit/context-menu/context-menus';
import { MenuRequestDirective } from '../../staff-kit/context-menu/menu-request.directive';
import { toTreeNode } from '../../staff-kit/tree-picker/name-tree';
import { TreePickerComponent } from '../../staff-kit/tree-picker/tree-picker.component';
import { DialogFrameComponent } from '../../shell/dialog/dialog-frame.component';
import { DialogComponent } from '../../shell/dialog/dialog.component';
import { findLinkTarget } from './link-target';
import { takeNaming } from '../saving/take-naming';

export type PanelLinkAction = 'LINK_PANEL' | 'NAVIGATE_BACK' | 'NAVIGATE_HOME';

/** Makes the edited panel a link to another one, or a button that leads back or home. Keeps what was chosen. */
@Component({
  selector: 'frontend-panel-search-dialog',
  imports: [Button, DialogComponent, DialogFrameComponent, MenuRequestDirective, PanelComponent, TreePickerComponent],
  templateUrl: './panel-link-dialog.component.html',
  styleUrl: './panel-link-dialog.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PanelLinkDialogComponent {
  private readonly panelService = inject(PanelService);
  private readonly navigationService = inject(NavigationService);
  private readonly toastService = inject(ToastService);
  private readonly contextMenus = inject(ContextMenus);

  /** The panel that becomes a link. */
  readonly panelId = input<number>();
  readonly calendarId = input<number>();
  readonly navigationDate = input<Date>();
  readonly isCalendarManagement = input(false);
  /** True opens the dialog, false closes it, whoever emits it. */
  readonly dialogControl = output<boolean>();

  protected readonly isOpen = signal(false);
  protected readonly selectedAction = signal<PanelLinkAction | undefined>(undefined);
  /** Nothing while it loads. */
  protected readonly resultTree = signal<TreeNode<number>[] | undefined>(undefined);
  protected readonly picked = signal<TreeNode<number>[]>([]);
  /**
   * Only the first picked node counts; without a pick this is undefined.
   */
  private readonly pickedId = computed(() => this.picked()[0]?.data);
  /**
   * Waits until the pick has rested for 500 ms, so that stepping quickly through the tree loads
   * only the last panel. switchMap drops an answer for an older pick. The error is caught inside,
   * since a failure reaching the outer stream would end the preview for good.
   */
  protected readonly previewPanel = toSignal(
    toObservable(this.pickedId).pipe(
      debounceTime(500),
      distinctUntilChanged(),
      switchMap((id) => (id === undefined ? of(undefined) : this.panelService.getById(id).pipe(catchError(() => of(undefined))))),
    ),
  );
  /**
   * Reading isOpen makes this run again on each opening, so the service is asked afresh.
   */
  protected readonly canNavigateBack = computed(() => this.isOpen() && this.navigationService.canNavigateBack());

  protected readonly link = action(() => this.sendLinkRequest(), {
    failure: { summary: 'Fehler bei Verlinkung', detail: 'Die Verlinkung konnte nicht erstellt werden' },
    // True arrives only after name and naming are stored, so the reloaded editor can show them. In
    // the other cases a short message is enough.
    done: (hasTakenDesign) => {
      this.dialogControl.emit(false);
      if (hasTakenDesign) void this.reloadEditor();
      else this.toastService.success('Verlinkung erstellt', 'Die Verlinkung wurde erstellt', 1000);
    },
  });

  constructor() {
    // Listens to its own output, so that emitting false in "done" closes the window as well as
    // telling the host.
    this.dialogControl.subscribe((isOpen) => this.isOpen.set(isOpen));
    effect(() => {
      // Loads on the first opening, and again if the last attempt left an empty tree. The tree is
      // read untracked because loadTree() sets it: tracked, a failed load that sets an empty list
      // would start the next request, without end.
      if (this.isOpen() && !untracked(this.resultTree)?.length) this.loadTree();
    });
  }

  protected pick(nodes: TreeNode<number>[]): void {
    this.picked.set(nodes);
    // A pick replaces "back" or "home" if one of them was chosen before.
    this.selectedAction.set('LINK_PANEL');
  }

  protected openTreeMenu(event: MouseEvent): void {
    const node = event.target instanceof Element ? event.target.closest<HTMLElement>('.p-tree-node-content') : null;
    // Selects the node under the pointer by an ordinary click, so that the menu works on it. A
    // node already selected is left alone, as another click could take the selection away. Beside
    // the nodes, the present pick stays.
    if (node && !node.classList.contains('p-tree-node-selected')) node.click();
    this.contextMenus.open(event, [{ label: 'Als Start auswählen', command: () => this.startFromPicked() }]);
  }

  private startFromPicked(): void {
    // Searches below the first root only. If the pick is not found there, the tree stays as it is.
    const [id, root] = [this.pickedId(), this.resultTree()?.[0]];
    const start = id !== undefined && root ? findNode(root, id) : undefined;
    // The found node becomes the single root. It is copied, so opening it does not alter the
    // loaded node, and a later start is searched within this smaller tree.
    if (start) this.resultTree.set([{ ...start, expanded: true }]);
  }

  private loadTree(): void {
    this.resultTree.set(undefined);
    this.panelService.getNameTree().subscribe({
      next: (roots) => this.resultTree.set(roots.map((root) => toTreeNode(root, true))),
      error: () => this.resultTree.set([]), // logged with the request; the next opening asks again
    });
  }

  /** Gives whether the panel looks like the linked one now; nothing when there was nothing to do, or nothing was sent. */
  private sendLinkRequest(): Observable<boolean> {
    // Read together at the start, so that a pick made while the target is being looked up can't
    // mix into this request.
    const [panelId, linkAction, pickedId] = [this.panelId(), this.selectedAction(), this.pickedId()];
    if (panelId === undefined || !linkAction) return EMPTY;
    // Back and home need no target, so they go ahead before the pick is checked.
    if (linkAction !== 'LINK_PANEL') return this.store(panelId, linkAction);
    if (pickedId === undefined) return EMPTY;
    // If 1 links to 2 and 2 to 3, picking 1 stores a link to 3. defer starts the search on
    // subscription, not when the stream is built.
    return defer(() => findLinkTarget(panelId, pickedId, (id) => this.panelService.getById(id))).pipe(
      catchError((error: unknown) => {
        // Standing before the store step, this catches failures of the search only, such as a ring
        // or a panel that is gone. Nothing is sent then; errors from storing go on to the action.
        const failure = { summary: 'Fehler bei Verlinkung', detail: 'Die verlinkte Taste konnte nicht gefunden werden' };
        showFailure(this.toastService, failure, error);
        return EMPTY;
      }),
      switchMap((target) => this.store(panelId, linkAction, target)),
    );
  }

  private store(panelId: number, linkAction: PanelLinkAction, target?: Panel): Observable<boolean> {
    // The steps run strictly one after another: store the link, mark the panel as saved, lead
    // other tiles on, then take over name and naming.
    return this.panelService.link(panelId, linkAction, target?.id).pipe(
      // Leaving the editor without saving must not delete it any more.
      tap(() => this.panelService.markPanelAsSaved(panelId)),
      switchMap((hasTakenDesign) => (target ? this.passLinksOn(panelId, target.id).pipe(map(() => hasTakenDesign)) : of(false))),
      switchMap((hasTakenDesign) => {
        // Ends here for back and home, which have no target, and for links where no design was
        // taken over.
        if (!hasTakenDesign || !target) return of(false);
        return this.panelService.updateName(panelId, target.name).pipe(
          switchMap(() => takeNaming(this.panelService, panelId, target.settings)),
          map(() => true),
        );
      }),
    );
  }

  /** Tiles that link to this one lead where it leads by now, and keep their look. They lie on other boards: staff read which. */
  private passLinksOn(panelId: number, targetId: number): Observable<unknown> {
    // If tile 8 links to panel 5, and 5 now links to 3, tile 8 is stored with 3, so no chain
    // grows. Each tile catches its own error, because forkJoin would fail as a whole at the first
    // one. For an empty list forkJoin completes without a value; the default list keeps store()
    // from ending without a result.
    return this.panelService.getPanelIdsFromLinkedPanelIds(panelId).pipe(
      switchMap((linking) =>
        forkJoin(
          linking.map(({ panelId: id, path }) =>
            this.panelService.storeLink(id, 'LINK_PANEL', targetId).pipe(
              map(() => true),
              catchError(() => of(false)),
              map((isChanged) => ({ isChanged, place: path.join(' >> ') })),
            ),
          ),
        ).pipe(defaultIfEmpty([])),
      ),
      tap((tiles) => {
        // Filters and joins in one go: tiles of the other kind give an empty list, which flatMap
        // drops. No tile of a kind gives an empty text, and its message is left out; if some tiles
        // changed and others failed, both messages appear.
        const places = (areChanged: boolean) => tiles.flatMap(({ isChanged, place }) => (isChanged === areChanged ? place : [])).join(', ');
        const [changed, left] = [places(true), places(false)];
        if (changed)
          this.toastService.info(
            'Auch andere Tasten geändert',
            `Sie führten hierher und zeigen jetzt den neuen Inhalt: ${changed}`,
            20_000,
          );
        if (left) this.toastService.warn('Nicht überall geändert', `Diese Tasten zeigen noch den alten Inhalt: ${left}`, 20_000);
      }),
      catchError(() => of(undefined)), // logged with the request; the link itself is stored
    );
  }

  private async reloadEditor(): Promise<void> {
    const [panelId, calendarId] = [this.panelId(), this.calendarId()];
    if (panelId === undefined) return;
    // Either sign is enough: a calendar id, 0 included, or the management view without one.
    const isInCalendar = calendarId !== undefined || this.isCalendarManagement();
    const origin = isInCalendar ? NavigationOrigin.CALENDAR_MANAGEMENT : NavigationOrigin.GRID;
    // Nobody waits for this promise, so a failed navigation has to be caught and shown here.
    try {
      await this.navigationService.navigateAndReloadPanelEditorById(panelId, origin, calendarId, undefined, this.navigationDate());
    } catch (error) {
      showFailure(this.toastService, 'Die Taste konnte nicht neu geladen werden.', error);
    }
  }
}

/**
 * Looks at the node itself, then goes down each child's branch in order, and stops at the first
 * match. Undefined when the id is nowhere below.
 */
function findNode(node: TreeNode<number>, id: number): TreeNode<number> | undefined {
  if (node.data === id) return node;
  for (const child of node.children ?? []) {
    const found = findNode(child, id);
    if (found) return found;
  }
  return undefined;
}
