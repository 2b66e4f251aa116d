import { Directive, ElementRef, inject, output } from '@angular/core';
import { withComposedName } from '../../core/media/files/composed-name';

/** Takes files that are dropped on its element, and frames the element while they are over it. */
@Directive({
  selector: '[frontendDragAndDrop]',
  exportAs: 'dragAndDropData',
  host: { '(dragover)': 'invite($event)', '(dragleave)': 'leave($event)', '(drop)': 'take($event)' },
})
export class DragAndDropDirective {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly usualBorder = this.element.style.border;

  /** At least one. */
  readonly files = output<File[]>();

  protected invite(event: DragEvent): void {
    keep(event);
    this.element.style.border = '5px dashed black';
  }

  protected leave({ relatedTarget }: DragEvent): void {
    // On the way to something inside, the files are still over the element.
    if (!(relatedTarget instanceof Node && this.element.contains(relatedTarget))) this.element.style.border = this.usualBorder;
  }

  protected take(event: DragEvent): void {
    keep(event);
    this.element.style.border = this.usualBorder;
    const files = [...(event.dataTransfer?.files ?? [])].map(withComposedName);
    if (files.length) this.files.emit(files);
  }
}

/** Else the browser would open the file in place of the application. */
function keep(event: DragEvent): void {
  event.preventDefault();
  event.stopPropagation();
}
