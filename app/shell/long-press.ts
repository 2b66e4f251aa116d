import { DOCUMENT, Injectable, NgZone, inject } from '@angular/core';

/** Milliseconds for which a finger rests on a tile. */
const TILE_PRESS_TIME = 500;

/** No finger rests quite still (pixels). */
const TOLERANCE = 10;

/**
 * Lets staff open context menus on touch screens: a finger that rests on a tile counts as a right click, and so it does
 * within elements that have an attribute `data-long-press` with their own time.
 */
@Injectable({ providedIn: 'root' })
export class LongPress {
  private readonly document = inject(DOCUMENT);
  private readonly zone = inject(NgZone);
  private timer?: ReturnType<typeof setTimeout>;
  /** Where the finger came down; the touch itself would keep the former screen in memory. */
  private start?: Pick<Touch, 'clientX' | 'clientY'>;
  /** Browsers have a long press of their own, and some report it only when the finger has left. */
  private isAnswered = false;

  constructor() {
    const { document } = this;
    this.zone.runOutsideAngular(() => {
      document.addEventListener('pointerdown', () => (this.isAnswered = false), { passive: true });
      document.addEventListener('touchstart', (event) => this.onTouchStart(event), { passive: true });
      document.addEventListener('touchmove', (event) => this.onTouchMove(event), { passive: true });
      for (const end of ['touchend', 'touchcancel']) document.addEventListener(end, () => clearTimeout(this.timer), { passive: true });
      document.addEventListener('contextmenu', (event) => this.onContextMenu(event), { capture: true });
    });
  }

  private onTouchStart({ target, touches }: TouchEvent): void {
    clearTimeout(this.timer);
    const { clientX, clientY } = touches[0];
    this.start = { clientX, clientY };
    const pressed = target instanceof Element && touches.length === 1 ? target.closest<HTMLElement>('.touchable, [data-long-press]') : null;
    if (!pressed) return;
    const time = Number(pressed.dataset['longPress']) || TILE_PRESS_TIME;
    // Within a list the very place that was touched tells which entry is meant.
    const asked = pressed.dataset['longPress'] ? (target as Element) : pressed;
    this.timer = setTimeout(() => this.openMenu(asked, touches[0]), time);
  }

  private onTouchMove({ touches }: TouchEvent): void {
    const { start } = this;
    const isResting = start && Math.hypot(touches[0].clientX - start.clientX, touches[0].clientY - start.clientY) < TOLERANCE;
    if (!isResting) clearTimeout(this.timer);
  }

  private openMenu(asked: Element, { clientX, clientY }: Touch): void {
    this.isAnswered = true;
    asked.dispatchEvent(new MouseEvent('contextmenu', { bubbles: true, cancelable: true, clientX, clientY }));
  }

  private onContextMenu(event: MouseEvent): void {
    if (!event.isTrusted) return;
    clearTimeout(this.timer);
    if (!this.isAnswered) return;
    event.preventDefault();
    event.stopPropagation();
  }
}
