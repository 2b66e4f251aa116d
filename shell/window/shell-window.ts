/** Why a window is gone that neither a page nor the shell has closed. */
export interface UnwantedEnd {
  reason: string;
  /** By the keyboard or the window manager, and not by a failure. */
  wasClosed: boolean;
}

/** The one window of the shell. What draws it is known only to this folder. */
export interface ShellWindow {
  /** Replaces whatever the window shows by one of the shell's own pages. */
  show(address: string): Promise<void>;
  /** Tells the page that is shown at this moment; a foreign or dying page hears nothing. */
  notify(notice: string, payload?: unknown): void;
  /** Hears one kind of request from the shell's own pages, and from no other. Requests that nobody hears are dropped. */
  onRequest(request: string, handler: (...values: unknown[]) => void): void;
  /** Asks `mustStop` before the embedded frame, or a frame inside it, goes to another address. */
  restrictFrame(frameName: string, mustStop: (target: string) => boolean): void;
  /** Embedded sites shall not know the next visitor for the one before. */
  startVisit(): void;
  /** Resolves once no window is left: with nothing when `close` was asked for. */
  readonly closed: Promise<UnwantedEnd | undefined>;
  close(): Promise<void>;
}
