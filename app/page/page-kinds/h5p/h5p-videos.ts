/*
 * Finds the film of an exercise whenever one has loaded, and offers it as a player with a status
 * and a toggle. A video file is followed by listeners on its element, a clip is looked for
 * asynchronously and brings its own player. Both take their volume from the volume service. A new
 * page, display or load, or the end of the service, drops what was found and aborts the search, so
 * that a late result can't attach itself to the next exercise.
 */
import { DestroyRef, Injectable, computed, effect, inject, signal, untracked } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { YtService } from '../../../audio/yt.service';
import { VolumeService } from '../../../core/media/sound/volume.service';
import { AudioStatus } from '../../../model/options/audio-status';
import { markAnswerVideo, unmarkAnswerVideos, withClass } from '../../../tasks/h5p/h5p-buttons';
import { H5pClip } from '../../../tasks/h5p/h5p-clip';
import { PageState } from '../../player/page-state';
import type { PageKindPlayer } from '../page-kind';

/** The video inside an exercise, be it a file or a clip of the video platform, follows the page's play button. */
@Injectable()
export class H5pVideos {
  private readonly state = inject(PageState);
  private readonly ytService = inject(YtService);
  private readonly volumeService = inject(VolumeService);

  private readonly clip = signal<H5pClip | undefined>(undefined);
  private readonly video = signal<HTMLVideoElement | undefined>(undefined);
  private readonly videoStatus = signal(AudioStatus.PAUSED);
  /**
   * A clip wins over a video file. With neither, this is undefined.
   */
  readonly player = computed<PageKindPlayer | undefined>(() => {
    const clip = this.clip();
    const video = this.video();
    return clip ?? (video && { playbackStatus: this.videoStatus, toggle: () => toggleVideo(video) });
  });

  /**
   * Lives from one forget() to the next. Its signal removes the listeners of the video and marks a
   * clip that is still being looked for as unwanted.
   */
  private search = new AbortController();

  constructor() {
    // Only page and display may trigger this. forget() reads the clip, and if that were tracked,
    // setting a new clip would run the effect again and close it at once.
    effect(() => {
      this.state.page();
      this.state.display();
      untracked(() => this.forget());
    });
    this.state.h5pLoaded.pipe(takeUntilDestroyed()).subscribe(() => {
      this.forget();
      this.findVideo().catch((error: unknown) => console.error(error));
    });
    this.volumeService.volumeChange$.pipe(takeUntilDestroyed()).subscribe(() => {
      this.volumeService.sliderHasBeenUsed = true;
      this.adjustVolume();
    });
    inject(DestroyRef).onDestroy(() => this.forget());
  }

  /**
   * The signal is taken before anything is awaited, because forget() puts a new controller in its
   * place. A video file is followed at once and doesn't wait for the search for a clip.
   */
  private async findVideo(): Promise<void> {
    const { signal: isWanted } = this.search;
    const run = this.state.records()[this.state.currentIndex()]?.h5pData;
    const { jsonContent = '' } = window.H5PIntegration?.contents?.[`cid-${run?.h5pContentId}`] ?? {};
    // The first one is the frame around it.
    const video = withClass(document, 'h5p-video')[1];
    if (video instanceof HTMLVideoElement) this.follow(video, jsonContent.includes('"autoplay":true'), isWanted);

    const arrangeVideo = () => (run?.answered ? markAnswerVideo(document) : unmarkAnswerVideos(document));
    const clip = await H5pClip.find(document, jsonContent, this.ytService.origins, isWanted, arrangeVideo);
    // forget() can't close a clip that wasn't set yet, so one that arrives after the abort is
    // closed here.
    if (isWanted.aborted || !clip) return clip?.close();
    this.clip.set(clip);
    this.adjustVolume();
  }

  /** A sound before it that was quiet by its author's wish doesn't count. */
  private adjustVolume(): void {
    const volume = this.volumeService.volumeBeside(1);
    const video = this.video();
    if (video) Object.assign(video, { volume, muted: volume === 0 });
    this.clip()?.setVolume(volume);
  }

  private follow(video: HTMLVideoElement, startsByItself: boolean, isWanted: AbortSignal): void {
    this.video.set(video);
    this.videoStatus.set(AudioStatus.PAUSED);
    // When a film runs out, browsers fire pause before ended, so the status comes to rest at
    // STOPPED.
    const events = { play: AudioStatus.PLAYING, pause: AudioStatus.PAUSED, ended: AudioStatus.STOPPED };
    for (const [name, status] of Object.entries(events)) {
      video.addEventListener(name, () => this.videoStatus.set(status), { signal: isWanted });
    }
    // Comes before the start, so that the film doesn't begin at another volume.
    this.adjustVolume();
    if (startsByItself) toggleVideo(video);
  }

  private forget(): void {
    this.search.abort();
    this.search = new AbortController();
    this.clip()?.close();
    this.clip.set(undefined);
    this.video.set(undefined);
  }
}

/**
 * A film that has ended counts as not playing: play() then starts it from the beginning.
 */
function toggleVideo(video: HTMLVideoElement): void {
  if (!video.paused && !video.ended) video.pause();
  // Browsers keep videos silent until somebody has touched the page.
  else video.play().catch((error: unknown) => console.error('The video of an exercise was not started', error));
}
