import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { audioIconPlacement, showsAudioIcon } from '../../model/boxed-contents/box-frame';
import type { BoxedContentStateStyle } from '../../model/boxed-contents/boxed-content-style';

/** The loudspeaker on a box that can be heard, where the box's frame wants one. */
@Component({
  selector: 'frontend-audio-icon',
  template: `
    @if (isShown()) {
      <img alt="" src="./assets/icons/volume_up.svg" [style]="placement()" />
    }
  `,
  styles: `
    img {
      position: absolute;
      width: 28px;
      height: 28px;
      max-width: calc(100% - 4px);
      max-height: calc(100% - 4px);
      object-fit: contain;
      pointer-events: none;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AudioIconComponent {
  /** Of the state that the box is in. */
  readonly state = input.required<BoxedContentStateStyle>();

  protected readonly isShown = computed(() => showsAudioIcon(this.state()));
  protected readonly placement = computed(() => ({ ...audioIconPlacement(this.state()) }));
}
