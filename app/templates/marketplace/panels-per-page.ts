const TILES_PER_ROW = 5;

/** How many tiles of 16 to 9 fill a box. All measures in px; between the tiles and around them is room of one `fontSize`. */
export function panelsPerPage(width: number, height: number, fontSize: number): number {
  if (width <= 0 || height <= 0) return 0;
  const tileWidth = (width - 2 * fontSize - (TILES_PER_ROW - 1) * fontSize) / TILES_PER_ROW;
  const tileHeight = tileWidth / (16 / 9);
  const rows = Math.floor((height - 2 * fontSize + fontSize) / (tileHeight + fontSize));
  return TILES_PER_ROW * Math.max(1, rows);
}
