/*
 * Shows a stored film and weighs two sources against each other: the events of the video element
 * and the server's word on the conversion. The status is asked for once at the start, while the
 * film is loaded right after the first rendering without waiting for it. If the conversion turns
 * out to be under way, the film is unloaded and the status polled until it is finished or has
 * failed; then the film is loaded afresh. An error of the element is judged only after the first
 * status answer, since an unconverted film can't load.
 */
import { AsyncPipe } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  type ElementRef,
  type OnInit,
  afterNextRender,
  computed,
  inject,
  input,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { type Observable, type Subscription, catchError, exhaustMap, firstValueFrom, map, takeWhile, timer } from 'rxjs';
import { VideoService, canFeedVideos } from '../../audio/video.service';
import { CoreHttpService } from '../../core/platform/http/core-http.service';
import { loggedWithRequest } from '../../core/platform/http/logged-with-request';
import type { TranscodingStatus } from '../../model/board/transcoding-status';
import type { BoxedVideoContent } from '../../model/contents/boxed-video-content';
import { videoFileId } from '../../model/mappers/file-reference';
import { UploadState } from '../../model/options/upload-state';
import { ReachableDirective } from '../../interaction/reachable.directive';
import { IconComponent } from '../../shell/icon/icon.component';
import { TimestampPipe } from './timestamp.pipe';
import { VideoStatusFilterPipe } from './video-status-filter.pipe';

/** Milliseconds after which a film that plays by itself is asked for again. */
const RETRY_AFTER = 60_000;
const pollInterval = 2000;

/** A stored video, either the main thing in its cell or a box on a picture. While it is being converted it says how far that is. */
@Component({
  selector: 'frontend-video-content',
  imports: [AsyncPipe, IconComponent, ReachableDirective, TimestampPipe, VideoStatusFilterPipe],
  templateUrl: './video-content.component.html',
  styleUrls: ['./seek-bar.css', './video-content.component.css'],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { '[class.boxed]': '!isNormalVideo()' },
})
export class VideoContentComponent implements OnInit {
  protected readonly videoService = inject(VideoService);
  private readonly coreHttpService = inject(CoreHttpService);
  private readonly destroyRef = inject(DestroyRef);

  readonly videoManifestUrl = input.required<string>();
  /** 0 to 1. */
  readonly baseVolume = input.required<number>();
  /** Else the video plays by itself, silently, over and over. */
  readonly isInteractable = input(true);
  readonly isNormalVideo = input(true);
  readonly boxedVideo = input<BoxedVideoContent>();
  /** The video can be played; false when it can't. */
  readonly videoLoaded = output<boolean>();
  readonly videoClick = output<HTMLVideoElement>();

  private readonly video = viewChild.required<ElementRef<HTMLVideoElement>>('video');

  /**
   * Stays true after a failed conversion too, so that later errors of the element don't replace
   * that notice.
   */
  protected readonly stillUploading = signal(false);
  protected readonly uploadingPercentage = signal(0);
  /** Why there is no video to see, now or ever. */
  protected readonly problem = signal('');
  protected readonly isNoticeClosed = signal(false);
  protected readonly isPortrait = signal(false);
  /** A transparent box shows only while its video plays. */
  protected readonly hideBox = computed(
    () => !!this.boxedVideo()?.transparencyMode && !this.videoService.fileOfCurrentlyPlayingVideo.includes(this.videoManifestUrl()),
  );

  protected readonly isSilenced = computed(() => this.videoService.isSilenced(this.video().nativeElement));

  /**
   * Settles when the first status answer has been dealt with, not when the conversion is over.
   */
  private conversionCheck?: Promise<void>;
  private retrying?: Subscription;

  constructor() {
    // The required view query can be read only once the view has been rendered.
    afterNextRender(() => void this.load());
    this.destroyRef.onDestroy(() => this.videoService.unloadVideo(this.video().nativeElement));
  }

  ngOnInit(): void {
    // If the component is destroyed first, the request completes without a value; the default
    // keeps firstValueFrom from rejecting, and nothing is logged. When the request itself fails,
    // stillUploading stays false and errors of the element are reported as usual.
    this.conversionCheck = firstValueFrom(this.requestStatus(), { defaultValue: undefined }).then(
      (status) => status && this.onFirstStatus(status),
      () => console.error(`Nobody knows how far the conversion of ${this.videoManifestUrl()} is`),
    );
  }

  protected onLoaded({ target }: Event): void {
    const { videoWidth, videoHeight } = target as HTMLVideoElement;
    // A square film counts as portrait: 1080 by 1080 gives true, 1920 by 1080 false.
    this.isPortrait.set(videoWidth <= videoHeight);
    this.problem.set('');
    this.videoLoaded.emit(true);
  }

