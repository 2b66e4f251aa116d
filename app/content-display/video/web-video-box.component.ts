/*
 * Shows a web video in a platform frame or a video element and works both through the same player
 * interface. Once a player is ready it is registered with WebVideoPlayerService under its box, and
 * only then is it reported to the page. Touches don't start the video here: they go out as
 * videoClick, and playback is started through the service. Whether the box is active comes back
 * from there and drives an effect, which runs the clock, the menu bar and full screen.
 */
import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  NgZone,
  computed,
  effect,
  inject,
  input,
  linkedSignal,
  output,
  signal,
  untracked,
} from '@angular/core';
import { YtService } from '../../audio/yt.service';
import { BoxedContentStyleResolver } from '../../core/resources/boxed-contents/boxed-content-style-resolver';
import { BrowserDetectionService } from '../../core/platform/browser/browser-detection.service';
import { BypassSecurityPipe } from '../../core/platform/http/bypass-security.pipe';
import { isOwnAddress, isWebAddress } from '../../core/platform/http/safe-address';
import { VolumeService } from '../../core/media/sound/volume.service';
import { DesktopShellService } from '../../core/platform/terminal/desktop-shell.service';
import type { PanelSettings } from '../../model/board/panel-settings';
import { boxCss } from '../../model/boxed-contents/box-frame';
import type { BoxedWebVideoContent } from '../../model/contents/boxed-web-video-content';
import { IconComponent } from '../../shell/icon/icon.component';
import { boxLevel, boxStyle } from '../boxes/box-style';
import { LimitedWindowsDirective } from '../frames/limited-windows.directive';
import { loadedFrame } from '../frames/loaded-frame';
import { TimestampPipe, clockText } from './timestamp.pipe';
import { ElementPlayer, PlatformPlayer, type WebVideoPlayer } from './web-video-player';
import { WebVideoPlayerService } from './web-video-player.service';

/** How long (milliseconds) the controls stay after the video has started. */
const menuBarTime = 3000;
/**
 * Milliseconds between two looks at the player's position; the clock lags behind a change of
 * second by about this much.
 */
const refreshInterval = 100;

/** A web video on a picture, with controls of our own that are the same for every source. */
@Component({
  selector: 'frontend-web-video-box',
  imports: [BypassSecurityPipe, IconComponent, LimitedWindowsDirective, TimestampPipe],
  templateUrl: './web-video-box.component.html',
  styleUrls: ['./seek-bar.css', './web-video-box.component.css'],
  changeDetection: ChangeDetectionStrategy.OnPush,
  // The page around it plays and pauses when it is touched.
  host: { '[class.fullscreen]': 'fullScreenMode()', '(click)': '$event.stopPropagation()' },
})
export class WebVideoBoxComponent {
  private readonly webVideoPlayerService = inject(WebVideoPlayerService);
  private readonly boxedContentStyleResolver = inject(BoxedContentStyleResolver);
  private readonly browserDetectionService = inject(BrowserDetectionService);
  private readonly ytService = inject(YtService);
  private readonly isDesktopShell = inject(DesktopShellService).isDesktopShell;
  private readonly volumeService = inject(VolumeService);
  private readonly zone = inject(NgZone);

  readonly webVideoBox = input.required<BoxedWebVideoContent>();
  readonly panelSettings = input<PanelSettings>();
  /** The player is ready; false when it has failed. */
  readonly playerInitialized = output<boolean>();
  /** "toggle": the video was touched; "initial": somebody has chosen another place in it. */
  readonly videoClick = output<'toggle' | 'initial'>();
  readonly isFullscreen = output<boolean>();

  protected readonly address = computed(() => {
    const url = this.webVideoBox().webContent?.url;
    return isWebAddress(url) ? url : undefined;
  });
  /** Files that people have uploaded lie beside the application's own pages; no frame may run them as such. */
  protected readonly isPlatformVideo = computed(() => {
    const address = this.address() ?? '';
    return !!this.ytService.getYTVideoId(address) && !isOwnAddress(address);
  });

