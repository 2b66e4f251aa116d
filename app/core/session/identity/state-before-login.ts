import { SessionKeys } from './session-keys';

/** What a screen was told beside its address, which alone may not say where people belong. The way over the login loses it. */
export function keepStateBeforeLogin(url: string, state: unknown): void {
  sessionStorage.removeItem(SessionKeys.StateBeforeLogin); // somebody else may have turned back at the login
  if (state) sessionStorage.setItem(SessionKeys.StateBeforeLogin, JSON.stringify({ url, state }));
}

/** For the same address only. */
export function takeStateBeforeLogin(url: string): unknown {
  const kept = JSON.parse(sessionStorage.getItem(SessionKeys.StateBeforeLogin) ?? 'null') as { url: string; state: unknown } | null;
  sessionStorage.removeItem(SessionKeys.StateBeforeLogin);
  return kept?.url === url ? kept.state : null;
}
