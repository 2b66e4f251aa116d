import { DOCUMENT, Injectable, NgZone, inject } from '@angular/core';

/**
 * Gives elements of the class "touchable" the class "pressed" while a finger or a mouse button is on them. It is there with
 * the next frame; on touch screens browsers keep `:active` waiting. One listener serves hundreds of tiles.
 */
@Injectable({ providedIn: 'root' })
export class PressMarks {
  private pressed?: Element;

  constructor() {
    const document = inject(DOCUMENT);
    const options = { capture: true, passive: true };
    inject(NgZone).runOutsideAngular(() => {
      document.addEventListener('pointerdown', (event) => this.press(event), options);
      document.addEventListener('pointerout', (event) => this.leave(event), options);
      for (const end of ['pointerup', 'pointercancel']) document.addEventListener(end, () => this.release(), options);
    });
  }

  private press({ target, button }: PointerEvent): void {
    this.release();
    if (button !== 0 || !(target instanceof Element)) return;
    this.pressed = target.closest('.touchable') ?? undefined;
    this.pressed?.classList.add('pressed');
  }

  private leave({ relatedTarget }: PointerEvent): void {
    if (!(relatedTarget instanceof Node && this.pressed?.contains(relatedTarget))) this.release();
  }

  private release(): void {
    this.pressed?.classList.remove('pressed');
    this.pressed = undefined;
  }
}
