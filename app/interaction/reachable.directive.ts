import { Directive, DestroyRef, ElementRef, Injectable, booleanAttribute, inject, input, signal } from '@angular/core';
import type { AudioContent } from '../model/contents/audio-content';

interface Place {
  row: number;
  column: number;
}

/** A button for people who can't touch it. */
export interface ReachablePart {
  readonly element: HTMLElement;
  /** What is read out; without it the button is passed by for now. */
  reachable(): string | undefined;
  /** Heard in place of the name. */
  reachableSound?(): AudioContent | undefined;
  /** Where it stands among the tiles of a board. */
  reachablePlace?(): Place | undefined;
  /** Leads to another screen: a scan reads it after all others, so that nobody has to stay. */
  isWayOut?(): boolean;
}

/**
 * A button for people who can't touch it: where pages are played, switches lead to it, and a scan reads it out. What stands
 * beside it only to be looked at or heard is left out, so that nobody waits for it. Text fields can be reached, too.
 */
@Directive({ selector: '[reachable]' })
export class ReachableDirective implements ReachablePart {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly reachable = input.required<string | undefined>();
  readonly reachableSound = input<AudioContent>();
  readonly reachablePlace = input<Place>();
  readonly isWayOut = input(false, { transform: booleanAttribute });

  constructor() {
    const parts = inject(ReachableParts);
    parts.add(this);
    inject(DestroyRef).onDestroy(() => parts.remove(this));
  }

  /** The kit's buttons have theirs inside. */
  get element(): HTMLElement {
    return this.host.querySelector('button') ?? this.host;
  }
}

@Injectable({ providedIn: 'root' })
export class ReachableParts {
  private readonly parts = signal<readonly ReachablePart[]>([]);

  add(...parts: ReachablePart[]): void {
    this.parts.update((known) => [...known, ...parts]);
  }

  remove(...parts: ReachablePart[]): void {
    this.parts.update((known) => known.filter((each) => !parts.includes(each)));
  }

  /** To be called when a window has opened: what it holds was there before, but nowhere to be seen. */
  lookAgain(): void {
    this.parts.update((known) => [...known]);
  }

  /**
   * Those that people are led to now, as they stand on the page: to be asked when it has been drawn. While a dialog is open,
   * only its own count.
   */
  inOrder(): ReachablePart[] {
    const parts = this.offered().filter((part) => !part.isWayOut?.());
    const inDialog = parts.filter(isInDialog);
    return inDialog.length > 0 ? inDialog : parts;
  }

  /** What a scan ends with. Out of a dialog lead its own buttons. */
  waysOut(): ReachablePart[] {
    const parts = this.offered();
    return parts.some(isInDialog) ? [] : parts.filter((part) => part.isWayOut?.());
  }

  private offered(): ReachablePart[] {
    return this.parts()
      .filter((part) => part.reachable() && part.element.isConnected)
      .sort((first, second) => (first.element.compareDocumentPosition(second.element) & Node.DOCUMENT_POSITION_FOLLOWING ? -1 : 1));
  }
}

export function isInDialog({ element }: Pick<ReachablePart, 'element'>): boolean {
  return !!element.closest('dialog, [role=dialog]');
}
