import { ChangeDetectionStrategy, Component, DOCUMENT, Injector, computed, effect, inject, signal } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import {
  NavigationCancel,
  NavigationCancellationCode,
  NavigationEnd,
  NavigationError,
  NavigationStart,
  Router,
  RouterOutlet,
} from '@angular/router';
import { filter, fromEvent, merge, skip, switchMap, take } from 'rxjs';
import { BrowserDetectionService } from '../core/platform/browser/browser-detection.service';
import { FingerClicks } from '../core/platform/browser/finger-clicks';
import { Presses } from '../core/platform/browser/presses';
import { Leisure } from '../core/platform/browser/leisure';
import { ScreenShape } from '../core/platform/browser/screen-shape';
import { CrossCommunicationService } from '../core/session/identity/cross-communication.service';
import { ProgressDialogService } from '../core/dialogs/progress/progress-dialog.service';
import { ScreenNoticeService } from '../core/dialogs/screen-notice';
import { AudioService } from '../core/media/sound/audio.service';
import { DesktopShellService } from '../core/platform/terminal/desktop-shell.service';
import { KioskService } from '../core/platform/terminal/kiosk.service';
import { ToastService } from '../core/dialogs/toast/toast.service';
import { ActivityService } from '../core/session/activity/activity.service';
import { UserService } from '../core/session/current-user/user.service';
import { loggedWithRequest } from '../core/platform/http/logged-with-request';
import { IconLoaderComponent } from './icon/icon-loader.component';
import { IconComponent } from './icon/icon.component';
import { LibraryContextBridgesComponent } from './library-context/library-context-bridges.component';
import { ProgressDialogComponent } from './progress/progress-dialog.component';
import { SideNavComponent } from './side-nav/side-nav.component';
import { ScreenNoticeComponent, type WayAhead } from './start/screen-notice.component';
import { KitTheme } from './theme/kit-theme';
import { removeStartPicture } from './start/start-picture';
import { ToastComponent } from './toast/toast.component';
import { hasUnsentAnswers } from '../core/platform/browser/reload-memory';
import { isLoadingError } from '../core/dialogs/toast/request-failure';

