import type { CompositionContent } from './composition-content';

/** Addresses of the pictures that a cell shows, those with boxes on them, too. */
export function picturesIn({ pictureContents, pictureWithSubContents }: CompositionContent): string[] {
  const pictures = [...pictureContents, ...pictureWithSubContents.map(({ pictureContent }) => pictureContent)];
  return pictures.flatMap((picture) => picture?.filePath || []);
}
