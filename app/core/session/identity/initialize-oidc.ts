import { inject } from '@angular/core';
import { type AuthConfig, OAuthModuleConfig, OAuthService } from 'angular-oauth2-oidc';
import { joinUrlPath } from '../../platform/http/join-url-path';
import type { AppConfig } from '../../platform/config/app-config';
import { AppConfigService, NOT_CONFIGURED_URL } from '../../platform/config/app-config.service';
import { isUnreachable } from '../../platform/http/until-connected';
import { DesktopShellService } from '../../platform/terminal/desktop-shell.service';
import { hasValidAccessToken } from './access-token';
import { IdentityState } from './identity-state';
import type { OidcOptions } from './oidc-options';
import { takeStateBeforeLogin } from './state-before-login';

const DISCOVERY_TIMEOUT_MS = 10_000;
/** Session storage entry: the identity server's addresses, so that a reload needn't ask for them again. */
const KNOWN_ADDRESSES = 'identity_addresses';

type Overrides = Partial<Pick<AuthConfig, 'redirectUri' | 'postLogoutRedirectUri' | 'scope' | 'oidc' | 'openUri'>>;

/** Loads the configuration and sets up the identity client. To be called by an application initializer. */
export async function initializeOidc(options: OidcOptions, overrides: Overrides = {}): Promise<void> {
  // Everything is injected before the first wait: afterwards there is no injection context.
  const appConfigService = inject(AppConfigService);
  const oauthService = inject(OAuthService);
  const oauthModuleConfig = inject(OAuthModuleConfig);
  const identityState = inject(IdentityState);
  const { isDesktopShell } = inject(DesktopShellService);

  const config = await appConfigService.loadAppConfig();
  if (isDesktopShell || config.keycloakUrl === NOT_CONFIGURED_URL) return;
  try {
    oauthService.configure({ ...settingsFor(config, options), ...overrides });
    oauthModuleConfig.resourceServer.allowedUrls = options.tokenReceivers.flatMap((key) => config[key] || []);
    await connect(oauthService);
    oauthService.setupAutomaticSilentRefresh();
    identityState.isReady = true;
  } catch (error) {
    console.error('Could not initialize OIDC', error);
  }
}

function settingsFor({ keycloakUrl, keycloakRealm }: AppConfig, { clientId }: OidcOptions): AuthConfig {
  return {
    issuer: joinUrlPath(keycloakUrl ?? '', 'realms', keycloakRealm ?? ''),
    clientId,
    redirectUri: location.origin + location.pathname,
    postLogoutRedirectUri: location.origin,
    responseType: 'code',
    scope: 'openid profile email',
    oidc: true,
    // The clock of a device may be hours off. Its services check the tokens anyway, so only they say when one has expired;
    // here it counts from the moment it came.
    clockSkewInSec: Infinity,
    disableIdTokenTimer: true,
  };
}

/** Finds the identity server and brings the login up to date: a returned code is redeemed, an expired token renewed. */
async function connect(oauthService: OAuthService): Promise<void> {
  const query = new URLSearchParams(location.search);
  const isReturning = query.has('state') || query.has('iss');
  // Somebody who is logged in, or comes back from the login page, has met the identity server a moment ago.
  const needsNoAnswer = isReturning || hasValidAccessToken(oauthService);
  if (!(needsNoAnswer && recallAddresses(oauthService))) {
    await withTimeout(oauthService.loadDiscoveryDocument(), DISCOVERY_TIMEOUT_MS);
    rememberAddresses(oauthService);
  }
  if (isReturning) {
    // A refusal must leave the address, too: it would come back with every reload.
    await oauthService.tryLogin().finally(() => showRequestedAddress(oauthService.state));
  }
  if (oauthService.getRefreshToken() && !hasValidAccessToken(oauthService)) {
    await oauthService.refreshToken().catch((error: unknown) => {
      // Nobody is logged out by a server that is silent: the next start finds the login as it is.
      if (isUnreachable(error)) throw error;
      oauthService.logOut(true);
    });
  }
}

function withTimeout<T>(promise: Promise<T>, milliseconds: number): Promise<T> {
  let timer: ReturnType<typeof setTimeout>;
  const timeout = new Promise<never>((_, reject) => {
    timer = setTimeout(() => reject(new Error(`Timed out after ${milliseconds}ms`)), milliseconds);
  });
  return Promise.race([promise, timeout]).finally(() => clearTimeout(timer));
}

/** The way over the identity server loses the address's query and adds one of its own. */
function showRequestedAddress(state: string | undefined): void {
  const requested = new URL(state ? decodeURIComponent(state) : location.href, location.origin);
  for (const name of ['iss', 'error', 'error_description']) requested.searchParams.delete(name);
  history.replaceState(takeStateBeforeLogin(requested.pathname + requested.search), '', requested);
}

function rememberAddresses({ issuer, loginUrl, tokenEndpoint, logoutUrl }: OAuthService): void {
  sessionStorage.setItem(KNOWN_ADDRESSES, JSON.stringify({ issuer, loginUrl, tokenEndpoint, logoutUrl }));
}

function recallAddresses(oauthService: OAuthService): boolean {
  const addresses = JSON.parse(sessionStorage.getItem(KNOWN_ADDRESSES) ?? '{}') as Partial<OAuthService>;
  if (addresses.issuer !== oauthService.issuer) return false;
  Object.assign(oauthService, addresses);
  return true;
}
