import { Injectable, NgZone, inject } from '@angular/core';
import type Konva from 'konva';
import { Observable, fromEvent, merge, switchMap, take } from 'rxjs';
import { WebService } from '../audio/web.service';
import { FontService } from '../core/platform/browser/font.service';
import type { PanelSettings } from '../model/board/panel-settings';
import { areaColorWithOpacity } from '../model/boxed-contents/area-palette';
import { CanvasArea, CanvasEditorState } from '../model/canvas/canvas-editor-state';
import { type ContentPage, type EditorLayout, createEditorPage } from '../model/editor/content-page';
import type { BoxType } from '../model/editor/content-requests';
import type { EditorContent } from '../model/editor/editor-content';
import { WidgetDescriptionService } from '../widgets/shared/widget-description.service';
import { type Rectangle, areaRectangles } from './geometry/areas';
import { KonvaAddService } from './konva-add.service';
import { KonvaEventService } from './konva-event.service';
import { KonvaFactory } from './konva-factory';
import { KonvaScalingConfigService } from './konva-scaling-config.service';
import { KonvaScalingService, innerSize } from './konva-scaling.service';
import { TextContentService } from './text-content.service';
import { TransformerService } from './transformer.service';
import { VideoIconService } from './video-icon.service';

/** Pixels. */
const HANDLE_SIZES = { mouse: 10, finger: 16 };

/** Puts a page of the editor onto a canvas. */
@Injectable({ providedIn: 'root' })
export class KonvaService {
  private readonly konvaFactory = inject(KonvaFactory);
  private readonly konvaAddService = inject(KonvaAddService);
  private readonly konvaEventService = inject(KonvaEventService);
  private readonly konvaScalingService = inject(KonvaScalingService);
  private readonly konvaScalingConfigService = inject(KonvaScalingConfigService);
  private readonly transformerService = inject(TransformerService);
  private readonly textContentService = inject(TextContentService);
  private readonly videoIconService = inject(VideoIconService);
  private readonly webService = inject(WebService);
  private readonly fontService = inject(FontService);
  private readonly widgetDescriptionService = inject(WidgetDescriptionService);
  private readonly zone = inject(NgZone);

  /** What shortcuts remove and copy: the content that was drawn last, until somebody else says. */
  currentContent?: EditorContent;

  /**
   * An empty canvas with the areas of a layout. It belongs to the caller, who destroys its stage; contents forget their shapes
   * then.
   * @param selectCell takes the index of an area that somebody touches
   */
  initKonva(
    container: HTMLElement,
    layout: EditorLayout = createEditorPage().layout,
    selectCell: (index: number) => void = () => undefined,
  ): CanvasEditorState {
    const size = innerSize(container);
    const rectangles = areaRectangles(layout, size);
    // Pointers move all the time, which is nothing to the rest of the screen.
    return this.zone.runOutsideAngular(() => {
      const stage = this.konvaFactory.createStage({ container: container as HTMLDivElement, ...size });
      const layer = this.konvaFactory.createLayer();
      // The second canvas, which finds what was touched, is made with the first drawing: one wait less at a time.
      layer.listening(false);
      stage.add(layer);
      layer.listening(true);
      const transformer = this.konvaFactory.createTransformer({
        rotateEnabled: false,
        keepRatio: false,
        ignoreStroke: true,
        flipEnabled: false,
      });
      const areas = rectangles.map((_, cellIndex) => this.createArea(cellIndex));
      fitAreas(areas, rectangles);
      const select = (index: number) => this.zone.run(() => selectCell(index));
      for (const { areaGroup, areaWithBorder, cellIndex } of areas) {
        layer.add(areaGroup);
        areaWithBorder.on('pointerdown', () => select(cellIndex));
        areaWithBorder.on('click tap', () => {
          select(cellIndex);
          this.transformerService.deselectAll(transformer);
        });
      }
      layer.add(transformer);
      stage.on('click tap', ({ target }) => {
        if (target === stage) this.transformerService.deselectAll(transformer);
      });
      stage.on('pointerdown', ({ evt }) => transformer.anchorSize(HANDLE_SIZES[evt.pointerType === 'touch' ? 'finger' : 'mouse']));
      // After a touch the kit keeps the browser from making a click of it, which others wait for.
      stage.on('tap', () => container.dispatchEvent(new MouseEvent('click', { bubbles: true })));
      // Before any content: those measure their areas.
      stage.on('transform', () => fitAreas(areas, areaRectangles(layout, innerSize(container))));
      this.keepUpToDate(stage);
      return new CanvasEditorState(stage, layer, areas, transformer);
    });
  }

