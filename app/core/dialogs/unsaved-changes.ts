import { DestroyRef, Injectable, inject } from '@angular/core';
import type { CanDeactivateFn } from '@angular/router';
import { type Observable, defaultIfEmpty, forkJoin, map, of, switchMap } from 'rxjs';
import { ConfirmDialogResult } from './confirm-dialog-result';
import { Dialogs, OPEN_DIALOG } from './dialogs';

/** Knows whether something would be lost if the present screen were left. */
@Injectable({ providedIn: 'root' })
export class UnsavedChanges {
  private readonly watched = new Map<() => boolean, (() => Observable<unknown>) | undefined>();

  private isGivenUp = false;

  exist(): boolean {
    return !this.isGivenUp && [...this.watched.keys()].some((hasChanges) => hasChanges());
  }

  /** Somebody has agreed to lose them, and the page is about to leave: the browser needn't ask once more. */
  giveUp(): void {
    this.isGivenUp = true;
  }

  /** Takes back what was already begun with them. */
  undo(): Observable<unknown> {
    return forkJoin([...this.watched.values()].map((undo) => undo?.() ?? of(undefined)));
  }

  /** The returned function ends it. */
  watch(hasChanges: () => boolean, undo?: () => Observable<unknown>): () => void {
    // Before the page is closed or reloaded the browser asks, in its own words.
    const keepPage = (event: BeforeUnloadEvent) => !this.isGivenUp && hasChanges() && event.preventDefault();
    window.addEventListener('beforeunload', keepPage);
    this.watched.set(hasChanges, undo);
    return () => {
      window.removeEventListener('beforeunload', keepPage);
      this.watched.delete(hasChanges);
    };
  }
}

/**
 * For the constructor of a screen or dialog with a form: while `hasChanges` says true, people are asked before they leave
 * it or close it by the way.
 * @param undo takes back, before the next screen opens, what a service has already been told
 */
export function protectChanges(hasChanges: () => boolean, undo?: () => Observable<unknown>): void {
  const dialog = inject(OPEN_DIALOG, { optional: true });
  dialog?.protect(hasChanges);
  const wouldBeLost = () => (dialog?.isOpen() ?? true) && hasChanges();
  inject(DestroyRef).onDestroy(inject(UnsavedChanges).watch(wouldBeLost, undo));
}

/** Every staff screen has it; see `protectChanges`. */
export const unsavedChangesGuard: CanDeactivateFn<unknown> = () => {
  const unsavedChanges = inject(UnsavedChanges);
  if (!unsavedChanges.exist()) return true;
  return mayDropChanges(inject(Dialogs)).pipe(switchMap((mayDrop) => (mayDrop ? unsavedChanges.undo().pipe(map(() => true)) : of(false))));
};

export function mayDropChanges(dialogs: Dialogs): Observable<boolean> {
  return dialogs
    .ask({ caption: 'Änderungen verwerfen', description: 'Es liegen noch nicht gespeicherte Änderungen vor. Trotzdem Schließen?' })
    .pipe(
      map((answer) => answer === ConfirmDialogResult.ACCEPT),
      defaultIfEmpty(false),
    );
}
