import { Injectable, inject } from '@angular/core';
import type { Observable } from 'rxjs';
import { Dialogs } from '../../core/dialogs/dialogs';
import type { UserDetails } from '../../model/users/user-details';

/** How people log in: each dialog stores what was chosen, and gives a value once something has changed. */
@Injectable({ providedIn: 'root' })
export class PasswordDialogs {
  private readonly dialogs = inject(Dialogs);

  setPassword(user: UserDetails): Observable<true> {
    const load = () => import('./password-set-dialog.component').then((m) => m.PasswordSetDialogComponent);
    return this.dialogs.open(load, { header: 'Passwort setzen', width: '450px', data: user });
  }

  /** @param changed called when the login is another one: perhaps only once the window has been closed */
  manageQrLogin(user: UserDetails, changed: () => void): void {
    const load = () => import('./qr-login-management-dialog.component').then((m) => m.QrLoginManagementDialogComponent);
    this.dialogs.open(load, { header: `QR Login für ${user.username}`, width: '450px', data: { user, changed } }).subscribe();
  }

  createCards(participants: readonly UserDetails[]): Observable<true> {
    const load = () => import('./create-studentcard-dialog.component').then((m) => m.CreateStudentcardDialogComponent);
    const header = participants.length === 1 ? 'Teilnehmerkarte erstellen' : 'Teilnehmerkarten erstellen';
    return this.dialogs.open(load, { header, width: '450px', data: { user: participants } });
  }
}
