import type { BoxedContentStyle } from '../../model/boxed-contents/boxed-content-style';
import { type BoxCss, boxCss } from '../../model/boxed-contents/box-frame';
import type { BoxLocation } from '../../model/contents/box-location';

export interface BoxGeometry {
  top: string;
  left: string;
  width: string;
  height: string;
}

/** The border lies outside the marked area. Some boxes that were drawn backwards have negative sizes. */
export function boxGeometry({ x, y, width, height }: BoxLocation, borderSize: number): BoxGeometry {
  return {
    top: `calc(${Math.min(y, y + height)}% - ${borderSize}px)`,
    left: `calc(${Math.min(x, x + width)}% - ${borderSize}px)`,
    width: `calc(${Math.abs(width)}% + ${2 * borderSize}px)`,
    height: `calc(${Math.abs(height)}% + ${2 * borderSize}px)`,
  };
}

/** Boxes that are played later lie above those before them; what isn't played lies above all. */
export function boxLevel({ order }: { order?: number }): { zIndex?: number } {
  return order !== undefined && order >= 0 ? { zIndex: order - 10_000 } : {};
}

/** Place and look of a box on its picture. */
export function boxStyle(location: BoxLocation, frame: BoxedContentStyle, isActive: boolean): BoxGeometry & BoxCss {
  const state = isActive ? frame.active : frame.normal;
  return { ...boxGeometry(location, state.borderSize), ...boxCss(state, frame.borderRadius) };
}
