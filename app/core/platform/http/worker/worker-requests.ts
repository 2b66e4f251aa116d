import {
  HttpErrorResponse,
  type HttpEvent,
  HttpEventType,
  HttpHeaders,
  type HttpInterceptorFn,
  type HttpRequest,
  HttpResponse,
} from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { Observable, type Subscriber, catchError, throwError } from 'rxjs';
import { Leisure } from '../../browser/leisure';
import type { WorkerAnswer, WorkerRequest } from './worker-messages';

/** What a touched tile leads to: a board, or a panel and its pages. */
const behindTiles = /\/(grids\/\d+|panels\/\d+(\/pagecontents)?)$/;

const noWorker = new Error('The worker could not be started');

/**
 * Lets a worker ask for what is behind a tile, from the moment a finger rests on it. Browsers hold back what the network
 * answers until the finger lifts, but not what a worker says.
 */
@Injectable({ providedIn: 'root' })
export class WorkerRequests {
  private worker?: Worker;
  private lastId = 0;
  private readonly waiting = new Map<number, { tell: (answer: WorkerAnswer) => void; fail: () => void }>();

  constructor() {
    inject(Leisure).begins$.subscribe(() => this.start());
  }

  /** Until it runs, and where it can't, requests go the usual way. */
  admits({ method, url, responseType }: HttpRequest<unknown>): boolean {
    return !!this.worker && method === 'GET' && responseType === 'json' && behindTiles.test(url);
  }

  send(request: HttpRequest<unknown>): Observable<HttpEvent<unknown>> {
    return new Observable((subscriber) => {
      const id = ++this.lastId;
      const url = request.urlWithParams;
      this.waiting.set(id, { tell: (answer) => pass(answer, url, subscriber), fail: () => subscriber.error(noWorker) });
      const headers = Object.fromEntries(request.headers.keys().map((name) => [name, request.headers.getAll(name)?.join(', ') ?? '']));
      this.tell({ id, url, headers });
      return () => {
        if (this.waiting.delete(id)) this.tell({ id });
      };
    });
  }

  private start(): void {
    if (!('Worker' in globalThis)) return;
    const worker = new Worker(new URL('./request.worker', import.meta.url), { type: 'module' });
    worker.onmessage = ({ data }: MessageEvent<WorkerAnswer>) => {
      const asking = this.waiting.get(data.id);
      if (data.status !== undefined) this.waiting.delete(data.id); // there is nothing left to be ended
      asking?.tell(data);
    };
    worker.onerror = () => this.giveUp();
    this.worker = worker;
  }

  /** Its file can't be had, after an update for instance. */
  private giveUp(): void {
    this.worker?.terminate();
    this.worker = undefined;
    for (const { fail } of [...this.waiting.values()]) fail();
  }

  private tell(request: WorkerRequest): void {
    this.worker?.postMessage(request);
  }
}

export const workerInterceptor: HttpInterceptorFn = (request, next) => {
  // The configuration and its like come before anything is started for later.
  if (!request.url.startsWith('http')) return next(request);
  const requests = inject(WorkerRequests);
  if (!requests.admits(request)) return next(request);
  return requests.send(request).pipe(catchError((error: unknown) => (error === noWorker ? next(request) : throwError(() => error))));
};

/** As the browser's own requests arrive. */
function pass(
  { status, statusText, loaded, headers, body = '' }: WorkerAnswer,
  url: string,
  subscriber: Subscriber<HttpEvent<unknown>>,
): void {
  if (status === undefined) {
    subscriber.next({ type: HttpEventType.DownloadProgress, loaded: loaded ?? 0 });
    return;
  }
  const answer = { url, status, statusText, headers: new HttpHeaders(new Headers(headers)) };
  try {
    const record: unknown = body ? JSON.parse(body) : null;
    if (status >= 200 && status < 300) {
      subscriber.next(new HttpResponse({ ...answer, body: record }));
      subscriber.complete();
    } else subscriber.error(new HttpErrorResponse({ ...answer, error: record }));
  } catch {
    subscriber.error(new HttpErrorResponse({ ...answer, error: body }));
  }
}
