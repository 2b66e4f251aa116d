import { OAuthService } from 'angular-oauth2-oidc';
import { Subject } from 'rxjs';

/** The identity client as far as the application uses it. Methods that leave the page only note that they were called. */
export class FakeOAuthService {
  readonly events = new Subject<{ type: string }>();
  private accessToken: string | null = null;
  private refresh: string | null = null;
  expiration = Date.now() + 60_000;
  postLogoutRedirectUri = 'http://localhost';
  logoutUrl = 'http://identity/logout';

  readonly initCodeFlow = vi.fn();
  readonly initLoginFlow = vi.fn();
  readonly refreshToken = vi.fn(async () => this.events.next({ type: 'token_received' }));
  readonly fetchTokenUsingGrant = vi.fn(async (_type: string, _parameters: object) => this.logIn({ roles: ['Teilnehmer'] }));
  readonly logOut = vi.fn((_parameters: object | boolean) => {
    this.accessToken = null;
    this.refresh = null;
  });

  /** What the identity token says. */
  claims: object = {};

  getIdentityClaims = () => this.claims;
  getAccessToken = () => this.accessToken;
  getRefreshToken = () => this.refresh;
  getAccessTokenExpiration = () => this.expiration;

  /** Holds a token with this payload from now on. */
  logIn(payload: object): void {
    const bytes = new TextEncoder().encode(JSON.stringify(payload));
    const text = btoa(String.fromCharCode(...bytes))
      .replaceAll('+', '-')
      .replaceAll('/', '_')
      .replace(/=+$/, '');
    this.accessToken = `head.${text}.signature`;
    this.refresh = 'refresh';
    this.events.next({ type: 'token_received' });
  }

  /** For the `providers` of a test. */
  get provider() {
    return { provide: OAuthService, useValue: this };
  }
}
