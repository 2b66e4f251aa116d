/*
 * Puts together the injector the application starts with: change detection, error handling, login,
 * HTTP, routing and the values behind several tokens. Some of those values are functions that
 * import a dialog, component or service when somebody calls them, so the code that asks for the
 * token needn't import the class behind it. The order of entries counts in two ways: the later
 * provider of the same token wins, and interceptors run in the order in which they are listed.
 */
import { Location } from '@angular/common';
import { provideHttpClient, withInterceptors, withInterceptorsFromDi } from '@angular/common/http';
import {
  type ApplicationConfig,
  ErrorHandler,
  LOCALE_ID,
  type Type,
  provideAppInitializer,
  provideZoneChangeDetection,
} from '@angular/core';
import { provideRouter, withComponentInputBinding, withPreloading, withRouterConfig } from '@angular/router';
import { OAuthService, provideOAuthClient } from 'angular-oauth2-oidc';
import { AppErrorHandler } from './app-error-handler';
import { AppRoutes } from './app.routes';
import { MultiPanelEditDialogOpener } from './board-editor/multi-edit/multi-panel-edit-dialog-opener';
import { BoardPreloading } from './board-preloading';
import { MEDIA_POOL_INSERT_DIALOG } from './core/media/files/media-pool-insert-dialog';
import { Dialogs } from './core/dialogs/dialogs';
import { SteadyStart } from './core/navigation/steady-start';
import { errorLoggingInterceptor } from './core/platform/http/error-logging.interceptor';
import { learningSessionInterceptor } from './core/platform/http/learning-session.interceptor';
import { silenceInterceptor } from './core/platform/http/silence.interceptor';
import { workerInterceptor } from './core/platform/http/worker/worker-requests';
import { IdentityClient } from './core/session/identity/identity-client';
import { initializeOidc } from './core/session/identity/initialize-oidc';
import { loginRenewalInterceptor } from './core/session/identity/login-renewal.interceptor';
import type { OidcOptions } from './core/session/identity/oidc-options';
import { PATH_PLACEMENT } from './core/resources/learning-paths/path-placement';
import { MULTI_PANEL_EDITOR, type MultiPanelEditor } from './core/boards/multi-panel-editor';
import { PANEL_CONTENT_DISPLAY } from './core/boards/panel-content-display';
import { PANEL_SEARCH_DIALOG } from './core/boards/panel-search-dialog';
import { APP_NAME } from './core/session/current-user/app-name';
import { STUDENT_PROTOCOL, type StudentProtocol } from './page/protocols/student-protocol';
import { provideDialogWindows } from './shell/dialog/provide-dialog-windows';

/**
 * The receivers are names, not addresses. The list of allowed addresses given to the OAuth client
 * below starts empty.
 */
const oidcOptions: OidcOptions = {
  clientId: APP_NAME,
  tokenReceivers: ['adminUrl', 'coreUrl', 'h5pUrl', 'aiUrl'],
};

/**
 * `IdentityClient` must stay behind `provideOAuthClient`, which provides `OAuthService` itself;
 * the other way round the library's class would win. A request passes the interceptors from the
 * learning session to the worker, with those from dependency injection in third place, and its
 * answer comes back through them in reverse.
 */
export const appConfig: ApplicationConfig = {
  providers: [
    provideZoneChangeDetection({ eventCoalescing: true, runCoalescing: true }),
    { provide: LOCALE_ID, useValue: 'de' },
    { provide: ErrorHandler, useClass: AppErrorHandler },
    // Nobody receives the token before the configuration has named the services. The client keeps the tokens, and what
    // must survive the way over the login page, in the tab's session storage.
    provideOAuthClient({ resourceServer: { sendAccessToken: true, allowedUrls: [] } }),
    { provide: OAuthService, useClass: IdentityClient },
    // The identity client's interceptor is registered the older way.
    provideHttpClient(
      withInterceptors([learningSessionInterceptor, loginRenewalInterceptor]), // the session of the moment in which something is sent
      withInterceptorsFromDi(),
      withInterceptors([errorLoggingInterceptor, silenceInterceptor, workerInterceptor]),
    ),
    provideAppInitializer(() => initializeOidc(oidcOptions)),
    provideDialogWindows(),
    {
      provide: MEDIA_POOL_INSERT_DIALOG,
      // The value is the function itself; Angular hands it out without calling it. The import
      // starts with the first call, and later calls get the module already loaded.
      useValue: () => import('./media-pool/insert/media-pool-insert-dialog.component').then((m) => m.MediaPoolInsertDialogComponent),
    },
    {
      provide: PANEL_CONTENT_DISPLAY,
      // Callers receive a promise of the component class, not an instance, and have to create the
      // component themselves.
      useValue: () => import('./content-display/content-display.component').then((m) => m.ContentDisplayComponent),
    },
    {
      provide: PANEL_SEARCH_DIALOG,
      // A static import of this class would pull its module into the code loaded at the start.
      useValue: () => import('./grid/panel-search/panel-search-dialog.component').then((m) => m.PanelSearchDialogComponent),
    },
    {
      provide: MULTI_PANEL_EDITOR,
      useValue: ((grid, injector) =>
        new MultiPanelEditDialogOpener(injector.get(Dialogs)).editMultiplePanels(grid)) satisfies MultiPanelEditor,
    },
    {
      provide: PATH_PLACEMENT,
      // This one yields a service class: whoever loads it still needs an injector to get an
      // instance.
      useValue: () => import('./grid/position-dialog/path-placement.service').then((m) => m.PathPlacementService),
    },
    {
      provide: STUDENT_PROTOCOL,
      // The written return type makes the compiler check that the loaded service still fits
      // `StudentProtocol`.
      useValue: (): Promise<Type<StudentProtocol>> =>
        import('./tasks/protocol/student-protocol.service').then((m) => m.StudentProtocolService),
    },
    provideRouter(
      AppRoutes,
      withComponentInputBinding(),
      withPreloading(BoardPreloading),
      // Whoever goes back and then stays, to save his changes, finds the browser's way back as it was.
      withRouterConfig({ canceledNavigationResolution: 'computed' }),
    ),
    { provide: Location, useClass: SteadyStart },
  ],
};
