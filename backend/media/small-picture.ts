import { existsSync, writeFileSync } from 'node:fs';

const edge = 320;

/** The file of a stored picture's small WebP version, drawn when it is first asked for. None for what can't be drawn. */
export async function smallPicture(path: string): Promise<string | undefined> {
  const small = `${path}.small`;
  if (existsSync(small)) return small;
  const { default: sharp } = await import('sharp');
  const drawing = sharp(path).rotate().resize(edge, edge, { fit: 'inside', withoutEnlargement: true }).webp();
  const bytes = await drawing.toBuffer().catch(() => undefined);
  if (!bytes) return undefined;
  writeFileSync(small, bytes); // at once: others may be asking for it, too
  return small;
}
