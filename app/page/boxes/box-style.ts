/*
 * Turns the place of a box on its picture and the look of its frame into CSS values.
 */
import type { BoxedContentStyle } from '../../model/boxed-contents/boxed-content-style';
import { type BoxCss, boxCss } from '../../model/boxed-contents/box-frame';
import type { BoxLocation } from '../../model/contents/box-location';

/**
 * Strings with `calc()`, since percentages of the picture and pixels of the border can only be
 * added up by the browser.
 */
export interface BoxGeometry {
  top: string;
  left: string;
  width: string;
  height: string;
}

/** The border lies outside the marked area. */
export function boxGeometry({ x, y, width, height }: BoxLocation, borderSize: number): BoxGeometry {
  // With x 10, width 30 and a border of 2, the box starts at 10% - 2px and is 30% + 4px wide: one
  // border for each side.
  return {
    top: `calc(${y}% - ${borderSize}px)`,
    left: `calc(${x}% - ${borderSize}px)`,
    width: `calc(${width}% + ${2 * borderSize}px)`,
    height: `calc(${height}% + ${2 * borderSize}px)`,
  };
}

/** Place and look of a box on its picture. */
export function boxStyle(location: BoxLocation, frame: BoxedContentStyle, isActive: boolean): BoxGeometry & BoxCss {
  // Geometry and look must come from the same state: if the active border is thicker, the box
  // grows outwards and the marked area stays in its place.
  const state = isActive ? frame.active : frame.normal;
  return { ...boxGeometry(location, state.borderSize), ...boxCss(state, frame.borderRadius) };
}
