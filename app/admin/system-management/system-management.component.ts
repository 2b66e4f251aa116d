import { ChangeDetectionStrategy, Component, signal } from '@angular/core';
import { Tab, TabList, TabPanel, TabPanels, Tabs } from 'primeng/tabs';
import { BehaviorSubject } from 'rxjs';
import { protectChanges } from '../../core/dialogs/unsaved-changes';
import { AdminScreenComponent } from '../../shell/admin/screen/admin-screen.component';
import { wayBackToBoard } from '../../shell/admin/screen/way-back-to-board';
import { WeatherImageSetSettingsComponent } from '../../widgets/image-sets/admin/weather-image-set-settings.component';
import { TestAudioComponent } from '../test-audio/test-audio.component';

/** Settings that hold for everybody. */
@Component({
  selector: 'frontend-system-management',
  imports: [AdminScreenComponent, Tab, TabList, TabPanel, TabPanels, Tabs, TestAudioComponent, WeatherImageSetSettingsComponent],
  template: `
    <frontend-admin-screen heading="Systemeinstellungen" [leave]="leave">
      <p-tabs scrollable [value]="activeTab()" (valueChange)="activeTab.set($event)">
        <p-tablist>
          <p-tab value="learning">Lernsystem</p-tab>
          <p-tab value="widgets">Widgets</p-tab>
        </p-tablist>
        <p-tabpanels>
          <p-tabpanel value="learning">
            <frontend-test-audio class="card" [hasChanges$]="hasChangesInTestAudio$" />
          </p-tabpanel>
          <p-tabpanel value="widgets">
            @defer (when activeTab() === 'widgets') {
              <widget-weather-image-set-settings class="card" />
            }
          </p-tabpanel>
        </p-tabpanels>
      </p-tabs>
    </frontend-admin-screen>
  `,
  styles: `
    .card {
      max-width: 60rem;
      padding: var(--space-3);
      border: 1px solid var(--line);
      border-radius: var(--radius);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SystemManagementComponent {
  protected readonly leave = wayBackToBoard();
  protected readonly activeTab = signal<string | number | undefined>('learning');
  protected readonly hasChangesInTestAudio$ = new BehaviorSubject(false);

  constructor() {
    protectChanges(() => this.hasChangesInTestAudio$.value);
  }
}
