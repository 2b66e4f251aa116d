import { Injectable, inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import type { TranscriptionData } from '../../../model/contents/audio-content';
import { ToastService } from '../../dialogs/toast/toast.service';
import { TtsService, toSpeechFile } from './tts.service';

/** A text as it was when the sound came, and as it is now. Empty: there was none yet, or there is none any more. */
export type TextChange = readonly [before: string, now: string];

export interface SoundInPlace {
  /** Only one that was spoken from a text has a transcription. */
  sound: { transcriptionData?: TranscriptionData | null } | null | undefined;
  /** What people can read beside it. */
  texts: readonly TextChange[];
  /** Puts new speech in the sound's place. */
  take(speech: File, transcription: TranscriptionData): unknown;
}

/**
 * Speech that says the former texts, each on lines of its own, is to say the present ones; a new text takes the place of one that
 * has gone. Sentences of one's own stay.
 */
function wordsNow(spoken: string, texts: readonly TextChange[]): string {
  const added = texts.flatMap(([before, now]) => (before ? [] : now || []));
  // Long ones first: a short one may be the same as a line of theirs.
  const former = texts.filter(([before]) => before).sort(([a], [b]) => b.length - a.length);
  return former
    .reduce((lines, [before], index) => lines.replace(`\n${before}\n`, `\n\uFFFF${index}\uFFFF\n`), `\n${spoken}\n`)
    .replace(/\uFFFF(\d+)\uFFFF\n/g, (_, index: string) => {
      const text = former[Number(index)][1] || added.shift();
      return text ? `${text}\n` : '';
    })
    .slice(1, -1);
}

/** What speech says once it is saved. When all its texts have gone it stays as it is. */
export function wordsOf({ sound, texts }: Pick<SoundInPlace, 'sound' | 'texts'>): string | undefined {
  const spoken = sound?.transcriptionData?.text;
  return spoken && (wordsNow(spoken, texts) || spoken);
}

/** People hear what stands there: when contents are saved, it speaks the texts that have changed. */
@Injectable({ providedIn: 'root' })
export class SpeechRenewal {
  private readonly ttsService = inject(TtsService);
  private readonly toastService = inject(ToastService);

  /**
   * With the voice of the old speech. Never fails, so that everything else is saved; staff read what is still to be spoken.
   * @param isLastTry the former texts go with their editor. What could not be spoken is noted as the sound's text all the same: the
   * speech window begins with it, and the sound follows the next text.
   */
  async renew(sounds: readonly SoundInPlace[], isLastTry = false): Promise<void> {
    const missing = await Promise.all(sounds.map((each) => this.speakAnew(each, isLastTry)));
    const texts = missing.flatMap((text) => (text ? `„${text}“` : []));
    if (!texts.length) return;
    const detail = `Zu hören ist dort noch der alte Text. Bitte versprachlichen Sie neu: ${texts.join(', ')}`;
    this.toastService.warn('Neuer Text noch nicht gesprochen', detail, 20_000);
  }

  /** Gives the text that could not be spoken. */
  private async speakAnew(place: SoundInPlace, isLastTry: boolean): Promise<string | undefined> {
    const old = place.sound?.transcriptionData;
    const text = wordsOf(place);
    if (!old || !text || text === old.text || !this.ttsService.isValidText(text)) return undefined;
    const transcription = { ...old, text };
    try {
      const speech = await firstValueFrom(this.ttsService.createTTSAudio(transcription));
      await place.take(toSpeechFile(speech, text), transcription);
      return undefined;
    } catch (error) {
      console.error(error);
      if (isLastTry) old.text = text;
      return text;
    }
  }
}
