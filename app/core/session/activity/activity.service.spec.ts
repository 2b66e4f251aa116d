/*
 * Lets visitors come, rest and leave on a fake clock, and checks when the activity service returns
 * to the home board, ends the login or makes the home board ready. The time-outs come from a
 * mocked user service, and the network is a stubbed `fetch`. `home` and `logout` record the
 * remaining seconds that the two countdowns publish, where -1 means that nothing is counted. A
 * time-out of 3 takes effect in the fourth second without input, which is why many tests wait for
 * four.
 */
import { TestBed } from '@angular/core/testing';
import { NavigationService } from '../../navigation/navigation.service';
import { UserService } from '../current-user/user.service';
import { ActivityService } from './activity.service';
import { NextVisitor } from './next-visitor';
import { UserPresence } from './user-presence';

describe('ActivityService', () => {
  const user = { getAutoInactivityTimeOut: vi.fn(), getAutoLogoutTimeOut: vi.fn(), endLogin: vi.fn() };
  const navigateToHome = vi.fn();
  const welcome = vi.fn();
  const askServer = vi.fn();
  let activity: ActivityService;
  let home: number[];
  let logout: number[];

  const seconds = (count: number) => vi.advanceTimersByTimeAsync(count * 1000);
  const touch = () => document.dispatchEvent(new Event('touchstart'));

  beforeEach(() => {
    vi.useFakeTimers();
    // Presence is shared between tabs through this storage, so an entry left by one test would
    // count as input in the next.
    localStorage.clear();
    // A reset also removes the results set before, so the defaults have to follow it.
    for (const mock of [...Object.values(user), navigateToHome, welcome]) mock.mockReset();
    welcome.mockResolvedValue(undefined);
    askServer.mockReset().mockResolvedValue({ ok: true });
    vi.stubGlobal('fetch', askServer);
    navigateToHome.mockResolvedValue(true);
    user.getAutoInactivityTimeOut.mockResolvedValue(3);
    user.getAutoLogoutTimeOut.mockResolvedValue(3);
    TestBed.configureTestingModule({
      providers: [
        { provide: UserService, useValue: user },
        { provide: NavigationService, useValue: { navigateToHome } },
        { provide: NextVisitor, useValue: { welcome } },
      ],
    });
    activity = TestBed.inject(ActivityService);
    // New arrays for each test, filled before the subscriptions push into them. Tests that want
    // only later values empty them in place.
    [home, logout] = [[], []];
    activity.getRemaingSecondsRootGridRedirectTimer$().subscribe((left) => home.push(left));
    activity.getRemaingSecondsLogoutTimer$().subscribe((left) => logout.push(left));
  });

  afterEach(() => {
    activity.stopRootGridRedirectTimeoutTimer();
    activity.stopLogoutTimer();
  });

  it('counts down, starts over with every input, and then returns home', async () => {
    await activity.startRootGridRedirectTimeoutTimer();
    // Drops what was published up to the start, so that the list below holds ticks only.
    home.length = 0;
    await seconds(2);
    touch();
    await seconds(4);
    // The first 3 and 2 belong to the two seconds before the touch. After it the count begins at 3
    // again and ends with -1 as the return home is made.
    expect(home).toEqual([3, 2, 3, 2, 1, -1]);
    expect(navigateToHome).toHaveBeenCalledOnce();
    expect(welcome).toHaveBeenCalledOnce();
  });

  it('waits while somebody listens, works in another tab, or presses what the page does not hear of', async () => {
    const presence = TestBed.inject(UserPresence);
    await activity.startLogoutTimer();
    // As long as this watch says yes, somebody is present: ten seconds pass without input, far
    // more than the time-out of 3.
    const endWatch = presence.watch(() => true);
    await seconds(10);
    endWatch();
    // Each sign comes every two seconds, just often enough for a time-out of 3. The first is what
    // another tab would write, the second is input reported by code instead of a page event.
    for (const sign of [() => localStorage.setItem('latestPresence', String(Date.now())), () => presence.reportInput()]) {
      const signs = setInterval(sign, 2000);
      await seconds(10);
      clearInterval(signs);
    }
    expect(user.endLogin).not.toHaveBeenCalled();
    await seconds(5);
    expect(user.endLogin).toHaveBeenCalledOnce();
  });

  it('logs out whoever left a device that has slept since, though another one wakes it', async () => {
    await activity.startLogoutTimer();
    await seconds(1);
    // Moves the clock by an hour without running any timer, as when a device sleeps. The touch
    // right after it comes too late to save the login, though only one second had been counted
    // before.
    vi.setSystemTime(Date.now() + 3_600_000);
    touch();
    await seconds(2);
    expect(user.endLogin).toHaveBeenCalledOnce();
  });

  it.each([
    { who: 'nobody has come back', comesBack: false, logouts: 1 },
    { who: 'somebody speaks by his board', comesBack: true, logouts: 0 },
  ])('leaves the boards where they are until there is a network, and then logs out if $who', async ({ comesBack, logouts }) => {
    // `fetch` rejects with a TypeError when there is no network; an answer with an error status
    // would not reject.
    askServer.mockRejectedValue(new TypeError('Failed to fetch'));
    user.getAutoLogoutTimeOut.mockResolvedValue(60);
    await activity.startLogoutTimer();
    await seconds(3600);
    expect([navigateToHome, user.endLogin].flatMap(({ mock }) => mock.calls)).toEqual([]);
    // The touch starts the 60 seconds over. The 20 seconds after the network's return are too
    // short for a new countdown, so a logout within them can only be the one that was overdue.
    if (comesBack) touch();
    askServer.mockResolvedValue({ ok: true });
    await seconds(20);
    expect(user.endLogin).toHaveBeenCalledTimes(logouts);
    // Now 80 seconds have passed since the touch, so that visitor is logged out as well. For the
    // other case the total must stay at one.
    await seconds(60);
    expect(user.endLogin).toHaveBeenCalledOnce();
  });

  it('makes a home board that is left standing ready after each visitor, and then looks for news now and then', async () => {
    // No countdown is started here: subscribing is enough to have the home board watched, and
    // unsubscribing ends it.
    const subscription = activity.homeLeftStanding$.subscribe();
    await seconds(4);
    touch();
    await seconds(4);
    expect(welcome).toHaveBeenCalledTimes(2);
    await seconds(3600);
    // Two welcomes followed the two visitors; the hour without any input adds five more.
    expect(welcome).toHaveBeenCalledTimes(2 + 5);
    subscription.unsubscribe();
    await seconds(3600);
    expect(welcome).toHaveBeenCalledTimes(2 + 5);
    expect(navigateToHome).not.toHaveBeenCalled();
  });

  it('counts nothing after a stop, however late the time-out arrives', async () => {
    const late = (timeOut: typeof user.getAutoLogoutTimeOut) => {
      // The promise runs its function at once, so `answer` is already the real resolver when
      // `late` returns. Calling the result delivers a time-out of 1 second.
      let answer = (_: number) => {};
      timeOut.mockReturnValue(new Promise((resolve) => (answer = resolve)));
      return () => answer(1);
    };
    const answers = [late(user.getAutoInactivityTimeOut), late(user.getAutoLogoutTimeOut)];
    void activity.startRootGridRedirectTimeoutTimer();
    activity.stopRootGridRedirectTimeoutTimer();
    void activity.startLogoutTimer();
    activity.stopLogoutTimer();
    // The time-outs arrive only after both stops. Five seconds would be plenty for a countdown of
    // 1, so a start that ignored the stop would show.
    for (const answer of answers) answer();
    await seconds(5);
    expect([navigateToHome, user.endLogin].flatMap(({ mock }) => mock.calls)).toEqual([]);
  });

  it('counts once when started twice at the same time', async () => {
    await Promise.all([activity.startLogoutTimer(), activity.startLogoutTimer()]);
    logout.length = 0;
    await seconds(2);
    // Two countdowns side by side would publish each number twice. One stop must also be enough to
    // end what two starts have begun.
    expect(logout).toEqual([3, 2]);
    activity.stopLogoutTimer();
    await seconds(5);
    expect(user.endLogin).not.toHaveBeenCalled();
  });

  it('tries again with the next board after the time-out could not be read', async () => {
    user.getAutoInactivityTimeOut.mockRejectedValueOnce(new Error('offline'));
    // The caller learns of the failure, but it is not remembered: the next start reads the
    // time-out again and gets 3.
    await expect(activity.startRootGridRedirectTimeoutTimer()).rejects.toThrow('offline');
    await activity.startRootGridRedirectTimeoutTimer();
    await seconds(4);
    expect(navigateToHome).toHaveBeenCalledOnce();
  });

  it('returns home and logs out though the service has refused to tell when, and nobody opens another board', async () => {
    for (const timeOut of [user.getAutoInactivityTimeOut, user.getAutoLogoutTimeOut]) timeOut.mockRejectedValueOnce(new Error('refused'));
    // Both starts reject, hence `allSettled`. Nothing is started after that, so whatever happens
    // within the 700 seconds comes from these failed starts alone.
    await Promise.allSettled([activity.startRootGridRedirectTimeoutTimer(), activity.startLogoutTimer()]);
    await seconds(700);
    expect(navigateToHome).toHaveBeenCalled();
    expect(user.endLogin).toHaveBeenCalledOnce();
  });

  it('does not let its own return home put off the logout', async () => {
    user.getAutoLogoutTimeOut.mockResolvedValue(6);
    await activity.startRootGridRedirectTimeoutTimer();
    await activity.startLogoutTimer();
    await seconds(4);
    expect(navigateToHome).toHaveBeenCalledOnce();
    // This start must not begin a new count. The time-out of 6 runs out in the seventh second
    // after the first start, within the eight that pass here; counted from this line it would take
    // until the eleventh.
    await activity.startLogoutTimer(); // the home board asks
    await seconds(4);
    expect(user.endLogin).toHaveBeenCalledOnce();

    await activity.startRootGridRedirectTimeoutTimer(); // somebody has opened another board
    await activity.startLogoutTimer();
    await seconds(1);
    // Once another board has been opened, the same call does start over: 6 is the first number of
    // a fresh countdown.
    expect(logout.at(-1)).toBe(6);
  });

  it('counts nothing with a time-out of 0', async () => {
    user.getAutoInactivityTimeOut.mockResolvedValue(0);
    user.getAutoLogoutTimeOut.mockResolvedValue(0);
    await activity.startRootGridRedirectTimeoutTimer();
    await activity.startLogoutTimer();
    await seconds(5);
    // Neither list was emptied, so this covers everything published since the subscriptions in
    // `beforeEach`.
    expect(new Set([...home, ...logout])).toEqual(new Set([-1]));
  });
});
