/*
 * Joins a switch, the editor of the sentence and the settings of the speech output. The sentence
 * comes up from its editor, is kept here and goes out as part of the type settings, whereas the
 * speech settings are passed on as they come. Switching off empties only what is reported; the
 * text itself stays, so switching on again reports it once more.
 */
import { ChangeDetectionStrategy, Component, type OnInit, input, output, signal, viewChild } from '@angular/core';
import type { Observable } from 'rxjs';
import type { TtsRequest } from '../../../core/media/sound/tts.service';
import type { WidgetContentRequest } from '../../../model/mappers/records/widget.record';
import type { DateTimeCommonSettings, DateTimeTypeSettings } from '../../../model/widgets/date-time-settings';
import type { WidgetSpeechSettings } from '../../../model/widgets/widget-settings';
import { SwitchRowComponent } from '../../../staff-kit/switch-row.component';
import { WidgetTtsSettingsComponent } from '../../shared/speech-settings/widget-tts-settings.component';
import { TranscriptionTemplateCreatorComponent } from './transcription-template-creator.component';

/** What a widget says, and how. */
@Component({
  selector: 'widget-date-time-speech-settings',
  imports: [SwitchRowComponent, TranscriptionTemplateCreatorComponent, WidgetTtsSettingsComponent],
  template: `
    <frontend-switch-row label="Versprachlichung Aktivieren" [checked]="isOn()" (checkedChange)="switchSpeech($event)" />
    <widget-transcription-text-template-creator
      [commonSettings]="commonSettings()"
      [starterText]="starterText()"
      [disabled]="!isOn()"
      (template)="write($event)"
    />
    <widget-tts-settings
      [ttsFn]="ttsFn()"
      [previousSettings]="previousSettings()"
      [disabled]="!isOn()"
      (currentSettings)="currentTtsSettings.emit($event)"
    />
  `,
  host: { class: 'dialog-body' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DateTimeSpeechSettingsComponent implements OnInit {
  readonly commonSettings = input.required<DateTimeCommonSettings>();
  readonly typeSettings = input.required<DateTimeTypeSettings>();
  readonly ttsFn = input.required<(request: TtsRequest) => Observable<Blob>>();
  readonly previousSettings = input<WidgetContentRequest['textToSpeech']>();
  readonly currentTypeSettings = output<DateTimeTypeSettings>();
  readonly currentTtsSettings = output<WidgetSpeechSettings>();

  /**
   * Exists only once the view is rendered, so it may be read in answer to an event but not in
   * ngOnInit.
   */
  private readonly sentence = viewChild.required(TranscriptionTemplateCreatorComponent);
  protected readonly isOn = signal(true);
  protected readonly starterText = signal('');
  /** Waits in the field while speech is switched off. */
  private text = '';

  ngOnInit(): void {
    // Read once, before the sentence editor is created. Were the starter text bound to the type
    // settings directly, each report would come back into the field: "Es ist " would lose its last
    // space while somebody writes, and switching off would wipe the text.
    const { transcriptionTemplate } = this.typeSettings();
    this.starterText.set(transcriptionTemplate);
    this.isOn.set(transcriptionTemplate !== '');
  }

  protected write(text: string): void {
    // Also runs when the sentence editor starts, so the text is known here before anybody types.
    this.text = text;
    this.report();
  }

  protected switchSpeech(isOn: boolean): void {
    // Comes first because a suggestion runs through write and report at once, and report looks at
    // the switch.
    this.isOn.set(isOn);
    if (isOn) this.sentence().suggest();
    // Needed in spite of the suggestion, which writes nothing where a text is already there, and
    // for switching off.
    this.report();
  }

  private report(): void {
    // Spaces around the sentence are cut off only here, on the way out, never in the field.
    this.currentTypeSettings.emit({ ...this.typeSettings(), transcriptionTemplate: this.isOn() ? this.text.trim() : '' });
  }
}
