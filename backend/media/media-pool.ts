import type { MediaKind } from '../../app/model/media-pool/media-kind';
import type { MediaPoolDirectoryRecord, MediaPoolFileRecord } from '../../app/model/mappers/records/media-pool.record';
import { isSameWord, searchFor } from '../../app/model/texts/comparing';
import type { Asker } from '../people/access';
import { found, Refusal } from '../store/refusal';
import type { Records, Store } from '../store/store';

/** A folder of the media pool, or a file in one. */
export interface PoolEntry {
  id: number;
  name: string;
  /** Absent for the root of a tree. */
  parentId?: number;
  /** Of a root: whose own files it holds. Everybody's without an owner. */
  ownerId?: string;
  /** Lies in the recycle bin, with everything below it. */
  isDeleted?: boolean;
  /** Absent for folders. */
  file?: { guid: string; type: MediaKind; size: number };
}
type PoolFile = PoolEntry & Required<Pick<PoolEntry, 'file'>>;

export interface PoolFilter {
  /** Empty: all kinds. */
  fileTypes: string[];
  /** How many levels of folders come with their contents; absent: all. */
  maxDepth?: number;
}

const everything: PoolFilter = { fileTypes: [] };
const byName = new Intl.Collator('de', { numeric: true });
const publicRootId = 1;
/** Of the recycle bin, which is no folder: nothing can be put there. */
const recycleBinId = 0;

/** Everybody's files, each person's own ones, and what was deleted from both. */
export class MediaPool {
  readonly entries: Records<PoolEntry>;

  constructor(store: Store) {
    this.entries = store.records<PoolEntry>('media pool');
  }

  get publicRoot(): PoolEntry {
    return this.entries.get(publicRootId) ?? this.entries.put({ id: publicRootId, name: 'Öffentliche Dateien' });
  }

  personalRoot(ownerId: string): PoolEntry {
    const [root] = this.entries.where('ownerId', ownerId);
    return root ?? this.entries.put({ id: this.entries.nextId(), name: 'Eigene Dateien', ownerId });
  }

  /** Refuses what is gone, of another sort, or somebody else's. */
  get(id: number, sort: 'folder' | 'file', asker: Asker): PoolEntry {
    const entry = this.entries.get(id);
    const isFile = entry?.file !== undefined;
    const isFound = entry && isFile === (sort === 'file') && this.isOpenTo(entry, asker);
    return found(isFound ? entry : undefined);
  }

  /** A folder into which something can be put. */
  target(id: number, asker: Asker): PoolEntry {
    const folder = id === recycleBinId ? undefined : this.get(id, 'folder', asker);
    if (!folder || this.isInBin(folder)) throw new Refusal(409, 'Im Papierkorb kann nichts abgelegt werden.');
    return folder;
  }

  add<Entry extends Omit<PoolEntry, 'id'> & { parentId: number }>(entry: Entry): Entry & PoolEntry {
    const added = { ...entry, id: this.entries.nextId(), name: this.freeName(entry) };
    this.entries.put(added);
    return added;
  }

  copy({ name, file, ...source }: PoolEntry, parentId: number): PoolEntry {
    // Read first: a folder may be copied into the one it lies in.
    const children = file ? [] : this.children(source);
    const copy = this.entries.put({ id: this.entries.nextId(), name: this.freeName({ name, file, parentId }), parentId, file });
    const copyAll = (originals: PoolEntry[], folderId: number) => {
      for (const child of originals) {
        if (child.isDeleted) continue;
        const { id } = this.entries.put({ ...child, id: this.entries.nextId(), parentId: folderId });
        if (!child.file) copyAll(this.children(child), id);
      }
    };
    copyAll(children, copy.id);
    return copy;
  }

  /** Refuses what somebody has deleted meanwhile. */
  present(entry: PoolEntry): PoolEntry {
    if (this.isInBin(entry)) throw new Refusal(409, `„${entry.name}“ liegt im Papierkorb.`);
    return entry;
  }

  move(entry: PoolEntry, target: PoolEntry): void {
    this.present(entry);
    if (this.pathTo(target).some(({ id }) => id === entry.id)) throw new Refusal(409, 'Ein Ordner kann nicht in sich selbst liegen.');
    if (entry.parentId === undefined) throw new Refusal(409, 'Dieser Ordner bleibt, wo er ist.');
    const moved = { ...entry, parentId: target.id };
    this.entries.put({ ...moved, name: this.freeName(moved) });
  }

  /** Back to where it was, or as near to it as there is still a folder. */
  restore(entry: PoolEntry): void {
    const above = this.pathTo(entry).slice(0, -1);
    const deleted = above.findIndex(({ isDeleted }) => isDeleted);
    const parent = (deleted < 0 ? above : above.slice(0, deleted)).at(-1);
    const restored = { ...entry, parentId: parent?.id, isDeleted: undefined };
    this.entries.put({ ...restored, name: this.freeName(restored) });
  }

