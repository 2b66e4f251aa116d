import { Injectable, inject } from '@angular/core';
import { type Observable, defer, of, tap } from 'rxjs';
import { CoreHttpService } from '../../platform/http/core-http.service';

/** Bytes: room for the voices of many boards. */
const ROOM = 30_000_000;

/** Sounds that lie ready: people speak by their boards, also where there is no network. Browsers needn't keep any. */
@Injectable({ providedIn: 'root' })
export class KeptSounds {
  private readonly coreHttpService = inject(CoreHttpService);
  /** By file, or by what was to be spoken. Those that were wanted last stand last. */
  private readonly sounds = new Map<string, Blob>();

  load(file: string): Observable<Blob> {
    return this.kept(file) ?? this.coreHttpService.getBlobResponse(this.coreHttpService.createAudioUrl(file));
  }

  /** What was spoken lately isn't spoken anew: at a terminal all visitors share one daily limit. */
  speakOnce(request: object, speak: () => Observable<Blob>): Observable<Blob> {
    const key = JSON.stringify(request);
    return defer(() => this.kept(key) ?? speak().pipe(tap((speech) => this.keep(key, speech))));
  }

  /** For whoever may want to hear it soon. */
  fetch(file: string): Observable<Blob> {
    return this.load(file).pipe(tap((sound) => this.keep(file, sound)));
  }

  /** For one that can't be played, so that the next try asks anew: a service under repair may answer with a page. */
  forget(sound: Blob): void {
    for (const [file, kept] of this.sounds) if (kept === sound) this.sounds.delete(file);
  }

  private kept(key: string): Observable<Blob> | undefined {
    const sound = this.sounds.get(key);
    if (!sound) return undefined;
    this.keep(key, sound);
    return of(sound);
  }

  private keep(file: string, sound: Blob): void {
    if (sound.size > ROOM) return; // it would push out all others, and then itself
    this.sounds.delete(file);
    this.sounds.set(file, sound);
    let excess = [...this.sounds.values()].reduce((sum, { size }) => sum + size, -ROOM);
    for (const [oldest, { size }] of this.sounds) {
      if (excess <= 0) return;
      this.sounds.delete(oldest);
      excess -= size;
    }
  }
}
