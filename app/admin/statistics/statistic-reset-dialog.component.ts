/*
 * Lets somebody choose a board, some of its panels and a range of days, and deletes the clicks
 * counted there once a question has been accepted. Board and dates drive a request, its answer
 * drives the panels on offer, and these trim the chosen ids. The action takes a snapshot of the
 * choice, asks, writes the range back into the opener's signals and then sends one deletion per
 * panel. Successes and failures are told together when the last answer is in.
 */
import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  type WritableSignal,
  computed,
  inject,
  linkedSignal,
  signal,
  viewChild,
} from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';
import { Tooltip } from 'primeng/tooltip';
import { EMPTY, type Observable, catchError, forkJoin, from, map, of, switchMap, tap } from 'rxjs';
import { action } from '../../core/dialogs/action';
import { ConfirmDialogResult } from '../../core/dialogs/confirm-dialog-result';
import { Dialogs, injectDialog } from '../../core/dialogs/dialogs';
import { showFailure } from '../../core/dialogs/toast/request-failure';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { AdminService } from '../../core/resources/administration/admin.service';
import { GridSelectorComponent } from '../../editing/grid-selector/grid-selector.component';
import { ChoiceListComponent } from '../../staff-kit/choice-list/choice-list.component';
import { FormFieldComponent } from '../../staff-kit/form/form-field.component';
import { PeriodPickerComponent } from '../../staff-kit/period-picker/period-picker.component';
import { DialogFrameComponent } from '../../shell/dialog/dialog-frame.component';
import { BoardNameService } from './board-name.service';

/**
 * Used whole when the action itself fails, and as the base of the message when single deletions
 * fail.
 */
const notDeleted = { summary: 'Statistik konnte nicht gelöscht werden', detail: 'Die Statistik bleibt bestehen' };

interface PanelChoice {
  id: number;
  name: string;
}

export interface StatisticResetData {
  gridId: number;
  /** Also panels of the boards behind. */
  considerSublevel: boolean;
  /** The screen's range. It becomes the one that is deleted. */
  datetimeStart: WritableSignal<Date>;
  datetimeEnd: WritableSignal<Date>;
  /** Called when somebody hasn't waited for the end. */
  deletedLater: () => void;
}

