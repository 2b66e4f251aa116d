/*
 * Puts the switches for learning into cards, next to the parts for test audio and certification,
 * which bring their own content. Every switch here is bound to one `systemSetting`: it shows
 * `value()` and passes a flip to `change`, and the setting is given the matching read and write
 * calls of `SystemVariablesService`. `loadSettings` joins the settings of a card into one
 * resource, which the template hands to `frontendLoaded` around the switches. There is no save
 * button and no unsaved state in this class.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { SystemVariablesService } from '../../core/resources/system-variables/system-variables.service';
import { LoadedDirective } from '../../shell/loading/loaded.directive';
import { SwitchRowComponent } from '../../staff-kit/switch-row.component';
import { CertificationSettingsComponent } from '../certificates/certification-settings.component';
import { SettingsCardComponent } from '../settings/settings-card.component';
import { loadSettings, systemSetting } from '../settings/system-setting';
import { TestAudioComponent } from '../test-audio/test-audio.component';

/** What holds for learning: sounds after answers, defaults of tiles with tasks, learning paths and certificates. */
@Component({
  selector: 'frontend-learning-settings',
  imports: [CertificationSettingsComponent, LoadedDirective, SettingsCardComponent, SwitchRowComponent, TestAudioComponent],
  template: `
    <frontend-settings-card heading="Audio bei Test Antworten">
      <frontend-test-audio />
    </frontend-settings-card>
    <frontend-settings-card heading="Standard Tasteneinstellungen">
      <div *frontendLoaded="panelSettings; failure: 'Die Tasteneinstellungen konnten nicht geladen werden.'">
        <frontend-switch-row
          label="Nutzeraktivitäten aufzeichnen"
          [checked]="logActivity.value()"
          (checkedChange)="logActivity.change($event)"
        />
        <frontend-switch-row
          label="Ergebnis nach jeder Frage"
          [checked]="immediateResults.value()"
          (checkedChange)="immediateResults.change($event)"
        />
        <frontend-switch-row
          label="Zoomen von Bildern in Aufgaben aktivieren"
          [checked]="pictureZoom.value()"
          (checkedChange)="pictureZoom.change($event)"
        />
      </div>
    </frontend-settings-card>
    <frontend-settings-card heading="Lernpfad">
      <div *frontendLoaded="pathSettings; failure: 'Die Einstellungen für Lernpfade konnten nicht geladen werden.'">
        <frontend-switch-row
          label="Auf letzte aktive Seite springen"
          [checked]="lastActivePage.value()"
          (checkedChange)="lastActivePage.change($event)"
        />
        <frontend-switch-row
          label="Dynamischen Anzeigemodus aktivieren"
          [checked]="dynamicMode.value()"
          (checkedChange)="dynamicMode.change($event)"
        />
      </div>
    </frontend-settings-card>
    <frontend-certification-settings />
  `,
  styles: `
    frontend-test-audio {
      width: 100%;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LearningSettingsComponent {
  private readonly systemVariablesService = inject(SystemVariablesService);

  /**
   * `read` and `write` are functions, so nothing is requested by merely listing them here. Getter
   * and setter must belong to the same variable, else the switch would show one setting and change
   * another.
   */
  protected readonly logActivity = systemSetting(false, {
    read: () => this.systemVariablesService.getDefaultPanelSettingLogActivity(),
    write: (isOn) => this.systemVariablesService.setDefaultPanelSettingLogActivity(isOn),
    messages: 'Nutzeraktivitäten aufzeichnen',
  });
  /**
   * The wording in `messages` follows the label in the template, so that a message can be matched
   * with its switch; change both together.
   */
  protected readonly immediateResults = systemSetting(false, {
    read: () => this.systemVariablesService.getDefaultPanelSettingShowEachResultImmediately(),
    write: (isOn) => this.systemVariablesService.setDefaultPanelSettingShowEachResultImmediately(isOn),
    messages: 'Ergebnis nach jeder Frage',
  });
  protected readonly pictureZoom = systemSetting(false, {
    read: () => this.systemVariablesService.getDefaultPanelSettingEnableTaskPictureZoom(),
    write: (isOn) => this.systemVariablesService.setDefaultPanelSettingEnableTaskPictureZoom(isOn),
    messages: 'Zoomen von Bildern in Aufgaben',
  });
  /**
   * Must stand below the three settings, since fields are initialised in order and these would
   * still be `undefined` further up. A new switch in this card has to be added here too, or its
   * value would not be part of what the card loads.
   */
  protected readonly panelSettings = loadSettings(this.logActivity, this.immediateResults, this.pictureZoom);

  protected readonly lastActivePage = systemSetting(false, {
    read: () => this.systemVariablesService.getJumpToLastActivePage(),
    write: (isOn) => this.systemVariablesService.setJumpToLastActivePage(isOn),
    messages: "'Auf letzte aktive Seite springen'",
  });
  protected readonly dynamicMode = systemSetting(false, {
    read: () => this.systemVariablesService.getDynamicMode(),
    write: (isOn) => this.systemVariablesService.setDynamicMode(isOn),
    messages: "'Dynamischen Anzeigemodus aktivieren'",
  });
  /**
   * Separate from `panelSettings`, so each card has its own resource and its own failure text;
   * trouble with the learning paths is not reported in the card for tiles.
   */
  protected readonly pathSettings = loadSettings(this.lastActivePage, this.dynamicMode);
}
