/*
 * Checks when a route may open, by asking the real guard for one fixed address while the OAuth
 * client is a fake and requests to services are answered by hand. Each test first puts the browser
 * into a state through `setup`: what session storage holds, whether the device is a terminal,
 * whether the identity server is ready. It then awaits `open()` and looks at its result together
 * with the side effects: redirects, logouts, messages to other tabs, notices and what is left in
 * storage. Session storage is emptied at every `setup`, but local storage is not, so a test that
 * writes there has to clear it itself.
 */
import { HttpErrorResponse } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import type { ActivatedRouteSnapshot, RouterStateSnapshot } from '@angular/router';
import { type Settings } from '../../platform/config/app-config';
import { fakeServices, testSettings } from '../../../testing/core-service';
import { FakeOAuthService } from '../../../testing/fake-oauth-service';
import { UnsavedChanges } from '../../dialogs/unsaved-changes';
import { UserService } from '../current-user/user.service';
import { ScreenNoticeService } from '../../dialogs/screen-notice';
import { DesktopShellService } from '../../platform/terminal/desktop-shell.service';
import { AuthGuard } from './auth.guard';
import { CrossCommunicationService } from './cross-communication.service';
import { IdentityState } from './identity-state';

/**
 * A complete card: all four entries are needed for a login by card, and the tests count them to
 * see whether it was kept.
 */
const card = { qr_user: 'tom', qr_key: 'key', qr_iv: 'iv', qr_user_guid: 'guid' };

function setup({ stored = {}, isDesktopShell = false, isReady = true, settings = testSettings as Settings } = {}) {
  sessionStorage.clear();
  // Filled before anything is injected, since services may read the storage as soon as they are
  // constructed, as `UserService` does.
  for (const [key, value] of Object.entries(stored)) sessionStorage.setItem(key, value as string);
  const identity = new FakeOAuthService();
  const requests = fakeServices([identity.provider, { provide: DesktopShellService, useValue: { isDesktopShell } }], settings);
  TestBed.inject(IdentityState).isReady = isReady;
  // Replaced by a stub, so that no message really leaves the test and the calls can be counted.
  const post = vi.spyOn(TestBed.inject(CrossCommunicationService).loginChannel, 'postMessage').mockReturnValue();
  const guard = TestBed.inject(AuthGuard);
  const open = () => guard.canActivate({} as ActivatedRouteSnapshot, { url: '/menu/5?path=1' } as RouterStateSnapshot);
  return { identity, requests, post, open, notice: TestBed.inject(ScreenNoticeService).notice };
}

it('lets everybody pass on a terminal', async () => {
  const { open, identity } = setup({ isDesktopShell: true, isReady: false });
  expect(await open()).toBe(true);
  expect(identity.initCodeFlow).not.toHaveBeenCalled();
});

it('leads strangers to the login and remembers where they wanted to go', async () => {
  const { open, identity } = setup({ stored: { qr_user: 'tom', qr_key: 'key' } }); // an incomplete card is of no use
  expect(await open()).toBe(false);
  expect(identity.initCodeFlow).toHaveBeenCalledWith('/menu/5?path=1');
  expect(sessionStorage).toHaveLength(0);
});

it('tells the other tabs of a new login, once', async () => {
  const { open, identity, post } = setup();
  identity.logIn({});
  expect([await open(), await open()]).toEqual([true, true]);
  // The whole list of calls is compared, so a second message from the second `open()` would fail
  // here.
  expect(post.mock.calls).toEqual([['kc']]);
});

it.each([
  ['before a card was shown elsewhere is ended', 60, false],
  ['since then stays', 1, true],
  ['at an unknown time stays', undefined, true],
])('a login from %s', async (_when, age, passes) => {
  const { open, identity } = setup();
  // The card was shown 30 s ago: a login 60 s old is from before that, one of 1 s from after it.
  localStorage.setItem('card_shown_at', String(Date.now() - 30_000));
  identity.logIn({});
  // The identity server's clock is hours ahead.
  const now = Math.floor(Date.now() / 1000) + 7200;
  // Only the distance between the two claims tells the age. With 60, `auth_time` lies 7140 s ahead
  // of this device's clock, so comparing it directly with the card's time would let the old login
  // pass.
  identity.claims = { iat: now, auth_time: age && now - age };
  expect(await open()).toBe(passes);
  expect(identity.logOut).toHaveBeenCalledTimes(passes ? 0 : 1);
  identity.logIn({});
  expect(await open()).toBe(true); // nobody goes round in circles
  localStorage.clear();
});

