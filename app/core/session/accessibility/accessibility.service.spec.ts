/*
 * Runs the accessibility service against faked requests, speech and playback, on a fake clock. The
 * tests follow the mode from the loaded configuration through its countdown to the spoken notice,
 * then the welcome of the next visitor, the sharing of one load among several callers, and the
 * paths from which defaults are read. The shared `config` is the answer to every request unless a
 * test replaces it, for one call or for all that follow.
 */
import { TestBed } from '@angular/core/testing';
import { Subject, of, throwError } from 'rxjs';
import { AdminHttpService } from '../../platform/http/admin-http.service';
import { CoreHttpService } from '../../platform/http/core-http.service';
import { AudioService } from '../../media/sound/audio.service';
import { TtsService } from '../../media/sound/tts.service';
import { AccessibilityService } from './accessibility.service';

/**
 * With `disableTimeOut: 3` the mode is still on three seconds after the last input and off after
 * four. Tests spread this object and change only the fields they are about.
 */
const config = {
  id: 1,
  isAvailable: true,
  isAutoActivate: true,
  activationWord: 'Hallo',
  disableTimeOut: 3,
  voiceOutput: { ttsVoiceName: 'de-DE-KatjaNeural', ttsVoiceSpeed: 1.2, readAdditionalInfo: true },
  voiceControl: { enabled: true },
  gestureControl: { enabled: true },
  accessibleNavigation: { enabled: true, wheelchairModeVisible: false },
};

