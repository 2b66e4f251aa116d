import { HttpErrorResponse } from '@angular/common/http';
import { type MonoTypeOperatorFunction, fromEvent, merge, retry, throwError, timer } from 'rxjs';

/** Seconds between two tries; the last one stays. */
const PAUSES = [2, 5, 15];
/** Enough for a night without a network. */
const TRIES = 2400;

/**
 * Sends a request again until it gets through, for what people have written and nobody can write again. An answer of the
 * service, be it a refusal, ends the tries.
 */
export function untilConnected<T>(tries = TRIES, isTemporary = isUnreachable): MonoTypeOperatorFunction<T> {
  return retry({
    count: tries,
    delay: (error: unknown, count) =>
      isTemporary(error)
        ? merge(timer((PAUSES[count - 1] ?? PAUSES[PAUSES.length - 1]) * 1000), fromEvent(window, 'online'))
        : throwError(() => error),
  });
}

/** The service is there, and gives nothing. */
export function isRefused(error: unknown): error is HttpErrorResponse {
  return error instanceof HttpErrorResponse && !isUnreachable(error);
}

/** No network, or a service that is just being restarted. */
export function isUnreachable(error: unknown): boolean {
  return error instanceof HttpErrorResponse && [0, 502, 503, 504].includes(error.status);
}
