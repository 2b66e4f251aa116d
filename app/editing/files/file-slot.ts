import type {
  AudioContentRecord,
  PictureContentRecord,
  VideoContentRecord,
  WebContentRecord,
} from '../../model/mappers/records/media.record';
import { type FileFolder, videoManifest } from '../../model/mappers/file-reference';

type FileRecord = Pick<PictureContentRecord | AudioContentRecord | WebContentRecord, 'file'> | Pick<VideoContentRecord, 'manifestFile'>;

/** The file that a record got last, as it was before it was stored. */
const storedFiles = new WeakMap<FileRecord, unknown>();

/** A place in a content's record that names a file: a stored one by its id, a new one by its local address. */
export class FileSlot {
  constructor(
    readonly folder: FileFolder,
    private readonly record: FileRecord,
  ) {}

  get reference(): string {
    return ('manifestFile' in this.record ? this.record.manifestFile : this.record.file) ?? '';
  }

  /** What has been stored for this place, as it was before: a new file, or the id of the one that was copied. */
  get source(): unknown {
    return storedFiles.get(this.record);
  }

  /**
   * Names a file that has just been stored.
   * @param file what it was before: a new file, or the id of the one that was copied
   */
  store(id: string, file: unknown): void {
    this.refer('manifestFile' in this.record ? videoManifest(id) : id);
    storedFiles.set(this.record, file);
  }

  /** @param reference as contents of this kind name their files, or a local address */
  refer(reference: string): void {
    storedFiles.delete(this.record);
    if ('manifestFile' in this.record) this.record.manifestFile = reference;
    else this.record.file = reference;
  }
}

/** Nothing where the content has no such part. */
export function slotIn(folder: FileFolder, record: FileRecord | null | undefined): FileSlot | undefined {
  return record ? new FileSlot(folder, record) : undefined;
}