/** Deletes the clicks of some panels of a board, within a range of days. */
@Component({
  selector: 'frontend-statistic-reset-dialog',
  imports: [
    Button,
    ChoiceListComponent,
    DialogFrameComponent,
    FormFieldComponent,
    GridSelectorComponent,
    InputText,
    PeriodPickerComponent,
    Tooltip,
  ],
  template: `
    <frontend-dialog-frame withIcons confirmLabel="Statistik zurücksetzen" [submitOnEnter]="false" [action]="reset">
      <frontend-form-field label="Ebene">
        <div class="row">
          <input pInputText readonly [value]="gridName()" />
          <p-button
            icon="custom-icon-search"
            ariaLabel="Ebene auswählen"
            pTooltip="Ebene auswählen"
            tooltipPosition="top"
            severity="secondary"
            [outlined]="true"
            (onClick)="gridSelector().open()"
          />
        </div>
      </frontend-form-field>
      <frontend-form-field label="Taste" [error]="panel().length ? '' : 'Taste ist erforderlich.'">
        <frontend-choice-list chips label="Taste" [choices]="panels()" [(chosen)]="panel" />
      </frontend-form-field>
      <frontend-form-field group label="Zeitraum:" [error]="missingDates()">
        <frontend-period-picker buttonBar touch startLabel="Startzeit" endLabel="Endzeit" [(start)]="start" [(end)]="end" />
      </frontend-form-field>
    </frontend-dialog-frame>
    <frontend-grid-selector (selectedGridId)="gridId.set($event)" />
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
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class StatisticResetDialogComponent {
  private readonly dialog = injectDialog<StatisticResetData>();
  private readonly adminService = inject(AdminService);
  private readonly boardNameService = inject(BoardNameService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly dialogs = inject(Dialogs);
  private readonly toastService = inject(ToastService);

  protected readonly gridSelector = viewChild.required(GridSelectorComponent);
  /**
   * A copy: another board chosen in this dialog isn't handed back to the screen.
   */
  protected readonly gridId = signal(this.dialog.data.gridId);
  private readonly name = rxResource({ params: this.gridId, stream: ({ params }) => this.boardNameService.getGridName(params) });
  protected readonly gridName = computed(() => this.name.value() ?? '');

  /**
   * Start and end are copies too, and may become empty while somebody edits them. The screen's own
   * signals change only after the confirmation.
   */
  protected readonly start = signal<Date | undefined>(this.dialog.data.datetimeStart());
  protected readonly end = signal<Date | undefined>(this.dialog.data.datetimeEnd());
  private readonly counted = rxResource({
    params: () => {
      const [gridId, start, end] = [this.gridId(), this.start(), this.end()];
      // Without both dates this is undefined, which leaves the resource idle, so no request goes
      // out for half a range.
      return start && end && { gridId, start, end };
    },
    stream: ({ params: { gridId, start, end } }) =>
      from(this.adminService.getAllClicksStatics(gridId, this.dialog.data.considerSublevel, start, end)).pipe(
        map((panels) => panels.map(({ id, name }) => ({ id, name: cut(name) }))),
      ),
  });
  /** Those that the screen would show for this range, also deleted ones. Until they have come, the board's former ones stay. */
  protected readonly panels = linkedSignal<{ gridId: number; panels?: readonly PanelChoice[] }, readonly PanelChoice[]>({
    // `hasValue()` comes first because reading `value()` after a failed request throws. While a
    // request runs there is no value either, and the computation below decides what to show.
    source: () => ({ gridId: this.gridId(), panels: this.counted.hasValue() ? this.counted.value() : undefined }),
    // With board 1 on show, a new end date gives no panels yet but the same board, so the former
    // list stays and doesn't flicker. A change to board 2 finds 1 in the former source and gives
    // an empty list until the answer comes.
    computation: ({ gridId, panels }, former) => panels ?? (former?.source.gridId === gridId ? former.value : []),
  });
  /** The ids of those chosen. */
  protected readonly panel = linkedSignal<readonly PanelChoice[], readonly number[]>({
    source: this.panels,
    // A choice survives a new list only where its panel is still offered: with 5 and 7 chosen and
    // only 5 in the new list, 5 remains. A change of board empties the list and with it the
    // choice.
    computation: (panels, former) => (former?.value ?? []).filter((chosen) => panels.some(({ id }) => id === chosen)),
  });
  /**
   * One message for each date, start before end; an empty text means that the date is there.
   */
  protected readonly missingDates = computed(() => [
    this.start() ? '' : 'Startzeit ist erforderlich.',
    this.end() ? '' : 'Endzeit ist erforderlich.',
  ]);

  protected readonly reset = action(() => this.resetStatistik(), { failure: notDeleted, done: () => this.dialog.close() });

  /** Ends without a value where somebody has thought better of it. */
  private resetStatistik(): Observable<unknown> {
    // Read before the question is asked, so that what gets deleted is what was chosen at that
    // moment, whatever the form holds by the time of the answer.
    const [panels, start, end] = [this.panel(), this.start(), this.end()];
    // Also narrows the types: from here on both dates are known to exist.
    if (!start || !end) return EMPTY;
    const question = { caption: 'Statistik zurücksetzen', description: 'Soll diese Statistik unwiderruflich gelöscht werden?' };
    return this.dialogs.ask(question).pipe(
      switchMap((answer) => {
        if (answer === ConfirmDialogResult.ACCEPT) return this.updateStatistik(panels, start, end);
        this.toastService.warn('Löschvorgang abgebrochen', 'Die Statistik bleibt bestehen');
        return EMPTY;
      }),
    );
  }

  /** What fails doesn't keep the others. */
  private updateStatistik(panelIds: readonly number[], start: Date, end: Date): Observable<unknown> {
    const { datetimeStart, datetimeEnd, deletedLater } = this.dialog.data;
    // The opener evaluates with these signals, so setting them makes it show the very range that
    // was deleted from. This happens before the deletions are sent and stays even if they fail.
    datetimeStart.set(start);
    datetimeEnd.set(end);
    // Each deletion catches its own error and turns it into a value, since a single error would
    // make `forkJoin` give up the others. A success is mapped to undefined, so a result that is an
    // object marks a failure.
    const deletions = panelIds.map((panelId) =>
      this.adminService.deleteClicks(panelId, start, end).pipe(
        map(() => undefined),
        catchError((error: unknown) => of({ panelId, error })),
      ),
    );
    // Emits once, after the last deletion has ended. With an empty list of panels it completes
    // without a value and nothing below runs.
    return forkJoin(deletions).pipe(
      tap((results) => {
        // If one of three deletions fails, there is 1 failure among 3 results: 1 < 3 tells the
        // success, and the failure follows with that panel's name. If all three fail, 3 < 3 is
        // false and only the failure is told.
        const failures = results.filter((result) => !!result);
        if (failures.length < results.length)
          this.toastService.success(
            'Löschvorgang erfolgreich',
            'Die Statistik wurde gelöscht. Klicks über eine Verlinkung gehören zur verlinkenden Taste und bleiben dort.',
          );
        if (failures.length) this.tellFailures(failures, failures.length < results.length);
        // When the dialog is already gone by now, the opener learns through this callback that its
        // figures are old.
        if (this.destroyRef.destroyed) deletedLater();
      }),
    );
  }

  /**
   * Needs at least one failure, as the first one's error stands for all of them. Names are added
   * only when other panels were deleted; otherwise the general text already covers the whole
   * choice.
   */
  private tellFailures(failures: readonly { panelId: number; error: unknown }[], areOthersDeleted: boolean): void {
    const failed = new Set(failures.map(({ panelId }) => panelId));
    const names = this.panels().filter(({ id }) => failed.has(id));
    const which = areOthersDeleted ? `: ${names.map(({ name }) => name).join(', ')}` : '';
    showFailure(this.toastService, { ...notDeleted, detail: notDeleted.detail + which }, failures[0].error);
  }
}

/**
 * Keeps up to 40 characters as they are; a name of 41 loses its last one and gets three dots,
 * which makes 43.
 */
function cut(name: string): string {
  return name.length > 40 ? `${name.slice(0, 40)}...` : name;
}
