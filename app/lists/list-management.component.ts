/*
 * Lays out the staff screen for lists with two tabs: one has the groups beside the table of lists,
 * the other the generator for QR codes. A click on a group sets `selectedListGroup`, from which
 * `displayGroup` is derived and passed to the table. `ListGroups` is provided here, so the group
 * tree, the table and the dialogs' group choices work on one loaded set, and a reload by one of
 * them reaches the others.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { Tab, TabList, TabPanel, TabPanels, Tabs } from 'primeng/tabs';
import { ScreenShape } from '../core/platform/browser/screen-shape';
import type { ListGroup } from '../model/lists/list-group';
import { AdminScreenComponent } from '../staff-kit/screen/admin-screen.component';
import { wayBackToBoard } from '../staff-kit/screen/way-back-to-board';
import { QrCodeGeneratorComponent } from './codes/qr-code-generator.component';
import { CollectionListComponent } from './collection-list.component';
import { GroupListComponent } from './groups/group-list.component';
import { ListGroups } from './groups/list-groups';

/** Staff keep the lists here in which people sign in and out, and make the codes with which they do. */
@Component({
  selector: 'frontend-list-management',
  imports: [
    AdminScreenComponent,
    CollectionListComponent,
    GroupListComponent,
    QrCodeGeneratorComponent,
    Tab,
    TabList,
    TabPanel,
    TabPanels,
    Tabs,
  ],
  template: `
    <frontend-admin-screen heading="Listen" [leave]="leave">
      <p-tabs value="lists">
        <p-tablist>
          <p-tab value="lists">Listenverwaltung</p-tab>
          <p-tab value="codes">QR-Code</p-tab>
        </p-tablist>
        <p-tabpanels>
          <p-tabpanel value="lists">
            <div class="with-groups">
              @if (!isPhone()) {
                <frontend-group-list allMemberCaption="Alle Listen" [(selectedGroup)]="selectedListGroup" />
              }
              <frontend-collection-list [displayGroup]="displayGroup()" />
            </div>
          </p-tabpanel>
          <p-tabpanel value="codes"><frontend-qr-code-generator /></p-tabpanel>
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
      display: flex;
      gap: var(--space-2);
    }
    frontend-group-list {
      flex: 0 0 300px;
    }
    frontend-collection-list {
      flex: 1;
    }
    @media (max-width: 900px) {
      .with-groups {
        flex-direction: column;
      }
      frontend-group-list {
        flex-basis: 12rem;
      }
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
  providers: [ListGroups],
})
export class ListManagementComponent {
  protected readonly leave = wayBackToBoard();
  /**
   * A signal, so the layout follows when the screen changes its shape: the tree of groups is taken
   * out on a phone and put back otherwise.
   */
  protected readonly isPhone = inject(ScreenShape).isPhone;
  /**
   * Kept apart from `displayGroup` so that the choice outlives a change of shape. If group 4 is
   * chosen and the screen becomes a phone's, the table shows all lists; once it is wide again,
   * group 4 is chosen as before. Undefined stands for all lists.
   */
  protected readonly selectedListGroup = signal<ListGroup | undefined>(undefined);
  /** Where the groups can't be seen, nobody would know why lists are missing. */
  protected readonly displayGroup = computed(() => (this.isPhone() ? undefined : this.selectedListGroup()));
}
