import { Injectable, signal } from '@angular/core';
import { BehaviorSubject, defer, finalize, type Observable, tap } from 'rxjs';
import { failureReason } from '../toast/request-failure';
import { ProgressTask, ProgressTaskStatus } from './progress-task';

export interface ProgressDialogOptions {
  /** Shows the dialog only when the work has failed. */
  onlyShowOnError?: boolean;
  /** Seconds until the dialog closes by itself; 0 closes at once, absent leaves it open. */
  autoCloseOnSuccess?: number;
  autoCloseOnError?: number;
  /** Offers "Abbrechen" while the tasks run. It closes the dialog; the caller ends the work. */
  cancel?: () => void;
}

/**
 * Keeps the list of tasks that people watch while something long is done. Callers add tasks, show the dialog and then
 * run the tasks; the dialog reads everything from here.
 */
@Injectable({ providedIn: 'root' })
export class ProgressDialogService {
  private readonly visible = new BehaviorSubject(false);
  readonly visible$: Observable<boolean> = this.visible.asObservable();

  private readonly currentMessage = signal('');
  private readonly currentTasks = signal<readonly ProgressTask[]>([]);
  private readonly currentStatus = signal(ProgressTaskStatus.Pending);
  private readonly currentCloseIn = signal<number | undefined>(undefined);
  private readonly options = signal<ProgressDialogOptions>({});
  private countdown?: ReturnType<typeof setInterval>;

  get message(): string {
    return this.currentMessage();
  }

  get tasks(): readonly ProgressTask[] {
    return this.currentTasks();
  }

  get overallStatus(): ProgressTaskStatus {
    return this.currentStatus();
  }

  /** Seconds left after the current one; absent while no countdown runs. */
  get closeIn(): number | undefined {
    return this.currentCloseIn();
  }

  get isCancelable(): boolean {
    return !!this.options().cancel;
  }

  addTask(name: string): ProgressTask {
    const task = new ProgressTask(name, () => this.updateOverallStatus());
    this.currentTasks.update((tasks) => [...tasks, task]);
    return task;
  }

  /** The returned operation does the same as the given one; the new task follows it. */
  addTaskOfObservable<T>(name: string, operation: Observable<T>): Observable<T> {
    const task = this.addTask(name);
    return defer(() => {
      task.start();
      return operation.pipe(
        tap({
          next: () => task.complete(true),
          error: (error: unknown) => task.complete(false, describe(error)),
          complete: () => task.complete(true),
        }),
        finalize(() => task.complete(false, 'Abgebrochen')),
      );
    });
  }

  show(message = 'Operationen ausführen', options: ProgressDialogOptions = {}): void {
    if (!this.tasks.length) {
      console.warn('ProgressDialog: No tasks added. Dialog wont be shown.');
      return;
    }
    this.currentMessage.set(message);
    this.options.set(options);
    if (!options.onlyShowOnError) this.visible.next(true);
  }

  close(): void {
    this.stopCountdown();
    this.currentTasks.set([]);
    this.currentMessage.set('');
    this.currentStatus.set(ProgressTaskStatus.Pending);
    this.options.set({});
    this.visible.next(false);
  }

  cancel(): void {
    const { cancel } = this.options();
    this.close();
    cancel?.();
  }

  closeAutomatically(seconds: number): void {
    this.stopCountdown();
    if (seconds === 0) {
      this.close();
      return;
    }
    this.currentCloseIn.set(seconds - 1);
    this.countdown = setInterval(() => {
      if (this.closeIn) this.currentCloseIn.set(this.closeIn - 1);
      else this.close();
    }, 1000);
  }

  private updateOverallStatus(): void {
    const status = overallStatusOf(this.tasks);
    this.currentStatus.set(status);
    const { onlyShowOnError, autoCloseOnSuccess, autoCloseOnError } = this.options();
    if (status === ProgressTaskStatus.Success && autoCloseOnSuccess !== undefined) {
      this.closeAutomatically(autoCloseOnSuccess);
    } else if (status === ProgressTaskStatus.Failed) {
      if (onlyShowOnError) this.visible.next(true);
      if (autoCloseOnError !== undefined) this.closeAutomatically(autoCloseOnError);
    } else if (status === ProgressTaskStatus.InProgress) {
      this.stopCountdown();
    }
  }

  private stopCountdown(): void {
    clearInterval(this.countdown);
    this.currentCloseIn.set(undefined);
  }
}

function overallStatusOf(tasks: readonly ProgressTask[]): ProgressTaskStatus {
  const count = (status: ProgressTaskStatus) => tasks.filter((task) => task.status === status).length;
  const inProgress = count(ProgressTaskStatus.InProgress);
  // No tasks at all: the dialog was closed while they were running.
  if (tasks.length && count(ProgressTaskStatus.Success) === tasks.length) return ProgressTaskStatus.Success;
  // Tasks that still wait don't matter: after a failure they may never start.
  if (count(ProgressTaskStatus.Failed) && !inProgress) return ProgressTaskStatus.Failed;
  return inProgress ? ProgressTaskStatus.InProgress : ProgressTaskStatus.Pending;
}

function describe(error: unknown): string {
  const reason = failureReason(error);
  if (reason) return reason;
  const { status, message } = (error ?? {}) as { status?: unknown; message?: unknown };
  return [status === undefined ? '' : `(${status})`, message ?? error].filter(Boolean).join(' ');
}
