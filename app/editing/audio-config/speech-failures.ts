/*
 * Logs a failed speech request and shows staff a toast, choosing between two cases by the class of
 * the error. Only the daily limit goes on to fetch a spoken notice and play it, so in that case
 * the promise settles later.
 */
import { Injectable, inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { AudioService } from '../../core/media/sound/audio.service';
import { TtsLimitReachedError, TtsService } from '../../core/media/sound/tts.service';

/**
 * They stand in only when no second argument is given; a caller that passes one has to supply both
 * texts.
 */
const usualTexts = {
  failure: 'Fehler beim TTS',
  limit: 'Das Tageslimit für TTS wurde erreicht. Bitte versuchen Sie es morgen erneut.',
};

/** Says why a text wasn't spoken. */
@Injectable({ providedIn: 'root' })
export class SpeechFailures {
  private readonly toastService = inject(ToastService);
  private readonly ttsService = inject(TtsService);
  private readonly audioService = inject(AudioService);

  /** That today's speech is used up can also be heard. */
  async explain(error: unknown, { failure, limit } = usualTexts): Promise<void> {
    console.error('Fehler beim TTS', error);
    if (!(error instanceof TtsLimitReachedError)) {
      this.toastService.error(failure, 'Es ist ein unerwarteter Fehler aufgetreten. Bitte versuchen Sie es später erneut.');
      return;
    }
    this.toastService.error('Tageslimit erreicht', limit);
    // The toast is already up by now, so if the notice can't be fetched or played, the promise
    // rejects but the written message has been shown.
    await this.audioService.playAudioFile(await firstValueFrom(this.ttsService.createDailyLimitAudio()), 1);
  }
}
