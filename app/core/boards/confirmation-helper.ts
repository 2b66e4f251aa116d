/*
 * Reduces the answer of a confirm dialog to a boolean, for callers that only need to know whether
 * to go on.
 */
import { Injectable, inject } from '@angular/core';
import { type Observable, map } from 'rxjs';
import { ConfirmDialogResult } from '../dialogs/confirm-dialog-result';
import { Dialogs } from '../dialogs/dialogs';

/** Asks a yes-or-no question. */
@Injectable({ providedIn: 'root' })
export class ConfirmationHelper {
  private readonly dialogs = inject(Dialogs);

  /** Closing the question means "Nein". */
  getConfirmation(message: string, header: string): Observable<boolean> {
    // Only ACCEPT gives true; each other answer gives false.
    return this.dialogs.ask({ caption: header, description: message }).pipe(map((answer) => answer === ConfirmDialogResult.ACCEPT));
  }
}
