/*
 * Sets colour, font, size and format of a clock written as text, and shows beside them what the
 * format yields for the running time. Changes of single fields are merged into a complete copy
 * that goes up; the preview follows when the settings come back through the input.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, output } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { InputText } from 'primeng/inputtext';
import { Select } from 'primeng/select';
import { Dialogs } from '../../../core/dialogs/dialogs';
import { FontFamilies } from '../../../model/options/font-families';
import type { DateTimeCommonSettings, DateTimeTypeSettings } from '../../../model/widgets/date-time-settings';
import { AdvancedColorPickerComponent } from '../../../staff-kit/color-picker/advanced-color-picker.component';
import { SliderFieldComponent } from '../../../staff-kit/number-input/slider-field.component';
import { formatTime } from '../displays/date-format';
import { runningTime } from '../displays/running-time';
import { HelpButtonComponent } from './help-button.component';

@Component({
  selector: 'widget-date-time-clock-text-settings',
  imports: [AdvancedColorPickerComponent, FormsModule, HelpButtonComponent, InputText, Select, SliderFieldComponent],
  templateUrl: './text-clock-settings.component.html',
  styles: `
    .format {
      display: flex;
      gap: var(--space);
    }
    input {
      flex: 1;
      min-width: 0;
    }
  `,
  host: { class: 'dialog-body' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TextClockSettingsComponent {
  private readonly dialogs = inject(Dialogs);

  readonly settings = input.required<DateTimeTypeSettings>();
  readonly commonSettings = input.required<DateTimeCommonSettings>();
  readonly settingsChange = output<DateTimeTypeSettings>();

  protected readonly fonts = FontFamilies;
  /**
   * Gets the timezone as a computed signal, so a change in the common settings reaches the clock
   * without creating it anew.
   */
  private readonly time = runningTime(
    computed(() => this.commonSettings().timezone),
    () => 'YYYY-MM-DD HH:mm:ss',
  );
  /**
   * Depends on both the time and the format, so it moves on by itself and also answers to each
   * edit of the format.
   */
  protected readonly preview = computed(() => formatTime(this.time(), this.settings().format));

  /**
   * Takes only the fields that change: with just a scale, colour, font and format stay as they
   * are. A key given as undefined would overwrite the old value, so it has to be left out instead.
   * The image set is passed on untouched.
   */
  protected change(changes: Partial<Pick<DateTimeTypeSettings, 'color' | 'font' | 'scale' | 'format'>>): void {
    this.settingsChange.emit({ ...this.settings(), ...changes });
  }

  protected showHelp(): void {
    // Loaded only when somebody asks for help, which keeps the dialog out of the editor's own
    // code.
    const load = () => import('./date-format-help-dialog.component').then((m) => m.DateFormatHelpDialogComponent);
    // Hands over the signal itself, not its present value, so the help can follow the time while
    // it is open.
    this.dialogs.open(load, { header: 'Formate', data: this.time, dismissable: true }).subscribe();
  }
}
