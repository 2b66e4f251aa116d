/*
 * Lets somebody choose by which rule the seasons begin. The list shows the mode from the settings,
 * and a choice goes up as a complete copy with the new mode.
 */
import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { Select } from 'primeng/select';
import type { DateTimeCommonSettings, DateTimeTypeSettings, SeasonMode } from '../../../model/widgets/date-time-settings';
import { SeasonImageSetService } from '../../image-sets/image-set.services';
import { keptImageSet } from './kept-image-set';

@Component({
  selector: 'widget-date-time-season-settings',
  imports: [FormsModule, Select],
  template: `
    <label for="widget-seasons">Jahreszeitenberechnung</label>
    <p-select
      appendTo="body"
      inputId="widget-seasons"
      ariaLabel="Jahreszeitenberechnung"
      optionLabel="description"
      optionValue="value"
      [fluid]="true"
      [options]="options"
      [ngModel]="settings().seasons"
      (ngModelChange)="change($event)"
    />
  `,
  host: { class: 'form-field' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SeasonSettingsComponent {
  readonly settings = input.required<DateTimeTypeSettings>();
  readonly commonSettings = input.required<DateTimeCommonSettings>();
  readonly settingsChange = output<DateTimeTypeSettings>();

  /**
   * The rules differ in the first 20 days of March, June, September and December. For 10 March,
   * seasonOf keeps month index 2 in the first mode and gets Frühling; in the second it steps back
   * to index 1 and gets Winter.
   */
  protected readonly options: { description: string; value: SeasonMode }[] = [
    { description: 'Meterologisch (1. des Monats)', value: 'meterological' },
    { description: 'Kalendarisch (21. des Monats)', value: 'calendar' },
  ];
  private readonly keptImageSet = keptImageSet(SeasonImageSetService);

  /**
   * Besides the mode, the copy drops unknownSeasons, which the spread would otherwise carry along
   * beside the new choice, and puts a default in place of an image set that is gone.
   */
  protected change(seasons: SeasonMode): void {
    this.settingsChange.emit({
      ...this.settings(),
      seasons,
      unknownSeasons: undefined,
      imageSet: this.keptImageSet(this.settings().imageSet),
    });
  }
}
