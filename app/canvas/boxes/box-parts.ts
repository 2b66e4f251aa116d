import type Konva from 'konva';
import { audioIconPositionOf } from '../../model/boxed-contents/box-frame';
import type { AudioIconPosition } from '../../model/boxed-contents/boxed-content-style';
import type { BoxType } from '../../model/editor/content-requests';
import type { EditorContent } from '../../model/editor/editor-content';
import type { Rectangle } from '../geometry/areas';
import { iconIn, orderLabelIn, soundIconIn, speakerIn } from '../geometry/box-parts';
import { locationOfNewPicture } from '../geometry/content-fitting';
import { drawnRectangle } from '../konva-scaling.service';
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

/** A picture that was put there just now is as large as its file says, once the picture below is there. */
export function findPlaceForNewPicture({ content, box, icon }: BoxParts): void {
  const below = content.parentContent?.konvaNode && drawnRectangle(content.parentContent.konvaNode);
  const { location } = content.content;
  if (content.type !== 'BoxedPictureContent' || location.width !== -1 || location.height !== -1 || !below?.width) return;
  Object.assign(location, locationOfNewPicture(below, icon.image() as HTMLImageElement, box.strokeWidth(), location));
}

export function placeIcon({ content, box, icon, speakerIcon }: BoxParts): void {
  const frame = rectangleOf(box);
  if (content.type === 'BoxedPictureContent') layOver(icon, frame);
  else layOver(icon, speakerIcon ? soundIconIn(frame, seenSpeaker(speakerIcon)) : iconIn(frame));
}

export function placeSpeaker({ speakerIcon, box }: BoxParts): void {
  if (speakerIcon) layOver(speakerIcon, speakerIn(rectangleOf(box), positionOf(speakerIcon)));
}

/** The number is hidden where there is no room for it. */
export function placeOrderLabel({ orderLabel, box, speakerIcon }: BoxParts): void {
  if (!orderLabel) return;
  const place = orderLabelIn(rectangleOf(box), orderLabel.text.text(), seenSpeaker(speakerIcon));
  for (const shape of [orderLabel.background, orderLabel.text]) {
    shape.visible(!!place);
    if (place) shape.setAttrs(place);
    shape.moveToTop();
  }
}

export function layOver(shape: Konva.Shape, place: Rectangle): void {
  shape.setAttrs(place);
}

/** Nothing for a loudspeaker that is hidden. */
function seenSpeaker(speakerIcon: Konva.Image | undefined): AudioIconPosition | undefined {
  return speakerIcon?.visible() ? positionOf(speakerIcon) : undefined;
}

function positionOf(speakerIcon: Konva.Image): AudioIconPosition {
  return audioIconPositionOf({ audioIconPosition: speakerIcon.getAttr('audioIconPosition') as string | undefined });
}
