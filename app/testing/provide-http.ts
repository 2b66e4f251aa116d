import { provideHttpClient } from '@angular/common/http';
import { provideHttpClientTesting } from '@angular/common/http/testing';
import { AppConfigService } from '../core/platform/config/app-config.service';

/** The real HTTP layer in front of a back end that tests play with `HttpTestingController`. */
export function provideHttp() {
  const config = { coreUrl: '/core/', adminUrl: '/admin/' };
  return [provideHttpClient(), provideHttpClientTesting(), { provide: AppConfigService, useValue: { getAppConfig: () => config } }];
}
