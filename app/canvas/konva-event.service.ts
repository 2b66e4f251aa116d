import { Injectable, NgZone, inject, signal } from '@angular/core';
import type Konva from 'konva';
import { BehaviorSubject, Subject } from 'rxjs';
import type { CanvasArea, CanvasEditorState } from '../model/canvas/canvas-editor-state';
import { addContent } from '../model/editor/add-content';
import type { ContentPage } from '../model/editor/content-page';
import type { BoxType } from '../model/editor/content-requests';
import type { EditorContent, ScalingConfig } from '../model/editor/editor-content';
import type { Size } from '../model/size';
import { getArrowKeyMovement } from './boxes/arrow-keys';
import { type BoxParts, findPlaceForNewPicture, placeIcon, placeOrderLabel, placeSpeaker, rectangleOf } from './boxes/box-parts';
import { deleteGuideLines, drawGuideLines, findGuides } from './boxes/guide-lines';
import { lift, putBack, stackByOrder } from './boxes/lifted-boxes';
import { createOrderLabel, getInteractiveBoxOrder } from './boxes/order-label';
import type { Rectangle } from './geometry/areas';
import { inProportion, movedWithin, placeOnPicture, resizedBy, resizedWithin } from './geometry/box-parts';
import { locationOfCopy } from './geometry/content-fitting';
import { type Edge, movedOnto, resizedOnto } from './geometry/snapping';
import { KonvaScalingService, drawnRectangle } from './konva-scaling.service';
import { follow } from './shape-life';
import { TransformerService } from './transformer.service';

const edges: readonly Edge[] = ['top', 'right', 'bottom', 'left'];

/** What people do with the shapes on the canvas. */
@Injectable({ providedIn: 'root' })
export class KonvaEventService {
  private readonly transformerService = inject(TransformerService);
  private readonly konvaScalingService = inject(KonvaScalingService);
  private readonly zone = inject(NgZone);

  /** The area of each content that somebody touches. */
  readonly selectionInCell$ = new Subject<number>();
  /** A box has got the handles without a click: it is new, or somebody is moving it. */
  readonly boxSelected$ = new Subject<EditorContent>();
  /** Somebody has moved, resized or copied a box. */
  readonly contentUpdate$ = new Subject<void>();
  /** Somebody is to draw where a text is to be recognised. */
  readonly isDrawing$ = new BehaviorSubject(false);
  /** Somebody is to draw what is to be cut out of a picture. */
  readonly isDrawingPictureBoxCutout = signal(false);

  private readonly boxedContentByNode = new WeakMap<Konva.Node, BoxParts>();

  /**
   * Has a touch select a content, and announce its area.
   * @param selected what gets the handles, if not all of it
   */
  addSelectableEvents({ cellIndex, type }: EditorContent, { transformer }: CanvasEditorState, shape: Konva.Node, selected = shape): void {
    const announce = () => this.zone.run(() => this.selectionInCell$.next(cellIndex));
    shape.on('pointerdown', announce);
    shape.on('click tap', () => {
      if (transformer) this.transformerService.selectNode(transformer, selected, type === 'BoxedVideoContent');
      announce();
    });
  }

  /**
   * Has a content keep its place in its area, whatever becomes of the canvas, and whoever pulls at its handles. What is given
   * back fits it once more.
   */
  keepFitted(
    content: EditorContent,
    state: CanvasEditorState,
    shape: Konva.Node,
    fit: (area: Size, config: ScalingConfig) => void,
  ): () => void {
    const refit = () => {
      if (content.scalingConfig) fit(state.areas[content.cellIndex].areaGroup.size(), content.scalingConfig);
    };
    refit();
    follow(shape, state.stage, 'transform', refit);
    shape.on('transform', refit);
    return refit;
  }

