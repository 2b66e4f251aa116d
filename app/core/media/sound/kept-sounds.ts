import { Injectable, inject } from '@angular/core';
import { type Observable, of, tap } from 'rxjs';
import { CoreHttpService } from '../../platform/http/core-http.service';

/** Bytes: room for the voices of many boards. */
const ROOM = 30_000_000;

/** Sounds that lie ready: people speak by their boards, also where there is no network. Browsers needn't keep any. */
@Injectable({ providedIn: 'root' })
export class KeptSounds {
  private readonly coreHttpService = inject(CoreHttpService);
  /** By file. Those that were wanted last stand last. */
  private readonly sounds = new Map<string, Blob>();

  load(file: string): Observable<Blob> {
    const kept = this.sounds.get(file);
    if (!kept) return this.coreHttpService.getBlobResponse(this.coreHttpService.createAudioUrl(file));
    this.keep(file, kept);
    return of(kept);
  }

  /** For whoever may want to hear it soon. */
  fetch(file: string): Observable<Blob> {
    return this.load(file).pipe(tap((sound) => this.keep(file, sound)));
  }

  /** For one that can't be played, so that the next try asks anew: a service under repair may answer with a page. */
  forget(sound: Blob): void {
    for (const [file, kept] of this.sounds) if (kept === sound) this.sounds.delete(file);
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
