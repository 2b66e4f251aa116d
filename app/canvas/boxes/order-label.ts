/*
 * Decides whether a box has a place in the playing order, and creates the two shapes that show it.
 * They start without text or place: the text has to be set before placeOrderLabel measures it,
 * which then lays both shapes over the same rectangle.
 */
import Konva from 'konva';
import type { ContentType } from '../../model/contents/content-type';
import type { BoxType } from '../../model/editor/content-requests';
import type { EditorContent } from '../../model/editor/editor-content';

export interface OrderLabel {
  background: Konva.Rect;
  text: Konva.Text;
}

const playedTypes: readonly ContentType[] = ['BoxedAudioContent', 'BoxedPictureContent', 'BoxedVideoContent', 'BoxedWebVideoContent'];

/** When a box is played, counted from 0. Nothing for what isn't played in an order, as the errors of a task. */
export function getInteractiveBoxOrder({ type, content }: EditorContent<BoxType>): number | undefined {
  const order = playedTypes.includes(type) && 'order' in content ? content.order : undefined;
  // 0 is a valid order, so callers must compare with undefined; -1 or NaN counts as none.
  return Number.isFinite(order) && order! >= 0 ? order : undefined;
}

export function createOrderLabel(group: Konva.Container): OrderLabel {
  const background = new Konva.Rect({ fill: '#333', cornerRadius: 2, listening: false });
  const text = new Konva.Text({
    fill: '#fff',
    fontFamily: 'Arial, sans-serif',
    fontStyle: 'bold',
    align: 'center',
    verticalAlign: 'middle',
    wrap: 'none',
    listening: false,
  });
  // Added in this order, the number is drawn over its background.
  group.add(background, text);
  return { background, text };
}
