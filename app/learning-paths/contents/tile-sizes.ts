/** How large the tiles of learning contents are. The value is stored for each user. */
export const tileSizes = [
  { value: 3, label: 'Große Tasten', icon: 'custom-icon-shape', rowsInSight: 2 },
  { value: 2, label: 'Mittlere Tasten', icon: 'custom-icon-grid-4', rowsInSight: 3 },
  { value: 1, label: 'Kleine Tasten', icon: 'custom-icon-grid-6', rowsInSight: 4 },
] as const;

export type TileSize = (typeof tileSizes)[number];

/** Anything else than one of the sizes means the middle one. */
export function tileSizeOf(value: unknown): TileSize {
  return tileSizes.find((size) => size.value === value) ?? tileSizes[1];
}
