/*
 * Lets somebody choose pause, speed, language and voice, and listen to a sample. Each choice is a
 * signal; `settings` combines those that are to be stored, and an effect emits them to the parent.
 * The choices depend on each other in one direction: the language resets the voice, and both renew
 * the sample. The preview sends the same values together with the sample to `ttsFn` and plays what
 * comes back.
 */
import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  type OnInit,
  computed,
  effect,
  inject,
  input,
  linkedSignal,
  output,
  signal,
} from '@angular/core';
import { FormsModule } from '@angular/forms';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';
import { Select } from 'primeng/select';
import type { Observable } from 'rxjs';
import { LanguageSelectionComponent } from '../../../audio/speech/language-selection.component';
import { SpeechPlayer } from '../../../audio/speech/speech-player';
import { SpeedSelectionComponent } from '../../../audio/speech/speed-selection.component';
import { action } from '../../../core/dialogs/action';
import type { TtsRequest } from '../../../core/media/sound/tts.service';
import type { WidgetContentRequest } from '../../../model/mappers/records/widget.record';
import { TtsLanguages, languageOfVoice } from '../../../model/options/tts-languages';
import type { WidgetSpeechSettings } from '../../../model/widgets/widget-settings';
import { SliderFieldComponent } from '../../../staff-kit/number-input/slider-field.component';
import { sampleText } from './sample-text';

/** How a widget speaks. */
@Component({
  selector: 'widget-tts-settings',
  imports: [Button, FormsModule, InputText, LanguageSelectionComponent, Select, SliderFieldComponent, SpeedSelectionComponent],
  templateUrl: './widget-tts-settings.component.html',
  styles: `
    .preview {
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
export class WidgetTtsSettingsComponent implements OnInit {
  /** Makes speech to listen to. */
  readonly ttsFn = input.required<(request: TtsRequest) => Observable<Blob>>();
  readonly disabled = input(false);
  /** What to begin with. */
  readonly previousSettings = input<WidgetContentRequest['textToSpeech']>();
  /** At the start and after each change. */
  readonly currentSettings = output<WidgetSpeechSettings>();

  protected readonly speed = signal(1);
  protected readonly pause = signal(1000);
  protected readonly language = signal(TtsLanguages[0]);
  /**
   * A voice belongs to a language, so a change of language falls back to its first voice. A voice
   * chosen afterwards stays until the language changes again.
   */
  protected readonly voice = linkedSignal(() => this.language().voices[0]);
  /**
   * `previous.value` is what the field held, whether generated or typed, and `sampleText` decides
   * if it may stay. After a switch to English "Mein Name ist Conrad" becomes "My name is Abbi",
   * whereas "Guten Tag" remains.
   */
  protected readonly sample = linkedSignal<string, string>({
    source: () => sampleText('', this.language(), this.voice()),
    computation: (_introduction, previous) => sampleText(previous?.value ?? '', this.language(), this.voice()),
  });

  private readonly settings = computed<WidgetSpeechSettings>(() => ({
    sentencePause: this.pause(),
    speechSpeed: this.speed(),
    voice: this.voice().value,
  }));
  private readonly player = new SpeechPlayer();
  /**
   * The signals are read when the request is made, so the preview uses the choices of that moment.
   */
  protected readonly preview = action(
    () =>
      this.ttsFn()({
        text: this.sample(),
        voice: this.voice().value,
        speed: this.speed(),
        sentenceBoundaryLength: this.pause(),
      }),
    { failure: 'Die Stimme konnte nicht abgespielt werden.', done: (speech) => this.player.play(speech) },
  );

  constructor() {
    // Runs for the first time after `ngOnInit`, so the first values emitted already contain the
    // previous settings.
    effect(() => this.currentSettings.emit(this.settings()));
    // The player is made with `new` and not by Angular, so the component has to clear it.
    inject(DestroyRef).onDestroy(() => this.player.clear());
  }

  ngOnInit(): void {
    const previous = this.previousSettings();
    if (!previous) return;
    this.speed.set(previous.speed);
    this.pause.set(previous.pauseBetweenSentences);
    // A voice that no language has ends as the first voice of the first language, and that
    // replacement is then emitted too.
    const language = languageOfVoice(previous.voice) ?? TtsLanguages[0];
    // The language has to be set before the voice: the other way round the linked signal would
    // drop the stored voice for the language's first one.
    this.language.set(language);
    this.voice.set(language.voices.find(({ value }) => value === previous.voice) ?? language.voices[0]);
  }
}
