import { Injectable, Injector, inject, signal } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { OAuthService } from 'angular-oauth2-oidc';
import {
  BehaviorSubject,
  type Observable,
  Subject,
  catchError,
  defer,
  exhaustMap,
  filter,
  first,
  firstValueFrom,
  fromEvent,
  map,
  of,
  switchMap,
  takeUntil,
  tap,
  throwError,
  timeout,
  timer,
} from 'rxjs';
import { GroupKind } from '../../../model/users/group-kind';
import { Role } from '../../../model/users/role';
import { Dialogs } from '../../dialogs/dialogs';
import { ScreenNoticeService } from '../../dialogs/screen-notice';
import { UnsavedChanges, mayDropChanges } from '../../dialogs/unsaved-changes';
import { hasUnsentAnswers } from '../../platform/browser/reload-memory';
import { AppConfigService } from '../../platform/config/app-config.service';
import { CoreHttpService } from '../../platform/http/core-http.service';
import { isUnreachable, untilConnected } from '../../platform/http/until-connected';
import { type TokenData, decodeToken, hasValidAccessToken } from '../identity/access-token';
import { CrossCommunicationService } from '../identity/cross-communication.service';
import { QrLoginSessionService } from '../identity/qr-login-session.service';
import { LoginType, SessionKeys } from '../identity/session-keys';
import { keepStateBeforeLogin } from '../identity/state-before-login';
import { DesktopShellService } from '../../platform/terminal/desktop-shell.service';
import { appName } from './app-name';
import { KeycloakAction } from './keycloak-action';

const ROLES = new Map([
  ['Administrator', Role.Administrator],
  ['Koordinator', Role.Coordinator],
  ['Verwaltung', Role.Coordinator],
  ['Bearbeiter', Role.Editor],
  ['Betrachter', Role.Viewer],
  ['Bildungsbegleitung', Role.Teacher],
]);

const GROUPS = new Map([
  ['Restriktierter Bearbeiter', GroupKind.restrictedEditor],
  ['Teilnehmer', GroupKind.student],
]);

const RECOVERY_ATTEMPTS = 3;
const RECOVERY_PAUSE_MS = 5000;
/** Milliseconds. Tabs that sleep hear of a logout only when somebody wakes them. */
const HEARD_LATE = 10_000;
/** Milliseconds for which a login that others have ended waits for what was answered. */
const PATIENCE = 5000;
const STEP = 200;

/** Who is using the application. */
@Injectable({ providedIn: 'root' })
export class UserService {
  readonly appName = inject(appName);
  private readonly oauthService = inject(OAuthService);
  private readonly coreHttpService = inject(CoreHttpService);
  private readonly appConfigService = inject(AppConfigService);
  private readonly qrLoginSessionService = inject(QrLoginSessionService);
  private readonly logoutChannel = inject(CrossCommunicationService).logoutChannel;
  private readonly isDesktopShell = inject(DesktopShellService).isDesktopShell;
  private readonly unsavedChanges = inject(UnsavedChanges);
  private readonly screenNoticeService = inject(ScreenNoticeService);
  private readonly injector = inject(Injector);

  private readonly token$ = new BehaviorSubject('');
  /** The user's id, "" when nobody is logged in. Somebody else may log in while the page stays as it is. */
  readonly person = toSignal(this.token$.pipe(map(() => this.readToken()?.sub ?? '')), { requireSync: true });
  /** Who has opened the page. */
  private owner = '';
  private readonly jumpToActivePageState = signal<boolean | undefined>(undefined);
  private readonly enableDynamicModeState = signal<boolean | undefined>(undefined);
  private isRecoveringSession = false;
  /** A second logout would take the place of the first, and no longer say whose login ends. */
  private isLeaving = false;
  private readonly endingLogin = new Subject<void>();
  /** The login is about to end where somebody has left pages open: what was answered there has to go out now. */
  readonly loginEnds$ = this.endingLogin.asObservable();

  /** Whether learning units open at the last active page; empty until loaded. */
  readonly jumpToActivePage = this.jumpToActivePageState.asReadonly();
  /** Whether learning paths choose their view by themselves; empty until loaded. */
  readonly enableDynamicMode = this.enableDynamicModeState.asReadonly();

  constructor() {
    if (!this.isDesktopShell) this.followIdentity();
  }

  async isLoggedIn(): Promise<boolean> {
    return hasValidAccessToken(this.oauthService);
  }

  async getRoles(): Promise<Role[]> {
    const data = this.readToken();
    if (!data) return this.isDesktopShell ? [Role.Viewer] : [];
    return known(data.roles, ROLES);
  }

