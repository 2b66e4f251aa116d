import { Injectable, inject, signal } from '@angular/core';
import { BehaviorSubject, merge, tap } from 'rxjs';
import { StallWatch } from '../../audio/stall-watch';
import { VolumeService } from '../../core/media/sound/volume.service';
import type { BoxedWebVideoContent } from '../../model/contents/boxed-web-video-content';
import type { WebVideoPlayer } from './web-video-player';

interface ActiveWebVideoPlayer {
  player: WebVideoPlayer;
  /** Ends the wait for this playback. */
  end: () => void;
}

/** Plays the web video boxes of the shown page. A box's player is known from when it is ready until the page changes. */
@Injectable({ providedIn: 'root' })
export class WebVideoPlayerService {
  private readonly volumeService = inject(VolumeService);
  private readonly stallWatch = inject(StallWatch);

  private readonly initializedPlayers = new Map<BoxedWebVideoContent, WebVideoPlayer>();
  private readonly activePlayers = signal<ReadonlyMap<BoxedWebVideoContent, ActiveWebVideoPlayer>>(new Map());
  private readonly paused = new BehaviorSubject(false);
  readonly isPaused$ = this.paused.asObservable();

  constructor() {
    this.volumeService.volumeChange$.subscribe(() => {
      for (const { player } of this.activePlayers().values()) this.adjustVolume(player);
    });
  }

  get isPaused(): boolean {
    return this.paused.value;
  }

  /** Whether the box plays or is paused. */
  isActive(box: BoxedWebVideoContent): boolean {
    return this.activePlayers().has(box);
  }

  addPlayer(box: BoxedWebVideoContent, player: WebVideoPlayer): void {
    this.initializedPlayers.set(box, player);
  }

  /** The box has left the page. */
  removePlayer(box: BoxedWebVideoContent): void {
    this.activePlayers().get(box)?.end();
    this.initializedPlayers.delete(box);
  }

  /** Stops the other boxes. Resolves when the video has ended or something stopped it. */
  async play(box: BoxedWebVideoContent): Promise<void> {
    this.stopAll();
    await this.start(box, 'Player not initialized');
  }

  /** Plays the boxes side by side, beside what plays already. Resolves when all have ended. */
  async playParallel(boxes: readonly BoxedWebVideoContent[]): Promise<void> {
    await Promise.all(boxes.map((box) => this.start(box, 'Player not initialized for content')));
  }

  pauseVideo(): void {
    this.setPaused(true);
  }

  resumeVideo(): void {
    this.setPaused(false);
  }

  stopAll(): void {
    for (const { player, end } of [...this.activePlayers().values()]) {
      player.stop();
      end();
    }
  }

  /** Forgets the boxes of the page. */
  clear(): void {
    this.stopAll();
    this.initializedPlayers.clear();
  }

  private start(box: BoxedWebVideoContent, failure: string): Promise<void> {
    const player = this.initializedPlayers.get(box);
    if (!player) return Promise.reject(new Error(failure));
    this.activePlayers().get(box)?.end();
    return new Promise((resolve) => {
      const end = () => {
        states.unsubscribe();
        this.activePlayers.update((players) => new Map([...players].filter(([other]) => other !== box)));
        if (this.activePlayers().size === 0) this.paused.next(false);
        resolve();
      };
      const standstill$ = this.stallWatch.watch({ position: () => player.currentTime, isPaused: () => this.isPaused });
      const states = merge(player.state$, standstill$.pipe(tap(() => player.stop()))).subscribe((state) => {
        // On a slow line it would begin later, over the next boxes. What has arrived of it stays for the next touch.
        if (state === 'failed') player.pause();
        if (state !== 'playing' && state !== 'paused') end();
      });
      this.activePlayers.update((players) => new Map([...players, [box, { player, end }]]));
      this.paused.next(false);
      // Else it would be as quiet as the sound before it.
      if (!this.volumeService.sliderHasBeenUsed) this.volumeService.setStartVolume(1);
      this.adjustVolume(player);
      player.play();
    });
  }

  private setPaused(isPaused: boolean): void {
    if (this.activePlayers().size === 0 || isPaused === this.isPaused) return;
    for (const { player } of this.activePlayers().values()) {
      if (isPaused) player.pause();
      else player.play();
    }
    this.paused.next(isPaused);
  }

  private adjustVolume(player: WebVideoPlayer): void {
    const { isMuted, baseVolume } = this.volumeService;
    player.setVolume(isMuted ? 0 : baseVolume);
  }
}
