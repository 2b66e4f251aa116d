/*
 * Checks how videos in frames are started, followed and ended, and how addresses of the video
 * platform become players. The first group runs the real playback services against real iframe
 * elements; only volume, HTTP and toasts are replaced. Commands to a frame are recorded instead of
 * sent, and the frame's answers are dispatched as message events on the window, which is where
 * `IframePlaybackService` listens. Time stands still unless a test moves it, so each waiting
 * period can be checked to its end.
 */
import { HttpErrorResponse } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { Subject, of, throwError } from 'rxjs';
import { AppConfigService } from '../core/platform/config/app-config.service';
import { CoreHttpService } from '../core/platform/http/core-http.service';
import { VolumeService } from '../core/media/sound/volume.service';
import { ToastService } from '../core/dialogs/toast/toast.service';
import { WebContent } from '../model/contents/web-content';
import { YouTubeContent } from '../model/contents/you-tube-content';
import { IframePlaybackService } from './iframe-playback.service';
import { WebService } from './web.service';
import { YtService } from './yt.service';

describe('videos in frames', () => {
  // `answer` stands for the service's reply with the address of the news video; a test can pass a
  // failing one.
  const setup = (answer = of('https://news.example/today.mp4')) => {
    // The volume of 40 shows up in two scales below: a clip is told 40, the news player 0.4.
    const volume = { volumeChange$: new Subject<void>(), baseVolume: 40, isMuted: false, sliderHasBeenUsed: true };
    const getText = vi.fn(() => answer);
    const warn = vi.fn();
    TestBed.configureTestingModule({
      providers: [
        { provide: VolumeService, useValue: volume },
        { provide: CoreHttpService, useValue: { getText } },
        { provide: ToastService, useValue: { warn, error: vi.fn() } },
      ],
    });
    const service = TestBed.inject(IframePlaybackService);
    const initialized: unknown[] = [];
    // Subscribed before any frame exists, because the subject behind it doesn't repeat what it has
    // already told.
    service.contentInitialized$.subscribe((content) => initialized.push(content));

    const addFrame = () => {
      // An iframe has a window only while it is part of a document, so it must be appended before
      // `contentWindow` is read.
      const iframe = document.body.appendChild(document.createElement('iframe'));
      const { contentWindow } = iframe;
      if (!contentWindow) throw new Error('The frame has no window');
      const heard: string[] = [];
      // Replaced on the window itself, since `FramePlay` posts through `iframe.contentWindow`.
      // Nothing reaches the frame, and `heard` keeps the commands in order.
      contentWindow.postMessage = (message: unknown) => heard.push(String(message));
      // The source has to be set by hand: `hear` drops messages without one and compares it with
      // the window of each known frame. The event is handled synchronously, so its effect can be
      // checked on the next line.
      const say = (data: string) => window.dispatchEvent(new MessageEvent('message', { data, source: contentWindow }));
      // The player states are those of the platform's API: 0 is ended, 1 playing, 2 paused.
      return { iframe, heard, say, report: (playerState: number) => say(JSON.stringify({ info: { playerState } })) };
    };
    const addClip = (showControls = false) => {
      const frame = addFrame();
      const clip = new YouTubeContent('abcdefghijk', false, false, false, showControls, false, undefined);
      // Makes the clip playable at once. A stored document, in contrast, has to be awaited, since
      // it may yet announce a news player.
      service.onYtIframeLoad(frame.iframe, clip);
      return { ...frame, clip };
    };
    return { service, initialized, addFrame, addClip, volume, getText, warn };
  };

  // The fake clock must be in place before a service sets its first timer.
  beforeEach(() => vi.useFakeTimers());

  it('play a clip to its end, also a second time', async () => {
    const { service, addClip, volume } = setup();
    const { clip, iframe, heard, report } = addClip();
    for (const isReplay of [false, true]) {
      const playing = service.playIFrame(clip);
      // `splice(0)` returns the commands and empties the list, so the second round sees only its
      // own, and the check after the loop only what the volume change adds.
      expect(heard.splice(0)).toEqual(['{"event":"command","func":"playVideo"}', '{"event":"command","func":"setVolume","args":[40]}']);
      // Right after the command the player may still repeat that it has ended.
      if (isReplay) report(0);
      // Had the repeated end from before counted, the second play would be over already and the
      // frame wouldn't become visible here.
      report(1);
      expect(iframe.style.visibility).toBe('');
      report(0);
      expect(await playing).toBe('ended');
      expect(iframe.style.visibility).toBe('hidden');
    }
    // The clip has ended, so a change of volume must no longer send it anything.
    volume.volumeChange$.next();
    expect(heard).toEqual([]);
  });

  it('follow a clip’s own controls', async () => {
    const { service, addClip, volume } = setup();
    const { clip, heard, report } = addClip(true);
    const playing = service.playIFrame(clip);
    report(1);
    // The pause comes from the player, not from `pauseIFrame`, and still has to reach `isPaused`;
    // otherwise `resumeIFrame` below would return without a command.
    report(2);
    expect(service.isPaused).toBe(true);
    heard.length = 0;
    volume.isMuted = true;
    volume.volumeChange$.next();
    service.resumeIFrame();
    service.pauseIFrame();
    service.stopIFrame();
    // Muting sends 0 although the base volume is still 40. The second `pauseVideo` comes from
    // `stopIFrame`: a clip is stopped by pausing it.
    expect(heard.map((message) => JSON.parse(message))).toEqual([
      { event: 'command', func: 'setVolume', args: [0] },
      { event: 'command', func: 'playVideo' },
      { event: 'command', func: 'pauseVideo' },
      { event: 'command', func: 'pauseVideo' },
    ]);
    expect(await playing).toBe('stopped');
    expect(service.isPaused).toBe(false);
  });

  it('tell of a clip that somebody starts again by its own controls, and of none that was just stopped', async () => {
    const { service, addClip } = setup();
    const { clip, iframe, report } = addClip(true);
    const started: unknown[] = [];
    service.startedByHand$.subscribe((content) => started.push(content));
    const playing = service.playIFrame(clip);
    report(1);
    report(0);
    expect(await playing).toBe('ended');
    // A late report of playing, right after the end and without focus in the frame, must not count
    // as a start by hand.
    report(1);
    expect([started, service.isPlayed(clip)]).toEqual([[], false]);
    report(0);
    // Focus in the frame is what a click on the clip's own controls would leave behind. Together
    // with the renewed end before it, the next report of playing counts as somebody's start.
    iframe.focus();
    report(1);
    expect(started).toEqual([clip]);
    // `startedByHand$` only tells of the start; the clip counts as played once `playIFrame` is
    // called, which notes it before its first wait.
    void service.playIFrame(clip);
    expect(service.isPlayed(clip)).toBe(true);
  });

  it('keep nobody waiting for a platform that can’t be reached', async () => {
    const { service, addClip } = setup();
    const playing = service.playIFrame(addClip().clip);
    // The player never reports anything. Within ten seconds the play must end as usual rather than
    // fail, so that whoever waits for it can go on.
    await vi.advanceTimersByTimeAsync(10_000);
    expect(await playing).toBe('ended');
  });

  it('keep nobody waiting when they stand still', async () => {
    const { service, addFrame, addClip } = setup();
    const news = addFrame();
    const content = new WebContent(undefined, 'htmls/1');
    // Announced first, so that `onIframeLoad` finds the window already noted. Otherwise it would
    // wait for a timer that nobody moves, and the `await` would never return.
    news.say('tagesschau-iframe');
    await service.onIframeLoad(news.iframe, content, '');
    const clip = addClip();
    // The two kinds show progress differently: each `PROGRESS` of the news adds one to the
    // position, while a clip tells its time in seconds.
    for (const [film, getOn] of [
      [content, () => news.say('PROGRESS')],
      [clip.clip, (seconds: number) => clip.say(JSON.stringify({ info: { playerState: 1, currentTime: seconds } }))],
    ] as const) {
      const hasEnded = vi.fn();
      void service.playIFrame(film).then(hasEnded);
      // Each step changes the position, to 1 and then to 16 for the clip, and the 15 seconds of
      // silence after it must be tolerated.
      for (const seconds of [1, 16]) {
        getOn(seconds);
        await vi.advanceTimersByTimeAsync(15_000);
      }
      service.pauseIFrame();
      // A minute without progress is no standstill while the video is paused.
      await vi.advanceTimersByTimeAsync(60_000);
      service.resumeIFrame();
      expect(hasEnded).not.toHaveBeenCalled();
      // After the pause the position stays the same, and 21 seconds of that are enough to have the
      // video stopped.
      await vi.advanceTimersByTimeAsync(21_000);
      expect(hasEnded).toHaveBeenCalledOnce();
    }
  });

  it('obey only their own frame', async () => {
    const { service, addFrame, addClip } = setup();
    const { clip, report } = addClip();
    const playing = service.playIFrame(clip);
    report(1);
    // This frame was never registered, so its report of an end must be ignored. If it counted, the
    // play would end as `ended` instead of `stopped`.
    addFrame().report(0);
    report(2);
    service.stopIFrame();
    expect(await playing).toBe('stopped');
  });

  // The class of the video element in the document's text decides which edition is asked for.
  it.each([
    ['tagesschau-sign-language', 'tagesschau/sign-language'],
    ['tagesschau-simple-speech', 'tagesschau/simple-speech'],
  ])('play the news with %s', async (videoClass, path) => {
    const { service, addFrame, getText, initialized } = setup();
    const { iframe, say, heard } = addFrame();
    const content = new WebContent(undefined, 'htmls/1');
    // The document announces its player before it has loaded.
    say('tagesschau-iframe');
    // The text is passed explicitly because the default, `srcdoc`, is empty for this frame.
    await service.onIframeLoad(iframe, content, `<video class="${videoClass}"></video>`);
    expect(initialized).toEqual([content]);
    const playing = service.playIFrame(content);
    // Moving the clock by nothing lets pending promises settle, so that the address has been
    // fetched and sent before the check.
    await vi.advanceTimersByTimeAsync(0);
    expect(getText).toHaveBeenCalledWith(path);
    expect(heard).toEqual(['URL=https://news.example/today.mp4', 'VOLUME=0.4']);
    say('END');
    expect(await playing).toBe('ended');
  });

  it('say why there are no news', async () => {
    const { service, addFrame, warn } = setup(throwError(() => new HttpErrorResponse({ status: 404 })));
    const { iframe, say } = addFrame();
    const content = new WebContent(undefined, 'htmls/1');
    say('tagesschau-iframe');
    await service.onIframeLoad(iframe, content, '');
    // The warning doesn't replace the failure: the caller's promise is rejected as well.
    await expect(service.playIFrame(content)).rejects.toThrow();
    expect(warn).toHaveBeenCalledWith(
      'Tagesschau nicht verfügbar',
      'Die aktuelle Tagesschau ist noch nicht in der gewünschten Form verfügbar',
      5000,
    );
  });

  it('are not looked for longer than two seconds', async () => {
    const { service, addFrame, initialized } = setup();
    const content = new WebContent(undefined, 'htmls/1');
    // Not awaited, because it settles only when the clock below reaches two seconds.
    void service.onIframeLoad(addFrame().iframe, content, '');
    await vi.advanceTimersByTimeAsync(1999);
    expect(initialized).toEqual([]);
    await vi.advanceTimersByTimeAsync(1);
    // Giving up counts as initialized too. The content just doesn't become playable, so playing it
    // ends at once.
    expect(initialized).toEqual([content]);
    expect(service.hasPlayableIframes).toBe(false);
    expect(await service.playIFrame(content)).toBe('ended');
  });
});

