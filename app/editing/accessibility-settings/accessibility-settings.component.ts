import { ChangeDetectionStrategy, Component, computed, model, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { Accordion, AccordionContent, AccordionHeader, AccordionPanel } from 'primeng/accordion';
import { Select } from 'primeng/select';
import { Subject } from 'rxjs';
import { TtsComponent } from '../../audio/speech/tts.component';
import type { TranscriptionData } from '../../model/contents/audio-content';
import type { AccessibilityConfigRequest } from '../../model/mappers/records/accessibility-config.record';
import { FormFieldComponent } from '../../staff-kit/form/form-field.component';
import { ButtonedNumberInputComponent } from '../../staff-kit/number-input/buttoned-number-input.component';
import { SwitchRowComponent } from '../../staff-kit/switch-row.component';

/** Words that microphones tell apart well. */
const ACTIVATION_WORDS = ['Bitte', 'Computer', 'Gerät', 'Portal', 'Terminal', 'Alex', 'Charlie', 'Leo', 'Luca', 'Mika', 'Robin', 'Sam'];

/** The accessibility functions of a person or a terminal. */
@Component({
  selector: 'frontend-accessibility-settings',
  imports: [
    Accordion,
    AccordionContent,
    AccordionHeader,
    AccordionPanel,
    ButtonedNumberInputComponent,
    FormFieldComponent,
    FormsModule,
    Select,
    SwitchRowComponent,
    TtsComponent,
  ],
  templateUrl: './accessibility-settings.component.html',
  host: { class: 'dialog-body' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AccessibilitySettingsComponent {
  readonly config = model.required<AccessibilityConfigRequest>();

  protected readonly exampleText = 'Hallo ich bin eine Computerstimme';
  protected readonly opened = signal<string[]>(['activation']);
  /** The speech is made only once somebody wants to see it, and stays from then on: closed again, it keeps what was chosen. */
  protected readonly hasSpeech = signal(false);
  protected readonly apply$ = new Subject<void>();
  protected readonly stop$ = new Subject<void>();

  /** A word of earlier days stays until another is chosen. */
  protected readonly activationWords = computed(() => [...new Set([...ACTIVATION_WORDS, this.config().activationWord].filter(Boolean))]);

  /** What is set now, also a voice that nobody has chosen but everybody saw. */
  read(): AccessibilityConfigRequest {
    this.stop$.next();
    this.apply$.next();
    return this.config();
  }

  protected open(sections: string[]): void {
    this.opened.set(sections);
    if (sections.includes('speech')) this.hasSpeech.set(true);
    else this.stop$.next();
  }

  protected change(changes: Partial<AccessibilityConfigRequest>): void {
    this.config.update((config) => ({ ...config, ...changes }));
  }

  protected changeVoice({ voice, speed }: Pick<TranscriptionData, 'voice' | 'speed'>): void {
    this.change({ voiceOutput: { ...this.config().voiceOutput, ttsVoiceName: voice, ttsVoiceSpeed: speed } });
  }
}