  protected readonly hasFailed = signal(false);
  /**
   * Undefined until the frame or element has loaded. A volume chosen before that is kept in its
   * signal and handed over when playback starts.
   */
  private readonly player = signal<WebVideoPlayer | undefined>(undefined);
  protected readonly currentTime = signal(0);
  protected readonly totalTime = signal(0);
  /** 0 to 100; follows the page's volume until somebody moves the slider. */
  protected readonly volume = linkedSignal(() => (this.volumeService.isMuted ? 0 : this.volumeService.baseVolume));
  protected readonly isMuted = signal(false);
  protected readonly fullScreenMode = signal(false);
  protected readonly touchOverlayVisible = signal(false);
  /**
   * Only the timed part of the menu bar's visibility; the touch overlay shows the bar
   * independently of it.
   */
  private readonly showMenuBar = signal(false);

  /** From the start of the video to its end, pauses included. */
  protected readonly isPlayed = computed(() => this.webVideoPlayerService.isActive(this.webVideoBox()));
  protected readonly isPaused = computed(() => !this.isPlayed() || this.webVideoPlayerService.isPaused);
  protected readonly hideBox = computed(() => this.webVideoBox().transparencyMode && !this.isPlayed());
  /**
   * A hidden box shows no bar on account of the timer, but the touch overlay brings it up even
   * then.
   */
  protected readonly isMenuBarShown = computed(() => (this.showMenuBar() && !this.hideBox()) || this.touchOverlayVisible());
  /**
   * Padding keeps short times at five characters: 59 and 750 seconds give "00:59 : 12:30". Times
   * with hours are longer already and stay as they are.
   */
  protected readonly timer = computed(() =>
    [this.currentTime(), this.totalTime()].map((time) => clockText(time).padStart(5, '0')).join(' : '),
  );
  protected readonly isPhone = this.browserDetectionService.isPhone();
  protected readonly isTouchDevice = this.isPhone || this.browserDetectionService.isTablet() || this.isDesktopShell;

  /**
   * Tells a playback that has ended from one that never began; the effect also runs once at the
   * start, when nothing has played.
   */
  private hasStarted = false;
  private hiding?: ReturnType<typeof setTimeout>;
  private refreshing?: ReturnType<typeof setInterval>;
  /** Somebody drags the handle: the player needn't follow every step. */
  private seeking?: ReturnType<typeof setTimeout>;

  /**
   * In full screen the place and level of the box no longer count, only its active frame.
   */
  protected readonly style = computed(() => {
    const { location, style } = this.webVideoBox();
    const frame = this.boxedContentStyleResolver.resolve(style, this.panelSettings()?.boxedContentStyle);
    return this.fullScreenMode()
      ? boxCss(frame.active, frame.borderRadius)
      : { ...boxStyle(location, frame, this.isPlayed()), ...boxLevel(this.webVideoBox()) };
  });

  constructor() {
    effect(() => {
      // Both are read here, outside untracked, and so are all the effect depends on. follow reads
      // the volume and the full screen state too; if those were tracked, moving the slider would
      // run it again and restart the menu bar's timer.
      const [isPlayed, isPaused] = [this.isPlayed(), this.isPaused()];
      untracked(() => this.follow(isPlayed, isPaused));
    });
    inject(DestroyRef).onDestroy(() => {
      clearTimeout(this.hiding);
      clearInterval(this.refreshing);
      clearTimeout(this.seeking);
      this.player()?.destroy();
      // Ends the wait of a playback still under way; otherwise whoever awaits it would never go
      // on.
      this.webVideoPlayerService.removePlayer(this.webVideoBox());
    });
  }

  protected async useFrame(event: Event): Promise<void> {
    const frame = loadedFrame(event);
    // A frame can fire its load event again; the player made the first time stays in use.
    if (!frame || this.player()) return;
    // The player reports many times a second.
    const player = this.zone.runOutsideAngular(() => new PlatformPlayer(frame));
    // Set before the wait, so that a second load event finds it and the clean-up can destroy it.
    this.player.set(player);
    // Until the frame has answered, the service doesn't know the player and would refuse to start
    // it.
    await player.ready;
    // Only the button's state is taken from the address, where mute=1 means silent; the player is
    // sent no command.
    this.isMuted.set(new URL(this.address()!, document.baseURI).searchParams.get('mute') === '1');
    this.useReadyPlayer(player);
  }

