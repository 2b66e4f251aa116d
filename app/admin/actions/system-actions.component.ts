/*
 * Renders a settings card with two buttons, each bound to an action object of its own: a press
 * calls run(), and isRunning() drives the loading display. Each action joins a function that
 * starts one service request, a text for failure and a done callback that shows a toast. The two
 * actions share only the toast service, and nothing here makes one wait for the other.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { Button } from 'primeng/button';
import { action } from '../../core/dialogs/action';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { AdminHttpService } from '../../core/platform/http/admin-http.service';
import { UserManagementService } from '../../core/resources/people/user-management.service';
import { SettingsCardComponent } from '../settings/settings-card.component';

/** Maintenance of the services. */
@Component({
  selector: 'frontend-system-actions',
  imports: [Button, SettingsCardComponent],
  template: `
    <frontend-settings-card heading="Wartung">
      <p-button
        label="Benutzerdaten mit Authentifizierungsdienst synchronisieren"
        icon="custom-icon-autorenew"
        [loading]="syncing.isRunning()"
        [outlined]="true"
        (onClick)="syncing.run()"
      />
      <p-button
        label="Systemcache löschen"
        icon="custom-icon-delete-sweep"
        [loading]="cacheDeletion.isRunning()"
        [outlined]="true"
        (onClick)="cacheDeletion.run()"
      />
    </frontend-settings-card>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SystemActionsComponent {
  private readonly adminHttpService = inject(AdminHttpService);
  private readonly toastService = inject(ToastService);
  private readonly userManagementService = inject(UserManagementService);

  /**
   * The request is made inside the arrow function, so creating the component asks nothing of the
   * service; that happens when the action is run.
   */
  protected readonly syncing = action(() => this.userManagementService.syncData(), {
    failure: 'Die Benutzerdaten konnten nicht synchronisiert werden.',
    done: () => this.toastService.success('Synchronisiert', 'Die Benutzerdaten sind auf dem neuesten Stand'),
  });
  protected readonly cacheDeletion = action(() => this.adminHttpService.deleteCache(), {
    failure: 'Der Systemcache konnte nicht gelöscht werden.',
    done: () => this.toastService.success('Gelöscht', 'Der Systemcache wurde gelöscht'),
  });
}
