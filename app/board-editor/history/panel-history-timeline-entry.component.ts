/*
 * Shows one change from a panel's history and, where possible, a button that undoes it. Whether
 * the button appears and whether it can be pressed follows from the entry, the panel as it is now
 * and the rights of the user. After a restoration, failed or not, the panel's id goes back into
 * the stream shared with the parent, which reads panel and history again; the entry changes
 * neither of them itself.
 */
import { HttpErrorResponse } from '@angular/common/http';
import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { Button } from 'primeng/button';
import { Tooltip } from 'primeng/tooltip';
import { type Subject, map, switchMap, take, tap } from 'rxjs';
import { EditingHistoryService } from '../../core/boards/editing-history.service';
import { action } from '../../core/dialogs/action';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { PolicyHierarchyService } from '../../core/session/rights/policy-hierarchy.service';
import type { EditHistoryEntry } from '../../model/board/edit-history-entry';
import type { Panel } from '../../model/board/panel';
import { ActionReversibility } from '../../model/options/action-reversibility';

/** One change of a panel. A deleted sub-menu can be brought back from here. */
@Component({
  selector: 'frontend-panel-history-timeline-entry',
  imports: [Button, Tooltip],
  template: `
    <header>
      <h2>{{ title() }}</h2>
      @if (canRestore()) {
        <p-button
          icon="custom-icon-restore"
          pTooltip="Wiederherstellen"
          severity="secondary"
          [ariaLabel]="title() + ' rückgängig machen'"
          [disabled]="disabled()"
          [loading]="restoring.isRunning()"
          [rounded]="true"
          (onClick)="restore()"
        />
      }
    </header>
    <p>von {{ history().user.firstName }} {{ history().user.lastName }}</p>
  `,
  styleUrl: './panel-history-timeline-entry.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { '[style.--mark]': 'color()' },
})
export class PanelHistoryTimelineEntryComponent {
  private readonly editingHistoryService = inject(EditingHistoryService);
  private readonly policyHierarchyService = inject(PolicyHierarchyService);
  private readonly toast = inject(ToastService);

  readonly history = input.required<EditHistoryEntry>();
  /** The panel as it is now. */
  readonly data = input.required<Panel>();
  /** The panel's id; sent once more, it has the panel read anew. */
  readonly panelId$ = input.required<Subject<number>>();

  protected readonly title = computed(() => this.editingHistoryService.createTitle(this.history()));
  protected readonly color = computed(() => this.editingHistoryService.calculateColor(this.history()));
  /**
   * Depends on the panel's present state as well as on the entry, so the answer can change once
   * the parent has read the panel again.
   */
  private readonly reversibility = computed(() => this.editingHistoryService.canRestore(this.history(), this.data()));
  /**
   * Takes the button away only where the change can never be undone. If it merely can't be undone
   * at present, the button stays and is disabled.
   */
  protected readonly canRestore = computed(() => this.reversibility() !== ActionReversibility.Irreversable);
  /** Whoever may take a sub-menu away may bring it back. */
  private readonly isAllowed = computed(() => this.policyHierarchyService.may('DeleteSubgrid', this.data()));
  /**
   * Either reason is enough: the panel's present state rules it out, or the user lacks the right.
   */
  protected readonly disabled = computed(() => this.reversibility() === ActionReversibility.DisabledInCurrentState || !this.isAllowed());

  /**
   * The stream has to replay its latest id, as the parent's does; with a plain subject the click
   * would wait for the next one. take(1) matters because the same stream gets the id again
   * afterwards, which would otherwise start another restoration. The id is passed on as the
   * result, so that done can send it.
   */
  protected readonly restoring = action(
    () =>
      this.panelId$().pipe(
        take(1),
        switchMap((panelId) =>
          this.editingHistoryService.restoreChange(this.history(), panelId).pipe(
            map(() => panelId),
            // Somebody else may have been quicker.
            tap({ error: () => this.panelId$().next(panelId) }),
          ),
        ),
      ),
    {
      // The error arrives here after the tap above has already asked for a fresh panel, so the
      // message and the newer state appear together. Status 409 means a conflict with a change
      // made meanwhile; other errors get no detail.
      failure: (error) => {
        const isOvertaken = error instanceof HttpErrorResponse && error.status === 409;
        const detail = isOvertaken ? 'Jemand hat die Taste inzwischen geändert.' : undefined;
        return { summary: 'Eintrag konnte nicht wiederhergestellt werden', detail };
      },
      done: (panelId) => {
        // Has the parent load the panel and its history again, so that the list and the buttons
        // match the restored state.
        this.panelId$().next(panelId);
        this.toast.success('Eintrag wiederhergestellt', `'${this.title()}' rückgängig gemacht`);
      },
    },
  );

  protected restore(): void {
    this.restoring.run();
  }
}
