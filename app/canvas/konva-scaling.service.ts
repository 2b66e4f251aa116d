import { Injectable } from '@angular/core';
import type Konva from 'konva';
import { borderRadiusPixels } from '../model/boxed-contents/box-frame';
import { LINE_HEIGHT, TEXT_PADDING } from '../model/contents/text-size';
import type { CanvasEditorState } from '../model/canvas/canvas-editor-state';
import type { ContentPage } from '../model/editor/content-page';
import type { BoxType } from '../model/editor/content-requests';
import type { EditorContent, ScalingConfig } from '../model/editor/editor-content';
import type { LocationRecord } from '../model/mappers/records/boxed-content.record';
import type { PictureContentRecord } from '../model/mappers/records/media.record';
import { ScalingMode } from '../model/options/scaling-mode';
import type { Size } from '../model/size';
import type { Rectangle } from './geometry/areas';
import {
  type Fit,
  boxOnPicture,
  fillArea,
  fitContent,
  fitPicture,
  locationOnPicture,
  partBesideText,
  sizeOfVideoBox,
  textTop,
} from './geometry/content-fitting';

/** Pixels by which the canvas is smaller than what it lies in. */
const FRAME = 2;

/** Fits the shapes of the canvas into their places. Boxes follow their picture, which tells them when it has been fitted. */
@Injectable({ providedIn: 'root' })
export class KonvaScalingService {
  /** Has everything on the canvas fitted anew, areas first. */
  rescaleAll({ stage }: CanvasEditorState): void {
    stage.fire('transform');
  }

  rescaleKonvaStage(stage: Konva.Stage): void {
    stage.size(innerSize(stage.container()));
    stage.fire('transform');
  }

  scaleStaticContent(area: Size, shape: Konva.Shape, config: ScalingConfig, isFilling = false): void {
    if (isFilling) shape.setAttrs({ ...fillArea(area, config), scaleX: 1, scaleY: 1 });
    else place(shape, fitContent(area, shape.size(), config));
    shape.fire('transformend');
  }

  /** Its shape is no wider than the words, so that what lies beside them can be touched. */
  scaleTextContent(area: Size, text: Konva.Text, config: ScalingConfig): void {
    const room = area.width - 2 * TEXT_PADDING;
    text.setAttrs({ fontSize: area.height * config.maxHeight, lineHeight: LINE_HEIGHT, scaleX: 1, scaleY: 1, width: undefined });
    if (text.width() > room) text.width(room);
    text.position({ x: (area.width - text.width()) / 2, y: textTop(area.height, text.height(), config) });
  }

  scalePictureContent(area: Size, picture: Konva.Shape, { style }: Pick<PictureContentRecord, 'style'>, config: ScalingConfig): void {
    const fit = fitPicture(area, picture.size(), style, config);
    place(picture, fit);
    // What covers its place would else lie over the text beside it.
    const part = style.scaleType === ScalingMode.Cover ? partBesideText(area, config) : undefined;
    const { x, y, scale } = fit;
    const shownPart = part && { x: (part.x - x) / scale, y: (part.y - y) / scale, width: part.width / scale, height: part.height / scale };
    picture.setAttrs({ shownPart });
    picture.fire('transformend');
  }

  /** After another style or file. */
  rescalePanelPicture(
    state: CanvasEditorState | undefined,
    { konvaNode, scalingConfig, content, cellIndex }: EditorContent<'PictureContent'>,
  ): void {
    if (!state || !konvaNode || !scalingConfig || !content.style) return;
    content.style.scaleType ||= ScalingMode.ScaleToFit;
    this.scalePictureContent(state.areas[cellIndex].areaGroup.size(), konvaNode as Konva.Shape, content, scalingConfig);
  }

  /** Places a box on its picture. While the picture is still loading the box has no size. */
  scaleBoxedContent(box: Konva.Rect, picture: Konva.Node, location: LocationRecord): void {
    const drawn = drawnRectangle(picture);
    if (!drawn.width || !drawn.height) {
      box.size({ width: 0, height: 0 });
      return;
    }
    box.setAttrs({ ...boxOnPicture(drawn, location, box.strokeWidth()), scaleX: 1, scaleY: 1 });
    this.updateBoxBorderRadius(box);
  }

  rescaleBoxedContent(box: Konva.Rect, { parentContent, content }: EditorContent<BoxType>): void {
    if (parentContent?.konvaNode) this.scaleBoxedContent(box, parentContent.konvaNode, content.location);
  }

  /** Notes where somebody has put a box, and how large. */
  updateBoxedContentPos(box: Konva.Rect, { parentContent, content }: EditorContent<BoxType>): void {
    const picture = parentContent?.konvaNode && drawnRectangle(parentContent.konvaNode);
    if (!picture?.width || !picture.height) return;
    const drawn = drawnRectangle(box);
    box.setAttrs({ width: drawn.width, height: drawn.height, scaleX: 1, scaleY: 1 });
    this.updateBoxBorderRadius(box);
    Object.assign(content.location, locationOnPicture(picture, drawn, box.strokeWidth()));
  }

  /** @param borderRadius as boxes store it */
  setBoxBorderRadius(box: Konva.Rect, borderRadius: number): void {
    box.setAttr('borderRadius', borderRadius);
    this.updateBoxBorderRadius(box);
  }

  /** Corners never take more than half a side. */
  updateBoxBorderRadius(box: Konva.Rect): void {
    const radius = borderRadiusPixels({ borderRadius: box.getAttr('borderRadius') as number | undefined });
    box.cornerRadius(Math.min(radius, Math.abs(box.width()) / 2, Math.abs(box.height()) / 2));
  }

  /** Has a group stay as it is: its parts are fitted by themselves. */
  preventGroupTransform(group: Konva.Node): void {
    group.scale({ x: 1, y: 1 });
    group.position({ x: 0, y: 0 });
  }

  /** The size of a new video box, in percent of the area's picture. */
  calculateBoxedVideoScaling<Box extends Size & { aspectRatio?: number }>(page: ContentPage, box: Box, cellIndex: number): Box {
    const picture = page.layout.cells[cellIndex].mainPicture?.konvaNode;
    if (!picture) throw new Error('A video box needs a picture to lie on');
    // A picture that is still loading counts as square.
    const below = picture.width() && picture.height() ? picture.size() : { width: 1, height: 1 };
    return Object.assign(box, sizeOfVideoBox(below, box.aspectRatio ?? 0));
  }
}

/** Of the canvas in its container. */
export function innerSize({ offsetWidth, offsetHeight }: HTMLElement): Size {
  return { width: offsetWidth - FRAME, height: offsetHeight - FRAME };
}

function place(shape: Konva.Node, { x, y, scale }: Fit): void {
  shape.setAttrs({ x, y, scaleX: scale, scaleY: scale });
}

export function drawnRectangle(shape: Konva.Node): Rectangle {
  return { x: shape.x(), y: shape.y(), width: shape.width() * shape.scaleX(), height: shape.height() * shape.scaleY() };
}
