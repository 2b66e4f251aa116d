import { existsSync } from 'node:fs';
import { writeWhole } from './files';

const edge = 320;

/** The file of a stored picture's small WebP version, drawn when it is first asked for. None for what can't be drawn. */
export async function smallPicture(path: string): Promise<string | undefined> {
  const small = `${path}.small`;
  if (existsSync(small)) return small;
  const { default: sharp } = await import('sharp');
  const drawing = sharp(path).rotate().resize(edge, edge, { fit: 'inside', withoutEnlargement: true }).webp();
  const bytes = await drawing.toBuffer().catch(() => undefined);
  if (!bytes) return undefined;
  writeWhole(small, bytes);
  return small;
}
