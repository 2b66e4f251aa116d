import {
  booleanAttribute,
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  inject,
  input,
  type OnInit,
  viewChild,
  ViewEncapsulation,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Popover } from 'primeng/popover';
import type { OverlayManager } from './overlay-manager';

/** Pixels between a pop-up and what it belongs to, as the kit has it. */
const GAP = 10;
/** Has its arrow point down. */
const FLIPPED = 'p-popover-flipped';

/** A pop-up around the content placed inside, opened and closed by its manager. */
@Component({
  selector: 'frontend-overlay-base',
  imports: [Popover],
  template: '<p-popover appendTo="body" [focusOnShow]="false"><ng-content /></p-popover>',
  encapsulation: ViewEncapsulation.None,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OverlayBaseComponent implements OnInit {
  private readonly destroyRef = inject(DestroyRef);
  private readonly popover = viewChild.required(Popover);

  readonly manager = input.required<OverlayManager>();
  /** Where there is room: below a text stands what people write next. */
  readonly isAbove = input(false, { transform: booleanAttribute });

  ngOnInit(): void {
    const whileAlive = <T>() => takeUntilDestroyed<T>(this.destroyRef);
    const { hide$, show$, toggle$ } = this.manager();
    hide$.pipe(whileAlive()).subscribe(() => this.popover().hide());
    show$.pipe(whileAlive()).subscribe(({ event, target }) => {
      const popover = this.popover();
      popover.show(event, target);
      // By then the content has been laid out and the pop-up has its size.
      setTimeout(() => {
        popover.container?.classList.remove(FLIPPED); // it may have been open elsewhere
        popover.align();
        if (this.isAbove() && popover.container) lift(popover.container, target);
      }, 1);
    });
    toggle$.pipe(whileAlive()).subscribe((event) => this.popover().toggle(event));
  }
}

function lift(popover: HTMLElement, target: Element): void {
  const top = target.getBoundingClientRect().top - popover.offsetHeight;
  if (top < GAP) return;
  popover.style.top = `${top + window.scrollY}px`;
  popover.classList.add(FLIPPED);
}