  /** Has a box follow the hand. Whoever fits its picture has it follow that, too. */
  addBoxedContentEvents(parts: BoxParts, state: CanvasEditorState): void {
    const { content, box } = parts;
    const group = box.getParent() as Konva.Group | null;
    if (!group) return;
    this.boxedContentByNode.set(box, parts);
    this.refitBox(content);
    this.addSelectableEvents(content, state, group, box);
    this.addDragEvents(parts, group, state);
    this.addResizeEvents(parts, group, state);
    const container = state.stage.container();
    box.on('mouseenter', () => (container.style.cursor = 'move'));
    box.on('mouseleave', () => (container.style.cursor = 'default'));
  }

  /** After a picture has got another size. */
  refitBoxes({ childrenContents }: EditorContent): void {
    for (const content of childrenContents) this.refitBox(content);
  }

  /** After the picture below, or the look of the box has changed. */
  refitBox(content: EditorContent): void {
    const parts = this.partsOf(content);
    if (!parts) return;
    findPlaceForNewPicture(parts);
    this.konvaScalingService.rescaleBoxedContent(parts.box, parts.content);
    this.updateBoxedContentOrderLabel(content);
    this.arrange(parts);
  }

  /** A double click puts a copy of the box beside it. */
  addClonableEvents<Type extends BoxType>(
    content: EditorContent<Type>,
    page: ContentPage,
    group: Konva.Group,
    draw: (copy: EditorContent<Type>) => void,
  ): void {
    group.on('dblclick dbltap', () => {
      const { cellIndex, type, content: original, parentContent }: EditorContent<BoxType> = content;
      const record = structuredClone(original);
      record.location = locationOfCopy(
        record.location,
        parentContent?.childrenContents.map((box) => box.content.location),
      );
      draw(addContent(page, cellIndex, type, record, { parentContent }) as EditorContent<Type>);
      this.zone.run(() => this.contentUpdate$.next());
    });
  }

  /**
   * Arrow keys move the selected boxes, with Alt their lower right corners, with Shift in larger steps.
   * @param event any key press while the canvas is open
   */
  moveSelectedBoxesByKeyboard(event: KeyboardEvent, { stage, layer, areas, transformer }: CanvasEditorState): void {
    const movement = getArrowKeyMovement(event);
    const isShown = stage.container().isConnected && stage.container().contains(stage.content);
    if (!movement || !isShown) return;
    const selected = (transformer?.nodes() ?? []).flatMap((node) => this.boxedContentByNode.get(node) ?? []);
    if (!selected.length) return;
    event.preventDefault();
    for (const parts of selected) {
      const { box, content } = parts;
      const before = rectangleOf(box);
      const place = placeOf(parts, areas[content.cellIndex]);
      if (event.altKey) box.setAttrs(resized(parts, resizedBy(before, movement), before, [], place));
      else box.position(movedWithin({ ...before, x: before.x + movement.x, y: before.y + movement.y }, place));
      this.store(parts);
    }
    transformer?.forceUpdate();
    layer.batchDraw();
  }

  /**
   * After the order of playing has changed.
   * @param boxes in that order
   */
  updateOrder(boxes: readonly EditorContent[]): void {
    const groups = boxes.flatMap((box) => (this.partsOf(box)?.box.getParent() as Konva.Group | null | undefined) ?? []);
    boxes.forEach((box) => this.updateBoxedContentOrderLabel(box));
    for (const group of groups) stackByOrder(group.getParent() as Konva.Group, group);
  }

  private updateBoxedContentOrderLabel(content: EditorContent): void {
    const parts = this.partsOf(content);
    const order = parts && getInteractiveBoxOrder(parts.content);
    if (!parts || order === undefined) return;
    parts.box.getParent()!.setAttr('order', order);
    parts.orderLabel ??= createOrderLabel(parts.box.getParent()!);
    parts.orderLabel.text.text(String(order + 1));
    placeOrderLabel(parts);
  }

