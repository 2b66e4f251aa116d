import { HttpContextToken, HttpErrorResponse, HttpEventType, type HttpInterceptorFn } from '@angular/common/http';
import { NgZone, inject } from '@angular/core';
import { type MonoTypeOperatorFunction, Observable, filter, throwError, timeout } from 'rxjs';

/** Seconds that a service may be silent before or within its answer. */
export const PATIENCE = new HttpContextToken(() => 20);
/** Seconds in which an exercise is copied or stored, with all its pictures and videos. */
export const EXERCISE_PATIENCE = 60;

/** Services count these anew for whoever asks: what people have touched, and what files take up. */
const COUNTED = /\/(statistics|storage-statistics|files\/usages)\b|includePanelStatistics=true/;
const COUNTING_PATIENCE = 300;

/** Fails as if there were no connection when nothing comes for so many seconds. */
export function endSilence<T>(seconds: number, url?: string): MonoTypeOperatorFunction<T> {
  return timeout({ each: seconds * 1000, with: () => throwError(() => new HttpErrorResponse({ url, statusText: 'No answer' })) });
}

/**
 * Ends a reading request whose answer stays away or stops half-way: all who need the same record wait for it, and a
 * terminal has nobody who would reload its page. An answer that keeps coming may take as long as it likes.
 */
export const silenceInterceptor: HttpInterceptorFn = (request, next) => {
  if (request.method !== 'GET') return next(request);
  const zone = inject(NgZone);
  const patience = COUNTED.test(request.urlWithParams) ? COUNTING_PATIENCE : request.context.get(PATIENCE);
  const answer = next(request.clone({ reportProgress: true })).pipe(
    endSilence(patience, request.urlWithParams),
    filter(({ type }) => type === HttpEventType.Response || request.reportProgress),
  );
  return new Observable((subscriber) => {
    // The progress of an answer is no reason to check the whole page.
    const tell = NgZone.isInAngularZone() ? (news: () => void) => zone.run(news) : (news: () => void) => news();
    return zone.runOutsideAngular(() =>
      answer.subscribe({
        next: (event) => tell(() => subscriber.next(event)),
        error: (error: unknown) => tell(() => subscriber.error(error)),
        complete: () => tell(() => subscriber.complete()),
      }),
    );
  });
};
