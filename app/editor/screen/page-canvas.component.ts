import { ChangeDetectionStrategy, Component, type ElementRef, effect, inject, viewChild } from '@angular/core';
import { EditorSession } from '../editor-session';
import { EditorCanvas } from './editor-canvas';

/** The current page, where people work on it. */
@Component({
  selector: 'frontend-page-canvas',
  template: `
    <div class="room">
      <div class="page" [class.tile]="!session.pageMode()">
        <div #stage class="stage"></div>
      </div>
    </div>
  `,
  styleUrl: './page-canvas.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PageCanvasComponent {
  private readonly editorCanvas = inject(EditorCanvas);
  protected readonly session = inject(EditorSession);

  private readonly stage = viewChild.required<ElementRef<HTMLElement>>('stage');

  constructor() {
    effect(() => this.editorCanvas.stage.set(this.stage().nativeElement));
  }
}
