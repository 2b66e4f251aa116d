/*
 * Connects the labelled slider to VolumeService: it shows heardVolume, writes movements to
 * baseVolume, and lets the icon toggle muting.
 */
import { ChangeDetectionStrategy, Component, booleanAttribute, computed, inject, input } from '@angular/core';
import { VolumeService } from '../../../core/media/sound/volume.service';
import { LabelledSliderComponent } from './labelled-slider.component';

/** The volume of everything that plays. */
@Component({
  selector: 'frontend-volume-slider',
  imports: [LabelledSliderComponent],
  template: `
    <frontend-labelled-slider
      label="Lautstärke"
      [icon]="isSilent() ? 'volume_off' : 'volume_up'"
      [iconLabel]="isSilent() ? 'Ton einschalten' : 'Ton ausschalten'"
      [value]="volumeService.heardVolume"
      [percent]="percent()"
      [vertical]="vertical()"
      (valueChange)="volumeService.baseVolume = $event"
      (iconClick)="volumeService.toggleAudioMute()"
    />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class VolumeSliderComponent {
  /**
   * Shared with the template, which reads one property and writes another: what is heard can
   * differ from the base volume, for instance while muted.
   */
  protected readonly volumeService = inject(VolumeService);

  readonly vertical = input(false, { transform: booleanAttribute });

  /**
   * Rounded for display only; the slider's position gets the unrounded volume.
   */
  protected readonly percent = computed(() => Math.round(this.volumeService.heardVolume));
  /**
   * Judged by the rounded number, so that icon and text agree: a volume of 0.4 reads 0% and shows
   * "volume_off".
   */
  protected readonly isSilent = computed(() => this.percent() === 0);
}
