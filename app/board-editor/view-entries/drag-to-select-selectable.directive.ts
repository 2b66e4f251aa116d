import { Directive, input } from '@angular/core';
import { type ElementInfo, ElementInfoDirective } from '../../grid/panel/element-info.directive';

/** An element that `frontendDragToSelect` around it can pick. */
@Directive({ selector: '[frontendDragToSelectSelectable]' })
export class DragToSelectSelectableDirective<T> extends ElementInfoDirective {
  /** Stands for the element in what is reported. */
  readonly selectedElement = input.required<T>();
  private box: ElementInfo = { x: 0, y: 0, width: 0, height: 0 };

  constructor() {
    super();
    this.elementInfoChange.subscribe((box) => (this.box = box));
  }

  /** The page may have scrolled since. */
  measure(): void {
    this.report();
  }

  /** Touching edges count. */
  intersects({ x, y, width, height }: ElementInfo): boolean {
    const { box } = this;
    return box.x <= x + width && x <= box.x + box.width && box.y <= y + height && y <= box.y + box.height;
  }
}
