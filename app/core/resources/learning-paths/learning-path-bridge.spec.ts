/*
 * Checks how requests on a BridgeChannel end, and how the bridge's audio part uses its channels to
 * play and stop sounds. Both groups subscribe through received, which records what a stream has
 * done so far. Handlers have to be registered with observe before the request that they are to
 * answer. In the sound tests end$ decides when a playing sound is over or fails.
 */
import { NEVER, Subject, of, throwError } from 'rxjs';
import type { AudioContent } from '../../../model/contents/audio-content';
import { BridgeChannel, completeWithoutEmission } from './bridge-channel';
import { LearningPathBridge } from './learning-path-bridge';

/**
 * The result is filled in while the stream runs, so a test can look at it, let the source emit and
 * look again.
 */
function received<T>(stream: { subscribe: (observer: object) => unknown }) {
  const result = { values: [] as T[], error: undefined as unknown, hasEnded: false };
  stream.subscribe({
    next: (value: T) => result.values.push(value),
    error: (error: unknown) => (result.error = error),
    complete: () => (result.hasEnded = true),
  });
  return result;
}

describe('a channel of the bridge', () => {
  it.each([
    ['the first value, also when it came at once', of(7, 8), { values: [7], error: undefined, hasEnded: true }],
    ['no value for the marker', of(completeWithoutEmission), { values: [], error: undefined, hasEnded: true }],
    ['the error of the handler', throwError(() => 'offline'), { values: [], error: 'offline', hasEnded: false }],
  ])('ends each request with %s', (_, handled, expected) => {
    const channel = new BridgeChannel<string, number>();
    // The cast lets one table hold number streams, the marker and a failing stream, which don't
    // share the handler's type.
    channel.observe(() => handled as never);
    expect(received(channel.request('question'))).toEqual(expected);
  });

  it('goes on after a handler has failed', () => {
    const channel = new BridgeChannel<number, number>();
    // Throws outright instead of returning a failing stream. The first requester must get that
    // error, and the channel must still pass on the second request.
    channel.observe((count) => {
      if (count === 1) throw new Error('first');
      return of(count);
    });
    expect(received(channel.request(1)).error).toEqual(new Error('first'));
    expect(received(channel.request(2)).values).toEqual([2]);
  });

  it('sends requests that nobody subscribes to, and lets nobody wait where nobody answers', () => {
    const channel = new BridgeChannel<string, void>();
    // Without a handler the request completes at once instead of staying open.
    expect(received(channel.request('early')).hasEnded).toBe(true);
    const handler = vi.fn(() => NEVER);
    channel.observe(handler);
    channel.request('now');
    // 'early' is not in the list: what was asked before observe isn't delivered later.
    expect(handler.mock.calls).toEqual([['now']]);
  });
});

describe('sounds through the bridge', () => {
  const aSound = (file: string): AudioContent => ({ file, volume: 0.5, startsAt: 0 }) as AudioContent;

  function setup() {
    const { audio } = new LearningPathBridge();
    const end$ = new Subject<void>();
    const calls: unknown[] = [];
    // Without an answer of its own, a handler replies with end$, so the sound counts as playing
    // until the test ends it. Only 'stop' answers at once.
    const log =
      (name: string, answer = end$.asObservable()) =>
      (data: unknown) => {
        calls.push([name, data]);
        return answer;
      };
    audio.stopAudio.observe(log('stop', of(undefined)));
    audio.playAudioUrl.observe(log('url'));
    audio.playAudioFileId.observe(log('file'));
    return { audio, end$, calls };
  }

  it('names stored sounds by their id, new ones by their address, and marks what plays', () => {
    const { audio, end$, calls } = setup();
    const stored = aSound('http://core/files/audios/abc');
    const end = received(audio.play(stored));
    expect(audio.currentlyPlaying()).toBe(stored);
    // The play request has gone out, but its stream stays silent until end$ emits.
    expect(end.values).toEqual([]);
    end$.next();
    expect(end).toMatchObject({ values: [undefined], hasEnded: true });
    expect(audio.currentlyPlaying()).toBeUndefined();
    audio.play(aSound('blob:http://app/1'));
    expect(calls).toEqual([
      ['file', { file: 'abc', volume: 0.5 }],
      ['url', { url: 'blob:http://app/1', volume: 0.5 }],
    ]);
  });

  it('stops the first sound before the second, whose mark stays', () => {
    const { audio, calls } = setup();
    const [first, second] = [aSound('1'), aSound('2')];
    audio.play(first);
    audio.play(second);
    // The first sound is no longer the current one, so this call must neither send a second 'stop'
    // nor clear the mark of the second.
    audio.stop(first);
    expect(calls.map((call) => (call as string[])[0])).toEqual(['file', 'stop', 'file']);
    expect(audio.currentlyPlaying()).toBe(second);
  });

  it('lets the tile open although its sound is missing', () => {
    const { audio, end$ } = setup();
    vi.spyOn(console, 'error').mockReturnValue();
    const end = received(audio.play(aSound('gone')));
    end$.error('404');
    // The error '404' arrives as a normal end with one value, so whoever waits for the sound goes
    // on.
    expect(end).toMatchObject({ values: [undefined], hasEnded: true });
    expect(received(audio.play(undefined))).toMatchObject({ values: [undefined], hasEnded: true });
  });
});