/** Frames every screen and sets up what the whole application shares. */
@Component({
  selector: 'frontend-root',
  imports: [
    RouterOutlet,
    IconLoaderComponent,
    IconComponent,
    LibraryContextBridgesComponent,
    ProgressDialogComponent,
    ScreenNoticeComponent,
    SideNavComponent,
    ToastComponent,
  ],
  templateUrl: './app.component.html',
  styleUrl: './app.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AppComponent {
  private readonly userService = inject(UserService);
  private readonly kioskService = inject(KioskService);
  private readonly screenNoticeService = inject(ScreenNoticeService);
  private readonly kitTheme = inject(KitTheme);
  private readonly leisure = inject(Leisure);
  private readonly document = inject(DOCUMENT);
  private readonly isDesktopShell = inject(DesktopShellService).isDesktopShell;
  private readonly injector = inject(Injector);

  protected readonly toast$ = inject(ToastService).toast$;
  protected readonly isProgressShown = toSignal(inject(ProgressDialogService).visible$, { requireSync: true });

  protected readonly isPortrait = inject(ScreenShape).isPortrait;
  protected readonly enableSideNav = signal(!this.isPortrait());
  protected readonly borderColor = signal<string | null>(null);
  protected readonly hasScreen = signal(false);
  protected readonly wayAhead = signal<WayAhead | undefined>(undefined);
  private readonly isAuthenticated = signal(false);
  private readonly isViewer = signal(true);
  private readonly isLegacyBrowser = signal(false);

  protected readonly showSidenav = computed(
    () => this.isAuthenticated() && !this.isViewer() && !this.isLegacyBrowser() && !this.isDesktopShell,
  );
  /** On upright screens the side navigation opens and closes by a button. */
  protected readonly hasToggle = computed(() => this.showSidenav() && this.isPortrait());
  /** While the page leaves for the login nothing needs to be said. */
  protected readonly notice = computed(() => {
    const notice = this.screenNoticeService.notice();
    return notice === 'signingIn' ? undefined : notice;
  });

  constructor() {
    inject(Presses);
    inject(FingerClicks);
    effect(() => this.updateOrientation());
    this.keepSoundAlive();
    void this.readUser();
    // A renewed login may bring other roles.
    this.userService
      .getToken$()
      .pipe(skip(1), takeUntilDestroyed())
      .subscribe(() => void this.readUser());
    if (inject(BrowserDetectionService).isLegacyBrowser()) this.enableLegacyMode();
    this.followMaintenance();
    this.followNavigation();
    inject(CrossCommunicationService)
      .loginChannel.messages.pipe(takeUntilDestroyed())
      .subscribe((loginType) => this.userService.yieldTo(loginType));
    this.loadSettingsOfUser();
  }

  toggleSideNav(): void {
    this.enableSideNav.update((isOpen) => !isOpen);
  }

  updateOrientation(): void {
    if (!this.isPortrait()) this.enableSideNav.set(true);
  }

  enableLegacyMode(): void {
    this.isLegacyBrowser.set(true);
    this.document.body.classList.add('legacy');
  }

  protected showScreen(): void {
    if (this.hasScreen()) return;
    this.hasScreen.set(true);
    removeStartPicture();
    // Dialogs may open from now on, though viewers see few. A failure shows, and is dealt with, where the kit's look is needed.
    const loadTheme = () => this.kitTheme.load().catch(() => undefined);
    const rehearse = () => this.kitTheme.rehearse().catch(() => undefined);
    if (!this.isViewer()) void loadTheme();
    this.leisure.begins$.subscribe(this.isViewer() ? loadTheme : rehearse);
    this.leisure.begins$.subscribe(() => this.sendAnswersFromBefore());
  }

  /** Those that the network has kept back until somebody reloaded the application. */
  private sendAnswersFromBefore(): void {
    if (!(this.isAuthenticated() || this.isDesktopShell) || !hasUnsentAnswers()) return;
    void import('../core/resources/answers-after-reload').then((m) => m.sendAnswersFromBefore(this.injector)).catch(() => undefined);
  }

  /** Browsers suspend the sound of pages that nobody sees. */
  private keepSoundAlive(): void {
    const audioService = inject(AudioService);
    merge(fromEvent(this.document, 'visibilitychange'), fromEvent(window, 'focus'), fromEvent(window, 'pageshow'))
      .pipe(
        filter(() => !this.document.hidden),
        takeUntilDestroyed(),
      )
      .subscribe(() => void audioService.resumeAudioContext());
  }

  private async readUser(): Promise<void> {
    const [isLoggedIn, isOnlyViewer] = await Promise.all([this.userService.isLoggedIn(), this.userService.hasOnlyViewerRole()]);
    this.isAuthenticated.set(isLoggedIn);
    this.isViewer.set(isOnlyViewer);
    if (!isLoggedIn) this.enableSideNav.set(false);
  }

  /** The shell asks for a border around the screen while somebody maintains the terminal from afar. */
  private followMaintenance(): void {
    // A terminal without its local proxy simply isn't maintained; the failure is logged with the request.
    if (this.isDesktopShell) this.kioskService.isMaintainanceEnabled().subscribe({ error: loggedWithRequest });
    window.shellBridge?.onToggleBorder((color) => {
      this.borderColor.set(color);
      this.kioskService.maintainanceEnabled$.next(!!color);
    });
  }

  private followNavigation(): void {
    // "Back" may bring this page as it was: about to leave for the login, or of somebody who has logged out since.
    fromEvent<PageTransitionEvent>(window, 'pageshow')
      .pipe(
        filter(({ persisted }) => persisted),
        switchMap(
          async () => this.screenNoticeService.notice() === 'signingIn' || (await this.userService.getGuid()) !== this.userService.person(),
        ),
        filter(Boolean),
        takeUntilDestroyed(),
      )
      .subscribe(() => location.reload());
    const router = inject(Router);
    router.events.pipe(takeUntilDestroyed()).subscribe((event) => {
      if (event instanceof NavigationStart) {
        this.wayAhead.set({ url: event.url, state: router.currentNavigation()?.extras.state });
        // Whoever goes back, or is led home, hasn't logged in by that.
        if (this.screenNoticeService.notice() !== 'loginEnded') this.screenNoticeService.clear();
      }
      if (event instanceof NavigationEnd) this.wayAhead.set(undefined);
      // Settings, rights and boards that were loaded for somebody else go with the page.
      if (event instanceof NavigationEnd && this.userService.isPageOfAnother) location.reload();
      // Whoever opens a tile by keys, a switch, gestures or his voice has the error caught elsewhere.
      if (event instanceof NavigationError && isLoadingError(event.error) && navigator.onLine) this.screenNoticeService.show('outdated');
      const isRefused =
        event instanceof NavigationError || (event instanceof NavigationCancel && event.code === NavigationCancellationCode.GuardRejected);
      // Later on the current screen simply stays.
      if (isRefused && !this.hasScreen() && !this.screenNoticeService.notice()) this.screenNoticeService.show('notFound');
    });
  }

  /** In a browser there is nobody to load them for before somebody has logged in, perhaps with a card. */
  private loadSettingsOfUser(): void {
    const load = () => {
      // Without an answer the settings stay empty; the failures are logged with their requests.
      this.userService.loadJumpToActivePage().catch(() => undefined);
      this.userService.loadLearningPathEnableDynamicMode().catch(() => undefined);
    };
    if (this.isDesktopShell) load();
    else {
      const logins$ = this.userService.getToken$().pipe(filter(Boolean), take(1), takeUntilDestroyed());
      logins$.subscribe(() => {
        load();
        // Boards start it anew; whoever comes by a link may never open one.
        this.injector
          .get(ActivityService)
          .startLogoutTimer()
          .catch((error: unknown) => console.error(error));
      });
    }
  }
}
