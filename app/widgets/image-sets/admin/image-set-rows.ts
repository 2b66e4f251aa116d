import type { ImageSetRecord } from '../../../model/mappers/records/image-set.record';
import type { ImageSetOption } from '../image-set';
import { readMoment } from '../../../model/mappers/reading';

/** A set in the list. */
export interface ImageSetRow {
  /** -1 for a set that comes with the application. */
  id: number;
  name: string;
  /** By which its pictures are loaded. */
  fileGuid: string;
  author: string;
  creation?: Date;
}

/** The newest first, and below them those that come with the application. */
export function toRows(stored: readonly ImageSetRecord[], defaultSets: readonly ImageSetOption[]): ImageSetRow[] {
  const own = stored.map(toRow).sort((first, second) => second.id - first.id);
  return [...own, ...defaultSets.map(({ description, value }) => ({ id: -1, name: description, fileGuid: value, author: 'System' }))];
}

export function toRow({ data, meta }: ImageSetRecord): ImageSetRow {
  const createdAt = meta?.createInformation.createdAt;
  return {
    id: data.id,
    name: data.name,
    fileGuid: data.documentGuid,
    author: authorOf(meta),
    creation: createdAt ? readMoment(createdAt) : undefined,
  };
}

function authorOf(meta: ImageSetRecord['meta']): string {
  if (!meta) return 'Unbekannt';
  const { firstName, lastName } = meta.createInformation.creator;
  const name = `${firstName ?? ''} ${lastName ?? ''}`.trim();
  // How accounts without a name are kept.
  return name === '- -' ? 'Unbekannt' : name;
}
