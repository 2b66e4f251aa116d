/*
 * Checks what the user service reads from the access token and, above all, when a login ends, how
 * often, and what it waits for first. Each test logs in at a fake identity server, plants the
 * session storage that the case needs, sets off an end of the login and counts the calls of
 * `logOut`. Session storage is more than scenery: the kind of login, the card and the mark for
 * unsent answers lie there and steer the service. Waits are measured with fake timers by looking
 * just before and just after the moment in question; tests that talk over a real broadcast channel
 * use real time.
 */
import { HttpErrorResponse } from '@angular/common/http';
import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { NEVER, of, throwError } from 'rxjs';
import { GroupKind } from '../../../model/users/group-kind';
import { Role } from '../../../model/users/role';
import { fakeServices } from '../../../testing/core-service';
import { FakeOAuthService } from '../../../testing/fake-oauth-service';
import { ScreenNoticeService } from '../../dialogs/screen-notice';
import { UnsavedChanges } from '../../dialogs/unsaved-changes';
import { CrossCommunicationService } from '../identity/cross-communication.service';
import { LoginType } from '../identity/session-keys';
import { DesktopShellService } from '../../platform/terminal/desktop-shell.service';
import { UserService } from './user.service';

const cardKeys = ['qr_user', 'qr_key', 'qr_iv', 'qr_user_guid'];

/**
 * The service is created here even if a test takes only `identity`, so from this moment it hears
 * token events, the other tabs and a waking page. Only the service's own channel is muted: a
 * channel that a test opens itself still delivers its messages.
 */
function setup({ isDesktopShell = false } = {}) {
  const identity = new FakeOAuthService();
  fakeServices([identity.provider, { provide: DesktopShellService, useValue: { isDesktopShell } }]);
  const { logoutChannel } = TestBed.inject(CrossCommunicationService);
  const post = vi.spyOn(logoutChannel, 'postMessage').mockReturnValue();
  return { identity, post, userService: TestBed.inject(UserService) };
}

/**
 * Passes real time, for tests with a real broadcast channel. Under fake timers it would not end
 * until somebody advances them.
 */
const pause = (milliseconds: number) => new Promise((resolve) => setTimeout(resolve, milliseconds));

// Session storage outlives the testing module, so a card or an unsent answer would otherwise steer
// the next test.
beforeEach(() => sessionStorage.clear());

describe('reads from the access token', () => {
  it('roles, groups and the name, whatever letters it has', async () => {
    const { identity, userService } = setup();
    identity.logIn({
      sub: 'id-1',
      name: 'Jürgen Žák',
      roles: ['Verwaltung', 'offline_access', 'Bearbeiter'],
      groups: ['Restriktierter Bearbeiter', 'Teilnehmer', 'Haus 3'],
    });
    // Names that stand for no role or group are dropped: three roles in the token give two here,
    // and "Haus 3" is missing from the groups below.
    expect(await userService.getRoles()).toEqual([Role.Coordinator, Role.Editor]);
    expect(await userService.getGroups()).toEqual([GroupKind.restrictedEditor, GroupKind.student]);
    expect(await userService.getName()).toBe('Jürgen Žák');
    expect(await userService.getGuid()).toBe('id-1');
  });

  it('that somebody is only a viewer', async () => {
    const { identity, userService } = setup();
    // The second name is no role of the application. If it were counted, the user would no longer
    // be only a viewer.
    identity.logIn({ roles: ['Betrachter', 'uma_authorization'] });
    expect(await userService.hasOnlyViewerRole()).toBe(true);
  });

  // Nobody logs in here, so there is no token. The single questions answer with something empty
  // instead of failing; only the request for the token's whole data rejects.
  it.each([
    [true, [Role.Viewer]],
    [false, []],
  ])('nothing where there is none, but a terminal (%s) always has a viewer', async (isDesktopShell, roles) => {
    const { userService } = setup({ isDesktopShell });
    expect(await userService.getRoles()).toEqual(roles);
    expect(await userService.getGroups()).toEqual([]);
    expect(await userService.getName()).toBe('');
    await expect(userService.getTokenData()).rejects.toThrow('Invalid token specified');
  });
});

