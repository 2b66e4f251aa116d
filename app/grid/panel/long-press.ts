import { DOCUMENT, Injectable, NgZone, inject } from '@angular/core';

/** Milliseconds for which a finger rests on a tile. */
const PRESS_TIME = 500;

/** Lets staff open context menus on touch screens: a finger that rests on a tile counts as a right click. */
@Injectable({ providedIn: 'root' })
export class LongPress {
  private readonly document = inject(DOCUMENT);
  private readonly zone = inject(NgZone);
  private timer?: ReturnType<typeof setTimeout>;
  /** From the moment the menu was asked for to the lifting of the finger. */
  private isLongPress = false;
  /** Browsers have a long press of their own, and some report it only when the finger has left. */
  private isAnswered = false;

  constructor() {
    const { document } = this;
    this.zone.runOutsideAngular(() => {
      document.addEventListener('pointerdown', () => (this.isAnswered = false), { passive: true });
      document.addEventListener('touchstart', (event) => this.onTouchStart(event), { passive: true });
      document.addEventListener('touchmove', () => this.onTouchMove(), { passive: true });
      document.addEventListener('touchend', (event) => this.onTouchEnd(event));
      document.addEventListener('touchcancel', () => this.onTouchMove(), { passive: true });
      document.addEventListener('contextmenu', (event) => this.onContextMenu(event), { capture: true });
    });
  }

  private onTouchStart({ target, touches }: TouchEvent): void {
    clearTimeout(this.timer);
    this.isLongPress = false;
    const tile = target instanceof Element && touches.length === 1 ? target.closest('.touchable') : null;
    if (tile) this.timer = setTimeout(() => this.openMenu(tile, touches[0]), PRESS_TIME);
  }

  private onTouchMove(): void {
    clearTimeout(this.timer);
  }

  private onTouchEnd(event: TouchEvent): void {
    clearTimeout(this.timer);
    // Else the finger's click would open the tile under the menu.
    if (this.isLongPress) event.preventDefault();
    this.isLongPress = false;
  }

  private openMenu(tile: Element, { clientX, clientY }: Touch): void {
    this.isLongPress = this.isAnswered = true;
    tile.dispatchEvent(new MouseEvent('contextmenu', { bubbles: true, cancelable: true, clientX, clientY }));
  }

  private onContextMenu(event: MouseEvent): void {
    if (!event.isTrusted) return;
    clearTimeout(this.timer);
    if (!this.isAnswered) return;
    event.preventDefault();
    event.stopPropagation();
  }
}
