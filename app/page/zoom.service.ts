import { Injectable, NgZone, inject } from '@angular/core';
import { BehaviorSubject, type Observable } from 'rxjs';

interface Pinch {
  distance: number;
  x: number;
  y: number;
}

/** Two fingers on one element: they scale it and carry it along. */
class PinchZoom {
  isEnabled = true;
  readonly scale$ = new BehaviorSubject(1);
  private readonly offset = { x: 0, y: 0 };
  /** The fingers as they were last seen; nothing while no pinch is under way. */
  private pinch?: Pinch;

  constructor(
    private readonly element: HTMLElement,
    private readonly largest = Infinity,
    private readonly smallest = 0,
  ) {
    element.addEventListener('touchstart', this.start);
    // Not passive: a pinch must be able to hold the browser back from scrolling.
    element.addEventListener('touchmove', this.move, { passive: false });
    element.addEventListener('touchend', this.end);
  }

  remove(): void {
    this.element.removeEventListener('touchstart', this.start);
    this.element.removeEventListener('touchmove', this.move);
    this.element.removeEventListener('touchend', this.end);
  }

  reset(): void {
    this.show(1, 0, 0);
  }

  private readonly start = (event: TouchEvent): void => {
    if (this.isEnabled && event.touches.length === 2) this.pinch = measure(event.touches);
  };

  private readonly move = (event: TouchEvent): void => {
    if (!this.isEnabled || !this.pinch || event.touches.length !== 2) return;
    event.preventDefault();
    const last = this.pinch;
    const now = (this.pinch = measure(event.touches));
    // Fingers on one spot have no distance to compare with.
    if (last.distance === 0) return;
    const scale = (this.scale$.value * now.distance) / last.distance;
    this.show(Math.min(Math.max(scale, this.smallest), this.largest), this.offset.x + now.x - last.x, this.offset.y + now.y - last.y);
  };

  private readonly end = (event: TouchEvent): void => {
    if (!this.isEnabled || !this.pinch) return;
    // When a third finger leaves, the two that stay may be others than before.
    this.pinch = event.touches.length >= 2 ? measure(event.touches) : undefined;
  };

  private show(scale: number, x: number, y: number): void {
    Object.assign(this.offset, { x, y });
    this.element.style.transform = `scale(${scale}) translate(${x}px, ${y}px)`;
    this.scale$.next(scale);
  }
}

/** Lets participants zoom and move a page's element with two fingers. */
@Injectable({ providedIn: 'root' })
export class ZoomService {
  private readonly zone = inject(NgZone);
  private readonly zooms = new Map<HTMLElement, PinchZoom>();

  initZoom(element: HTMLElement, largestScale?: number, smallestScale?: number): void {
    if (this.zooms.has(element)) throw new Error('Zoom is already initialized for this element');
    // Fingers move often; nothing but the element itself follows them.
    const zoom = this.zone.runOutsideAngular(() => new PinchZoom(element, largestScale, smallestScale));
    this.zooms.set(element, zoom);
  }

  removeZoom(element: HTMLElement): void {
    this.getZoom(element).remove();
    this.zooms.delete(element);
  }

  resetZoom(element: HTMLElement): void {
    this.getZoom(element).reset();
  }

  getCurrentScale$(element: HTMLElement): Observable<number> {
    return this.getZoom(element).scale$;
  }

  enableZoom(element: HTMLElement): void {
    this.getZoom(element).isEnabled = true;
  }

  disableZoom(element: HTMLElement): void {
    this.getZoom(element).isEnabled = false;
  }

  private getZoom(element: HTMLElement): PinchZoom {
    const zoom = this.zooms.get(element);
    if (!zoom) throw new Error('Zoom is not initialized for this element');
    return zoom;
  }
}

function measure([first, second]: Iterable<Touch>): Pinch {
  return {
    distance: Math.hypot(first.clientX - second.clientX, first.clientY - second.clientY),
    x: (first.clientX + second.clientX) / 2,
    y: (first.clientY + second.clientY) / 2,
  };
}