describe('logging out', () => {
  it('forgets the login card and the way on a learning path, tells the other tabs and returns to the card page', () => {
    const { identity, post, userService } = setup();
    identity.logIn({});
    for (const key of [...cardKeys, 'learning_path_way']) sessionStorage.setItem(key, 'x');
    sessionStorage.setItem('login_type', LoginType.QrCode);
    // With nothing unsaved and no page listening, all of it happens within this call, so the
    // expectations follow without any waiting.
    userService.logout();
    expect(sessionStorage).toHaveLength(0);
    expect(post).toHaveBeenCalledOnce();
    expect(identity.postLogoutRedirectUri).toBe('http://cards/');
    expect(identity.logOut).toHaveBeenCalledWith({ client_id: 'dadez-online' });
  });

  it('follows the other tabs once, so that two tabs never answer each other for ever', async () => {
    const { identity } = setup();
    const otherTab = new BroadcastChannel('LogoutChanges');
    identity.logIn({});
    otherTab.postMessage(undefined);
    await vi.waitFor(() => expect(identity.logOut).toHaveBeenCalled());
    await pause(110); // by then the channel listens again
    otherTab.postMessage(undefined);
    // Gives the second message time to arrive. Without the pause the count would still be one
    // merely because it was looked at too early.
    await pause(50);
    expect(identity.logOut).toHaveBeenCalledOnce();
    otherTab.close();
  });

  it('ends the login for good when another tab logs out, also after open pages have sent their answers', async () => {
    const { identity, userService } = setup();
    // The subscriber is a page that hears of the end but has nothing to send. The logout must come
    // without an answer from it.
    userService.loginEnds$.subscribe();
    const otherTab = new BroadcastChannel('LogoutChanges');
    identity.logIn({});
    otherTab.postMessage(Date.now());
    await vi.waitFor(() => expect(identity.logOut).toHaveBeenCalledWith({ client_id: 'dadez-online' }));
    otherTab.close();
  });

  it('ends it once, also when a second tab tells of it while answers are on their way', async () => {
    const { identity, userService } = setup();
    userService.loginEnds$.subscribe();
    const otherTab = new BroadcastChannel('LogoutChanges');
    identity.logIn({});
    otherTab.postMessage(Date.now());
    await pause(110); // by then the channel listens again
    otherTab.postMessage(Date.now());
    // The second message comes while the first logout is still waiting, so the pause must outlast
    // both waits to show that only one of them leaves.
    await pause(500);
    expect(identity.logOut).toHaveBeenCalledOnce();
    otherTab.close();
  });
});

it('renews a token that expired while the device slept', () => {
  const { identity } = setup();
  identity.logIn({});
  const wake = () => document.dispatchEvent(new Event('visibilitychange'));
  wake();
  expect(identity.refreshToken).not.toHaveBeenCalled();
  // One millisecond in the past is enough. The first waking has shown that a token which is still
  // valid is left alone.
  identity.expiration = Date.now() - 1;
  wake();
  expect(identity.refreshToken).toHaveBeenCalledOnce();
});

describe('after a failed renewal of the tokens', () => {
  beforeEach(() => vi.useFakeTimers());

  // The attempts come five seconds apart, at 5, 10 and 15 seconds, and the third refusal logs out
  // at once. Had the second event started a recovery of its own, there would be six attempts.
  it('logs out after three more attempts', async () => {
    const { identity } = setup();
    identity.logIn({});
    identity.refreshToken.mockRejectedValue(new HttpErrorResponse({ status: 400 }));
    identity.events.next({ type: 'token_refresh_error' });
    identity.events.next({ type: 'token_refresh_error' }); // already recovering
    await vi.advanceTimersByTimeAsync(14_999);
    expect(identity.logOut).not.toHaveBeenCalled();
    await vi.advanceTimersByTimeAsync(1);
    expect(identity.refreshToken).toHaveBeenCalledTimes(3);
    expect(identity.logOut).toHaveBeenCalledOnce();
  });

  it('has what was answered on open pages sent before it leaves', async () => {
    const { identity, userService } = setup();
    identity.logIn({});
    // The page starts sending when it is told, at 15 seconds, and is done at 16. So nothing may
    // happen by 15.9 seconds, and the logout must have come by 16.2.
    userService.loginEnds$.subscribe(() => setTimeout(sendAnswers().arrive, 1000));
    identity.refreshToken.mockRejectedValue(new HttpErrorResponse({ status: 400 }));
    identity.events.next({ type: 'token_refresh_error' });
    await vi.advanceTimersByTimeAsync(15_900);
    expect(identity.logOut).not.toHaveBeenCalled();
    await vi.advanceTimersByTimeAsync(300);
    expect(identity.logOut).toHaveBeenCalledOnce();
  });

  it('waits as long as there is no connection: leaving would lose what is on the page', async () => {
    const { identity } = setup();
    identity.logIn({});
    // Status 0 means that no answer came at all. Unlike the 400 above, which is a refusal, it
    // doesn't use up the three attempts.
    identity.refreshToken.mockRejectedValue(new HttpErrorResponse({ status: 0 }));
    identity.events.next({ type: 'token_refresh_error' });
    await vi.advanceTimersByTimeAsync(60_000);
    identity.refreshToken.mockResolvedValue(undefined);
    await vi.advanceTimersByTimeAsync(60_000);
    // Twelve attempts fail in the first minute, one every five seconds. The thirteenth, at 65
    // seconds, succeeds and ends the recovery, so the rest of the second minute adds none.
    expect(identity.refreshToken).toHaveBeenCalledTimes(13);
    expect(identity.logOut).not.toHaveBeenCalled();
  });

  it('lets go when somebody logged out meanwhile', async () => {
    const { identity, userService } = setup();
    identity.logIn({});
    // The first new attempt would come after five seconds. The logout before it has to cancel the
    // recovery, or a minute later there would be attempts and a second logout.
    identity.events.next({ type: 'token_refresh_error' });
    userService.logout();
    await vi.advanceTimersByTimeAsync(60_000);
    expect(identity.refreshToken).not.toHaveBeenCalled();
    expect(identity.logOut).toHaveBeenCalledOnce();
  });
});

