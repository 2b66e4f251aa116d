import { Injectable } from '@angular/core';
import { Subject } from 'rxjs';

/** The volume that every player of the application follows. */
@Injectable({ providedIn: 'root' })
export class VolumeService {
  /** Set once somebody has changed the volume by hand: from then on the contents' own start volumes don't count. */
  sliderHasBeenUsed = false;

  private readonly volumeChanges = new Subject<void>();
  readonly volumeChange$ = this.volumeChanges.asObservable();
  private percent = 100;
  private muted = false;

  /** Percent, 0 to 100. */
  get baseVolume(): number {
    return this.percent;
  }

  set baseVolume(percent: number) {
    this.percent = percent;
    this.volumeChanges.next();
  }

  get isMuted(): boolean {
    return this.muted;
  }

  set isMuted(isMuted: boolean) {
    this.muted = isMuted;
    this.volumeChanges.next();
  }

  /** Takes over a content's start volume (0 to 1), for staff and on terminals only. */
  setStartVolume(_fraction: number): void {
    // Follows with the user services.
  }

  adjustStartVolume(element: HTMLMediaElement): void {
    element.volume = this.effectiveVolume;
  }

  adjustStartVolumeGainNode(gain: GainNode): void {
    gain.gain.value = this.effectiveVolume;
  }

  adjustVolume(element: HTMLMediaElement): void {
    this.adjustStartVolume(element);
    this.sliderHasBeenUsed = true;
  }

  adjustVolumeGainNode(gain: GainNode): void {
    this.adjustStartVolumeGainNode(gain);
    this.sliderHasBeenUsed = true;
  }

  adjustFadingVolume(element: HTMLMediaElement, factor: number): void {
    element.volume = this.effectiveVolume * factor;
  }

  adjustFadingVolumeGainNode(gain: GainNode, factor: number): void {
    gain.gain.value = this.effectiveVolume * factor;
  }

  private get effectiveVolume(): number {
    return this.muted ? 0 : this.percent / 100;
  }
}
