import { Injectable, inject } from '@angular/core';
import { EMPTY, type Observable, switchMap } from 'rxjs';
import { Dialogs } from '../../core/dialogs/dialogs';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import type { UserDetails } from '../../model/users/user-details';

const remedy = 'Mit einem Benutzernamen ohne Punkt gibt es eine Karte.';

export function hasPoint(username: string): boolean {
  return username.includes('.');
}

/** How people log in: each dialog stores what was chosen, and gives a value once something has changed. */
@Injectable({ providedIn: 'root' })
export class PasswordDialogs {
  private readonly dialogs = inject(Dialogs);
  private readonly toastService = inject(ToastService);

  setPassword(user: UserDetails): Observable<true> {
    const load = () => import('./password-set-dialog.component').then((m) => m.PasswordSetDialogComponent);
    return this.dialogs.open(load, { header: 'Passwort setzen', width: '450px', data: user });
  }

  /** @param changed called when the login is another one: perhaps only once the window has been closed */
  manageQrLogin(user: UserDetails, changed: () => void): void {
    const load = () => import('./qr-login-management-dialog.component').then((m) => m.QrLoginManagementDialogComponent);
    this.dialogs.open(load, { header: `QR Login für ${user.username}`, width: '450px', data: { user, changed } }).subscribe();
  }

  /** A point in the user name parts the values of a card's link in the wrong place. Who has one is named before all the work. */
  createCards(participants: readonly UserDetails[]): Observable<true> {
    const possible = participants.filter(({ username }) => !hasPoint(username));
    if (possible.length === participants.length) return this.openCards(participants);
    if (!possible.length) {
      const whose = participants.length === 1 ? 'Der Benutzername' : 'Jeder dieser Benutzernamen';
      this.toastService.warn('Keine Teilnehmerkarte möglich', `${whose} enthält einen Punkt. ${remedy}`, 10_000);
      return EMPTY;
    }
    const names = participants.flatMap(({ username }) => (hasPoint(username) ? username : []));
    return this.dialogs
      .confirm({
        caption: 'Nicht alle können eine Karte bekommen',
        description: `Diese Benutzernamen enthalten einen Punkt: ${names.join(', ')}.\n${remedy}`,
        acceptLabel: 'Karten für die anderen',
        rejectLabel: 'Abbrechen',
      })
      .pipe(switchMap(() => this.openCards(possible)));
  }

  private openCards(participants: readonly UserDetails[]): Observable<true> {
    const load = () => import('./create-studentcard-dialog.component').then((m) => m.CreateStudentcardDialogComponent);
    const header = participants.length === 1 ? 'Teilnehmerkarte erstellen' : 'Teilnehmerkarten erstellen';
    return this.dialogs.open(load, { header, width: '450px', data: { user: participants } });
  }
}
