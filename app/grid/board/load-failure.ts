import { HttpErrorResponse } from '@angular/common/http';
import { DestroyRef, Injectable, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { fromEvent } from 'rxjs';
import { DesktopShellService } from '../../core/platform/terminal/desktop-shell.service';
import { type FailedRequest, failureHeadline } from './failure-headline';

/** Milliseconds until the next try: nobody there may be able to press a button. */
const RETRY_AFTER = 10_000;

/** What services answer that can't be reached. Without a network nobody answers, not even whoever renews the login: that comes to the same. */
const UNREACHABLE = 503;

export interface LoadError {
  message: string;
  /** Of the answer; 0 when something else than a request has failed. */
  status: number;
}

export function toLoadError(error: unknown): LoadError {
  const message = error instanceof Error || error instanceof HttpErrorResponse ? error.message : '';
  const status = error instanceof HttpErrorResponse ? error.status || UNREACHABLE : 0;
  return { message: message || 'Unbekannter Fehler', status: navigator.onLine ? status : UNREACHABLE };
}

/** The screen that stands in place of a home board that can't be had. It tries again by itself. */
@Injectable()
export class LoadFailure {
  readonly isDesktopShell = inject(DesktopShellService).isDesktopShell;

  /** The headline; empty while there is no failure to show. */
  readonly fatalError = signal('');
  readonly fatalErrorDetail = signal('');
  /** Counts down to the next try. */
  readonly fatalErrorAdditionalInfo = signal('');
  readonly showDetailedError = signal(false);

  private latestDetail = '';
  private countdown?: ReturnType<typeof setInterval>;
  private retry: () => void = () => undefined;

  constructor() {
    const destroyRef = inject(DestroyRef);
    destroyRef.onDestroy(() => clearInterval(this.countdown));
    // The network is back: nobody needs to wait any longer.
    fromEvent(window, 'online')
      .pipe(takeUntilDestroyed(destroyRef))
      .subscribe(() => this.fatalError() && this.tryAgain());
  }

  show(failedRequest: FailedRequest, { message, status }: LoadError, retry: () => void): void {
    this.clear();
    this.retry = retry;
    // Whoever reads the details of a failure goes on reading when the next try fails, too.
    if (message !== this.latestDetail) this.showDetailedError.set(false);
    this.latestDetail = message;
    this.fatalError.set(failureHeadline(failedRequest, status));
    this.fatalErrorDetail.set(message);
    this.startCountdown();
  }

  toggleDetail(): void {
    this.showDetailedError.update((isShown) => !isShown);
  }

  tryAgain(): void {
    const { retry } = this;
    this.clear();
    retry();
  }

  clear(): void {
    clearInterval(this.countdown);
    this.fatalError.set('');
    this.fatalErrorDetail.set('');
    this.fatalErrorAdditionalInfo.set('');
  }

  private startCountdown(): void {
    let left = RETRY_AFTER;
    this.countdown = setInterval(() => {
      left -= 1000;
      this.fatalErrorAdditionalInfo.set(`Startebene wird in ${left / 1000} Sekunden neu geladen.`);
      if (left <= 0) this.tryAgain();
    }, 1000);
  }
}
