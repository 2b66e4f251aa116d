import { ChangeDetectionStrategy, Component, signal } from '@angular/core';
import { Tab, TabList, TabPanel, TabPanels, Tabs } from 'primeng/tabs';
import { UserKind } from '../core/resources/people/user-kind';
import type { Group } from '../model/users/group';
import { AdminScreenComponent } from '../shell/admin/screen/admin-screen.component';
import { wayBackToBoard } from '../shell/admin/screen/way-back-to-board';
import { GroupTreeComponent } from '../editing/group-tree/group-tree.component';
import { PanelLogListComponent } from './participant-logs/panel-log-list.component';

/** Staff look after people here. Each tab has the groups at its left, and beside them what belongs to the chosen one. */
@Component({
  selector: 'frontend-user-management',
  imports: [AdminScreenComponent, GroupTreeComponent, PanelLogListComponent, Tab, TabList, TabPanel, TabPanels, Tabs],
  template: `
    <frontend-admin-screen heading="Benutzerverwaltung" [leave]="leave">
      <p-tabs value="2" scrollable>
        <p-tablist>
          <p-tab value="2">Teilnehmerprotokolle</p-tab>
        </p-tablist>
        <p-tabpanels>
          <p-tabpanel value="2">
            <div class="with-groups">
              <frontend-group-tree allMemberCaption="Alle Teilnehmer" [userType]="student" [(selectedGroup)]="selectedStudentGroup" />
              <frontend-panel-log-list [displayStudentGroup]="selectedStudentGroup()" />
            </div>
          </p-tabpanel>
        </p-tabpanels>
      </p-tabs>
    </frontend-admin-screen>
  `,
  styles: `
    p-tabs,
    p-tabpanels {
      flex: 1;
      min-height: 0;
    }
    p-tabpanel,
    .with-groups {
      height: 100%;
    }
    .with-groups {
      display: grid;
      grid-template-columns: 300px minmax(0, 1fr);
      gap: var(--space-2);
    }
    @media (max-width: 900px) {
      .with-groups {
        grid-template: 12rem minmax(0, 1fr) / minmax(0, 1fr);
      }
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class UserManagementComponent {
  protected readonly student = UserKind.Student;
  protected readonly leave = wayBackToBoard();
  protected readonly selectedStudentGroup = signal<Group | undefined>(undefined);
}
