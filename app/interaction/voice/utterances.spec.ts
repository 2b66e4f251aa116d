/*
 * Runs the voice detection on fake timers with a fake microphone, recorder and audio context.
 * `isLoud` decides what the analyser hears. Instead of sound, the recorder hands over its start
 * and stop times, which collect in `utterances`, while `longest` also covers recordings that are
 * thrown away.
 */
import type { Subscription } from 'rxjs';
import { replaceMembers } from '../../testing/replace-members';
import { initVoiceDetection } from './utterances';

describe('initVoiceDetection', () => {
  let isLoud: boolean;
  let track: EventTarget & { stop: () => void };
  /** From when to when each recording lasted, in seconds. */
  let utterances: number[][];
  let longest: number;
  let listening: Subscription;
  const isOver = vi.fn();
  const pass = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * 1000);
  const now = () => Math.round(performance.now() / 100) / 10;

  /** Records the times. Like the real one, it hands them over a moment after it was stopped. */
  class FakeRecorder extends EventTarget {
    private startTime?: number;

    start(): void {
      // A real recorder throws when it is started while it runs, so each start must follow a stop.
      expect(this.startTime).toBeUndefined();
      this.startTime = now();
    }

    stop(): void {
      const data = [this.startTime!, now()];
      longest = Math.max(longest, data[1] - data[0]);
      this.startTime = undefined;
      // By the time of this event the next recording already runs, so the detection has to
      // remember which recording the data belongs to.
      setTimeout(() => this.dispatchEvent(Object.assign(new Event('dataavailable'), { data })), 5);
    }
  }

  async function say(seconds: number): Promise<void> {
    isLoud = true;
    await pass(seconds);
    isLoud = false;
  }

  beforeEach(async () => {
    vi.useFakeTimers({ now: 0 });
    isLoud = false;
    utterances = [];
    longest = 0;
    track = Object.assign(new EventTarget(), { stop: vi.fn() });
    const getUserMedia = async () => ({ getTracks: () => [track] });
    replaceMembers(navigator, { mediaDevices: { getUserMedia } });
    vi.stubGlobal('MediaRecorder', FakeRecorder);
    // Only the upper two of the four levels get loud: a single one above 0 must be enough.
    const analyser = { frequencyBinCount: 4, getByteFrequencyData: (levels: Uint8Array) => levels.fill(isLoud ? 9 : 0, 2) };
    const context = { createAnalyser: () => analyser, createMediaStreamSource: () => ({ connect: vi.fn() }), close: vi.fn() };
    // An ordinary function, since an arrow function can't be called with `new`; the object it
    // returns replaces the new instance.
    vi.stubGlobal(
      'AudioContext',
      vi.fn(function () {
        return context;
      }),
    );
    isOver.mockReset();
    listening = initVoiceDetection().subscribe({ next: (data) => utterances.push(data as unknown as number[]), complete: isOver });
    // Lets the promise of `getUserMedia` settle, so that the recorder runs before a test begins.
    await pass(0);
  });
  afterEach(() => listening.unsubscribe());

  it('records what is said from before the first word until a second after the last', async () => {
    await pass(3);
    await say(1);
    await pass(0.8);
    await say(0.2);
    await pass(1.001);
    await say(0.5); // at once again, before the recording was handed over
    await pass(5);
    // The silent recording is replaced at 2, so the first utterance starts there. The pause of 0.8
    // seconds is too short to end it; the last sound at 5 ends it at 6. The second one is loud
    // until 6.5 and ends at 7.5.
    expect(utterances).toEqual([
      [2, 6],
      [6, 7.5],
    ]);
  });

  it('keeps neither silence nor endless noise', async () => {
    await pass(60);
    expect([utterances, longest]).toEqual([[], 2]);
    await say(120);
    expect(utterances).toEqual([]);
    // The limit of 30 seconds is checked every 2 seconds and must be exceeded, so a recording can
    // last 32.
    expect(longest).toBeLessThan(33);
  });

  it('ends when the microphone is unplugged, and leaves nothing running', async () => {
    track.dispatchEvent(new Event('ended'));
    // Completing is enough to run the teardown; nobody has unsubscribed yet.
    expect(isOver).toHaveBeenCalledOnce();
    expect(track.stop).toHaveBeenCalledOnce();
    expect(vi.getTimerCount()).toBe(0);
  });
});
