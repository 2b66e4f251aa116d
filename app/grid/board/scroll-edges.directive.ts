import { Directive, ElementRef, NgZone, afterNextRender, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { fromEvent } from 'rxjs';

/** Pixels by which a finger may miss an end. */
const TOLERANCE = 4;

/** Marks a scrolling element with "at-start" and "at-end", so that it can show where there is more. */
@Directive({ selector: '[frontendScrollEdges]' })
export class ScrollEdgesDirective {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  constructor() {
    inject(NgZone).runOutsideAngular(() =>
      fromEvent(this.element, 'scroll', { passive: true })
        .pipe(takeUntilDestroyed())
        .subscribe(() => this.mark()),
    );
    afterNextRender(() => this.mark());
  }

  private mark(): void {
    const { classList, scrollTop, scrollHeight, clientHeight } = this.element;
    classList.toggle('at-start', scrollTop < TOLERANCE);
    classList.toggle('at-end', scrollHeight - clientHeight - scrollTop < TOLERANCE);
  }
}
