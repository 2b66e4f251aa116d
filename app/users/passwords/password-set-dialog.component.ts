/*
 * Sets a new password for one person, either typed by staff or left to the service. submit asks
 * findFault first: a fault is shown as a toast and no request goes out, otherwise the random
 * switch decides between a reset and storing the typed password. After a success a toast confirms
 * it and the dialog closes with true. Breaches of the policy come from checkPassword and stand at
 * the field, while findFault looks only for missing data.
 */
import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { EMPTY, type Observable } from 'rxjs';
import { action } from '../../core/dialogs/action';
import { injectDialog } from '../../core/dialogs/dialogs';
import { refusalText } from '../../core/dialogs/toast/request-failure';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { UserKind } from '../../core/resources/people/user-kind';
import { UserManagementService } from '../../core/resources/people/user-management.service';
import type { UserDetails } from '../../model/users/user-details';
import { CheckRowComponent } from '../../staff-kit/check-row.component';
import { SwitchRowComponent } from '../../staff-kit/switch-row.component';
import { DialogFrameComponent } from '../../shell/dialog/dialog-frame.component';
import { checkPassword } from './password-check';
import { PasswordFieldComponent } from './password-field.component';

/** Has staff choose a new password for somebody, and stores it. */
@Component({
  selector: 'frontend-password-set-dialog',
  imports: [CheckRowComponent, DialogFrameComponent, PasswordFieldComponent, SwitchRowComponent],
  template: `
    <frontend-dialog-frame withIcons [action]="save" (refused)="tell('Das Passwort entspricht nicht den Passwortrichtlinien.')">
      <frontend-switch-row label="Zufälliges Passwort" [(checked)]="randomPassword" />
      @if (!randomPassword()) {
        <frontend-password-field [(password)]="password" [errors]="check.errors()" />
        <frontend-check-row label="Ist Temporär" [(checked)]="isTemporaryPassword" />
      }
    </frontend-dialog-frame>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PasswordSetDialogComponent {
  private readonly toast = inject(ToastService);
  private readonly userManagementService = inject(UserManagementService);
  protected readonly dialog = injectDialog<UserDetails, true>('Nobody was given whose password to set');

  protected readonly randomPassword = signal(false);
  protected readonly password = signal('');
  protected readonly isTemporaryPassword = signal(false);
  /**
   * Has to stay a field initializer, because checkPassword calls inject, and has to come after
   * dialog and password, which it reads. The person is wrapped in a signal that is never set
   * again, so only typing leads to a new judgement.
   */
  protected readonly check = checkPassword(signal(this.dialog.data), this.password);

  protected readonly save = action(() => this.submit(), {
    failure: (error) => refusalText(error) ?? 'Das Passwort konnte nicht gesetzt werden.',
    done: () => {
      this.toast.success('Erfolgreich', 'Password zurückgesetzt', 2000);
      this.dialog.close(true);
    },
  });

  /**
   * Serves both the refusal reported by the dialog frame and the faults found in submit.
   */
  protected tell(fault: string): void {
    this.toast.error('Fehler', fault, 10_000);
  }

  /**
   * With a fault it returns EMPTY, which completes without a value, so the dialog has nothing to
   * store and the person can correct the entry.
   */
  private submit(): Observable<void> {
    const { id } = this.dialog.data;
    const fault = this.findFault();
    if (fault) {
      this.tell(fault);
      return EMPTY;
    }
    // Participants' passwords have the same place as those of users.
    if (this.randomPassword()) return this.userManagementService.resetUserPassword(id, UserKind.User);
    // The temporary mark goes along only with a typed password. The reset above takes none, and
    // its switch is hidden while the random password is on.
    const body = { password: this.password(), isPasswordTemporary: this.isTemporaryPassword() };
    return this.userManagementService.setUserPassword(id, body, UserKind.User);
  }

  /**
   * Each way needs something else: a random password needs an e-mail address, a typed one must not
   * be empty. With the random switch on, the typed text isn't looked at.
   */
  private findFault(): string | undefined {
    // The service sends it there.
    if (this.randomPassword()) return this.dialog.data.eMail ? undefined : 'Der Benutzer hat keine E-Mail hinterlegt.';
    return this.password() ? undefined : 'Kein Passwort eingetragen';
  }
}
