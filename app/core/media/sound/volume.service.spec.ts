/*
 * Checks how loud viewers, staff and terminals hear things, and what gets saved. Each test builds
 * the service over stubbed settings, role and shell, lets its asynchronous start finish, then
 * changes the volume and reads what a bare element or a gain node gets. `baseVolume` is in percent
 * and elements take fractions, so 30 is heard as 0.3. Fake timers replace the second that the
 * service waits before it saves.
 */
import { TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';
import { DesktopShellService } from '../../platform/terminal/desktop-shell.service';
import { UserService } from '../../session/current-user/user.service';
import { UserSettingsService } from '../../resources/people/user-settings.service';
import { FakeAudioContext, soundOf } from '../../../testing/fake-audio-context';
import { provideHttp } from '../../../testing/provide-http';
import { AudioService } from './audio.service';
import { VolumeService } from './volume.service';

describe('the shared volume', () => {
  beforeEach(() => vi.useFakeTimers());

  const setup = async ({ isViewer = true, isDesktopShell = false, stored = undefined as number | undefined } = {}) => {
    const settings = { isLoaded: false, settingsUpdated$: new Subject<void>(), get: () => stored, set: vi.fn(async () => undefined) };
    TestBed.configureTestingModule({
      providers: [
        provideHttp(),
        { provide: UserSettingsService, useValue: settings },
        { provide: UserService, useValue: { hasOnlyViewerRole: async () => isViewer } },
        { provide: DesktopShellService, useValue: { isDesktopShell } },
      ],
    });
    // The service subscribes to `settingsUpdated$` in its constructor, and a Subject repeats
    // nothing to latecomers: it must be injected before `next()`.
    const volume = TestBed.inject(VolumeService);
    settings.settingsUpdated$.next();
    // Advancing by 0 ms lets the pending promises run, so the role and the stored volume are taken
    // up before the test goes on.
    await vi.advanceTimersByTimeAsync(0);
    const heard = () => {
      const element = { volume: 1 } as HTMLMediaElement;
      volume.adjustStartVolume(element);
      return element.volume;
    };
    return { volume, settings, heard };
  };

  it('of a viewer is remembered, and contents leave it alone', async () => {
    const { volume, settings, heard } = await setup({ stored: 30 });
    volume.setStartVolume(0.9);
    expect(heard()).toBe(0.3);
    expect(volume.volumeBeside(0.4)).toBeCloseTo(0.12);
    volume.baseVolume = 40;
    await vi.advanceTimersByTimeAsync(900);
    // The 60 comes 900 ms after the 40, within the debounce of 1000 ms, so 40 is never saved.
    volume.baseVolume = 60;
    await vi.advanceTimersByTimeAsync(1000);
    expect(settings.set.mock.calls).toEqual([['Volume', 60]]);
    // Equal to the volume just saved, so the filter drops it.
    volume.baseVolume = 60;
    await vi.advanceTimersByTimeAsync(1000);
    expect(settings.set).toHaveBeenCalledTimes(1);
  });

  it.each([{ isViewer: false }, { isDesktopShell: true }])('is the contents’ choice with %j, and not saved', async (user) => {
    const { volume, settings, heard } = await setup({ ...user, stored: 30 });
    volume.setStartVolume(0.9);
    expect(heard()).toBe(0.9);
    expect(volume.volumeBeside(0.2)).toBe(0.2);
    volume.baseVolume = 40;
    // `baseVolume` doesn't set this flag itself. With it the own volume is scaled too: 0.2 × 0.4 =
    // 0.08.
    volume.sliderHasBeenUsed = true;
    expect(volume.volumeBeside(0.2)).toBeCloseTo(0.08);
    await vi.advanceTimersByTimeAsync(2000);
    expect(settings.set).not.toHaveBeenCalled();
  });

  // 0 is the telling start: a gain scaled from it could never get louder.
  it.each([0.2, 0])('leaves a sound that began at %d as loud as staff make it while it plays', async (start) => {
    vi.stubGlobal('AudioContext', FakeAudioContext);
    await setup({ isViewer: false });
    const audio = TestBed.inject(AudioService);
    void audio.playAudioFile(soundOf(5) as File, start);
    await vi.advanceTimersByTimeAsync(100);
    expect(FakeAudioContext.last.gain.gain.value).toBe(start);
    audio.adjustFadingVolume(0.8);
    expect(FakeAudioContext.last.gain.gain.value).toBe(0.8);
  });

  it('comes back as loud as it was before it was switched off, and nobody’s own volume is silence by that', async () => {
    const { volume, settings, heard } = await setup({ stored: 30 });
    // Only the muted flag flips: `baseVolume` stays 30, and nothing is passed on for saving.
    volume.toggleAudioMute();
    expect([heard(), volume.heardVolume]).toEqual([0, 0]);
    await vi.advanceTimersByTimeAsync(1000);
    expect(settings.set).not.toHaveBeenCalled();
    volume.toggleAudioMute();
    expect(heard()).toBe(0.3);
    volume.toggleAudioMute();
    volume.baseVolume = 20; // whoever moves the slider wants to hear something
    expect(heard()).toBe(0.2);
  });

  it('is silence while muted, whatever a sound starts with', async () => {
    const { volume, heard } = await setup({ isViewer: false });
    volume.isMuted = true;
    // For staff this does change `baseVolume` to 90, but `heardVolume` gives 0 while muted.
    volume.setStartVolume(0.9);
    expect([heard(), volume.volumeBeside(0.5)]).toEqual([0, 0]);
  });
});
