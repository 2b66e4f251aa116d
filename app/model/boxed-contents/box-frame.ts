/*
 * Turns the stored look of a box into CSS texts for elements and into plain numbers for canvases.
 * Small readers supply a default or limit for each loose field, and the functions that build CSS
 * go through them, so incomplete frames can be drawn directly. `normalizeFrame` uses the same
 * readers to write those values into the frame for good.
 */
import { type AudioIconPosition, type BoxedContentStateStyle, type BoxedContentStyle, audioIconPositions } from './boxed-content-style';

/** Frames come from stored records and half-filled forms, so anything may be missing. */
type Loose<T> = { [Key in keyof T]?: T[Key] | null };
type State = Loose<BoxedContentStateStyle>;

/** 0 to 50. */
export function clampedBorderRadius(frame: Loose<Pick<BoxedContentStyle, 'borderRadius'>>): number {
  return clamp(frame.borderRadius, 0, 50);
}

/**
 * Ten units are one rem, so 25 gives "2.5rem" and 80 is first limited to 50.
 */
export function borderRadiusRem(frame: Loose<Pick<BoxedContentStyle, 'borderRadius'>>): string {
  return `${clampedBorderRadius(frame) / 10}rem`;
}

export function borderRadiusPixels(frame: Loose<Pick<BoxedContentStyle, 'borderRadius'>>): number {
  // Without the `typeof` test this would throw where there is no document; NaN then leads to the
  // usual 16 pixels.
  const rootFontSize = typeof document === 'undefined' ? NaN : parseFloat(getComputedStyle(document.documentElement).fontSize);
  return (clampedBorderRadius(frame) / 10) * (Number.isFinite(rootFontSize) ? rootFontSize : 16);
}

export function backgroundColorOf(state: State): string {
  return state.backgroundColor ?? '#ffffff';
}

/** 0 to 1. */
export function backgroundOpacityOf(state: State): number {
  return clamp(state.backgroundOpacity, 0, 1);
}

export function showsAudioIcon(state: State): boolean {
  return state.showAudioIcon ?? false;
}

/**
 * Searching the list rather than casting ensures that only a known position is returned.
 */
export function audioIconPositionOf(state: State): AudioIconPosition {
  return audioIconPositions.find((position) => position === state.audioIconPosition) ?? 'bottom-right';
}

export interface AudioIconPlacement {
  top?: string;
  bottom?: string;
  left?: string;
  right?: string;
  transform: string;
}

/** CSS place of the loudspeaker inside its box. */
export function audioIconPlacement(state: State): AudioIconPlacement {
  // "center" has no hyphen, so `horizontal` is undefined and both last branches apply, which
  // centres the icon both ways.
  const [vertical, horizontal] = audioIconPositionOf(state).split('-');
  const placement: AudioIconPlacement = { transform: '' };
  const shifts: string[] = [];
  if (vertical === 'top') placement.top = '4px';
  else if (vertical === 'bottom') placement.bottom = '4px';
  else {
    // 50% puts the icon's upper edge on the middle line; the shift moves it back by half its own
    // height.
    placement.top = '50%';
    shifts.push('translateY(-50%)');
  }
  if (horizontal === 'left') placement.left = '4px';
  else if (horizontal === 'right') placement.right = '4px';
  else {
    placement.left = '50%';
    shifts.push('translateX(-50%)');
  }
  placement.transform = shifts.join(' ');
  return placement;
}

/** Top left corner of a square loudspeaker inside its box, for canvases. */
export function audioIconOffset(
  position: AudioIconPosition,
  width: number,
  height: number,
  size: number,
  margin: number,
): { x: number; y: number } {
  const [vertical, horizontal] = position.split('-');
  // With length 100, size 20 and margin 4, the start is 4, the end 76 and the middle 40. The
  // margin plays no part in the middle.
  const along = (side: string | undefined, start: string, end: string, length: number) =>
    side === start ? margin : side === end ? length - size - margin : (length - size) / 2;
  return { x: along(horizontal, 'left', 'right', width), y: along(vertical, 'top', 'bottom', height) };
}

/** The background colour at its opacity. Colours that can't be taken apart are used as they are. */
export function backgroundFill(state: State): string {
  const opacity = backgroundOpacityOf(state);
  // Comes before the colour is looked at, so that a colour name, which can't take an opacity, also
  // vanishes at 0.
  if (opacity === 0) return 'transparent';
  const color = backgroundColorOf(state);
  const parts = colorParts(color.trim());
  return parts ? `rgba(${[...parts, opacity].join(', ')})` : color;
}

/**
 * A negative or missing size becomes 0; there is no upper limit.
 */
export function borderCss(state: State): string {
  return `${clamp(state.borderSize, 0, Infinity)}px ${state.borderStyle} ${state.borderColor}`;
}

/**
 * The shadow takes the border's colour; the empty text removes a shadow when assigned to an
 * element's style.
 */
export function shadowCss(state: State): string {
  return state.hasShadow ? `5px 5px 5px -2px ${state.borderColor}` : '';
}

export interface BoxCss {
  border: string;
  boxShadow: string;
  borderRadius: string;
  backgroundColor: string;
}

/**
 * The radius is passed separately because it belongs to the whole frame, not to one state.
 */
export function boxCss(state: State, borderRadius: number): BoxCss {
  return {
    border: borderCss(state),
    boxShadow: shadowCss(state),
    borderRadius: borderRadiusRem({ borderRadius }),
    backgroundColor: backgroundFill(state),
  };
}

/** Fills in what is missing and limits what is too large, in the given frame itself. */
export function normalizeFrame<Frame extends BoxedContentStyle>(frame: Frame): Frame {
  // Border and shadow fields are left as they are.
  for (const state of [frame.normal, frame.active]) {
    state.backgroundColor = backgroundColorOf(state);
    state.backgroundOpacity = backgroundOpacityOf(state);
    state.showAudioIcon = showsAudioIcon(state);
    state.audioIconPosition = audioIconPositionOf(state);
  }
  frame.borderRadius = clampedBorderRadius(frame);
  return frame;
}

/**
 * Anything but a finite number gives 0, not `lowest`; that stays in range because every caller
 * here starts at 0.
 */
function clamp(value: number | null | undefined, lowest: number, highest: number): number {
  return typeof value === 'number' && Number.isFinite(value) ? Math.min(highest, Math.max(lowest, value)) : 0;
}

/** Red, green and blue; an alpha part is dropped. */
function colorParts(color: string): number[] | undefined {
  // The "#" may be missing; four or five digits don't match.
  const hex = /^#?([\da-f]{3}|[\da-f]{6}|[\da-f]{8})$/i.exec(color)?.[1];
  if (hex) {
    // Short form doubles each digit: "abc" becomes "aabbcc", which is 170, 187, 204.
    const digits = hex.length === 3 ? [...hex].map((digit) => digit + digit).join('') : hex;
    return [0, 2, 4].map((start) => parseInt(digits.slice(start, start + 2), 16));
  }
  // The pattern stops after the third number, so whatever follows, such as an alpha, is ignored.
  const rgb = /^rgba?\(\s*([\d.]+)[\s,]+([\d.]+)[\s,]+([\d.]+)/i.exec(color);
  return rgb?.slice(1).map(Number);
}
