import { HttpErrorResponse } from '@angular/common/http';
import { inject, Injectable } from '@angular/core';
import {
  catchError,
  concatMap,
  EMPTY,
  finalize,
  from,
  type MonoTypeOperatorFunction,
  type Observable,
  of,
  switchMap,
  tap,
  toArray,
} from 'rxjs';
import { LongWork } from '../../core/dialogs/long-work';
import { failureReason, refusalText } from '../../core/dialogs/toast/request-failure';
import { CoreHttpService } from '../../core/platform/http/core-http.service';
import { isUnreachable, untilConnected } from '../../core/platform/http/until-connected';
import { MediaPoolJobProgress, type MediaPoolProgress, type MediaPoolTask, type MediaPoolTaskError } from './media-pool-progress';

/** Does the steps of a job one after the other, while the progress dialog shows them. */
@Injectable({ providedIn: 'root' })
export class MediaPoolJobs {
  private readonly mediaPoolProgressService = inject(MediaPoolJobProgress);
  private readonly longWork = inject(LongWork);
  private readonly coreHttpService = inject(CoreHttpService);

  /**
   * Shows the job at once, and begins when somebody subscribes. A failed step is noted in its task and the next one
   * follows. Delivers one list with what the successful steps gave.
   */
  run<Result>(progress: MediaPoolProgress, step: (task: MediaPoolTask, index: number) => Observable<Result>): Observable<Result[]> {
    const { tasks } = progress;
    this.mediaPoolProgressService.setProgressData(progress);
    const steps = from(tasks).pipe(
      concatMap((task, index) =>
        this.connection(task, tasks[index - 1]).pipe(
          switchMap(() => step(task, index)),
          noteFailure(task),
          finalize(() => (progress.currentTaskIndex = Math.min(index + 1, tasks.length - 1))),
        ),
      ),
      toArray(),
      tap(() => this.end(progress)),
    );
    return this.longWork.during(steps);
  }

  /** While the network is away, the next step waits: else all the others would fail within seconds. */
  private connection(task: MediaPoolTask, former: MediaPoolTask | undefined): Observable<unknown> {
    if (!former?.error?.isUnreachable) return of(undefined);
    const { progressBarLabel } = task;
    task.isWaiting = true;
    task.progressBarLabel = 'Es gibt gerade keine Verbindung. Gleich geht es weiter ...';
    return this.coreHttpService.getText('systemvariables/custom-logo').pipe(
      untilConnected(),
      catchError(() => of(undefined)), // any answer will do
      tap(() => Object.assign(task, { isWaiting: false, progressBarLabel })),
    );
  }

  private end(progress: MediaPoolProgress): void {
    if (progress.tasks.some(({ error }) => error)) {
      progress.currentTaskIndex = undefined;
      // Somebody may have closed the dialog before the failure, or begun another job.
      this.mediaPoolProgressService.setProgressData(progress);
    } else {
      this.mediaPoolProgressService.clearProgressData(progress);
    }
  }
}

/** A failure ends the step without a value, and stands in its task. */
export function noteFailure<T>(task: MediaPoolTask): MonoTypeOperatorFunction<T> {
  return catchError((error: unknown) => {
    task.error = toTaskError(error);
    return EMPTY;
  });
}

export function toTaskError(error: unknown): MediaPoolTaskError {
  if (!(error instanceof HttpErrorResponse)) return { statusCode: -1, detailedError: String(error) };
  const reason = refusalText(error) ?? failureReason(error);
  return { statusCode: error.status, detailedError: error.message, reason, isUnreachable: isUnreachable(error) };
}

/** For what the service reports although the request has succeeded. */
export function ownError(message: string): MediaPoolTaskError {
  return { statusCode: -1, detailedError: message, reason: message };
}
