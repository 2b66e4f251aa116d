/*
 * Checks on a simulated clock how the caches share, keep, forget and separate answers, then tests
 * two helpers for texts and addresses. `request` counts how often a source is really subscribed
 * to, and `received` subscribes at once and records what a caller gets. Most sources answer
 * synchronously, so the record is finished when `received` returns; where callers have to wait, a
 * Subject is answered by hand.
 */
import { defer, EMPTY, type Observable, of, Subject, throwError } from 'rxjs';
import { IdCache } from './id-cache';
import { joinUrlPath } from '../http/join-url-path';
import { KeyCache } from './key-cache';
import { removeParenthesizedText } from './remove-parenthesized-text';
import { ValueCache } from './value-cache';

/** A request that counts how often it was sent. */
function request<T>(answer: Observable<T>) {
  const sent = { count: 0, source: answer };
  // Runs anew at each subscription, so callers served from what the cache holds add nothing to the
  // count.
  sent.source = defer(() => {
    sent.count++;
    return answer;
  });
  return sent;
}

function received<T>(stream: Observable<T>) {
  const result: { values: T[]; error?: unknown; completed: boolean } = { values: [], completed: false };
  stream.subscribe({
    next: (value) => result.values.push(value),
    error: (error: unknown) => (result.error = error),
    complete: () => (result.completed = true),
  });
  return result;
}

describe('caches', () => {
  beforeEach(() => vi.useFakeTimers());

  it('shares one request among callers before and shortly after the answer', () => {
    const cache = new IdCache<string>();
    const answer = new Subject<string>();
    const board = request(answer);
    const first = received(cache.getById(7, board.source));
    const second = received(cache.getById('7', board.source));
    answer.next('board');
    vi.advanceTimersByTime(900);
    const late = received(cache.getById(7, board.source));
    // Each caller completes although the Subject never does, because the cache takes one value for
    // each; 7 and '7' are one key.
    for (const caller of [first, second, late]) expect(caller).toEqual({ values: ['board'], completed: true });
    expect(board.count).toBe(1);

    // Now 1500 ms have passed since the answer, more than the default of 1000; the read at 900 ms
    // did not extend the time.
    vi.advanceTimersByTime(600);
    received(cache.getById(7, board.source));
    expect(board.count).toBe(2);
  });

  it('gives an error to all who wait and loads again for the next', () => {
    const cache = new ValueCache<string>();
    const answer = new Subject<string>();
    const callers = [received(cache.get(answer)), received(cache.get(answer))];
    answer.error('offline');
    expect(callers.map((caller) => caller.error)).toEqual(['offline', 'offline']);
    expect(received(cache.get(of('root'))).values).toEqual(['root']);
    expect(received(cache.get(throwError(() => 'unused'))).values).toEqual(['root']);
  });

  it('leaves nobody waiting for a request that ends without an answer', () => {
    const cache = new IdCache<string>();
    // EMPTY ends while `getById` is still loading, and the entry is forgotten by then, so the next
    // call subscribes to its own source.
    expect(received(cache.getById(1, EMPTY)).completed).toBe(true);
    expect(received(cache.getById(1, of('later'))).values).toEqual(['later']);
  });

  it('forgets one record or all, and holds inserted ones', () => {
    const cache = new IdCache<string>();
    for (const id of [1, 2, 3]) cache.insert(id, `panel ${id}`);
    const reload = request(of('new'));
    cache.invalidate(1);
    expect([1, 2].map((id) => received(cache.getById(id, reload.source)).values[0])).toEqual(['new', 'panel 2']);
    cache.invalidate();
    expect(received(cache.getById(3, reload.source)).values).toEqual(['new']);
  });

  it('keeps answers apart by their parameters', () => {
    const cache = new KeyCache<object, string>();
    received(cache.getByKey({ city: 'Ulm', days: 1 }, of('rain')));
    received(cache.getByKey({ city: 'Ulm', days: 2 }, of('sun')));
    cache.invalidate({ city: 'Ulm', days: 1 });
    expect(received(cache.getByKey({ city: 'Ulm', days: 1 }, of('snow'))).values).toEqual(['snow']);
    expect(received(cache.getByKey({ city: 'Ulm', days: 2 }, of('snow'))).values).toEqual(['sun']);
    // Keys are compared as JSON text, in which the order of properties shows.
    expect(received(cache.getByKey({ days: 2, city: 'Ulm' }, of('other order'))).values).toEqual(['other order']);
  });
});

// A match ends at the first closing parenthesis, so the nested case keeps "d)", and it never
// crosses a line break. One blank at the end stays: only two or more shrink.
it.each([
  ['Apfel (rot)  Birne', 'Apfel Birne'],
  ['Apfel (rot)', 'Apfel '],
  ['a (b (c) d) e', 'a d) e'],
  ['a (b\nc) d', 'a (b\nc) d'],
])('removes what stands in parentheses: %j', (text, expected) => {
  expect(removeParenthesizedText(text)).toBe(expected);
});

it('joins addresses with one slash between the parts', () => {
  expect(joinUrlPath('https://id.example/auth/?a=1#b', 'realms', 'dadez')).toBe('https://id.example/auth/realms/dadez?a=1#b');
});
