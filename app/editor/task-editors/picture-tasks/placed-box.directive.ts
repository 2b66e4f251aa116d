import { Directive, ElementRef, computed, inject, input, output } from '@angular/core';
import type { LocationRecord } from '../../../model/mappers/records/boxed-content.record';
import type { TaskDraft } from '../task-draft';
import { type Limits, type Shift, moved, resized, shiftOf } from './placement';

/** Pixels: whoever moves no further has only touched it. */
const TREMBLING = 5;

/**
 * A thing that lies on a picture: it is dragged, and resized at its element with the class `corner`. With the keyboard the
 * arrow keys move it, and with Alt they resize it.
 */
@Directive({
  selector: '[frontendPlacedBox]',
  host: {
    tabindex: '0',
    '[style.left.%]': 'place().x',
    '[style.top.%]': 'place().y',
    '[style.width.%]': 'place().width',
    '[style.height.%]': 'place().height',
    // Small things lie on large ones: else nobody could take them.
    '[style.z-index]': '10_000 - round(place().width * place().height)',
    '[style.touch-action]': '"none"',
    '(pointerdown)': 'grab($event)',
    '(keydown)': 'moveByKey($event)',
  },
})
export class PlacedBoxDirective {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  /** Changed in place. */
  readonly frontendPlacedBox = input.required<LocationRecord>();
  readonly draft = input.required<Pick<TaskDraft, 'task' | 'changed'>>();
  readonly limits = input<Limits>('inside');
  /** Somebody has let go of it. */
  readonly placed = output<void>();

  protected readonly round = Math.round;
  protected readonly place = computed(() => (this.draft().task(), { ...this.frontendPlacedBox() }));

  protected grab(event: PointerEvent): void {
    const target = event.target as Element;
    if (event.button !== 0 || target.closest('button')) return;
    event.stopPropagation();
    const { element } = this;
    const picture = element.offsetParent?.getBoundingClientRect();
    if (!picture?.width || !picture.height) return;
    const change = target.classList.contains('corner') ? resized : moved;
    const start = { ...this.frontendPlacedBox() };
    element.setPointerCapture(event.pointerId);
    let hasMoved = false;
    const follow = ({ clientX, clientY }: PointerEvent) => {
      hasMoved ||= Math.hypot(clientX - event.clientX, clientY - event.clientY) > TREMBLING;
      const shift = { x: ((clientX - event.clientX) / picture.width) * 100, y: ((clientY - event.clientY) / picture.height) * 100 };
      this.change(change(start, shift, this.limits()));
    };
    const end = new AbortController();
    const letGo = () => {
      end.abort();
      if (hasMoved) ignoreClick(element);
      this.placed.emit();
    };
    element.addEventListener('pointermove', follow, { signal: end.signal });
    element.addEventListener('lostpointercapture', letGo, { signal: end.signal });
  }

  protected moveByKey(event: KeyboardEvent): void {
    const shift: Shift | undefined = event.target === this.element ? shiftOf(event) : undefined;
    if (!shift) return;
    event.preventDefault();
    event.stopPropagation();
    const change = event.altKey && this.element.querySelector('.corner') ? resized : moved;
    this.change(change(this.frontendPlacedBox(), shift, this.limits()));
    this.placed.emit();
  }

  private change(place: LocationRecord): void {
    Object.assign(this.frontendPlacedBox(), place);
    this.draft().changed();
  }
}

/** Browsers take the end of a motion for a click. */
function ignoreClick(element: HTMLElement): void {
  const isOver = new AbortController();
  element.addEventListener('click', (click) => click.stopImmediatePropagation(), { capture: true, signal: isOver.signal });
  setTimeout(() => isOver.abort());
}
