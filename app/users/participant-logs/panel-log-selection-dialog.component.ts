import { ChangeDetectionStrategy, Component, computed, inject, input, linkedSignal, signal } from '@angular/core';
import { takeUntilDestroyed, toObservable } from '@angular/core/rxjs-interop';
import { FormsModule } from '@angular/forms';
import dayjs from 'dayjs';
import { DatePicker } from 'primeng/datepicker';
import { MultiSelect } from 'primeng/multiselect';
import { EMPTY, type Observable, Subject, catchError, debounceTime, first, switchMap } from 'rxjs';
import { showFailure } from '../../core/dialogs/toast/request-failure';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import type { TaskResult } from '../../model/tasks/task-result';
import type { Group } from '../../model/users/group';
import type { UserDetails } from '../../model/users/user-details';
import { type LogSearch, PanelLogService } from '../../page/panel-log.service';
import { DialogFrameComponent } from '../../shell/dialog/dialog-frame.component';
import { DialogComponent } from '../../shell/dialog/dialog.component';

/** Asks which participants' protocols are to be exported. What was chosen stays for the next time. */
@Component({
  selector: 'frontend-panel-log-selection-dialog',
  imports: [DatePicker, DialogComponent, DialogFrameComponent, FormsModule, MultiSelect],
  templateUrl: './panel-log-selection-dialog.component.html',
  styles: `
    .period {
      display: flex;
      align-items: center;
      gap: var(--space);
    }
    p-datepicker {
      flex: 1;
      min-width: 0;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PanelLogSelectionDialogComponent {
  private readonly panelLogService = inject(PanelLogService);
  private readonly toastService = inject(ToastService);

  /** Counts only while no participants are chosen. */
  readonly groupFilter = input<Pick<Group, 'id'>>();
  readonly participants = input.required<readonly UserDetails[]>();
  /** Empty: all. */
  readonly participantFilter = input<readonly UserDetails[]>([]);
  readonly startTime = input.required<Date>();
  readonly endTime = input.required<Date>();

  protected readonly start = linkedSignal(() => this.startTime());
  protected readonly end = linkedSignal(() => this.endTime());
  protected readonly chosen = linkedSignal(() => [...this.participantFilter()]);
  protected readonly choice = computed(() => this.participants().map((participant) => ({ participant, name: nameOf(participant) })));
  protected readonly chosenNames = computed(() => this.chosen().map(nameOf).join(', '));

  protected readonly dialogOpen = signal(false);
  protected readonly logCount = signal(0);
  private readonly selection = new Subject<TaskResult[]>();

  private readonly search = computed((): LogSearch => {
    const group = this.groupFilter();
    const users = this.chosen().map(({ id }) => id);
    return {
      userType: 'student',
      ...(users.length ? { users } : group && { groups: [group.id] }),
      startTime: this.start(),
      endTime: dayjs(this.end()).endOf('day').toDate(),
    };
  });

  constructor() {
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
    return this.selection.pipe(first());
  }

  protected export(): void {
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

  /** After a failure the last number stays, and the next change asks again. */
  private count(search: LogSearch): Observable<number> {
    return this.panelLogService.getLogCount(search).pipe(
      catchError((error: unknown) => {
        console.error('The protocols could not be counted', error);
        return EMPTY;
      }),
    );
  }
}

function nameOf({ firstName, lastName }: UserDetails): string {
  return `${firstName} ${lastName}`;
}
