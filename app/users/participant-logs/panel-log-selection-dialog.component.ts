/*
 * Lets staff set participants and period, shows how many protocols match, and loads them on
 * export. The inputs are starting values for editable signals; search combines these, and both the
 * count and the export use it. A caller gets its answer through open(), which waits for the
 * selection subject; a finished load, a failed one and cancel each put a list into it.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, linkedSignal, signal } from '@angular/core';
import { takeUntilDestroyed, toObservable } from '@angular/core/rxjs-interop';
import { EMPTY, type Observable, Subject, catchError, debounceTime, first, of, switchMap } from 'rxjs';
import { showFailure } from '../../core/dialogs/toast/request-failure';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import type { TaskResult } from '../../model/tasks/task-result';
import type { Group } from '../../model/users/group';
import { type LogSearch, PanelLogService } from '../../page/panel-log.service';
import { type Choice, ChoiceListComponent } from '../../staff-kit/choice-list/choice-list.component';
import { FormFieldComponent } from '../../staff-kit/form/form-field.component';
import { PeriodPickerComponent } from '../../staff-kit/period-picker/period-picker.component';
import { DialogFrameComponent } from '../../shell/dialog/dialog-frame.component';
import { DialogComponent } from '../../shell/dialog/dialog.component';
import { logsOf, unlessAll } from './log-search';

/** Asks which participants' protocols are to be exported. What was chosen stays for the next time. */
@Component({
  selector: 'frontend-panel-log-selection-dialog',
  imports: [ChoiceListComponent, DialogComponent, DialogFrameComponent, FormFieldComponent, PeriodPickerComponent],
  templateUrl: './panel-log-selection-dialog.component.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PanelLogSelectionDialogComponent {
  private readonly panelLogService = inject(PanelLogService);
  private readonly toastService = inject(ToastService);

  /** Counts only while no participants are chosen. */
  readonly groupFilter = input<Pick<Group, 'id'>>();
  readonly participants = input.required<readonly (Choice & { id: string })[]>();
  /** Ids; none: all. */
  readonly participantFilter = input<readonly string[]>([]);
  readonly startTime = input.required<Date>();
  readonly endTime = input.required<Date>();

  /**
   * Changes made in the dialog stay inside it; a new value of the input overwrites them.
   */
  protected readonly start = linkedSignal(() => this.startTime());
  protected readonly end = linkedSignal(() => this.endTime());
  protected readonly chosen = linkedSignal(() => this.participantFilter());

  protected readonly dialogOpen = signal(false);
  /** Nothing after a failure; the next change asks again. */
  protected readonly logCount = signal<number | undefined>(0);
  /**
   * A plain Subject replays nothing, so whoever calls open() has to subscribe before a button is
   * pressed.
   */
  private readonly selection = new Subject<TaskResult[]>();

  /**
   * Participants win over the group: with the group cooks and erika chosen, the search is for the
   * user erika alone. If everybody is chosen the list becomes empty, and the group counts again.
   */
  private readonly search = computed(() => ({
    ...logsOf(unlessAll(this.chosen(), this.participants()), this.groupFilter()),
    startTime: this.start(),
    endTime: this.end(),
  }));

  constructor() {
    // Closing the dialog sends undefined, upon which switchMap drops a count still under way.
    // Changes less than 100 ms apart lead to one request.
    toObservable(computed(() => (this.dialogOpen() ? this.search() : undefined)))
      .pipe(
        debounceTime(100),
        switchMap((search) => (search ? this.count(search) : EMPTY)),
        takeUntilDestroyed(),
      )
      .subscribe((count) => this.logCount.set(count));
  }

  /** Gives the chosen protocols once; none when somebody has thought better of it, or when they couldn't be loaded. */
  open(): Observable<TaskResult[]> {
    this.dialogOpen.set(true);
    // first() ends the stream after one answer, so a later opening doesn't answer an earlier
    // caller again.
    return this.selection.pipe(first());
  }

  protected export(): void {
    // The dialog closes before the protocols are there. Its signals keep their values, so search()
    // still gives what was chosen.
    this.dialogOpen.set(false);
    this.panelLogService.getLogs(this.search()).subscribe({
      next: (logs) => this.selection.next(logs),
      error: (error: unknown) => {
        showFailure(this.toastService, 'Die Protokolle konnten nicht geladen werden.', error);
        this.selection.next([]);
      },
    });
  }

  protected cancel(): void {
    this.dialogOpen.set(false);
    this.selection.next([]);
  }

  private count(search: LogSearch): Observable<number | undefined> {
    // The error is caught inside the inner stream. Let through, it would end the subscription in
    // the constructor, and later changes would no longer be counted.
    return this.panelLogService.getLogCount(search).pipe(
      catchError((error: unknown) => {
        console.error('The protocols could not be counted', error);
        return of(undefined);
      }),
    );
  }
}
