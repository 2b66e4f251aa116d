/*
 * Lets people choose a voice through its language and hands the choice to the parent. The selected
 * voice is the only state kept; the language is worked out from it, so the two can't drift apart.
 * Both selects end in chooseVoice, which also writes the voice to local storage.
 */
import { ChangeDetectionStrategy, Component, computed, effect, input, model, output, type OnInit } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { Select } from 'primeng/select';
import { defaultTtsVoice } from '../../model/options/defaults';
import { type TtsLanguage, TtsLanguages, languageOfVoice } from '../../model/options/tts-languages';
import { LanguageSelectionComponent } from './language-selection.component';

/** First the language, then one of its voices. */
@Component({
  selector: 'dadez-ui-voice-selection',
  imports: [FormsModule, LanguageSelectionComponent, Select],
  template: `
    <dadez-ui-language-selection [disabled]="disabled()" [language]="language()" (languageChange)="chooseLanguage($event)" />
    <p-select
      appendTo="body"
      ariaLabel="Stimme"
      optionLabel="description"
      optionValue="value"
      [fluid]="true"
      [options]="language().voices"
      [disabled]="disabled()"
      [ngModel]="selectedVoice()"
      (ngModelChange)="chooseVoice($event)"
    />
  `,
  host: { class: 'dialog-body' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class VoiceSelectionComponent implements OnInit {
  readonly disabled = input(false);
  readonly selectedVoice = model(defaultTtsVoice);
  /** Writing direction of the selected language. */
  readonly directionChange = output<TtsLanguage['direction']>();

  /**
   * A voice that belongs to no language shows the first language until ngOnInit has put the
   * default in its place.
   */
  protected readonly language = computed(() => languageOfVoice(this.selectedVoice()) ?? TtsLanguages[0]);

  constructor() {
    effect(() => this.directionChange.emit(this.language().direction));
  }

  ngOnInit(): void {
    // Set directly, not through chooseVoice, so that falling back doesn't overwrite the voice
    // remembered in local storage.
    if (!languageOfVoice(this.selectedVoice())) this.selectedVoice.set(defaultTtsVoice);
  }

  protected chooseLanguage(language: TtsLanguage): void {
    // Choosing the present language again keeps its voice; another language begins with its first
    // one.
    this.chooseVoice(language === this.language() ? this.selectedVoice() : language.voices[0].value);
  }

  /** The next text on this machine begins with the same voice. */
  protected chooseVoice(voice: string): void {
    this.selectedVoice.set(voice);
    // TtsComponent reads this key when it starts without an initial voice.
    localStorage.setItem('ttsVoice', voice);
  }
}
