/** What a page of the kiosk window may ask of the shell. Absent in an ordinary browser. */
export interface ShellBridge {
  /** Repeats the start-up check; the window goes back to the loading page meanwhile. */
  retryCheck(): void;
  /** Calls back with the reason each time a start-up run has found no ready proxy. Listeners stay for the life of the page. */
  onServicesCheckFailed(callback: (error: string | undefined) => void): void;
  quitApp(): void;
  /** Somebody else comes now: embedded sites forget what they know of those before him. */
  startVisit(): void;
  openVpnConnection(): void;
  closeVpnConnection(): void;
  /** Calls back with the border's colour, also one that stands already, or null to clear it. Listeners stay for the life of the page. */
  onToggleBorder(callback: (color: string | null) => void): void;
  /**
   * Keeps an embedded frame on the sites its author allowed (see `restrictNavigation`). A later call for the same
   * frame replaces the earlier one. What this page itself puts into the frame's `src` is never stopped.
   *
   * @param frameName the `name` attribute of an iframe that is already in the page
   * @param url the content's configured address
   */
  restrictFrame(frameName: string, url: string, restrictionType: string, whitelist: readonly string[]): void;
}

/** Writes lines to the shell's log file, one function for each level, named like those of the console. */
export type ShellLogger = Record<'log' | 'info' | 'warn' | 'error' | 'debug', (...args: unknown[]) => void>;

declare global {
  interface Window {
    readonly shellBridge?: ShellBridge;
    readonly logger?: ShellLogger;
  }
}
