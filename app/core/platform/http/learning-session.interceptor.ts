import type { HttpInterceptorFn, HttpRequest } from '@angular/common/http';
import { inject } from '@angular/core';
import { catchError, throwError } from 'rxjs';
import { AppConfigService } from '../config/app-config.service';
import { LearningSessionKey } from './learning-session-key';
import { isRefused } from './until-connected';

/** What counts towards a learning session: page views, answers to tasks, and the session's own end. */
const SESSION_REQUESTS: Readonly<Record<string, RegExp>> = {
  POST: /^(learningpath\/progress\/page\/\d+|(multiple-choice|(category-assignment|labeling|ordering|spot-the-errors|h5p)-task)\/guesses(\/multiple)?)$/,
  DELETE: /^learningpath\/progress\/session$/,
};

/** Tells the core service to which open learning session a request belongs. */
export const learningSessionInterceptor: HttpInterceptorFn = (request, next) => {
  // Nothing may ask for the configuration before its own file has arrived, which has a relative address.
  if (!request.url.startsWith('http')) return next(request);
  const path = corePath(request, inject(AppConfigService).getAppConfig().coreUrl);
  if (path === undefined || !SESSION_REQUESTS[request.method]?.test(path)) return next(request);
  const current = inject(LearningSessionKey);
  const { value: key } = current;
  if (!key) return next(request);
  return next(request.clone({ setHeaders: { 'X-Learning-Session': key } })).pipe(
    catchError((error: unknown) => {
      // The service may have ended it with the next one. Answers belong to a protocol, too, and reach at least that.
      const isLate = key !== current.value && path.includes('/guesses');
      return isLate && isRefused(error) ? next(request) : throwError(() => error);
    }),
  );
};

function corePath({ url }: HttpRequest<unknown>, coreUrl: string | undefined): string | undefined {
  return coreUrl && url.startsWith(coreUrl) ? url.slice(coreUrl.length) : undefined;
}
