/*
 * Sizes a frame by the proportions of its picture, so that projected content can be placed in
 * percent of the picture. The load event of the image leads to measure(), which turns the size
 * known to SharedPictures into a ratio; the ratio reaches the stylesheet as a custom property. The
 * frame stays invisible while there is no ratio or after a failure, when a message takes its
 * place.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, linkedSignal, signal } from '@angular/core';
import { SharedPictures } from '../../core/media/pictures/shared-pictures';
import { SecureSrcDirective } from '../../shell/pictures/secure-src.directive';
import type { VisiblePicture } from '../visible-cells';

/**
 * A picture in a frame that is exactly as large as the picture appears: its corners can be rounded, and boxes inside the
 * frame lie on the picture. The frame follows the size of its surroundings by itself.
 */
@Component({
  selector: 'frontend-framed-picture',
  imports: [SecureSrcDirective],
  template: `
    <div class="frame" [class.cover]="picture().isCover" [class.loaded]="ratio() && !hasFailed()" [style]="style()">
      <img alt="" [secureSrc]="filePath()" (load)="measure()" (error)="hasFailed.set(true)" />
      <ng-content />
    </div>
    @if (hasFailed()) {
      <p class="state">Das Bild konnte nicht geladen werden.</p>
    }
  `,
  styles: `
    :host {
      display: grid;
      /* What is larger is cut off on all sides alike. */
      grid-template: 100% / 100%;
      place-items: center;
      width: 100%;
      min-height: 0;
      container-type: size;
      /* What fills the screen from inside the frame fills this place. */
      contain: layout;
    }
    /* Beside a text. */
    :host(.covering) {
      overflow: clip;
    }
    .frame {
      position: relative;
      width: calc(min(100cqw, 100cqh * var(--ratio)) * var(--scale));
      aspect-ratio: var(--ratio);
      visibility: hidden;
    }
    .cover {
      width: max(100cqw, 100cqh * var(--ratio));
    }
    .frame,
    .state {
      grid-area: 1 / 1;
    }
    .state {
      min-height: 0;
    }
    .loaded {
      visibility: visible;
    }
    img {
      width: 100%;
      height: 100%;
      border-radius: inherit;
      pointer-events: auto;
    }
    :host(.rounded) .frame {
      border-radius: var(--radius);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { '[class.covering]': 'picture().isCover' },
})
export class FramedPictureComponent {
  private readonly sharedPictures = inject(SharedPictures);

  readonly picture = input.required<VisiblePicture>();

  /** Width by height; unknown until the picture has loaded. */
  protected readonly ratio = signal<number | undefined>(undefined);
  protected readonly filePath = computed(() => this.picture().filePath);
  /**
   * Back to false when the path changes, so a new picture gets its own attempt. A new picture
   * object with the same path resets nothing, because the computed path stays equal.
   */
  protected readonly hasFailed = linkedSignal({ source: this.filePath, computation: () => false });
  /**
   * The 1 for an unknown ratio merely keeps the CSS valid while the frame is hidden. With ratio 2
   * and scale 1, a place of 1000 by 1000 pixels gives a frame of 1000 by 500; a covering one
   * becomes 2000 by 1000, and its width ignores the scale.
   */
  protected readonly style = computed(() => ({ '--ratio': this.ratio() ?? 1, '--scale': this.picture().scale ?? 1 }));

  protected measure(): void {
    const size = this.sharedPictures.sizeOf(this.filePath());
    this.hasFailed.set(false);
    // A missing size or a height of 0 leaves the ratio undefined, which keeps the frame hidden
    // instead of dividing by zero.
    this.ratio.set(size?.height ? size.width / size.height : undefined);
  }
}
