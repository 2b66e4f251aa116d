/*
 * Spreads one record of values and one of switches over three tabs and gathers their changes
 * again. Each tab gets its part of both as inputs and reports a replaced part by an event. The
 * component merges that part into a new whole record, which reaches the dialog through the two-way
 * models. It keeps no state besides these models and writes nothing itself.
 */
import { ChangeDetectionStrategy, Component, model } from '@angular/core';
import { Tab, TabList, TabPanel, TabPanels, Tabs } from 'primeng/tabs';
import type { MultiEditSettings, MultiEditSwitches } from './multi-edit-settings';
import { MultiPanelAudioTabComponent } from './tabs/multi-panel-audio-tab.component';
import { MultiPanelLearningSystemTabComponent } from './tabs/multi-panel-learning-system-tab.component';
import { MultiPanelTextStyleTabComponent } from './tabs/multi-panel-text-style-tab.component';

/** What can be changed on several panels at once: a tab for each kind. */
@Component({
  selector: 'frontend-multi-panel-editor',
  imports: [
    MultiPanelAudioTabComponent,
    MultiPanelLearningSystemTabComponent,
    MultiPanelTextStyleTabComponent,
    Tab,
    TabList,
    TabPanel,
    TabPanels,
    Tabs,
  ],
  template: `
    <p-tabs value="text">
      <p-tablist>
        <p-tab value="text">Textbearbeitung</p-tab>
        <p-tab value="audio">Versprachlichung</p-tab>
        <p-tab value="learning">Lerninhalte</p-tab>
      </p-tablist>
      <p-tabpanels>
        <p-tabpanel value="text">
          <frontend-mpe-text-style-tab
            [style]="settings().style"
            [activateStyle]="activate().style"
            (styleChange)="change({ style: $event })"
            (activateStyleChange)="switch({ style: $event })"
          />
        </p-tabpanel>
        <p-tabpanel value="audio">
          <frontend-mpe-audio-tab
            [audioSettings]="settings().audio"
            [activateAudio]="activate().audio"
            (audioSettingsChange)="change({ audio: $event })"
            (activateAudioChange)="switch({ audio: $event })"
          />
        </p-tabpanel>
        <p-tabpanel value="learning">
          <frontend-mpe-learningsystem-tab
            [settings]="settings().panelSettings"
            [activateSettings]="activate().panelSettings"
            (settingsChange)="change({ panelSettings: $event })"
            (activateSettingsChange)="switch({ panelSettings: $event })"
          />
        </p-tabpanel>
      </p-tabpanels>
    </p-tabs>
  `,
  styles: `
    /* As high as the first tab: the dialog keeps its size. */
    :host {
      display: block;
      min-height: 30rem;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MultiPanelEditorComponent {
  /**
   * Must be bound by the parent; it holds the values of the three tabs together, whether ticked or
   * not.
   */
  readonly settings = model.required<MultiEditSettings>();
  /**
   * Has the same three parts as the settings, so that each tab finds its switches under the same
   * key.
   */
  readonly activate = model.required<MultiEditSwitches>();

  /**
   * Replaces only the named parts. After a change of audio, the style is still the same object as
   * before, and the dialog relies on that to see whether the user has touched the style.
   */
  protected change(part: Partial<MultiEditSettings>): void {
    this.settings.update((settings) => ({ ...settings, ...part }));
  }

  /**
   * Gives a new record even when a tick is set back to its old value, so the dialog then still
   * holds the switches for changed.
   */
  protected switch(part: Partial<MultiEditSwitches>): void {
    this.activate.update((activate) => ({ ...activate, ...part }));
  }
}
