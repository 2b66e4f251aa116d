/*
 * Loads the users once as a resource, narrows them to enabled holders of a carer role and shows
 * them in a table with their role names joined into one text. Search text and selection are
 * signals that the template binds in both directions. A row opened in the table and its menu entry
 * both lead to the same edit method, which opens a dialog loaded on demand and puts the saved user
 * into the loaded list instead of fetching it again.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import type { MenuItem } from 'primeng/api';
import { map } from 'rxjs';
import { Dialogs } from '../../core/dialogs/dialogs';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import type { UserDetails } from '../../model/users/user-details';
import { compareNames, searchFor } from '../../model/texts/comparing';
import { SearchFieldComponent } from '../../staff-kit/search-field/search-field.component';
import { staffTable } from '../../staff-kit/table/staff-table';
import { LearningUserService } from './learning-user.service';

/** Who looks after participants. */
const carers = ['Koordinator', 'Bildungsbegleiter'];

/** Shown in the table beside what the record says. */
type StaffMember = UserDetails & { readonly roleNames: string };

/** The staff who look after participants, and how many each. */
@Component({
  selector: 'frontend-learning-user-management',
  imports: [SearchFieldComponent, ...staffTable],
  template: `
    <frontend-search-field label="Suche..." [(searchTerm)]="searchText" />
    <frontend-staff-table
      label="Bildungsbegleiter"
      empty="Keine Bildungsbegleiter."
      failure="Die Benutzer konnten nicht geladen werden."
      selectByClick="one"
      [rowHeight]="35"
      [current]="selection()[0]"
      [menu]="entriesOf"
      [(selection)]="selection"
      (open)="editUser($event)"
    >
      <ng-template #head>
        <th sortBy="firstName">Vorname</th>
        <th sortBy="lastName">Nachname</th>
        <th scope="col">Rolle</th>
        <th scope="col">Zugewissene Gruppen</th>
        <th scope="col">Zugewissene Teilnehmer</th>
      </ng-template>
      <ng-container *frontendRow="let user of users; only: isShown()">
        <td>{{ user.firstName }}</td>
        <td>{{ user.lastName }}</td>
        <td>{{ user.roleNames }}</td>
        <td>{{ user.assignedGroupIds.length }}</td>
        <td>{{ user.assignedStudentIds.length }}</td>
      </ng-container>
    </frontend-staff-table>
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      gap: var(--space-2);
      height: 100%;
    }
    frontend-search-field {
      flex: none;
      width: 100%;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LearningUserManagementComponent {
  private readonly learningUserService = inject(LearningUserService);
  private readonly dialogs = inject(Dialogs);
  private readonly toastService = inject(ToastService);

  protected readonly searchText = signal('');
  protected readonly selection = signal<readonly StaffMember[]>([]);

  protected readonly users = rxResource({
    // The service is asked without its flag, so disabled users arrive as well and isCarer has to
    // drop them. Filtering comes first, so role names are joined for the remaining users only.
    stream: () => this.learningUserService.getAll().pipe(map((users) => users.filter(isCarer).map(withRoleNames))),
  });

  /**
   * Yields a new predicate whenever the search text changes, so the table gets a different
   * function to filter by. The username is searched too, although no column shows it: a row may
   * match without a visible reason.
   */
  protected readonly isShown = computed(() => {
    const isFound = searchFor(this.searchText());
    return ({ firstName, lastName, username }: StaffMember) => isFound(firstName, lastName, username);
  });

  protected readonly entriesOf = (user: StaffMember): MenuItem[] => [
    { label: 'Bearbeiten', icon: 'custom-icon-edit', command: () => this.editUser(user) },
  ];

  /**
   * The row is selected before the dialog opens, so one reached through the menu is marked just
   * like one that was clicked.
   */
  protected editUser(user: StaffMember): void {
    this.selection.set([user]);
    this.dialogs
      .open<UserDetails>(() => import('./edit-teacher-dialog.component').then((m) => m.EditTeacherDialogComponent), {
        header: `Bildungsbegleiter verwalten – ${user.firstName} ${user.lastName}`,
        data: { user },
        width: '70rem',
        height: '90vh',
      })
      .subscribe((saved) => {
        // Replaces the one entry with the saved id and keeps the order of the others. The dialog
        // hands back plain details, so the role names have to be joined again or the column would
        // go blank. Without a loaded list the value stays undefined.
        this.users.update((users) => users?.map((other) => (other.id === saved.id ? withRoleNames(saved) : other)));
        this.toastService.success('Erfolgreich', 'Bildungsbegleiter erfolgreich gespeichert', 2000);
      });
  }
}

/**
 * One matching role is enough, compared exactly and with regard to case: a disabled "Koordinator"
 * is left out, an enabled user with that and other roles stays.
 */
function isCarer({ enabled, roles }: UserDetails): boolean {
  return enabled && roles.some(({ name }) => carers.includes(name));
}

function withRoleNames(user: UserDetails): StaffMember {
  // The call to map creates a new array, so sorting leaves the user's own roles in their order.
  const names = user.roles.map(({ name }) => name).sort(compareNames);
  return { ...user, roleNames: names.join(', ') };
}
