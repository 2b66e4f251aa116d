import { BehaviorSubject, NEVER, defer, finalize, firstValueFrom, fromEvent, merge, switchMap, timer } from 'rxjs';

/** Waits that stand still while people pause what plays. */
export class PausableDelays {
  private readonly paused = new BehaviorSubject(false);
  readonly isPaused$ = this.paused.asObservable();
  private waiting = 0;

  get isPaused(): boolean {
    return this.paused.value;
  }

  /** Ends early with the signal. */
  async wait(milliseconds: number, signal: AbortSignal): Promise<void> {
    if (signal.aborted) return;
    let left = milliseconds;
    const rest$ = defer(() => {
      const start = Date.now();
      return timer(left).pipe(finalize(() => (left -= Date.now() - start)));
    });
    const end$ = this.paused.pipe(switchMap((isPaused) => (isPaused ? NEVER : rest$)));
    this.waiting++;
    await firstValueFrom(merge(end$, fromEvent(signal, 'abort')));
    this.waiting--;
    if (this.waiting === 0) this.resume();
  }

  /** Without anything that waits there is nothing to pause. */
  pause(): void {
    if (this.waiting > 0) this.paused.next(true);
  }

  resume(): void {
    if (this.isPaused) this.paused.next(false);
  }
}
