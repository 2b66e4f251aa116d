import { askProxy } from './local-proxy';
import type { RemoteCommands } from './remote-commands';
import { SetupFault, type TerminalConfig } from './terminal-config';
import type { ShellWindow } from './window/shell-window';

interface ProxyStatus {
  /** The terminal is registered. */
  hasIdentification: boolean;
  /** The terminal holds its access token. */
  hasToken: boolean;
  /** Why the proxy is not ready. */
  error?: string;
}

export type CheckResult = readonly [isReady: boolean, error: string | undefined];

export interface ShellPages {
  readonly loadingPage: string;
  readonly startPage: string;
  /** @throws SetupFault while the pages can't do their work */
  ensureUsable(): void;
}

const checkInterval = 10_000;

/** Brings the window from the loading page to the application, and back whenever the local proxy fails. */
export class StartUp {
  private run: Promise<void> | undefined;
  private timer: NodeJS.Timeout | undefined;

  constructor(
    private readonly window: ShellWindow,
    private readonly pages: ShellPages,
    private readonly config: Pick<TerminalConfig, 'localProxyUrl'>,
    private readonly commands: Pick<RemoteCommands, 'pollForCommands'>,
  ) {}

  /** One run at a time: whoever asks during a run waits for its end. */
  startUp(): Promise<void> {
    return (this.run ??= this.runOnce().finally(() => (this.run = undefined)));
  }

  /** Never fails. */
  async checkProxyStatus(window: ShellWindow): Promise<CheckResult> {
    try {
      this.pages.ensureUsable();
      const answer = await askProxy(`${this.config.localProxyUrl}status`);
      const { hasIdentification, hasToken, error } = (await answer.json()) as ProxyStatus;
      if (hasIdentification) this.commands.pollForCommands(window);
      return hasIdentification && hasToken ? [true, ''] : [false, error];
    } catch (error) {
      return [false, error instanceof SetupFault ? error.message : 'Proxy ist nicht gestartet!'];
    }
  }

  startPeriodicProxyCheck(): void {
    const timer = setInterval(async () => {
      const [isReady] = await this.checkProxyStatus(this.window);
      // A slow check may end after the next one has already started a new run.
      if (isReady || this.timer !== timer) return;
      this.stopPeriodicProxyCheck();
      await this.startUp();
    }, checkInterval);
    this.timer = timer;
  }

  private stopPeriodicProxyCheck(): void {
    clearInterval(this.timer);
    this.timer = undefined;
  }

  private async runOnce(): Promise<void> {
    console.log('Start Up');
    this.stopPeriodicProxyCheck();
    await this.window.show(this.pages.loadingPage);
    // Its outcome doesn't count: it lets remote commands begin early.
    await this.checkProxyStatus(this.window);
    let error: string | undefined;
    for (const seconds of [2, 3, 4, 5]) {
      await new Promise((resolve) => setTimeout(resolve, seconds * 1000));
      const result = await this.checkProxyStatus(this.window);
      if (result[0]) {
        this.startPeriodicProxyCheck();
        await this.loadDadez();
        return;
      }
      error = result[1];
    }
    console.warn(`The proxy is not ready: ${error ?? 'it gives no reason'}`);
    this.window.notify('services-check-failed', error);
  }

  private loadDadez(): Promise<void> {
    return this.window.show(this.pages.startPage);
  }
}
