/*
 * Follows one service through repeated questions, with fake timers and a fake backend that
 * answers, fails and answers anew.
 */
import { TestBed } from '@angular/core/testing';
import { fakeServices } from '../../../testing/core-service';
import { UserInformationService } from './user-information.service';

it('knows at once whether somebody wants to hear how he did, and notices within minutes that staff have changed it', () => {
  vi.useFakeTimers();
  const http = fakeServices([]);
  const service = TestBed.inject(UserInformationService);
  const heard: boolean[] = [];
  const ask = () => service.hasAcousticFeedback().subscribe((hasFeedback) => heard.push(hasFeedback));
  const request = () => http.expectOne('http://core/user/me/acousticFeedback');
  ask();
  request().flush(true);
  ask();
  vi.advanceTimersByTime(6 * 60_000);
  ask();
  // `expectOne` also proves that the second question sent no request of its own.
  request().error(new ProgressEvent('error')); // no network
  ask();
  // The fourth request is still open here, so its answer came from what was known before.
  expect(heard).toEqual([true, true, true, true]);
  request().flush(false);
  ask();
  expect(heard.at(-1)).toBe(false);
  vi.useRealTimers();
});
