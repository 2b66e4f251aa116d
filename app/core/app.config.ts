/*
 * Sets up what the application starts with: change detection that merges events and runs, an OAuth
 * client, an HTTP client, and an initializer that hands the client id and the token receivers to
 * the sign-in.
 */
import { provideHttpClient, withInterceptors, withInterceptorsFromDi } from '@angular/common/http';
import { type ApplicationConfig, provideAppInitializer, provideZoneChangeDetection } from '@angular/core';
import { provideRouter } from '@angular/router';
import { provideOAuthClient } from 'angular-oauth2-oidc';
import { initializeOidc } from './identity/initialize-oidc';
import type { OidcOptions } from './identity/oidc-options';
import { APP_NAME } from './user/app-name';

const oidcOptions: OidcOptions = {
  clientId: APP_NAME,
  tokenReceivers: ['adminUrl', 'coreUrl', 'h5pUrl', 'aiUrl'],
};

/**
 * withInterceptorsFromDi is needed for the token: the OAuth library adds it through an interceptor
 * class from dependency injection.
 */
export const appConfig: ApplicationConfig = {
  providers: [
    provideZoneChangeDetection({ eventCoalescing: true, runCoalescing: true }),
    // Nobody receives the token before the configuration has named the services.
    provideOAuthClient({ resourceServer: { sendAccessToken: true, allowedUrls: [] } }),
    provideHttpClient(withInterceptorsFromDi(), withInterceptors([])),
    provideAppInitializer(() => initializeOidc(oidcOptions)),
    provideRouter([]),
  ],
};
