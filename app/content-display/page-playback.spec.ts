/*
 * Runs PagePlayback on a fake clock and checks which sounds are heard at which moment, and which
 * statuses and toasts come of it. setup builds the playback with video and frame players that do
 * nothing, and with sounds whose file name or text is their length. A test then shows a page,
 * sends commands or touches something, and lets time pass with wait or hearEverySecond. Each
 * expected list thus depends on all the waits before it: [[1], [2], [2], []] means one second of
 * the first sound, two of the second, then silence.
 */
import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { BehaviorSubject, Subject, delay, of, throwError } from 'rxjs';
import { IframePlaybackService } from '../audio/iframe-playback.service';
import { VideoService } from '../audio/video.service';
import { AccessibilityService } from '../core/session/accessibility/accessibility.service';
import { CoreHttpService } from '../core/platform/http/core-http.service';
import { TtsService } from '../core/media/sound/tts.service';
import { VolumeService } from '../core/media/sound/volume.service';
import { ToastService } from '../core/dialogs/toast/toast.service';
import type { PanelContentDescriptor } from '../model/board/panel-content-descriptor';
import type { PanelSettings } from '../model/board/panel-settings';
import type { AudioContent } from '../model/contents/audio-content';
import { BoxLocation } from '../model/contents/box-location';
import { BoxedAudioContent } from '../model/contents/boxed-audio-content';
import type { CompositionContent } from '../model/contents/composition-content';
import { VideoContent } from '../model/contents/video-content';
import { AudioStatus } from '../model/options/audio-status';
import type { WidgetSettings } from '../model/widgets/widget-settings';
import { aPage, aPictureWithBoxes } from '../testing/a-page';
import { FakeAudioContext, soundOf } from '../testing/fake-audio-context';
import { WidgetAudioService } from '../widgets/shared/widget-audio.service';
import type { CellDisplay } from './cell-kinds/cell-display';
import { PagePlayback } from './page-playback';

const { PAUSED, PLAYING, STOPPED } = AudioStatus;

/** Named by its length in seconds. */
const sound = (seconds: number | string, text?: string): AudioContent => ({
  file: String(seconds),
  volume: 1,
  startsAt: 0,
  transcriptionData: text ? { text, speed: 1, voice: '' } : undefined,
});
/**
 * Boxes play by their order number, not by their place in the list. One with together set starts
 * along with the box before it, playAfterDelay seconds later.
 */
const box = (order: number, audio: AudioContent, together = false, playAfterDelay = 0) =>
  new BoxedAudioContent(order, new BoxLocation(0, 0, 1, 1), audio, null, together, playAfterDelay);

