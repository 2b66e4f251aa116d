/*
 * Asks whether a user may be deleted, has him removed and tells staff the outcome by toast, all in
 * one stream. A value means success, whereas declining and failing both end in EMPTY, so the
 * stream completes without one. Callers can therefore do their follow-up work in a plain next
 * handler and need no error handler of their own.
 */
import { Injectable, inject } from '@angular/core';
import { EMPTY, type Observable, catchError, switchMap, tap } from 'rxjs';
import { ConfirmDialogResult } from '../../core/dialogs/confirm-dialog-result';
import { Dialogs } from '../../core/dialogs/dialogs';
import { refusalText, showFailure } from '../../core/dialogs/toast/request-failure';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { orGone } from '../../core/platform/http/or-gone';
import { UserManagementService } from '../../core/resources/people/user-management.service';
import type { UserDetails } from '../../model/users/user-details';

/** Deletes users for good, after a question. */
@Injectable({ providedIn: 'root' })
export class UserDeletion {
  private readonly dialogs = inject(Dialogs);
  private readonly toast = inject(ToastService);
  private readonly userManagementService = inject(UserManagementService);

  /** Gives a value once the user has gone, and none when he stays; people have been told why. */
  delete({ id, username, firstName, lastName }: UserDetails): Observable<void> {
    const description = `Soll dieser Benutzer unwiderruflich gelöscht werden?\n${firstName} ${lastName} (${username})\n\nAlle Beiträge dieses Benutzers erscheinen fortan unter der Bezeichnung 'Unbekannt'.`;
    return this.dialogs.ask({ caption: 'Benutzer löschen', description }).pipe(
      switchMap((answer) => {
        // Only ACCEPT leads to the request. Any other answer counts as declining and falls through
        // to the warning.
        if (answer === ConfirmDialogResult.ACCEPT) return this.userManagementService.removeFullUser(id).pipe(orGone());
        this.toast.warn('Löschvorgang abgebrochen', 'Der Benutzer bleibt bestehen');
        // Completing without a value keeps the success toast in the tap below from appearing.
        return EMPTY;
      }),
      tap(() => this.toast.success('Löschvorgang erfolgreich', 'Der Benutzer wurde erfolgreich gelöscht')),
      catchError((error: unknown) => {
        const failure = { summary: 'Benutzer konnte nicht gelöscht werden', detail: 'Der Benutzer bleibt bestehen' };
        // A 409 is given a text drawn from the error itself, next to the general failure text.
        showFailure(this.toast, failure, error, { 409: refusalText(error) });
        return EMPTY;
      }),
    );
  }
}
