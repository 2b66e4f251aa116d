import { ChangeDetectionStrategy, Component, DestroyRef, ElementRef, computed, inject, input, linkedSignal, signal } from '@angular/core';
import { SharedPictures } from '../../core/media/pictures/shared-pictures';
import type { PictureContent } from '../../model/contents/picture-content';
import { ScalingMode } from '../../model/options/scaling-mode';
import { SecureSrcDirective } from '../../shell/pictures/secure-src.directive';
import type { Size } from '../../model/size';

/** A task's picture, with the things that lie on it: they stand in an area as large as the picture appears. */
@Component({
  selector: 'frontend-task-picture',
  imports: [SecureSrcDirective],
  template: `
    <div class="area" [class.settled]="isSettled()" [style.width.px]="size().width" [style.height.px]="size().height">
      <img alt="" [class.shown]="naturalSize()" [secureSrc]="filePath()" (load)="measure()" (error)="hasFailed.set(true)" />
      <ng-content />
    </div>
    @if (hasFailed()) {
      <p class="failure" role="status">Das Bild konnte nicht geladen werden.</p>
    }
  `,
  styles: `
    :host {
      position: relative;
      display: grid;
      place-items: center;
      min-width: 0;
      min-height: 0;
    }
    /* Out of the flow: it must not give the place its size that takes its own from it. */
    .area {
      position: absolute;
      visibility: hidden;
      color: var(--text);
      forced-color-adjust: none;
    }
    .settled {
      visibility: visible;
    }
    img {
      display: none;
      width: 100%;
      height: 100%;
      object-fit: contain;
      user-select: none;
    }
    .shown {
      display: block;
    }
    .failure {
      align-self: start;
      color: var(--text-muted);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TaskPictureComponent {
  private readonly sharedPictures = inject(SharedPictures);

  readonly picture = input.required<PictureContent>();
  /** How large the picture is when it should fit its place; it may leave room for what sticks out of it. */
  readonly fit = input((available: Size, { width, height }: Size): Size => {
    const factor = Math.min(available.width / width, available.height / height);
    return { width: width * factor, height: height * factor };
  });

  protected readonly filePath = computed(() => this.picture().filePath);
  /** There is nothing to be seen. */
  readonly hasFailed = linkedSignal({ source: this.filePath, computation: (filePath) => !filePath });
  protected readonly naturalSize = linkedSignal({ source: this.filePath, computation: (): Size | undefined => undefined });
  /** Until then nobody knows where on the picture things lie. */
  protected readonly isSettled = computed(() => this.hasFailed() || (!!this.naturalSize() && this.size().width > 0));
  private readonly available = signal<Size>({ width: 0, height: 0 });

  /** Of the picture on the screen, in pixels. */
  readonly size = computed(() => {
    const natural = this.naturalSize();
    const isFitted = natural && this.picture().style.scaleType === ScalingMode.ScaleToFit;
    return isFitted ? this.fit()(this.available(), natural) : this.available();
  });

  constructor() {
    const place = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    const observer = new ResizeObserver(() => this.available.set({ width: place.clientWidth, height: place.clientHeight }));
    observer.observe(place);
    inject(DestroyRef).onDestroy(() => observer.disconnect());
  }

  protected measure(): void {
    const size = this.sharedPictures.sizeOf(this.filePath());
    this.hasFailed.set(false);
    // Drawings may come without a size of their own.
    this.naturalSize.set(size?.width && size.height ? size : { width: 1, height: 1 });
  }
}
