/*
 * Tests the interceptor with a fake worker that notes what it is asked and answers only when a
 * test calls `say`. Requests that don't go to the worker turn up at the `HttpTestingController`
 * instead. `Leisure` emits on subscription, so the worker is there as soon as the service is
 * created.
 */
import { HttpClient, HttpErrorResponse, provideHttpClient, withInterceptors } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { firstValueFrom, of } from 'rxjs';
import { Leisure } from '../../browser/leisure';
import type { WorkerAnswer, WorkerRequest } from './worker-messages';
import { workerInterceptor } from './worker-requests';

const board = 'https://example.org/core/grids/7';

function setup() {
  const asked: WorkerRequest[] = [];
  const worker = { postMessage: (request: WorkerRequest) => asked.push(request), terminate: vi.fn() } as unknown as Worker;
  vi.stubGlobal(
    'Worker',
    vi.fn(function () {
      // With `new`, an object that the function returns takes the place of the new instance.
      return worker;
    }),
  );
  TestBed.configureTestingModule({
    providers: [
      provideHttpClient(withInterceptors([workerInterceptor])),
      provideHttpClientTesting(),
      { provide: Leisure, useValue: { begins$: of(undefined) } },
    ],
  });
  const http = TestBed.inject(HttpClient);
  // Answers the latest request unless the test gives another id.
  const say = (answer: Partial<WorkerAnswer>) =>
    worker.onmessage?.(new MessageEvent('message', { data: { id: asked.at(-1)?.id, ...answer } }));
  return { http, asked, say, worker };
}

afterEach(() => vi.unstubAllGlobals());

it('gives what the service answered, also its refusal', async () => {
  const { http, say } = setup();
  const answer = firstValueFrom(http.get(board));
  // Progress alone must not settle the promise: `http.get` gives only the body of the final
  // response.
  say({ loaded: 3 });
  say({ status: 200, body: '{"id":7}' });
  await expect(answer).resolves.toEqual({ id: 7 });

  const refusal = firstValueFrom(http.get(board));
  say({ status: 403, statusText: 'Forbidden', body: '{"reason":"rights"}' });
  const error: HttpErrorResponse = await refusal.catch((failure) => failure);
  expect([error.status, error.error]).toEqual([403, { reason: 'rights' }]);
});

it('ends a request that nobody waits for', () => {
  const { http, asked } = setup();
  http.get(board).subscribe().unsubscribe();
  // The second message carries the id without an address, which tells the worker to abort.
  expect(asked.map(({ url }) => url)).toEqual([board, undefined]);
});

it('asks the usual way for everything else, and where no worker can be had', () => {
  const { http, asked, worker } = setup();
  const usual = TestBed.inject(HttpTestingController);
  // The worker is running, but the pattern wants the address to end after the board's number.
  http.get(`${board}/design`).subscribe();
  usual.expectOne(`${board}/design`);
  expect(asked).toEqual([]);

  http.get(board).subscribe();
  // The request is already with the worker; its failure makes the interceptor send the same
  // request the usual way.
  worker.onerror?.(new ErrorEvent('error'));
  usual.expectOne(board);
});
