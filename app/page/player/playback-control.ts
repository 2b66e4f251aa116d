import { DestroyRef, Injectable, computed, effect, inject, signal, untracked } from '@angular/core';
import { takeUntilDestroyed, toObservable, toSignal } from '@angular/core/rxjs-interop';
import { Subject, combineLatest, debounceTime, distinctUntilChanged, filter, map, scan, skip } from 'rxjs';
import { IframePlaybackService } from '../../audio/iframe-playback.service';
import { ActivityService } from '../../core/session/activity/activity.service';
import { UserPresence } from '../../core/session/activity/user-presence';
import { AudioService } from '../../core/media/sound/audio.service';
import { BackgroundAudioService } from '../../core/media/sound/background-audio.service';
import { AudioStatus } from '../../model/options/audio-status';
import { CMD_KEEP, CMD_PAUSE, CMD_PLAY, CMD_PLAY_ALL_BOXES, CMD_RESUME, CMD_STOP } from '../../content-display/playback-command';
import { IntervalService } from '../interval.service';
import { PAGE_KINDS } from '../page-kinds/page-kinds';
import { InactivityAdvance } from './inactivity-advance';
import { PageState } from './page-state';
import { TaskAudioService } from './task-audio.service';

/** A page that doesn't say by then (milliseconds) whether it plays counts as silent, so that a slide show goes on. */
const SILENCE_AFTER = 30_000;

/** The play button, and what waits until a page has been heard: the next page, the background audio, the way home. */
@Injectable()
export class PlaybackControl {
  private readonly state = inject(PageState);
  private readonly kinds = inject(PAGE_KINDS);
  private readonly intervalService = inject(IntervalService);
  private readonly backgroundAudioService = inject(BackgroundAudioService);
  private readonly taskAudioService = inject(TaskAudioService);
  private readonly activityService = inject(ActivityService);
  private readonly iframePlaybackService = inject(IframePlaybackService);
  private readonly audioService = inject(AudioService);
  private readonly inactivityAdvance = inject(InactivityAdvance);

  /** What the page's display has to do. */
  readonly contentController$ = new Subject<string>();
  private readonly intervalManuallyPaused = signal(false);
  /** Somebody writes on the page. */
  private readonly isInTextbox = signal(false);
  private readonly reportedPage = signal<unknown>(undefined);
  /** Somebody goes on from the page. That it falls silent now starts nobody's time, neither its own nor that of what follows. */
  private isLeft = false;
  /** The page has come to the end of what it plays by itself, or something else is shown in its place. */
  readonly isHeard = computed(
    () =>
      this.state.hasEnded() ||
      (!!this.state.page() && this.reportedPage() === this.state.page() && this.state.playbackStatus() !== AudioStatus.PLAYING),
  );

  /** Frames tell late whether they hold a film. */
  private readonly framesReported = toSignal(this.iframePlaybackService.contentInitialized$.pipe(scan((count) => count + 1, 0)));
  private readonly hasPlayableIframes = computed(() => {
    // The frames of the page before are forgotten with the first state of the new one.
    this.framesReported();
    this.state.playbackStatus();
    return this.iframePlaybackService.hasPlayableIframes;
  });
  private readonly kindPlayer = computed(() => this.kinds.map(({ player }) => player?.()).find(Boolean));
  private readonly hasInterval = computed(() => (this.state.traits()?.interval ?? 0) > 0);

  /** They wait for a touch or the play button, which a scan has to offer. */
  readonly hasSilentBoxes = computed(() => {
    const playsByItself = this.state.page()?.boxedContentAutoplay ?? this.state.panel()?.settings.boxedContentAutoplay;
    return !!this.state.traits()?.hasBoxes && !playsByItself && !this.hasInterval() && !this.state.hasEnded();
  });

  readonly showCntButton = computed(() => {
    const traits = this.state.traits();
    return (
      !!traits &&
      !this.state.hasEnded() &&
      (traits.hasSound ||
        this.hasPlayableIframes() ||
        traits.interval > 0 ||
        !!this.kindPlayer() ||
        this.state.hasPlayableWidgets() ||
        this.state.hasPlayableMultipleChoice())
    );
  });
  readonly cntButtonIcon = computed(() => {
    if (!this.showCntButton()) return 'play';
    switch (this.state.playbackStatus()) {
      case AudioStatus.PLAYING:
        return 'pause';
      case AudioStatus.PAUSED:
        return 'play';
      case AudioStatus.STOPPED:
        if (this.hasInterval()) return this.intervalManuallyPaused() ? 'play' : 'pause';
        // A film that is still loading hasn't been heard.
        return this.hasMoreToPlay() || this.reportedPage() !== this.state.page() ? 'play' : 'replay';
    }
  });
  readonly cntButtonAriaLabel = computed(
    () => ({ play: 'Abspielen', replay: 'Wiedergabe wiederholen', pause: 'Pausieren' })[this.cntButtonIcon()],
  );
  /** The page has not played this by itself. */
  private readonly hasMoreToPlay = computed(
    () => !!this.state.traits()?.hasBoxes || this.state.hasPlayableWidgets() || this.state.hasPlayableMultipleChoice(),
  );

