/*
 * Checks how the background audio service fades, pauses, replaces and stores a panel's sound, with
 * fakes for the audio element, the audio context, the HTTP service and the volume. Fake timers
 * drive the fades: a fade has ten steps of 100 ms, so a full one needs 1000 ms of test time. The
 * browser's globals are stubbed before each test, and `setup` then builds a service of its own for
 * it. What the service did is read from the element created last, from the gain of the context
 * created last, and from the list of writing requests.
 */
import { TestBed } from '@angular/core/testing';
import { Subject, of, throwError } from 'rxjs';
import { FakeAudioContext } from '../../../testing/fake-audio-context';
import { replaceMembers } from '../../../testing/replace-members';
import { CoreHttpService } from '../../platform/http/core-http.service';
import { BackgroundAudioService } from './background-audio.service';
import { VolumeService } from './volume.service';

/**
 * Each new element replaces `last`, which outlives the single test, so a test that needs an
 * earlier element has to hold on to it. `isBlocked` is shared by all elements and is reset before
 * each test.
 */
class FakeAudioElement {
  static last: FakeAudioElement;
  static isBlocked = false;
  loop = false;
  ended = false;
  paused = true;
  hasPlayer = true;
  private src?: string;

  constructor(src: string) {
    this.src = src;
    FakeAudioElement.last = this;
  }

  /**
   * Being async, it refuses with a rejected promise as browsers do, not with a throw at the call;
   * `paused` then stays true.
   */
  async play(): Promise<void> {
    if (FakeAudioElement.isBlocked) throw new DOMException('No touch yet', 'NotAllowedError');
    this.paused = false;
  }

  pause(): void {
    this.paused = true;
  }

  removeAttribute(name: 'src'): void {
    this[name] = undefined;
  }

  /**
   * Dropping `src` alone changes nothing here: the player is given back only when `load` follows
   * `removeAttribute`, the order in which `FadingAudio.remove` calls them.
   */
  load(): void {
    this.hasPlayer = !!this.src;
  }
}

