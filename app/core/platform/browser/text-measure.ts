import { Injectable } from '@angular/core';
import { NEVER, type Observable, fromEvent } from 'rxjs';

/** All that boards need to know of letters; `FontService` comes with what fits texts in other ways. */
@Injectable({ providedIn: 'root' })
export class TextMeasure {
  /** A typeface has arrived: what was measured in the one that stood in for it no longer holds. */
  readonly typefaceLoaded$: Observable<unknown> = document.fonts ? fromEvent(document.fonts, 'loadingdone') : NEVER;
  private readonly surface = document.createElement('canvas').getContext('2d');

  /** -1 when the browser gives no surface to measure on. */
  getTextWidth(text: string, fontWeight: string | number, fontSize: number, fontFamily: string): number {
    if (!this.surface) return -1;
    this.surface.font = `${fontWeight} ${fontSize}px ${fontFamily}`;
    return this.surface.measureText(text).width;
  }
}
