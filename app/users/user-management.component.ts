/*
 * Decides which tab staff see first and which group the lists work with. Until the roles are known
 * no tab is active; then coordinators begin on tab 0, others on tab 1. Participants and protocols
 * share one chosen group, but each reads it through a signal of its own that stands still while
 * its tab is hidden.
 */
import { ChangeDetectionStrategy, Component, type Signal, computed, inject, linkedSignal, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { Tab, TabList, TabPanel, TabPanels, Tabs } from 'primeng/tabs';
import { from } from 'rxjs';
import { UserKind } from '../core/resources/people/user-kind';
import { UserService } from '../core/session/current-user/user.service';
import type { Group } from '../model/users/group';
import { Role } from '../model/users/role';
import { AdminScreenComponent } from '../staff-kit/screen/admin-screen.component';
import { wayBackToBoard } from '../staff-kit/screen/way-back-to-board';
import { UserMemberListComponent } from './accounts/user-member-list.component';
import { GroupTreeComponent } from './groups/group-tree.component';
import { PanelLogListComponent } from './participant-logs/panel-log-list.component';
import { StudentMemberListComponent } from './students/student-member-list.component';
import { TemplateRuns } from './template-runs';
import { EditStudentPanelOptionsComponent } from './templates/edit-student-panel-options.component';

/** Staff look after people here. Most tabs have the groups at their left, and beside them what belongs to the chosen one. */
@Component({
  selector: 'frontend-user-management',
  imports: [
    AdminScreenComponent,
    EditStudentPanelOptionsComponent,
    GroupTreeComponent,
    PanelLogListComponent,
    StudentMemberListComponent,
    Tab,
    TabList,
    TabPanel,
    TabPanels,
    Tabs,
    UserMemberListComponent,
  ],
  templateUrl: './user-management.component.html',
  styleUrl: './user-management.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class UserManagementComponent {
  protected readonly UserKind = UserKind;
  protected readonly leave = wayBackToBoard();
  /**
   * Provided in root, so a run and its progress outlast this screen and are there again when
   * somebody comes back.
   */
  protected readonly templateRuns = inject(TemplateRuns);

  private readonly roles = toSignal(from(inject(UserService).getRoles()));
  /**
   * Also false while the roles are unknown, which is why activeTabIndex asks for the roles first.
   */
  protected readonly isCoordinator = computed(() => !!this.roles()?.includes(Role.Coordinator));
  /** Nothing until it is known who is here. */
  protected readonly activeTabIndex = linkedSignal(() => this.roles() && (this.isCoordinator() ? '0' : '1'));

  /**
   * Kept apart from the group below: a choice made here doesn't reach groupOfParticipants or
   * groupOfProtocols.
   */
  protected readonly selectedUserGroup = signal<Group | undefined>(undefined);
  /** Of the participants and of their protocols. */
  protected readonly selectedStudentGroup = signal<Group | undefined>(undefined);
  protected readonly groupOfParticipants = this.groupShownIn('1');
  protected readonly groupOfProtocols = this.groupShownIn('2');

  /** The list of a tab that nobody sees loads nothing: it follows when it is shown again. */
  private groupShownIn(tab: string): Signal<Group | undefined> {
    // A linkedSignal, because its computation is given the previous value. With A chosen on tab 1
    // and then B on tab 2, groupOfParticipants stays A until tab 1 is shown again, and then
    // becomes B. Before its tab is first shown it is undefined.
    return linkedSignal<{ group?: Group; isShown: boolean }, Group | undefined>({
      source: () => ({ group: this.selectedStudentGroup(), isShown: this.activeTabIndex() === tab }),
      computation: ({ group, isShown }, previous) => (isShown ? group : previous?.value),
    });
  }
}
