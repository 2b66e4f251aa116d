import { type NgZone } from '@angular/core';
import { Observable } from 'rxjs';

const INPUT_EVENTS = ['click', 'mousemove', 'keydown', 'touchstart'] as const;

/**
 * What counts as somebody being there: gives the time (milliseconds since the epoch) at once and with every input.
 * It does so outside the zone, since a moving mouse must not have the whole application checked.
 */
export function userActivity(document: Document, zone: NgZone): Observable<number> {
  return new Observable((subscriber) => {
    const report = () => subscriber.next(Date.now());
    // Captured: many tiles and dialogs keep their clicks from bubbling.
    const options = { capture: true, passive: true };
    report();
    zone.runOutsideAngular(() => INPUT_EVENTS.forEach((event) => document.addEventListener(event, report, options)));
    return () => INPUT_EVENTS.forEach((event) => document.removeEventListener(event, report, options));
  });
}