describe('a page that plays', () => {
  const setup = ({ announces = false, speechTakes = 400 } = {}) => {
    const statuses: AudioStatus[] = [];
    const toasts: string[] = [];
    const commands = new Subject<string>();
    const panelSettings = signal<PanelSettings | undefined>(undefined);
    const displays = new Map<CompositionContent, CellDisplay[]>();
    const silentPlayer = {
      isPaused: false,
      isPaused$: new BehaviorSubject(false),
      clear: () => undefined,
      pause: () => undefined,
      resume: () => undefined,
    };
    TestBed.configureTestingModule({
      providers: [
        {
          provide: CoreHttpService,
          useValue: {
            createAudioUrl: (id: string) => id,
            // The delay of 0 makes a sound arrive in a later task, as a real answer would, so a
            // page's start lies a little after the moment it was shown.
            getBlobResponse: (id: string) =>
              id === 'missing' ? throwError(() => new Error('404')) : of(soundOf(Number(id))).pipe(delay(0)),
          },
        },
        {
          provide: VolumeService,
          useValue: { volumeChange$: new Subject(), setStartVolume: () => undefined, adjustStartVolumeGainNode: () => undefined },
        },
        {
          provide: VideoService,
          useValue: { ...silentPlayer, isLoaded: () => true, stop: () => undefined, play: () => Promise.reject(new Error('Kein Bild')) },
        },
        {
          provide: IframePlaybackService,
          useValue: {
            ...silentPlayer,
            contentInitialized$: new Subject(),
            startedByHand$: new Subject(),
            stopIFrame: () => undefined,
            pauseIFrame: () => undefined,
            resumeIFrame: () => undefined,
          },
        },
        { provide: ToastService, useValue: { error: (summary: string) => toasts.push(summary) } },
        { provide: AccessibilityService, useValue: { getIsActive: () => announces, currentConfig: { voiceOutput: {} } } },
        {
          provide: TtsService,
          useValue: {
            createTtsFunction: ({ text }: { text: string }) => of(soundOf(Number(text))),
            // The announcement of a page is always 6 seconds long, whatever its text; speechTakes
            // is how many milliseconds it takes to arrive.
            createAudioToHear: () => of(soundOf(6)).pipe(delay(speechTakes)),
          },
        },
      ],
    });
    const emitter = { emit: () => undefined } as never;
    // PagePlayback calls inject in its fields and its constructor, which works only inside an
    // injection context.
    const playback = TestBed.runInInjectionContext(
      () =>
        new PagePlayback({
          contentController$: signal(commands),
          panelSettings,
          preAudioText: signal('Seite eins'),
          playbackStatus: { emit: (status: AudioStatus) => statuses.push(status) } as never,
          userInteraction: emitter,
          // Looked up at the time of the call, so a test may fill the map after setup.
          displaysIn: (content) => displays.get(content) ?? [],
          saveH5pContentState: signal(new Subject()),
          saveH5pContentStateOut: emitter,
          finishH5pQuestionSetState: signal(new Subject()),
          finishH5pQuestionSetStateOut: emitter,
        }),
    );
    // toObservable delivers the command stream through an effect. Without this tick nobody would
    // listen yet, and a Subject doesn't repeat a command that was sent too early.
    TestBed.tick();
    const show = (page: PanelContentDescriptor) => playback.showPage(page, true);
    return { playback, show, commands, statuses, toasts, panelSettings, displays };
  };

  // The async variant lets promises settle between the timers. The playback awaits at nearly every
  // step and would get stuck with the plain one.
  const wait = (milliseconds: number) => vi.advanceTimersByTimeAsync(milliseconds);
  const heard = () => FakeAudioContext.last?.heard ?? [];
  /** What is heard half a second after the start, and from then on every second. */
  const hearEverySecond = async (seconds: number) => {
    // Samples lie at 0.5, 1.5, 2.5 seconds and so on, away from the full seconds at which most
    // sounds change. Afterwards the clock stands half a second past the last full second, which
    // counts for whatever follows.
    const sounds: number[][] = [];
    await wait(500);
    for (let second = 0; second < seconds; second++) {
      sounds.push(heard());
      await wait(1000);
    }
    return sounds;
  };

  beforeEach(() => {
    vi.useFakeTimers();
    vi.stubGlobal('AudioContext', FakeAudioContext);
    // Static, so a test that blocks the context would otherwise leave it blocked for the next one.
    FakeAudioContext.isBlocked = false;
  });

  it('plays cell after cell and tells when each is done, also after one that fails', async () => {
    const { show, statuses, toasts } = setup();
    show(aPage([{ audioContents: [sound('missing'), sound(1)] }, { audioContents: [sound(2)] }]));
    expect(await hearEverySecond(4)).toEqual([[1], [2], [2], []]);
    // Without boxes that play by themselves, the end of each cell is told at once, so there is one
    // pair of statuses for each cell.
    expect(statuses).toEqual([PLAYING, STOPPED, PLAYING, STOPPED]);
    expect(toasts).toEqual(['Audio konnte nicht abgespielt werden']);
  });

  it('answers a touched clock as soon as it can, however often somebody touches it meanwhile', async () => {
    const { playback, statuses } = setup();
    vi.spyOn(TestBed.inject(TtsService), 'createTtsFunction').mockImplementation(({ text }) =>
      of(soundOf(text.includes('9 Uhr') ? 2 : 3)).pipe(delay(1000)),
    );
    // Speakers are compared by identity, so two empty objects are two different clocks.
    const [berlin, london] = [{}, {}];
    const touch = (clock: object, text: string) => void playback.playTts([{ text, voice: '', speed: 1, sentenceBoundaryLength: 0 }], clock);
    touch(berlin, 'Es ist 8 Uhr 59.');
    expect(statuses).toEqual([PLAYING]);
    await wait(600);
    // Without their digits both texts are the same, so this touch is ignored and the first speech
    // still comes at 1000 ms. At 1200 ms the 3 seconds of "8 Uhr 59" are heard.
    touch(berlin, 'Es ist 9 Uhr 0.');
    await wait(600);
    expect(heard()).toEqual([3]);
    await wait(4000);
    expect(statuses).toEqual([PLAYING, STOPPED]);

    touch(london, 'Es ist 8 Uhr 0.');
    await wait(600);
    // The words are the same again, but the speaker is another: London's speech is given up after
    // 600 ms, and Berlin's 2 seconds start 1000 ms after this touch.
    touch(berlin, 'Es ist 9 Uhr 0.');
    await wait(1200);
    expect(heard()).toEqual([2]);
  });

  // Only null lets the panel decide; a page that says false stays silent even if the panel says
  // true. With null on both sides nothing plays.
  it.each([
    { page: true, panel: false, plays: true },
    { page: false, panel: true, plays: false },
    { page: null, panel: true, plays: true },
    { page: null, panel: null, plays: false },
  ])('plays boxes by itself: page $page, panel $panel', async ({ page, panel, plays }) => {
    const { show, panelSettings } = setup();
    panelSettings.set({ boxedContentAutoplay: panel } as PanelSettings);
    const picture = aPictureWithBoxes({ boxedAudioContents: [box(1, sound(3))] });
    show(aPage([{ pictureWithSubContents: [picture] }], { boxedContentAutoplay: page }));
    await wait(500);
    expect(heard()).toEqual(plays ? [3] : []);
  });

  it('plays boxes in their order, companions together, and says the same words once', async () => {
    const { show } = setup();
    const boxes = [
      box(3, sound(1.5, 'Haus')),
      box(2, sound(2.5), true), // plays with the one before it
      box(1, sound(2), true), // the first never waits
      box(4, sound(5, 'Haus')),
    ];
    show(aPage([{ pictureWithSubContents: [aPictureWithBoxes({ boxedAudioContents: boxes })] }], { boxedContentAutoplay: true }));
    // The first two boxes start together and the longer one holds up the third until about 2.5
    // seconds. The third ends near 4 seconds, and the fourth is passed over because its text has
    // been said.
    expect(await hearEverySecond(5)).toEqual([[2, 2.5], [2, 2.5], [2.5], [1.5], []]);
  });

  it('stays silent once stopped, until another page comes or the host keeps it', async () => {
    const { show, commands } = setup();
    const page = () => aPage([{ audioContents: [sound(5)] }, { audioContents: [sound(4)] }]);
    show(page());
    await wait(500);
    commands.next('stop');
    // Ignored, because a stop holds until it is lifted.
    commands.next('play');
    expect(await hearEverySecond(2)).toEqual([[], []]);
    // Lifts the stop but starts nothing; only the next play does.
    commands.next('keep');
    expect(await hearEverySecond(1)).toEqual([[]]);
    commands.next('play');
    await wait(500);
    expect(heard()).toEqual([5]);
    commands.next('stop');
    // Showing a page lifts the stop too, without a command from the host.
    show(page());
    await wait(500);
    expect(heard()).toEqual([5]);
  });

  it('says first where people are, for those who need to hear it', async () => {
    const { show, statuses } = setup({ announces: true });
    show(aPage([{}]));
    await wait(300);
    // The first speech would arrive at 400 ms, but its page goes at 300 ms, so it is dropped. The
    // second arrives at 700 ms and lasts until 6700: six samples from 1100 to 6100 hear it, the
    // one at 7100 hears the page's own sound.
    show(aPage([{ audioContents: [sound(1)] }]));
    await wait(300);
    expect(heard()).toEqual([]); // the speech for the page that has gone
    expect(await hearEverySecond(8)).toEqual([[6], [6], [6], [6], [6], [6], [1], []]);
    // The end of the announcement isn't told by itself, so both sounds make up a single PLAYING.
    expect(statuses).toEqual([PLAYING, STOPPED]);
  });

  it('does without that when the speech takes too long', async () => {
    // announcePage logs the timeout as an error, which is expected here and would only clutter the
    // output.
    vi.spyOn(console, 'error').mockReturnValue();
    const { show } = setup({ announces: true, speechTakes: 10_000 });
    show(aPage([{ audioContents: [sound(2)] }]));
    await wait(4100);
    expect(heard()).toEqual([2]);
  });

  it('waits for the first touch where the browser keeps it mute until then', async () => {
    FakeAudioContext.isBlocked = true;
    const { show, statuses } = setup();
    show(aPage([{ audioContents: [sound(2)] }]));
    await wait(60_000);
    expect(statuses).toEqual([PLAYING, PAUSED]);
    // Lifted before the click, as in a browser, where the touch itself brings the permission.
    FakeAudioContext.isBlocked = false;
    document.dispatchEvent(new Event('click'));
    expect(await hearEverySecond(3)).toEqual([[2], [2], []]);
    expect(statuses).toEqual([PLAYING, PAUSED, PLAYING, STOPPED]);
  });

  it('waits for nobody on a page that turns by itself, as those with a task never do', async () => {
    FakeAudioContext.isBlocked = true;
    const { show, statuses } = setup();
    const audioContents = [sound(2)];
    show(aPage([{ audioContents }], { interval: 10 }));
    await wait(10_000);
    expect(statuses.at(-1)).toBe(STOPPED);
    // The interval is the same as before; the task alone makes the page wait for a touch.
    show(aPage([{ audioContents, multipleChoiceContent: {} as never }], { interval: 10 }));
    await wait(10_000);
    expect(statuses.at(-1)).toBe(PAUSED);
  });

  it('holds back boxes that are still to start while it is paused', async () => {
    const { show, commands, statuses } = setup();
    // The second box is due 2 seconds after the first has started. The pause at 1.5 seconds leaves
    // half a second of that wait.
    const boxes = [box(1, sound(1)), box(2, sound(3), true, 2)];
    show(aPage([{ pictureWithSubContents: [aPictureWithBoxes({ boxedAudioContents: boxes })] }], { boxedContentAutoplay: true }));
    await wait(1500);
    commands.next('pause');
    expect(await hearEverySecond(2)).toEqual([[], []]);
    expect(statuses).toEqual([PLAYING, PAUSED]);
    commands.next('resume');
    // The remaining half second runs out just after the first sample, so that one is still silent
    // and the next three hear the box.
    expect(await hearEverySecond(4)).toEqual([[], [3], [3], [3]]);
  });

  it('lets touched sounds end before it goes on by itself', async () => {
    const { show, playback } = setup();
    show(aPage([{ audioContents: [sound(9), sound(8)] }, { audioContents: [sound(7)] }]));
    await wait(500);
    playback.playAudio(sound(2));
    await wait(100);
    playback.playAudio(sound(3));
    // The second touch replaces the first at 600 ms and its sound ends near 3.6 seconds. The 8 is
    // never heard: a touch ends the whole cell that was playing, and the page goes on with the
    // next.
    expect(await hearEverySecond(5)).toEqual([[3], [3], [3], [7], [7]]);
  });

  it('starts at the latest after five seconds, whatever its players do, and passes over a video that fails', async () => {
    const { show, playback, toasts } = setup();
    // Both pages hold this same object, since a player's report is matched with its content by
    // identity.
    const video = new VideoContent('m1', 1, 0);
    const page = () => aPage([{ videoContents: [video] }, { audioContents: [sound(3)] }]);
    show(page());
    await wait(4900);
    expect(toasts).toEqual([]);
    await wait(200);
    expect(toasts).toEqual(['Video konnte nicht abgespielt werden']);
    expect(heard()).toEqual([3]);

    show(page());
    // Has to follow show, which forgets all earlier reports. With the only awaited player ready,
    // the page starts at once instead of after five seconds, and the video fails a second time.
    playback.reportPlayer(video);
    await wait(100);
    expect(toasts).toHaveLength(2);
  });

  describe('with widgets', () => {
    // The texts are numbers, as the speech service of setup makes each as long as its text says.
    const saying = (...texts: string[]) => ({
      speech: async () => texts.map((text) => ({ text, speed: 1, voice: '', sentenceBoundaryLength: 0 })),
    });
    const broken = { speech: () => Promise.reject(new Error('Kein Wetter')) };

    it('lets them speak one after the other, the same words only once', async () => {
      const { playback, statuses } = setup();
      // Blank text, a failed display, one without speech and a repeated text all drop out, which
      // leaves 1 and 2.
      void playback.speak([saying('1', ' '), broken, {}, saying('1'), saying('2')]);
      // Checked before any time passes: the status changes at once, not when the speech arrives.
      expect(statuses).toEqual([PLAYING]);
      expect(await hearEverySecond(4)).toEqual([[1], [2], [2], []]);
      expect(statuses).toEqual([PLAYING, STOPPED]);
    });

    it.each(['stop', 'pause'])('keeps them silent when people %s before the speech has come', async (command) => {
      const { playback, commands, statuses } = setup();
      // The text is there only after 300 ms, so the command at 100 ms meets a speech that is still
      // being composed.
      void playback.speak([{ speech: () => new Promise((resolve) => setTimeout(() => resolve(saying('5').speech()), 300)) }]);
      await wait(100);
      commands.next(command);
      expect(await hearEverySecond(1)).toEqual([[]]);
      // A pause ends in STOPPED as well: the speech is given up, so there is nothing to resume.
      expect(statuses).toEqual([PLAYING, STOPPED]);
    });

    it('speaks for those that are named, and tells when that has ended', async () => {
      // Needed although its result isn't used: the playback it creates is what listens to widget$.
      setup();
      const { widget$, finishedPlaying$ } = TestBed.inject(WidgetAudioService);
      const ends: number[] = [];
      // Notes how many sounds are heard at that moment; 0 shows that the end is told after the
      // last sound, not during it.
      finishedPlaying$.subscribe(() => ends.push(heard().length));
      const clock = (transcriptionTemplate: string) =>
        ({
          tts: {},
          dateTimeSettings: { common: { timezone: 'Europe/Berlin' }, typeSettings: { transcriptionTemplate } },
        }) as WidgetSettings;
      widget$.next([clock('1'), clock(''), clock('2')]);
      expect(await hearEverySecond(4)).toEqual([[1], [2], [2], []]);
      expect(ends).toEqual([0]);
      // Nothing to say still counts as ended, or whoever waits for finishedPlaying$ would wait
      // forever.
      widget$.next([clock('')]);
      await wait(10);
      expect(ends).toEqual([0, 0]);
    });

    it('has them speak after the cell that they stand in', async () => {
      const { show, displays } = setup();
      // boxedContentAutoplay is needed here: without it a cell ends after its own sounds and its
      // displays aren't asked to speak.
      const page = aPage([{ audioContents: [sound(1)] }, { audioContents: [sound(3)] }], { boxedContentAutoplay: true });
      displays.set(page.layoutContent.cells[0].content, [saying('2')]);
      show(page);
      expect(await hearEverySecond(4)).toEqual([[1], [2], [2], [3]]);
    });
  });
});
