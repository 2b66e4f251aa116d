/**
 * Keeps what somebody has done but not sent over a reload of the page, and over nothing else: whoever comes to the same
 * tab later finds none of it.
 */
export class ReloadMemory<Value> {
  private kept?: Value;

  /** @param key its entry of the tab's session storage */
  constructor(private readonly key: string) {
    const [navigation] = performance.getEntriesByType?.('navigation') ?? [];
    const text = sessionStorage.getItem(key);
    if (text && (navigation as PerformanceNavigationTiming | undefined)?.type === 'reload') this.kept = JSON.parse(text) as Value;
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
    else sessionStorage.setItem(this.key, JSON.stringify(value));
  }
}