  /** What was deleted before its folder stands beside it in the recycle bin, and stays there. */
  remove(entry: PoolEntry, heir = entry.parentId): void {
    for (const child of entry.file ? [] : this.children(entry)) {
      if (child.isDeleted) this.entries.put({ ...child, parentId: heir });
      else this.remove(child, heir);
    }
    this.entries.remove(entry.id);
  }

  isTaken(name: string, { id, parentId, file }: Partial<PoolEntry>): boolean {
    return this.children({ id: parentId }).some(
      (other) => other.id !== id && !other.isDeleted && !other.file === !file && isSameWord(other.name, name),
    );
  }

  directoryRecord(folder: PoolEntry, filter = everything): MediaPoolDirectoryRecord {
    return this.toRecord(folder, this.byParent(), filter, this.isInBin(folder));
  }

  /** What this person can bring back. */
  recycleBin(asker: Asker, filter = everything): MediaPoolDirectoryRecord {
    const all = this.byParent();
    const deleted = [...all.values()].flat().filter((entry) => entry.isDeleted && this.isOpenTo(entry, asker));
    return this.toRecord({ id: recycleBinId, name: 'Papierkorb' }, all, filter, true, deleted);
  }

  /** Folders and files anywhere below this folder whose names hold the text. */
  search(folder: MediaPoolDirectoryRecord, text: string): MediaPoolDirectoryRecord {
    const isFound = searchFor(text);
    const below = ({ directories, files }: MediaPoolDirectoryRecord): [MediaPoolDirectoryRecord[], MediaPoolFileRecord[]] => {
      const deeper = directories.map(below);
      return [
        [...directories.filter(({ name }) => isFound(name)), ...deeper.flatMap(([found]) => found)],
        [...files.filter(({ fileName }) => isFound(fileName)), ...deeper.flatMap(([, found]) => found)],
      ];
    };
    const [directories, files] = below(folder);
    return { ...folder, directories, files };
  }

  private toRecord(
    { id, name }: PoolEntry,
    all: Map<number | undefined, PoolEntry[]>,
    filter: PoolFilter,
    isDeleted: boolean,
    children = (all.get(id) ?? []).filter((child) => !child.isDeleted),
  ): MediaPoolDirectoryRecord {
    const { fileTypes, maxDepth } = filter;
    const sorted = children.sort((a, b) => byName.compare(a.name, b.name));
    const isLoaded = maxDepth !== 0;
    const deeper = { fileTypes, maxDepth: maxDepth === undefined ? undefined : maxDepth - 1 };
    const directories = isLoaded ? sorted.filter(({ file }) => !file).map((child) => this.toRecord(child, all, deeper, isDeleted)) : [];
    const wanted = (entry: PoolEntry): entry is PoolFile => !!entry.file && (!fileTypes.length || fileTypes.includes(entry.file.type));
    const files = isLoaded ? sorted.filter(wanted).map((entry) => fileRecord(entry, isDeleted)) : [];
    const size = [...directories.map((child) => child.size), ...files.map(({ fileSize }) => fileSize)].reduce((sum, one) => sum + one, 0);
    return { id, name, directories, files, isLoaded, isDeleted, size };
  }

  private byParent(): Map<number | undefined, PoolEntry[]> {
    const all = new Map<number | undefined, PoolEntry[]>();
    for (const entry of this.entries.all()) {
      const siblings = all.get(entry.parentId);
      if (siblings) siblings.push(entry);
      else all.set(entry.parentId, [entry]);
    }
    return all;
  }

  private children({ id }: { id?: number }): PoolEntry[] {
    return id === undefined ? [] : this.entries.where('parentId', id);
  }

  /** From the root of its tree to the entry itself. */
  private pathTo(entry: PoolEntry): PoolEntry[] {
    const parent = entry.parentId === undefined ? undefined : this.entries.get(entry.parentId);
    return parent ? [...this.pathTo(parent), entry] : [entry];
  }

  isInBin(entry: PoolEntry): boolean {
    return this.pathTo(entry).some(({ isDeleted }) => isDeleted);
  }

  private isOpenTo(entry: PoolEntry, asker: Asker): boolean {
    const ownerId = this.pathTo(entry)[0]?.ownerId;
    return !ownerId || ownerId === asker.id;
  }

  /** "Bild.png", or "Bild (2).png" where there is one already. */
  private freeName(entry: Partial<PoolEntry> & { name: string }): string {
    const [, stem = entry.name, extension = ''] = (entry.file && /^(.+)(\.[^.]+)$/.exec(entry.name)) || [];
    let name = entry.name;
    for (let count = 2; this.isTaken(name, entry); count++) name = `${stem} (${count})${extension}`;
    return name;
  }
}

export function fileRecord({ id, name, file }: PoolFile, isDeleted = false): MediaPoolFileRecord {
  return { id, fileGuid: file.guid, fileName: name, fileType: file.type, fileSize: file.size, isDeleted };
}