describe('links to the video platform', () => {
  // Without an address in the configuration the service falls back to the platform's usual one, as
  // the expected addresses below show.
  const setup = (videoPlatformUrl?: string) => {
    TestBed.configureTestingModule({
      providers: [{ provide: AppConfigService, useValue: { getAppConfig: () => ({ videoPlatformUrl }) } }],
    });
    return TestBed.inject(YtService);
  };

  // Recognizing a link and reading its id are separate: an id of ten characters instead of eleven,
  // or one with quotes in it, gives an empty id though the address still counts as a link.
  it.each([
    ['https://youtu.be/abc-EFG_123?t=5', true, 'abc-EFG_123'],
    ['https://www.youtube.com/watch?v=abcdefghijk&list=1', true, 'abcdefghijk'],
    ['https://www.youtube.com/shorts/abcdefghijk#top', true, 'abcdefghijk'],
    ['https://www.youtube.com/live/abcdefghijk?feature=share', true, 'abcdefghijk'],
    ['https://www.youtube.com/watch?v=abcdefghij', true, ''],
    ['https://example.org/embed/"onload="a', true, ''],
    ['https://example.org/', false, ''],
  ])('%s', (url, isLink, id) => {
    const service = setup();
    expect([service.detectYTLink(url), service.getYTVideoId(url)]).toEqual([isLink, id]);
  });

  it('become players with the choices of staff', () => {
    const service = setup();
    // The addresses are compared as whole strings, so the order of the parameters matters as well.
    // The second argument stands for visible controls: only false adds `controls=0`.
    expect(service.generateSrc('abcdefghijk', true)).toBe('https://www.youtube.com/embed/abcdefghijk?enablejsapi=1&rel=0&playsinline=1');
    expect(service.generateSrc('abcdefghijk', false, true, true, true, true, 'de')).toBe(
      'https://www.youtube-nocookie.com/embed/abcdefghijk?enablejsapi=1&rel=0&controls=0&autoplay=1&mute=1&cc_load_policy=1&cc_lang_pref=de&playsinline=1',
    );
    // Without an id there is no markup at all, rather than a player with nothing to play.
    expect(service.generateEmbed('https://example.org/', true)).toBe('');
    expect(service.generateEmbed('https://youtu.be/abcdefghijk', true)).toContain('id="yt-iframe"');
  });

  it('name the kind of web contents', () => {
    setup();
    const service = TestBed.inject(WebService);
    expect(service.getName(new WebContent('https://example.org'))).toBe('Webseite');
    expect(service.getKonvaIcon({ file: '1' })).toBe('/assets/icons/code_konva.svg');
    // A content with neither address nor file has no kind, and so gets an empty icon path.
    expect(service.getIcon({})).toBe('');
    for (const url of ['https://example.org', 'https://www.beispiel.tv/']) expect(service.detectSnippet({ url })).toBeUndefined();
  });
});
