import { signal } from '@angular/core';
import { AsyncSubject, type Observable, catchError, defaultIfEmpty, map, of, tap } from 'rxjs';
import type { AudioContent } from '../../../model/contents/audio-content';
import { fileReference } from '../../../model/mappers/file-reference';
import { BridgeChannel } from './bridge-channel';

/** Sounds, as the learning-path screens ask the application for them. */
export class BridgeAudio {
  private readonly playing = signal<AudioContent | undefined>(undefined);
  /** What plays now because of a learning-path screen. */
  readonly currentlyPlaying = this.playing.asReadonly();

  readonly stopAudio = new BridgeChannel<void, void>();
  /** `url` is the address of a file that isn't uploaded yet. */
  readonly playAudioUrl = new BridgeChannel<{ url: string; volume: number }, unknown>();
  readonly playAudioFileId = new BridgeChannel<{ file: string; volume: number }, unknown>();

  /** Starts at once and answers when the sound has ended, also when it couldn't be played: what follows must not wait for ever. */
  play(audio: AudioContent | undefined): Observable<void> {
    if (!audio) return of(undefined);
    this.stop(this.playing());
    this.playing.set(audio);
    const { file, volume } = audio;
    return this.untilEnd(
      audio,
      file.startsWith('blob')
        ? this.playAudioUrl.request({ url: file, volume })
        : this.playAudioFileId.request({ file: fileReference(file), volume }),
    );
  }

  /** Stops this content only, not what else may be playing. */
  stop(audio: AudioContent | undefined): Observable<void> {
    if (!audio || audio !== this.playing()) return of(undefined);
    return this.untilEnd(audio, this.stopAudio.request());
  }

  /** The mark goes with the answer, whether or not the caller listens; another sound that has started since keeps its own. */
  private untilEnd(audio: AudioContent, answer: Observable<unknown>): Observable<void> {
    const end$ = new AsyncSubject<void>();
    answer
      .pipe(
        catchError((error: unknown) => {
          console.error(error);
          return of(undefined);
        }),
        defaultIfEmpty(undefined),
        map(() => undefined),
        tap(() => this.playing.update((current) => (current === audio ? undefined : current))),
      )
      .subscribe(end$);
    return end$.asObservable();
  }
}
