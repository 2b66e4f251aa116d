/*
 * Takes apart and rebuilds colours written as "#" with six digits and, optionally, two more for
 * transparency, and palettes made of three such colours. Results are new strings and palettes; the
 * arguments stay unchanged.
 */
import { PanelColor } from '../../model/board/panel-color';

export type PanelColorState = 'normal' | 'hover' | 'down';

/** A new one each time: a palette is nobody's to share. */
export function whitePalette(): PanelColor {
  return new PanelColor('#ffffffff', '#ffffffff', '#ffffffff');
}

/** "#" and six digits, without the transparency behind them. */
export function colorPart(color: string): string {
  return color.slice(0, 7);
}

export function isTransparent(color: string): boolean {
  // A colour without the two extra digits, such as "#778899", counts as opaque.
  return alphaPart(color) === '00';
}

export function isColor(text: string): boolean {
  return /^#[\da-f]{6}$/i.test(text);
}

/** Another colour, as transparent as before. */
export function withColorPart(color: string, colorPart: string): string {
  return colorPart + alphaPart(color);
}

export function toggleTransparency(color: string): string {
  // Only "00" counts as transparent: "#11223380" becomes "#11223300", and from there "#112233ff".
  return colorPart(color) + (isTransparent(color) ? 'ff' : '00');
}

export function withState(palette: PanelColor, state: PanelColorState, color: string): PanelColor {
  const copy = new PanelColor(palette.normal, palette.hover, palette.down);
  copy[state] = color;
  return copy;
}

export function isSamePalette(a: PanelColor | null | undefined, b: PanelColor | null | undefined): boolean {
  // Two missing palettes count as the same; a missing one differs from any that has colours.
  return a?.normal === b?.normal && a?.hover === b?.hover && a?.down === b?.down;
}

function alphaPart(color: string): string {
  return color.slice(7, 9);
}
