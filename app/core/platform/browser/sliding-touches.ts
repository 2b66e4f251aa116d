import { DOCUMENT, Injectable, NgZone, inject } from '@angular/core';

/** Pixels: a finger that slides less makes a click by itself. */
const OWN_CLICK = 10;
/** Pixels that an unsteady finger slides on a button. On a tile of a board that stands still it may go further. */
const UNSTEADY = 40;
/** Milliseconds after the finger has left until a page that it has pushed tells so. */
const SCROLL_TOLD_AFTER = 50;

/** Browsers take a finger that slides for one that pushes the page. Where it lifts on the button that it came down on, it counts. */
@Injectable({ providedIn: 'root' })
export class SlidingTouches {
  private readonly document = inject(DOCUMENT);
  /** The button under the finger, until its touch turns out to mean something else. */
  private button?: Element;
  private start = { x: 0, y: 0 };

  constructor() {
    const forget = () => (this.button = undefined);
    const options = { capture: true, passive: true };
    inject(NgZone).runOutsideAngular(() => {
      this.document.addEventListener('pointerdown', (event) => this.press(event), options);
      for (const type of ['scroll', 'contextmenu', 'touchcancel']) this.document.addEventListener(type, forget, options);
      // After all others: what is dragged keeps the finger for itself.
      const window = this.document.defaultView;
      window?.addEventListener('touchmove', ({ defaultPrevented }) => defaultPrevented && forget(), { passive: true });
      window?.addEventListener('touchend', (event) => this.lift(event), { passive: false });
    });
  }

  private press(event: PointerEvent): void {
    const button = event.target instanceof Element && event.target.closest('button, a[href], [role=button]');
    // A second finger makes it a gesture.
    this.button = button && event.isPrimary && event.pointerType !== 'mouse' ? button : undefined;
    this.start = { x: event.clientX, y: event.clientY };
  }

  private lift(event: TouchEvent): void {
    if (event.touches.length > 0) return;
    const { button, start } = this;
    const { clientX, clientY } = event.changedTouches[0];
    const distance = Math.hypot(clientX - start.x, clientY - start.y);
    // Nearly all touches end here, and needn't wait for a look at the page.
    const isOwnClick = distance < OWN_CLICK && event.cancelable;
    const under = button && !isOwnClick && !event.defaultPrevented && this.document.elementFromPoint(clientX, clientY);
    if (!under || !button.contains(under) || !maySlide(button, distance)) {
      this.button = undefined;
      return;
    }
    if (event.cancelable) event.preventDefault(); // else the browser might click, too
    setTimeout(() => {
      if (this.button !== button) return;
      this.button = undefined;
      const click = { bubbles: true, cancelable: true, composed: true, detail: 1, clientX, clientY };
      under.dispatchEvent(new PointerEvent('click', { ...click, pointerType: 'touch', isPrimary: true }));
    }, SCROLL_TOLD_AFTER);
  }
}

function maySlide(button: Element, distance: number): boolean {
  // What forbids the browser to slide does something with it.
  if (getComputedStyle(button).touchAction === 'none') return false;
  return distance <= UNSTEADY || isOnStillBoard(button);
}

function isOnStillBoard(button: Element): boolean {
  if (!button.closest('.touchable')) return false;
  for (let element = button.parentElement; element; element = element.parentElement) {
    if (element.scrollHeight > element.clientHeight + 1 && /auto|scroll/.test(getComputedStyle(element).overflowY)) return false;
  }
  return true;
}
