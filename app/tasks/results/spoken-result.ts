import { DestroyRef, Injectable, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { filter, firstValueFrom, skip } from 'rxjs';
import { AudioOutput } from '../../core/media/sound/audio-output';
import { AudioService } from '../../core/media/sound/audio.service';
import { TtsService } from '../../core/media/sound/tts.service';
import { UserInformationService } from '../../core/media/sound/user-information.service';
import { VolumeService } from '../../core/media/sound/volume.service';
import { AudioStatus } from '../../model/options/audio-status';

/** Tells participants their points, if they want to hear how they did. The sound of the last answer may still play. */
@Injectable()
export class SpokenResult {
  private readonly userInformationService = inject(UserInformationService);
  private readonly ttsService = inject(TtsService);
  private readonly volumeService = inject(VolumeService);
  private readonly output = inject(AudioOutput);
  private readonly destroyRef = inject(DestroyRef);

  private readonly speaking = signal(false);
  readonly isSpeaking = this.speaking.asReadonly();
  private audio?: HTMLAudioElement;
  /** Counts what has been asked for, here or of the audio player, since. */
  private turn = 0;

  constructor() {
    // Whoever starts something else wants to hear that.
    const starts$ = inject(AudioService).currentAudioStatus$.pipe(
      skip(1),
      filter((status) => status === AudioStatus.PLAYING),
      takeUntilDestroyed(),
    );
    starts$.subscribe(() => {
      this.turn++;
      this.audio?.pause();
    });
  }

  /** Replaces what is being said. False when it can only be read. */
  async speak(text: string): Promise<boolean> {
    const turn = ++this.turn;
    try {
      if (!(await firstValueFrom(this.userInformationService.hasAcousticFeedback()))) return false;
      const { ttsSpeed: speed, ttsVoice: voice } = await firstValueFrom(this.userInformationService.getTtsSettings());
      const speech = await firstValueFrom(this.ttsService.createAudioToHear({ text, speed, voice }));
      if (turn === this.turn && !this.destroyRef.destroyed) await this.play(speech);
      return true;
    } catch (error) {
      console.error('The points are shown only', error);
      return false;
    }
  }

  private play(speech: Blob): Promise<void> {
    this.audio?.pause();
    const audio = (this.audio = new Audio(URL.createObjectURL(speech)));
    for (const event of ['play', 'pause', 'ended', 'error']) {
      audio.addEventListener(event, () => audio === this.audio && this.speaking.set(event === 'play'));
    }
    const { gain } = this.output.connect(audio);
    const adjustVolume = () => (gain.value = this.volumeService.volumeBeside(1));
    adjustVolume();
    const volumeChanges = this.volumeService.volumeChange$.subscribe(adjustVolume);
    void this.output.resume();
    this.destroyRef.onDestroy(() => {
      audio.pause();
      volumeChanges.unsubscribe();
      URL.revokeObjectURL(audio.src);
    });
    return audio.play();
  }
}
