import { Injectable, inject, signal } from '@angular/core';
import { Subject, concatMap, debounceTime, filter, firstValueFrom } from 'rxjs';
import { DesktopShellService } from '../../platform/terminal/desktop-shell.service';
import { UserService } from '../../session/current-user/user.service';
import { UserSettingsService } from '../../resources/people/user-settings.service';

/**
 * The volume that every player of the application follows.
 *
 * Staff, and everybody at a terminal, hear each content at the volume it was given, until somebody moves the slider.
 * Viewers in a browser have a volume of their own, which is remembered.
 */
@Injectable({ providedIn: 'root' })
export class VolumeService {
  private readonly userService = inject(UserService);
  private readonly userSettingsService = inject(UserSettingsService);
  private readonly isDesktopShell = inject(DesktopShellService).isDesktopShell;

  /** Set once somebody has changed the volume by hand: from then on the contents' own start volumes don't count. */
  sliderHasBeenUsed = false;

  private readonly volumeChanges = new Subject<void>();
  /** Each change of `baseVolume` or `isMuted` by hand. */
  readonly volumeChange$ = this.volumeChanges.asObservable();
  private readonly volumesToSave = new Subject<number>();
  readonly baseVolume$ = this.volumesToSave.asObservable();

  private readonly percent = signal(100);
  private readonly muted = signal(false);
  /** False until we know better. */
  private staffOrKiosk = this.isDesktopShell;
  private savedVolume?: number;

  constructor() {
    void this.takeUpUsersVolume();
    this.baseVolume$
      .pipe(
        debounceTime(1000),
        filter((volume) => !this.staffOrKiosk && volume !== this.savedVolume),
        concatMap((volume) => this.save(volume)),
      )
      .subscribe();
  }

  /** Percent, 0 to 100. Whoever changes it wants to hear it. */
  get baseVolume(): number {
    return this.percent();
  }

  set baseVolume(percent: number) {
    this.muted.set(false);
    this.percent.set(percent);
    this.volumeChanges.next();
    if (!this.staffOrKiosk) this.volumesToSave.next(percent);
  }

  get isMuted(): boolean {
    return this.muted();
  }

  set isMuted(isMuted: boolean) {
    this.muted.set(isMuted);
    this.volumeChanges.next();
  }

  /** Percent: silence while muted. */
  get heardVolume(): number {
    return this.isMuted ? 0 : this.baseVolume;
  }

  /** Switches the sound off, and on again as loud as it was. Nobody's own volume changes by that: some speak with their board. */
  toggleAudioMute(): void {
    if (this.baseVolume > 0) this.isMuted = !this.isMuted;
    else this.baseVolume = 100;
  }

  /** Takes over a content's start volume (0 to 1) where contents decide. */
  setStartVolume(fraction: number): void {
    if (this.staffOrKiosk) this.percent.set(100 * fraction);
  }

  adjustStartVolume(element: HTMLMediaElement): void {
    this.adjustFadingVolume(element, 1);
  }

  adjustStartVolumeGainNode(gain: GainNode): void {
    this.adjustFadingVolumeGainNode(gain, 1);
  }

  adjustVolume(element: HTMLMediaElement): void {
    this.adjustStartVolume(element);
    this.sliderHasBeenUsed = true;
  }

  adjustVolumeGainNode(gain: GainNode): void {
    this.adjustStartVolumeGainNode(gain);
    this.sliderHasBeenUsed = true;
  }

  /** Only a part (0 to 1) of the shared volume. */
  adjustFadingVolume(element: HTMLMediaElement, factor: number): void {
    const volume = this.effectiveVolume * factor;
    element.volume = volume;
    element.muted = volume === 0; // iPads and iPhones take notice of nothing else
  }

  adjustFadingVolumeGainNode(gain: GainNode, factor: number): void {
    gain.gain.value = this.effectiveVolume * factor;
  }

  /** How loud (0 to 1) something with a volume of its own plays beside other sounds, whose start volumes don't touch it. */
  volumeBeside(ownVolume: number): number {
    const isContentsChoice = this.staffOrKiosk && !this.sliderHasBeenUsed;
    return ownVolume * (isContentsChoice && !this.isMuted ? 1 : this.effectiveVolume);
  }

  async waitForUserSettingsToBeLoaded(): Promise<void> {
    if (!this.userSettingsService.isLoaded) await firstValueFrom(this.userSettingsService.settingsUpdated$);
  }

  private get effectiveVolume(): number {
    return this.heardVolume / 100;
  }

  private async takeUpUsersVolume(): Promise<void> {
    // Settings load after the login, so the roles are known by then.
    await this.waitForUserSettingsToBeLoaded();
    this.staffOrKiosk = this.isDesktopShell || !(await this.userService.hasOnlyViewerRole());
    if (this.staffOrKiosk) return;
    const volume = this.userSettingsService.get('Volume');
    this.savedVolume = typeof volume === 'number' ? volume : undefined;
    if (!this.sliderHasBeenUsed) this.percent.set(this.savedVolume ?? 100);
  }

  private async save(volume: number): Promise<void> {
    try {
      await this.userSettingsService.set('Volume', volume);
      this.savedVolume = volume;
    } catch (error) {
      console.error('The volume could not be saved', error);
    }
  }
}
