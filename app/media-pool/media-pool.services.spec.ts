/*
 * Drives the media pool's services against a fake HTTP backend and checks the requests they send,
 * the entries they deliver and the progress they show. setup() listens to the progress before a
 * job begins, and follow() keeps the latest value or error of a stream. A flushed answer takes
 * effect at once, so a test can answer one request, look at the state and find the next request
 * already open. Where a job waits for time to pass, fake timers move it on.
 */
import { type HttpTestingController, type TestRequest } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import type { Observable } from 'rxjs';
import { MediaPoolDirectory, type MediaPoolEntry, MediaPoolFile, nameOf } from '../model/media-pool/media-pool-entry';
import { fakeServices } from '../testing/core-service';
import { MediaPoolOperationService } from './media-pool-operation.service';
import { MediaPoolService } from './media-pool.service';
import { MediaPoolJobProgress, type MediaPoolProgress } from './progress/media-pool-progress';

const folder = (id: number, name = `Ordner ${id}`) => new MediaPoolDirectory(id, name, [], [], true, false, 0);
const file = (id: number, name = `${id}.png`) => new MediaPoolFile(id, `guid-${id}`, name, 'picture', 1, false);
/**
 * The service's answer to a new file entry; only the name differs, and by the name the tests
 * recognise the result.
 */
const record = (fileName: string) => ({ id: 1, fileGuid: '', fileName, fileType: 'picture', fileSize: 1, isDeleted: false });

function setup() {
  const server = fakeServices();
  // An object rather than a variable: callers take it out of the returned setup once and still see
  // what the subscription writes later.
  const shown: { progress?: MediaPoolProgress } = {};
  TestBed.inject(MediaPoolJobProgress)
    .currentProgress$()
    .subscribe((progress) => (shown.progress = progress));
  return { server, shown, pool: TestBed.inject(MediaPoolService), operations: TestBed.inject(MediaPoolOperationService) };
}

function follow<T>(stream: Observable<T>) {
  // Subscribing starts the work. Both fields stay undefined until the stream emits or fails, so a
  // test can also see that nothing has come yet.
  const seen: { value?: T; error?: unknown } = {};
  stream.subscribe({ next: (value) => (seen.value = value), error: (error: unknown) => (seen.error = error) });
  return seen;
}

/** The one request under way. */
function next(server: HttpTestingController): TestRequest {
  // expectOne fails when no request is open and when several are, so each call also proves that
  // the steps do not overlap. It takes the request off the list of open ones.
  return server.expectOne(() => true);
}
/**
 * Leaves method and path without the host, as in "DELETE media-pool/files/2"; a query would stay.
 */
const pathOf = ({ request }: TestRequest) => `${request.method} ${request.urlWithParams.replace('http://core/', '')}`;
/**
 * The message lies where the service puts its own reason; without one, only the status tells what
 * went wrong.
 */
const refuse = (request: TestRequest, status: number, errorMessage?: string) =>
  request.flush({ ApiResponse: { errorMessage } }, { status, statusText: 'Refused' });

it('asks for the kinds of the filter, and for what somebody looks for', () => {
  const { server, pool } = setup();
  pool.getPublicRootDirectory().subscribe();
  // Without a filter there is no query at all.
  expect(pathOf(next(server))).toBe('GET media-pool/public');
  pool.filters = { fileTypes: ['picture', 'pdf'] };
  pool.searchInDirectory(folder(3), 'a+b & c').subscribe();
  // Parsing the address again shows that the search term survives its encoding: a bare "+" would
  // come back as a blank, and a bare "&" would end the value.
  const { searchParams } = new URL(next(server).request.urlWithParams);
  expect([...searchParams]).toEqual([
    ['fileTypes', 'picture'],
    ['fileTypes', 'pdf'],
    ['searchTerm', 'a+b & c'],
  ]);
});

