/*
 * Plays page reloads against `UnsentAnswers` and checks which answers are sent again afterwards.
 * Both tests share the `post` and `put` mocks, the login and the session storage, while `open`
 * builds a new service whose constructor takes up what the former one has kept. Timers are fake,
 * so a try that waits for the network or for a login goes on only when a test moves the clock.
 */
import { HttpErrorResponse } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { Subject, of, throwError } from 'rxjs';
import { FakeOAuthService } from '../../testing/fake-oauth-service';
import { CoreHttpService } from '../platform/http/core-http.service';
import { LearningProgressService } from './learning-paths/learning-progress.service';
import { UnsentAnswers } from './unsent-answers';

const post = vi.fn();
const put = vi.fn();
const identity = new FakeOAuthService();
const fails = (status: number) => () => throwError(() => new HttpErrorResponse({ status }));

function open(): UnsentAnswers {
  // Without the reset `inject` would hand back the same root service, and its constructor would
  // not look into the memory again.
  TestBed.resetTestingModule().configureTestingModule({
    providers: [{ provide: CoreHttpService, useValue: { postData: post, putData: put } }, identity.provider],
  });
  return TestBed.inject(UnsentAnswers);
}

it('sends answers after a reload that the network has kept back, their latest words, and none that have arrived or were refused', () => {
  vi.useFakeTimers();
  const answers = open();
  const send = (path: string, visit: number, data: unknown) =>
    answers
      .post(path, visit, data)
      .pipe(answers.untilSent())
      .subscribe({ error: () => undefined });
  post.mockImplementation(fails(0));
  put.mockImplementation(fails(0));
  // "late" replaces "early", since path and visit are the same. Visit 2 is kept beside it, and
  // `leaveToPages(3)` drops visit 3.
  send('ticks', 1, 'early');
  send('ticks', 1, 'late');
  send('ticks', 2, 'another visit');
  send('ticks', 3, 'on pages that are still open');
  answers.leaveToPages(3);
  // Sent without `untilSent`, it is tried just once. Status 0 is a temporary failure, so its copy
  // stays for the reload.
  answers.put('end', 1, 'ended').subscribe({ error: () => undefined });
  // The clock stands still, so no waiting try can use up these two results: they go to the next
  // two sends, in this order.
  post.mockReturnValueOnce(of(null)).mockImplementationOnce(fails(403));
  send('arrived', 1, '');
  send('refused', 1, '');

  vi.spyOn(performance, 'getEntriesByType').mockReturnValue([{ type: 'reload' } as PerformanceNavigationTiming]);
  post.mockReset().mockReturnValue(of(null));
  put.mockReset().mockReturnValue(of(null));
  open();
  expect(post.mock.calls).toEqual([
    ['ticks', 'late'],
    ['ticks', 'another visit'],
  ]);
  // The first reload's answers have arrived and were forgotten, so another one adds no request.
  open();
  expect(post).toHaveBeenCalledTimes(2);
  expect(put.mock.calls).toEqual([['end', 'ended']]);
});

it('keeps answers whose login has run out during a long failure, and sends them after the next login', async () => {
  vi.useFakeTimers();
  identity.logIn({});
  // A token that is there but has run out makes a 401 temporary; with a valid one it is final, as
  // tried further down.
  identity.expiration = Date.now() - 1;
  const answers = open();
  post.mockReset().mockImplementation(fails(401));
  answers.post('ticks', 1, 'all').pipe(answers.untilSent()).subscribe();
  await vi.advanceTimersByTimeAsync(60_000);
  expect(sessionStorage.getItem('unsentAnswers')).toContain('all');
  identity.expiration = Date.now() + 3_600_000;
  post.mockReturnValue(of(null));
  await vi.advanceTimersByTimeAsync(15_000);
  expect(sessionStorage.getItem('unsentAnswers')).toBeNull();

  // Who is logged in and refused all the same has nothing to wait for.
  post.mockImplementation(fails(401));
  const error = vi.fn();
  answers.post('ticks', 1, 'all').pipe(answers.untilSent()).subscribe({ error });
  expect(error).toHaveBeenCalledOnce();
  expect(sessionStorage.getItem('unsentAnswers')).toBeNull();

  // Nor does anybody wait until a page is counted that nobody reports any more.
  identity.expiration = Date.now() - 1;
  // `outlast` sends with the visit -1, which is kept only if there is a session key.
  TestBed.inject(LearningProgressService).sessionKey = 'key';
  const reporting = new Subject();
  answers.outlast('page/2', reporting).subscribe({ error });
  expect(sessionStorage.getItem('unsentAnswers')).toContain('key');
  // The login has run out here too, yet `outlast` takes every failure as final and drops the copy.
  reporting.error(new HttpErrorResponse({ status: 401 }));
  expect(sessionStorage.getItem('unsentAnswers')).toBeNull();
});
