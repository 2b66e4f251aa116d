/** Translucent colours that tell the areas of a page layout apart; white comes first. */
export const CanvasRegionPalette = [
  'rgba(255, 255, 255, 0.3)',
  'rgba(255, 0, 0, 0.3)',
  'rgba(0, 255, 0, 0.3)',
  'rgba(0, 0, 255, 0.3)',
  'rgba(255, 128, 0, 0.3)',
  'rgba(0, 255, 128, 0.3)',
  'rgba(128, 0, 255, 0.3)',
  'rgba(255, 255, 0, 0.3)',
  'rgba(0, 255, 255, 0.3)',
  'rgba(255, 0, 255, 0.3)',
  'rgba(128, 255, 0, 0.3)',
  'rgba(0, 128, 255, 0.3)',
  'rgba(255, 0, 128, 0.3)',
];

/**
 * Wraps after 13 colours, so index 13 is white again; a negative index finds nothing.
 */
export function areaColor(index: number): string {
  return CanvasRegionPalette[index % 13];
}

/**
 * The 1 added skips white: index 0 and index 12 both give red.
 */
export function areaColorWithoutWhite(index: number): string {
  return CanvasRegionPalette[(index % 12) + 1];
}

/**
 * Builds a new list and leaves the palette as it is.
 */
export function areaColors(withWhite: boolean, opacity: number): string[] {
  return CanvasRegionPalette.slice(withWhite ? 0 : 1).map((color) => color.replace('0.3', String(opacity)));
}

/**
 * White is already cut from the list, so no 1 is added.
 */
export function areaColorWithOpacity(index: number, opacity: number): string {
  return areaColors(false, opacity)[index % 12];
}
