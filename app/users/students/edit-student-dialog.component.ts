/*
 * Collects everything about one participant and hands it to PersonSaving, which sends it in
 * several requests. Names and settings live in a PersonForm; the password, the chosen template and
 * the picture are kept beside it and join it in saveUser. Roles and groups are loaded at the start
 * and again after a failed save. The constructor tells PersonSaving whom it is about, which has to
 * happen before the first save. The dialog closes with the stored person once a save has given
 * one.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal, viewChild } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { FormsModule } from '@angular/forms';
import { InputText } from 'primeng/inputtext';
import { Select } from 'primeng/select';
import { Tab, TabList, TabPanel, TabPanels, Tabs } from 'primeng/tabs';
import { type Observable, forkJoin, switchMap, tap } from 'rxjs';
import { action } from '../../core/dialogs/action';
import { injectDialog } from '../../core/dialogs/dialogs';
import { showFailure } from '../../core/dialogs/toast/request-failure';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { protectChanges } from '../../core/dialogs/unsaved-changes';
import { GroupService } from '../../core/resources/people/group.service';
import { UserKind } from '../../core/resources/people/user-kind';
import { UserManagementService } from '../../core/resources/people/user-management.service';
import type { UserDetails } from '../../model/users/user-details';
import { FormFieldComponent } from '../../staff-kit/form/form-field.component';
import { LoadStateComponent } from '../../shell/loading/load-state.component';
import { IdleTimeComponent } from '../../staff-kit/number-input/idle-time.component';
import { SwitchRowComponent } from '../../staff-kit/switch-row.component';
import { DialogFrameComponent } from '../../shell/dialog/dialog-frame.component';
import { GroupChoiceComponent, groupsThatExist } from '../groups/group-choice.component';
import { checkPassword } from '../passwords/password-check';
import { hasPoint } from '../passwords/password-dialogs';
import { PasswordFieldComponent } from '../passwords/password-field.component';
import { PersonForm, suggestSystemTimes } from '../person-form';
import { PersonSaving } from '../person-saving';
import { PersonNamesComponent } from '../person-names.component';
import { PictureFieldComponent } from '../picture-field.component';
import { TemplateChoiceComponent } from '../templates/template-choice.component';
import { EditStudentTtsOptionsDialogComponent } from './edit-student-tts-options-dialog.component';

/** Has staff make or change a participant. It stays open until everything about him is stored. */
@Component({
  selector: 'frontend-edit-student-dialog',
  imports: [
    IdleTimeComponent,
    DialogFrameComponent,
    FormFieldComponent,
    EditStudentTtsOptionsDialogComponent,
    FormsModule,
    GroupChoiceComponent,
    InputText,
    LoadStateComponent,
    PasswordFieldComponent,
    PersonNamesComponent,
    PictureFieldComponent,
    Select,
    SwitchRowComponent,
    Tab,
    TabList,
    TabPanel,
    TabPanels,
    Tabs,
    TemplateChoiceComponent,
  ],
  templateUrl: './edit-student-dialog.component.html',
  providers: [PersonSaving],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EditStudentDialogComponent {
  private readonly toast = inject(ToastService);
  private readonly groupService = inject(GroupService);
  private readonly userManagementService = inject(UserManagementService);
  /**
   * Provided by this component, so every opened dialog has its own memory of which steps are done,
   * and a second try goes on from there.
   */
  protected readonly saving = inject(PersonSaving);
  protected readonly dialog = injectDialog<UserDetails, UserDetails>('Nobody was given to edit');

  protected readonly form = new PersonForm(this.dialog.data);
  protected readonly user = this.form.user;
  /**
   * Templates reach only members of the class, hence the imported function is passed on.
   */
  protected readonly hasPoint = hasPoint;
  protected readonly tab = signal('data');
  /**
   * Turns false as soon as the person has been created, even if a later step such as the groups
   * fails. The next try is then a change of somebody stored.
   */
  protected readonly isNewUser = computed(() => !this.saving.isStored());
  /**
   * Kept out of the form, because it is no part of the user's details and is sent on its own.
   */
  protected readonly password = signal('');
  protected readonly check = checkPassword(this.user, this.password);
  /**
   * The first group suggests its template, or null without a group. PersonSaving makes a board
   * from it only while creating the person, so for somebody already stored this value has no
   * effect on saving.
   */
  protected readonly selectedStudentTemplate = signal(this.dialog.data.groups[0]?.studentGridTemplateId ?? null);
  private readonly picture = viewChild.required(PictureFieldComponent);

  /** Without them a new participant would be stored without a role. */
  protected readonly choices = rxResource({
    // Reads no parameters, so it loads once and then again on reload(). forkJoin gives a value
    // only when both requests have succeeded; if one fails, neither list is there.
    stream: () =>
      forkJoin({ groups: this.groupService.getAll(UserKind.Student), roles: this.userManagementService.getStudentRoles() }).pipe(
        tap({
          next: ({ groups }) => {
            // Taken from PersonSaving and not from the dialog's data, because a save that failed
            // halfway may already have added or removed groups. Somebody new has none stored yet.
            const stored = this.saving.isStored() ? this.saving.person().groups : [];
            this.form.fit({ groups: groupsThatExist(this.user().groups, groups, stored) });
          },
          // tap only looks on: the error still reaches the resource, so hasValue() is false
          // afterwards.
          error: (error: unknown) => showFailure(this.toast, 'Die Rollen und Gruppen konnten nicht geladen werden.', error),
        }),
      ),
  });
  /**
   * null is a choice of its own, for no setting of one's own, and must not be treated like false.
   */
  protected readonly displayChoices = [
    { label: 'System- bzw. Gruppeneinstellungen nutzen', value: null },
    { label: 'Aktiviert', value: true },
    { label: 'Deaktiviert', value: false },
  ];

  /** What keeps people from saving, by field. */
  protected readonly faults = computed(() => {
    const { username, firstName, lastName } = this.user();
    // Used only when nothing is left after trimming: '' gives "ist erforderlich", three spaces
    // give the message about spaces, and 'anna' gives no fault.
    const blank = username ? 'Benutzername darf nicht nur aus\nLeerzeichen bestehen.' : 'Benutzername ist erforderlich.';
    return {
      username: username.trim() ? '' : blank,
      firstName: firstName ? '' : 'Vorname ist erforderlich.',
      lastName: lastName ? '' : 'Nachname ist erforderlich.',
    };
  });

  /**
   * PersonSaving shows its failures itself and then ends without a value, so there is no user to
   * close with.
   */
  protected readonly save = action(() => this.saveUser(), {
    failure: 'Speichern fehlgeschlagen.',
    done: (user) => this.dialog.close(user),
  });

  constructor() {
    // Must come before any save: for an empty id it prepares the record that creating relies on,
    // otherwise it sets the state that groups and changes are compared with.
    this.saving.begin(this.dialog.data, UserKind.Student);
    if (!this.dialog.data.id) {
      this.form.suggest({ enabled: true });
      suggestSystemTimes(this.form);
    }
    // The password and the picture are asked separately because the form knows nothing of them. It
    // is passed as a function since the required view child can't be read until the view has been
    // built.
    protectChanges(() => this.form.hasChanges() || !!this.password() || this.picture().hasNewPicture());
  }

  /**
   * Waits until a chosen picture has been converted. If it can't be read, getFile() ends without a
   * value, switchMap never runs and nothing is sent.
   */
  private saveUser(): Observable<UserDetails> {
    return this.picture()
      .getFile()
      .pipe(
        switchMap((picture) => {
          // While the choices are missing there is no value to read. Somebody already stored needs
          // none, as the roles are added below only for a new person.
          const roles = this.choices.hasValue() ? this.choices.value().roles : [];
          // Participants have every role that there is for them.
          const user = { ...this.user(), ...(this.isNewUser() ? { roles } : {}) };
          // An undefined picture keeps the stored path. Password and template count only when
          // creating, and without accessibility settings that step is left out.
          const wanted = { user, picture, password: this.password(), templateId: this.selectedStudentTemplate() };
          // After a failure, which may have come from a group that has gone.
          return this.saving.save(wanted, UserKind.Student, () => this.choices.reload());
        }),
      );
  }
}
