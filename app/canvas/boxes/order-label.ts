import Konva from 'konva';
import type { ContentType } from '../../model/contents/content-type';
import type { AudioIconPosition } from '../../model/boxed-contents/boxed-content-style';
import type { BoxType } from '../../model/editor/content-requests';
import type { EditorContent } from '../../model/editor/editor-content';
import type { Rectangle } from '../geometry/areas';
import { orderLabelIn } from '../geometry/box-parts';

export interface OrderLabel {
  background: Konva.Rect;
  text: Konva.Text;
}

const playedTypes: readonly ContentType[] = ['BoxedAudioContent', 'BoxedPictureContent', 'BoxedVideoContent', 'BoxedWebVideoContent'];

/** When a box is played, counted from 0. Nothing for what isn't played in an order, as the errors of a task. */
export function getInteractiveBoxOrder({ type, content }: EditorContent<BoxType>): number | undefined {
  const order = playedTypes.includes(type) && 'order' in content ? content.order : undefined;
  return Number.isFinite(order) && order! >= 0 ? order : undefined;
}

export function createOrderLabel(group: Konva.Container): OrderLabel {
  const background = new Konva.Rect({ fill: '#333', cornerRadius: 2, listening: false });
  const text = new Konva.Text({
    fill: '#fff',
    fontFamily: 'Arial',
    fontStyle: 'bold',
    align: 'center',
    verticalAlign: 'middle',
    wrap: 'none',
    listening: false,
  });
  group.add(background, text);
  return { background, text };
}

/** @param speaker the place of a loudspeaker that is seen */
export function positionOrderLabel({ background, text }: OrderLabel, frame: Rectangle, speaker: AudioIconPosition | undefined): void {
  const place = orderLabelIn(frame, text.text(), speaker);
  for (const shape of [background, text]) {
    shape.visible(!!place);
    if (place) shape.setAttrs(place);
    shape.moveToTop();
  }
}
