/*
 * Turns a choice in a tree of names into a loaded panel and closes the dialog with it. The choice
 * runs from the picked nodes to an id, from there to a request, and its result feeds both the
 * preview and the confirmation. Failures of either request become a toast and a harmless
 * replacement value, so the streams behind the signals do not break.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import type { TreeNode } from 'primeng/api';
import { ProgressSpinner } from 'primeng/progressspinner';
import { catchError, distinctUntilChanged, map, of, startWith, switchMap } from 'rxjs';
import { PanelService } from '../../core/boards/panel.service';
import type { PanelSearchResult } from '../../core/boards/panel-search-dialog';
import { injectDialog } from '../../core/dialogs/dialogs';
import { showFailure } from '../../core/dialogs/toast/request-failure';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { LEARNING_SYSTEM } from '../../model/board/name-tree-node';
import { toTreeNode } from '../../staff-kit/tree-picker/name-tree';
import { TreePickerComponent } from '../../staff-kit/tree-picker/tree-picker.component';
import { DialogFrameComponent } from '../../shell/dialog/dialog-frame.component';
import { PanelComponent } from '../panel/panel.component';

/** Has a panel of the learning system picked, and shows it before anybody confirms. */
@Component({
  selector: 'frontend-panel-search-dialog-v2',
  imports: [DialogFrameComponent, PanelComponent, ProgressSpinner, TreePickerComponent],
  templateUrl: './panel-search-dialog.component.html',
  styleUrl: './panel-search-dialog.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PanelSearchDialogComponent {
  private readonly dialog = injectDialog<undefined, PanelSearchResult>();
  private readonly panelService = inject(PanelService);
  private readonly toastService = inject(ToastService);

  /**
   * Undefined until the names arrive, an empty list after a failure. Roots other than the learning
   * system are dropped before they become tree nodes.
   */
  protected readonly nodes = toSignal(
    this.panelService.getNameTree().pipe(
      map((roots) => roots.filter(({ name }) => name === LEARNING_SYSTEM).map((root) => toTreeNode(root, true))),
      catchError((error: unknown) => this.report('Die Auswahlliste konnte nicht geladen werden.', error, [])),
    ),
  );
  protected readonly picked = signal<TreeNode<number>[]>([]);
  /**
   * Only the first picked node counts; an empty choice gives undefined, which clears the panel
   * without a request.
   */
  protected readonly chosenId = computed(() => this.picked()[0]?.data);
  /** Nothing while it loads, and after a failure. */
  protected readonly panel = toSignal(
    toObservable(this.chosenId).pipe(
      distinctUntilChanged(),
      switchMap((id) => (id === undefined ? of(undefined) : this.load(id))),
    ),
  );

  protected confirm(): void {
    const panel = this.panel();
    // Without a loaded panel the dialog stays open, so its result holds a panel whenever it closes
    // here.
    if (panel) this.dialog.close({ panel });
  }

  /**
   * The error is caught within the single request. Caught further out, it would end the stream
   * over the chosen ids, and a later choice would load nothing. The leading undefined takes the
   * old panel away at once, so nobody can confirm it while the new one loads.
   */
  private load(id: number) {
    return this.panelService.getById(id).pipe(
      catchError((error: unknown) => this.report('Die Taste konnte nicht geladen werden.', error, undefined)),
      startWith(undefined), // the panel chosen before
    );
  }

  /**
   * Callers choose the replacement to suit their signal: an empty list for the tree, undefined for
   * the panel.
   */
  private report<T>(detail: string, error: unknown, instead: T) {
    showFailure(this.toastService, detail, error);
    return of(instead);
  }
}
