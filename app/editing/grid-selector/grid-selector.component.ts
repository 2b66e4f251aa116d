/*
 * Shows a dialog with a tree of boards and emits the id and name of the one picked. Opening it
 * triggers load$, which fetches the name tree and the start board together; toTree turns the first
 * into entries, and the start board goes before them. The outcome lands in two signals, from which
 * the template shows either the tree or a failure with a retry that triggers load$ again. Saving
 * reads the picked entry, emits and closes.
 */
import { ChangeDetectionStrategy, Component, booleanAttribute, inject, input, output, signal } from '@angular/core';
import type { TreeNode } from 'primeng/api';
import { Subject, catchError, forkJoin, map, of, startWith, switchMap } from 'rxjs';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { GridService } from '../../core/boards/grid.service';
import { PanelService } from '../../core/boards/panel.service';
import { failureText } from '../../core/dialogs/toast/request-failure';
import { type NameTreeNode, learningSystemIn } from '../../model/board/name-tree-node';
import { LoadStateComponent } from '../../shell/loading/load-state.component';
import { TreePickerComponent } from '../../staff-kit/tree-picker/tree-picker.component';
import { DialogFrameComponent } from '../../shell/dialog/dialog-frame.component';
import { DialogComponent } from '../../shell/dialog/dialog.component';

/**
 * data holds the id of the board that an entry leads to, while key mostly comes from the panel's
 * own id; without data there is nothing to choose.
 */
type BoardNode = TreeNode<number | undefined>;

/** The board from which all others can be reached. */
export const START_BOARD = 'Dadez - Start';

/**
 * Has a board chosen by the panels that lead there. Place it in your template and `open()` it; the id comes first, then
 * the name.
 */
@Component({
  selector: 'frontend-grid-selector',
  imports: [DialogComponent, DialogFrameComponent, LoadStateComponent, TreePickerComponent],
  template: `
    <frontend-dialog
      header="Ebenenauswahl"
      [closable]="false"
      [isOpen]="visible()"
      [size]="{ width: 'max(40vw, min(90vw, 30rem))', height: '80vh' }"
      (isOpenChange)="visible.set($event)"
    >
      <frontend-dialog-frame withIcons [confirmLabel]="saveLabel()" (confirm)="onSave()">
        @if (failure()) {
          <frontend-load-state state="failed" [text]="failure()" (retry)="load$.next()" />
        } @else {
          <frontend-tree-picker label="Ebenen" [nodes]="gridTreeNodes()" [(picked)]="selectedGrid" />
        }
      </frontend-dialog-frame>
    </frontend-dialog>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class GridSelectorComponent {
  readonly saveLabel = input('Speichern');
  /** Offers the boards with learning contents, too. */
  readonly showLearningSystem = input(false, { transform: booleanAttribute });
  readonly selectedGridId = output<number>();
  readonly gridName = output<string>();

  protected readonly visible = signal(false);
  /** Nothing while they load. */
  protected readonly gridTreeNodes = signal<BoardNode[] | undefined>(undefined);
  /**
   * An empty text means no failure; any other takes the place of the tree.
   */
  protected readonly failure = signal('');
  /** One at most. It stays chosen from one opening to the next. */
  protected readonly selectedGrid = signal<BoardNode[]>([]);
  protected readonly load$ = new Subject<void>();

  constructor() {
    const panelService = inject(PanelService);
    const gridService = inject(GridService);
    // switchMap drops a load still under way when a new one starts, so an older answer can't
    // overwrite a newer one. Failures are caught inside it: caught outside, the first would end
    // the stream and a retry would do nothing. startWith clears the tree and the failure before
    // the answers come.
    this.load$
      .pipe(
        switchMap(() =>
          forkJoin([panelService.getNameTree(), gridService.dadezRootGrid$]).pipe(
            map(([roots, startId]) => ({ nodes: [startNode(startId), ...toTree(roots, this.showLearningSystem())], failure: '' })),
            catchError((error: unknown) =>
              of({ nodes: undefined, failure: `Die Ebenen konnten nicht geladen werden. ${failureText(error)}` }),
            ),
            startWith({ nodes: undefined, failure: '' }),
          ),
        ),
        takeUntilDestroyed(),
      )
      .subscribe(({ nodes, failure }) => {
        this.gridTreeNodes.set(nodes);
        this.failure.set(failure);
      });
  }

  open(): void {
    this.visible.set(true);
    this.load$.next();
  }

  protected onSave(): void {
    const [grid] = this.selectedGrid();
    // Without a pick, or for an entry that leads to no board, nothing is emitted, but the dialog
    // closes all the same.
    if (grid?.data) {
      this.selectedGridId.emit(grid.data);
      this.gridName.emit(grid.label ?? '');
    }
    this.visible.set(false);
  }
}

/** No panel leads there. */
function startNode(gridId: number): BoardNode {
  // Neither '-1' here nor '-2' in toTree is taken from the id of a panel.
  return { key: '-1', label: START_BOARD, data: gridId, selectable: true, children: [] };
}

export function toTree(roots: readonly NameTreeNode[], showLearningSystem: boolean): BoardNode[] {
  const learningSystem = learningSystemIn(roots);
  // Compared by identity, not by name: another root with the same name stays.
  const shown = showLearningSystem ? roots : roots.filter((root) => root !== learningSystem);
  // The later spread replaces the key, and spreading false adds nothing, so the other roots keep
  // their id as key.
  return shown.map((root) => ({ ...mapToTreeNode(root, true), ...(root === learningSystem && { key: '-2' }) }));
}

/** Below the top, panels that lead nowhere are left out. */
function mapToTreeNode({ id, name, navigationGridId, children }: NameTreeNode, isAtTop: boolean): BoardNode {
  return {
    key: String(id),
    label: name,
    data: navigationGridId ?? undefined,
    selectable: !!navigationGridId,
    expanded: isAtTop,
    children: children.filter((child) => child.navigationGridId).map((child) => mapToTreeNode(child, false)),
  };
}
