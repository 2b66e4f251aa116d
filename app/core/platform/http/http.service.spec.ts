/*
 * Checks the request helpers against fake services: what they send, and what they make of answers,
 * upload events and errors. Where a test needs an answer, it subscribes first, then expects the
 * request and flushes it by hand, since nothing is sent before someone subscribes.
 */
import { HttpErrorResponse, HttpEventType, type HttpEvent } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { firstValueFrom } from 'rxjs';
import '../../../testing/readable-blobs';
import { fakeServices } from '../../../testing/core-service';
import { AdminHttpService } from './admin-http.service';
import { AiHttpService } from './ai-http.service';
import { CoreHttpService } from './core-http.service';
import { HttpService } from './http.service';

const file = new File(['Hallo'], 'gruss.txt');

// A quoted name ends at its closing quote, so `size=3` is dropped; a header without a file name
// gives `null`, not an empty text.
it.each([
  ['attachment; filename="mein bild.png"; size=3', 'mein bild.png'],
  ['attachment; filename=bild.png', 'bild.png'],
  ['attachment; filename=bild.png; size=3', 'bild.png; size=3'],
  ['attachment', null],
  [null, null],
])('reads the file name from %s', (header, name) => {
  fakeServices();
  expect(TestBed.inject(HttpService).getFilenameFromHeader(header)).toBe(name);
});

it('names a file without a name "file", and has none for an empty body', async () => {
  const requests = fakeServices();
  // `firstValueFrom` subscribes at once, so both requests are open when `match` collects them.
  // They share an address, for which `expectOne` would fail.
  const files = [0, 1].map(() => firstValueFrom(TestBed.inject(HttpService).getFile('http://core/x')));
  const [full, empty] = requests.match('http://core/x');
  full.flush(new Blob(['x']));
  empty.flush(new Blob([]));
  expect((await files[0])?.name).toBe('file');
  expect(await files[1]).toBeUndefined();
});

it('reports the progress of an upload, and where the file is stored', () => {
  const requests = fakeServices();
  const reports: unknown[] = [];
  TestBed.inject(CoreHttpService)
    .postFileWithProgress('files/videos', file)
    .subscribe((report) => reports.push(report));
  const request = requests.expectOne('http://core/files/videos');
  expect((request.request.body as FormData).get('file')).toEqual(file);
  request.event({ type: HttpEventType.UploadProgress, loaded: 1, total: 3 } as HttpEvent<unknown>);
  // Without `total` no share can be worked out: 1 of 3 is reported as 33, this one as 0.
  request.event({ type: HttpEventType.UploadProgress, loaded: 2 } as HttpEvent<unknown>);
  request.flush(null, { headers: { location: 'http://core/files/videos/7' } });
  // The first 0 stems from the event that the request was sent, before any progress.
  expect(reports).toEqual([
    { percentage: 0 },
    { percentage: 33 },
    { percentage: 0 },
    { percentage: 100, fileId: 'http://core/files/videos/7' },
  ]);
});

it.each([
  ['{"retryAfter":5}', { retryAfter: 5 }],
  ['Zu viele Anfragen', 'Zu viele Anfragen'],
])('makes the error of a request for bytes readable: %s', async (body, expected) => {
  const requests = fakeServices();
  const answer = firstValueFrom(TestBed.inject(CoreHttpService).postDataWithBlobResponse('tts', {}));
  // The error comes as a blob because the request asked for one. JSON in it must turn into an
  // object, other text must stay text.
  requests.expectOne('http://core/tts').flush(new Blob([body]), { status: 429, statusText: 'Too Many Requests' });
  const error = await answer.catch((e: unknown) => e as HttpErrorResponse);
  expect(error).toMatchObject({ status: 429, url: 'http://core/tts', error: expected });
});

it('sends a file to the AI service with one field for each value', () => {
  const requests = fakeServices();
  TestBed.inject(AiHttpService)
    .postFile('ocr', file, { words: ['a', 'b'], page: 2 })
    .subscribe();
  const form = requests.expectOne('http://ai/ocr').request.body as FormData;
  // The file is the first field and is left out of the comparison.
  expect([...form].slice(1)).toEqual([
    ['words', 'a'],
    ['words', 'b'],
    ['page', '2'],
  ]);
});

it('only signals the end of a change in the administration', async () => {
  const requests = fakeServices();
  const done = firstValueFrom(TestBed.inject(AdminHttpService).deleteCache());
  requests.expectOne({ method: 'DELETE', url: 'http://admin/cache' }).flush({ deleted: 3 });
  expect(await done).toBeUndefined();
});

it('asks nobody for a service that the configuration lacks', () => {
  const requests = fakeServices([], {});
  TestBed.inject(CoreHttpService).get('devices').subscribe();
  // Covers a whole address, a bare path, and the word `undefined` joined to the path, as a missing
  // address would give.
  requests.expectNone(({ url }) => url.startsWith('http') || url.startsWith('devices') || url.startsWith('undefined'));
});
