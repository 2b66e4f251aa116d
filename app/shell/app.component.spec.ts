import { provideHttpClient } from '@angular/common/http';
import { provideHttpClientTesting } from '@angular/common/http/testing';
import { Component, signal } from '@angular/core';
import { DeferBlockBehavior, TestBed } from '@angular/core/testing';
import { Router, provideRouter } from '@angular/router';
import { Subject, of } from 'rxjs';
import { BrowserDetectionService } from '../core/platform/browser/browser-detection.service';
import { PATH_PLACEMENT } from '../core/resources/learning-paths/path-placement';
import { AudioService } from '../core/media/sound/audio.service';
import { DesktopShellService } from '../core/platform/terminal/desktop-shell.service';
import { KioskService } from '../core/platform/terminal/kiosk.service';
import { ActivityService } from '../core/session/activity/activity.service';
import { UserService } from '../core/session/current-user/user.service';
import { replaceMembers } from '../testing/replace-members';
import { AppComponent } from './app.component';

/**
 * Its text shows whether a routed page is still on the screen.
 */
@Component({ template: '<p>Tafel</p>' })
class BoardComponent {}

/**
 * What is left out falls back to a logged-in staff member in a current browser on a wide screen.
 */
interface Situation {
  isLoggedIn?: boolean;
  isOnlyViewer?: boolean;
  isDesktopShell?: boolean;
  isPortrait?: boolean;
  isLegacyBrowser?: boolean;
}

async function setup({
  isLoggedIn = true,
  isOnlyViewer = false,
  isDesktopShell = false,
  isPortrait = false,
  isLegacyBrowser = false,
}: Situation = {}) {
  // Changes the size before it sends `resize`, so that a listener already reads the new one.
  const turn = (portrait: boolean) => {
    vi.stubGlobal('innerWidth', portrait ? 1080 : 1920);
    vi.stubGlobal('innerHeight', portrait ? 1920 : 1080);
    dispatchEvent(new Event('resize'));
  };
  // Has to come before the component is created, which then starts out in the right orientation.
  // It also replaces whatever size an earlier test left behind.
  turn(isPortrait);
  // A test can subscribe to this subject itself and so see what the application sends through it.
  const maintainanceEnabled$ = new Subject<boolean>();
  const userService = {
    isLoggedIn: async () => isLoggedIn,
    hasOnlyViewerRole: async () => isOnlyViewer,
    getToken$: () => of('token'),
    person: signal('id-1'),
    loadJumpToActivePage: vi.fn().mockResolvedValue(undefined),
    loadLearningPathEnableDynamicMode: vi.fn().mockRejectedValue(new Error()),
    yieldTo: vi.fn(),
  };
  // Compiled ahead, because the root screen loads parts of itself later; those have tests of their own.
  await TestBed.configureTestingModule({
    deferBlockBehavior: DeferBlockBehavior.Manual,
    imports: [AppComponent],
    providers: [
      provideHttpClient(),
      provideHttpClientTesting(),
      provideRouter([
        { path: 'menu', component: BoardComponent },
        { path: 'locked', component: BoardComponent, canActivate: [() => false] },
      ]),
      { provide: UserService, useValue: userService },
      { provide: BrowserDetectionService, useValue: { isLegacyBrowser: () => isLegacyBrowser } },
      { provide: DesktopShellService, useValue: { isDesktopShell } },
      { provide: ActivityService, useValue: { startLogoutTimer: async () => undefined } },
      { provide: KioskService, useValue: { maintainanceEnabled$, isMaintainanceEnabled: () => of(false) } },
      { provide: PATH_PLACEMENT, useValue: vi.fn() },
      { provide: AudioService, useValue: { resumeAudioContext: vi.fn() } },
    ],
  }).compileComponents();
  replaceMembers(HTMLDialogElement.prototype, { showModal: vi.fn() }); // the test environment has none
  const fixture = TestBed.createComponent(AppComponent);
  fixture.autoDetectChanges();
  await fixture.whenStable();
  const page = fixture.nativeElement as HTMLElement;
  const settle = () => fixture.whenStable();
  return { page, turn, settle, userService, maintainanceEnabled$ };
}

it('offers staff the side navigation: closed behind a button on upright screens, open on wide ones', async () => {
  const { page, turn, settle } = await setup({ isPortrait: true });
  const button = () => page.querySelector<HTMLButtonElement>('.hamburger-portrait');
  expect(button()?.getAttribute('aria-expanded')).toBe('false');
  button()?.click();
  await settle();
  expect(button()?.getAttribute('aria-expanded')).toBe('true');
  // Turning the screen wide takes the button away altogether, even though the navigation was
  // opened through it.
  turn(false);
  await settle();
  expect(button()).toBeNull();
});

it.each<[string, Situation]>([
  ['viewers', { isOnlyViewer: true }],
  ['strangers', { isLoggedIn: false }],
  ['outdated browsers', { isLegacyBrowser: true }],
])('spares %s the controls of the frame', async (_name, situation) => {
  // Upright, because that is where staff would get the button; on a wide screen its absence would
  // prove nothing.
  const { page } = await setup({ ...situation, isPortrait: true });
  expect(page.querySelector('.hamburger-portrait')).toBeNull();
});

it('draws a border while somebody maintains the terminal', async () => {
  // Holds the callback that the application hands to the bridge, so the test can play the part of
  // the shell.
  let toggleBorder: (color: string | null) => void = () => undefined;
  // The bridge must be there before `setup`, since the application registers its callback while it
  // starts.
  vi.stubGlobal('shellBridge', { onToggleBorder: (callback: typeof toggleBorder) => (toggleBorder = callback) });
  const { page, settle, maintainanceEnabled$ } = await setup({ isDesktopShell: true, isOnlyViewer: true });
  const states: boolean[] = [];
  maintainanceEnabled$.subscribe((state) => states.push(state));
  const frame = page.querySelector<HTMLElement>('.main-wrapper');

  toggleBorder('red');
  await settle();
  expect(frame?.style.outline).toBe('.5rem solid red');
  // A colour means that maintenance has begun, null that it is over: the outline goes, and
  // `states` ends up as true, then false.
  toggleBorder(null);
  await settle();
  expect(frame?.style.outline).toBe('');
  expect(states).toEqual([true, false]);
});

it('shows a way on instead of a white page, but never covers a screen for a missing one', async () => {
  const { page, settle } = await setup();
  const router = TestBed.inject(Router);
  // The guard refuses the very first navigation, so no page is on the screen and the dialog has to
  // offer a way on.
  await router.navigateByUrl('/locked');
  await settle();
  expect(page.querySelector('dialog')?.textContent).toContain('Zur Startseite');

  await router.navigateByUrl('/menu');
  await settle();
  expect(page.querySelector('dialog')).toBeNull();

  // This time the board is already showing. A refused navigation leaves it in place, so no dialog
  // may cover it.
  await router.navigateByUrl('/locked');
  // No route matches this address, so the router rejects the promise; without the catch the test
  // would end here.
  await router.navigateByUrl('/nirgends').catch(() => undefined);
  await settle();
  expect(page.querySelector('dialog')).toBeNull();
  expect(page.textContent).toContain('Tafel');
});
