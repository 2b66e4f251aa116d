import Konva from 'konva';
import type { CanvasArea, CanvasEditorState } from '../../model/canvas/canvas-editor-state';

const NAME = 'lifted';

/**
 * While somebody moves a box it lies on a layer of its own, together with the handles: each step then draws that one box anew,
 * and not the photo below with dozens of others. What is drawn beside it goes into the area that is given back.
 */
export function lift(box: Konva.Group, { stage, transformer }: CanvasEditorState, { areaGroup }: CanvasArea): Konva.Group {
  const layer = stage.findOne<Konva.Layer>(`.${NAME}`) ?? new Konva.Layer({ name: NAME, listening: false });
  if (!layer.getStage()) stage.add(layer);
  const area = new Konva.Group({ offset: areaGroup.offset(), clip: areaGroup.clip() });
  layer.add(area);
  area.add(box);
  if (transformer) layer.add(transformer);
  return area;
}

export function putBack(box: Konva.Group, { layer, transformer }: CanvasEditorState, { dynamicContents }: CanvasArea): void {
  const area = box.getParent();
  const lifted = box.getLayer();
  if (!area || !lifted?.hasName(NAME)) return;
  stackByOrder(dynamicContents, box);
  area.destroy();
  if (lifted.getChildren().some((other: Konva.Node) => other !== transformer)) return; // others are still on their way
  if (transformer) layer.add(transformer);
  lifted.destroy();
}

/** Boxes that are played later lie above those before them; what isn't played lies above all. */
export function stackByOrder(boxes: Konva.Group, box: Konva.Group): void {
  const orderOf = (node: Konva.Node) => (node.getAttr('order') as number | undefined) ?? Infinity;
  boxes.add(box);
  const above = boxes.getChildren().findIndex((other) => orderOf(other) > orderOf(box));
  if (above >= 0) box.zIndex(above);
}
