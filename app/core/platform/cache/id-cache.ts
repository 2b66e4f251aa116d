import { type Observable, ReplaySubject, take } from 'rxjs';

interface Entry<T> {
  readonly answer: ReplaySubject<T>;
  /** Moment of the answer (milliseconds); absent while the request is under way. */
  answeredAt?: number;
}

/**
 * Shares one request among all who ask for the same record at nearly the same time, and keeps the answer for a while.
 * Old answers are dropped when the cache is next used: a timer for each would wake the whole application.
 */
export class IdCache<T> {
  private readonly entries = new Map<string, Entry<T>>();

  constructor(
    /** Seconds an answer is kept. */
    private readonly cacheTime = 1,
    /** Is given each answer whose time is over, to free what it holds. */
    private readonly expired?: (answer: T) => void,
  ) {}

  /** Subscribes to `source` only when nothing is held or under way for the identifier. */
  getById(id: string | number, source: Observable<T>): Observable<T> {
    this.dropOld();
    const key = String(id);
    const entry = this.entries.get(key) ?? this.load(key, source);
    return entry.answer.pipe(take(1));
  }

  /** Stores a record that came with another request. */
  insert(id: string | number, value: T): void {
    this.dropOld();
    const entry: Entry<T> = { answer: new ReplaySubject<T>(1), answeredAt: Date.now() };
    entry.answer.next(value);
    this.entries.set(String(id), entry);
  }

  /** Without an identifier everything is forgotten. */
  invalidate(id: string | number = ''): void {
    if (id === '') this.entries.clear();
    else this.entries.delete(String(id));
  }

  private load(key: string, source: Observable<T>): Entry<T> {
    const entry: Entry<T> = { answer: new ReplaySubject<T>(1) };
    this.entries.set(key, entry);
    const forget = () => {
      if (this.entries.get(key) === entry) this.entries.delete(key);
    };
    source.subscribe({
      next: (value) => {
        entry.answeredAt ??= Date.now();
        entry.answer.next(value);
      },
      // Errors are not kept: the next call loads again.
      error: (error: unknown) => {
        forget();
        entry.answer.error(error);
      },
      // A source that ends without an answer must leave nobody waiting.
      complete: () => {
        if (entry.answeredAt === undefined) forget();
        entry.answer.complete();
      },
    });
    return entry;
  }

  private dropOld(): void {
    const now = Date.now();
    for (const [key, { answer, answeredAt }] of this.entries) {
      if (answeredAt === undefined) continue;
      const age = now - answeredAt;
      // A negative age: the clock was set back.
      if (age < this.cacheTime * 1000 && age >= 0) continue;
      this.entries.delete(key);
      if (this.expired) answer.pipe(take(1)).subscribe(this.expired);
    }
  }
}
