/*
 * Fits one picture to the height of its place: normally the whole of it shows with its proportions
 * kept, while the class `cover` makes it fill the width as well and crops what runs over.
 */
import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import type { PictureContent } from '../../model/contents/picture-content';
import { ScalingMode } from '../../model/options/scaling-mode';
import { SecureSrcDirective } from '../../shell/pictures/secure-src.directive';

/** The picture of one item. It stands in the middle of its place unless the host gives the element a `justify-content`. */
@Component({
  selector: 'dadez-ui-picture-content-display',
  imports: [SecureSrcDirective],
  template: '<img alt="" [class.cover]="isCover()" [secureSrc]="content().filePath" />',
  styles: `
    :host {
      display: flex;
      justify-content: center;
      min-width: 0;
      min-height: 0;
    }
    img {
      width: auto;
      max-width: 100%;
      height: 100%;
      object-fit: contain;
    }
    .cover {
      width: 100%;
      object-fit: cover;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PictureContentDisplayComponent {
  readonly content = input.required<PictureContent>();
  /**
   * A picture without a style, or with another scale type such as `ScaleToFit`, doesn't cover and
   * is shown whole.
   */
  protected readonly isCover = computed(() => this.content().style?.scaleType === ScalingMode.Cover);
}
