import {
  ChangeDetectionStrategy,
  Component,
  type ElementRef,
  NgZone,
  afterRenderEffect,
  effect,
  inject,
  untracked,
  viewChild,
} from '@angular/core';
import { EditorSelectionService } from '../contents/editor-selection.service';
import { EditorSession } from '../editor-session';
import { EditorCanvas } from './editor-canvas';

/** The current page, where people work on it. */
@Component({
  selector: 'frontend-page-canvas',
  template: '<div #stage class="stage"></div>',
  styles: `
    :host,
    .stage {
      display: block;
      width: 100%;
      height: 100%;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { '(click)': 'onPreviewClick($event)', '(pointerdown)': 'endWriting()' },
})
export class PageCanvasComponent {
  private readonly session = inject(EditorSession);
  private readonly editorCanvas = inject(EditorCanvas);
  private readonly editorSelectionService = inject(EditorSelectionService);
  private readonly zone = inject(NgZone);
  private readonly stage = viewChild.required<ElementRef<HTMLElement>>('stage');

  constructor() {
    const { editorCanvas, session } = this;
    effect(() => editorCanvas.stage.set(this.stage().nativeElement));
    // Once all of the screen is there: in between, the page has other sizes for a moment.
    afterRenderEffect((onCleanup) => {
      const stage = this.stage().nativeElement;
      const page = editorCanvas.drawing() && untracked(session.currentContentPage);
      if (!page) return;
      const canvas = untracked(() => editorCanvas.draw(stage, page));
      session.drawn.set({ page, canvas });
      void editorCanvas.loadFileInfos(page);
      // Tells of the present size, too: what is around the page may have taken its place only after the page was drawn.
      const sizes = new ResizeObserver(() => this.zone.runOutsideAngular(() => editorCanvas.resize(stage)));
      sizes.observe(stage);
      onCleanup(() => {
        sizes.disconnect();
        canvas.stage.destroy();
        session.drawn.update((drawn) => (drawn?.canvas === canvas ? undefined : drawn));
      });
    });
  }

  /** A touch on the canvas leaves the focus in its field, which may go without telling what was written there. */
  protected endWriting(): void {
    if (document.activeElement instanceof HTMLElement) document.activeElement.blur();
  }

  /** Selects what the canvas has put its handles around, with a key held beside what was selected before. */
  protected onPreviewClick({ ctrlKey, metaKey, shiftKey }: MouseEvent): void {
    const page = this.session.currentContentPage();
    const isAdded = ctrlKey || metaKey || shiftKey;
    if (page) this.editorSelectionService.selectElement(this.session.konvaData(), page, !isAdded, this.session.cellIndex());
    this.editorCanvas.selectionChange$.next();
  }
}
