import { Injectable } from '@angular/core';
import { type Observable, Subject } from 'rxjs';

export type ToastSeverity = 'error' | 'success' | 'info' | 'warn';

export interface ToastMessage {
  severity: ToastSeverity;
  summary: string;
  detail: string;
  /** Milliseconds until the toast goes by itself. */
  life: number;
  /** The error of the failed request; people can copy it for support. */
  errorInfo?: unknown;
  /** Goes at the latest when this is aborted: it concerns nobody any more. */
  until?: AbortSignal;
  /** Stays until `clear`. */
  sticky: boolean;
  closable: boolean;
}

/** Tells people in a few words what happened: saved, failed, limit reached. */
@Injectable({ providedIn: 'root' })
export class ToastService {
  private readonly toasts = new Subject<ToastMessage | undefined>();
  /** Messages to show; `undefined` removes all that are showing. */
  readonly toast$: Observable<ToastMessage | undefined> = this.toasts.asObservable();

  error(summary: string, detail: string, life = 3000, errorInfo?: unknown, until?: AbortSignal): void {
    this.toasts.next({ severity: 'error', summary, detail, life, errorInfo, until, sticky: false, closable: true });
  }

  success(summary: string, detail: string, life = 3000): void {
    this.toasts.next({ severity: 'success', summary, detail, life, sticky: false, closable: true });
  }

  info(summary: string, detail: string, life = 3000): void {
    this.toasts.next({ severity: 'info', summary, detail, life, sticky: false, closable: true });
  }

  warn(summary: string, detail: string, life = 3000): void {
    this.toasts.next({ severity: 'warn', summary, detail, life, sticky: false, closable: true });
  }

  /** For a state that lasts until the caller ends it with `clear`. */
  stickyInfo(summary: string, detail: string, closable = true): void {
    this.toasts.next({ severity: 'info', summary, detail, life: 1, sticky: true, closable });
  }

  clear(): void {
    this.toasts.next(undefined);
  }
}