it.each([
  { own: 'kc', other: LoginType.Keycloak, logsOut: false },
  { own: 'kc', other: LoginType.QrCode, logsOut: true },
  { own: undefined, other: LoginType.Keycloak, logsOut: false },
])('a tab logged in by $own and a new login by $other: logs out $logsOut', ({ own, other, logsOut }) => {
  const { identity, userService } = setup();
  if (own) {
    identity.logIn({});
    sessionStorage.setItem('login_type', own);
  }
  userService.yieldTo(other);
  expect(identity.logOut).toHaveBeenCalledTimes(logsOut ? 1 : 0);
});

// Looks 100 milliseconds before the expected moment and 300 after it. Answers sent after one
// second let go between 0.9 and 1.3 seconds; those that would need a minute are given up between
// 4.9 and 5.3.
it.each([
  { what: 'until it is sent', sentAfter: 1000, leavesAfter: 1000 },
  { what: 'no longer than a moment where the network is slow', sentAfter: 60_000, leavesAfter: 5000 },
])('waits for what was answered on open pages before others take over, $what', async ({ sentAfter, leavesAfter }) => {
  vi.useFakeTimers();
  const { identity, userService } = setup();
  identity.logIn({});
  sessionStorage.setItem('login_type', LoginType.QrCode);
  userService.loginEnds$.subscribe(() => {
    // Set only when the end is announced, so the service has to look for unsent answers after
    // telling the pages, not before.
    sessionStorage.setItem('unsentAnswers', '[]');
    setTimeout(() => sessionStorage.removeItem('unsentAnswers'), sentAfter);
  });
  userService.yieldTo(LoginType.QrCode);
  await vi.advanceTimersByTimeAsync(leavesAfter - 100);
  expect(identity.logOut).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(400);
  expect(identity.logOut).toHaveBeenCalledOnce();
});

describe('"Abmelden"', () => {
  beforeEach(() => vi.useFakeTimers());

  it('lets arrive what is being saved, takes back what was only begun, and leaves once however often it is touched', async () => {
    const { identity, userService } = setup();
    identity.logIn({});
    const isSaving = signal(true);
    const undo = vi.fn(() => of(undefined));
    TestBed.inject(UnsavedChanges).watch(isSaving, { isSaving, undo });
    userService.logout();
    userService.logout();
    await vi.advanceTimersByTimeAsync(1000);
    expect(identity.logOut).not.toHaveBeenCalled();
    isSaving.set(false);
    // Lets whatever depends on the signal run. No timer is advanced from here to the expectations,
    // so the service may not rely on one to notice that saving is over.
    TestBed.tick();
    userService.logout();
    expect(undo).toHaveBeenCalledOnce();
    expect(identity.logOut).toHaveBeenCalledOnce();

    // A page that the browser brings back keeps its memory, including that a logout is under way.
    // Unless this event clears that, the button would stay dead.
    window.dispatchEvent(new Event('pageshow')); // he has come back by the browser
    userService.logout();
    expect(identity.logOut).toHaveBeenCalledTimes(2);
  });

  // A silent service never completes and a refusing one fails at once. Neither may hold the user
  // for more than five seconds.
  it.each([
    { service: 'is silent', undo: () => NEVER },
    { service: 'refuses', undo: () => throwError(() => new Error('refused')) },
  ])('leaves also when the service $service that is told to take something back', async ({ undo }) => {
    const { identity, userService } = setup();
    identity.logIn({});
    TestBed.inject(UnsavedChanges).watch(() => false, { undo });
    userService.logout();
    await vi.advanceTimersByTimeAsync(5000);
    expect(identity.logOut).toHaveBeenCalledOnce();
  });

  it('waits for answers that are on their way', async () => {
    const { identity, userService } = setup();
    identity.logIn({});
    const answers = sendAnswers();
    userService.logout();
    await vi.advanceTimersByTimeAsync(1000);
    expect(identity.logOut).not.toHaveBeenCalled();
    answers.arrive();
    await vi.advanceTimersByTimeAsync(200);
    expect(identity.logOut).toHaveBeenCalledOnce();
  });
});

