import { DestroyRef, Directive, ElementRef, NgZone, afterNextRender, afterRenderEffect, inject, input, output } from '@angular/core';
import { FontService } from '../../core/platform/browser/font.service';
import type { TextStyle } from '../../model/contents/text-content';

/** A text that is written where it stands. Its letters are as large as its place allows. */
@Directive({
  selector: '[frontendEditableText]',
  host: {
    contenteditable: 'plaintext-only',
    role: 'textbox',
    'aria-multiline': 'true',
    spellcheck: 'true',
    '(focus)': 'start()',
    '(blur)': 'written.emit(text.trim())',
    '(click)': 'press($event)',
    '(input)': 'fit()',
    '(paste)': 'paste($event)',
    '(keydown)': 'onKey($event)',
    '[style.color]': 'look()?.color',
    '[style.font-family]': 'look()?.fontFamily',
    '[style.font-style]': "look()?.italic ? 'italic' : null",
    '[style.font-weight]': "look()?.bold ? 'bold' : null",
    '[style.text-decoration]': "look()?.underline ? 'underline' : null",
  },
})
export class EditableTextDirective {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly fontService = inject(FontService);

  readonly frontendEditableText = input.required<string>();
  readonly look = input<Partial<TextStyle>>();
  /** Somebody has just asked for it, and writes next. */
  readonly isNew = input(false);
  /** Once the text has been left. */
  readonly written = output<string>();
  readonly pressed = output<Event>();

  /** Nobody has written or pressed anything since the text has the focus. */
  private isUntouched = false;
  private selecting?: ReturnType<typeof setTimeout>;

  constructor() {
    afterRenderEffect(() => {
      const text = this.frontendEditableText();
      this.look();
      // What is being written stays as it is, with the caret in it.
      if (document.activeElement !== this.element) this.element.textContent = text;
      this.fit();
    });
    afterNextRender(() => this.isNew() && this.element.focus());
    // A new size of the window, of the panel, or another typeface.
    const observer = new ResizeObserver(() => this.fit());
    inject(NgZone).runOutsideAngular(() => observer.observe(this.element));
    inject(DestroyRef).onDestroy(() => observer.disconnect());
  }

  protected get text(): string {
    return this.element.innerText;
  }

  protected start(): void {
    this.isUntouched = true;
    this.selectAll();
  }

  /** The first press in a window that has just opened doesn't put the caret somewhere into the text: it is to be replaced. */
  protected press(event: Event): void {
    // After the browser has placed the caret.
    const isLeft = () => document.activeElement !== this.element;
    if (this.isUntouched) this.selecting = setTimeout(() => isLeft() || !getSelection()?.isCollapsed || this.selectAll());
    this.isUntouched = false;
    this.pressed.emit(event);
  }

  protected onKey(event: KeyboardEvent): void {
    this.isUntouched = false;
    clearTimeout(this.selecting); // on a busy device it would come late, and the next letter would replace the first ones
    if (event.key !== 'Escape') event.stopPropagation();
  }

  /** The text without what it looked like elsewhere; it can be undone, and stays selected. */
  protected paste(event: ClipboardEvent): void {
    event.preventDefault();
    const text = event.clipboardData?.getData('text/plain');
    const selection = getSelection();
    if (!text || !selection?.rangeCount) return;
    const start = selection.getRangeAt(0).cloneRange();
    start.collapse(true);
    // As text, browsers would make paragraphs of the lines, which count as two each when they are read.
    const lines = document.createElement('pre');
    lines.textContent = text;
    document.execCommand('insertHTML', false, lines.innerHTML.replace(/\r?\n/g, '<br>'));
    const { focusNode, focusOffset } = selection;
    if (!focusNode) return;
    const blanks = text.length - text.trimEnd().length;
    selection.setBaseAndExtent(start.startContainer, start.startOffset, focusNode, Math.max(0, focusOffset - blanks));
  }

  protected fit(): void {
    const { element, fontService } = this;
    if (!element.clientHeight) return;
    const size = fontService.computeFontSize(element, 0.9 * element.clientHeight, this.text || ' ');
    element.style.fontSize = `${size}px`;
    fontService.resolveOverflow(size, element);
  }

  private selectAll(): void {
    getSelection()?.selectAllChildren(this.element);
  }
}
