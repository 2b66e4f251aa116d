import { type Signal, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { type Observable, Subject, catchError, exhaustMap, startWith, switchMap, tap, timer } from 'rxjs';
import { type Action, action } from '../../core/dialogs/action';
import { Dialogs, type Question } from '../../core/dialogs/dialogs';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { loggedWithRequest } from '../../core/platform/http/logged-with-request';

/** Milliseconds between two looks at how far the service is, and before the first one after it has begun. */
const PAUSE = 10_000;
const FIRST_PAUSE = 1000;

export interface StorageDeletionOptions {
  question: Question;
  send: () => Observable<void>;
  /** Whether the service is still at it, whoever has started it. */
  status: () => Observable<boolean>;
  accepted: { summary: string; detail: string };
  failure: { summary: string; detail: string };
  /** The service has come to an end. */
  ended: () => void;
}

/** A deletion that goes on at the service after it was accepted. */
export interface StorageDeletion {
  readonly start: Action;
  readonly isRunning: Signal<boolean>;
}

/** For a constructor. */
export function storageDeletion({ question, send, status, accepted, failure, ended }: StorageDeletionOptions): StorageDeletion {
  const dialogs = inject(Dialogs);
  const toastService = inject(ToastService);
  const isDeleting = signal(false);
  const beginning = new Subject<number>();

  beginning
    .pipe(
      startWith(0),
      // An answer from before it began says nothing any more.
      switchMap((pause) => timer(pause, PAUSE).pipe(exhaustMap(() => status().pipe(catchError(loggedWithRequest))))),
      takeUntilDestroyed(),
    )
    .subscribe((isRunning) => {
      const hasEnded = isDeleting() && !isRunning;
      isDeleting.set(isRunning);
      if (hasEnded) ended();
    });

  const start = action(
    () =>
      dialogs.confirm(question).pipe(
        switchMap(send),
        tap(() => {
          isDeleting.set(true);
          beginning.next(FIRST_PAUSE);
        }),
      ),
    { failure, done: () => toastService.success(accepted.summary, accepted.detail) },
  );
  return { start, isRunning: computed(() => start.isRunning() || isDeleting()) };
}
