/*
 * Checks which requests get the `X-Learning-Session` header, and what happens when one goes out
 * for a session that is no longer the current one. Both tests run the real interceptor in
 * Angular's client and look at what reaches the fake backend.
 */
import { HttpClient, provideHttpClient, withInterceptors } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { fakeServices } from '../../../testing/core-service';
import { LearningProgressService } from '../../resources/learning-paths/learning-progress.service';
import { learningSessionInterceptor } from './learning-session.interceptor';

// The pattern must match the whole path below the core address: `page/12` does, while `page/abc`,
// a trailing slash or `?a=1` in the address doesn't.
it.each([
  ['POST', 'http://core/learningpath/progress/page/12', true],
  ['POST', 'http://core/learningpath/progress/page/abc', false],
  ['POST', 'http://core/learningpath/progress/session/12', false],
  ['POST', 'http://core/multiple-choice/guesses', true],
  ['POST', 'http://core/ordering-task/guesses/multiple', true],
  ['POST', 'http://core/ordering-task/guesses/', false],
  ['GET', 'http://core/ordering-task/guesses', false],
  ['POST', 'http://admin/ordering-task/guesses', false],
  ['POST', 'http://core/multiple-choice/guesses?a=1', false],
  ['DELETE', 'http://core/learningpath/progress/session', true],
])('%s %s belongs to the learning session: %s', (method, url, belongs) => {
  const requests = fakeServices([provideHttpClient(withInterceptors([learningSessionInterceptor]))]);
  const http = TestBed.inject(HttpClient);
  const session = TestBed.inject(LearningProgressService);

  const sentSession = () => {
    // `params` are kept apart from `url`, so they don't spoil the match as a written-out query
    // does.
    http.request(method, url, { params: { b: 2 } }).subscribe();
    return requests.expectOne((request) => request.url === url).request.headers.get('X-Learning-Session');
  };

  expect(sentSession()).toBeNull();
  session.sessionKey = 'key';
  expect(sentSession()).toBe(belongs ? 'key' : null);
});

it('keeps late answers for their protocol, though the service takes them for no earlier session', () => {
  const requests = fakeServices([provideHttpClient(withInterceptors([learningSessionInterceptor]))]);
  const session = TestBed.inject(LearningProgressService);
  const url = 'http://core/multiple-choice/guesses';
  const answer = vi.fn();
  const refused = { status: 404, statusText: 'Not Found' };
  session.sessionKey = 'next';
  // `countFor` sends this one under `earlier` although `next` is current; that difference makes it
  // late.
  TestBed.inject(HttpClient).post(url, {}).pipe(session.countFor('earlier')).subscribe(answer);
  const late = requests.expectOne(url);
  expect(late.request.headers.get('X-Learning-Session')).toBe('earlier');
  // The 404 makes the interceptor send the original request again, which never had the header, so
  // the answer isn't lost.
  late.flush(null, refused);
  const again = requests.expectOne(url);
  expect(again.request.headers.has('X-Learning-Session')).toBe(false);
  again.flush([1]);
  expect(answer).toHaveBeenCalledWith([1]);
});
