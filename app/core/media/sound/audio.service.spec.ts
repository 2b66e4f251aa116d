/*
 * Drives the audio player through its public methods and checks what a listener would notice:
 * which sounds are heard, which statuses are reported and how the promises of play requests end.
 * The test bed replaces the server, the volume control and the choice of answer sounds, and a fake
 * audio context stands in for the browser's. Each test builds its own player with `setup`, starts
 * requests and moves a fake clock, so the numbers passed to `wait` decide what has loaded or ended
 * by then. Loading time counts too: a stored sound of 2 seconds ends about 2100 ms after its
 * request.
 */
import { TestBed } from '@angular/core/testing';
import { PreloadAllModules, Router, RouterPreloader, provideRouter, withPreloading } from '@angular/router';
import { NEVER, Subject, delay, firstValueFrom, of, throwError } from 'rxjs';
import { AudioStatus } from '../../../model/options/audio-status';
import { FakeAudioContext, soundOf } from '../../../testing/fake-audio-context';
import { CoreHttpService } from '../../platform/http/core-http.service';
import { AnswerSounds } from './answer-sounds';
import { AudioService } from './audio.service';
import { KeptSounds } from './kept-sounds';
import { VolumeService } from './volume.service';

const { PAUSED, PLAYING, STOPPED } = AudioStatus;