  private addDragEvents(parts: BoxParts, group: Konva.Group, state: CanvasEditorState): void {
    const { box } = parts;
    const area = state.areas[parts.content.cellIndex];
    let surface = area.areaGroup;
    box.on('dragstart', () => {
      this.select(parts.content, state, box);
      surface = lift(group, state, area);
    });
    box.on('dragmove', () => {
      deleteGuideLines(surface);
      const guides = findGuides(box, state, area);
      drawGuideLines(surface, guides);
      box.position(movedWithin(movedOnto(rectangleOf(box), guides), placeOf(parts, area)));
      this.arrange(parts);
    });
    box.on('dragend', () => {
      putBack(group, state, area);
      this.store(parts);
    });
  }

  private addResizeEvents(parts: BoxParts, group: Konva.Group, state: CanvasEditorState): void {
    const { box } = parts;
    const area = state.areas[parts.content.cellIndex];
    const movedEdges = () => edges.filter((edge) => state.transformer?.getActiveAnchor()?.includes(edge));
    /** The handles work with scales. Everything else, such as the corners, goes by the size. */
    const resize = (rectangle: Rectangle, before: Size) => {
      box.setAttrs({ ...resized(parts, rectangle, before, movedEdges(), placeOf(parts, area)), scaleX: 1, scaleY: 1 });
      this.konvaScalingService.updateBoxBorderRadius(box);
    };
    let surface = area.areaGroup;
    let start: Size = box.size();
    box.on('transformstart', () => {
      surface = lift(group, state, area);
      start = box.size();
    });
    box.on('transform', () => {
      deleteGuideLines(surface);
      resize(rectangleOf(box), start);
      drawGuideLines(surface, findGuides(box, state, area, movedEdges()));
      this.arrange(parts);
    });
    box.on('transformend', () => {
      putBack(group, state, area);
      resize(resizedOnto(rectangleOf(box), findGuides(box, state, area, movedEdges())), box.size());
      this.store(parts);
    });
  }

  /** Keys reach what somebody has moved last. Several that are selected move together. */
  private select(content: EditorContent, { transformer }: CanvasEditorState, box: Konva.Rect): void {
    if (!transformer || transformer.nodes().includes(box)) return;
    this.transformerService.selectContent(transformer, content);
    this.zone.run(() => this.boxSelected$.next(content));
  }

  private store(parts: BoxParts): void {
    this.konvaScalingService.updateBoxedContentPos(parts.box, parts.content);
    this.arrange(parts);
    this.zone.run(() => this.contentUpdate$.next());
  }

  private arrange(parts: BoxParts): void {
    placeIcon(parts);
    placeSpeaker(parts);
    placeOrderLabel(parts);
    const caption = parts.content.type === 'CheckboxContent' ? parts.content.content.caption : undefined;
    this.transformerService.positionTextNextTo(parts.box, parts.text, caption);
  }

  private partsOf({ konvaNode }: EditorContent): BoxParts | undefined {
    const frame = (konvaNode as Partial<Konva.Group> | undefined)?.getChildren?.()[0];
    return frame && this.boxedContentByNode.get(frame);
  }
}

/** Pictures and videos are never distorted. */
function resized({ content: { type } }: BoxParts, now: Rectangle, before: Size, moved: readonly Edge[], place: Rectangle): Rectangle {
  const keepsRatio = type === 'BoxedPictureContent' || type === 'BoxedVideoContent';
  return resizedWithin(keepsRatio ? inProportion(now, before, moved) : now, place, moved, keepsRatio);
}

/** Where the box may be. */
function placeOf({ content: { parentContent }, box }: BoxParts, { areaGroup }: CanvasArea): Rectangle {
  const area = areaGroup.size();
  const picture = parentContent?.konvaNode ? shownRectangle(parentContent.konvaNode) : { x: 0, y: 0, ...area };
  return placeOnPicture(picture, area, box.strokeWidth());
}

/** Of a picture that covers its place, the part beside the text. */
function shownRectangle(picture: Konva.Node): Rectangle {
  const drawn = drawnRectangle(picture);
  const part = picture.getAttr('shownPart') as Rectangle | undefined;
  if (!part) return drawn;
  const { x, y } = picture.scale();
  return { x: drawn.x + part.x * x, y: drawn.y + part.y * y, width: part.width * x, height: part.height * y };
}