  protected async onError(): Promise<void> {
    // The element may fail before the status is known, and stillUploading means nothing until
    // then.
    await this.conversionCheck;
    // Before it has been converted there is nothing to load.
    if (this.stillUploading()) return;
    if (canFeedVideos()) {
      this.giveUp('Das Video konnte nicht geladen werden.');
      // A board may rest for days on a screen that nobody touches.
      if (!this.isInteractable()) this.retryLater();
      return;
    }
    this.videoService.unloadVideo(this.video().nativeElement); // trying again won't help
    this.giveUp('Dieses Gerät kann das Video nicht abspielen. iPhones können es ab iOS 17.1.');
  }

  protected touch(event: Event): void {
    // The page around it plays and pauses when it is touched.
    event.stopPropagation();
    const { nativeElement: video } = this.video();
    // The touch that brings the sound back is used up by it: videoClick isn't emitted, so the page
    // doesn't also pause the video.
    if (this.isSilenced()) this.videoService.giveSound(video);
    else this.videoClick.emit(video);
  }

  protected seek({ target }: Event): void {
    const { nativeElement: video } = this.video();
    if (this.videoService.currentlyPausedElements.has(video)) this.videoService.resume();
    // The duration is NaN until the film's metadata are known; until then the position is left
    // alone.
    if (video.duration) video.currentTime = Number((target as HTMLInputElement).value);
  }

  private retryLater(): void {
    // At most one retry waits. Its timer fires once; if that load fails as well, onError sets the
    // next.
    this.retrying?.unsubscribe();
    this.retrying = timer(RETRY_AFTER)
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe(() => void this.load());
  }

  private load(): Promise<void> {
    return this.videoService.loadVideo(this.video().nativeElement, this.videoManifestUrl(), this.baseVolume(), this.isInteractable());
  }

  private requestStatus(): Observable<TranscodingStatus> {
    const path = `files/videos/${videoFileId(this.videoManifestUrl())}/status`;
    return this.coreHttpService.get<TranscodingStatus>(path).pipe(takeUntilDestroyed(this.destroyRef));
  }

  private onFirstStatus(status: TranscodingStatus): void {
    // Nothing to do here, as the film is already being loaded since the first rendering.
    if (status.progression === UploadState.Finished || status.percentage === 100) return;
    this.stillUploading.set(true);
    // Takes back the load begun after the first rendering; loadConverted starts it again.
    this.videoService.unloadVideo(this.video().nativeElement);
    this.showProgress(status);
    // Saving leaves the percentage untouched in showProgress, so a first answer of Saving would
    // show 0; it shows 90 instead.
    if (status.progression === UploadState.Saving && this.uploadingPercentage() === 0) this.uploadingPercentage.set(90);
    // showProgress has just reported a failed conversion, so there is nothing to poll for.
    if (this.problem()) return;
    // While an answer is outstanding, exhaustMap drops the ticks, so slow requests neither pile up
    // nor overtake each other. The first false from showProgress ends the polling.
    timer(pollInterval, pollInterval)
      .pipe(
        exhaustMap(() => this.requestStatus().pipe(catchError(loggedWithRequest))),
        map((polled) => this.showProgress(polled)),
        takeWhile((isUnderWay) => isUnderWay),
        takeUntilDestroyed(this.destroyRef),
      )
      .subscribe();
  }

  /** Says whether there is more to come. */
  private showProgress({ progression, percentage }: TranscodingStatus): boolean {
    if (progression === UploadState.Failed) {
      this.giveUp('Das Video konnte nicht verarbeitet werden.');
      return false;
    }
    // The last number stays while the film is saved, or when the percentage is negative: after 95,
    // an answer of Saving with 0 still shows 95.
    if (progression !== UploadState.Saving && percentage >= 0) this.uploadingPercentage.set(percentage);
    // Both are needed: Transcoding at 100 shows 100% and is asked about again.
    if (progression !== UploadState.Finished || percentage !== 100) return true;
    this.stillUploading.set(false);
    void this.loadConverted();
    return false;
  }

  private giveUp(problem: string): void {
    this.problem.set(problem);
    // onError gets here after an await, when the component may be gone, and emitting from a
    // destroyed output throws.
    if (!this.destroyRef.destroyed) this.videoLoaded.emit(false);
  }

  private async loadConverted(): Promise<void> {
    await this.load();
    // Boxes and films that can't be operated are loaded only; this explicit start is for the main
    // film of a cell.
    if (!this.isNormalVideo() || !this.isInteractable()) return;
    await this.videoService.play(this.videoManifestUrl()).catch((error: unknown) => console.error(error));
  }
}