describe('background audio', () => {
  const content = { file: 'sea', volume: 0.5, startsAt: 0 };
  const setup = () => {
    // Uploads, creations and deletions leave their path here in the order they were made; reading
    // requests leave no trace.
    const calls: string[] = [];
    const http = {
      get: vi.fn(() => of({ id: 5, content })),
      getBlobResponse: vi.fn(() => of(new Blob())),
      createAudioUrl: (id: string) => id,
      postFile: vi.fn((path: string) => (calls.push(`upload ${path}`), of('https://core/files/audios/new'))),
      postData: vi.fn((path: string, _body: unknown) => (calls.push(`create ${path}`), of({ id: 6, content }))),
      delete: vi.fn((path: string) => (calls.push(`delete ${path}`), of(null))),
    };
    const volume = {
      volumeChange$: new Subject<void>(),
      sliderHasBeenUsed: false,
      // Passes the content's volume through unchanged, so the expected gain is simply 0.5 times
      // the share of the fade that is done.
      volumeBeside: (start: number) => start,
    };
    TestBed.configureTestingModule({
      providers: [
        { provide: CoreHttpService, useValue: http },
        { provide: VolumeService, useValue: volume },
      ],
    });
    return { service: TestBed.inject(BackgroundAudioService), http, calls, volume };
  };
  // Advances the fake clock and also lets pending promises run between the timers.
  const wait = (milliseconds: number) => vi.advanceTimersByTimeAsync(milliseconds);
  const element = () => FakeAudioElement.last;
  const loudness = () => FakeAudioContext.last.gain.gain.value;

  beforeEach(() => {
    vi.useFakeTimers();
    vi.stubGlobal('Audio', FakeAudioElement);
    vi.stubGlobal('AudioContext', FakeAudioContext);
    replaceMembers(URL, { createObjectURL: () => 'blob:1', revokeObjectURL: () => undefined });
    FakeAudioElement.isBlocked = false;
  });

  it('fades in to its volume, and out and in again', async () => {
    const { service } = setup();
    await service.initializeBackgroundAudio(5, true);
    // No step has run yet: the element plays already, but at level 0.
    expect([element().paused, loudness(), element().loop]).toEqual([false, 0, true]);
    await wait(500);
    // Five of ten steps: 0.5 * 5 / 10 = 0.25.
    expect(loudness()).toBeCloseTo(0.25);
    await wait(1000);
    expect(loudness()).toBeCloseTo(0.5);
    service.pause();
    await wait(500);
    // Halfway out the element still has to run; it is paused only when the level reaches 0.
    expect(element().paused).toBe(false);
    service.play();
    // Turns the running fade round, from level 5 up to 8. The following pause then needs 800 ms to
    // reach silence, within the 1000 ms waited.
    await wait(300);
    service.pause();
    await wait(1000);
    expect([element().paused, loudness()]).toEqual([true, 0]);
    service.play();
    await wait(1000);
    expect([element().paused, loudness()]).toEqual([false, 0.5]);
  });

  it('plays once when it is no loop', async () => {
    const { service } = setup();
    await service.initializeBackgroundAudio(5, false);
    await wait(1000);
    service.pause();
    await wait(1000);
    // The fake never ends by itself. With `ended` set, `play` returns before it starts anything,
    // so the element stays paused.
    Object.assign(element(), { ended: true });
    service.play();
    await wait(1000);
    expect(element().paused).toBe(true);
  });

  it('starts with the next page when the browser refused it before the first touch', async () => {
    FakeAudioElement.isBlocked = true;
    const { service } = setup();
    await service.initializeBackgroundAudio(5, true);
    // Gives the refusal time to be handled without a step of the fade. Handling it clears
    // `isWanted`; while that is set, a further `play` would do nothing.
    await wait(0);
    FakeAudioElement.isBlocked = false;
    service.play();
    await wait(1000);
    expect([element().paused, loudness()]).toEqual([false, 0.5]);
  });

  it('gives its player back when other pages follow, with or without audio of their own: browsers have only so many', async () => {
    const { service } = setup();
    await service.initializeBackgroundAudio(5, true);
    const first = element();
    await wait(1000);
    await service.initializeBackgroundAudio(6, true);
    // The first audio leaves by fading from level 10 to 0, and its player goes with the last step.
    await wait(1000);
    expect([first.hasPlayer, element().hasPlayer]).toEqual([false, true]);
    // No waiting here: clearing removes the audio at once, without a fade.
    service.clearRemainingBackgroundAudio();
    expect(element().hasPlayer).toBe(false);
  });

  it('doesn’t start on a page that was left while it was loading', async () => {
    const { service } = setup();
    // Whatever an earlier test left, or undefined when there was none. The same value afterwards
    // proves that no new element was created.
    const before = element();
    const loading = service.initializeBackgroundAudio(5, true);
    service.clearRemainingBackgroundAudio();
    await loading;
    expect(element()).toBe(before);
  });

  it('is stored, and leaves the old one to copies that may play it', async () => {
    const { service, http, calls } = setup();
    const newContent = { ...content, file: 'blob:1', volume: 0.8 };
    service.updateInfo = { file: new File([], 'wind.mp3'), newContent, oldContent: content, oldContentId: 5 };
    expect(await service.manageBackgroundAudio()).toBe(6);
    // The upload has to come first, since the new content refers to the stored file. The list also
    // shows that nothing was deleted.
    expect(calls).toEqual(['upload files/audios', 'create contents/audios']);
    expect(http.postData).toHaveBeenCalledWith('contents/audios', { ...newContent, id: 'new', file: '' });
  });

  it('keeps the change for the next try when storing fails', async () => {
    const { service, http } = setup();
    http.postFile.mockReturnValue(throwError(() => new Error('offline')));
    service.updateInfo = { file: new File([], 'wind.mp3'), newContent: content, oldContent: content, oldContentId: 5 };
    await expect(service.manageBackgroundAudio()).rejects.toThrow('offline');
    // The pending change is dropped only after everything was stored, so a failed upload leaves it
    // in place.
    expect(service.updateInfo).toBeDefined();
  });

  it('can be removed, or keep its file with another volume', async () => {
    const { service, http, calls } = setup();
    service.existingContentId = 5;
    expect(await service.manageBackgroundAudio()).toBe(5);
    service.updateInfo = { newContent: { ...content, volume: 1 }, oldContent: content, oldContentId: 5 };
    await service.manageBackgroundAudio();
    // Without a new file the old one's reference, 'sea', is sent as the id.
    expect(http.postData).toHaveBeenCalledWith('contents/audios', { ...content, volume: 1, id: 'sea', file: '' });
    service.updateInfo = { oldContent: content, oldContentId: 5 };
    expect(await service.manageBackgroundAudio()).toBeUndefined();
    // The only request comes from the change of volume: neither keeping the audio nor removing it
    // sends anything.
    expect(calls).toEqual(['create contents/audios']);
    expect(service.updateInfo).toBeUndefined();
  });
});
