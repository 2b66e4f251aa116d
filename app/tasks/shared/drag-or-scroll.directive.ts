import { DestroyRef, Directive, ElementRef, NgZone, computed, inject, signal } from '@angular/core';
import { ScrollEdgesDirective } from '../../shell/scrollbar/scroll-edges.directive';

/** Milliseconds for which a finger rests on a thing to take it along, where it could also mean to scroll. */
const HOLDING_TIME = 200;

/**
 * A list of things that can be dragged, and that scrolls where they don't find room. Then whoever moves at once scrolls, and
 * whoever rests first takes a thing along. What is dragged has `dragDelay` and the list's looks are in `drag-or-scroll.css`.
 */
@Directive({
  selector: '[dragOrScroll]',
  exportAs: 'dragOrScroll',
  hostDirectives: [ScrollEdgesDirective],
  host: { class: 'drag-or-scroll', '[class.has-more]': 'hasMore()' },
})
export class DragOrScrollDirective {
  protected readonly hasMore = signal(false);
  readonly dragDelay = computed(() => ({ touch: this.hasMore() ? HOLDING_TIME : 0, mouse: 0 }));

  constructor() {
    const list = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    const look = () => this.hasMore.set(list.scrollHeight > list.clientHeight + 1);
    const sizes = new ResizeObserver(look);
    const things = new MutationObserver(look);
    inject(NgZone).runOutsideAngular(() => {
      sizes.observe(list);
      things.observe(list, { childList: true, subtree: true });
    });
    inject(DestroyRef).onDestroy(() => {
      sizes.disconnect();
      things.disconnect();
    });
  }
}