  /** @param settings give boxes their usual look */
  addContentToKonva(state: CanvasEditorState, content: EditorContent, page: ContentPage, settings?: PanelSettings): void {
    this.currentContent = content;
    this.zone.runOutsideAngular(() => this.draw(state, content, page, settings));
  }

  /** Draws a new box and puts the handles around it. What was selected before is let go at once: keys would still reach it. */
  addSelectedBox(state: CanvasEditorState, box: EditorContent<BoxType>, page: ContentPage, settings?: PanelSettings): void {
    const { transformer } = state;
    if (transformer) this.transformerService.deselectAll(transformer);
    const select = () => {
      // Somebody may have selected something else while the picture was loaded.
      if (!transformer || transformer.nodes().length) return;
      this.transformerService.selectContent(transformer, box as EditorContent);
      this.zone.run(() => this.konvaEventService.boxSelected$.next(box as EditorContent));
    };
    this.currentContent = box as EditorContent;
    if (box.type !== 'BoxedPictureContent') {
      this.addContentToKonva(state, box as EditorContent, page, settings);
      select();
    } else {
      this.zone.runOutsideAngular(() => this.konvaAddService.addBoxedPictureContent(state, box, settings, select));
    }
  }

  toggleContentVisibility({ konvaNode }: EditorContent): void {
    konvaNode?.visible(!konvaNode.visible());
  }

  isContentVisible({ konvaNode }: EditorContent): boolean {
    return !!konvaNode?.visible();
  }

  /** After somebody has changed the text or its look. */
  updateTextContent(
    state: CanvasEditorState,
    page: ContentPage,
    { konvaNode, scalingConfig, content }: EditorContent<'TextContent'>,
  ): void {
    if (!konvaNode || !scalingConfig) return;
    konvaNode.setAttrs({ text: content.text, ...this.textContentService.lookOf(content.style) });
    this.refit(state, page);
  }

  /** After somebody has changed the caption. */
  updateCheckboxContent(state: CanvasEditorState, page: ContentPage, { konvaNode, content }: EditorContent<'CheckboxContent'>): void {
    const group = konvaNode as Konva.Group | undefined;
    const text = group?.findOne<Konva.Text>('Text');
    const box = group?.findOne<Konva.Rect>('Rect');
    if (!text || !box) return;
    const { caption } = content;
    text.text(caption?.text ?? '');
    if (caption) text.setAttrs({ fontFamily: caption.style.fontFamily, fill: caption.style.color });
    this.transformerService.positionTextNextTo(box, text, caption);
    this.refit(state, page);
  }

  /** After contents came, went or changed their height: shares the room of each area among them anew. */
  refit(state: CanvasEditorState, page: ContentPage): void {
    const { clientWidth, clientHeight } = state.stage.container();
    this.konvaScalingConfigService.autoSetConfigs(page, clientWidth, clientHeight);
    this.konvaScalingService.rescaleAll(state);
  }

