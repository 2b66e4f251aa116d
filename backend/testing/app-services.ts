import '@angular/compiler'; // compiles the framework's libraries, which no build has prepared here
import { type HttpInterceptorFn, provideHttpClient, withFetch, withInterceptors } from '@angular/common/http';
import {
  createEnvironmentInjector,
  type EnvironmentInjector,
  Injector,
  provideZonelessChangeDetection,
  ɵINJECTOR_SCOPE as INJECTOR_SCOPE,
} from '@angular/core';
import { Router } from '@angular/router';
import { OAuthService } from 'angular-oauth2-oidc';
import { NEVER } from 'rxjs';
import { NavigationService } from '../../app/core/navigation/navigation.service';
import { Dialogs } from '../../app/core/dialogs/dialogs';
import { AppConfig } from '../../app/core/platform/config/app-config';
import { AppConfigService } from '../../app/core/platform/config/app-config.service';
import { learningSessionInterceptor } from '../../app/core/platform/http/learning-session.interceptor';
import { DesktopShellService } from '../../app/core/platform/terminal/desktop-shell.service';
import { UserPresence } from '../../app/core/session/activity/user-presence';
import type { Backend } from '../server';
import type { TestPerson } from './person';

/**
 * The application's services, as this person uses them against a running back end. Each call gives new ones, which have
 * read nothing yet. There are no screens. Import this file before anything else of the application.
 */
export async function servicesOf(backend: Backend, person: TestPerson): Promise<EnvironmentInjector> {
  const settings = await (await fetch(`${backend.address}/assets/appsettings.json`)).json();
  const config = new AppConfig(settings, '0.0.0');
  const withToken: HttpInterceptorFn = (request, next) =>
    next(request.clone({ setHeaders: { authorization: `Bearer ${person.tokens.access_token}` } }));
  return createEnvironmentInjector(
    [
      { provide: INJECTOR_SCOPE, useValue: 'root' }, // has services provide themselves, as in the application
      provideZonelessChangeDetection(),
      provideHttpClient(withFetch(), withInterceptors([withToken, learningSessionInterceptor])),
      { provide: AppConfigService, useValue: { getAppConfig: () => config } },
      { provide: OAuthService, useValue: { getAccessToken: () => person.tokens.access_token } },
      { provide: Router, useValue: { events: NEVER } },
      { provide: Dialogs, useValue: {} },
      { provide: DesktopShellService, useValue: { isDesktopShell: false } },
      { provide: UserPresence, useValue: { during: <T>(work: T) => work } }, // the real one listens to the page
      { provide: NavigationService, useValue: { currentGridId$: NEVER, currentLearningManagementGrid$: NEVER } },
    ],
    Injector.NULL as EnvironmentInjector,
  );
}
