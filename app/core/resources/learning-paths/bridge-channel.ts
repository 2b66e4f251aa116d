import { type Observable, ReplaySubject, Subject, type Subscription, defer, filter, take } from 'rxjs';

/** Given by a handler: the request ends without an answer. */
export const completeWithoutEmission = 'completeWithoutEmission';

interface BridgeRequest<Data, Answer> {
  readonly data: Data;
  readonly answer$: Subject<Answer>;
}

/**
 * One question that the learning-path screens may put to the application. Each request ends: with one answer, without
 * any (nothing was chosen, nobody listens) or with the handler's error.
 */
export class BridgeChannel<Data, Answer> {
  private readonly requests$ = new Subject<BridgeRequest<Data, Answer>>();

  /** @param store keeps the answer stream of the latest request */
  constructor(private readonly store?: (answer$: Subject<Answer>) => void) {}

  /** Sent at once, also when nobody subscribes to the answer. */
  request(data: Data): Observable<Answer> {
    // Replays: the answer may be there before the caller can subscribe to it.
    const answer$ = new ReplaySubject<Answer>(1);
    this.store?.(answer$);
    if (this.requests$.observed) this.requests$.next({ data, answer$ });
    else answer$.complete();
    return answer$.asObservable();
  }

  /** The first value of the handler's stream is the answer. */
  observe(handler: (data: Data) => Observable<Answer | typeof completeWithoutEmission>): Subscription {
    return this.requests$.subscribe(({ data, answer$ }) => {
      // Deferred, so that a handler that throws fails its request and not the channel.
      defer(() => handler(data))
        .pipe(
          take(1),
          filter((answer): answer is Answer => answer !== completeWithoutEmission),
        )
        .subscribe(answer$);
    });
  }
}
