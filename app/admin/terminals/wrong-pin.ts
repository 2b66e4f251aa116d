import { HttpErrorResponse } from '@angular/common/http';
import { EMPTY, type MonoTypeOperatorFunction, catchError, throwError } from 'rxjs';

/** The service refuses a wrong PIN with this status. `tell` says so to people, and the stream ends without a value. */
export function onWrongPin<T>(tell: () => void): MonoTypeOperatorFunction<T> {
  return catchError((error: unknown) => {
    if (!(error instanceof HttpErrorResponse) || error.status !== 403) return throwError(() => error);
    tell();
    return EMPTY;
  });
}

/**
 * After several wrong PINs a terminal refuses the right one, too, for a time that the service doesn't tell. Visitors may have
 * typed them. Whoever isn't warned tries on, and has to wait the longer.
 */
export function waitingHint(wrongPins: number): string {
  return wrongPins < 1
    ? ''
    : 'Nach mehreren falschen Eingaben, auch am Terminal selbst, wird für einige Minuten auch die richtige PIN abgelehnt. Ist sie richtig, warten Sie bitte, bevor Sie es wieder versuchen.';
}
