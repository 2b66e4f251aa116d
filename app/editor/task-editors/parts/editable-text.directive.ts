import { DestroyRef, Directive, ElementRef, NgZone, afterRenderEffect, inject, input, output } from '@angular/core';
import { FontService } from '../../../core/platform/browser/font.service';

/** A text that is written where it stands. Its letters are as large as its place allows. */
@Directive({
  selector: '[frontendEditableText]',
  host: {
    contenteditable: 'plaintext-only',
    role: 'textbox',
    'aria-multiline': 'true',
    spellcheck: 'true',
    '(focus)': 'selectAll()',
    '(blur)': 'written.emit(text.trim())',
    '(click)': 'pressed.emit($event)',
    '(input)': 'fit()',
    '(keydown)': '$event.stopPropagation()',
  },
})
export class EditableTextDirective {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly fontService = inject(FontService);

  readonly frontendEditableText = input.required<string>();
  /** Once the text has been left. */
  readonly written = output<string>();
  readonly pressed = output<Event>();

  constructor() {
    afterRenderEffect(() => {
      const text = this.frontendEditableText();
      // What is being written stays as it is, with the caret in it.
      if (document.activeElement !== this.element) this.element.textContent = text;
      this.fit();
    });
    // A new size of the window, of the panel, or another typeface.
    const observer = new ResizeObserver(() => this.fit());
    inject(NgZone).runOutsideAngular(() => observer.observe(this.element));
    inject(DestroyRef).onDestroy(() => observer.disconnect());
  }

  protected get text(): string {
    return this.element.innerText;
  }

  protected selectAll(): void {
    getSelection()?.selectAllChildren(this.element);
  }

  protected fit(): void {
    const { element, fontService } = this;
    if (!element.clientHeight) return;
    const size = fontService.computeFontSize(element, 0.9 * element.clientHeight, this.text || ' ');
    element.style.fontSize = `${size}px`;
    fontService.resolveOverflow(size, element);
  }
}
