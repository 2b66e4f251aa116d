export const DEFAULT_PHOTO_NAME = 'Aufnahme.png';

/** A typed name with a point is used as it is. */
export function photoName(typedName: string): string {
  if (!typedName) return DEFAULT_PHOTO_NAME;
  return typedName.includes('.') ? typedName : `${typedName}.png`;
}
