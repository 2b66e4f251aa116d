import { DestroyRef, Injectable, inject } from '@angular/core';
import type { CanDeactivateFn } from '@angular/router';
import { type Observable, defaultIfEmpty, map } from 'rxjs';
import { ConfirmDialogResult } from './confirm-dialog-result';
import { Dialogs, OPEN_DIALOG } from './dialogs';

/** Knows whether something would be lost if the present screen were left. */
@Injectable({ providedIn: 'root' })
export class UnsavedChanges {
  private readonly watched = new Set<() => boolean>();

  private isGivenUp = false;

  exist(): boolean {
    return !this.isGivenUp && [...this.watched].some((hasChanges) => hasChanges());
  }

  /** Somebody has agreed to lose them, and the page is about to leave: the browser needn't ask once more. */
  giveUp(): void {
    this.isGivenUp = true;
  }

  /** The returned function ends it. */
  watch(hasChanges: () => boolean): () => void {
    // Before the page is closed or reloaded the browser asks, in its own words.
    const keepPage = (event: BeforeUnloadEvent) => !this.isGivenUp && hasChanges() && event.preventDefault();
    window.addEventListener('beforeunload', keepPage);
    this.watched.add(hasChanges);
    return () => {
      window.removeEventListener('beforeunload', keepPage);
      this.watched.delete(hasChanges);
    };
  }
}

/**
 * For the constructor of a screen or dialog with a form: while `hasChanges` says true, people are asked before they leave
 * it or close it by the way.
 */
export function protectChanges(hasChanges: () => boolean): void {
  inject(OPEN_DIALOG, { optional: true })?.protect(hasChanges);
  inject(DestroyRef).onDestroy(inject(UnsavedChanges).watch(hasChanges));
}

/** Every staff screen has it; see `protectChanges`. */
export const unsavedChangesGuard: CanDeactivateFn<unknown> = () => {
  if (!inject(UnsavedChanges).exist()) return true;
  return mayDropChanges(inject(Dialogs));
};

export function mayDropChanges(dialogs: Dialogs): Observable<boolean> {
  return dialogs
    .ask({ caption: 'Änderungen verwerfen', description: 'Es liegen noch nicht gespeicherte Änderungen vor. Trotzdem Schließen?' })
    .pipe(
      map((answer) => answer === ConfirmDialogResult.ACCEPT),
      defaultIfEmpty(false),
    );
}
