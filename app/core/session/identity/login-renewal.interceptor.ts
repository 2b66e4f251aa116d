import { HttpErrorResponse, type HttpInterceptorFn } from '@angular/common/http';
import { Injector, inject } from '@angular/core';
import { OAuthModuleConfig, OAuthService } from 'angular-oauth2-oidc';
import { catchError, defer, from, switchMap, throwError } from 'rxjs';
import { PATIENCE, endSilence } from '../../platform/http/silence.interceptor';
import { UserService } from '../current-user/user.service';
import { hasValidAccessToken } from './access-token';

/**
 * Nobody is refused because his token has run out unnoticed, as while his device slept. It is renewed before the request
 * goes out, or when a service refuses it all the same, since the device's clock has been set. The identity client's own
 * interceptor comes after this one, and adds the token.
 */
export const loginRenewalInterceptor: HttpInterceptorFn = (request, next) => {
  const injector = inject(Injector);
  const oauthService = inject(OAuthService);
  const receivers = inject(OAuthModuleConfig).resourceServer.allowedUrls ?? [];
  // Everybody waits for new tokens. When they stay away, the next request asks for them anew.
  if (request.url === oauthService.tokenEndpoint) return next(request).pipe(endSilence(PATIENCE.defaultValue(), request.url));
  const needsToken = receivers.some((url) => request.url.startsWith(url));
  if (!needsToken || !oauthService.getRefreshToken()) return next(request);
  const renewal$ = defer(() => from(oauthService.refreshToken()));
  if (!hasValidAccessToken(oauthService)) {
    // A failure has its own way to be dealt with; this request then fails by itself.
    return renewal$.pipe(
      catchError(() => [undefined]),
      switchMap(() => next(request)),
      catchError((error: unknown) => {
        // His card may have logged him in again while the request was on its way.
        const isLoginBack = error instanceof HttpErrorResponse && error.status === 401 && hasValidAccessToken(oauthService);
        return isLoginBack ? next(request) : throwError(() => error);
      }),
    );
  }
  return next(request).pipe(
    catchError((error: unknown) => {
      const refusal$ = throwError(() => error);
      if (!(error instanceof HttpErrorResponse)) return refusal$;
      if (error.status === 403 && request.method !== 'GET') injector.get(UserService).offerLoginToOwner();
      if (error.status !== 401) return refusal$;
      return renewal$.pipe(
        catchError(() => refusal$),
        switchMap(() => next(request)),
      );
    }),
  );
};
