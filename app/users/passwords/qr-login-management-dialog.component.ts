/*
 * Makes a new login code for one person or revokes the one that exists. useLogin starts with the
 * person's present state and decides which way is open: creating needs it on, revoking needs it
 * off and is offered only to somebody who has a code. Both requests call the changed callback as
 * part of their own stream, and the dialog is closed separately once they are done. Creating also
 * saves the picture that comes back.
 */
import { ChangeDetectionStrategy, Component, DOCUMENT, computed, inject, signal } from '@angular/core';
import { Button } from 'primeng/button';
import { Tooltip } from 'primeng/tooltip';
import { type Observable, tap } from 'rxjs';
import { action } from '../../core/dialogs/action';
import { injectDialog } from '../../core/dialogs/dialogs';
import { refusalText } from '../../core/dialogs/toast/request-failure';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { saveFile } from '../../core/media/files/save-file';
import { UserManagementService } from '../../core/resources/people/user-management.service';
import type { UserDetails } from '../../model/users/user-details';
import { SwitchRowComponent } from '../../staff-kit/switch-row.component';
import { DialogFrameComponent } from '../../shell/dialog/dialog-frame.component';
import { checkPassword } from './password-check';
import { PasswordFieldComponent } from './password-field.component';

/** Has staff decide about somebody's login code: a new one, or none any more. */
@Component({
  selector: 'frontend-qr-login-management-dialog',
  imports: [Button, DialogFrameComponent, PasswordFieldComponent, SwitchRowComponent, Tooltip],
  template: `
    <frontend-dialog-frame [action]="create" [confirmDisabled]="!canCreate()">
      <frontend-switch-row label="QR Code Login Aktiv" [(checked)]="useLogin" />
      <frontend-switch-row label="Zufälliges Passwort" [(checked)]="randomPassword" />
      @if (!randomPassword()) {
        <frontend-password-field [(password)]="password" [errors]="check.errors()" />
      }
      <ng-container buttons>
        <p-button label="Abbrechen" icon="custom-icon-close" [text]="true" (onClick)="dialog.close()" />
        @if (dialog.data.user.hasQrLogin) {
          <p-button
            label="Entziehen"
            icon="custom-icon-check"
            pTooltip="Entzieht die Rechte für bestehende QR Codes und deaktiviert so den QR Login"
            tooltipPosition="top"
            [showDelay]="400"
            [raised]="true"
            [disabled]="useLogin()"
            [loading]="revoke.isRunning()"
            (onClick)="revoke.run()"
          />
        }
        <p-button
          label="Erstellen"
          icon="custom-icon-check"
          severity="secondary"
          pTooltip="Erstellt einen neuen QR Code. Bestehende Codes werden ungültig"
          tooltipPosition="top"
          [showDelay]="400"
          [raised]="true"
          [disabled]="!canCreate()"
          [loading]="create.isRunning()"
          (onClick)="create.run()"
        />
      </ng-container>
    </frontend-dialog-frame>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class QrLoginManagementDialogComponent {
  private readonly document = inject(DOCUMENT);
  private readonly toast = inject(ToastService);
  private readonly userManagementService = inject(UserManagementService);
  /**
   * The caller learns of a new state through changed and not through the value of close, which is
   * called without one everywhere here.
   */
  protected readonly dialog = injectDialog<{ user: UserDetails; changed: () => void }>('Data for Qr Login Management Dialog is Missing');
  /**
   * Must stand above the signals below, whose starting values read it.
   */
  private readonly user = this.dialog.data.user;

  /**
   * Turning the switch sends nothing by itself. For somebody without a code it starts off, so it
   * has to be turned on before a code can be created.
   */
  protected readonly useLogin = signal(this.user.hasQrLogin);
  protected readonly randomPassword = signal(false);
  protected readonly password = signal('');
  protected readonly check = checkPassword(signal(this.user), this.password);
  /**
   * Errors of a typed password count only while the random switch is off. A text that breaks the
   * policy may stay in the hidden field and no longer holds back the button once random is on.
   */
  protected readonly canCreate = computed(() => this.useLogin() && (this.randomPassword() || !this.check.errors().length));

  /**
   * Closing is all that is left for done, because createCode has saved the file and told the
   * caller by then.
   */
  protected readonly create = action(() => this.createCode(), {
    failure: (error) => refusalText(error) ?? 'Der QR Code konnte nicht erstellt werden.',
    done: () => this.dialog.close(),
  });
  /**
   * changed is called in the stream and not in done, so that telling the caller doesn't hang on
   * the window, which done closes.
   */
  protected readonly revoke = action(
    () => this.userManagementService.revokeUserCard(this.user.id).pipe(tap(() => this.dialog.data.changed())),
    {
      failure: { summary: 'Fehler bei Entzug', detail: 'Der Login QR Code konnte nicht entzogen werden' },
      done: () => {
        this.toast.info('QR Code entzogen', `Der Login QR code für ${this.user.username} wurde entzogen`);
        this.dialog.close();
      },
    },
  );

  /** The former code ends with it: who closes the window before it has come gets it all the same. */
  private createCode(): Observable<Blob> {
    return this.userManagementService.generateUserQRLogin(this.user.id, { password: this.chosenPassword() }).pipe(
      tap((picture) => {
        // The picture is saved before the caller is told, so an error thrown in its callback can't
        // keep the file from being saved. For the user name anna the file is anna.png.
        saveFile(this.document, picture, `${this.user.username}.png`);
        this.dialog.data.changed();
      }),
    );
  }

  /** Without one the service makes one. */
  private chosenPassword(): string {
    // A typed password stays in its signal when the random switch is turned on, so it has to be
    // left out here on purpose.
    return this.randomPassword() ? '' : this.password();
  }
}
