/*
 * Sets after how many seconds of inactivity a participant is logged out or sent back to the start
 * board. Both times are `systemSetting` objects bound to a number field, read and written through
 * `SystemVariablesService`, and loaded together by `loadSettings`. The labels are computed from
 * the current values, so they change along with the number.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { SystemVariablesService } from '../../core/resources/system-variables/system-variables.service';
import { LoadedDirective } from '../../shell/loading/loaded.directive';
import { ButtonedNumberInputComponent } from '../../staff-kit/number-input/buttoned-number-input.component';
import { SettingsCardComponent } from '../settings/settings-card.component';
import { loadSettings, systemSetting } from '../settings/system-setting';

/** What happens when a participant has gone without logging out. */
@Component({
  selector: 'frontend-participant-settings',
  imports: [ButtonedNumberInputComponent, LoadedDirective, SettingsCardComponent],
  template: `
    <frontend-settings-card heading="Inaktivität">
      <ng-container *frontendLoaded="timeOuts; failure: 'Die Zeiten konnten nicht geladen werden.'">
        <ui-buttoned-number-input
          suffix=" Sekunden"
          fluid
          [label]="logoutLabel()"
          [min]="0"
          [step]="10"
          [value]="logout.value()"
          (valueChange)="logout.change($event)"
        />
        <ui-buttoned-number-input
          suffix=" Sekunden"
          fluid
          [label]="startBoardLabel()"
          [min]="0"
          [step]="10"
          [value]="startBoard.value()"
          (valueChange)="startBoard.change($event)"
        />
      </ng-container>
    </frontend-settings-card>
  `,
  styles: `
    ui-buttoned-number-input {
      width: min(100%, 28rem);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ParticipantSettingsComponent {
  private readonly systemVariablesService = inject(SystemVariablesService);

  /**
   * In seconds; 0 stands for no automatic logout, as the label then says.
   */
  protected readonly logout = systemSetting(0, {
    read: () => this.systemVariablesService.getAutoLogout(),
    write: (seconds) => this.systemVariablesService.setAutoLogout(seconds),
    rest: 1000,
    messages: 'Zeit für automatisches Abmelden',
  });
  protected readonly startBoard = systemSetting(0, {
    read: () => this.systemVariablesService.getRootGridRedirectTimeOut(),
    write: (seconds) => this.systemVariablesService.setRootGridRedirectTimeOut(seconds),
    rest: 1000,
    messages: 'Zeit für automatisches Wechseln zur Startseite',
  });
  /**
   * Stands after both settings because fields are initialised in order. A further time shown in
   * this card belongs in here as well, so that it is loaded with the others.
   */
  protected readonly timeOuts = loadSettings(this.logout, this.startBoard);

  /**
   * `{value}` stays in the text as it is: this is an ordinary string, so no number is inserted
   * here. With 30 the first text is chosen, with 0 the second, which has no place for a number.
   */
  protected readonly logoutLabel = computed(() =>
    this.logout.value() > 0
      ? 'Abmelden standardmäßig nach {value} Sekunden Inaktivität'
      : 'Automatisches Abmelden für Teilnehmer standardmäßig deaktiviert',
  );
  protected readonly startBoardLabel = computed(() =>
    this.startBoard.value() > 0
      ? 'Startebene standardmäßig nach {value} Sekunden Inaktivität'
      : 'Automatisches Weiterleiten auf Startebene standardmäßig deaktiviert',
  );
}
