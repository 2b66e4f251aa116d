import { decodeToken } from '../../session/identity/access-token';

interface Entry<Value> {
  /** Whose it is; absent for people who haven't logged in. */
  person?: string;
  value: Value;
}

/**
 * Keeps what somebody has done but not sent over a reload of the page, and over nothing else: whoever comes to the same
 * tab later finds none of it, although he may reload the page, too.
 */
export class ReloadMemory<Value> {
  private kept?: Value;
  /** When the page leaves, the next one may have logged in already. */
  private readonly person = personHere();

  /** @param key its entry of the tab's session storage */
  constructor(private readonly key: string) {
    const text = sessionStorage.getItem(key);
    if (text && isSamePage()) {
      const { person, value } = JSON.parse(text) as Entry<Value>;
      if (person === this.person) this.kept = value;
    }
    sessionStorage.removeItem(key);
  }

  /** What there was before the reload; given out once. */
  take(): Value | undefined {
    const { kept } = this;
    this.kept = undefined;
    return kept;
  }

  keep(value: Value | undefined): void {
    if (value === undefined) sessionStorage.removeItem(this.key);
    else sessionStorage.setItem(this.key, JSON.stringify({ person: this.person, value } satisfies Entry<Value>));
  }
}

/** Phones and tablets end pages in the background, and load them again as if somebody had gone back to them. */
export function isSamePage(): boolean {
  const [navigation] = performance.getEntriesByType?.('navigation') ?? [];
  return ['reload', 'back_forward'].includes((navigation as PerformanceNavigationTiming | undefined)?.type ?? '');
}

function personHere(): string | undefined {
  const token = sessionStorage.getItem('access_token');
  return token ? decodeToken(token).sub : undefined;
}
