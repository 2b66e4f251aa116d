/*
 * Puts the interceptor in front of a fake backend and moves a fake clock to see when a silent
 * request is given up. `ask` sends one request and records what comes of it; the tests then let
 * time pass, or send parts of an answer.
 */
import { HttpEventType, provideHttpClient, withInterceptors } from '@angular/common/http';
import { NgZone } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { fakeServices } from '../../../testing/core-service';
import { UploadService } from '../../media/files/upload.service';
import { HttpService } from './http.service';
import { silenceInterceptor } from './silence.interceptor';

const url = 'http://core/grids/1';

/**
 * The clock has to be faked before the request is sent, since the time limit starts with the
 * subscription. Subscribing happens inside Angular's zone because the interceptor returns there
 * only if it was called from there. An error is recorded by its status alone.
 */
function ask(read: (http: HttpService) => ReturnType<HttpService['get']> = (http) => http.get(url), address = url) {
  vi.useFakeTimers();
  const requests = fakeServices([provideHttpClient(withInterceptors([silenceInterceptor]))]);
  const outcome = vi.fn<(outcome: unknown, isInZone: boolean) => void>();
  const tell = (value: unknown) => outcome(value, NgZone.isInAngularZone());
  TestBed.inject(NgZone).run(() =>
    read(TestBed.inject(HttpService)).subscribe({ next: tell, error: ({ status }: { status: number }) => tell(status) }),
  );
  return { request: requests.expectOne(address), outcome };
}

it('gives up a service that never answers', () => {
  const { request, outcome } = ask();
  // The usual limit is 20 seconds: nothing at 19, the failure at 21. Its status is 0, the default
  // of an `HttpErrorResponse` that is given none.
  vi.advanceTimersByTime(19_000);
  expect(outcome).not.toHaveBeenCalled();
  vi.advanceTimersByTime(2000);
  expect(outcome).toHaveBeenCalledExactlyOnceWith(0, true);
  expect(request.cancelled).toBe(true);
});

it('waits for an answer as long as it goes on', () => {
  const { request, outcome } = ask();
  // Five pauses of 15 seconds make 75, far beyond the limit, but each event starts the count anew.
  // The events themselves aren't passed on, so the outcome is told once.
  for (let loaded = 0; loaded < 5; loaded++) {
    vi.advanceTimersByTime(15_000);
    request.event({ type: HttpEventType.DownloadProgress, loaded });
  }
  request.flush('board');
  expect(outcome).toHaveBeenCalledExactlyOnceWith('board', true);
});

it('gives up an exercise that is never copied: whoever saves waits for it', () => {
  // The upload service is injected inside the callback, as the test module is only set up within
  // `ask`. The limit here is 60 seconds, hence 59 and 61.
  const { request, outcome } = ask(() => TestBed.inject(UploadService).cloneH5pContent('7'), 'http://core/h5p-task/7/clone');
  vi.advanceTimersByTime(59_000);
  expect(outcome).not.toHaveBeenCalled();
  vi.advanceTimersByTime(2000);
  expect(outcome).toHaveBeenCalledExactlyOnceWith(0, expect.any(Boolean));
  expect(request.cancelled).toBe(true);
});

it.each([
  ['what is put together first', (http: HttpService) => http.getBinary(url), url],
  ['what is written', (http: HttpService) => http.postData(url, {}), url],
  ['what has to be counted', (http: HttpService) => http.get(`${url}?includePanelStatistics=true`), `${url}?includePanelStatistics=true`],
])('waits longer for %s', (_name, read, address) => {
  const { outcome } = ask(read, address);
  // Three times the usual limit.
  vi.advanceTimersByTime(60_000);
  expect(outcome).not.toHaveBeenCalled();
});
