import { Injectable } from '@angular/core';
import { OAuthService, type TokenResponse } from 'angular-oauth2-oidc';

/** Asks for new tokens once for all who need them: identity servers may accept each refresh token a single time. */
@Injectable()
export class IdentityClient extends OAuthService {
  private renewal?: Promise<TokenResponse>;

  override refreshToken(): Promise<TokenResponse> {
    this.renewal ??= super.refreshToken().finally(() => (this.renewal = undefined));
    return this.renewal;
  }
}