  constructor() {
    effect((onCleanup) => {
      const page = this.state.page();
      if (!page) return;
      this.isLeft = false;
      const silence = setTimeout(() => this.reportedPage() === page || this.onPlaybackStatusChange(AudioStatus.STOPPED), SILENCE_AFTER);
      onCleanup(() => clearTimeout(silence));
    });
    effect(() => {
      const status = this.kindPlayer()?.playbackStatus();
      if (status !== undefined) untracked(() => this.onPlaybackStatusChange(status));
    });
    // Films, too, and exercises that speak.
    const endWatch = inject(UserPresence).watch(() => this.state.playbackStatus() === AudioStatus.PLAYING);
    // The documents after the last page are left standing like any page without a task.
    effect(() => this.state.showAttachmentLinks() && untracked(() => this.countTheWayHome()));
    // Questions, answers and results speak without the page's display: no music drowns them, and no page turns meanwhile.
    const isPlaying$ = this.audioService.currentAudioStatus$.pipe(map((status) => status === AudioStatus.PLAYING));
    combineLatest([isPlaying$, toObservable(this.inactivityAdvance.isResultSpoken)])
      .pipe(
        map((sounds) => sounds.some(Boolean)),
        distinctUntilChanged(),
        skip(1),
        filter(() => this.state.playbackStatus() !== AudioStatus.PLAYING),
        takeUntilDestroyed(),
      )
      .subscribe((isSpeaking) => this.giveWayTo(isSpeaking));
    // Pages with a task or a game stay until somebody comes: nobody is to hear their music all night.
    this.activityService
      .getUserActivity()
      .pipe(
        debounceTime(3_600_000),
        filter(() => !!this.state.traits()?.hasTask || !!this.state.traits()?.hasGame),
        takeUntilDestroyed(),
      )
      .subscribe(() => this.backgroundAudioService.pause());
    inject(DestroyRef).onDestroy(() => {
      endWatch();
      this.intervalService.stopInterval();
      this.backgroundAudioService.clearRemainingBackgroundAudio();
    });
  }

  /** Something speaks without the page's display. Its end brings the music back, and the page's time. */
  private get isSpeaking(): boolean {
    return this.audioService.currentAudioStatus === AudioStatus.PLAYING || this.inactivityAdvance.isResultSpoken();
  }

  private giveWayTo(isSpeaking: boolean): void {
    if (isSpeaking) {
      this.intervalService.pauseInterval();
      this.backgroundAudioService.pause();
      return;
    }
    this.backgroundAudioService.play();
    if (this.state.playbackStatus() === AudioStatus.STOPPED) this.resumeInterval();
  }

  onCntButton(): void {
    if (this.state.hasEnded()) return;
    const speaksWidgets = this.state.hasPlayableWidgets() && !this.hasInterval();
    const readsTask = this.state.hasPlayableMultipleChoice();
    const player = speaksWidgets || readsTask ? undefined : this.kindPlayer();
    const status = this.state.playbackStatus();
    if (player) player.toggle();
    else if (status === AudioStatus.PLAYING) this.contentController$.next(CMD_PAUSE);
    else if (status === AudioStatus.PAUSED) this.resume();
    else if (speaksWidgets) this.state.display()?.speak();
    else if (readsTask) void this.readTask();
    else if (this.hasInterval()) this.toggleInterval();
    else if (this.state.traits()?.hasBoxes) this.contentController$.next(CMD_PLAY_ALL_BOXES);
    else this.contentController$.next(CMD_PLAY);
  }

  /** One touch on the page plays it, also beside the film itself. */
  get playsByTouch(): boolean {
    const traits = this.state.traits();
    return !!(traits?.hasVideo || traits?.hasDocument) && !this.kindPlayer();
  }

  onClickContent(): void {
    if (this.playsByTouch) this.onCntButton();
  }

  /** For people who say what they want: what runs already stays as it is. */
  start(): void {
    if (this.showCntButton() && this.cntButtonIcon() !== 'pause') this.onCntButton();
  }