it('uploads one file after the other, goes on after a failure and tells it at the end', () => {
  const { server, pool, shown } = setup();
  // The last file has neither an ending nor a type, and is expected among the documents.
  const types: Record<string, string> = { 'a.png': 'image/png', 'b.png': 'image/png', 'c.mp4': 'video/mp4', d: '' };
  // Two characters of content, hence the fileSize of 2 below.
  const files = Object.entries(types).map(([name, type]) => new File(['xy'], name, { type }));
  const result = follow(pool.uploadFilesToDirectory(5, files));
  // The answer has no body: where the file lies is told by the location header alone.
  const uploaded = (path: string, location: string) => server.expectOne(`http://core/files/${path}`).flush(null, { headers: { location } });
  // Answers the request for an entry and hands back what was sent, so that the test can compare
  // it.
  const entryMade = (fileName: string) => {
    const request = server.expectOne('http://core/media-pool/directories/5/files');
    request.flush(record(fileName));
    return request.request.body as unknown;
  };

  expect(shown.progress?.currentTaskIndex).toBe(0);
  uploaded('pictures', '/core/files/pictures/p1');
  expect(shown.progress?.tasks[0].progressBarLabel).toBe('Dateieintrag für "a.png" wird erstellt');
  expect(entryMade('a.png')).toEqual({ fileGuid: 'p1', fileName: 'a.png', fileType: 'picture', fileSize: 2 });
  // The upload of b.png is refused, so no entry is requested for it, and the next open request is
  // already the upload of c.mp4.
  refuse(server.expectOne('http://core/files/pictures'), 413, 'Die Datei ist zu groß.');
  uploaded('videos', '/core/files/videos/v1/status');
  expect(entryMade('c.mp4')).toMatchObject({ fileGuid: 'mv1', fileType: 'video' });
  uploaded('documents', ''); // nobody knows where it is

  // Two of four files are left: the refused one and the one without a location are missing, and
  // the order is kept.
  expect(result.value?.map(nameOf)).toEqual(['a.png', 'c.mp4']);
  // An undefined index marks a job that has ended with failures. Status -1 stands for an error
  // that is no HTTP answer.
  expect(shown.progress?.currentTaskIndex).toBeUndefined();
  expect(shown.progress?.tasks.map(({ error }) => error?.statusCode)).toEqual([undefined, 413, undefined, -1]);
  expect(shown.progress?.tasks[1]).toMatchObject({ description: 'b.png hochladen', error: { reason: 'Die Datei ist zu groß.' } });
});

// Each row holds the words for the title, the call and the requests expected of it. One folder and
// one file cover both kinds of address.
it.each([
  [
    'deletes',
    (pool: MediaPoolService, entries: MediaPoolEntry[]) => pool.deleteItems(entries),
    ['DELETE media-pool/directories/1', 'DELETE media-pool/files/2'],
  ],
  [
    'deletes for good',
    (pool: MediaPoolService, entries: MediaPoolEntry[]) => pool.deleteItems(entries, true),
    ['DELETE media-pool/directories/1/permanent', 'DELETE media-pool/files/2/permanent'],
  ],
  [
    'restores',
    (pool: MediaPoolService, entries: MediaPoolEntry[]) => pool.restoreItems(entries),
    ['PUT media-pool/directories/1/restore', 'PUT media-pool/files/2/restore'],
  ],
])('%s several entries in their order, and says which of them', (_action, act, paths) => {
  const { server, pool, shown } = setup();
  const result = follow(act(pool, [folder(1), file(2)]));
  const first = next(server);
  // Unlike a 404, a 403 does not count as done: the folder is missing from the result, yet the
  // file still gets its turn.
  refuse(first, 403);
  const second = next(server);
  expect([first, second].map(pathOf)).toEqual(paths);
  // Read while the second request is still open: the end of the first step has moved the index
  // from 0 to 1.
  expect(shown.progress?.currentTaskIndex).toBe(1);
  second.flush(null);
  expect(result.value?.map(nameOf)).toEqual(['2.png']);
  expect(shown.progress?.tasks[0].error?.statusCode).toBe(403);
});

it('waits for the connection before the next step, and takes what a colleague has deleted for deleted', async () => {
  // Must come before the job begins, since the question for the connection is repeated by a timer.
  vi.useFakeTimers();
  const { server, pool, shown } = setup();
  const result = follow(pool.deleteItems([file(1), file(2)]));
  // An error event carries no HTTP answer and gives status 0, which counts as a lost connection.
  next(server).error(new ProgressEvent('error'));
  next(server).error(new ProgressEvent('error')); // no step, only a question
  // Neither the second deletion nor another question goes out until time moves on.
  expect(server.match(() => true)).toEqual([]);
  const isWaiting = () => shown.progress?.tasks[1].isWaiting; // people can close the window, and go on with something else
  expect(isWaiting()).toBe(true);
  await vi.advanceTimersByTimeAsync(2000);
  // An empty answer is enough to end the waiting; it only has to arrive.
  next(server).flush('');
  expect(isWaiting()).toBe(false);
  const second = next(server);
  expect(pathOf(second)).toBe('DELETE media-pool/files/2');
  refuse(second, 404);
  // The first file failed for lack of a connection and is left out. The second was already gone,
  // which counts as deleted and leaves no error.
  expect(result.value?.map(nameOf)).toEqual(['2.png']);
  expect(shown.progress?.tasks.map(({ error }) => error?.statusCode)).toEqual([0, undefined]);
  vi.useRealTimers();
});

