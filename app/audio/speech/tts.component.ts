import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  type ElementRef,
  type OnInit,
  computed,
  effect,
  inject,
  input,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { FormsModule } from '@angular/forms';
import { Button } from 'primeng/button';
import { SelectButton } from 'primeng/selectbutton';
import { Textarea } from 'primeng/textarea';
import { EMPTY, type Observable, catchError, ignoreElements, map, of, takeUntil, tap, throwError } from 'rxjs';
import { PanelNameService } from '../../core/boards/panel-name.service';
import { action } from '../../core/dialogs/action';
import type { SpokenText } from '../../core/media/sound/spoken-text';
import { AudioService } from '../../core/media/sound/audio.service';
import { TtsLimitReachedError, TtsService } from '../../core/media/sound/tts.service';
import type { TranscriptionData } from '../../model/contents/audio-content';
import { defaultTtsVoice } from '../../model/options/defaults';
import { languageOfVoice } from '../../model/options/tts-languages';
import { markLineEnds, mergeEdit, withoutMarkers } from './line-end-markers';
import { SpeechPlayer } from './speech-player';
import { SpeedSelectionComponent } from './speed-selection.component';
import { VoiceSelectionComponent } from './voice-selection.component';

type TextMode = 'own-text' | 'panel-name';

const failureDetail = 'Es ist ein unerwarteter Fehler aufgetreten. Bitte versuchen Sie es später erneut.';

/** Milliseconds; by then a dialog that has come to a standstill has given the focus to its first field. */
const focusDelay = 300;

