import { ChangeDetectionStrategy, Component, computed, inject, input, model, signal, viewChild } from '@angular/core';
import { rxResource, toSignal } from '@angular/core/rxjs-interop';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';
import { Tooltip } from 'primeng/tooltip';
import { type Observable, catchError, filter, map, of, switchMap } from 'rxjs';
import { GridService } from '../../core/boards/grid.service';
import { PanelService } from '../../core/boards/panel.service';
import { action } from '../../core/dialogs/action';
import { ConfirmDialogResult } from '../../core/dialogs/confirm-dialog-result';
import { Dialogs } from '../../core/dialogs/dialogs';
import { CoreHttpService } from '../../core/platform/http/core-http.service';
import { loggedWithRequest } from '../../core/platform/http/logged-with-request';
import { GridSelectorComponent, START_BOARD } from '../grid-selector/grid-selector.component';

interface StartBoard {
  /** Absent: its owner's name stands for it. */
  name?: string;
  /** No other board leads to it: its owner has a board of his own already. */
  isPrivate: boolean;
}

const usualStart: StartBoard = { name: START_BOARD, isPrivate: false };

let count = 0;

/**
 * The board on which somebody starts. Staff choose one of all boards, or have one made for its owner alone; that one
 * exists at once, whatever becomes of the form.
 */
@Component({
  selector: 'frontend-start-board',
  imports: [Button, GridSelectorComponent, InputText, Tooltip],
  template: `
    <label [for]="id">Startebene</label>
    <div class="row">
      <input pInputText readonly [id]="id" [value]="name()" (click)="selector().open()" />
      @if (board() && !isUsual()) {
        <p-button
          icon="custom-icon-close"
          ariaLabel="Zur üblichen Startebene"
          pTooltip="Zur üblichen Startebene"
          severity="secondary"
          [text]="true"
          (onClick)="chooseUsual()"
        />
      }
      <p-button
        icon="custom-icon-search"
        ariaLabel="Ebene auswählen"
        pTooltip="Ebene auswählen"
        severity="secondary"
        [outlined]="true"
        (onClick)="selector().open()"
      />
      <p-button
        icon="custom-icon-add"
        ariaLabel="Private Ebene erstellen"
        pTooltip="Private Ebene erstellen"
        severity="secondary"
        [outlined]="true"
        [disabled]="board()?.isPrivate ?? true"
        [loading]="create.isRunning()"
        (onClick)="create.run()"
      />
    </div>
    <frontend-grid-selector (selectedGridId)="gridId.set($event)" (gridName)="choose($event)" />
  `,
  styles: `
    .row {
      display: flex;
      gap: var(--space);
    }
    input {
      flex: 1;
      min-width: 0;
    }
  `,
  host: { class: 'form-field' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class StartBoardComponent {
  private readonly gridService = inject(GridService);
  private readonly panelService = inject(PanelService);
  private readonly coreHttpService = inject(CoreHttpService);
  private readonly dialogs = inject(Dialogs);

  /** None or 0: the product's root board. */
  readonly gridId = model.required<number | null | undefined>();
  /** Names a board that belongs to the owner alone. */
  readonly ownerName = input.required<string>();
  /** Another board that counts as the usual start. */
  readonly alsoStart = input<number>();

  protected readonly id = `start-board-${count++}`;
  protected readonly selector = viewChild.required(GridSelectorComponent);

  /** A board that was chosen or made here; nobody needs to look for it. */
  private readonly taken = signal<{ id: number; board: StartBoard } | undefined>(undefined);
  private readonly known = computed(() => {
    const taken = this.taken();
    return taken?.id === this.gridId() ? taken?.board : undefined;
  });
  private readonly found = rxResource({
    params: () => (this.known() ? undefined : { id: this.gridId() ?? 0 }),
    stream: ({ params }) => this.find(params.id),
  });
  /** Until it is known, nobody makes a second board of his own. */
  protected readonly board = computed(() => this.known() ?? (this.found.hasValue() ? this.found.value() : undefined));
  protected readonly name = computed(() => {
    const board = this.board();
    return board && (board.name ?? this.ownerName());
  });

  private readonly startId = toSignal(this.gridService.dadezRootGrid$.pipe(catchError(loggedWithRequest)));
  protected readonly isUsual = computed(() => [0, this.startId(), this.alsoStart()].includes(this.gridId() ?? 0));

  protected readonly create = action(() => this.mayCreate().pipe(switchMap(() => this.createRootGrid())), {
    failure: 'Die private Ebene konnte nicht erstellt werden.',
    done: (id) => {
      this.taken.set({ id, board: { isPrivate: true } });
      this.gridId.set(id);
    },
  });

  protected chooseUsual(): void {
    this.gridId.set(this.startId() ?? 0);
  }

  /** The selector has told the board's id before. */
  protected choose(name: string): void {
    const id = this.gridId();
    if (id) this.taken.set({ id, board: { name, isPrivate: false } });
  }

  private find(id: number): Observable<StartBoard> {
    if (!id || id === this.alsoStart()) return of(usualStart);
    return this.gridService.dadezRootGrid$.pipe(
      switchMap((rootId) =>
        id === rootId
          ? of(usualStart)
          : this.gridService.getParentGrid(id).pipe(
              map((parent) => ({
                name: parent?.panels.find(({ navigationGridId }) => navigationGridId === id)?.name,
                isPrivate: !parent,
              })),
            ),
      ),
    );
  }

  /** Ends without a value where somebody has thought better of it. */
  private mayCreate(): Observable<unknown> {
    return this.panelService.getNameTree().pipe(
      switchMap((roots) => {
        // No panel leads to a board that was made for somebody.
        if (!roots.some(({ id, name }) => id < 0 && name === this.ownerName())) return of(true);
        const description = `„${this.ownerName()}“ hat schon eine private Ebene. Sie steht in der Ebenenauswahl. Soll eine weitere entstehen?`;
        return this.dialogs.ask({ caption: 'Private Ebene erstellen', description });
      }),
      filter((answer) => answer === true || answer === ConfirmDialogResult.ACCEPT),
    );
  }

  private createRootGrid(): Observable<number> {
    const gridAccessibilitySettings = { readingDirection: 'RowByRow', readColumnInformation: false, readRowInformation: false };
    return this.coreHttpService
      .postData<{ data: { id: number } }>('grids', { columns: 3, rows: 2, isRoot: true, gridAccessibilitySettings })
      .pipe(map(({ data }) => data.id));
  }
}
