import { DOCUMENT, DestroyRef, Directive, ElementRef, NgZone, contentChildren, inject, input, output } from '@angular/core';
import type { ElementInfo } from '../../grid/panel/element-info.directive';
import { DragToSelectSelectableDirective } from './drag-to-select-selectable.directive';

/**
 * Picks the elements in a rectangle that is drawn with the mouse, a pen or a finger. A press anywhere on the screen begins a
 * new one, so that it can be drawn from beside the container; one in a dialog, a menu or a list does not.
 */
@Directive({
  selector: '[frontendDragToSelect]',
  host: { '[style.touch-action]': 'enabled() ? "none" : null', '(dragstart)': '$event.preventDefault()' },
})
export class DragToSelectDirective<T> {
  private readonly selectables = contentChildren<DragToSelectSelectableDirective<T>>(DragToSelectSelectableDirective, {
    descendants: true,
  });

  readonly enabled = input(true);
  /** A press on one of them leaves the selection as it is. */
  readonly ignoreStartOnElements = input<readonly Element[]>([]);
  /** What stands for the picked elements, after each change. */
  readonly selected = output<T[]>();
  readonly selectionStarted = output<void>();
  readonly selectionFinished = output<void>();

  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private start?: PointerEvent;
  private picked: T[] = [];

  constructor() {
    const { defaultView } = inject(DOCUMENT);
    const end = new AbortController();
    inject(DestroyRef).onDestroy(() => end.abort());
    inject(NgZone).runOutsideAngular(() => {
      defaultView?.addEventListener('pointerdown', (event) => this.onMouseDown(event), { signal: end.signal });
      this.element.addEventListener('pointermove', (event) => this.onMouseMove(event), { signal: end.signal });
      for (const name of ['pointerup', 'pointercancel'] as const) {
        defaultView?.addEventListener(name, () => this.onMouseUp(), { signal: end.signal });
      }
    });
  }

  /** What stands for the elements in a rectangle of the window. */
  elementsIn(rectangle: ElementInfo): T[] {
    return this.selectables()
      .filter((selectable) => selectable.intersects(rectangle))
      .map((selectable) => selectable.selectedElement());
  }

  measure(): void {
    for (const selectable of this.selectables()) selectable.measure();
  }

  private onMouseDown(event: PointerEvent): void {
    const target = event.target as Node;
    // What floats lies beside the application on the page.
    const isOnScreen = !!this.element.closest('body > *')?.contains(target);
    const isIgnored = this.ignoreStartOnElements().some((element) => element.contains(target));
    if (!this.enabled() || event.button !== 0 || !isOnScreen || isIgnored) return;
    this.measure();
    this.start = event;
    this.picked = [];
    this.selectionStarted.emit();
  }

  private onMouseMove(event: PointerEvent): void {
    if (!this.start) return;
    const picked = this.elementsIn(between(this.start, event));
    // The pointer moves more often than it reaches another element.
    if (picked.length === this.picked.length && picked.every((each, index) => each === this.picked[index])) return;
    this.picked = picked;
    this.selected.emit(picked);
  }

  private onMouseUp(): void {
    if (!this.start) return;
    this.start = undefined;
    this.selectionFinished.emit();
  }
}

function between(one: PointerEvent, other: PointerEvent): ElementInfo {
  return {
    x: Math.min(one.clientX, other.clientX),
    y: Math.min(one.clientY, other.clientY),
    width: Math.abs(one.clientX - other.clientX),
    height: Math.abs(one.clientY - other.clientY),
  };
}