  protected useElement({ target }: Event): void {
    const player = new ElementPlayer(target as HTMLVideoElement);
    this.player.set(player);
    // The player has muted itself by then; just the button has to follow.
    player.silenced$.subscribe(() => this.isMuted.set(true));
    this.useReadyPlayer(player);
  }

  protected giveUp(): void {
    this.hasFailed.set(true);
    this.playerInitialized.emit(false);
  }

  protected touch(isOnPlayButton = false): void {
    // On a touch device a tap on the picture shows or hides the controls, and only the play button
    // toggles playback. Elsewhere a click anywhere on the video does.
    if (this.isTouchDevice && !isOnPlayButton) this.touchOverlayVisible.update((isVisible) => !isVisible);
    else this.videoClick.emit('toggle');
  }

  protected seek({ target }: Event): void {
    const time = (target as HTMLInputElement).valueAsNumber;
    this.currentTime.set(time);
    // Each step of the handle restarts the 100 milliseconds, so steps 50 milliseconds apart lead
    // to one seekTo, with the last time. The clock follows at once.
    clearTimeout(this.seeking);
    this.seeking = setTimeout(() => {
      // refreshTime stands still as long as this is set.
      this.seeking = undefined;
      this.player()?.seekTo(time);
      this.videoClick.emit('initial');
    }, 100);
  }

  protected toggleMuted(): void {
    this.isMuted.update((isMuted) => !isMuted);
    this.player()?.setMuted(this.isMuted());
    // Sound switched on at volume 0 would still be silent, so the volume goes to 100.
    if (!this.isMuted() && !this.volume()) this.changeVolume(100);
  }

  protected changeVolume(volume: number): void {
    this.volume.set(volume);
    this.player()?.setVolume(volume);
  }

  protected setFullscreen(isFullscreen: boolean): void {
    // follow asks for the normal size at every end; without this check the page would be told of
    // changes that didn't happen.
    if (isFullscreen === this.fullScreenMode()) return;
    this.fullScreenMode.set(isFullscreen);
    this.isFullscreen.emit(isFullscreen);
  }

  private useReadyPlayer(player: WebVideoPlayer): void {
    this.totalTime.set(Math.floor(player.duration));
    // Must come before the report: a listener that starts the video at once would otherwise be
    // rejected for want of a player.
    this.webVideoPlayerService.addPlayer(this.webVideoBox(), player);
    this.playerInitialized.emit(true);
  }

  private follow(isPlayed: boolean, isPaused: boolean): void {
    // Whatever the new state, the old clock stops first, so two intervals never run side by side.
    clearInterval(this.refreshing);
    if (isPlayed && !isPaused) {
      this.player()?.setVolume(this.volume()); // the page's, unless somebody has moved the slider
      // Outside the zone, ten ticks a second don't set off change detection; the signals ask for
      // drawing when a value changes.
      this.refreshing = this.zone.runOutsideAngular(() => setInterval(() => this.refreshTime(), refreshInterval));
      this.keepMenuBar();
      this.hiding = setTimeout(() => this.showMenuBar.set(false), menuBarTime);
      // Happens once per playback, as hasStarted holds until the end: whoever leaves full screen
      // meanwhile isn't sent back.
      if (this.webVideoBox().autoFullscreen && !this.hasStarted) this.setFullscreen(true);
      this.hasStarted = true;
    } else if (isPlayed) {
      this.keepMenuBar();
    } else if (this.hasStarted) {
      this.hasStarted = false;
      this.setFullscreen(false);
      this.keepMenuBar();
      // The last look may have read 59 of 60 seconds. The clock jumps to the end also when the
      // video was stopped halfway.
      this.currentTime.set(this.totalTime());
    }
  }

  private keepMenuBar(): void {
    // A hide still pending from an earlier start would take the bar away too soon. The bar now
    // stays until a caller sets a new timer.
    clearTimeout(this.hiding);
    this.showMenuBar.set(true);
  }

  /** The clock shows whole seconds; more often nothing needs to be drawn. */
  private refreshTime(): void {
    // The player is still at the old place; reading it would make the handle jump back while it is
    // dragged.
    if (this.seeking) return;
    const player = this.player();
    this.currentTime.set(Math.floor(player?.currentTime ?? 0));
    this.totalTime.set(Math.floor(player?.duration ?? 0));
  }
}
