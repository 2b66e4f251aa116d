import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { BoxTools } from './box-tools';

/** Lies over the canvas while somebody is to draw on the picture, and until the new box is there. */
@Component({
  selector: 'frontend-drawing-surface',
  template: '',
  styles: `
    :host {
      position: absolute;
      inset: 0;
      cursor: crosshair;
      touch-action: none;
    }
    :host(.busy) {
      cursor: wait;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: {
    '[class.busy]': 'tools.isScanning()',
    '(pointerdown)': 'draw($event)',
    '(document:keydown.escape)': 'tools.disarm()',
  },
})
export class DrawingSurfaceComponent {
  protected readonly tools = inject(BoxTools);

  /** Also beyond the edge of the page. */
  protected draw(press: PointerEvent): void {
    if (!press.isPrimary) return;
    const surface = press.currentTarget as Element;
    surface.setPointerCapture(press.pointerId);
    this.tools.draw(press, surface);
  }
}
