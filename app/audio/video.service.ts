import { Injectable, NgZone, computed, inject, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { BehaviorSubject, Observable, Subject, finalize, firstValueFrom, fromEvent, map, merge, switchMap, take, throwError } from 'rxjs';
import { AppConfigService } from '../core/platform/config/app-config.service';
import { CoreHttpService } from '../core/platform/http/core-http.service';
import type { PlaybackEnd } from '../core/media/sound/audio-queue-entry';
import { VolumeService } from '../core/media/sound/volume.service';
import { UserService } from '../core/session/current-user/user.service';
import { StallWatch } from './stall-watch';

export interface VideoStatus {
  /** Seconds. */
  currentTime: number;
  duration: number;
  manifestUrl: string;
  element: HTMLVideoElement;
}

export interface VideoInformation {
  height: number;
  width: number;
  aspectRatio: number;
}

const statusInterval = 100;

interface StreamPlayer {
  destroy(): void;
}

/** What shows a video in an element; without a player while that is being loaded. */
interface Screening {
  /** 0 to 1. */
  startVolume: number;
  player?: StreamPlayer;
  /** Nobody shall wait for a video that can't be had. */
  hasFailed?: boolean;
}

/** Plays the stored videos of a page. They are streamed, and known by the URL of their manifest. */
@Injectable({ providedIn: 'root' })
export class VideoService {
  private readonly volumeService = inject(VolumeService);
  private readonly coreHttpService = inject(CoreHttpService);
  private readonly appConfigService = inject(AppConfigService);
  private readonly stallWatch = inject(StallWatch);
  private readonly zone = inject(NgZone);
  private readonly token = toSignal(inject(UserService).getToken$(), { initialValue: '' });

  private readonly screenings = new Map<HTMLVideoElement, Screening>();
  /** The videos that can be played, by manifest URL. */
  private readonly elements = new Map<string, HTMLVideoElement>();
  /** Ends the waiting for a video that plays or pauses. */
  private readonly stops = new Map<HTMLVideoElement, Subject<PlaybackEnd>>();
  private readonly playing = signal<ReadonlySet<HTMLVideoElement>>(new Set());
  private readonly paused = signal<ReadonlySet<HTMLVideoElement>>(new Set());
  private readonly playingFiles = computed(() => {
    const active = new Set([...this.playing(), ...this.paused()]);
    return [...this.elements].filter(([, element]) => active.has(element)).map(([manifestUrl]) => manifestUrl);
  });
  private readonly silenced = signal<ReadonlySet<HTMLVideoElement>>(new Set());
  private readonly pausedState = new BehaviorSubject(false);
  readonly isPaused$ = this.pausedState.asObservable();

  private readonly statuses = new Subject<VideoStatus>();
  /** Each playing video, ten times a second, outside the zone. */
  readonly statusForElements$ = this.statuses.asObservable();
  private statusTimer?: ReturnType<typeof setInterval>;

  constructor() {
    this.volumeService.volumeChange$.subscribe(() => {
      // Paused ones go on with it.
      [...this.playing(), ...this.paused()].forEach((element) => this.volumeService.adjustVolume(element));
      this.silenced.set(new Set()); // the touch that changed it gives them their sound, too
    });
  }

  get currentlyPlayingElements(): ReadonlySet<HTMLVideoElement> {
    return this.playing();
  }

  get currentlyPausedElements(): ReadonlySet<HTMLVideoElement> {
    return this.paused();
  }

  /** Whether it plays without its sound, which the browser holds back until somebody touches the video. */
  isSilenced(element: HTMLVideoElement): boolean {
    return this.silenced().has(element);
  }

  /** To be called while a touch is handled. */
  giveSound(element: HTMLVideoElement): void {
    this.silenced.update((silenced) => new Set([...silenced].filter((other) => other !== element)));
    this.volumeService.adjustStartVolume(element);
  }

  /** Manifest URLs of the videos that play or pause. */
  get fileOfCurrentlyPlayingVideo(): readonly string[] {
    return this.playingFiles();
  }

  get isPaused(): boolean {
    return this.pausedState.value;
  }

  /** Shows the video in the element. With `register` it can be played by its URL. */
  async loadVideo(element: HTMLVideoElement, manifestUrl: string, startVolume: number, register: boolean): Promise<void> {
    this.unloadVideo(element);
    const screening: Screening = { startVolume };
    this.screenings.set(element, screening);
    element.addEventListener('error', () => (screening.hasFailed = true), { once: true });
    if (register) this.elements.set(manifestUrl, element);
    this.applyStartVolume(element);
    if (!register) element.muted = true;

    const player = await this.createPlayer(element, manifestUrl).catch((error: unknown) => {
      element.dispatchEvent(new Event('error'));
      throw error;
    });
    if (this.screenings.get(element) === screening) screening.player = player;
    else player.destroy();
  }

  /** To be called when the element leaves the page. */
  unloadVideo(element: HTMLVideoElement): void {
    this.stops.get(element)?.next('stopped');
    this.screenings.get(element)?.player?.destroy();
    this.screenings.delete(element);
    for (const [manifestUrl, registered] of this.elements) if (registered === element) this.elements.delete(manifestUrl);
  }

  /** Whether some element shows it; not while it is still being converted. */
  isLoaded(manifestUrl: string): boolean {
    return this.elements.has(manifestUrl);
  }

  /** Where the browser allows no sound yet, the video plays without it. Fails when it can't be played. */
  async play(manifestUrl: string): Promise<PlaybackEnd> {
    this.stop();
    return this.start(manifestUrl);
  }

  /** Plays them side by side, beside what plays already; answers when none of them plays any more. */
  async playMultiple(manifestUrls: readonly string[]): Promise<PlaybackEnd> {
    manifestUrls.forEach((manifestUrl) => this.getElement(manifestUrl));
    const ends = await Promise.all(manifestUrls.map((manifestUrl) => this.start(manifestUrl)));
    return ends.includes('stopped') ? 'stopped' : 'ended';
  }

  pause(): void {
    if (this.playing().size === 0) return;
    this.playing().forEach((element) => element.pause());
    this.paused.update((paused) => new Set([...paused, ...this.playing()]));
    this.setPlaying([]);
    this.pausedState.next(true);
  }

  resume(): void {
    if (this.paused().size === 0) return;
    this.paused().forEach((element) => void element.play().catch(() => undefined));
    this.setPlaying([...this.playing(), ...this.paused()]);
    this.paused.set(new Set());
    this.pausedState.next(false);
  }

  stop(): void {
    for (const stop of [...this.stops.values()]) stop.next('stopped');
  }

  /** Forgets the videos of the page. */
  clear(): void {
    this.stop();
    const registered = new Set(this.elements.values());
    for (const element of this.screenings.keys()) {
      if (registered.has(element) || !element.isConnected) this.unloadVideo(element);
    }
    this.pausedState.next(false);
  }

  /** Moves all videos that play or pause by so many seconds. */
  playStep(seconds: number): void {
    for (const element of [...this.playing(), ...this.paused()]) {
      element.currentTime = Math.min(Math.max(element.currentTime + seconds, 0), element.duration || 0);
    }
  }

  getVideoInformationByManifestUrl(manifestUrl: string): Observable<VideoInformation> {
    return new Observable((subscriber) => {
      const element = document.createElement('video');
      element.addEventListener('loadedmetadata', () => {
        const { videoHeight: height, videoWidth: width } = element;
        subscriber.next({ height, width, aspectRatio: width / height });
        subscriber.complete();
      });
      element.addEventListener('error', () => subscriber.error(cannotPlay(manifestUrl)));
      const player = this.createPlayer(element, manifestUrl);
      player.catch((error: unknown) => subscriber.error(error));
      return () => void player.then((created) => created.destroy()).catch(() => undefined);
    });
  }

  private getElement(manifestUrl: string): HTMLVideoElement {
    const element = this.elements.get(manifestUrl);
    if (!element) throw new Error(`Kein Videoelement für ${manifestUrl}`);
    return element;
  }

  private async start(manifestUrl: string): Promise<PlaybackEnd> {
    const element = this.getElement(manifestUrl);
    const screening = this.screenings.get(element);
    if (screening?.hasFailed) {
      await this.loadVideo(element, manifestUrl, screening.startVolume, true); // the network may be back
      this.getElement(manifestUrl); // fails when the page has gone meanwhile
    }
    this.stops.get(element)?.next('stopped');

    const film = { position: () => element.currentTime, isPaused: () => this.paused().has(element) };
    const stop = new Subject<PlaybackEnd>();
    this.stops.set(element, stop);
    const end = firstValueFrom(
      merge(
        stop,
        merge(fromEvent(element, 'ended'), this.stallWatch.watch(film)).pipe(map(() => 'ended' as const)),
        fromEvent(element, 'error').pipe(switchMap(() => throwError(() => cannotPlay(manifestUrl)))),
      ).pipe(
        take(1),
        finalize(() => this.forget(element)),
      ),
    );
    this.setPlaying([...this.playing(), element]);
    this.pausedState.next(false);
    this.applyStartVolume(element);
    element.play().catch((error: unknown) => {
      if (this.stops.get(element) !== stop || !(error instanceof DOMException) || error.name !== 'NotAllowedError') return;
      element.muted = true;
      this.silenced.update((silenced) => new Set([...silenced, element]));
      // To save their battery, iPads and iPhones refuse silent films, too: this one waits for a touch, as if it were paused.
      element.play().catch(() => {
        if (this.stops.get(element) !== stop) return;
        this.giveSound(element);
        this.pause();
      });
    });
    return end;
  }

  /** The video has ended, or nobody waits for its end any more. */
  private forget(element: HTMLVideoElement): void {
    this.stops.delete(element);
    element.pause();
    this.setPlaying([...this.playing()].filter((other) => other !== element));
    this.paused.update((paused) => new Set([...paused].filter((other) => other !== element)));
    this.silenced.update((silenced) => new Set([...silenced].filter((other) => other !== element)));
    if (this.isPaused && this.paused().size === 0) this.pausedState.next(false);
  }

  private setPlaying(elements: HTMLVideoElement[]): void {
    this.playing.set(new Set(elements));
    clearInterval(this.statusTimer);
    if (elements.length === 0) return;
    this.statusTimer = this.zone.runOutsideAngular(() => setInterval(() => this.reportStatus(), statusInterval));
  }

  private reportStatus(): void {
    for (const [manifestUrl, element] of this.elements) {
      if (!this.playing().has(element)) continue;
      const { currentTime, duration } = element;
      this.statuses.next({ currentTime, duration, manifestUrl, element });
    }
  }

  private applyStartVolume(element: HTMLVideoElement): void {
    if (!this.volumeService.sliderHasBeenUsed) this.volumeService.setStartVolume(this.screenings.get(element)?.startVolume ?? 1);
    this.volumeService.adjustStartVolume(element);
  }

  private async createPlayer(element: HTMLVideoElement, manifestUrl: string): Promise<StreamPlayer> {
    if (!canFeedVideos()) return playByItself(element, manifestUrl);
    // The player works with many timers and requests of its own.
    return this.zone.runOutsideAngular(async () => {
      const { HlsFactory } = await import('./hls-factory');
      const player = HlsFactory.create((url) => this.getTokenFor(url));
      HlsFactory.connect(player, element, manifestUrl, () => firstValueFrom(this.coreHttpService.getBlobResponse(manifestUrl)));
      return player;
    });
  }

  /** Manifests may name other hosts, which the token is not for. */
  private getTokenFor(url: string): string | undefined {
    const { coreUrl } = this.appConfigService.getAppConfig();
    return coreUrl && isBelow(url, coreUrl) ? this.token() : undefined;
  }
}

/** Whether players like ours can work in this browser; iPhones of before iOS 17.1 admit none but their own. */
export function canFeedVideos(): boolean {
  return 'MediaSource' in window || 'ManagedMediaSource' in window;
}

/** The browser's own player sends no token, so it depends on the service whether there is something to see. */
function playByItself(element: HTMLVideoElement, manifestUrl: string): StreamPlayer {
  element.src = manifestUrl;
  return {
    destroy: () => {
      element.removeAttribute('src');
      element.load();
    },
  };
}

function isBelow(url: string, base: string): boolean {
  const folder = new URL(base.endsWith('/') ? base : `${base}/`, document.baseURI).href;
  return new URL(url, document.baseURI).href.startsWith(folder);
}

function cannotPlay(manifestUrl: string): Error {
  return new Error(`The video ${manifestUrl} can't be played`);
}
