/*
 * Records speech at the touch of a button and emits the recognised words through `heard`. The
 * state goes from silent to listening to writing and back to silent; if writing fails it becomes
 * unheard, and the next touch sends the same recording again. `listen` waits until the recording
 * has finished, whether by a touch, the time limit or the end of the component, and then calls
 * `write`. As much can happen during each wait, `attempt` and `isClosed` are checked afterwards.
 */
import { ChangeDetectionStrategy, Component, DestroyRef, computed, inject, output, signal } from '@angular/core';
import { firstValueFrom, timeout } from 'rxjs';
import { showFailure } from '../../core/dialogs/toast/request-failure';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { Recording } from '../../interaction/voice/recording';
import { SpeechRecognitionService } from '../../interaction/voice/speech-recognition.service';
import { IconComponent } from '../../shell/icon/icon.component';

/** Milliseconds. Somebody may have forgotten that the microphone is on. */
const LONGEST_RECORDING = 120_000;
/** Longer (milliseconds) nobody waits for his words. */
const PATIENCE = 20_000;

/**
 * The keys are the possible states: the type of `state` is derived from them, so a new state needs
 * its look here.
 */
const looks = {
  silent: { icon: 'mic', text: 'Antwort sprechen' },
  listening: { icon: 'mic_red', text: 'Aufnahme beenden' },
  writing: { icon: 'progress', text: 'Wird aufgeschrieben …' },
  unheard: { icon: 'replay', text: 'Aufnahme noch einmal senden' },
};

/** Writes down what somebody says who doesn't like to type, or can't. */
@Component({
  selector: 'frontend-dictation',
  imports: [IconComponent],
  template: `
    <button type="button" [class]="state()" [attr.aria-disabled]="state() === 'writing'" (click)="$event.stopPropagation(); toggle()">
      <frontend-icon [name]="look().icon" [size]="36" />
      <span aria-live="polite">{{ look().text }}</span>
    </button>
  `,
  styles: `
    :host {
      grid-area: 3 / 2;
      padding-top: var(--space);
    }
    button {
      display: flex;
      align-items: center;
      justify-content: center;
      gap: var(--space);
      width: 100%;
      min-height: var(--target-board);
      padding: 0 var(--space-2);
      border: 2px solid var(--outline);
      border-radius: var(--radius);
      background: var(--surface);
      font-size: var(--font-size-large);
    }
    .listening {
      border-color: var(--danger-dark);
      background: var(--danger-tint);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DictationComponent {
  private readonly speechRecognitionService = inject(SpeechRecognitionService);
  private readonly toastService = inject(ToastService);

  /** What somebody has said. */
  readonly heard = output<string>();

  protected readonly state = signal<keyof typeof looks>('silent');
  protected readonly look = computed(() => looks[this.state()]);
  readonly isListening = computed(() => this.state() === 'listening');
  readonly isWriting = computed(() => this.state() === 'writing');

  /**
   * Kept after a failure so that it can be sent again, until the next `listen` forgets it.
   */
  private recording?: Recording;
  /** Tells the last wish to speak from those before it. */
  private attempt?: symbol;
  private isClosed = false;

  constructor() {
    inject(DestroyRef).onDestroy(() => {
      this.isClosed = true;
      this.stop();
    });
  }

  /**
   * While writing, a touch does nothing. That has to be settled here, since `aria-disabled`
   * doesn't keep clicks from arriving.
   */
  protected toggle(): void {
    if (this.isListening()) this.stop();
    else if (this.state() === 'unheard') void this.write();
    else if (this.state() === 'silent') void this.listen();
  }

  /**
   * A running recording is only told to end; `listen` then goes on and changes the state. Without
   * one, the pending attempt is made void.
   */
  stop(): void {
    if (this.recording) return this.recording.stop();
    // The browser may still be asking whether the microphone can be used.
    this.attempt = undefined;
    this.state.set('silent');
  }

  private async listen(): Promise<void> {
    const attempt = (this.attempt = Symbol());
    // Otherwise a `stop` during the browser's question would reach the old recording instead of
    // calling off this attempt.
    this.recording = undefined;
    this.state.set('listening');
    try {
      const recording = await Recording.start();
      // Somebody may touch the button three times while the browser asks: on, off, on. The first
      // start then finds the symbol of the second and ends its recording.
      if (attempt !== this.attempt) return recording.stop();
      this.recording = recording;
    } catch (error) {
      if (attempt !== this.attempt) return;
      this.state.set('silent');
      showFailure(this.toastService, 'Das Mikrofon kann nicht benutzt werden.', error);
      return;
    }
    const timer = setTimeout(() => this.stop(), LONGEST_RECORDING);
    await this.recording.finished;
    // Left running, the timer could cut off a later recording.
    clearTimeout(timer);
    if (!this.isClosed) await this.write();
  }

  private async write(): Promise<void> {
    if (!this.recording) return;
    this.state.set('writing');
    try {
      // The promise can be awaited again, so a second sending gets the same result. Running out of
      // patience throws and leads to the state unheard.
      const text$ = this.speechRecognitionService.recognise(await this.recording.finished).pipe(timeout(PATIENCE));
      const text = (await firstValueFrom(text$)).trim();
      // Angular throws when an output emits after its component was destroyed.
      if (this.isClosed) return;
      if (text) this.heard.emit(text);
      else this.toastService.info('Nichts verstanden', 'Bitte sprechen Sie noch einmal.');
      this.state.set('silent');
    } catch (error) {
      // The recording is still there.
      this.state.set('unheard');
      showFailure(this.toastService, 'Die Aufnahme konnte nicht aufgeschrieben werden.', error);
    }
  }
}
