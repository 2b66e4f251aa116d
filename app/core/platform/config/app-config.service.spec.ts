/*
 * Runs the configuration service against a simulated server and checks which files it accepts, how
 * it completes addresses and what it falls back to. `load` sets up a fresh service, answers its
 * one request with the given file, or with 404 for null, and hands back the promise for the test
 * to judge.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import type { Settings } from './app-config';
import { AppConfigService } from './app-config.service';

function load(file: Settings | null) {
  TestBed.configureTestingModule({ providers: [provideHttpClient(), provideHttpClientTesting()] });
  const appConfigService = TestBed.inject(AppConfigService);
  expect(() => appConfigService.getAppConfig()).toThrow('Config not loaded');
  const config = appConfigService.loadAppConfig();
  // `loadAppConfig` runs synchronously up to the request, so it is already open here. It must be
  // answered before anyone awaits `config`, which would otherwise never settle.
  const request = TestBed.inject(HttpTestingController).expectOne('/assets/appsettings.json');
  if (file) request.flush(file);
  else request.flush('', { status: 404, statusText: 'Not Found' });
  return config;
}

// The last case completes no group: an empty realm counts as missing, and `coreUrl` without
// `localProxyUrl` isn't enough.
it.each<[string, Settings, boolean]>([
  ['a terminal', { coreUrl: 'http://localhost/core/', localProxyUrl: 'http://localhost/localproxy/' }, true],
  ['a marketplace', { marketplaceUrl: 'http://market/' }, true],
  ['a converter', { converterUrl: 'http://convert/', keycloakUrl: 'http://id/', keycloakRealm: 'dadez' }, true],
  ['no realm', { coreUrl: 'http://core/', adminUrl: 'http://admin/', keycloakUrl: 'http://id/', keycloakRealm: '' }, false],
])('judges the file of %s', async (_name, settings, isUsable) => {
  const config = load({ ...settings, version: '1.0.0' });
  // The version in the file gives way to the application's own.
  if (isUsable) await expect(config).resolves.toMatchObject({ ...settings, version: '3.5.3' });
  else await expect(config).rejects.toThrow(/^Invalid Configuration file:\n/);
});

it('adds the slash that an address lacks, and names what is missing', async () => {
  const config = await load({ coreUrl: 'http://localhost/core', localProxyUrl: 'http://localhost/localproxy/' });
  expect([config.coreUrl, config.localProxyUrl]).toEqual(['http://localhost/core/', 'http://localhost/localproxy/']);
  // `load` configures the module again and expects a service that has loaded nothing yet.
  TestBed.resetTestingModule();
  const misspelled = { coreURL: 'http://core/', adminUrl: 'http://admin/', keycloakUrl: 'http://id/', keycloakRealm: 'dadez' };
  await expect(load(misspelled as Settings)).rejects.toMatchObject({ names: ['coreUrl'] });
});

it('starts with the default configuration when there is no file', async () => {
  const error = vi.spyOn(console, 'error').mockReturnValue();
  await expect(load(null)).resolves.toMatchObject({ coreUrl: 'http://', keycloakUrl: 'http://', version: '3.5.3' });
  expect(error).toHaveBeenCalledWith("Can't find file: /assets/appsettings.json");
  // The placeholder passes the check as a non-empty text, and keeps its form because it already
  // ends with a slash.
  expect(TestBed.inject(AppConfigService).getAppConfig().coreUrl).toBe('http://');
});
