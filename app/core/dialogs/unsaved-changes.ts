import { DestroyRef, Injectable, Injector, type Signal, computed, inject } from '@angular/core';
import { toObservable } from '@angular/core/rxjs-interop';
import {
  type CanDeactivateFn,
  NavigationCancel,
  NavigationCancellationCode,
  NavigationEnd,
  NavigationError,
  Router,
} from '@angular/router';
import { type Observable, defaultIfEmpty, defer, filter, forkJoin, map, of, switchMap, take, tap, timeout } from 'rxjs';
import { ConfirmDialogResult } from './confirm-dialog-result';
import { Dialogs, OPEN_DIALOG } from './dialogs';

/** Milliseconds that somebody waits for his work to be stored before he is asked whether he gives it up. */
const PATIENCE = 10_000;

export interface LeavingOptions {
  /**
   * Takes back what a service was told already, such as an empty panel that was made for its editor. Called before the next
   * screen opens, whatever leads there, and also when nothing would be lost.
   */
  undo?: () => Observable<unknown>;
  /** Whoever leaves meanwhile goes on as soon as all is stored. He is only asked when that takes too long. */
  isSaving?: Signal<boolean>;
  /** It goes on without its screen: only with the page it would be lost. */
  outlivesScreen?: boolean;
}

/** Knows whether something would be lost if the present screen were left. */
@Injectable({ providedIn: 'root' })
export class UnsavedChanges {
  private readonly injector = inject(Injector);
  private readonly watched = new Map<() => boolean, LeavingOptions>();

  private isGivenUp = false;
  private isGivenUpForThisWay = false;

  exist(): boolean {
    return !this.isGivenUp && [...this.watched.keys()].some((hasChanges) => hasChanges());
  }

  /** Whether the next screen would end them. */
  existOnScreen(): boolean {
    const onScreen = [...this.watched].filter(([, { outlivesScreen }]) => !outlivesScreen);
    return !this.isGivenUp && !this.isGivenUpForThisWay && onScreen.some(([hasChanges]) => hasChanges());
  }

  /** Somebody has agreed to lose them, and the page is about to leave: the browser needn't ask once more. */
  giveUp(): void {
    this.isGivenUp = true;
  }

  /** Somebody has agreed to lose them. The next screen may lead on to another, and needn't ask once more either. */
  giveUpForThisWay(): void {
    this.isGivenUpForThisWay = true;
    const endsWay = filter(
      (event: unknown) =>
        event instanceof NavigationEnd ||
        event instanceof NavigationError ||
        (event instanceof NavigationCancel && event.code !== NavigationCancellationCode.Redirect),
    );
    this.injector
      .get(Router)
      .events.pipe(endsWay, take(1))
      .subscribe(() => (this.isGivenUpForThisWay = false));
  }

  /** Answers when nothing is on its way to the service any more, or hangs there. */
  whenSaved(): Observable<unknown> {
    return defer(() => {
      const isSaving = computed(() => [...this.watched.values()].some((options) => options.isSaving?.()));
      return isSaving()
        ? toObservable(isSaving, { injector: this.injector }).pipe(
            filter((isRunning) => !isRunning),
            take(1),
            timeout({ first: PATIENCE, with: () => of(true) }),
          )
        : of(false);
    });
  }

  /** Takes back what was already begun with them. */
  undo(): Observable<unknown> {
    return forkJoin([...this.watched.values()].flatMap(({ undo }) => undo?.() ?? [])).pipe(defaultIfEmpty([]));
  }

  /** The returned function ends it. */
  watch(hasChanges: () => boolean, options: LeavingOptions = {}): () => void {
    // Before the page is closed or reloaded the browser asks, in its own words.
    const keepPage = (event: BeforeUnloadEvent) => !this.isGivenUp && hasChanges() && event.preventDefault();
    // Tests use services without a browser, too.
    const page = globalThis.window as Window | undefined;
    page?.addEventListener('beforeunload', keepPage);
    this.watched.set(hasChanges, options);
    return () => {
      page?.removeEventListener('beforeunload', keepPage);
      this.watched.delete(hasChanges);
    };
  }
}

/**
 * For the constructor of a screen or dialog with a form: while `hasChanges` says true, people are asked before they leave
 * it or close it by the way.
 */
export function protectChanges(hasChanges: () => boolean, options?: LeavingOptions): void {
  const dialog = inject(OPEN_DIALOG, { optional: true });
  dialog?.protect(hasChanges);
  const wouldBeLost = () => (dialog?.isOpen() ?? true) && hasChanges();
  inject(DestroyRef).onDestroy(inject(UnsavedChanges).watch(wouldBeLost, options));
}

/** Every staff screen has it; see `protectChanges`. */
export const unsavedChangesGuard: CanDeactivateFn<unknown> = () => {
  const [unsavedChanges, dialogs] = [inject(UnsavedChanges), inject(Dialogs)];
  return unsavedChanges.whenSaved().pipe(
    switchMap(() =>
      unsavedChanges.existOnScreen()
        ? mayDropChanges(dialogs).pipe(tap((mayDrop) => mayDrop && unsavedChanges.giveUpForThisWay()))
        : of(true),
    ),
    switchMap((mayLeave) => (mayLeave ? unsavedChanges.undo().pipe(map(() => true)) : of(false))),
  );
};

export function mayDropChanges(dialogs: Dialogs): Observable<boolean> {
  return dialogs
    .ask({ caption: 'Änderungen verwerfen', description: 'Es liegen noch nicht gespeicherte Änderungen vor. Trotzdem Schließen?' })
    .pipe(
      map((answer) => answer === ConfirmDialogResult.ACCEPT),
      defaultIfEmpty(false),
    );
}
