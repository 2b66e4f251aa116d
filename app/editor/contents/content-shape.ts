import type Konva from 'konva';
import type { EditorContent } from '../../model/editor/editor-content';

/** What stands for a content on the canvas: its picture, or the frame of its box, which is the first part of the box's group. */
export function shapeOf({ konvaNode }: EditorContent): Konva.Shape | undefined {
  const parts = (konvaNode as Konva.Group | undefined)?.getChildren?.();
  return (parts ? parts[0] : konvaNode) as Konva.Shape | undefined;
}
