/*
 * Runs VideoService with a fake player and with video elements whose play and pause only flip a
 * flag. Each test calls setup for fresh stubs and loads its elements through addVideo, which
 * registers them by URL. The promise of play or playMultiple then tells the outcome. No film
 * really runs, so the tests fire ended and error themselves.
 */
import { TestBed } from '@angular/core/testing';
import { BehaviorSubject, Subject } from 'rxjs';
import { AppConfigService } from '../core/platform/config/app-config.service';
import { VolumeService } from '../core/media/sound/volume.service';
import { UserService } from '../core/session/current-user/user.service';
import { HlsFactory } from './hls-factory';
import { VideoService } from './video.service';

describe('stored videos', () => {
  const setup = () => {
    const volume = {
      volumeChange$: new Subject<void>(),
      sliderHasBeenUsed: false,
      setStartVolume: vi.fn(),
      adjustStartVolume: vi.fn(),
      adjustVolume: vi.fn(),
    };
    const token$ = new BehaviorSubject('first');
    TestBed.configureTestingModule({
      providers: [
        { provide: VolumeService, useValue: volume },
        { provide: UserService, useValue: { getToken$: () => token$ } },
        { provide: AppConfigService, useValue: { getAppConfig: () => ({ coreUrl: 'https://core.example' }) } },
      ],
    });
    // The service looks for this name in window; where it is missing, the element would get the
    // URL as its src and HlsFactory would not be asked.
    vi.stubGlobal('MediaSource', class {});
    const player = { destroy: vi.fn() };
    // The service fetches HlsFactory by a dynamic import, which yields the same object, so the
    // spies work there, too.
    const create = vi.spyOn(HlsFactory, 'create').mockReturnValue(player as never);
    vi.spyOn(HlsFactory, 'connect').mockReturnValue();

    const service = TestBed.inject(VideoService);
    const addVideo = async (url: string, volumeOfVideo = 1) => {
      const element = document.createElement('video');
      let isPlaying = false;
      // playStep takes the duration as its upper bound; an element without a source has NaN there,
      // which would send every step to 0.
      Object.defineProperty(element, 'duration', { value: 60 });
      // The service calls catch on what play returns, so it has to be a promise. The flag changes
      // before the first await, so tests can read it right after the call.
      Object.assign(element, { play: vi.fn(async () => void (isPlaying = true)), pause: () => (isPlaying = false) });
      await service.loadVideo(element, url, volumeOfVideo, true);
      return { element, isPlaying: () => isPlaying, end: () => element.dispatchEvent(new Event('ended')) };
    };
    return { service, volume, token$, create, player, addVideo };
  };

  it('answer how their playing went', async () => {
    const { service, addVideo } = setup();
    const [a, b] = [await addVideo('a'), await addVideo('b')];
    const first = service.play('a');
    expect([a.isPlaying(), service.fileOfCurrentlyPlayingVideo]).toEqual([true, ['a']]);
    // Playing "b" first stops whatever plays, which settles the promise of "a" and pauses its
    // element.
    const second = service.play('b');
    expect(await first).toBe('stopped');
    expect([a.isPlaying(), b.isPlaying()]).toEqual([false, true]);
    b.end();
    expect(await second).toBe('ended');
    expect(service.currentlyPlayingElements.size).toBe(0);

    const broken = service.play('a');
    // The same event marks the video as failed, so another play of "a" would load it anew first.
    a.element.dispatchEvent(new Event('error'));
    await expect(broken).rejects.toThrow("can't be played");
    await expect(service.play('c')).rejects.toThrow('Kein Videoelement für c');
    // All URLs are looked up before the first start, so "a" doesn't begin to play when "c" is
    // unknown.
    await expect(service.playMultiple(['a', 'c'])).rejects.toThrow('Kein Videoelement für c');
  });

  it('play without sound where the browser holds that back, until somebody touches them', async () => {
    const { service, addVideo } = setup();
    const { element, end } = await addVideo('a');
    const refusal = new DOMException('', 'NotAllowedError');
    // Only the first attempt is refused; the second, muted one reaches the working fake.
    vi.mocked(element.play).mockRejectedValueOnce(refusal);
    const playing = service.play('a');
    await vi.waitFor(() => expect([element.muted, service.isSilenced(element)]).toEqual([true, true]));
    service.giveSound(element);
    expect(service.isSilenced(element)).toBe(false);
    end();
    expect(await playing).toBe('ended');

    // Now the muted attempt is refused as well, so the service pauses the video and leaves its
    // promise open.
    vi.mocked(element.play).mockRejectedValue(refusal);
    const waiting = service.play('a'); // as iPads do to save their battery
    await vi.waitFor(() => expect(service.isPaused).toBe(true));
    vi.mocked(element.play).mockResolvedValue();
    service.resume();
    end();
    expect(await waiting).toBe('ended');
  });

  it('keep nobody waiting when they stand still, unless somebody has paused them', async () => {
    // Has to come before the playing starts, so that the timers set up for it run on the fake
    // clock.
    vi.useFakeTimers();
    const { service, addVideo } = setup();
    await addVideo('a');
    const hasEnded = vi.fn();
    void service.play('a').then(hasEnded);
    service.pause();
    await vi.advanceTimersByTimeAsync(60_000);
    expect(hasEnded).not.toHaveBeenCalled();
    service.resume();
    // The position stays at 0 all the time, which counts as standing still once the video is no
    // longer paused.
    await vi.advanceTimersByTimeAsync(21_000);
    expect(hasEnded).toHaveBeenCalledWith('ended');
    vi.useRealTimers();
  });

  it('play side by side, pause and go on together', async () => {
    const { service, addVideo } = setup();
    const [a, b] = [await addVideo('a'), await addVideo('b')];
    // Nothing is paused yet, so this must have no effect.
    service.resume();
    const both = service.playMultiple(['a', 'b']);
    service.pause();
    expect([a.isPlaying(), service.isPaused, service.currentlyPausedElements.size]).toEqual([false, true, 2]);
    // Paused videos are moved, too: 0 - 10 is held at 0, and 0 + 70 at the duration of 60.
    service.playStep(-10);
    expect(a.element.currentTime).toBe(0);
    service.playStep(70);
    expect(b.element.currentTime).toBe(60);
    service.resume();
    expect([a.isPlaying(), b.isPlaying(), service.isPaused]).toEqual([true, true, false]);
    // The common promise stays open, since it waits for the end of "b" as well.
    a.end();
    expect(service.fileOfCurrentlyPlayingVideo).toEqual(['b']);
    b.end();
    expect(await both).toBe('ended');
  });

  it('are let go when the page changes', async () => {
    const { service, addVideo, player } = setup();
    await addVideo('a');
    const playing = service.play('a');
    service.pause();
    service.clear();
    expect(await playing).toBe('stopped');
    expect(service.isPaused).toBe(false);
    expect(player.destroy).toHaveBeenCalledTimes(1);
    await expect(service.play('a')).rejects.toThrow();
  });

  it('start each at its own volume, and follow the one that somebody chooses, also while they are paused', async () => {
    const { service, volume, addVideo } = setup();
    await addVideo('a', 0.3);
    await addVideo('b', 0.8);
    void service.play('a');
    // Loading "b" has set 0.8 last, so 0.3 shows that play applies the video's own volume again.
    expect(volume.setStartVolume).toHaveBeenLastCalledWith(0.3);
    volume.volumeChange$.next();
    service.pause();
    volume.volumeChange$.next();
    // Once for "a" while it plays and once while it is paused; "b" does neither and is left out.
    expect(volume.adjustVolume).toHaveBeenCalledTimes(2);
  });

  it('take the newest access token, for the core service only', async () => {
    const { token$, create, addVideo } = setup();
    await addVideo('a');
    // The function given to the player, which is asked with the URL of a request.
    const getToken = create.mock.lastCall?.[0] ?? (() => undefined);
    token$.next('second');
    // The token is read at the call, so the player needn't be created again for the second one.
    expect(getToken('https://core.example/files/videos/1/part.ts')).toBe('second');
    // The base gets a closing slash before the comparison, so a host that merely begins with the
    // same letters doesn't match.
    expect(getToken('https://core.example.org/part.ts')).toBeUndefined();
    expect(getToken('https://elsewhere.example/part.ts')).toBeUndefined();
  });
});
