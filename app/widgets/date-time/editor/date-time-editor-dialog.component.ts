/*
 * Walks through two or three steps and gathers their results in signals, from which one computed
 * value builds the widget. Leaving a step destroys its component, so the draft lives here and is
 * handed down again when somebody comes back. Edits come up as complete settings objects and
 * replace the value of a signal. A stored record fills the draft at the start, or the defaults do,
 * and saving closes the dialog with the computed widget.
 */
import { ChangeDetectionStrategy, Component, computed, signal } from '@angular/core';
import { injectDialog } from '../../../core/dialogs/dialogs';
import { protectChanges } from '../../../core/dialogs/unsaved-changes';
import { dateTimeWidgetFromResponse } from '../../../model/mappers/date-time-widget.mapper';
import type { DateTimeWidgetRecord } from '../../../model/mappers/records/widget.record';
import type { DateTimeCommonSettings } from '../../../model/widgets/date-time-settings';
import type { WidgetSettings } from '../../../model/widgets/widget-settings';
import { StepsComponent } from '../../../staff-kit/steps/steps.component';
import { type WidgetEditorData, editedSpeech } from '../../shared/editor/widget-editor-data';
import { createDefaultDateTimeTypeSettings } from '../date-time-options';
import { DateTimeCommonSettingsComponent, createDefaultDateTimeCommonSettings } from './date-time-common-settings.component';
import { DateTimeSpecificSettingsComponent } from './date-time-specific-settings.component';
import { DateTimeSpeechSettingsComponent } from './date-time-speech-settings.component';

/** Makes or changes a widget that shows the time or the date. */
@Component({
  selector: 'widget-date-time-editor-dialog',
  imports: [DateTimeCommonSettingsComponent, DateTimeSpecificSettingsComponent, DateTimeSpeechSettingsComponent, StepsComponent],
  template: `
    <frontend-steps [labels]="steps" [(step)]="step" (save)="save()">
      @switch (step()) {
        @case (1) {
          <widget-date-time-common [initialSettings]="common()" (currentSettings)="changeCommon($event)" />
        }
        @case (2) {
          <widget-date-time-specific-settings
            [commonSettings]="common()"
            [settings]="typeSettings()"
            (settingsChange)="typeSettings.set($event)"
          />
        }
        @case (3) {
          <widget-date-time-speech-settings
            [commonSettings]="common()"
            [typeSettings]="typeSettings()"
            [ttsFn]="data.ttsFn"
            [previousSettings]="speech.previous()"
            (currentTypeSettings)="typeSettings.set($event)"
            (currentTtsSettings)="speech.current.set($event)"
          />
        }
      }
    </frontend-steps>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DateTimeEditorDialogComponent {
  private readonly dialog = injectDialog<WidgetEditorData<DateTimeWidgetRecord>, WidgetSettings>('Dialog Data is missing');
  protected readonly data = this.dialog.data;
  /**
   * Stays falsy without a record, so the fallbacks below give a new widget its defaults. Has to
   * stand after the data and before the signals that read it, as fields are filled in order.
   */
  private readonly stored = this.data.data && dateTimeWidgetFromResponse(this.data.data);

  protected readonly steps = ['Allgemein', 'Einstellungen', ...(this.data.displayTts ? ['Versprachlichung'] : [])];
  /**
   * Counts from 1 like the cases in the template, so the optional third label belongs to case 3.
   */
  protected readonly step = signal(1);
  protected readonly common = signal(this.stored?.common ?? createDefaultDateTimeCommonSettings());
  protected readonly typeSettings = signal(this.stored?.typeSettings ?? createDefaultDateTimeTypeSettings());
  protected readonly speech = editedSpeech(this.data);
  private readonly widget = computed<WidgetSettings>(() => ({
    tts: this.speech.current(),
    dateTimeSettings: { common: this.common(), typeSettings: this.typeSettings() },
  }));

  /** By type, as long as the window is open. */
  private readonly sentences = new Map<string, string>();

  constructor() {
    // The draft as text, taken once all fields are filled. Comparing texts means that a value
    // changed and changed back is no change, and that keys holding undefined do not count, as JSON
    // leaves them out.
    const start = JSON.stringify(this.widget());
    protectChanges(() => JSON.stringify(this.widget()) !== start);
  }

  protected changeCommon(common: DateTimeCommonSettings): void {
    // Has to be read before the new settings are set, or both types would be equal and the
    // sentence would never be swapped.
    const { type } = this.common();
    this.common.set(common);
    if (common.type === type) return;
    // What was said of the old type makes no sense for the new one. Whoever only looks at that finds his sentence again.
    this.sentences.set(type, this.typeSettings().transcriptionTemplate);
    // From clockText with sentence A to season: A is kept under clockText, and season, not seen
    // before, starts empty. Back to clockText: the sentence of season is kept in turn, and A
    // returns.
    const transcriptionTemplate = this.sentences.get(common.type) ?? '';
    this.typeSettings.update((settings) => ({ ...settings, transcriptionTemplate }));
  }

  protected save(): void {
    this.dialog.close(this.widget());
  }
}
