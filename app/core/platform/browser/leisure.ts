import { Injectable, NgZone, inject } from '@angular/core';
import { type Observable, ReplaySubject, race, take, timer } from 'rxjs';
import { outsideZone } from './outside-zone';

/** Milliseconds after which a screen that doesn't say so is taken for complete. */
const LONGEST_WAIT = 5000;

/** For what may be needed later: it must not compete with what is seen of the first screen. */
@Injectable({ providedIn: 'root' })
export class Leisure {
  private readonly hasBegun = new ReplaySubject<void>(1);

  /** Emits once, when the first screen has all its pictures. */
  readonly begins$: Observable<unknown> = race(this.hasBegun, timer(LONGEST_WAIT)).pipe(take(1), outsideZone(inject(NgZone)));

  begin(): void {
    this.hasBegun.next();
  }
}