it('leaves the progress of a job alone that began later', () => {
  const { server, pool, shown } = setup();
  // Both jobs are under way at once, and the second has put its progress in the place of the
  // first.
  const [first, second] = [follow(pool.createDirectory(1, 'Eins')), follow(pool.createDirectory(1, 'Zwei'))];
  const [requestOfFirst, requestOfSecond] = server.match(() => true);
  const answer = { id: 9, name: 'Eins', directories: [], files: [], isLoaded: true, isDeleted: false, size: 0 };
  requestOfFirst.flush(answer);
  expect(first.value?.name).toBe('Eins');
  // The first job clears only its own progress when it ends, so that of "Zwei" is still there.
  expect(shown.progress?.tasks[0].description).toBe('Ordner "Zwei" erstellen');
  refuse(requestOfSecond, 409);
  // The failure reaches the caller as an error and stands in the task as well.
  expect(second.error).toMatchObject({ status: 409 });
  expect(shown.progress?.tasks[0].error?.statusCode).toBe(409);
});

describe('copying', () => {
  beforeEach(() => vi.useFakeTimers());
  afterEach(() => vi.useRealTimers());

  it('waits for each copy before it asks for the next one', () => {
    const { server, operations, shown } = setup();
    const result = follow(operations.copyEntries([folder(1, 'Fotos'), file(2, 'a.png')], 7));
    const start = server.expectOne('http://core/media-pool/directories/1/copies');
    expect(start.request.body).toEqual({ destinationDirectoryId: 7 });
    // The answer only says where to ask how far the copy is; the copy itself goes on in the
    // service.
    start.flush(null, { headers: { location: '/core/media-pool/directories/1/copies/job/status' } });
    // The next question is due after a second, and exactly one must be open by then.
    const poll = () => {
      vi.advanceTimersByTime(1000);
      return server.expectOne('http://core/media-pool/directories/1/copies/job/status');
    };
    // Fires the timer that is due at once: the first question does not wait for the second to
    // pass.
    vi.advanceTimersByTime(0);
    server.expectOne('http://core/media-pool/directories/1/copies/job/status').flush({ percentage: 50, progression: 'running' });
    expect(shown.progress?.tasks[0].percentage).toBe(50);
    const directory = { id: 9, name: 'Fotos (2)', directories: [], files: [], isLoaded: true, isDeleted: false, size: 0 };
    const errors = [4, 5].map((fileId) => ({ fileId, error: 'voll' }));
    // The folder was copied but two of its files were not: it is delivered as a result, and its
    // task still notes an error.
    poll().flush({ percentage: 100, progression: 'finished', result: { directory, errors } });
    // The second copy is requested only now that the first has finished. A 404 is a failure here,
    // other than when deleting.
    refuse(server.expectOne('http://core/media-pool/files/2/copies'), 404);

    expect(result.value?.map(nameOf)).toEqual(['Fotos (2)']);
    expect(shown.progress?.tasks[0].error).toMatchObject({
      statusCode: -1,
      detailedError:
        'Datei "4" innerhalb des Ordners "Fotos" konnte nicht kopiert werden. Fehler: voll' +
        'Datei "5" innerhalb des Ordners "Fotos" konnte nicht kopiert werden. Fehler: voll',
    });
    expect(shown.progress?.tasks[1].error?.statusCode).toBe(404);
  });
});

it('gives a new name only when the service agrees', () => {
  const { server, operations, shown } = setup();
  const picture = file(1, 'alt.png');
  const refused = follow(operations.renameFile(picture, 'neu.png'));
  // The task speaks of the new name, although the file still has the old one.
  expect(shown.progress?.tasks[0].description).toBe('Datei "neu.png" wird umbenannt');
  refuse(next(server), 403);
  // A refusal arrives as false and not as an error, and the entry keeps its name.
  expect([refused.value, picture.fileName]).toEqual([false, 'alt.png']);
  const done = follow(operations.renameFile(picture, 'neu.png'));
  next(server).flush(null);
  // After a success nothing is left to tell, so the progress is gone, along with the failure shown
  // before.
  expect([done.value, picture.fileName, shown.progress]).toEqual([true, 'neu.png', undefined]);
});
