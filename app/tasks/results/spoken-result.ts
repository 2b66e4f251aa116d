import { DestroyRef, Injectable, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { filter, firstValueFrom, skip } from 'rxjs';
import { AudioOutput } from '../../core/media/sound/audio-output';
import { AudioService } from '../../core/media/sound/audio.service';
import { PlayingSounds } from '../../core/media/sound/playing-sounds';
import { TtsService } from '../../core/media/sound/tts.service';
import { PATIENCE } from '../../core/media/sound/until-heard';
import { UserInformationService } from '../../core/media/sound/user-information.service';
import { KeptSounds } from '../../core/media/sound/kept-sounds';
import { VolumeService } from '../../core/media/sound/volume.service';
import { AudioStatus } from '../../model/options/audio-status';

/** Tells participants their points, if they want to hear how they did. The sound of the last answer may still play. */
@Injectable()
export class SpokenResult {
  private readonly userInformationService = inject(UserInformationService);
  private readonly ttsService = inject(TtsService);
  private readonly keptSounds = inject(KeptSounds);
  private readonly volumeService = inject(VolumeService);
  private readonly output = inject(AudioOutput);
  private readonly destroyRef = inject(DestroyRef);

  private readonly speaking = signal(false);
  /** Also while the speech is still on its way. */
  readonly isSpeaking = this.speaking.asReadonly();
  private sounds?: PlayingSounds;
  /** Counts what has been asked for, here or of the audio player, since. */
  private turn = 0;

  constructor() {
    // Whoever starts something else wants to hear that.
    const starts$ = inject(AudioService).currentAudioStatus$.pipe(
      skip(1),
      filter((status) => status === AudioStatus.PLAYING),
      takeUntilDestroyed(),
    );
    starts$.subscribe(() => this.silence());
    this.destroyRef.onDestroy(() => this.silence());
  }

  /** Replaces what is being said. False when it can only be read. */
  async speak(text: string): Promise<boolean> {
    this.silence();
    const { turn } = this;
    this.speaking.set(true);
    let isHeard = false;
    // Scans and music go on without speech that doesn't come. It may still do so.
    const waiting = setTimeout(() => turn === this.turn && this.speaking.set(false), PATIENCE);
    try {
      if (!(await firstValueFrom(this.userInformationService.hasAcousticFeedback()))) return false;
      const { ttsSpeed: speed, ttsVoice: voice } = await firstValueFrom(this.userInformationService.getTtsSettings());
      const file = await firstValueFrom(this.ttsService.createAudioToHear({ text, speed, voice }));
      if (!(await this.output.resume())) return false;
      const speech = await this.output.context.decodeAudioData(await file.arrayBuffer()).catch((error: unknown) => {
        this.keptSounds.forget(file);
        throw error;
      });
      isHeard = turn === this.turn;
      if (isHeard) {
        this.speaking.set(true);
        this.play(speech);
      }
      return true;
    } catch (error) {
      console.error('The points are shown only', error);
      return false;
    } finally {
      clearTimeout(waiting);
      if (!isHeard && turn === this.turn) this.speaking.set(false);
    }
  }

  /** By the output that a touch has woken: Safari refuses elements that start by themselves. */
  private play(speech: AudioBuffer): void {
    const { context } = this.output;
    const gain = context.createGain();
    gain.connect(context.destination);
    const adjustVolume = () => (gain.gain.value = this.volumeService.volumeBeside(1));
    adjustVolume();
    const volumeChanges = this.volumeService.volumeChange$.subscribe(adjustVolume);
    this.destroyRef.onDestroy(() => volumeChanges.unsubscribe());
    const sounds = (this.sounds = new PlayingSounds(context, gain, [speech]));
    void sounds.ended.then(() => sounds === this.sounds && this.speaking.set(false));
    sounds.play();
  }

  private silence(): void {
    this.turn++;
    this.sounds?.stop();
    this.sounds = undefined;
    this.speaking.set(false);
  }
}
