import { DOCUMENT, Injectable, InjectionToken, Injector, type Type, inject } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { EMPTY, type Observable, catchError, defer, filter, finalize, skip, switchMap, takeUntil } from 'rxjs';
import { Presses } from '../platform/browser/presses';
import { ConfirmDialogResult } from './confirm-dialog-result';
import { followMenus, rememberFocus } from './focus-return';
import { showFailure } from './toast/request-failure';
import { ToastService } from './toast/toast.service';

export interface DialogOptions<Data = unknown> {
  header: string;
  /** What the dialog works with; it reads them from `injectDialog`. */
  data?: Data;
  /** CSS sizes. Without them the dialog is as large as its contents; it never leaves the screen. */
  width?: string;
  height?: string;
  /** Off: it has no cross and ignores Escape; its own buttons close it. */
  closable?: boolean;
  /** A touch beside it closes it, too: for what is only to be read. */
  dismissable?: boolean;
  /** It can be made as large as the screen. */
  maximizable?: boolean;
}

export interface Question {
  caption: string;
  /** Line breaks are kept. */
  description: string;
  /** Offers the third answer. */
  cancelable?: boolean;
  /** "Ja" and "Nein" without them. */
  acceptLabel?: string;
  rejectLabel?: string;
}

/** The dialog as its own component sees it. */
export interface OpenDialog<Data, Result> {
  readonly data: Data;
  /** A closed one stays on the page for the time of its motion. */
  isOpen(): boolean;
  /** Without a result the caller's stream ends without a value. */
  close(result?: Result): void;
  /** As by its cross: asks first where something would be lost. */
  dismiss(): void;
  /** While this says true, the window's own ways to close it (its cross, Escape) ask first. */
  protect(hasChanges: () => boolean): void;
}

/** Shows dialogs and questions; each goes when the stream is unsubscribed from. */
export interface DialogWindows {
  open<Result>(component: Type<unknown>, options: DialogOptions, returnFocus: () => void): Observable<Result>;
  ask(question: Question, returnFocus: () => void): Observable<ConfirmDialogResult>;
}

/** Loads the windows on first use: they are made of the kit's controls, which boards do without. */
export const DIALOG_WINDOWS = new InjectionToken<() => Promise<Type<DialogWindows>>>('DIALOG_WINDOWS');

export const OPEN_DIALOG = new InjectionToken<OpenDialog<unknown, unknown>>('OPEN_DIALOG');

/**
 * For the component of a dialog: what it was opened with, and how it closes.
 * @param missingData where the dialog can't do without data: the error of whoever opens it with none
 */
export function injectDialog<Data = undefined, Result = undefined>(missingData?: string): OpenDialog<Data, Result> {
  const dialog = inject(OPEN_DIALOG) as OpenDialog<Data, Result>;
  if (missingData && dialog.data === undefined) throw new Error(missingData);
  return dialog;
}

/**
 * Opens dialogs and asks questions, from anywhere. A dialog appears when its stream is subscribed to and goes when that
 * ends; afterwards the focus is back where it was.
 */
@Injectable({ providedIn: 'root' })
export class Dialogs {
  private readonly injector = inject(Injector);
  private readonly document = inject(DOCUMENT);
  private readonly toastService = inject(ToastService);
  private readonly router = inject(Router);
  private readonly presses = inject(Presses);
  /** How many windows and questions are open, or on their way. */
  openWindows = 0;

  constructor() {
    followMenus(this.document);
  }

  /** Whether a window or a question is open, or on its way: keys belong to it and to nothing behind it. */
  isOpen(): boolean {
    return this.openWindows > 0;
  }

  /** For windows that stand in a template. The returned function says that it has closed. */
  noteOpen(): () => void {
    let isOpen = true;
    this.openWindows++;
    return () => {
      if (isOpen) this.openWindows--;
      isOpen = false;
    };
  }

  /**
   * Delivers what the dialog was closed with; closed without a result, the stream only ends.
   * `load` fetches the component: `() => import('./x-dialog.component').then((m) => m.XDialogComponent)`.
   */
  open<Result, Data = unknown>(load: () => Promise<Type<unknown>>, options: DialogOptions<Data>): Observable<Result> {
    return this.show(async () => {
      const [component, windows] = await Promise.all([load(), this.loadWindows()]);
      return (returnFocus) => windows.open<Result>(component, options, returnFocus);
    });
  }

  /** Closing the question without an answer rejects it or, where that is offered, cancels. */
  ask(question: Question): Observable<ConfirmDialogResult> {
    return this.show(async () => {
      const windows = await this.loadWindows();
      return (returnFocus) => windows.ask(question, returnFocus);
    });
  }

  /** Goes on only when somebody says yes; otherwise the stream ends without a value. */
  confirm(question: Question): Observable<ConfirmDialogResult> {
    return this.ask(question).pipe(filter((answer) => answer === ConfirmDialogResult.ACCEPT));
  }

  private async loadWindows(): Promise<DialogWindows> {
    const load = this.injector.get(DIALOG_WINDOWS);
    return this.injector.get(await load());
  }

  private show<Result>(load: () => Promise<(returnFocus: () => void) => Observable<Result>>): Observable<Result> {
    return defer(() => {
      // The button may lose the focus while the dialog is on its way.
      const returnFocus = rememberFocus(this.document);
      const noteClosed = this.noteOpen();
      this.presses.screenIsComing();
      return defer(load).pipe(
        catchError((error: unknown) => {
          showFailure(this.toastService, 'Das Fenster konnte nicht geöffnet werden.', error);
          return EMPTY;
        }),
        switchMap((open) => {
          // The second tap of a trembling hand neither answers a dialog nor presses what lay behind it.
          this.presses.screenHasChanged();
          return open(returnFocus).pipe(finalize(() => this.presses.screenHasChanged()));
        }),
        takeUntil(this.leavingScreen()),
        finalize(noteClosed),
      );
    });
  }

  /**
   * Somebody went back or on: a dialog about a screen that has gone would only puzzle. Whoever opens one after the other
   * ends with it, too.
   */
  leavingScreen(): Observable<unknown> {
    const pathOf = (url: string) => url.split(/[?#]/)[0];
    const path = pathOf(this.router.url);
    return this.router.events.pipe(
      filter((event) => event instanceof NavigationEnd),
      // A screen may ask something while it is being opened, or before it is left.
      skip(this.router.currentNavigation() ? 1 : 0),
      filter(({ urlAfterRedirects }) => pathOf(urlAfterRedirects) !== path),
    );
  }
}
