import { Injectable } from '@angular/core';
import type Konva from 'konva';
import type { ContentType } from '../model/contents/content-type';
import { boxTypes } from '../model/editor/content-requests';
import type { EditorContent } from '../model/editor/editor-content';
import type { CheckboxCaptionRecord } from '../model/mappers/records/boxed-content.record';
import { Direction } from '../model/options/direction';

const corners = ['top-left', 'top-right', 'bottom-left', 'bottom-right'];
const sides = ['top-center', 'middle-right', 'middle-left', 'bottom-center'];
/** Between a box and its caption (pixels). */
const CAPTION_DISTANCE = 10;

/** Boxes are drawn as groups of which only the first shape, the frame, can be resized. */
const withFrame: readonly ContentType[] = boxTypes;

/** Puts the handles around what is selected on the canvas. */
@Injectable({ providedIn: 'root' })
export class TransformerService {
  selectNode(transformer: Konva.Transformer, node: Konva.Node, keepsRatio = false): void {
    this.selectNodes(transformer, [node], keepsRatio);
  }

  selectNodes(transformer: Konva.Transformer, nodes: Konva.Node[], keepsRatio = false): void {
    transformer.enabledAnchors(keepsRatio ? corners : [...corners, ...sides]);
    transformer.keepRatio(keepsRatio);
    transformer.nodes(nodes);
  }

  selectContent(transformer: Konva.Transformer, content: EditorContent): void {
    this.selectContents(transformer, [content]);
  }

  /** Icons that only stand for a content have no handles. */
  canSelect({ type, konvaNode, scalingConfig }: EditorContent): boolean {
    return !!konvaNode && (!!scalingConfig || withFrame.includes(type));
  }

  /** Contents that have no place on the canvas are left out. Videos keep their proportions. */
  selectContents(transformer: Konva.Transformer, contents: readonly EditorContent[]): void {
    const drawn = contents.filter((content) => this.canSelect(content));
    this.selectNodes(
      transformer,
      drawn.flatMap((content) => selectableShapeOf(content) ?? []),
      drawn.some(({ type }) => type === 'BoxedVideoContent'),
    );
  }

  deselectAll(transformer: Konva.Transformer): void {
    transformer.nodes([]);
  }

  /** Puts the caption of a checkbox on the side that it names. */
  positionTextNextTo(box: Konva.Shape, text: Konva.Text | undefined, caption: CheckboxCaptionRecord | null | undefined): void {
    if (!text || !caption) return;
    text.fontSize((box.height() / 2) * caption.style.scale);
    const centre = { x: box.x() + (box.width() - text.width()) / 2, y: box.y() + (box.height() - text.height()) / 2 };
    switch (caption.position as Direction) {
      case Direction.North:
        return void text.position({ x: centre.x, y: box.y() - text.height() - CAPTION_DISTANCE });
      case Direction.East:
        return void text.position({ x: box.x() + box.width() + CAPTION_DISTANCE, y: centre.y });
      case Direction.South:
        return void text.position({ x: centre.x, y: box.y() + box.height() + CAPTION_DISTANCE });
      case Direction.West:
        return void text.position({ x: box.x() - text.width() - CAPTION_DISTANCE, y: centre.y });
    }
  }
}

function selectableShapeOf({ type, konvaNode }: EditorContent): Konva.Node | undefined {
  return withFrame.includes(type) ? (konvaNode as Konva.Group).getChildren()[0] : konvaNode;
}
