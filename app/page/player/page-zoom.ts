/*
 * Ties zooming to the element that shows the pages, and tells its scale in whole percent. follow
 * prepares an element and puts it into a signal; the effect then resets it and allows or forbids
 * zooming, again with each page. The scale comes back from ZoomService through a subscription.
 */
import { DestroyRef, Injectable, effect, inject, signal, untracked } from '@angular/core';
import { AccessibilityService } from '../../core/session/accessibility/accessibility.service';
import { ZoomService } from '../zoom.service';
import { PageState } from './page-state';

/** Lets people look closely at pictures and documents. Each page starts in its own size. */
@Injectable()
export class PageZoom {
  private readonly state = inject(PageState);
  private readonly zoomService = inject(ZoomService);
  private readonly accessibilityService = inject(AccessibilityService);

  private readonly scale = signal(1);
  readonly percent = () => Math.floor(this.scale() * 100);
  private readonly container = signal<HTMLElement | undefined>(undefined);

  constructor() {
    effect(() => {
      const container = this.container();
      const isZoomable = !!this.state.traits()?.isZoomable;
      // Read only to run the effect again: two zoomable pages in a row would otherwise share one
      // zoom.
      this.state.page();
      if (!container) return;
      untracked(() => this.zoomService.resetZoom(container));
      if (isZoomable) this.zoomService.enableZoom(container);
      else this.zoomService.disableZoom(container);
    });
    inject(DestroyRef).onDestroy(() => this.follow(undefined));
  }

  /** Takes over what shows the pages; absent while something else is shown. */
  follow(element: HTMLElement | undefined): void {
    const last = this.container();
    // The same element again must not be prepared and subscribed to twice.
    if (last === element) return;
    if (last) this.zoomService.removeZoom(last);
    // Two fingers mean something else there.
    const container = this.accessibilityService.getIsActive() ? undefined : element;
    if (container) {
      this.zoomService.initZoom(container, 4, 0.5);
      this.zoomService.getCurrentScale$(container).subscribe((scale) => this.scale.set(scale));
    } else this.scale.set(1);
    // The effect sees the container only after initZoom has prepared it, or undefined, and then
    // does nothing.
    this.container.set(container);
  }

  resetZoom(): void {
    const container = this.container();
    if (container) this.zoomService.resetZoom(container);
  }
}