  async hasOnlyViewerRole(): Promise<boolean> {
    const roles = await this.getRoles();
    return roles.length === 1 && roles[0] === Role.Viewer;
  }

  async getGroups(): Promise<GroupKind[]> {
    return known(this.readToken()?.groups, GROUPS);
  }

  /** The full name, "" when nobody is logged in. */
  async getName(): Promise<string> {
    return this.readToken()?.name ?? '';
  }

  /** The user's id, "" when nobody is logged in. */
  async getGuid(): Promise<string> {
    return this.readToken()?.sub ?? '';
  }

  /** Fails when there is no readable token. */
  async getTokenData(): Promise<TokenData> {
    return decodeToken(this.oauthService.getAccessToken());
  }

  /** The current access token, "" without one. */
  getToken$(): Observable<string> {
    return this.token$.asObservable();
  }

  getPicturePath(): Promise<{ picturePath: string | null }> {
    return firstValueFrom(this.coreHttpService.get('user/me/picturePath'));
  }

  getAvatar(id: string): Observable<Blob> {
    return this.coreHttpService.getBinary(`files/pictures/${id}`);
  }

  /** Seconds without input until the user is logged out; 0 or less means never. */
  getAutoLogoutTimeOut(): Promise<number> {
    return firstValueFrom(this.coreHttpService.get<number>('user/me/timeout').pipe(untilConnected()));
  }

  /** Seconds without input until the home board returns; 0 or less means never. */
  getAutoInactivityTimeOut(): Promise<number> {
    return firstValueFrom(this.coreHttpService.get<number>('user/me/inactivity-timeout').pipe(untilConnected()));
  }

  /** The word that makes the voice control listen. */
  async getWakeWord(): Promise<string> {
    const config = await firstValueFrom(this.coreHttpService.get<{ activationWord: string }>('user/me/accessibility-config'));
    return config.activationWord;
  }

  async loadJumpToActivePage(): Promise<void> {
    const answer$ = this.coreHttpService.get<boolean>('user/me/jumpToActivePage').pipe(untilConnected());
    this.jumpToActivePageState.set(await firstValueFrom(answer$));
  }

  async loadLearningPathEnableDynamicMode(): Promise<void> {
    const answer$ = this.coreHttpService.get<boolean>('user/me/dynamic-mode').pipe(untilConnected());
    this.enableDynamicModeState.set(await firstValueFrom(answer$));
  }

  /** Leaves the page for the identity server's profile page. */
  openProfileSettings(): void {
    this.askIdentityServer(KeycloakAction.ChangeProfileSettings);
  }

  changePassword(): void {
    this.askIdentityServer(KeycloakAction.ChangePassword);
  }

  /**
   * Somebody wants to go. As before every other screen, what is on its way arrives first, and he is asked about what he hasn't
   * saved while he is still logged in, and can save it.
   */
  logout(): void {
    if (this.isLeaving) return;
    this.isLeaving = true;
    const { unsavedChanges } = this;
    unsavedChanges
      .whenSaved()
      .pipe(
        switchMap(() => this.whenAnswered()),
        switchMap(() =>
          unsavedChanges.exist() && !this.hasOnlyAnswersOfCard
            ? mayDropChanges(this.injector.get(Dialogs)).pipe(tap((mayDrop) => mayDrop && unsavedChanges.giveUp()))
            : of(true),
        ),
        switchMap((mayLeave) => (mayLeave ? this.undoChanges() : of(false))),
      )
      .subscribe((mayLeave) => {
        this.isLeaving = false;
        if (mayLeave) this.endLogin();
      });
  }

  /** A service that is silent or refuses keeps nobody logged in. */
  private undoChanges(): Observable<boolean> {
    return this.unsavedChanges.undo().pipe(
      timeout({ first: PATIENCE }),
      catchError(() => of(undefined)),
      map(() => true),
    );
  }

  /**
   * The login has ended without anybody here: by time, in another tab, or because the identity server refuses to renew it.
   * While there is unsaved work the page stays as it is, and offers to log in again.
   */
  endLogin(): void {
    if (!this.unsavedChanges.exist()) this.logoutAnyway();
    else if (this.hasOnlyAnswersOfCard) this.logoutOnceSent();
    else this.keepPageOnly();
  }

  /** Participants couldn't read a question, nor log in again beside the page: that window knows no cards. */
  private get hasOnlyAnswersOfCard(): boolean {
    return this.qrLoginSessionService.hasStoredCredentials && !this.unsavedChanges.existOnScreen();
  }

