/*
 * Lists the placeholders with their meaning and an example filled with the running time. The list
 * is the one by which the sentence editor marks and completes, so both know the same placeholders.
 */
import { ChangeDetectionStrategy, Component, computed, signal } from '@angular/core';
import { injectDialog } from '../../../core/dialogs/dialogs';
import { createDefaultDateTimeTypeSettings } from '../date-time-options';
import { runningTime } from '../displays/running-time';
import { TranscriptionPlaceholders } from '../transcription';
import { HelpTableComponent } from './help-table.component';

@Component({
  selector: 'widget-date-time-tts-placeholder-info-dialog',
  imports: [HelpTableComponent],
  template: `<widget-help-table [columns]="['Platzhalter', 'Bedeutung', 'Beispiel']" [rows]="rows()" />`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PlaceholderInfoDialogComponent {
  private readonly dialog = injectDialog<{ timezone: string }>('Dialog Data is missing');
  /**
   * The timezone stays fixed while the window is open; the signal is there because runningTime
   * expects one.
   */
  private readonly time = runningTime(signal(this.dialog.data.timezone), () => 'YYYY-MM-DD HH:mm:ss');

  /**
   * Computed anew with the time. The examples use default type settings, not those of the edited
   * widget.
   */
  protected readonly rows = computed(() =>
    TranscriptionPlaceholders.map(({ value, description, fill }) => [
      value,
      description,
      String(fill(this.time(), createDefaultDateTimeTypeSettings())),
    ]),
  );
}
