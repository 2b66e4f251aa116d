import { ChangeDetectionStrategy, Component, computed, inject, signal, viewChild } from '@angular/core';
import { rxResource, takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { FormsModule } from '@angular/forms';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';
import { MultiSelect } from 'primeng/multiselect';
import { Popover } from 'primeng/popover';
import { Tab, TabList, TabPanel, TabPanels, Tabs } from 'primeng/tabs';
import { type Observable, filter, forkJoin, from, map, of, switchMap, tap } from 'rxjs';
import { GridService } from '../../core/boards/grid.service';
import { action } from '../../core/dialogs/action';
import { ConfirmDialogResult } from '../../core/dialogs/confirm-dialog-result';
import { Dialogs, injectDialog } from '../../core/dialogs/dialogs';
import { showFailure } from '../../core/dialogs/toast/request-failure';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { protectChanges } from '../../core/dialogs/unsaved-changes';
import { GroupService } from '../../core/resources/people/group.service';
import { UserKind } from '../../core/resources/people/user-kind';
import { UserManagementService } from '../../core/resources/people/user-management.service';
import { UserService } from '../../core/session/current-user/user.service';
import type { AccessibilityConfigRequest } from '../../model/mappers/records/accessibility-config.record';
import type { Group } from '../../model/users/group';
import type { RoleRecord, UserDetails } from '../../model/users/user-details';
import { AccessibilitySettingsComponent } from '../../editing/accessibility-settings/accessibility-settings.component';
import { StartBoardComponent } from '../../editing/start-board/start-board.component';
import { CheckRowComponent } from '../../staff-kit/check-row.component';
import { FormFieldComponent } from '../../staff-kit/form/form-field.component';
import { LoadStateComponent } from '../../shell/loading/load-state.component';
import { IdleTimeComponent } from '../../staff-kit/number-input/idle-time.component';
import { SwitchRowComponent } from '../../staff-kit/switch-row.component';
import { DialogFrameComponent } from '../../shell/dialog/dialog-frame.component';
import { GroupChoiceComponent, groupsThatExist } from '../groups/group-choice.component';
import { checkPassword } from '../passwords/password-check';
import { PasswordFieldComponent } from '../passwords/password-field.component';
import { PersonForm, isEmailAddress, suggestSystemTimes } from '../person-form';
import { PersonSaving } from '../person-saving';
import { PersonNamesComponent } from '../person-names.component';
import { PictureFieldComponent } from '../picture-field.component';
import { UserDeletion } from './user-deletion';

export interface EditedUser {
  /** An empty id stands for somebody new. */
  user: UserDetails;
  /** Somebody new gets an invitation by e-mail in place of a password. */
  willInviteUser: boolean;
}

/** Has staff make, invite or change a user. It stays open until everything about him is stored. */
@Component({
  selector: 'frontend-edit-user-dialog',
  imports: [
    AccessibilitySettingsComponent,
    Button,
    IdleTimeComponent,
    CheckRowComponent,
    DialogFrameComponent,
    FormFieldComponent,
    FormsModule,
    GroupChoiceComponent,
    InputText,
    LoadStateComponent,
    MultiSelect,
    PasswordFieldComponent,
    PersonNamesComponent,
    PictureFieldComponent,
    Popover,
    StartBoardComponent,
    SwitchRowComponent,
    Tab,
    TabList,
    TabPanel,
    TabPanels,
    Tabs,
  ],
  templateUrl: './edit-user-dialog.component.html',
  providers: [PersonSaving],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EditUserDialogComponent {
  private readonly dialogs = inject(Dialogs);
  private readonly toast = inject(ToastService);
  private readonly gridService = inject(GridService);
  private readonly groupService = inject(GroupService);
  private readonly userManagementService = inject(UserManagementService);
  private readonly userDeletion = inject(UserDeletion);
  protected readonly saving = inject(PersonSaving);
  protected readonly dialog = injectDialog<EditedUser, UserDetails>('Nobody was given to edit');
  private readonly ownId = toSignal(from(inject(UserService).getGuid()));

  protected readonly willInviteUser = this.dialog.data.willInviteUser;
  protected readonly form = new PersonForm(this.dialog.data.user);
  protected readonly user = this.form.user;
  protected readonly tab = signal('data');
  protected readonly needsPassword = computed(() => !this.saving.isStored() && !this.willInviteUser);
  protected readonly password = signal('');
  protected readonly isTemporaryPassword = signal(true);
  protected readonly check = checkPassword(this.user, this.password);

  /** Without them nobody can say which role a new user has. */
  protected readonly choices = rxResource({
    stream: () =>
      forkJoin({ groups: this.groupService.getAll(UserKind.User), roles: this.userManagementService.getRoles() }).pipe(
        tap({
          next: (choices) => this.fitTo(choices),
          error: (error: unknown) => showFailure(this.toast, 'Die Rollen und Gruppen konnten nicht geladen werden.', error),
        }),
      ),
  });
  protected readonly isBetrachter = computed(() => this.user().roles.some(({ name }) => name === 'Betrachter'));
  protected readonly isAdministrator = computed(() => this.user().roles.some(({ name }) => name === 'Administrator'));
  protected readonly accessibility = signal<AccessibilityConfigRequest | undefined>(undefined);
  private isAccessibilityChanged = false;
  private readonly accessibilitySettings = viewChild(AccessibilitySettingsComponent);
  private readonly picture = viewChild.required(PictureFieldComponent);

  /** Beside the password, as soon as there is something to say about it. */
  protected readonly passwordState = computed(() => {
    if (this.check.errors().length) return { icon: 'custom-icon-close', severity: 'danger' } as const;
    if (!this.password()) return undefined;
    if (this.check.warnings().length) return { icon: 'custom-icon-warning', severity: 'warn' } as const;
    return { icon: 'custom-icon-check', severity: 'success' } as const;
  });

  /** What keeps people from saving, by field. */
  protected readonly faults = computed(() => {
    const { username, firstName, lastName, eMail } = this.user();
    const needsMail = this.willInviteUser && !eMail;
    return {
      username: username ? '' : 'Benutzername ist erforderlich.',
      firstName: firstName ? '' : 'Vorname ist erforderlich.',
      lastName: lastName ? '' : 'Nachname ist erforderlich.',
      eMail: needsMail ? 'E-Mail ist erforderlich.' : eMail && !isEmailAddress(eMail) ? 'E-Mail entspricht nicht den Vorgaben.' : '',
    };
  });

  protected readonly save = action(() => this.saveUser(), { failure: 'Speichern fehlgeschlagen.', done: (user) => this.end(user) });

  constructor() {
    const { user } = this.dialog.data;
    this.saving.begin(user, UserKind.User);
    if (!user.id) {
      this.form.suggest({ enabled: true });
      suggestSystemTimes(this.form);
    }
    this.saving
      .readAccessibility()
      .pipe(takeUntilDestroyed())
      .subscribe({
        next: (config) => this.accessibility.set(config),
        // Then the rest is saved alone.
        error: (error: unknown) => console.error('The accessibility settings could not be loaded', error),
      });
    protectChanges(() => this.form.hasChanges() || this.isAccessibilityChanged || !!this.password() || this.picture().hasNewPicture());
  }

  /** A newcomer is a viewer until somebody says otherwise, and nobody joins a group that has gone. */
  private fitTo({ groups, roles }: { groups: readonly Group[]; roles: readonly RoleRecord[] }): void {
    const isStored = this.saving.isStored();
    if (!isStored) this.form.suggest({ roles: roles.filter(({ name }) => name.toLowerCase() === 'betrachter') });
    this.form.fit({ groups: groupsThatExist(this.user().groups, groups, isStored ? this.saving.person().groups : []) });
  }

  /** One at most: the role chosen last takes the place of the others. */
  protected selectOneRole(roles: readonly RoleRecord[]): void {
    const former = this.user().roles;
    const added = roles.find(({ id }) => former.every((role) => role.id !== id));
    this.form.change({ roles: added ? [added] : roles });
  }

  protected changeAccessibility(config: AccessibilityConfigRequest): void {
    this.accessibility.set(config);
    this.isAccessibilityChanged = true;
  }

  protected deleteSelectedUser(): void {
    this.userDeletion.delete(this.dialog.data.user).subscribe(() => this.dialog.close());
  }

  private saveUser(): Observable<UserDetails> {
    const accessibility = this.accessibilitySettings()?.read() ?? this.accessibility();
    return this.mayLoseOwnRole().pipe(
      filter(Boolean),
      switchMap(() => this.picture().getFile()),
      switchMap((picture) => {
        const noTimes = { timeOut: 0, rootGridRedirectTimeOut: 0 };
        const user = { ...this.user(), ...(this.isBetrachter() ? {} : noTimes) };
        const [password, isPasswordTemporary] = this.willInviteUser ? ['', true] : [this.password(), this.isTemporaryPassword()];
        const wanted = { user, picture, password, isPasswordTemporary, isInvited: this.willInviteUser, accessibility };
        // After a failure, which may have come from a group or role that has gone.
        return this.saving.save(wanted, UserKind.User, () => this.choices.reload());
      }),
    );
  }

  /** Whoever manages people can take away from himself the very role that lets him do so. */
  private mayLoseOwnRole(): Observable<boolean> {
    const { id, roles: former, enabled } = this.dialog.data.user;
    const lost = former.filter((role) => this.user().roles.every((other) => other.id !== role.id));
    const isLockedOut = enabled && !this.user().enabled;
    if (!id || id !== this.ownId() || (!lost.length && !isLockedOut)) return of(true);
    const loss = isLockedOut
      ? 'Sie schalten Ihren eigenen Zugang ab. Danach können Sie sich nicht mehr anmelden.'
      : `Sie nehmen sich selbst die Rolle „${lost.map(({ name }) => name).join(', ')}“. Danach können Sie das hier vielleicht nicht mehr ändern.`;
    return this.dialogs
      .ask({
        caption: 'Eigene Rechte ändern',
        description: `${loss} Trotzdem speichern?`,
      })
      .pipe(map((answer) => answer === ConfirmDialogResult.ACCEPT));
  }

  private end(user: UserDetails): void {
    if (this.willInviteUser) this.toast.success('Erfolgreich', `Einladung wurde an ${user.username} versendet`, 4000);
    this.toast.success('Erfolgreich', 'Benutzer wurde erfolgreich gespeichert.', 4000);
    if (user.id === this.ownId()) this.gridService.invalidateRootGridId();
    this.dialog.close(user);
  }
}
