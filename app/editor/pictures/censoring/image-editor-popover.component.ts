/*
 * Keeps its content to the right of a shape on the canvas while that shape is moved, resized or
 * zoomed. The place is computed from the Konva node and handed to the styles as two custom
 * properties, where it is also limited to the surrounding box.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { map } from 'rxjs';
import { ImageEditorService } from './image-editor.service';
import { type Cover, isEllipse } from './shape-outline';

/** Pixels between the shape and what stands beside it, and at least to the picture's edges. */
const DISTANCE = 10;

/** Stands beside a shape, wherever that goes. */
@Component({
  selector: 'frontend-image-editor-popover',
  template: '<ng-content />',
  styles: `
    :host {
      position: absolute;
      /* It stays in reach when the shape is at the edge. */
      top: max(0px, min(var(--top), 100% - 4.5rem));
      left: max(0px, min(var(--left), 100% - 15rem));
      z-index: 1;
      width: 15rem;
      padding: var(--space);
      border-radius: var(--radius);
      background: var(--surface);
      box-shadow: var(--shadow);
    }
  `,
  host: { '[style.--left.px]': 'place().left', '[style.--top.px]': 'place().top' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ImageEditorPopoverComponent {
  private readonly imageEditorService = inject(ImageEditorService);
  /**
   * The events carry no value, and a signal set to an equal value tells nobody. Counting them
   * makes each one a change.
   */
  private readonly transformations = toSignal(this.imageEditorService.transform$.pipe(map((_, count) => count)));

  readonly shape = input.required<Cover>();

  protected readonly place = computed(() => {
    // Read only for the dependency: Konva's nodes are no signals, so without it the place would
    // stay where the shape was first seen.
    this.transformations();
    return placeBeside(this.shape());
  });
}

function placeBeside(shape: Cover): { left: number; top: number } {
  // Already contains the zoom and the shift of the stage, so below only the shape's own size is
  // multiplied by the zoom.
  const { x, y } = shape.getAbsolutePosition();
  const zoom = shape.getStage()?.scaleX() ?? 1;
  const container = shape.getStage()?.container();
  // An ellipse is positioned by its centre, a rectangle by its upper left corner. So the way to
  // the right edge is a radius or the whole width, and only the ellipse has something above its
  // position.
  const [width, above] = isEllipse(shape) ? [shape.radiusX(), shape.radiusY() * shape.scaleY()] : [shape.width(), 0];
  const picture = container?.parentElement;
  // The CSS scale set by the service's fit; 1 stands in until there is one. A rectangle at x 100,
  // 50 wide and not zoomed, ends at 150, which at scale 0.5 gives 75 + 10 = 85.
  const scale = Number(container?.style.scale) || 1;
  return {
    left: Math.max(DISTANCE, scale * (x + width * shape.scaleX() * zoom) + DISTANCE) + (picture?.offsetLeft ?? 0),
    top: Math.max(DISTANCE, scale * (y - above * zoom)) + (picture?.offsetTop ?? 0),
  };
}
