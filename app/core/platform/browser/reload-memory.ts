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

  /**
   * @param key its entry of the tab's session storage
   * @param isOnlySent nobody gets to see it: it also outlasts a terminal's way to the loading page and back
   */
  constructor(
    private readonly key: string,
    isOnlySent = false,
  ) {
    const text = sessionStorage.getItem(key);
    if (text && (isSamePage() || (isOnlySent && !this.person))) {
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

/** Answers from before a reload still wait to be sent: their memories are named so. */
export function hasUnsentAnswers(): boolean {
  return Object.keys(sessionStorage).some((key) => key.startsWith('unsent'));
}

function personHere(): string | undefined {
  const token = sessionStorage.getItem('access_token');
  return token ? decodeToken(token).sub : undefined;
}
