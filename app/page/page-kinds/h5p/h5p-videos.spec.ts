/*
 * Checks how loud H5pVideos plays the video file of an exercise. Stubs replace the page state, and
 * the test fires the load event itself, while the volume service is the real one. The volume is
 * read from the video element, once after a load and again after muting.
 */
import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';
import { YtService } from '../../../audio/yt.service';
import { VolumeService } from '../../../core/media/sound/volume.service';
import { DesktopShellService } from '../../../core/platform/terminal/desktop-shell.service';
import { UserSettingsService } from '../../../core/resources/people/user-settings.service';
import { UserService } from '../../../core/session/current-user/user.service';
import { PageState } from '../../player/page-state';
import { H5pVideos } from './h5p-videos';

it('a film in an exercise is as loud as somebody has chosen, and not as quiet as the sound before it', () => {
  const state = { page: signal({}), display: signal({}), records: () => [], currentIndex: () => 0, h5pLoaded: new Subject<void>() };
  TestBed.configureTestingModule({
    providers: [
      H5pVideos,
      { provide: PageState, useValue: state },
      { provide: YtService, useValue: { origins: [] } },
      { provide: DesktopShellService, useValue: { isDesktopShell: true } },
      { provide: UserSettingsService, useValue: { isLoaded: true } },
      { provide: UserService, useValue: {} },
    ],
  });
  const place = document.createElement('div');
  // The code takes the second element with this class, so the div has to come first.
  place.innerHTML = '<div class="h5p-video"></div><video class="h5p-video"></video>';
  document.body.append(place);
  const video = place.querySelector('video')!;
  video.addEventListener = () => undefined; // this document takes no abort signal
  const volumeService = TestBed.inject(VolumeService);
  volumeService.setStartVolume(0.3);
  TestBed.inject(H5pVideos);
  // Runs the constructor's effect now. Left pending, it could later drop the video that the load
  // has found.
  TestBed.tick();

  state.h5pLoaded.next();
  expect([video.volume, video.muted]).toEqual([1, false]);
  volumeService.isMuted = true;
  expect(video.muted).toBe(true);
  // Undone by hand, so that only the second load can mute it again.
  video.muted = false;
  state.h5pLoaded.next(); // its next question has a film of its own
  expect(video.muted).toBe(true);
  place.remove();
});
