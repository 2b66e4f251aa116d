/*
 * Takes the video component through the conversion of its film with fake timers and a fake server.
 * The helper answers the one waiting status request, lets two seconds pass so that the next poll
 * goes out, and returns the text then shown. The tests compare that text, the reports of
 * videoLoaded and the addresses given to play. The table at the end checks clockText by itself.
 */
import { TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';
import { VideoService } from '../../audio/video.service';
import { UploadState } from '../../model/options/upload-state';
import { fakeServices } from '../../testing/core-service';
import { clockText } from './timestamp.pipe';
import { VideoContentComponent } from './video-content.component';

const { Transcoding, Saving, Finished, Failed } = UploadState;

describe('a video that is still being converted', () => {
  const setup = () => {
    vi.useFakeTimers();
    const played: string[] = [];
    const requests = fakeServices([
      {
        provide: VideoService,
        useValue: {
          statusForElements$: new Subject(),
          fileOfCurrentlyPlayingVideo: [],
          isSilenced: () => false,
          loadVideo: () => Promise.resolve(),
          unloadVideo: () => undefined,
          play: (url: string) => Promise.resolve(played.push(url)),
        },
      },
    ]);
    const fixture = TestBed.createComponent(VideoContentComponent);
    const reports: boolean[] = [];
    fixture.componentInstance.videoLoaded.subscribe((isLoaded) => reports.push(isLoaded));
    fixture.componentRef.setInput('videoManifestUrl', 'http://core/files/videos/m12');
    fixture.componentRef.setInput('baseVolume', 1);
    fixture.detectChanges();
    /** What is seen after the service has answered; each poll comes two seconds after the last. */
    const answer = async (progression: UploadState, percentage: number) => {
      // Fails unless exactly one request is waiting. The manifest m12 is asked about as 12.
      requests.expectOne('http://core/files/videos/12/status').flush({ progression, percentage });
      // The async form also lets promises settle; without that the first answer would not have
      // started the poll timer yet.
      await vi.advanceTimersByTimeAsync(2000);
      fixture.detectChanges();
      return (fixture.nativeElement as HTMLElement).querySelector('.placeholder')?.textContent?.trim();
    };
    return { requests, answer, played, reports };
  };

  it('shows how far it is, then plays', async () => {
    const { requests, answer, played } = setup();
    // The 0 sent while saving is passed over; a first answer of this kind starts the display at
    // 90.
    expect(await answer(Saving, 0)).toBe('90%');
    expect(await answer(Transcoding, 95)).toBe('95%');
    // In a poll 100 alone ends nothing: the component asks on until the answer is Finished as
    // well.
    expect(await answer(Transcoding, 100)).toBe('100%');
    expect(await answer(Finished, 100)).toBeUndefined();
    expect(played).toEqual(['http://core/files/videos/m12']);
    requests.expectNone('http://core/files/videos/12/status');
  });

  it('says that it failed, and asks no further', async () => {
    const { requests, answer, reports } = setup();
    expect(await answer(Transcoding, 50)).toBe('50%');
    expect(await answer(Failed, 50)).toBe('Das Video konnte nicht verarbeitet werden.');
    expect(reports).toEqual([false]);
    requests.expectNone('http://core/files/videos/12/status');
  });

  it('counts as ready where all is converted', async () => {
    const { requests, answer } = setup();
    // The first answer is judged more loosely than a poll: 100 is enough, whatever the
    // progression.
    expect(await answer(Transcoding, 100)).toBeUndefined();
    requests.expectNone('http://core/files/videos/12/status');
  });
});

it.each([
  [undefined, '0:00'],
  [59, '0:59'],
  [750, '12:30'],
  [3600, '1:00:00'],
  [3725, '1:02:05'],
])('writes %s seconds as %s', (seconds, text) => {
  expect(clockText(seconds)).toBe(text);
});
