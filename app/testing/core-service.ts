import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import type { Provider, EnvironmentProviders } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { AppConfig, type Settings } from '../core/platform/config/app-config';
import { AppConfigService } from '../core/platform/config/app-config.service';

/** Addresses of the services in tests. */
export const testSettings: Settings = {
  coreUrl: 'http://core/',
  adminUrl: 'http://admin/',
  aiUrl: 'http://ai/',
  h5pUrl: 'http://h5p/',
  localProxyUrl: 'http://proxy/',
  keycloakUrl: 'http://identity/',
  keycloakRealm: 'dadez',
  qrLoginUrl: 'http://cards/',
};

/** Stands in for the services: tests answer the requests through what this returns. */
export function fakeServices(
  providers: (Provider | EnvironmentProviders)[] = [],
  settings: Settings = testSettings,
): HttpTestingController {
  TestBed.configureTestingModule({
    providers: [
      provideHttpClient(),
      { provide: AppConfigService, useValue: { getAppConfig: () => new AppConfig(settings, '3.5.3') } },
      ...providers,
      provideHttpClientTesting(), // last, so that providers may bring interceptors
    ],
  });
  return TestBed.inject(HttpTestingController);
}
