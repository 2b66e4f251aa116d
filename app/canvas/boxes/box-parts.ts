import type Konva from 'konva';
import { audioIconPositionOf } from '../../model/boxed-contents/box-frame';
import type { AudioIconPosition } from '../../model/boxed-contents/boxed-content-style';
import type { BoxType } from '../../model/editor/content-requests';
import type { EditorContent } from '../../model/editor/editor-content';
import type { Rectangle } from '../geometry/areas';
import { iconIn, soundIconIn, speakerIn } from '../geometry/box-parts';
import type { OrderLabel } from './order-label';

/** What has been drawn for a box. */
export interface BoxParts {
  content: EditorContent<BoxType>;
  /** The frame; everything else goes by it. */
  box: Konva.Rect;
  /** Says what kind of box it is; of a picture box the picture itself. */
  icon: Konva.Image;
  /** Only sounds have one. */
  speakerIcon?: Konva.Image;
  /** The caption of a checkbox. */
  text?: Konva.Text;
  orderLabel?: OrderLabel;
}

/** As the frame is drawn, also while it is being resized. */
export function rectangleOf(box: Konva.Rect): Rectangle {
  return { x: box.x(), y: box.y(), width: box.width() * Math.abs(box.scaleX()), height: box.height() * Math.abs(box.scaleY()) };
}

export function placeIcon({ content, box, icon, speakerIcon }: Omit<BoxParts, 'orderLabel' | 'text'>): void {
  const frame = rectangleOf(box);
  if (content.type === 'BoxedPictureContent') layOver(icon, frame);
  else layOver(icon, speakerIcon ? soundIconIn(frame, seenSpeaker(speakerIcon)) : iconIn(frame));
}

export function placeSpeaker(speakerIcon: Konva.Image | undefined, box: Konva.Rect): void {
  if (speakerIcon) layOver(speakerIcon, speakerIn(rectangleOf(box), positionOf(speakerIcon)));
}

export function layOver(shape: Konva.Shape, place: Rectangle): void {
  shape.setAttrs(place);
}

/** Nothing for a loudspeaker that is hidden. */
export function seenSpeaker(speakerIcon: Konva.Image | undefined): AudioIconPosition | undefined {
  return speakerIcon?.visible() ? positionOf(speakerIcon) : undefined;
}

function positionOf(speakerIcon: Konva.Image): AudioIconPosition {
  return audioIconPositionOf({ audioIconPosition: speakerIcon.getAttr('audioIconPosition') as string | undefined });
}
