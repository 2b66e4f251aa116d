/*
 * Runs the settings service against a fake HTTP backend and counts its update signals. Each test
 * starts with a fresh service, answers the expected requests by hand, and only then awaits the
 * promise that depends on them.
 */
import { HttpTestingController } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideHttp } from '../../../testing/provide-http';
import { UserSettingsService } from './user-settings.service';

describe('UserSettingsService', () => {
  const url = '/core/user/me/settings';
  let http: HttpTestingController;
  let settings: UserSettingsService;
  const updated = vi.fn();

  beforeEach(() => {
    TestBed.configureTestingModule({ providers: provideHttp() });
    http = TestBed.inject(HttpTestingController);
    settings = TestBed.inject(UserSettingsService);
    // The spy is shared by all tests, so calls counted in one would show up in the next.
    updated.mockReset();
    settings.settingsUpdated$.subscribe(updated);
  });

  afterEach(() => http.verify());

  async function load(stored: object): Promise<void> {
    const loaded = settings.loadSettings();
    // Has to come before the `await`: the promise can't settle until the request is answered.
    http.expectOne(url).flush({ settings: stored });
    await loaded;
  }

  it('loads once for all who ask, and again after a failure', async () => {
    const failing = settings.loadSettings();
    http.expectOne(url).flush(null, { status: 500, statusText: 'Broken' });
    await expect(failing).rejects.toBeDefined();
    const both = [settings.loadSettings(), settings.loadSettings()];
    // `expectOne` fails on two requests, so this also proves that both callers share one.
    http.expectOne(url).flush({ settings: { Volume: 80 } });
    await Promise.all(both);
    await settings.loadSettings();
    expect(settings.get('Volume')).toBe(80);
    // The failed attempt signals nothing, and the last call reuses what has loaded.
    expect(updated).toHaveBeenCalledTimes(1);
  });

  it('stores a change at once and sends it', async () => {
    await load({ Volume: 80 });
    const stored = settings.set('Volume', 50);
    expect(settings.get('Volume')).toBe(50);
    const request = http.expectOne({ url, method: 'PATCH' });
    expect(request.request.body).toEqual({ settings: { Volume: 50 } });
    request.flush(null);
    await stored;
    // Once for loading, once after the PATCH.
    expect(updated).toHaveBeenCalledTimes(2);
  });

  it('takes a first value, and refuses one of another type', async () => {
    // A stored `null` has no usable type, so the new value is compared with the default, `false`.
    await load({ SkipTransitionAudio: null });
    const stored = settings.set('SkipTransitionAudio', true);
    http.expectOne({ url, method: 'PATCH' }).flush(null);
    await stored;
    await expect(settings.set('Volume', '50' as unknown as number)).rejects.toThrow('New value is not compatible with this setting');
    expect(settings.get('Volume')).toBeUndefined();
  });
});
