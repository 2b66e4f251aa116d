import { Injectable, inject } from '@angular/core';
import { type ActivatedRouteSnapshot, type CanActivate, Router, type RouterStateSnapshot } from '@angular/router';
import { OAuthService } from 'angular-oauth2-oidc';
import { type Observable, firstValueFrom } from 'rxjs';
import { AppConfigService, NOT_CONFIGURED_URL, missingSettings } from '../../platform/config/app-config.service';
import { isRefused, isUnreachable } from '../../platform/http/until-connected';
import { type ScreenNotice, ScreenNoticeService } from '../../dialogs/screen-notice';
import { DesktopShellService } from '../../platform/terminal/desktop-shell.service';
import { UserService } from '../current-user/user.service';
import { hasValidAccessToken } from './access-token';
import { CrossCommunicationService } from './cross-communication.service';
import { IdentityState } from './identity-state';
import { QrLoginSessionService } from './qr-login-session.service';
import { LoginType, SessionKeys } from './session-keys';
import { keepStateBeforeLogin } from './state-before-login';

/** Lets people pass who are logged in and leads all others to the login. On terminals everybody passes. */
@Injectable({ providedIn: 'root' })
export class AuthGuard implements CanActivate {
  private readonly router = inject(Router);
  private readonly oauthService = inject(OAuthService);
  private readonly identityState = inject(IdentityState);
  private readonly qrLoginSessionService = inject(QrLoginSessionService);
  private readonly userService = inject(UserService);
  private readonly loginChannel = inject(CrossCommunicationService).loginChannel;
  private readonly screenNoticeService = inject(ScreenNoticeService);
  private readonly isDesktopShell = inject(DesktopShellService).isDesktopShell;
  private readonly config = inject(AppConfigService).getAppConfig();
  private readonly hasSettings = !!this.config.coreUrl && this.config.coreUrl !== NOT_CONFIGURED_URL;

  async canActivate(_route: ActivatedRouteSnapshot, { url }: RouterStateSnapshot): Promise<boolean> {
    if (!this.hasSettings) this.screenNoticeService.show('settingsMissing');
    if (this.isDesktopShell) return true;
    const canRenew = this.identityState.isReady && !!this.oauthService.getRefreshToken();
    if (hasValidAccessToken(this.oauthService) || (canRenew && (await this.renewLogin()))) {
      if (this.qrLoginSessionService.isLoginOfFormerUser()) return this.endFormerLogin();
      this.announceLogin();
      return true;
    }
    const canLogIn = this.hasSettings && missingSettings(this.config).length === 0;
    if (!this.identityState.isReady) return this.refuse(canLogIn ? 'loginUnavailable' : 'settingsMissing');
    const restored = this.qrLoginSessionService.hasStoredCredentials && this.qrLoginSessionService.restoreSession();
    if (restored) return this.succeeds(restored, url);
    this.qrLoginSessionService.clearStoredCredentials();
    return this.leadToLogin(url);
  }

  /**
   * A device that has slept wakes with an expired token, and needn't go to the login page for a new one. Without a network
   * that page would be the browser's own error; the screen knows a better way to say so.
   */
  private async renewLogin(): Promise<boolean> {
    try {
      await this.oauthService.refreshToken();
      return true;
    } catch (error) {
      return isUnreachable(error);
    }
  }

  /** As in tabs that were open when the participant came. */
  private endFormerLogin(): false {
    this.refuse('signingIn');
    this.userService.yieldTo(LoginType.QrCode);
    return false;
  }

  /** Other tabs end their logins: a browser holds one at a time. */
  private announceLogin(): void {
    if (this.qrLoginSessionService.hasStoredCredentials) return;
    if (sessionStorage.getItem(SessionKeys.LoginType) === LoginType.Keycloak) return;
    sessionStorage.setItem(SessionKeys.LoginType, LoginType.Keycloak);
    this.loginChannel.postMessage(LoginType.Keycloak);
  }

  private async succeeds(restored: Observable<void>, url: string): Promise<boolean> {
    try {
      await firstValueFrom(restored);
      return true;
    } catch (error) {
      // As above. He is logged in again once the service is back.
      if (isUnreachable(error) && this.oauthService.getRefreshToken() && this.router.lastSuccessfulNavigation()) return true;
      // A card that is good opens the screen later; one that isn't must not bar the way to the ordinary login.
      if (!isRefused(error)) return this.refuse('loginUnavailable');
      this.qrLoginSessionService.clearStoredCredentials();
      // Whoever has just shown his card is still on its page, and can show another. After a reload there is no page yet.
      return this.router.lastSuccessfulNavigation() ? false : this.leadToLogin(url);
    }
  }

  private leadToLogin(url: string): false {
    sessionStorage.removeItem(SessionKeys.LoginType);
    keepStateBeforeLogin(url, this.router.currentNavigation()?.extras.state);
    this.oauthService.initCodeFlow(url);
    return this.refuse('signingIn');
  }

  private refuse(notice: ScreenNotice): false {
    this.screenNoticeService.show(notice);
    return false;
  }
}