  /** The card stays, since what was answered may need a new login by it. Whoever reloads the page doesn't go on with it. */
  private logoutOnceSent(): void {
    if (this.isLeaving) return;
    this.isLeaving = true;
    sessionStorage.setItem(SessionKeys.QrLeaving, 'true');
    const isSent = () => !this.unsavedChanges.exist() && !hasUnsentAnswers();
    // Another login, or another card, may take its place: that one isn't to be ended.
    const isHisLogin = () => this.qrLoginSessionService.hasStoredCredentials && !!sessionStorage.getItem(SessionKeys.QrLeaving);
    timer(STEP, STEP)
      .pipe(
        first(() => isSent() || !isHisLogin() || !this.hasOnlyAnswersOfCard),
        takeUntil(this.endingLogin.pipe(tap(() => (this.isLeaving = false)))), // another tab's login or logout decides
      )
      .subscribe(() => {
        this.isLeaving = false;
        if (isHisLogin()) this.endLogin();
      });
  }

  /** From a logout the identity server leads home only. From the login that the page asks for anew it leads back here. */
  private startAnew(): void {
    if (this.hasOnlyAnswersOfCard) return this.logoutAnyway(); // the card is refused: nothing can be sent any more
    const isCard = sessionStorage.getItem(SessionKeys.LoginType) === LoginType.QrCode;
    if (isCard || this.unsavedChanges.exist()) return this.endLogin();
    this.forgetLogin();
    location.reload();
  }

  /** In this tab; the identity server and other tabs hear nothing of it. */
  private forgetLogin(): void {
    this.qrLoginSessionService.clearStoredCredentials();
    sessionStorage.removeItem(SessionKeys.LoginType);
    sessionStorage.removeItem(SessionKeys.LearningPathWay);
    this.oauthService.logOut(true);
  }

  /** Whoever reloads it may be the next one here, and mustn't go on as the one who was logged in. */
  private keepPageOnly(): void {
    this.qrLoginSessionService.clearStoredCredentials();
    this.qrLoginSessionService.noteNewcomer();
    this.screenNoticeService.show('loginEnded');
  }

  /** Somebody else has logged in since: what the page has loaded, and what isn't saved, isn't his. */
  get isPageOfAnother(): boolean {
    return !!this.person() && this.person() !== this.owner;
  }

  /** What isn't saved may need the rights of the one who made it. */
  offerLoginToOwner(): void {
    if (this.isPageOfAnother && this.unsavedChanges.exist()) this.screenNoticeService.show('loginEnded');
  }

  /** Logs out here and in the browser's other tabs; the page leaves for the identity server. */
  logoutAnyway(): void {
    this.isLeaving = true;
    this.unsavedChanges.giveUp();
    this.qrLoginSessionService.clearStoredCredentials();
    if (sessionStorage.getItem(SessionKeys.LoginType) === LoginType.QrCode) {
      this.oauthService.postLogoutRedirectUri = this.appConfigService.getAppConfig().qrLoginUrl;
    }
    sessionStorage.removeItem(SessionKeys.LoginType);
    sessionStorage.removeItem(SessionKeys.LearningPathWay);
    this.logoutChannel.postMessage(Date.now());
    this.leave();
  }

  /** Another tab has logged somebody in: a browser holds one login at a time. */
  yieldTo(loginType: LoginType): void {
    const ownLoginType = sessionStorage.getItem(SessionKeys.LoginType);
    if (loginType === LoginType.Keycloak && ownLoginType === LoginType.Keycloak) return;
    this.whenAnswered().subscribe(() => this.makeWay(ownLoginType));
  }

  private makeWay(ownLoginType: string | null): void {
    if (this.unsavedChanges.exist()) return this.keepPageOnly();
    sessionStorage.removeItem(SessionKeys.QrUser);
    sessionStorage.removeItem(SessionKeys.QrKey);
    sessionStorage.removeItem(SessionKeys.LearningPathWay);
    // Without a login of its own this tab could only end the new one.
    if (!this.oauthService.getAccessToken()) return;
    if (ownLoginType === LoginType.QrCode) {
      this.oauthService.logOut(true);
      location.assign(this.appConfigService.getAppConfig().qrLoginUrl || '/qr-login');
      return;
    }
    sessionStorage.removeItem(SessionKeys.LoginType);
    this.oauthService.postLogoutRedirectUri = location.origin;
    this.leave();
  }

  private leave(): void {
    this.oauthService.logOut({ client_id: this.appName });
    // An identity server that couldn't be reached at the start has named no address for this.
    if (!this.oauthService.logoutUrl) location.assign(this.oauthService.postLogoutRedirectUri || '/');
  }

