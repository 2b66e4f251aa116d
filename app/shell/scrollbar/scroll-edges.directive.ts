import { DestroyRef, Directive, ElementRef, NgZone, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { fromEvent } from 'rxjs';

/** Pixels by which a finger may miss an end. */
const TOLERANCE = 4;

/** Marks a scrolling element with "at-start" and "at-end", so that it can show where there is more. */
@Directive({ selector: '[frontendScrollEdges]' })
export class ScrollEdgesDirective {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  constructor() {
    inject(NgZone).runOutsideAngular(() => {
      fromEvent(this.element, 'scroll', { passive: true })
        .pipe(takeUntilDestroyed())
        .subscribe(() => this.mark());
      // It tells when everything has been laid out, also when it is asked anew: other tiles change the height inside.
      const size = new ResizeObserver(() => this.mark());
      const contents = new MutationObserver(() => {
        size.disconnect();
        size.observe(this.element);
      });
      size.observe(this.element);
      contents.observe(this.element, { childList: true });
      inject(DestroyRef).onDestroy(() => [size, contents].forEach((observer) => observer.disconnect()));
    });
  }

  private mark(): void {
    const { classList, scrollTop, scrollHeight, clientHeight } = this.element;
    classList.toggle('at-start', scrollTop < TOLERANCE);
    classList.toggle('at-end', scrollHeight - clientHeight - scrollTop < TOLERANCE);
  }
}
