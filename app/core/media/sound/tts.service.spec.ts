/*
 * Runs `TtsService` with fakes for HTTP, roles and toasts, while the store of kept sounds is the
 * real one. Each test calls `setup` for its own fakes and may then change what the speech request
 * answers. The tests follow the two ways of asking: speech to be stored must fail at the daily
 * limit, speech to be heard falls back to a notice. The rest covers waiting time, file names and
 * the renewal of a page's main audio.
 */
import { HttpErrorResponse } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { NEVER, type Observable, firstValueFrom, of, throwError } from 'rxjs';
import { createEditorPage } from '../../../model/editor/content-page';
import { Role } from '../../../model/users/role';
import { CoreHttpService } from '../../platform/http/core-http.service';
import { ToastService } from '../../dialogs/toast/toast.service';
import { UserService } from '../../session/current-user/user.service';
import { joinRecognisedLines } from './speech-text';
import { TtsLimitReachedError, TtsService } from './tts.service';

describe('speech', () => {
  const request = { text: 'Guten Tag', voice: 'de-DE-KatjaNeural', speed: 1 };
  const speech = new Blob(['speech']);
  const notice = new Blob(['notice']);

  const setup = (...roles: Role[]) => {
    const http = {
      postDataWithBlobResponse: vi.fn((_path: string, _body: unknown): Observable<Blob> => of(speech)),
      getBlobResponse: vi.fn(() => of(notice)),
      postFile: vi.fn((_path: string, _file: File) => of('/core/files/audios/17')),
    };
    const warn = vi.fn();
    TestBed.configureTestingModule({
      providers: [
        { provide: CoreHttpService, useValue: http },
        { provide: UserService, useValue: { getRoles: async () => roles } },
        { provide: ToastService, useValue: { warn } },
      ],
    });
    // Later speech requests fail with status 429, which the service turns into
    // `TtsLimitReachedError`. `getBlobResponse`, which fetches the notice, goes on working.
    const reachLimit = () => http.postDataWithBlobResponse.mockReturnValue(throwError(() => new HttpErrorResponse({ status: 429 })));
    return { service: TestBed.inject(TtsService), http, warn, reachLimit };
  };

  // One Editor role among several is enough for the path without limit.
  it.each([
    [[Role.Administrator, Role.Editor], 'tts'],
    [[Role.Administrator], 'tts/limit'],
  ])('of %j comes from %s', async (roles, path) => {
    const { service, http } = setup(...roles);
    expect(await firstValueFrom(service.createTTSAudio(request))).toBe(speech);
    expect(http.postDataWithBlobResponse).toHaveBeenCalledWith(path, { ...request, sentenceBoundaryLength: 200 });
  });

  it('is never replaced by the daily-limit notice where it is stored', async () => {
    const { service, http, warn, reachLimit } = setup();
    expect(await firstValueFrom(service.createTtsFileReference(request))).toBe('17');
    expect(http.postFile.mock.lastCall?.[1]).toMatchObject({ name: 'Guten Tag.mp3', type: 'audio/mpeg' });
    reachLimit();
    await expect(firstValueFrom(service.createTtsFileReference(request))).rejects.toBeInstanceOf(TtsLimitReachedError);
    // Still the one upload from before the limit: the error ends the stream before it reaches
    // `postFile`.
    expect(http.postFile).toHaveBeenCalledTimes(1);
    expect(warn).toHaveBeenCalledTimes(1);
  });

  it('is never stored when it is empty', async () => {
    const { service, http } = setup();
    // A blob without content has size 0, and the service throws on that before anything is
    // uploaded.
    http.postDataWithBlobResponse.mockReturnValue(of(new Blob()));
    await expect(firstValueFrom(service.createTtsFileReference(request))).rejects.toThrow('empty');
    expect(http.postFile).not.toHaveBeenCalled();
  });

  it('is no longer awaited from a service that hangs, unless that is still at work on other texts', async () => {
    vi.useFakeTimers();
    const { service, http } = setup();
    http.postDataWithBlobResponse.mockReturnValue(NEVER);
    const failed = vi.fn();
    service.createTTSAudio(request).subscribe({ error: failed });
    // The text has 9 characters, so the service waits 20,000 + 9 * 10 = 20,090 ms. This stays
    // below that.
    await vi.advanceTimersByTimeAsync(15_000);
    // Affects only the next request; the first one goes on waiting for its silent answer.
    http.postDataWithBlobResponse.mockReturnValue(of(speech));
    await firstValueFrom(service.createTTSAudio(request));
    // 30 seconds have passed, but the answer to the second request at 15 seconds started the wait
    // anew, so it now ends at 35,090 ms.
    await vi.advanceTimersByTimeAsync(15_000);
    expect(failed).not.toHaveBeenCalled();
    await vi.advanceTimersByTimeAsync(10_000);
    expect(failed).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ status: 0 }));
    vi.useRealTimers();
  });

  it('gives way to the notice where it is only heard', async () => {
    const { service, http, warn, reachLimit } = setup();
    reachLimit();
    expect(await firstValueFrom(service.createAudioToHear(request))).toBe(notice);
    expect(await firstValueFrom(service.createDailyLimitAudio())).toBe(notice);
    // Only the first call warns: `createDailyLimitAudio` goes round `requestTtsAudio`, where the
    // toast is raised.
    expect(warn).toHaveBeenCalledTimes(1);
    http.postDataWithBlobResponse.mockReturnValue(throwError(() => new HttpErrorResponse({ status: 500 })));
    // The same request as before reaches the service again, because the notice is put in after the
    // step that keeps speech. Errors other than the limit are passed on.
    await expect(firstValueFrom(service.createAudioToHear(request))).rejects.toMatchObject({ status: 500 });
  });

  // Any script can be spoken, but file names take only ASCII letters, digits and blanks from the
  // first line. Thus Öl loses its first letter, and a Cyrillic word leaves nothing, which gives
  // Audio.
  it.each([
    ['Öl und Brot!\nMorgen', 'l und Brot.mp3', true],
    ['Wie geht’s? 100 %', 'Wie gehts 100.mp3', true],
    ['Привет', 'Audio.mp3', true],
    ['?!', 'Audio.mp3', false],
  ])('of "%s" is stored as "%s"', (text, name, isValid) => {
    const { service } = setup();
    expect([service.getFileName(text), service.isValidText(text)]).toEqual([name, isValid]);
  });

  it('of a panel’s name follows the name', async () => {
    const { service, http } = setup();
    const transcriptionData = { ...request, text: 'Alt' };
    const page = createEditorPage();
    const [cell] = page.layout.cells;
    cell.contents = [
      {
        id: '3',
        type: 'AudioContent',
        content: { file: 'a', volume: 1, startsAt: 0, transcriptionData },
        cellIndex: 0,
        childrenContents: [],
      },
    ];
    // Without a word to say, the former one stays.
    for (const name of ['Alt', '', undefined, '👍']) await service.updateTransitionTTSAudio(page, name);
    // The same name, no name and a lone emoji all return before any speech is requested.
    expect(cell.newFiles).toEqual({});
    http.postDataWithBlobResponse.mockReturnValueOnce(throwError(() => new Error('offline')));
    await expect(service.updateTransitionTTSAudio(page, 'Neu')).rejects.toThrow('offline');
    // The failed try left the former text Alt in place, so the same name still counts as changed
    // and is spoken now.
    await service.updateTransitionTTSAudio(page, 'Neu');
    expect(transcriptionData.text).toBe('Neu');
    expect(cell.newFiles['3']).toMatchObject({ type: 'AudioContent', file: { name: 'Neu.mp3' } });
  });

  it('of a picture’s text runs on until a sentence ends', () => {
    // Lines are trimmed and empty ones dropped. Guten is followed by a blank, Tag. by a line break
    // because of its full stop, and the last line by nothing.
    expect(joinRecognisedLines(['Guten ', 'Tag.', '', ' Bis morgen'])).toBe('Guten Tag.\nBis morgen');
  });
});
