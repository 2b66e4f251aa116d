/*
 * Tries the terminal's services in both surroundings, the kiosk shell and an ordinary browser. The
 * first group imitates the shell by a user agent and two globals, so these must stand before a
 * service is injected. The later tests talk to `KioskService` through fake requests to the local
 * proxy, and cover its maintenance state, its clock and its absence.
 */
import { TestBed } from '@angular/core/testing';
import { firstValueFrom } from 'rxjs';
import { fakeServices } from '../../../testing/core-service';
import { replaceMembers } from '../../../testing/replace-members';
import { DesktopShellService } from './desktop-shell.service';
import { KioskService } from './kiosk.service';
import { ShellPathPipe } from './shell-path.pipe';

const logo = '/assets/res/dadez_logo.png';

describe('inside the kiosk shell', () => {
  const bridge = { quitApp: vi.fn(), restrictFrame: vi.fn() };
  const logger = { error: vi.fn() };

  beforeEach(() => {
    // The name stands here in mixed case while `SHELL_PRODUCT_TOKEN` is lower case, so the shell
    // has to be recognised whatever the case.
    vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue('Mozilla/5.0 Chrome/156.0.0.0 Dadez-Shell/1.0 Safari/537.36');
    vi.stubGlobal('shellBridge', bridge);
    vi.stubGlobal('logger', logger);
    replaceMembers(console, { error: console.error }); // the service puts another in its place
  });

  it('knows it, logs to the shell and finds files beside the start page', () => {
    TestBed.configureTestingModule({ providers: [ShellPathPipe] });
    expect(TestBed.inject(ShellPathPipe).transform(logo)).toBe(`./${logo}`);
    // Injecting the pipe above has already created `DesktopShellService`, which redirects
    // `console.error`; without that the line would go to the ordinary console.
    console.error('lost');
    expect(logger.error).toHaveBeenCalledWith('lost');
    TestBed.inject(DesktopShellService).quitShell();
    expect(bridge.quitApp).toHaveBeenCalled();
  });

  it('has the shell watch embedded sites, each frame by a name of its own', () => {
    const frames = [document.createElement('iframe'), document.createElement('iframe')];
    const shell = TestBed.inject(DesktopShellService);
    for (const frame of frames) shell.addNavigationRestriction(frame, 'https://bus.example', 'Whitelist', ['bahn.example']);
    const names = frames.map((frame) => frame.name);
    // The shell tells frames apart by name alone, and a later call for the same name replaces the
    // earlier one. Two frames with one name would therefore share a single restriction.
    expect(new Set(names).size).toBe(2);
    expect(bridge.restrictFrame).toHaveBeenLastCalledWith(names[1], 'https://bus.example', 'Whitelist', ['bahn.example']);
  });
});

it('changes nothing in a browser', () => {
  TestBed.configureTestingModule({ providers: [ShellPathPipe] });
  expect(TestBed.inject(ShellPathPipe).transform(logo)).toBe(logo);
  expect(() => TestBed.inject(DesktopShellService).quitShell()).not.toThrow();
});

it('publishes a change of maintenance only when the terminal accepted it', () => {
  const requests = fakeServices();
  const kiosk = TestBed.inject(KioskService);
  const states: boolean[] = [];
  kiosk.maintainanceEnabled$.subscribe((state) => states.push(state));
  // The empty error handler is needed because RxJS reports an error that no subscriber handles,
  // which would disturb the test.
  kiosk.setMaintainance(true, '1234').subscribe({ error: () => undefined });
  requests.expectOne('http://proxy/admin/maintainance').flush('', { status: 403, statusText: 'Forbidden' });
  expect(states).toEqual([]);
  kiosk.setMaintainance(true, '4321').subscribe();
  // `expectOne` finds a single match although both requests have the same address, since the
  // refused one was answered before the second was sent.
  requests.expectOne('http://proxy/admin/maintainance').flush(null);
  expect(states).toEqual([true]);
});

it('reads the time of the next PIN as the terminal tells it: by its own clock', async () => {
  const requests = fakeServices();
  const next = firstValueFrom(TestBed.inject(KioskService).getNextPinAttemptTime());
  requests.expectOne('http://proxy/admin/pin/next-time').flush('2027-01-02T15:30:00');
  // The answer carries no time zone, so 15:30 means local time. Months count from 0 in this
  // constructor, hence 0 for January.
  expect(await next).toEqual(new Date(2027, 0, 2, 15, 30));
});

it('fails at once where there is no local proxy', async () => {
  fakeServices([], { coreUrl: 'http://core/' });
  await expect(firstValueFrom(TestBed.inject(KioskService).checkPin('1'))).rejects.toThrow('App is not set up with Proxy');
});
