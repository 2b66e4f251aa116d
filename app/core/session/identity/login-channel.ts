import { Observable, share, throttleTime } from 'rxjs';

/** Messages between this page and the other pages of the application in the same browser. */
export class LoginChannel<T> {
  private readonly channel: BroadcastChannel;
  /** What other pages post. Of several messages within 100 ms only the first arrives. */
  readonly messages: Observable<T>;

  constructor(name: string) {
    this.channel = new BroadcastChannel(name);
    this.messages = new Observable<T>((subscriber) => {
      const listener = (event: MessageEvent<T>) => subscriber.next(event.data);
      this.channel.addEventListener('message', listener);
      return () => this.channel.removeEventListener('message', listener);
    }).pipe(throttleTime(100), share());
  }

  postMessage(payload: T): void {
    this.channel.postMessage(payload);
  }

  destruct(): void {
    this.channel.close();
  }
}