  pause(): void {
    if (this.cntButtonIcon() === 'pause') this.onCntButton();
  }

  onPlaybackStatusChange(status: AudioStatus): void {
    if (!this.isLeft) this.reportedPage.set(this.state.page());
    this.state.playbackStatus.set(status);
    if (status === AudioStatus.PLAYING) {
      this.intervalService.pauseInterval();
      this.backgroundAudioService.pause();
      this.activityService.stopRootGridRedirectTimeoutTimer();
      return;
    }
    if (!this.isSpeaking) this.giveWayTo(false);
    this.countTheWayHome();
  }

  /** Somebody has started something on the page. It comes to its end before the next page. */
  onUserInteraction(): void {
    if (this.hasInterval()) this.intervalService.pauseInterval();
  }

  /** Nobody's page turns while he writes on it. */
  inTextbox(isInTextbox: boolean): void {
    this.isInTextbox.set(isInTextbox);
    if (isInTextbox) this.intervalService.pauseInterval();
    if (this.state.playbackStatus() !== AudioStatus.STOPPED) return;
    if (!isInTextbox) this.resumeInterval();
    this.countTheWayHome();
  }

  async startBackgroundAudio(): Promise<void> {
    const { backgroundAudio, enableBackgroundAudioLoop } = this.state.panel()?.settings ?? {};
    if (!backgroundAudio) {
      this.backgroundAudioService.clearRemainingBackgroundAudio();
      return;
    }
    await this.backgroundAudioService.initializeBackgroundAudio(backgroundAudio, enableBackgroundAudioLoop ?? true);
    // It fades in as soon as it has loaded; somebody may be speaking by then.
    if (this.isSpeaking || this.state.playbackStatus() === AudioStatus.PLAYING) this.backgroundAudioService.pause();
  }

  /** Before another page, or something else in its place. */
  endPage(): void {
    this.isLeft = true;
    this.taskAudioService.emptyQueue();
    this.intervalService.stopInterval();
    this.intervalManuallyPaused.set(false);
    this.contentController$.next(CMD_STOP);
    const player = this.kindPlayer();
    if (player?.playbackStatus() !== AudioStatus.PLAYING) return;
    player.toggle();
    this.onPlaybackStatusChange(AudioStatus.PAUSED); // the player itself may be gone before it can tell
  }

  /** The page stays after all, with its next question for instance, and gets its whole time again. */
  keepPage(): void {
    if (this.isLeft) this.contentController$.next(CMD_KEEP);
    this.isLeft = false;
    if (this.state.playbackStatus() === AudioStatus.STOPPED) this.resumeInterval();
  }

  private resume(): void {
    this.contentController$.next(CMD_RESUME);
    // The page's display doesn't know of a task that is read out.
    if (this.state.hasPlayableMultipleChoice()) this.onPlaybackStatusChange(AudioStatus.PLAYING);
  }

  private async readTask(): Promise<void> {
    const page = this.state.page();
    this.onPlaybackStatusChange(AudioStatus.PLAYING);
    await this.taskAudioService.play(page?.layoutContent.cells[0].content.multipleChoiceContent);
    if (this.state.page() === page) this.onPlaybackStatusChange(AudioStatus.STOPPED);
  }

  private toggleInterval(): void {
    this.intervalManuallyPaused.update((isPaused) => !isPaused);
    if (this.intervalManuallyPaused()) this.intervalService.pauseInterval();
    else this.resumeInterval();
    this.countTheWayHome();
  }

  private resumeInterval(): void {
    if (this.isLeft || this.intervalManuallyPaused() || this.isInTextbox() || this.state.hasEnded()) return;
    this.intervalService.loadIntervalList([this.state.traits()?.interval ?? 0]);
    this.intervalService.resumeInterval();
  }

  private countTheWayHome(): void {
    const traits = this.state.traits();
    const staysOpen = this.state.panel()?.settings.disableRootGridRedirectTimeOut;
    // A show that somebody has paused, or on which he was about to do something, turns no page any more.
    const isTurning = !!traits && traits.interval > 0 && !this.isInTextbox() && this.cntButtonIcon() === 'pause';
    const staysForSomebody = !this.state.showAttachmentLinks() && !!traits && (traits.hasGame || traits.hasTask || isTurning);
    if (!traits || staysOpen || staysForSomebody) {
      this.activityService.stopRootGridRedirectTimeoutTimer();
    } else {
      this.activityService.startRootGridRedirectTimeoutTimer().catch((error: unknown) => console.error(error));
    }
  }
}
