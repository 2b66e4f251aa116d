/*
 * Lists staff and offers the actions on them: adding, editing, passwords, QR login, deleting and
 * opening their board. The list state, meaning people, selection and current page, comes from
 * memberList, and this class adds the filter by role, the menu and the dialogs. Each action ends
 * by reloading that list, in most cases handing over the person so that the list goes on at his
 * page. The first of the selected is passed on to the parent through an effect.
 */
import { ChangeDetectionStrategy, Component, DOCUMENT, booleanAttribute, effect, inject, input, output } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import type { MenuItem } from 'primeng/api';
import { Button } from 'primeng/button';
import { catchError, map } from 'rxjs';
import { GridService } from '../../core/boards/grid.service';
import { Dialogs } from '../../core/dialogs/dialogs';
import { UserKind } from '../../core/resources/people/user-kind';
import { loggedWithRequest } from '../../core/platform/http/logged-with-request';
import type { Group } from '../../model/users/group';
import { type UserDetails, userDetails } from '../../model/users/user-details';
import { compareNames } from '../../model/texts/comparing';
import { staffTable } from '../../staff-kit/table/staff-table';
import { AvatarComponent } from '../../shell/avatar-menu/avatar.component';
import { memberList } from '../member-list';
import { openBoard } from '../../editing/open-board';
import { PasswordDialogs } from '../passwords/password-dialogs';
import { PeopleFilterComponent } from '../people-filter.component';
import type { EditedUser } from './edit-user-dialog.component';
import { UserDeletion } from './user-deletion';

/** The staff who use the system: all of them, or the members of a group. */
@Component({
  selector: 'frontend-user-member-list',
  imports: [AvatarComponent, Button, PeopleFilterComponent, staffTable],
  templateUrl: './user-member-list.component.html',
  styleUrl: '../member-list.css',
  styles: `
    /* On tablets three buttons and the search share one line; a second one would hide a row. */
    @media (max-width: 1100px) {
      .tools > p-button ::ng-deep .p-button-icon {
        display: none;
      }
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class UserMemberListComponent {
  private readonly dialogs = inject(Dialogs);
  private readonly document = inject(DOCUMENT);
  private readonly passwordDialogs = inject(PasswordDialogs);
  private readonly userDeletion = inject(UserDeletion);
  /**
   * Undefined until the id has arrived. Till then the comparison in entriesOf holds back the board
   * entry from nobody who has a rootGridId.
   */
  private readonly dadezRootGrid = toSignal(inject(GridService).dadezRootGrid$.pipe(catchError(loggedWithRequest)));

  /** None: everybody. */
  readonly displayGroup = input<Pick<Group, 'id' | 'name'>>();
  readonly readonly = input(false, { transform: booleanAttribute });
  /** The first of those who are selected. */
  readonly currentlySelectedUser = output<UserDetails | undefined>();

  /**
   * One role named 'Administrator' is enough to drop somebody, whatever else he holds. A person
   * without roles stays, since every() is true for an empty list.
   */
  protected readonly list = memberList(UserKind.User, this.displayGroup, (people) =>
    // Those who run the system are not managed here.
    people.pipe(map((all) => all.filter(({ roles }) => roles.every(({ name }) => name !== 'Administrator')))),
  );

  constructor() {
    // Compared by identity, so only a change of the first person is emitted. Going from [A] to [A,
    // B] emits nothing, going on to [B] emits B, and emptying the selection, as another group
    // does, emits undefined. An empty selection at the start emits nothing, because last begins as
    // undefined too.
    let last: UserDetails | undefined;
    effect(() => {
      const [first] = this.list.selected();
      if (first !== last) this.currentlySelectedUser.emit((last = first));
    });
  }

  protected namesOf(entries: UserDetails['roles'] | UserDetails['groups']): string {
    // map gives a new array, so sort leaves the order in the user's own list untouched. A missing
    // name counts as empty text.
    return entries
      .map(({ name }) => name ?? '')
      .sort(compareNames)
      .join(', ');
  }

  /**
   * Starts with the shown group already chosen, or with no group when everybody is shown.
   */
  protected addUser(willInviteUser: boolean): void {
    const group = this.displayGroup();
    this.edit(userDetails({ groups: group ? [{ id: group.id, name: group.name }] : [] }), willInviteUser);
  }

  protected readonly entriesOf = (user: UserDetails): MenuItem[] => {
    // Any further role beside 'Betrachter' takes the QR entry away. Without roles it is offered,
    // as every() is true for an empty list.
    const isOnlyViewer = user.roles.every(({ name }) => name === 'Betrachter');
    const entries: (MenuItem | false)[] = [
      { label: 'Bearbeiten', icon: 'custom-icon-edit', command: () => this.edit(user) },
      { label: 'Passwort zurücksetzen', icon: 'custom-icon-password-reset', command: () => this.setPassword(user) },
      isOnlyViewer && { label: 'QR Login', icon: 'custom-icon-qr-code', command: () => this.manageQrLogin(user) },
      { label: 'Benutzer löschen', icon: 'custom-icon-delete', command: () => this.delete(user) },
      user.rootGridId !== this.dadezRootGrid() && {
        label: 'Benutzerebene öffnen',
        icon: 'custom-icon-grid',
        command: () => openBoard(this.document, user.rootGridId),
      },
    ];
    // Conditions that don't hold leave false in the array, which has to go before the menu gets
    // it.
    return entries.filter((entry) => !!entry);
  };

  protected edit(user: UserDetails, willInviteUser = false): void {
    // The dialog's code is fetched only when it is first opened.
    const load = () => import('./edit-user-dialog.component').then((m) => m.EditUserDialogComponent);
    const options = { header: 'Benutzer verwalten', width: '500px', height: '80vh', data: { user, willInviteUser } };
    // Holds what was saved last, or the given user if nothing was, so that the reload at the end
    // goes on at the right person.
    let current = user;
    this.dialogs.open<UserDetails, EditedUser>(load, options).subscribe({
      next: (saved) => {
        current = saved;
        // No id means a newly made user. He becomes the only one selected, which the effect in the
        // constructor then passes on to the parent.
        if (!user.id) this.list.selected.set([saved]);
      },
      // Also after cancelling: part of it may have been stored by then.
      complete: () => this.list.reload(current),
    });
  }

  private setPassword(user: UserDetails): void {
    this.passwordDialogs.setPassword(user).subscribe(() => this.list.reload(user));
  }

  private manageQrLogin(user: UserDetails): void {
    this.passwordDialogs.manageQrLogin(user, () => this.list.reload());
  }

  private delete(user: UserDetails): void {
    // A value comes only when the user has gone, so declining or failing leaves the list as it is.
    // No person is handed over, which clears the current one.
    this.userDeletion.delete(user).subscribe(() => this.list.reload());
  }
}
