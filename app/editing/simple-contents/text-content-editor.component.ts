import {
  ChangeDetectionStrategy,
  Component,
  type ElementRef,
  type OnInit,
  afterNextRender,
  input,
  model,
  output,
  viewChild,
} from '@angular/core';
import type { TextContent } from '../../model/contents/text-content';
import type { OverlayManager } from '../../shell/overlays/overlay-manager';
import { EditableTextDirective } from './editable-text.directive';
import { supervisedOverlay } from './supervised-overlay';
import { TextContentEditorOverlayComponent } from './text-content-editor-overlay.component';

/** A text that is written where it stands, as large as its place allows. */
@Component({
  selector: 'dadez-ui-text-content-editor',
  imports: [EditableTextDirective, TextContentEditorOverlayComponent],
  template: `
    <div
      #text
      aria-label="Text"
      [frontendEditableText]="content().text"
      [look]="content().style"
      (pressed)="manager.show($event, text)"
      (written)="write($event)"
    ></div>
    <dadez-ui-text-content-editor-overlay
      [content]="content()"
      [disabledOptions]="disabledOptions()"
      [manager]="manager"
      [positionOverlay]="positionOverlay()"
      (contentChange)="restyle($event)"
      (openTTS)="openTts.emit($event)"
      (remove)="remove.emit()"
    />
  `,
  styles: `
    :host {
      display: block;
      min-width: 0;
      min-height: 0;
    }
    div {
      width: 100%;
      height: 100%;
      overflow: hidden;
      border-radius: var(--radius);
      line-height: 1;
      white-space: pre-wrap;
      align-content: center;
      cursor: text;
    }
    div:hover {
      background: #ffffff40;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TextContentEditorComponent implements OnInit {
  readonly content = model.required<TextContent>();
  /** Opens the choice of the text's place. */
  readonly positionOverlay = input.required<OverlayManager>();
  /** "position": the text stands where it stands. */
  readonly disabledOptions = input<readonly string[]>([]);
  readonly remove = output<void>();
  /** The text is to be spoken. */
  readonly openTts = output<string>();

  protected readonly manager = supervisedOverlay();
  private readonly text = viewChild.required<ElementRef<HTMLElement>>('text');

  constructor() {
    afterNextRender(() => this.text().nativeElement.focus({ preventScroll: true }));
  }

  ngOnInit(): void {
    this.manager.addChild(this.positionOverlay());
  }

  protected write(text: string): void {
    if (text !== this.content().text) this.content.update((content) => ({ ...content, text }));
  }

  /** A touch on the toolbar ends the writing; the toolbar may not know yet what was written. */
  protected restyle({ style }: TextContent): void {
    this.content.update((content) => ({ ...content, style }));
  }
}
