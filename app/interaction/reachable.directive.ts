import { Directive, DestroyRef, ElementRef, Injectable, inject, input, signal } from '@angular/core';
import type { AudioContent } from '../model/contents/audio-content';

/**
 * A button for people who can't touch it: where pages are played, switches lead to it, and a scan reads it out. What stands
 * beside it only to be looked at or heard is left out, so that nobody waits for it.
 */
@Directive({ selector: '[reachable]' })
export class ReachableDirective {
  readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  /** What is read out; without it the button is passed by for now. */
  readonly reachable = input.required<string | undefined>();
  /** Heard in place of the name. */
  readonly reachableSound = input<AudioContent>();

  constructor() {
    const parts = inject(ReachableParts);
    parts.add(this);
    inject(DestroyRef).onDestroy(() => parts.remove(this));
  }
}

@Injectable({ providedIn: 'root' })
export class ReachableParts {
  private readonly parts = signal<readonly ReachableDirective[]>([]);

  add(part: ReachableDirective): void {
    this.parts.update((parts) => [...parts, part]);
  }

  remove(part: ReachableDirective): void {
    this.parts.update((parts) => parts.filter((each) => each !== part));
  }

  /** Those that people are led to now, as they stand on the page: to be asked when it has been drawn. */
  inOrder(): ReachableDirective[] {
    return this.parts()
      .filter((part) => part.reachable())
      .sort((first, second) => (first.element.compareDocumentPosition(second.element) & Node.DOCUMENT_POSITION_FOLLOWING ? -1 : 1));
  }
}
