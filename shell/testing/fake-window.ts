import type { ShellWindow } from '../window/shell-window';

/** Remembers what it was told, and asks like a page would. */
export class FakeWindow implements ShellWindow {
  /** Addresses and notices, in the order they came. */
  readonly events: unknown[] = [];
  private readonly handlers = new Map<string, (...values: unknown[]) => void>();
  private end!: () => void;
  readonly closed = new Promise<undefined>((resolve) => (this.end = () => resolve(undefined)));

  async show(address: string): Promise<void> {
    this.events.push(address);
  }

  notify(notice: string, payload?: unknown): void {
    this.events.push([notice, payload]);
  }

  onRequest(request: string, handler: (...values: unknown[]) => void): void {
    this.handlers.set(request, handler);
  }

  restrictFrame(frameName: string, mustStop: (target: string) => boolean): void {
    this.events.push([frameName, mustStop]);
  }

  startVisit(): void {
    this.events.push('visit');
  }

  async close(): Promise<void> {
    this.end();
  }

  /** What a page of the shell does through the bridge. */
  request(name: string, ...values: unknown[]): void {
    this.handlers.get(name)?.(...values);
  }
}
