/*
 * Runs LearningProgressService with the real session interceptor over faked HTTP, so the tests see
 * which session key a request really carries. A test typically opens a session, acts, then takes
 * the one pending request with next() and answers it, which lets the service go on to its next
 * step. That order is binding, because next() fails unless exactly one request is pending.
 */
import { withInterceptors } from '@angular/common/http';
import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { fakeServices } from '../../../testing/core-service';
import { learningSessionInterceptor } from '../../platform/http/learning-session.interceptor';
import { LearningProgressService } from './learning-progress.service';

const base = 'http://core/learningpath/progress';

function setup() {
  const requests = fakeServices([provideHttpClient(withInterceptors([learningSessionInterceptor]))]);
  const service = TestBed.inject(LearningProgressService);
  /** The only request under way, with its session. */
  const next = () => {
    // Matches whatever is pending and takes it off the list, so a second request sent at the same
    // time would make the test fail here.
    const request = requests.expectOne(() => true);
    const { method, urlWithParams, headers } = request.request;
    return { request, sent: [method, urlWithParams.replace(base, ''), headers.get('X-Learning-Session')] };
  };
  // The flushed text becomes the session key; createSession turns an empty one into undefined,
  // which the test with open('') relies on.
  const open = (key: string) => {
    service.createSession(1).subscribe();
    next().request.flush(key);
  };
  return { service, requests, next, open };
}

describe('a learning session', () => {
  it('closes the open one first, with its key', () => {
    const { service, next, open } = setup();
    open('old');
    service.createSession(2, 12).subscribe();
    const closing = next();
    expect(closing.sent).toEqual(['DELETE', '/session', 'old']);
    closing.request.flush(null);
    const opening = next();
    // No key goes along, because createSession clears the old one before it sends the request that
    // opens the next session.
    expect(opening.sent).toEqual(['POST', '/session/2?sourcePanelId=12', null]);
    opening.request.flush('new');
    service.viewPage(3).subscribe();
    expect(next().sent).toEqual(['POST', '/page/3', 'new']);
  });

  it('is over also when it could not be closed', () => {
    const { service, requests, next, open } = setup();
    const closed = vi.fn();
    open('key');
    service.completeSession().subscribe(closed);
    next().request.error(new ProgressEvent('error'));
    expect(closed).toHaveBeenCalledOnce();
    // The failed closing has cleared the key, so both calls emit at once without a request: one
    // call of closed from before and two from here make three.
    service.viewPage(1).subscribe(closed);
    service.completeSession().subscribe(closed);
    expect(closed).toHaveBeenCalledTimes(3);
    requests.verify();
  });

  it('is not there for panels that are no learning units, nor after a failure', () => {
    const { service, next, open } = setup();
    const failed = vi.fn();
    open('');
    expect(service.sessionKey).toBeUndefined();
    service.createSession(1).subscribe({ error: failed });
    next().request.flush('no', { status: 500, statusText: 'Error' });
    expect(failed).toHaveBeenCalledOnce();
    expect(service.sessionKey).toBeUndefined();
  });

  it('stays open until late answers have been counted', async () => {
    const { service, requests, next, open } = setup();
    open('key');
    let arrive = () => {};
    // Raises the count of work under way from 0 to 1. completeSession waits for 0, so no DELETE
    // may be pending until the promise resolves.
    const kept = service.keepOpenFor(new Promise<void>((resolve) => (arrive = resolve)));
    service.completeSession().subscribe();
    requests.verify();
    arrive();
    await kept;
    expect(next().sent).toEqual(['DELETE', '/session', 'key']);
  });

  it('is closed once, though the screen that closes and the one that opens both wait for it', () => {
    const { service, next, open } = setup();
    open('old');
    service.completeSession().subscribe();
    // Joins the closing that is already under way instead of starting its own; a second DELETE
    // would make the following next() fail.
    service.createSession(2).subscribe();
    next().request.flush(null);
    next().request.flush('new');
    expect(service.sessionKey).toBe('new');
  });

  it('takes answers and pages that get through only after the next one has been opened, and closes then', async () => {
    vi.useFakeTimers();
    const { service, next, open } = setup();
    open('old');
    service.viewPage(4).subscribe();
    // The view is tried again later and counts as under way until then, which holds back the
    // closing of the old session.
    next().request.error(new ProgressEvent('error'));
    service.createSession(2).subscribe();
    // After 1000 ms createSession stops waiting for the closing and opens the next session. The
    // closing itself goes on, since shareReplay(1) keeps its source subscribed.
    await vi.advanceTimersByTimeAsync(1000);
    next().request.flush('new');

    await vi.advanceTimersByTimeAsync(1000);
    const view = next();
    // The retry goes out while 'new' is the current key, yet countFor puts 'old' in place for the
    // moment of sending.
    expect(view.sent).toEqual(['POST', '/page/4', 'old']);
    view.request.flush('');
    // With the view answered the count is back at 0, so the delayed closing goes out, also under
    // the old key. It must leave sessionKey alone, as that belongs to the new session by now.
    expect(next().sent).toEqual(['DELETE', '/session', 'old']);
    expect(service.sessionKey).toBe('new');
    vi.useRealTimers();
  });
});

it('asks for nothing where no units are named', () => {
  const { service, requests } = setup();
  const answers: unknown[] = [];
  service.getUnitProgresses([]).subscribe((answer) => answers.push(answer));
  service.getUnitParticipants([], 1).subscribe((answer) => answers.push(answer));
  expect(answers).toEqual([[], {}]);
  requests.verify();
});