// Unlike giving way to another login, which stops waiting after five seconds, this has no limit: a
// whole minute passes and the card is still there. Ending twice must still lead to a single
// logout.
it.each([
  { why: 'his time has run out', end: (userService: UserService) => userService.endLogin() },
  { why: 'he wants to go', end: (userService: UserService) => userService.logout() },
])('logs a participant out once his answers have arrived, keeps his card till then, and asks him nothing: $why', async ({ end }) => {
  vi.useFakeTimers();
  const { identity, userService } = setup();
  identity.logIn({});
  for (const key of cardKeys) sessionStorage.setItem(key, 'x');
  sessionStorage.setItem('login_type', LoginType.QrCode);
  const answers = sendAnswers();
  end(userService);
  end(userService);
  await vi.advanceTimersByTimeAsync(60_000);
  expect(TestBed.inject(ScreenNoticeService).notice()).toBeUndefined();
  expect(sessionStorage.getItem('qr_key')).toBe('x');
  expect(identity.logOut).not.toHaveBeenCalled();
  answers.arrive();
  await vi.advanceTimersByTimeAsync(1000);
  expect(identity.logOut).toHaveBeenCalledOnce();
  expect(sessionStorage.getItem('qr_key')).toBeNull();
});

describe('a participant whose last answers are still on their way', () => {
  // Leaves the login half ended: the end is requested, but the answers hold it up. Fake timers
  // come first, so that the service's own timers are under the test's control.
  function leave() {
    vi.useFakeTimers();
    for (const key of cardKeys) sessionStorage.setItem(key, 'x');
    sessionStorage.setItem('login_type', LoginType.QrCode);
    const all = setup();
    all.identity.logIn({});
    const answers = sendAnswers();
    all.userService.endLogin();
    return { ...all, answers };
  }

  it('is logged out also when the next one has reloaded the page', async () => {
    leave();
    // Acts as the reload: everything in memory is gone and session storage stays. The new service
    // can learn only from there that the login was about to end.
    TestBed.resetTestingModule();
    const { identity } = setup();
    identity.logIn({});
    await vi.advanceTimersByTimeAsync(1000);
    expect(identity.logOut).not.toHaveBeenCalled();
    // Removed by hand, since `arrive` would also end a watch that belongs to the module from
    // before the reload.
    sessionStorage.removeItem('unsentAnswers');
    await vi.advanceTimersByTimeAsync(1000);
    expect(identity.logOut).toHaveBeenCalledOnce();
  });

  it('never ends the login of somebody who has come in another tab meanwhile', async () => {
    const { userService, post, answers } = leave();
    await vi.advanceTimersByTimeAsync(1000);
    userService.yieldTo(LoginType.Keycloak);
    answers.arrive();
    await vi.advanceTimersByTimeAsync(10_000);
    // A message to the other tabs would log out the one who has just come, so even the answers'
    // arrival may no longer send it.
    expect(post).not.toHaveBeenCalled();
  });
});

/**
 * Marks answers as under way in both places: in session storage, which survives a reload, and in
 * memory as an unsaved change. `arrive` clears both. The mere presence of the key counts, even
 * with an empty list. Call it after `setup`, because it injects, and from then on the testing
 * module takes no more providers.
 */
function sendAnswers() {
  sessionStorage.setItem('unsentAnswers', '[]');
  const arrive = TestBed.inject(UnsavedChanges).watch(() => true, { outlivesScreen: true });
  return {
    arrive: () => {
      sessionStorage.removeItem('unsentAnswers');
      arrive();
    },
  };
}