describe('the audio player', () => {
  /** Stored sounds are named by their length in seconds; loading takes 100 ms. */
  const setup = () => {
    const getBlobResponse = vi.fn((url: string) => {
      // Fails as soon as it is subscribed to, whereas "never" gives neither a value nor an error,
      // so that only a time limit in the player can end the wait.
      if (url === 'audios/missing') return throwError(() => new Error('404'));
      if (url === 'audios/broken') return of(soundOf(NaN));
      if (url === 'audios/never') return NEVER;
      // The identifier is read back from the address: "audios/2" gives 2, hence a sound of two
      // seconds.
      return of(soundOf(Number(url.split('/')[1]))).pipe(delay(100));
    });
    const createAudioUrl = (id: string) => `audios/${id}`;
    // A plain object that tests change directly: one sends `volumeChange$` and sets
    // `sliderHasBeenUsed` in the middle of playing.
    const volume = {
      volumeChange$: new Subject<void>(),
      sliderHasBeenUsed: false,
      setStartVolume: vi.fn(),
      adjustStartVolumeGainNode: vi.fn(),
      adjustVolumeGainNode: vi.fn(),
    };
    TestBed.configureTestingModule({
      providers: [
        provideRouter([], withPreloading(PreloadAllModules)),
        { provide: CoreHttpService, useValue: { getBlobResponse, createAudioUrl } },
        { provide: VolumeService, useValue: volume },
        { provide: AnswerSounds, useValue: { get: () => firstValueFrom(of({ file: '7', volume: 1 }).pipe(delay(1000))) } },
      ],
    });
    const audio = TestBed.inject(AudioService);
    const seen: AudioStatus[] = [];
    audio.currentAudioStatus$.subscribe((status) => seen.push(status));
    /** Collects the answers of play operations as they come. */
    const answers: string[] = [];
    // Handles the rejection as well, so a failed request becomes an entry instead of an unhandled
    // error. The returned promise settles once the entry is in the list, which lets tests await
    // it.
    const follow = (name: string, end: Promise<unknown>) =>
      end.then(
        (answer) => answers.push(`${name} ${answer}`),
        () => answers.push(`${name} failed`),
      );
    return { audio, volume, seen, answers, follow, getBlobResponse };
  };
  // The asynchronous variant also lets promises settle between timers. Even `wait(0)` and
  // `wait(1)` are useful for that.
  const wait = (milliseconds: number) => vi.advanceTimersByTimeAsync(milliseconds);
  // Looks up the latest context at each call, because the player may open its context long after
  // `setup`.
  const heard = () => FakeAudioContext.last.heard;

  beforeEach(() => {
    vi.useFakeTimers();
    vi.stubGlobal('AudioContext', FakeAudioContext);
    // The flag belongs to the class, so a test that blocks sound would otherwise block it for the
    // tests after it.
    FakeAudioContext.isBlocked = false;
  });

  it('plays a queue one after the other and answers once, at its end', async () => {
    const { audio, seen, answers, follow } = setup();
    const entries = [2, 3].map((seconds) => ({ audio: `${seconds}`, volume: 1, audioType: 'fileId' as const }));
    follow('queue', audio.playAudioQueue(entries));
    // Added while the first sound is still loading. The promise of the queue covers it too:
    // nothing is answered while the 4 is heard, only after it.
    audio.appendAudioQueue([{ audio: soundOf(4), volume: 1, audioType: 'blob' }]);
    await wait(150);
    expect(heard()).toEqual([2]);
    await wait(2100);
    expect(heard()).toEqual([3]);
    await wait(3000);
    expect(heard()).toEqual([4]);
    expect(answers).toEqual([]);
    await wait(4000);
    expect(answers).toEqual(['queue ended']);
    expect(seen).toEqual([STOPPED, PLAYING, PLAYING, PLAYING, STOPPED]);
  });

  it('lets the latest request win, also over one that is still loading', async () => {
    const { audio, answers, follow } = setup();
    follow('first', audio.playAudioFileId('2', 1));
    await wait(150);
    follow('second', audio.playAudioFileId('3', 1));
    await wait(50);
    // The 3 needs another 50 ms to load, but the 2 has to be silent already.
    expect(heard()).toEqual([]);
    follow('third', audio.playAudioFileId('4', 1));
    await wait(1);
    expect(answers).toEqual(['first stopped', 'second stopped']);
    await wait(150);
    expect(heard()).toEqual([4]);
    await wait(4000);
    expect(answers).toEqual(['first stopped', 'second stopped', 'third ended']);
  });

  it('is silent at once when stopped, and nobody keeps waiting', async () => {
    const { audio, answers, follow, seen } = setup();
    follow('tile', audio.playAudioContent({ file: '5', volume: 1, transcriptionData: { text: 'Hallo' } }));
    // Asked before anything has loaded: a requested sound counts as played from the call on. The
    // later question uses another file and matches by the transcription alone.
    expect(audio.isAudioOfBoxPlayed('5')).toBe(true);
    await wait(1000);
    expect(audio.isAudioOfBoxPlayed('other', 'Hallo')).toBe(true);
    await follow('stop', audio.stopAudio());
    expect(heard()).toEqual([]);
    // The order matters: whoever waited for the tile hears of the stop before the stop itself is
    // answered.
    expect(answers).toEqual(['tile stopped', 'stop undefined']);
    expect(audio.isAudioOfBoxPlayed('5', 'Hallo')).toBe(false);
    expect(seen).toEqual([STOPPED, PLAYING, STOPPED]);
  });

  it('is silent when somebody goes elsewhere, but not when a screen is loaded ahead', async () => {
    const { audio, answers, follow } = setup();
    TestBed.inject(Router).resetConfig([
      { path: '', children: [] },
      { path: 'later', loadChildren: async () => [] },
    ]);
    // A minute long, so that it can't end by itself during the test and "stopped" can only come
    // from the navigation.
    follow('story', audio.playAudioFileId('60', 1));
    await wait(150);
    await firstValueFrom(TestBed.inject(RouterPreloader).preload(), { defaultValue: undefined });
    await wait(10);
    expect(answers).toEqual([]);
    await TestBed.inject(Router).navigateByUrl('/');
    expect(answers).toEqual(['story stopped']);
  });

  it('goes on where it was paused', async () => {
    const { audio, answers, follow, seen } = setup();
    // Pausing and resuming with nothing to play must not report any status.
    audio.pauseAudio();
    audio.resumeAudio();
    expect(seen).toEqual([STOPPED]);
    follow(
      'both',
      audio.playAudioContentsParallel([
        { file: '2', volume: 0.5 },
        { file: '4', volume: 1 },
      ]),
    );
    // Both start at 100 ms, so by now the 2 is over and the 4 has played for 3 seconds. One second
    // is left after the pause: no answer 900 ms after resuming, but one after 1100 ms.
    await wait(3100);
    audio.pauseAudio();
    await wait(60_000);
    expect(audio.isPaused).toBe(true);
    expect(heard()).toEqual([]);
    audio.resumeAudio();
    expect(heard()).toEqual([4]);
    await wait(900);
    expect(answers).toEqual([]);
    await wait(200);
    expect(answers).toEqual(['both ended']);
    expect(seen).toEqual([STOPPED, PLAYING, PAUSED, PLAYING, STOPPED]);
  });

  it('holds back a sound that was paused while it was loading', async () => {
    const { audio } = setup();
    void audio.playAudioFileId('2', 1);
    audio.pauseAudio();
    await wait(1000);
    expect(heard()).toEqual([]);
    // Heard without any further wait, since loading went on during the pause.
    audio.resumeAudio();
    expect(heard()).toEqual([2]);
  });

  it.each(['missing', 'broken', 'never'])('fails and is free again when a sound is %s', async (file) => {
    const { audio, answers, follow, seen } = setup();
    follow(
      'first',
      audio.playAudioQueue([
        { audio: file, volume: 1, audioType: 'fileId' },
        { audio: '2', volume: 1, audioType: 'fileId' },
      ]),
    );
    // Long enough for the player to give up on the sound that never arrives. One bad entry makes
    // the whole queue fail, although the next one could be had.
    await wait(60_000);
    expect(answers).toEqual(['first failed']);
    expect(audio.isAudioOfBoxPlayed(file)).toBe(false);
    expect(seen.at(-1)).toBe(STOPPED);
    follow('next', audio.playAudioFileId('1', 1));
    await wait(1200);
    expect(answers).toEqual(['first failed', 'next ended']);
  });

  it('asks anew for a kept sound that turned out to be broken', async () => {
    const { audio, answers, follow, getBlobResponse } = setup();
    // Spoils just the first request, which `KeptSounds` uses up. The first play meets that broken
    // copy and fails; the second gets a good one only if the copy has been dropped.
    getBlobResponse.mockReturnValueOnce(of(soundOf(NaN)));
    TestBed.inject(KeptSounds).fetch('1').subscribe();
    for (const name of ['first', 'second']) {
      follow(name, audio.playAudioFileId('1', 1));
      await wait(2000);
    }
    expect(answers).toEqual(['first failed', 'second ended']);
  });

  it.each(['missing', 'broken'])('says something else in place of a sound that is %s', async (file) => {
    vi.spyOn(console, 'error').mockReturnValue();
    const { audio } = setup();
    const substitute = async () => soundOf(3);
    void audio.playAudioQueue([{ audio: file, volume: 1, audioType: 'fileId', substitute }]);
    await wait(150);
    expect(heard()).toEqual([3]);
  });

  it('tells how an answer did, unless something else has been played or stopped since', async () => {
    const { audio, answers, follow } = setup();
    follow('judgement', audio.playCorrectTestAnswerAudio());
    // The fake clock doesn't drive dynamic imports, so they have to settle before the time for the
    // sound is counted: 1000 ms to choose it and 100 ms to load it.
    await vi.dynamicImportSettled();
    await wait(1200);
    expect(heard()).toEqual([7]);
    for (const goOn of [() => audio.stopAudio(), () => audio.playAudioFileId('2', 1)]) {
      follow('late', audio.playCorrectTestAnswerAudio());
      await vi.dynamicImportSettled();
      // Half of the time that choosing takes: the new action comes before the file is even known,
      // and the 7 must not follow when it is.
      await wait(500);
      void goOn();
      await wait(1000);
      expect(heard()).not.toContain(7);
    }
    expect(answers).toEqual(['judgement stopped', 'late stopped', 'late stopped']);
  });

  it('keeps nobody waiting where the browser blocks sound before the first touch', async () => {
    FakeAudioContext.isBlocked = true;
    const { audio, answers, follow } = setup();
    follow('greeting', audio.playAudioFileId('2', 1));
    await wait(1000);
    // Blocked sound counts as ended, not as failed, so whatever was to follow goes on.
    expect(answers).toEqual(['greeting ended']);
    FakeAudioContext.isBlocked = false;
    follow('touch', audio.playAudioFileId('2', 1));
    await wait(2200);
    expect(answers).toEqual(['greeting ended', 'touch ended']);
  });

  it('waits for loudspeakers that are slow to wake once somebody has touched the page', async () => {
    FakeAudioContext.isBlocked = true;
    const { audio } = setup();
    // Sent after `setup`, because the output listens for touches from its creation on. It raises
    // the patience from 1000 to 3000 ms, and waking after 2500 ms lies between the two.
    document.dispatchEvent(new Event('click'));
    void audio.playAudioFileId('2', 1);
    await wait(2500);
    FakeAudioContext.last.wake();
    await wait(0);
    expect(heard()).toEqual([2]);
  });

  it('starts each sound at its own volume until somebody has moved the slider', async () => {
    const { audio, volume } = setup();
    void audio.playAudioFileId('1', 0.3);
    await wait(200);
    expect(volume.setStartVolume).toHaveBeenLastCalledWith(0.3);
    volume.volumeChange$.next();
    expect(volume.adjustVolumeGainNode).toHaveBeenCalledWith(FakeAudioContext.last.gain);
    volume.sliderHasBeenUsed = true;
    void audio.playAudioFileId('1', 0.6);
    await wait(200);
    // Still the one call with 0.3: after the slider has been used, the 0.6 of the second sound is
    // not applied.
    expect(volume.setStartVolume).toHaveBeenCalledTimes(1);
  });

  it('has nothing to do for an empty list', async () => {
    const { audio, answers, follow, seen } = setup();
    // No time passes here, so the answer must not depend on a timer.
    await follow('nothing', audio.playAudioContentsParallel([]));
    expect(answers).toEqual(['nothing ended']);
    expect(seen.at(-1)).toBe(STOPPED);
  });
});