it.each([{}, { ...card, login_type: 'qr-code' }])('a login that ended while its page stayed is over with a reload', async (stored) => {
  const { open, identity, notice } = setup({ stored });
  identity.logIn({});
  const now = Math.floor(Date.now() / 1000);
  identity.claims = { iat: now, auth_time: now - 60 };
  // Stands for unsaved work on screen, which makes `endLogin` keep the page and show the notice
  // instead of logging out, even with a card stored.
  const endWatch = TestBed.inject(UnsavedChanges).watch(() => true);
  TestBed.inject(UserService).endLogin();
  expect(notice()).toBe('loginEnded');
  expect(identity.logOut).not.toHaveBeenCalled();
  // With nothing unsaved any more, the next `open()` plays the reload. Leaving may assign a new
  // address, hence the stubbed `location`.
  endWatch();
  vi.stubGlobal('location', { ...location, assign: vi.fn() });
  expect(await open()).toBe(false);
  vi.unstubAllGlobals();
  expect(identity.logOut).toHaveBeenCalledOnce();
});

it.each([
  ['renewed', undefined, true],
  ['kept while nobody can be reached', new HttpErrorResponse({ status: 0 }), true],
  ['given up when it is refused', new HttpErrorResponse({ status: 400 }), false],
])('an expired login is %s', async (_outcome, error, passes) => {
  const { open, identity } = setup();
  identity.logIn({});
  // One millisecond past its end the token is still there but no longer valid, so the guard has to
  // try a renewal.
  identity.expiration = Date.now() - 1;
  if (error) identity.refreshToken.mockRejectedValue(error);
  expect(await open()).toBe(passes);
  expect(identity.initCodeFlow).toHaveBeenCalledTimes(passes ? 0 : 1);
});

it('logs a reloaded tab in with its card', async () => {
  const { open, identity, requests, post } = setup({ stored: card });
  // Not awaited yet: the promise settles only after the login request below has been answered.
  const passes = open();
  const login = requests.expectOne('http://core/login');
  expect(login.request.body).toEqual({ username: 'tom', key: 'key', iv: 'iv', userGuid: 'guid' });
  login.flush({ refreshToken: 'r' });
  expect(await passes).toBe(true);
  expect(identity.fetchTokenUsingGrant).toHaveBeenCalledWith('refresh_token', expect.objectContaining({ refresh_token: 'r' }));
  expect(sessionStorage.getItem('login_type')).toBe('qr-code');
  expect(await open()).toBe(true);
  // A card that logs the same tab in again after a reload is no new login for the others.
  expect(post).not.toHaveBeenCalled();
});

it.each([
  [403, 'forgets a card that is no longer accepted, so that the login comes next', 0],
  [500, 'forgets it, too: services may refuse one in any way', 0],
  [0, 'keeps the card when nobody could be reached', 4],
  [503, 'keeps the card while the service is being restarted', 4],
])('status %i: %s', async (status, _promise, entries) => {
  const { open, requests } = setup({ stored: card });
  const passes = open();
  const login = requests.expectOne('http://core/login');
  // Status 0 means that no answer came at all, so the request fails with a network error instead
  // of a response.
  if (status) login.flush('', { status, statusText: 'x' });
  else login.error(new ProgressEvent('error'));
  expect(await passes).toBe(false);
  expect(sessionStorage).toHaveLength(entries);
});

// Both rows fail alike at an identity server that isn't ready; only the addresses without a host
// change the reason shown.
it.each([
  ['loginUnavailable', testSettings],
  ['settingsMissing', { ...testSettings, coreUrl: 'http://', keycloakUrl: 'http://' }],
])('says why nobody can log in: %s', async (reason, settings) => {
  const { open, notice } = setup({ isReady: false, settings });
  expect(await open()).toBe(false);
  expect(notice()).toBe(reason);
});
