/*
 * Follows LearningSession through a bad network, a slow service and an expired login, with HTTP
 * requests answered by hand and time moved by a fake clock. Opening a session comes first; page
 * reports and answers wait for it, and leaving ends it. The page signal decides whether pages are
 * reported at all: where it is undefined, only the opening and the answers are in play.
 */
import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { defer, of } from 'rxjs';
import { fakeServices } from '../../testing/core-service';
import { FakeOAuthService } from '../../testing/fake-oauth-service';
import { LearningProgressService } from '../../core/resources/learning-paths/learning-progress.service';
import { LearningSession } from './learning-session';
import { PageState } from './page-state';

const base = 'http://core/learningpath/progress';

beforeEach(() => vi.useFakeTimers());
afterEach(() => vi.useRealTimers());

it('that could never be opened leaves the next unit alone: no page counts there, and its session stays open', async () => {
  const state = { page: signal({}), currentIndex: signal(0) };
  const requests = fakeServices([LearningSession, { provide: PageState, useValue: state }]);
  const session = TestBed.inject(LearningSession);
  vi.spyOn(console, 'error').mockReturnValue();
  session.open(1, undefined);
  // Runs the effect that reports page 1; the report then waits for the session.
  TestBed.tick();
  requests.expectOne(`${base}/session/1`).error(new ProgressEvent('error'));
  // The next try is due only after 5 seconds, so the opening still hangs when somebody leaves.
  // Leaving makes it fail at once, which spares even the second of patience.
  await vi.advanceTimersByTimeAsync(100);

  const left = vi.fn();
  void session.completeSession().then(left);
  await vi.advanceTimersByTimeAsync(0);
  expect(left).toHaveBeenCalled(); // nobody waits for what can't come any more

  const progress = TestBed.inject(LearningProgressService);
  progress.createSession(2).subscribe(); // the network is back
  requests.expectOne(`${base}/session/2`).flush('next');
  // Twice the pause between tries: the first unit must neither try again nor end the session of
  // the second, whose key the service now holds.
  await vi.advanceTimersByTimeAsync(10_000);
  requests.verify();
  expect(progress.sessionKey).toBe('next');
});

it('takes what somebody answers while it is just being opened', async () => {
  const state = { page: signal(undefined), currentIndex: signal(0) };
  const requests = fakeServices([LearningSession, { provide: PageState, useValue: state }]);
  const session = TestBed.inject(LearningSession);
  const progress = TestBed.inject(LearningProgressService);
  const sentWith = vi.fn();
  session.open(1, undefined);
  // Reads the key only on subscription, which shows that count held the request back until the
  // session was there, after 500 of at most 1000 milliseconds.
  defer(() => of(progress.sessionKey))
    .pipe(session.count)
    .subscribe(sentWith);
  await vi.advanceTimersByTimeAsync(500);
  requests.expectOne(`${base}/session/1`).flush('key');
  await vi.advanceTimersByTimeAsync(0);
  expect(sentWith).toHaveBeenCalledWith('key');

  // Nobody waits long for what only counts his progress.
  session.open(2, undefined);
  // The request for session 2 stays unanswered, so this goes out when the patience of 1000
  // milliseconds is over.
  defer(() => of('sent'))
    .pipe(session.count)
    .subscribe(sentWith);
  await vi.advanceTimersByTimeAsync(1000);
  expect(sentWith).toHaveBeenCalledWith('sent');
});

it('is opened as soon as the network is back, when the answers go out that count for it', async () => {
  const requests = fakeServices([LearningSession, { provide: PageState, useValue: { page: signal(undefined) } }]);
  TestBed.inject(LearningSession).open(1, undefined);
  requests.expectOne(`${base}/session/1`).error(new ProgressEvent('error'));
  // The clock stands still, so it is this event and not the pause of 5 seconds that brings the
  // second try.
  window.dispatchEvent(new Event('online'));
  requests.expectOne(`${base}/session/1`);
});

it('counts the page to which somebody turns just after his device has woken, once his card has logged him in again', async () => {
  const identity = new FakeOAuthService();
  const state = { page: signal({}), currentIndex: signal(0) };
  const requests = fakeServices([LearningSession, { provide: PageState, useValue: state }, identity.provider]);
  TestBed.inject(LearningSession).open(1, undefined);
  TestBed.tick();
  requests.expectOne(`${base}/session/1`).flush('key');
  // The report hangs on the promise of the opening and goes out only when that has been settled.
  await vi.advanceTimersByTimeAsync(0);
  identity.logIn({});
  // The login has run out when the service refuses the report. Two seconds after it is valid again
  // the same page has been sent once more, and a further minute brings no third report.
  identity.expiration = Date.now() - 1;
  requests.expectOne(`${base}/page/1`).flush('', { status: 401, statusText: 'Unauthorized' });
  identity.expiration = Date.now() + 60_000;
  await vi.advanceTimersByTimeAsync(2000);
  requests.expectOne(`${base}/page/1`).flush('');
  await vi.advanceTimersByTimeAsync(60_000);
  requests.verify();
});
