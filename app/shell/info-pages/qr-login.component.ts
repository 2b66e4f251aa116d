import { ChangeDetectionStrategy, Component, DestroyRef, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute, Router } from '@angular/router';
import { OAuthService } from 'angular-oauth2-oidc';
import { type Subscription, tap, timer } from 'rxjs';
import { NavigationService } from '../../core/navigation/navigation.service';
import { isRefused, isUnreachable, untilConnected } from '../../core/platform/http/until-connected';
import { CrossCommunicationService } from '../../core/session/identity/cross-communication.service';
import { UserPresence } from '../../core/session/activity/user-presence';
import { type QrCredentials, QrLoginSessionService } from '../../core/session/identity/qr-login-session.service';
import { LoginType, SessionKeys } from '../../core/session/identity/session-keys';
import { showFailure } from '../../core/dialogs/toast/request-failure';
import { ToastService } from '../../core/dialogs/toast/toast.service';

/** About two minutes. Browsers may take a refusal for a lost connection, too: then another card, or another login, is needed. */
const TRIES = 8;

/** Logs participants in with the link on their login card. */
@Component({
  selector: 'frontend-qr-login',
  template: `
    @if (isLoggingIn()) {
      <span class="notice-ring" role="status" aria-label="Sie werden angemeldet"></span>
      @if (isWaiting()) {
        <p role="alert">Es gibt gerade keine Verbindung. Sie werden angemeldet, sobald es geht.</p>
      }
    } @else {
      <p>Scannen Sie den QR-Code um sich anzumelden</p>
    }
  `,
  host: { class: 'notice' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class QrLoginComponent {
  private readonly presence = inject(UserPresence);
  private readonly qrLoginSessionService = inject(QrLoginSessionService);
  private readonly oauthService = inject(OAuthService);
  private readonly loginChannel = inject(CrossCommunicationService).loginChannel;
  private readonly navigationService = inject(NavigationService);
  private readonly toastService = inject(ToastService);
  private readonly router = inject(Router);
  private readonly destroyRef = inject(DestroyRef);

  protected readonly isLoggingIn = signal(false);
  /** For the network, or a service that is being restarted. */
  protected readonly isWaiting = signal(false);
  private login?: Subscription;

  constructor() {
    const { snapshot, fragment } = inject(ActivatedRoute);
    if (!snapshot.fragment) void this.navigationService.navigateToHome();
    // The page stays when a login failed; another card then only changes the fragment.
    fragment.pipe(takeUntilDestroyed()).subscribe((link) => {
      if (link) void this.open(link);
    });
  }

  private async open(link: string): Promise<void> {
    // Whoever uses this machine next must not find the card's secret in the address or by going back.
    await this.router.navigateByUrl('/qr-login', { replaceUrl: true });
    this.qrLoginSessionService.noteNewcomer();
    this.presence.reportInput(); // whoever shows his card is there, though he touches nothing here
    // Nor is he the participant before him, whose boards he would get if his own card were refused.
    if (sessionStorage.getItem(SessionKeys.LoginType) === LoginType.QrCode) {
      this.qrLoginSessionService.clearStoredCredentials();
      this.oauthService.logOut(true);
    }
    const credentials = readLink(link);
    if (!credentials) {
      await this.navigationService.navigateToHome();
      return;
    }
    this.qrLoginSessionService.storeCredentials(credentials);
    this.isLoggingIn.set(true);
    this.isWaiting.set(false);
    this.login?.unsubscribe(); // it may still be waiting, with another card
    const loginOfStaff = sessionStorage.getItem(SessionKeys.LoginType) !== LoginType.QrCode && this.oauthService.getIdToken();
    this.login = this.qrLoginSessionService
      .login(credentials)
      .pipe(
        tap({ error: (error: unknown) => this.isWaiting.set(isUnreachable(error)) }),
        untilConnected(TRIES),
        takeUntilDestroyed(this.destroyRef),
      )
      .subscribe({
        next: () => void (loginOfStaff ? this.takeOver(loginOfStaff) : this.goHome()),
        error: (error: unknown) => this.reportFailure(error),
      });
  }

  private async goHome(): Promise<void> {
    await this.navigationService.navigateToHome();
    this.loginChannel.postMessage(LoginType.QrCode);
  }

  /**
   * The identity server still knows who was logged in here before, and would make him of whoever comes after the participant.
   * The page comes back from there with the participant's own login.
   */
  private async takeOver(formerIdToken: string): Promise<void> {
    const { logoutUrl, clientId } = this.oauthService;
    if (!logoutUrl) return this.goHome();
    // Tokens that are just being renewed would get lost on the way.
    await this.oauthService.refreshToken().catch(() => undefined);
    this.loginChannel.postMessage(LoginType.QrCode);
    const address = new URL(logoutUrl);
    const details = { id_token_hint: formerIdToken, post_logout_redirect_uri: location.origin, client_id: clientId ?? '' };
    for (const [name, value] of Object.entries(details)) address.searchParams.set(name, value);
    location.assign(address);
  }

  private reportFailure(error: unknown): void {
    this.isLoggingIn.set(false);
    const failure = { summary: 'Login fehlgeschlagen', detail: 'Sie konnten nicht eingeloggt werden' };
    const refusal = 'Diese Teilnehmerkarte gilt nicht. Bitte eine neue geben lassen.';
    showFailure(this.toastService, failure, error, isRefused(error) ? { [error.status]: refusal } : {});
    if (isUnreachable(error)) {
      // The way home would try the card once more, and every reload after that.
      this.qrLoginSessionService.clearStoredCredentials();
      return;
    }
    timer(2000)
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe(() => void this.navigationService.navigateToHome());
  }
}

/** The link's fragment: user id, user name, initialisation vector and key, with points between them. */
function readLink(link: string): QrCredentials | undefined {
  const parts = link.split('.');
  if (parts.length !== 4) return undefined;
  const [userGuid, username, iv, key] = parts;
  return { userGuid, username, iv, key };
}
