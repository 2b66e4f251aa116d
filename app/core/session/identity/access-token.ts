import type { OAuthService } from 'angular-oauth2-oidc';

/** What the application reads from the access token. */
export interface TokenData {
  sub?: string;
  name?: string;
  roles?: string[];
  groups?: string[];
}

/**
 * Whether the client holds a token that services still accept. The client's own test forgives any difference of clocks; but
 * it notes the end by this device's clock, and services refuse an expired token at once.
 */
export function hasValidAccessToken(oauthService: OAuthService): boolean {
  if (!oauthService.getAccessToken()) return false;
  const expiration = oauthService.getAccessTokenExpiration();
  return !expiration || expiration > Date.now();
}

/** Reads a token's payload without checking its signature: that is up to the services that receive it. */
export function decodeToken(token: string | null): TokenData {
  if (!token) throw new Error('Invalid token specified');
  try {
    const payload = token.split('.')[1].replaceAll('-', '+').replaceAll('_', '/');
    const bytes = Uint8Array.from(atob(payload), (character) => character.charCodeAt(0));
    return JSON.parse(new TextDecoder().decode(bytes)) as TokenData;
  } catch (error) {
    throw new Error(`Invalid token specified: ${error instanceof Error ? error.message : error}`);
  }
}