describe('AccessibilityService', () => {
  const get = vi.fn();
  const adminGet = vi.fn();
  const createAudioToHear = vi.fn();
  const playAudioFile = vi.fn();
  let accessibility: AccessibilityService;
  /** Something else was played since the speech was asked for. */
  let isInterrupted: boolean;

  // The async variant also lets promises settle between the timers, which loading and speaking
  // depend on.
  const seconds = (count: number) => vi.advanceTimersByTimeAsync(count * 1000);

  beforeEach(() => {
    vi.useFakeTimers();
    isInterrupted = false;
    get.mockReset().mockReturnValue(of(config));
    adminGet.mockReset().mockReturnValue(of(config));
    createAudioToHear.mockReset().mockReturnValue(of(new Blob()));
    playAudioFile.mockReset().mockResolvedValue('ended');
    // The check that `takeTurn` hands out reads `isInterrupted` when it is called, not when it is
    // made, so a test can still set the flag later.
    TestBed.configureTestingModule({
      providers: [
        { provide: CoreHttpService, useValue: { get } },
        { provide: AdminHttpService, useValue: { get: adminGet } },
        { provide: TtsService, useValue: { createAudioToHear } },
        { provide: AudioService, useValue: { playAudioFile, takeTurn: () => () => !isInterrupted } },
      ],
    });
    accessibility = TestBed.inject(AccessibilityService);
  });

  afterEach(() => accessibility.stopAccessibilityDisableTimer());

  it('switches the mode on with the configuration, and off with a notice when nobody is there any more', async () => {
    // The timer is started before the configuration is there, and twice. The second start replaces
    // the first subscription, so the notice below is spoken once.
    accessibility.startAccessibilityDisableTimer();
    accessibility.startAccessibilityDisableTimer();
    await accessibility.loadConfig();
    expect(accessibility.getIsActive()).toBe(true);
    await seconds(3);
    // Input starts the time over: six seconds have passed by the next check, but only three since
    // this event.
    document.dispatchEvent(new Event('mousemove'));
    await seconds(3);
    expect(accessibility.getIsActive()).toBe(true);
    await seconds(1);
    expect(accessibility.getIsActive()).toBe(false);
    expect(createAudioToHear.mock.calls).toEqual([[{ text: 'Bedienungshilfen deaktiviert', voice: 'de-DE-KatjaNeural', speed: 1.2 }]]);

    // Switching off has not ended the subscription to `isActive$`, so the mode counts down again
    // without another start.
    accessibility.isActive$.next(true); // a screen switches it on again
    await seconds(4);
    expect(accessibility.getIsActive()).toBe(false);
  });

  it('stays off when the user has no such functions, and on without a time-out', async () => {
    get.mockReturnValueOnce(of({ ...config, isAvailable: false }));
    await accessibility.loadConfig();
    expect(accessibility.getIsActive()).toBe(false);
    get.mockReturnValueOnce(of({ ...config, disableTimeOut: 0 }));
    // Forced, because the first load has succeeded and would be handed back without a new request.
    await accessibility.loadConfig(true);
    accessibility.startAccessibilityDisableTimer();
    await seconds(60);
    expect(accessibility.getIsActive()).toBe(true);
  });

  it('stays on for whoever rests at a terminal, as long as staff have set, and is ready for the next visitor', async () => {
    // Without auto-activation the welcome leaves the mode as it is, so what was switched on by
    // hand stays on. The wheelchair layout is reset in any case.
    get.mockReturnValue(of({ ...config, isAutoActivate: false, disableTimeOut: 0 }));
    await accessibility.loadConfig();
    accessibility.isActive$.next(true); // by hand
    accessibility.wheelchairMode.set(true);
    await accessibility.welcomeNextVisitor();
    expect([accessibility.getIsActive(), accessibility.wheelchairMode()]).toEqual([true, false]);
    // Each welcome reads the configuration anew, so the changed setting counts without another
    // `loadConfig`.
    get.mockReturnValue(of(config));
    accessibility.isActive$.next(false);
    await accessibility.welcomeNextVisitor();
    expect(accessibility.getIsActive()).toBe(true);
  });

  it('loads once for all who ask, again after a failure, and keeps what it has when a reload fails', async () => {
    // A failed first load has no former one to fall back on, so it is forgotten and the next call
    // asks again.
    get.mockReturnValueOnce(throwError(() => new Error('offline')));
    await expect(accessibility.loadConfig()).rejects.toThrow('offline');
    // The answer is held back until both callers have asked, so the second finds the load still
    // running and shares it.
    const answer$ = new Subject();
    get.mockReturnValueOnce(answer$);
    const both = Promise.all([accessibility.loadConfig(), accessibility.loadConfig()]);
    answer$.next(config);
    await both;
    get.mockReturnValueOnce(throwError(() => new Error('offline')));
    // The failed reload puts the former, successful load back in its place. The call after it
    // therefore sends nothing: one failure, one shared load and one failed reload make three
    // requests.
    await expect(accessibility.loadConfig(true)).rejects.toThrow('offline');
    await accessibility.loadConfig();
    expect(get).toHaveBeenCalledTimes(3);
    expect(accessibility.currentConfig?.activationWord).toBe('Hallo');
  });

  it('keeps silent when something else was touched before the speech came', async () => {
    await accessibility.loadConfig();
    await accessibility.playSound('Startebene');
    isInterrupted = true;
    await accessibility.playSound('Kein weiterer Inhalt');
    // Both texts were turned into speech, but only the first was played: the turn is checked once
    // the speech is there.
    expect([createAudioToHear.mock.calls.length, playAudioFile.mock.calls.length]).toEqual([2, 1]);
  });

  it('reads the defaults for who is not stored yet', () => {
    accessibility.getConfigByUserId('').subscribe();
    accessibility.getConfigByUserId('u1').subscribe();
    accessibility.getConfigByTerminalId().subscribe();
    // The request for `u1` brings a stored configuration, so no defaults are asked for after it.
    // The terminal's path comes last because the calls of `adminGet` are appended to those of
    // `get`.
    expect([...get.mock.calls, ...adminGet.mock.calls].flat()).toEqual([
      'admin/accessibility-config',
      'admin/users/u1/accessibility-config',
      'accessibility-config',
    ]);
  });
});
