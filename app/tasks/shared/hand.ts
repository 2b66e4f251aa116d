import { ElementRef, Injectable, Injector, afterNextRender, computed, inject, signal } from '@angular/core';
import { Presses } from '../../core/platform/browser/presses';

/**
 * Moves the things of a task without dragging: one touch takes a thing up, the next one puts it down. Each display provides
 * a hand of its own. Its buttons have the classes `take` and `put-here` (see `task-tile.css`), by which people who use keys
 * are led on.
 */
@Injectable()
export class Hand<Thing> {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);
  private readonly presses = inject(Presses);

  private readonly held = signal<Thing | undefined>(undefined);
  readonly thing = this.held.asReadonly();
  readonly isFull = computed(() => this.held() !== undefined);

  /** Whoever takes the same thing again has thought better of it. */
  take(thing: Thing, click: Event): void {
    this.held.update((held) => (held === thing ? undefined : thing));
    if (this.isFull()) this.leadOn(click, '.put-here');
  }

  /** Gives the thing to whoever puts it in its new place. */
  give(click: Event): Thing | undefined {
    const thing = this.held();
    this.held.set(undefined);
    // The thing lies under the finger now, which would press it by touching again.
    this.presses.screenHasChanged();
    this.leadOn(click, '.waiting .take', '.take');
    return thing;
  }

  drop(): void {
    this.held.set(undefined);
  }

  /** The button that was pressed is about to go, or to be of no use. */
  private leadOn(click: Event, ...selectors: string[]): void {
    const isByKey = click instanceof MouseEvent && click.detail === 0;
    if (!isByKey) return;
    const next = () => selectors.map((selector) => this.host.querySelector<HTMLElement>(selector)).find((element) => element);
    afterNextRender(() => next()?.focus(), { injector: this.injector });
  }
}
