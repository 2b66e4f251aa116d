/*
 * Splits the management into two tabs, one for the learning paths and one for the staff. In the
 * first, the category list and the table of paths work together through selectedCategory: the list
 * writes it, and the table receives it by way of displayCategory. On a phone the category list is
 * left out and the table gets null, which means all paths. The tabs are lazy, so the content of
 * the second is not built before somebody opens it.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { Tab, TabList, TabPanel, TabPanels, Tabs } from 'primeng/tabs';
import { ScreenShape } from '../../core/platform/browser/screen-shape';
import type { LearningPathCategory } from '../../model/learning-paths/learning-path';
import { LearningPathCategoryOverviewComponent } from '../categories/learning-path-category-overview.component';
import { LearningPathOverviewComponent } from '../overview/learning-path-overview.component';
import { LearningUserManagementComponent } from '../people/learning-user-management.component';

/** The learning paths beside their categories, and the staff who look after participants. */
@Component({
  selector: 'learningpath-management',
  imports: [
    LearningPathCategoryOverviewComponent,
    LearningPathOverviewComponent,
    LearningUserManagementComponent,
    Tab,
    TabList,
    TabPanel,
    TabPanels,
    Tabs,
  ],
  template: `
    <p-tabs scrollable value="paths" [lazy]="true">
      <p-tablist>
        <p-tab value="paths">Lernpfadverwaltung</p-tab>
        <p-tab value="staff">Bildungsbegeleiterverwaltung</p-tab>
      </p-tablist>
      <p-tabpanels>
        <p-tabpanel value="paths">
          <ng-template #content>
            <div class="with-categories">
              @if (!isPhone()) {
                <learningpath-learning-path-category-overview allMemberCaption="Alle Lernpfade" [(selectedCategory)]="selectedCategory" />
              }
              <learningpath-learning-path-overview [displayCategory]="displayCategory()" />
            </div>
          </ng-template>
        </p-tabpanel>
        <p-tabpanel value="staff">
          <ng-template #content><frontend-learning-user-management /></ng-template>
        </p-tabpanel>
      </p-tabpanels>
    </p-tabs>
  `,
  styles: `
    :host,
    p-tabs,
    p-tabpanels {
      flex: 1;
      min-height: 0;
    }
    :host {
      display: flex;
      flex-direction: column;
    }
    p-tabpanel,
    .with-categories {
      height: 100%;
    }
    .with-categories {
      display: flex;
      gap: var(--space-2);
    }
    learningpath-learning-path-category-overview {
      flex: 0 0 300px;
    }
    learningpath-learning-path-overview {
      flex: 1;
    }
    @media (max-width: 900px) {
      .with-categories {
        flex-direction: column;
      }
      learningpath-learning-path-category-overview {
        flex-basis: 12rem;
      }
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LearningPathManagementTabsComponent {
  /**
   * The signal itself is stored, not its current value, so the template and displayCategory both
   * react when the shape of the screen changes.
   */
  protected readonly isPhone = inject(ScreenShape).isPhone;
  /**
   * Null stands for all paths. The choice outlives a change to the phone layout, where it merely
   * has no effect: once the category list is shown again, it receives the same category and the
   * table narrows down to it as before.
   */
  protected readonly selectedCategory = signal<LearningPathCategory | null>(null);
  /** Where the categories can't be seen, nobody would know why paths are missing. */
  protected readonly displayCategory = computed(() => (this.isPhone() ? null : this.selectedCategory()));
}
