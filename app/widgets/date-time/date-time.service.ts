import { DOCUMENT, Injectable, NgZone, type WritableSignal, inject } from '@angular/core';
import type { Dayjs } from 'dayjs';
import { type Subscription, defer, fromEvent, merge, repeat, share, startWith, timer } from 'rxjs';
import { outsideZone } from '../../core/platform/browser/outside-zone';
import type { DateTimeTypeSettings } from '../../model/widgets/date-time-settings';
import { DateFactory } from './date-factory';
import { fillTranscription } from './transcription';

@Injectable({ providedIn: 'root' })
export class DateTimeService {
  private readonly dateFactory = inject(DateFactory);

  /** One timer for all clocks, so that they change together: as a second begins, and when somebody looks again. */
  private readonly seconds$ = merge(
    defer(() => timer(1000 - (Date.now() % 1000))).pipe(repeat()),
    fromEvent(inject(DOCUMENT), 'visibilitychange'),
  ).pipe(outsideZone(inject(NgZone)), share());

  /**
   * Keeps the target at the present time of a zone until the subscription is ended. Timers are slowed in tabs that nobody
   * sees and stand still while a machine sleeps: the clock is read again each time.
   */
  createTimezoneInterval(timezone: string, target: WritableSignal<Dayjs>): Subscription {
    return this.seconds$.pipe(startWith(undefined)).subscribe(() => target.set(this.dateFactory.now(timezone)));
  }

  /** What a widget with these settings says at this moment. */
  createTtsText(timezone: string, typeSettings: DateTimeTypeSettings): string {
    return fillTranscription(typeSettings, this.dateFactory.now(timezone));
  }
}
