import { Directive, ElementRef, afterNextRender, inject, output } from '@angular/core';

/** Where an element lies in the window (pixels). */
export interface ElementInfo {
  width: number;
  height: number;
  /** Left edge. */
  x: number;
  /** Top edge. */
  y: number;
}

/** Tells where its element lies: once it is on the page, and whenever the window has another size. */
@Directive({ selector: '[frontendElementInfo]', host: { '(window:resize)': 'report()' } })
export class ElementInfoDirective {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly elementInfoChange = output<ElementInfo>();

  constructor() {
    afterNextRender(() => this.report());
  }

  protected report(): void {
    const { width, height, left, top } = this.element.getBoundingClientRect();
    this.elementInfoChange.emit({ width, height, x: left, y: top });
  }
}
