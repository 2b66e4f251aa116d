import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import type { ImageSet } from '../../image-sets/image-set';

/** The lit segments of each digit, from 0 to 9: top, upper left and right, middle, lower left and right, bottom. */
const litSegments = ['123567', '36', '13457', '13467', '2346', '12467', '124567', '136', '1234567', '123467'];

@Component({
  selector: 'widget-seven-segment-display',
  template: `
    @for (segment of segments; track segment) {
      <img alt="" [src]="imageSet()[segment]" [style.visibility]="lit().includes(segment) ? 'visible' : 'hidden'" />
    }
  `,
  styleUrl: './pictures.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SevenSegmentDisplayComponent {
  readonly displayNumber = input.required<number>();
  readonly imageSet = input.required<ImageSet>();

  protected readonly segments = [...'1234567'];
  protected readonly lit = computed(() => litSegments[this.displayNumber()]);
}