  /** Also for a token that a service refuses though it seems valid here, as on a computer whose clock is wrong. */
  renewLogin(): void {
    if (this.oauthService.getRefreshToken()) this.oauthService.refreshToken().catch(() => undefined); // `recoverSession` hears of it
  }

  /** Tries to keep the login after the tokens could not be renewed, and logs out when nothing helps. */
  async recoverSession(): Promise<void> {
    if (this.isRecoveringSession || !this.oauthService.getRefreshToken()) return;
    this.isRecoveringSession = true;
    try {
      let failures = 0;
      while (failures < RECOVERY_ATTEMPTS) {
        await new Promise((resolve) => setTimeout(resolve, RECOVERY_PAUSE_MS));
        if (!this.oauthService.getRefreshToken()) return;
        try {
          await this.oauthService.refreshToken();
          return;
        } catch (error) {
          // While nobody can be reached, leaving the page would only lose what is on it.
          if (!isUnreachable(error)) failures++;
        }
      }
      // With his card, as after a reload; as soon as the service can be reached.
      const restored$ = defer(() => this.qrLoginSessionService.restoreSession() ?? throwError(() => new Error('No card is stored')));
      const isRestored = await firstValueFrom(restored$.pipe(untilConnected()), { defaultValue: undefined }).then(
        () => true,
        () => false,
      );
      if (isRestored) return;
      // The present token still brings what was answered on open pages to the service.
      if (hasValidAccessToken(this.oauthService)) await firstValueFrom(this.whenAnswered());
      this.startAnew();
    } finally {
      this.isRecoveringSession = false;
    }
  }

  private followIdentity(): void {
    const publishToken = () => {
      this.token$.next(this.oauthService.getAccessToken() ?? '');
      this.owner ||= this.person();
    };
    publishToken();
    if (sessionStorage.getItem(SessionKeys.QrLeaving)) this.logoutOnceSent();
    this.oauthService.events.subscribe(({ type }) => {
      if (type === 'token_received') publishToken();
      if (type === 'token_refresh_error') void this.recoverSession();
    });
    // While a device sleeps nothing renews the token, and the first answers after that would be refused.
    fromEvent(document, 'visibilitychange')
      .pipe(
        filter(() => !document.hidden && !!this.oauthService.getRefreshToken() && !hasValidAccessToken(this.oauthService)),
        takeUntilDestroyed(),
      )
      .subscribe(() => this.renewLogin());
    // The logout may not have got through, and the browser's way back shows the page as it was left.
    fromEvent(window, 'pageshow')
      .pipe(takeUntilDestroyed())
      .subscribe(() => (this.isLeaving = false));
    this.logoutChannel.messages
      .pipe(
        // Without a login there is nothing to end; answering would keep two tabs logging each other out for ever.
        filter(() => !!this.oauthService.getAccessToken()),
        exhaustMap((loggedOutAt) => this.whenAnswered().pipe(map(() => loggedOutAt))),
      )
      .subscribe((loggedOutAt) => this.followLogout(loggedOutAt));
  }

  /** With unsaved work the page stays as it is. Nobody waits where no pages are open and no answers are on their way. */
  private whenAnswered(): Observable<unknown> {
    const { unsavedChanges, endingLogin } = this;
    const isSending = unsavedChanges.exist() && hasUnsentAnswers();
    if (unsavedChanges.existOnScreen() || !(endingLogin.observed || isSending)) return of(true);
    endingLogin.next();
    const isSent = () => !unsavedChanges.exist() && !hasUnsentAnswers();
    const latest = Date.now() + PATIENCE; // in hidden tabs a step may take a minute
    return timer(STEP, STEP).pipe(first(() => Date.now() >= latest || isSent()));
  }

  /** Whoever has logged in since, in another tab, stays logged in. */
  private followLogout(loggedOutAt: number): void {
    if (Date.now() - loggedOutAt < HEARD_LATE || this.unsavedChanges.exist()) return this.endLogin();
    const isCard = sessionStorage.getItem(SessionKeys.LoginType) === LoginType.QrCode;
    this.forgetLogin();
    location.assign((isCard && this.appConfigService.getAppConfig().qrLoginUrl) || '/');
  }

  private askIdentityServer(action: KeycloakAction): void {
    const url = location.pathname + location.search;
    keepStateBeforeLogin(url, history.state);
    this.oauthService.initLoginFlow(url, { kc_action: action });
  }

  private readToken(): TokenData | undefined {
    try {
      return decodeToken(this.oauthService.getAccessToken());
    } catch {
      return undefined;
    }
  }
}

function known<T>(names: readonly string[] | undefined, table: ReadonlyMap<string, T>): T[] {
  return (names ?? []).flatMap((name) => table.get(name) ?? []);
}
