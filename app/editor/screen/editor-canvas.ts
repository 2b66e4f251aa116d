import { Injectable, type Signal, computed, inject, signal, untracked } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Subject } from 'rxjs';
import { KonvaEventService } from '../../canvas/konva-event.service';
import { KonvaScalingConfigService } from '../../canvas/konva-scaling-config.service';
import { KonvaScalingService } from '../../canvas/konva-scaling.service';
import { KonvaService } from '../../canvas/konva.service';
import { TransformerService } from '../../canvas/transformer.service';
import type { CanvasEditorState } from '../../model/canvas/canvas-editor-state';
import type { ContentPage } from '../../model/editor/content-page';
import { EditorSelectionService } from '../contents/editor-selection.service';
import { EditorSession } from '../editor-session';
import { EditorService } from '../editor.service';

/** Draws the current page of the open editor. */
@Injectable()
export class EditorCanvas {
  private readonly session = inject(EditorSession);
  private readonly editorService = inject(EditorService);
  private readonly editorSelectionService = inject(EditorSelectionService);
  private readonly konvaService = inject(KonvaService);
  private readonly konvaScalingService = inject(KonvaScalingService);
  private readonly konvaScalingConfigService = inject(KonvaScalingConfigService);
  private readonly transformerService = inject(TransformerService);

  /** The element that the canvas lies in, once the screen has it. */
  readonly stage = signal<HTMLElement | undefined>(undefined);
  /** Somebody has selected or let go of something on the canvas. */
  readonly selectionChange$ = new Subject<void>();
  private readonly layouts = signal(0);

  /** What is to be drawn: another page, or the same one with other areas. */
  readonly drawing: Signal<object | undefined> = computed(() => {
    this.layouts();
    return this.page() && {};
  });
  private readonly page = computed(() => this.session.currentContentPage());

  constructor() {
    const { boxSelected$, selectionInCell$ } = inject(KonvaEventService);
    selectionInCell$.pipe(takeUntilDestroyed()).subscribe((index) => this.onSwitchCellIndex(index));
    boxSelected$.pipe(takeUntilDestroyed()).subscribe(({ cellIndex }) => {
      const page = untracked(this.session.currentContentPage);
      if (!page) return;
      this.onSwitchCellIndex(cellIndex);
      this.editorSelectionService.selectElement(this.session.konvaData(), page, true, cellIndex);
      this.selectionChange$.next();
    });
  }

  /** After the areas of the current page have changed. */
  redraw(): void {
    this.layouts.update((count) => count + 1);
  }

  draw(stage: HTMLElement, page: ContentPage): CanvasEditorState {
    const { session, konvaService } = this;
    this.fitContents(stage, page);
    const canvas = konvaService.initKonva(stage, page.layout, (index) => this.onSwitchCellIndex(index));
    const settings = untracked(session.settings);
    for (const { contents } of page.layout.cells) {
      for (const content of contents) konvaService.addContentToKonva(canvas, content, page, settings);
    }
    konvaService.currentContent = undefined;
    return canvas;
  }

  /** The names of the page's files come a little later than the page. */
  async loadFileInfos(page: ContentPage): Promise<void> {
    await this.editorService.getFileInfos(page);
    this.session.contentUpdate$.next();
  }

  onSwitchCellIndex(index: number, deselect = false): void {
    if (deselect) this.deselect();
    this.session.switchCell(index);
  }

  deselect(): void {
    const transformer = this.session.konvaData()?.transformer;
    this.session.resetSelectedContents();
    if (transformer) this.transformerService.deselectAll(transformer);
  }

  /** The canvas has another size. */
  resize(stage: HTMLElement): void {
    const [canvas, page] = [this.session.konvaData(), this.session.currentContentPage()];
    if (!canvas || !page) return;
    this.fitContents(stage, page);
    this.konvaScalingService.rescaleKonvaStage(canvas.stage);
  }

  /** Texts wrap, and leave their neighbours less room, where the canvas is small. */
  private fitContents({ clientWidth, clientHeight }: HTMLElement, page: ContentPage): void {
    this.konvaScalingConfigService.autoSetConfigs(page, clientWidth, clientHeight);
  }
}