/** Makes speech of a text, to listen to first. Where only settings are wanted, it makes none. */
@Component({
  selector: 'frontend-tts',
  imports: [Button, FormsModule, SelectButton, SpeedSelectionComponent, Textarea, VoiceSelectionComponent],
  templateUrl: './tts.component.html',
  styleUrl: './tts.component.css',
  host: { class: 'dialog-body' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TtsComponent implements OnInit {
  private readonly ttsService = inject(TtsService);
  private readonly audioService = inject(AudioService);
  private readonly destroyRef = inject(DestroyRef);

  /** Offers to speak the panel's name. */
  readonly panelMode = input(false);
  /** Each event applies what is set. */
  readonly apply$ = input.required<Observable<unknown>>();
  /** Each event ends the preview. */
  readonly stop$ = input.required<Observable<unknown>>();
  readonly createAudioFile = input(true);
  readonly initialTranscription = input<string>();
  readonly initialVoice = input<string>();
  readonly initialSpeed = input<number>();
  /** Begins with the panel's name. */
  readonly initialPanelNameTranscription = input(false);
  /** Off where the text is only one of many things on the screen. */
  readonly focusAtStart = input(true);

  readonly ttsAudioApplied = output<SpokenText>();
  readonly ttsSettingsApplied = output<TranscriptionData>();
  /** Whether there is something to speak. */
  readonly hasValidData = output<boolean>();

  protected readonly textModes: { label: string; value: TextMode }[] = [
    { label: 'Eigener Text', value: 'own-text' },
    { label: 'Tastenname', value: 'panel-name' },
  ];
  protected readonly textMode = signal<TextMode>('own-text');
  protected readonly voice = signal(defaultTtsVoice);
  protected readonly speed = signal(1);
  protected readonly direction = signal<'ltr' | 'rtl'>('ltr');
  /** With markers at the ends of its lines. */
  private readonly ownText = signal('');
  private readonly panelName = toSignal(inject(PanelNameService).name$);
  protected readonly shownText = computed(() => (this.textMode() === 'panel-name' ? (this.panelName() ?? '') : this.ownText()));
  private readonly transcription = computed<TranscriptionData>(() => ({
    text: withoutMarkers(this.shownText()),
    voice: this.voice(),
    speed: this.speed(),
  }));

  private readonly area = viewChild.required<ElementRef<HTMLTextAreaElement>>('area');
  protected readonly player = new SpeechPlayer();
  private focusTimer?: ReturnType<typeof setTimeout>;
  /** What was listened to last; it needn't be spoken again. */
  private spoken?: { transcription: TranscriptionData; speech: Blob };

  protected readonly preview = action(() => this.speak().pipe(takeUntil(this.stop$())), {
    failure: { summary: 'Fehler bei TTS', detail: failureDetail },
    done: (speech) => this.player.play(speech),
  });
  private readonly apply = action(() => this.createResult(), {
    failure: { summary: 'Fehler bei Versprachlichung', detail: failureDetail },
    done: (result) => this.ttsAudioApplied.emit(result),
  });
  readonly isApplying = this.apply.isRunning;

  constructor() {
    this.destroyRef.onDestroy(() => this.player.clear());
    effect(() => this.hasValidData.emit(this.shownText() !== ''));
  }

  ngOnInit(): void {
    const voice = this.initialVoice() || localStorage.getItem('ttsVoice') || '';
    this.voice.set(languageOfVoice(voice) ? voice : defaultTtsVoice);
    const speed = this.initialSpeed() ?? 1;
    this.speed.set(speed >= 0.5 && speed <= 1.5 ? speed : 1);
    if (this.panelMode() && this.initialPanelNameTranscription()) this.textMode.set('panel-name');
    this.ownText.set(markLineEnds(this.initialTranscription() ?? ''));

    this.apply$()
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe(() => (this.createAudioFile() ? this.apply.run() : this.tellSettings()));
    this.stop$()
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe(() => this.player.pause());
    if (this.focusAtStart()) this.focusText();
    this.destroyRef.onDestroy(() => clearTimeout(this.focusTimer));
  }

  /** In a moment. */
  focusText(): void {
    clearTimeout(this.focusTimer);
    this.focusTimer = setTimeout(() => this.area().nativeElement.focus(), focusDelay);
  }

  /** Somebody has written something that closing would lose. */
  hasChanges(): boolean {
    return withoutMarkers(this.ownText()) !== (this.initialTranscription() ?? '').replaceAll('\r\n', '\n');
  }

  /** Where only settings are wanted, each choice counts at once: closing asks before it is lost. */
  protected tellSettings(): void {
    if (!this.createAudioFile()) this.ttsSettingsApplied.emit(this.transcription());
  }

  protected edit(event?: Event): void {
    // An accent or a character of several keys that is still being written would be torn apart.
    if ((event as InputEvent | undefined)?.isComposing) return;
    const area = this.area().nativeElement;
    const { text, selection } = mergeEdit(this.ownText(), { text: area.value, selection: [area.selectionStart, area.selectionEnd] });
    this.ownText.set(text);
    // Otherwise left alone: the browser forgets what could be undone.
    if (area.value === text) return;
    area.value = text;
    area.setSelectionRange(...selection);
  }

  /** Markers are for the eye only. */
  protected copy(event: ClipboardEvent): void {
    const area = this.area().nativeElement;
    const { selectionStart, selectionEnd } = area;
    if (selectionStart === selectionEnd) return;
    event.preventDefault();
    event.clipboardData?.setData('text/plain', withoutMarkers(area.value.slice(selectionStart, selectionEnd)));
    if (event.type !== 'cut') return;
    area.setRangeText('');
    this.edit();
  }

  protected playPreview(): void {
    if (this.transcription().text) this.preview.run();
  }

  private createResult(): Observable<SpokenText> {
    const transcription = this.transcription();
    const isAutomaticTransitionAudio = this.textMode() === 'panel-name';
    if (!transcription.text) return EMPTY;
    return this.requestSpeech(transcription).pipe(
      // Those who are at their limit have been told.
      catchError((error: unknown) => (error instanceof TtsLimitReachedError ? EMPTY : throwError(() => error))),
      map((speech) => {
        const audio = new File([speech], this.ttsService.getFileName(transcription.text), { type: 'audio/mpeg' });
        return { audio, isAutomaticTransitionAudio, transcription };
      }),
    );
  }

  private speak(): Observable<Blob> {
    return this.requestSpeech(this.transcription()).pipe(
      catchError((error: unknown) => {
        if (!(error instanceof TtsLimitReachedError)) return throwError(() => error);
        // To be heard only; it must never be taken for the speech.
        return this.ttsService.createDailyLimitAudio().pipe(
          tap((notice) => void this.audioService.playAudioFile(notice, 1).catch(() => undefined)),
          ignoreElements(),
        );
      }),
    );
  }

  private requestSpeech(transcription: TranscriptionData): Observable<Blob> {
    const { spoken } = this;
    const isKnown = spoken && (['text', 'voice', 'speed'] as const).every((key) => spoken.transcription[key] === transcription[key]);
    if (isKnown) return of(spoken.speech);
    return this.ttsService.createTTSAudio(transcription).pipe(tap((speech) => (this.spoken = { transcription, speech })));
  }
}
