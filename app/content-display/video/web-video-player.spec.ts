/*
 * Tests the two layers of web video playback apart from each other. The platform player gets a
 * plain object for its frame and hears forged window messages, while the service gets players that
 * write each call into a log. The order of that log is what the tests compare, because one box
 * must be stopped before the next begins.
 */
import { TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';
import { VolumeService } from '../../core/media/sound/volume.service';
import type { BoxedWebVideoContent } from '../../model/contents/boxed-web-video-content';
import { PlatformPlayer, type WebVideoPlayer, type WebVideoState } from './web-video-player';
import { WebVideoPlayerService } from './web-video-player.service';

describe('the video platform’s player', () => {
  const setup = () => {
    // Serves twice: it records what the player sends, and it is the source by which the player
    // knows its own frame.
    const contentWindow = { postMessage: vi.fn() };
    const player = new PlatformPlayer({ src: 'https://clips.example/embed/1', contentWindow } as unknown as HTMLIFrameElement);
    const states: WebVideoState[] = [];
    player.state$.subscribe((state) => states.push(state));
    // Text goes out as it stands, so that broken JSON can be sent; anything else is serialised
    // first. By default source and origin are right, and a test spoils one at a time.
    const hear = (data: unknown, { source = contentWindow as unknown, origin = 'https://clips.example' } = {}) => {
      const message = new MessageEvent('message', { data: typeof data === 'string' ? data : JSON.stringify(data), origin });
      // A message event takes only real windows, ports or workers as its source, so the plain
      // object is laid over it as a property of its own.
      Object.defineProperty(message, 'source', { value: source });
      window.dispatchEvent(message);
    };
    return { player, states, hear, sent: contentWindow.postMessage };
  };

  beforeEach(() => vi.useFakeTimers());

  it('listens to its own frame only', () => {
    const { player, states, hear, sent } = setup();
    const ended = { event: 'infoDelivery', info: { playerState: 0 } };
    hear(ended, { source: window });
    hear(ended, { origin: 'https://other.example' });
    hear('no JSON');
    expect(states).toEqual([]);
    hear({ event: 'infoDelivery', info: { playerState: 1, currentTime: 3, duration: 60 } });
    // The same state again isn't reported, but the new time is taken over; the missing duration
    // leaves 60 in place.
    hear({ event: 'infoDelivery', info: { playerState: 1, currentTime: 4 } });
    hear(ended);
    expect(states).toEqual(['playing', 'ended']);
    expect([player.currentTime, player.duration]).toEqual([4, 60]);
    // Sent by the constructor already, before anything was heard, and addressed to the frame's
    // origin alone.
    expect(sent).toHaveBeenCalledWith('{"event":"listening"}', 'https://clips.example');
    // Takes the listener off the shared window, where it would otherwise hear the messages of
    // later tests.
    player.destroy();
  });

  it('gives up a clip that never starts', () => {
    const { player, states } = setup();
    player.play();
    // Exactly the limit set by play; no state was heard that would have cleared it.
    vi.advanceTimersByTime(10_000);
    expect(states).toEqual(['failed']);
    player.destroy();
  });
});

describe('the web videos of a page', () => {
  const setup = () => {
    // With the slider marked as used, start leaves the start volume alone; this object has no
    // setStartVolume.
    const volume = { baseVolume: 60, isMuted: false, sliderHasBeenUsed: true, volumeChange$: new Subject<void>() };
    TestBed.configureTestingModule({ providers: [{ provide: VolumeService, useValue: volume }] });
    const service = TestBed.inject(WebVideoPlayerService);
    const log: string[] = [];
    const addBox = (name: string) => {
      const box = {} as BoxedWebVideoContent;
      const state$ = new Subject<WebVideoState>();
      // Leaves out undefined but keeps 0, so the log reads "a plays" and "a at 0".
      const note = (deed: string) => (value?: unknown) => void log.push([name, deed, value].filter((part) => part !== undefined).join(' '));
      const player = { state$, play: note('plays'), pause: note('pauses'), stop: note('stops'), setVolume: note('at') };
      service.addPlayer(box, player as Partial<WebVideoPlayer> as WebVideoPlayer);
      return { box, state$, play: () => service.play(box).then(note('is done')) };
    };
    const since = async () => {
      // A timeout comes after all promise callbacks already due, so "is done" is in the log by
      // then.
      await new Promise((resolve) => setTimeout(resolve));
      // Empties the log as well: each call returns only what is new.
      return log.splice(0);
    };
    return { service, volume, addBox, since };
  };

  it('end their wait when they end and when another starts', async () => {
    const { addBox, since } = setup();
    const [a, b] = [addBox('a'), addBox('b')];
    void a.play();
    void b.play();
    // The wait of a ends before b starts, but its callback runs only after the synchronous start
    // of b, hence the last place.
    expect(await since()).toEqual(['a at 60', 'a plays', 'a stops', 'b at 60', 'b plays', 'a is done']);
    b.state$.next('ended');
    expect(await since()).toEqual(['b is done']);
    // An ended box is no longer active but keeps its player, so it can start again.
    void b.play();
    expect(await since()).toEqual(['b at 60', 'b plays']);
  });

  it('pause and go on, and follow the volume', async () => {
    const { service, volume, addBox, since } = setup();
    // Without an active box a pause changes nothing; otherwise the next video would find the page
    // paused.
    service.pauseVideo();
    expect(service.isPaused).toBe(false);
    const a = addBox('a');
    void a.play();
    service.pauseVideo();
    // A paused box still counts as active.
    expect([service.isPaused, service.isActive(a.box)]).toEqual([true, true]);
    service.resumeVideo();
    volume.isMuted = true;
    volume.volumeChange$.next();
    expect(await since()).toEqual(['a at 60', 'a plays', 'a pauses', 'a plays', 'a at 0']);
  });

  it('fail without a player', async () => {
    const { service } = setup();
    await expect(service.play({} as BoxedWebVideoContent)).rejects.toThrow('Player not initialized');
  });
});
