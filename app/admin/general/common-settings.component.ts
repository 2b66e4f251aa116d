/*
 * Puts together the page of system-wide defaults. Logo, text styles and frame are components of
 * their own, while the marking time, the two switches and the page interval are held here. Each of
 * these four is a setting made from a start value, a read and a write function; the template shows
 * its value() and hands edits to change(), without a save button. Settings that share a card are
 * also loaded together, so that the card has one loading state and one failure text.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { SystemVariablesService } from '../../core/resources/system-variables/system-variables.service';
import { LoadedDirective } from '../../shell/loading/loaded.directive';
import { ButtonedNumberInputComponent } from '../../staff-kit/number-input/buttoned-number-input.component';
import { MarkNewPanelsSettingsComponent } from '../../staff-kit/number-input/mark-new-panels-settings.component';
import { SwitchRowComponent } from '../../staff-kit/switch-row.component';
import { SettingsCardComponent } from '../settings/settings-card.component';
import { loadSettings, systemSetting } from '../settings/system-setting';
import { CommonSettingsService } from './common-settings.service';
import { FrameSettingsComponent } from './frame-settings.component';
import { LogoSettingsComponent } from './logo-settings.component';
import { ContentTextStylesComponent } from './text-style.component';

/** What boards, tiles and pages fall back to. */
@Component({
  selector: 'frontend-common-settings',
  imports: [
    ButtonedNumberInputComponent,
    ContentTextStylesComponent,
    FrameSettingsComponent,
    LoadedDirective,
    LogoSettingsComponent,
    MarkNewPanelsSettingsComponent,
    SettingsCardComponent,
    SwitchRowComponent,
  ],
  template: `
    <frontend-logo-settings />
    <frontend-settings-card heading="Neue Tasten markieren">
      <frontend-mark-new-panels-settings
        *frontendLoaded="marking; failure: 'Die Zeit konnte nicht geladen werden.'"
        [allowInherit]="false"
        [currentMarkingTimeHours]="markingTime.value()"
        (markingTimeHoursChange)="$event !== undefined && markingTime.change($event)"
      />
    </frontend-settings-card>
    <frontend-content-text-styles target="panel" />
    <frontend-content-text-styles target="page" />
    <frontend-settings-card heading="Standard Tasteneinstellungen - Allgemein">
      <ng-container *frontendLoaded="panelSettings; failure: 'Die Tasteneinstellungen konnten nicht geladen werden.'">
        <frontend-switch-row
          label="Lautstärkeregler anzeigen"
          [checked]="volumeSlider.value()"
          (checkedChange)="volumeSlider.change($event)"
        />
        <frontend-switch-row
          label="Schriftgrößenregler anzeigen"
          [checked]="fontSizeSlider.value()"
          (checkedChange)="fontSizeSlider.change($event)"
        />
        <div class="interval">
          <ui-buttoned-number-input
            ariaLabel="Seitenintervall in Sekunden"
            [min]="0"
            [max]="999"
            [value]="pageInterval.value()"
            (valueChange)="pageInterval.change($event)"
          />
          Sek. Seitenintervall
        </div>
      </ng-container>
    </frontend-settings-card>
    <frontend-frame-settings />
  `,
  styles: `
    .interval {
      display: flex;
      align-items: center;
      gap: var(--space);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CommonSettingsComponent {
  private readonly commonSettingsService = inject(CommonSettingsService);
  private readonly systemVariablesService = inject(SystemVariablesService);

  /**
   * Counted in hours, with 0 as start value. The template passes on whatever is not undefined, so
   * a chosen 0 is written too.
   */
  protected readonly markingTime = systemSetting(0, {
    read: () => this.commonSettingsService.getNewPanelMarkingTime(),
    // Has to go through this service, which after the write also invalidates the cached name tree
    // from which boards read what is new.
    write: (hours) => this.commonSettingsService.setNewPanelMarkingTime(hours),
    rest: 1000,
    messages: {
      saved: { summary: 'Zeit angepasst', detail: 'Die Zeit, die neue Tasten markiert bleiben wurde angepasst' },
      failure: {
        summary: 'Zeit konnte nicht angepasst werden',
        detail: 'Die Zeit, die neue Tasten markiert bleiben konnte nicht angepasst werden',
      },
    },
  });
  /**
   * Has to stand below markingTime, since fields are initialised from top to bottom and the
   * setting would still be undefined above it. It is loaded apart from the panel settings, so a
   * failure here leaves their card alone.
   */
  protected readonly marking = loadSettings(this.markingTime);

  /**
   * A plain text is enough for messages here, whereas markingTime spells out summary and detail
   * for both outcomes.
   */
  protected readonly volumeSlider = systemSetting(false, {
    read: () => this.systemVariablesService.getDefaultEnableVolumeSlider(),
    write: (isOn) => this.systemVariablesService.setDefaultEnableVolumeSlider(isOn),
    messages: 'Lautstärkeregler anzeigen',
  });
  protected readonly fontSizeSlider = systemSetting(false, {
    read: () => this.systemVariablesService.getDefaultEnableFontSizeSlider(),
    write: (isOn) => this.systemVariablesService.setDefaultEnableFontSizeSlider(isOn),
    messages: 'Schriftgrößenregler anzeigen',
  });
  /**
   * Counted in seconds. The range from 0 to 999 is set at the input in the template; nothing here
   * limits the value again. Like markingTime, and unlike the switches, it passes a rest.
   */
  protected readonly pageInterval = systemSetting(0, {
    read: () => this.systemVariablesService.getDefaultPageInterval(),
    write: (seconds) => this.systemVariablesService.setDefaultPageInterval(seconds),
    rest: 1000,
    messages: 'Zeit für den Seitenintervall',
  });
  /**
   * Lists the settings shown in the general card, which waits for this one load. A setting added
   * to that card belongs in this list too, and its field has to be declared above this line.
   */
  protected readonly panelSettings = loadSettings(this.volumeSlider, this.fontSizeSlider, this.pageInterval);
}
