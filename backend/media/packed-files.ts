import { existsSync, readFileSync } from 'node:fs';
import { Refusal } from '../store/refusal';
import { fields } from '../store/schema';
import type { Store } from '../store/store';
import { idsIn } from './file-usage';
import { addFile, type FileKind, fileKinds, filePath, type StoredFile } from './files';
import { convertVideo } from './video';

/** Travels in a package with what names it. */
export interface PackedFile extends Pick<StoredFile, 'speech' | 'tune'> {
  id: string;
  kind: FileKind;
  fileName: string;
  /** In base 64; absent for sounds that nobody has listened to. */
  bytes?: string;
}

export const packedFiles = {
  type: 'array',
  items: fields({
    id: { type: 'string', pattern: '^[\\da-f]{24}$' },
    kind: { enum: fileKinds },
    fileName: 'string',
    bytes: 'string?',
    speech: 'object?',
    tune: 'string?',
  }),
};

/** Bytes. */
const room = 200_000_000;

export function packFiles(store: Store, naming: object): PackedFile[] {
  let size = 0;
  return [...new Set(idsIn(JSON.stringify(naming)))].flatMap((id) => {
    const file = store.records<StoredFile>('files').get(id);
    if (!file) return [];
    size += file.size;
    // Without some of them a package would look whole until somebody missed a film.
    if (size > room) throw new Refusal(413, 'Die Dateien dieser Tasten sind zusammen zu groß für ein Paket.');
    const { kind, name, extension, speech, tune } = file;
    const bytes = existsSync(filePath(store, id)) ? readFileSync(filePath(store, id)).toString('base64') : undefined;
    return bytes || speech || tune ? { id, kind, fileName: `${name}.${extension}`, bytes, speech, tune } : [];
  });
}

/** Stores those that aren't here, or no longer. */
export function unpackFiles(store: Store, files: readonly PackedFile[]): void {
  const records = store.records<StoredFile>('files');
  for (const { id, kind, fileName, bytes, speech, tune } of files.filter((file) => !records.get(file.id))) {
    if (bytes) addFile(store, kind, fileName, Buffer.from(bytes, 'base64'), id);
    else addSoundToMake(store, id, fileName.replace(/\.\w+$/, ''), { speech, tune });
    if (kind === 'videos') void convertVideo(store, id);
  }
}

/** It is made when somebody first listens. */
export function addSoundToMake(store: Store, id: string, name: string, how: Pick<StoredFile, 'speech' | 'tune'>): string {
  const about = { kind: 'audios', extension: 'mp3', mediaType: 'audio/mpeg', size: 0 } as const;
  store.records<StoredFile>('files').put({ id, name, ...about, uploadedAt: new Date().toISOString(), ...how });
  return id;
}
