import { Injectable, inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import type { TranscriptionData } from '../../../model/contents/audio-content';
import { ToastService } from '../../dialogs/toast/toast.service';
import { TtsService, toSpeechFile } from './tts.service';

/** A sound; only one that was spoken from a text has a transcription. */
interface Sound {
  transcriptionData?: TranscriptionData | null;
}

export interface SoundInPlace {
  sound: Sound | null | undefined;
  /** Puts new speech in the sound's place. */
  take(speech: File, transcription: TranscriptionData): unknown;
}

/** What speech is to say once it is saved. New speech comes with a transcription of its own, for which nothing is noted. */
const newWords = new WeakMap<TranscriptionData, string>();

/** Speech that said something else than its text when somebody began to type. */
const ownSentences = new WeakSet<TranscriptionData>();

/**
 * For whoever replaces a text, once it has been written: speech that says exactly the old text is to say the new one, also
 * beside other texts, each on lines of its own. Recordings, chosen files and sentences of one's own stay.
 */
export function followText({ transcriptionData }: Sound, oldText: string | undefined, newText: string): void {
  if (!transcriptionData) return;
  const known = newWords.get(transcriptionData);
  if (!oldText && known === undefined) return;
  const lines = `\n${known ?? transcriptionData.text}\n`;
  const oldLines = `\n${oldText ?? ''}\n`;
  if (lines.includes(oldLines)) newWords.set(transcriptionData, lines.replace(oldLines, () => `\n${newText}\n`).slice(1, -1));
}

/** The same with each key that somebody types: a sentence of one's own stays, though the text may be the same for a moment. */
export function followTyping(sound: Sound, oldText: string | undefined, newText: string): void {
  const { transcriptionData } = sound;
  if (!transcriptionData || ownSentences.has(transcriptionData)) return;
  followText(sound, oldText, newText);
  if (!newWords.has(transcriptionData)) ownSentences.add(transcriptionData);
}

/** A copy is still to say the same as its original. */
export function copyNewWords({ transcriptionData }: Sound, copy: Sound): void {
  const words = transcriptionData && newWords.get(transcriptionData);
  if (typeof words === 'string' && copy.transcriptionData) newWords.set(copy.transcriptionData, words);
}

/** What speech says, or will say once it is saved. */
export function wordsOf(sound: Sound | null | undefined): string | undefined {
  const transcription = sound?.transcriptionData;
  return transcription ? newWords.get(transcription) || transcription.text : undefined;
}

/** People hear what stands there: when contents are saved, it speaks the texts that have changed. */
@Injectable({ providedIn: 'root' })
export class SpeechRenewal {
  private readonly ttsService = inject(TtsService);
  private readonly toastService = inject(ToastService);

  /** With the voice of the old speech. Never fails, so that everything else is saved; staff read what is still to be spoken. */
  async renew(sounds: readonly SoundInPlace[]): Promise<void> {
    const missing = await Promise.all(sounds.map((each) => this.speakAnew(each)));
    const texts = missing.flatMap((text) => (text ? `„${text}“` : []));
    if (!texts.length) return;
    const detail = `Zu hören ist dort noch der alte Text. Bitte versprachlichen Sie neu: ${texts.join(', ')}`;
    this.toastService.warn('Neuer Text noch nicht gesprochen', detail, 20_000);
  }

  /** Gives the text that could not be spoken. */
  private async speakAnew({ sound, take }: SoundInPlace): Promise<string | undefined> {
    const old = sound?.transcriptionData;
    const text = old && newWords.get(old);
    if (!text || text === old.text || !this.ttsService.isValidText(text)) return undefined;
    const transcription = { ...old, text };
    try {
      const speech = await firstValueFrom(this.ttsService.createTTSAudio(transcription));
      await take(toSpeechFile(speech, text), transcription);
      return undefined;
    } catch (error) {
      console.error(error);
      return text;
    }
  }
}
