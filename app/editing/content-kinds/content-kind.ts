import type { UploadService } from '../../core/media/files/upload.service';
import type { ContentType } from '../../model/contents/content-type';
import type { BoxType, ContentRequests, MainType } from '../../model/editor/content-requests';
import type { EditorContent } from '../../model/editor/editor-content';
import type { PictureWithContentsRequest } from '../../model/mappers/records/boxed-content.record';
import type { CompositionContentRequest } from '../../model/mappers/records/composition-content.record';
import type { FileSlot } from '../files/file-slot';
import type { TaskParts } from '../files/task-parts';

/**
 * What a kind of content answers to the page editor.
 *
 * A new kind is a folder with all that belongs to it, from the record of a new content to its row in the property table,
 * and a `ContentKind` that tells the editor of it. The kind's line in `content-kinds.ts` makes it known.
 */
export interface ContentKind<Type extends ContentType = ContentType> {
  /** As staff know it. Absent where it depends on the content. */
  readonly name?: string;
  readonly icon?: string;
  /** On the card of its page: for kinds without a picture, and for files of which the service has made none yet. */
  previewIcon?(record: ContentRequests[Type]): string | undefined;
  /** The places in its record that name files. */
  files?(record: ContentRequests[Type]): ContentFiles;
  /** Of a task: whose parts may have a picture, a sound and a video each. */
  parts?(record: ContentRequests[Type]): TaskParts;
  /** What else has to differ between a content and its copy; files see to themselves. */
  becomeCopy?(record: ContentRequests[Type], uploadService: UploadService): Promise<void>;
}

export interface ContentFiles {
  main?: FileSlot;
  /** Beside its main file. */
  sound?: FileSlot;
}

/** Stands in an area by itself. */
export interface MainKind<Type extends MainType = MainType> extends ContentKind<Type> {
  /** Shares its page with no other area. */
  readonly needsWholePage?: boolean;
  /** The contents of its kind in the request that would save an area as it is; boxes come with their pictures. */
  read(request: CompositionContentRequest): readonly (ContentRequests[Type] | null | undefined)[];
  /** Puts the content where the request to save a page wants it. */
  write(request: CompositionContentRequest, content: EditorContent<Type>): void;
}

/** Lies on a picture. */
export interface BoxKind<Type extends BoxType = BoxType> extends ContentKind<Type> {
  read(request: PictureWithContentsRequest): readonly ContentRequests[Type][];
  /** Puts the box where the picture's request wants it. */
  write(request: PictureWithContentsRequest, box: EditorContent<Type>): void;
}
