import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  ElementRef,
  NgZone,
  afterNextRender,
  afterRenderEffect,
  inject,
  input,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FontService } from '../../core/platform/browser/font.service';
import type { TextContent } from '../../model/contents/text-content';
import { CommonTextSizeDirective } from './common-text-size.directive';

/** Pixels. Smaller words ask for the room of the picture beside them, by the class `crowded`, and for more by the next. */
const LEGIBLE = 12;

/** The caption of one item, as large as its box allows; within `commonTextSize` as large as the others there. */
@Component({
  selector: 'dadez-ui-text-content-display',
  template: `{{ content().text }}`,
  styles: `
    :host {
      display: flex;
      align-items: center;
      justify-content: center;
      min-width: 0;
      min-height: 0;
      overflow: hidden;
      line-height: 1.15;
      text-align: center;
      white-space: pre-wrap;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: {
    '[style.font-family]': 'content().style.fontFamily',
    '[style.color]': 'content().style.color',
    '[style.font-weight]': "content().style.bold ? 'bold' : null",
    '[style.font-style]': "content().style.italic ? 'italic' : null",
    '[style.text-decoration]': "content().style.underline ? 'underline' : null",
  },
})
export class TextContentDisplayComponent {
  private readonly fontService = inject(FontService);
  private readonly box = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly content = input.required<TextContent>();

  constructor() {
    const commonTextSize = inject(CommonTextSizeDirective, { optional: true });
    if (commonTextSize) {
      afterRenderEffect((onCleanup) => {
        this.content();
        commonTextSize.add(this.box);
        onCleanup(() => commonTextSize.remove(this.box));
      });
      return;
    }
    afterRenderEffect(() => {
      this.content();
      this.fit();
    });
    const zone = inject(NgZone);
    const destroyRef = inject(DestroyRef);
    afterNextRender(() => {
      // Also when a device is turned, and when a hidden box, which has no size, appears.
      const observer = new ResizeObserver(() => this.fit());
      zone.runOutsideAngular(() => observer.observe(this.box));
      destroyRef.onDestroy(() => observer.disconnect());
    });
    this.fontService.typefaceLoaded$.pipe(takeUntilDestroyed()).subscribe(() => this.fit());
  }

  private fit(): void {
    if (!this.box.clientHeight) return;
    this.box.classList.remove('crowded', 'overcrowded');
    let size = this.fittingSize();
    for (const request of ['crowded', 'overcrowded']) {
      if (size >= LEGIBLE) break;
      this.box.classList.add(request);
      size = this.fittingSize();
    }
    this.box.style.fontSize = `${size}px`;
    this.fontService.resolveOverflow(size, this.box);
  }

  private fittingSize(): number {
    return this.fontService.computeFontSize(this.box, 0.9 * this.box.clientHeight, this.content().text);
  }
}
