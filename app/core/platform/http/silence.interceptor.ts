import { HttpContextToken, HttpErrorResponse, HttpEventType, type HttpInterceptorFn } from '@angular/common/http';
import { NgZone, inject } from '@angular/core';
import { Observable, filter, throwError, timeout } from 'rxjs';

/** Seconds that a service may be silent before or within its answer. */
export const PATIENCE = new HttpContextToken(() => 20);

/**
 * Ends a reading request whose answer stays away or stops half-way: all who need the same record wait for it, and a
 * terminal has nobody who would reload its page. An answer that keeps coming may take as long as it likes.
 */
export const silenceInterceptor: HttpInterceptorFn = (request, next) => {
  if (request.method !== 'GET') return next(request);
  const zone = inject(NgZone);
  const silence = () => throwError(() => new HttpErrorResponse({ url: request.urlWithParams, statusText: 'No answer' }));
  const answer = next(request.clone({ reportProgress: true })).pipe(
    timeout({ each: request.context.get(PATIENCE) * 1000, with: silence }),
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