  private draw(state: CanvasEditorState, content: EditorContent, page: ContentPage, settings?: PanelSettings): void {
    const add = this.konvaAddService;
    const addIcon = (name: string) => add.addContentWithIcon(state, content, `assets/icons/${name}.svg`);
    switch (content.type) {
      case 'PictureContent':
        return add.addPictureContent(state, content);
      case 'TextContent':
        return add.addTextContent(state, content);
      case 'VideoContent':
        return add.addContentWithIcon(state, content, this.videoIconService.getVideoIconPath(page, content.cellIndex));
      case 'WebContent':
        return add.addContentWithIcon(state, content, this.webService.getKonvaIcon(content.content));
      case 'H5pTaskContent':
        return addIcon('web_asset');
      case 'GameContent':
        return addIcon('stadia_controller_konva');
      case 'ListContent':
        return addIcon('list_check');
      case 'YouTubeContent':
        return addIcon('yt');
      case 'MultipleChoiceContent':
      case 'OrderingTaskContent':
      case 'CategoryAssignmentTaskContent':
      case 'SpotTheErrorsTaskContent':
      case 'LabelingTaskContent':
      case 'OpenEndedQuestionTaskContent':
        return add.addTaskContent(state, content);
      case 'SurveyContent':
        return add.addSurveyContent(state, content);
      case 'WidgetContent':
        return add.addContentWithText(state, content, this.widgetDescriptionService.createEditorDescription(content.content));
      case 'BoxedAudioContent':
        return add.addBoxedAudioContent(state, content, settings);
      case 'BoxedVideoContent':
      case 'BoxedWebVideoContent':
        return add.addBoxedVideoContent(state, content, settings);
      case 'BoxedPictureContent':
        return add.addBoxedPictureContent(state, content, settings);
      case 'BoxedLinkContent':
        return add.addBoxedLinkContent(state, content, settings);
      case 'CheckboxContent':
        return add.addCheckboxContent(state, content, page, settings);
      case 'InputboxContent':
        return add.addInputboxContent(state, content, page, settings);
      case 'AudioContent':
      case 'PdfContent':
        return undefined; // Sounds aren't seen, and documents are shown above the canvas.
    }
    content satisfies never;
  }

  private createArea(cellIndex: number): CanvasArea {
    const group = this.konvaFactory.createGroup();
    const border = this.konvaFactory.createRect({ stroke: areaColorWithOpacity(cellIndex, 1) });
    const [staticContents, dynamicContents] = [this.konvaFactory.createGroup(), this.konvaFactory.createGroup()];
    group.add(border, staticContents, dynamicContents);
    return new CanvasArea(group, border, staticContents, dynamicContents, cellIndex);
  }

  private keepUpToDate(stage: Konva.Stage): void {
    // In between two frames the container may have another size for a moment, while the screen around it is being made.
    const typefaces$ = this.fontService.typefaceLoaded$.pipe(switchMap(() => sizeAsSeen(stage.container()).pipe(take(1))));
    const changes = merge(fromEvent(window, 'resize'), typefaces$);
    const watching = changes.subscribe(() => this.konvaScalingService.rescaleKonvaStage(stage));
    stage.on('destroy', () => watching.unsubscribe());
  }
}

/** Tells when the element has the size with which it is painted, and whenever that changes. */
function sizeAsSeen(element: Element): Observable<void> {
  return new Observable((subscriber) => {
    const sizes = new ResizeObserver(() => subscriber.next());
    sizes.observe(element);
    return () => sizes.disconnect();
  });
}

/** Contents lie in their area's own coordinates. */
function fitAreas(areas: readonly CanvasArea[], rectangles: readonly Rectangle[]): void {
  areas.forEach(({ areaGroup, areaWithBorder }, index) => {
    const { x, y, width, height } = rectangles[index];
    // Two more, so that the border isn't cut in half.
    const clip = { x: 0, y: 0, width: width + 2, height: height + 2 };
    areaGroup.setAttrs({ offset: { x: -x, y: -y }, width, height, clip });
    areaWithBorder.size({ width, height });
  });
}
