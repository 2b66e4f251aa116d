import { ChangeDetectionStrategy, Component, type OnInit, effect, input, output, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { Select } from 'primeng/select';
import { defaultTtsVoice } from '../../model/options/defaults';
import { type TtsLanguage, languageOfVoice } from '../../model/options/tts-languages';
import { LanguageSelectionComponent } from './language-selection.component';
import { SpeedSelectionComponent } from './speed-selection.component';

const STORAGE_KEY = 'ttsVoice';

export interface TtsSettings {
  selectedVoice: string;
  selectedLanguage: TtsLanguage;
  /** 0.5 to 1.5. */
  speed: number;
}

/** How texts are spoken that are written elsewhere. The next text on this machine begins with the voice chosen last. */
@Component({
  selector: 'frontend-tts-configuration',
  imports: [FormsModule, LanguageSelectionComponent, Select, SpeedSelectionComponent],
  template: `
    <div class="form-field">
      <label for="tts-language">Sprache:</label>
      <dadez-ui-language-selection inputId="tts-language" [language]="language()" (languageChange)="chooseLanguage($event)" />
    </div>
    <div class="form-field">
      <label for="tts-voice">Stimme:</label>
      <p-select
        appendTo="body"
        ariaLabel="Stimme"
        inputId="tts-voice"
        optionLabel="description"
        optionValue="value"
        [fluid]="true"
        [options]="language()?.voices ?? []"
        [disabled]="!language()"
        [ngModel]="voice()"
        (ngModelChange)="chooseVoice($event)"
      />
    </div>
    <dadez-ui-speed-selection [(speed)]="speed" />
  `,
  host: { class: 'dialog-body' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TtsConfigurationComponent implements OnInit {
  /** Without them the voice chosen last, at normal speed. */
  readonly startingVoice = input<string>();
  readonly startingSpeed = input<number>();
  /** At the start and after each change, while there is a language. */
  readonly settings$ = output<TtsSettings>();

  protected readonly language = signal<TtsLanguage | undefined>(undefined);
  protected readonly voice = signal('');
  protected readonly speed = signal(1);

  constructor() {
    effect(() => {
      const [selectedLanguage, selectedVoice, speed] = [this.language(), this.voice(), this.speed()];
      if (selectedLanguage) this.settings$.emit({ selectedVoice, selectedLanguage, speed });
    });
  }

  ngOnInit(): void {
    const voice = this.startingVoice() || localStorage.getItem(STORAGE_KEY) || defaultTtsVoice;
    const language = languageOfVoice(voice);
    // A voice that is offered no longer must not silently become another language: somebody chooses anew.
    this.language.set(language);
    this.voice.set(language ? voice : defaultTtsVoice);
    const speed = this.startingSpeed() || 1;
    this.speed.set(speed >= 0.5 && speed <= 1.5 ? speed : 1);
  }

  protected chooseLanguage(language: TtsLanguage): void {
    this.language.set(language);
    this.chooseVoice(language.voices[0].value);
  }

  protected chooseVoice(voice: string): void {
    this.voice.set(voice);
    localStorage.setItem(STORAGE_KEY, voice);
  }
}
