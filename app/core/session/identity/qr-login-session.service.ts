import { Injectable, inject } from '@angular/core';
import { OAuthService } from 'angular-oauth2-oidc';
import { type Observable, switchMap } from 'rxjs';
import { CoreHttpService } from '../../platform/http/core-http.service';
import { LoginType, SessionKeys } from './session-keys';

/** What a participant's login card carries. Only the core service understands these texts. */
export interface QrCredentials {
  username: string;
  key: string;
  iv: string;
  userGuid: string;
}

const STORAGE_KEYS: Record<keyof QrCredentials, string> = {
  username: SessionKeys.QrUser,
  key: SessionKeys.QrKey,
  iv: SessionKeys.QrIv,
  userGuid: SessionKeys.QrUserGuid,
};

/** Entry of both storages: when somebody came with a card, or a login ended on a page that stayed; milliseconds since 1970. */
const CARD_SHOWN_AT = 'card_shown_at';

/** Logs participants in by their card, and again after the tab was reloaded. */
@Injectable({ providedIn: 'root' })
export class QrLoginSessionService {
  private readonly coreHttpService = inject(CoreHttpService);
  private readonly oauthService = inject(OAuthService);

  get hasStoredCredentials(): boolean {
    return !!sessionStorage.getItem(SessionKeys.QrUser) && !!sessionStorage.getItem(SessionKeys.QrKey);
  }

  storeCredentials(credentials: QrCredentials): void {
    this.clearStoredCredentials();
    for (const name of fieldNames()) sessionStorage.setItem(STORAGE_KEYS[name], credentials[name]);
  }

  clearStoredCredentials(): void {
    for (const key of [...Object.values(STORAGE_KEYS), SessionKeys.QrLeaving]) sessionStorage.removeItem(key);
  }

  /**
   * Whoever comes now isn't the one who logged in before. Where he closed his tab without logging out, the identity server
   * still knows him, and would log him in again as soon as this tab needs a login.
   */
  noteNewcomer(): void {
    sessionStorage.setItem(CARD_SHOWN_AT, String(Date.now()));
  }

  /** Whether the login that this tab holds, or has just been given, is from before the latest newcomer. Tells it once. */
  isLoginOfFormerUser(): boolean {
    if (sessionStorage.getItem(SessionKeys.LoginType) === LoginType.QrCode && this.hasStoredCredentials) return this.isCardOutdated;
    const storages = [sessionStorage, localStorage];
    const shownAt = Math.max(...storages.map((storage) => Number(storage.getItem(CARD_SHOWN_AT))));
    // Seconds of the identity server's clock, which may differ from this one.
    const { iat, auth_time } = (this.oauthService.getIdentityClaims() ?? {}) as Record<string, number>;
    const givenAt = Number(sessionStorage.getItem('id_token_stored_at')) || Date.now();
    const secondsSinceLogin = Math.max(0, iat - auth_time - 1); // both are rounded
    if (!(givenAt - secondsSinceLogin * 1000 < shownAt)) return false;
    for (const storage of storages) storage.removeItem(CARD_SHOWN_AT);
    return true;
  }

  /** Somebody has shown another card since: tabs that the browser had ended in the background heard nothing of it. */
  private get isCardOutdated(): boolean {
    return Number(localStorage.getItem(CARD_SHOWN_AT)) > Number(sessionStorage.getItem(CARD_SHOWN_AT));
  }

  /** Logs in with the stored card; nothing when it isn't stored completely. */
  restoreSession(): Observable<void> | undefined {
    const entries = fieldNames().map((name) => [name, sessionStorage.getItem(STORAGE_KEYS[name])]);
    if (this.isCardOutdated || entries.some(([, value]) => !value)) return undefined;
    return this.login(Object.fromEntries(entries) as QrCredentials);
  }

  login({ username, key, iv, userGuid }: QrCredentials): Observable<void> {
    return this.coreHttpService
      .postData<{ refreshToken: string }>('login', { username, key, iv, userGuid })
      .pipe(switchMap(({ refreshToken }) => this.redeem(refreshToken)));
  }

  private async redeem(refreshToken: string): Promise<void> {
    // Without "openid": the identity token would be refused, since no login page gave it a nonce.
    const parameters = { refresh_token: refreshToken, scope: 'profile email' };
    await this.oauthService.fetchTokenUsingGrant('refresh_token', parameters);
    sessionStorage.setItem(SessionKeys.LoginType, LoginType.QrCode);
    // For all tabs: a browser holds one login at a time. A card that only logs in again is no newer by that.
    if (!sessionStorage.getItem(CARD_SHOWN_AT)) this.noteNewcomer();
    localStorage.setItem(CARD_SHOWN_AT, sessionStorage.getItem(CARD_SHOWN_AT)!);
    // Brings the identity token after all: with it the identity server logs people out without asking them.
    this.oauthService.refreshToken().catch(() => undefined);
  }
}

function fieldNames(): (keyof QrCredentials)[] {
  return Object.keys(STORAGE_KEYS) as (keyof QrCredentials)[];
}
