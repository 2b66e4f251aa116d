import type { ContentPage, EditorCell } from '../../model/editor/content-page';
import type { WithThumbnail } from '../../model/editor/content-requests';
import type { EditorContent } from '../../model/editor/editor-content';
import type { MediaFiles, TaskContentFiles } from '../../model/editor/pending-files';
import { type FileFolder, fileReference, storedFileId } from '../../model/mappers/file-reference';
import { createAudio } from '../content-kinds/audio/audio-kind';
import { kindOf } from '../content-kinds/content-kinds';
import type { FileSlot } from './file-slot';
import { slotsInTask, slotsOf } from './task-parts';

/** A file on its way to the core service, and the place in its content that will name it. */
interface Transfer {
  folder: FileFolder;
  /**
   * By which the service knows the file from an earlier try, when the pages themselves couldn't be stored. A long video
   * needn't be sent again, as long as it is still there: nobody needed it yet.
   */
  storedId?: string;
  /** Takes the address that the service answers. */
  store(address: string): void;
}

export interface Upload extends Transfer {
  file: File;
  /** Belongs to a task: people have chosen it there, and see the task, not its files. */
  isInTask: boolean;
}

export interface Copy extends Transfer {
  fileId: string;
  /** Not known of what tasks show. */
  fileName?: string;
}

type Thumbnail = WithThumbnail & { thumbnailUrl?: string | null };

/** Of contents whose pages aren't stored yet. */
const sentThumbnails = new WeakMap<object, File>();

/** What has to be stored before the pages can be. Entries of contents that have been removed don't count. */
export function uploadsOf(pages: readonly ContentPage[]): Upload[] {
  return cellsOf(pages).flatMap((cell) => [
    ...Object.entries(cell.newFiles).flatMap(([id, { file, referenceId }]) => {
      const content = contentOf(cell, referenceId ?? id);
      const slot = content && slotOf(content, !!referenceId);
      return slot ? [{ ...toSlot(slot, file), file, isInTask: false }] : [];
    }),
    ...Object.entries(cell.newTaskContentFiles).flatMap(([id, { files }]) =>
      taskFiles(contentOf(cell, id), files).map(({ slot, file }) => ({ ...toSlot(slot, file), file, isInTask: true })),
    ),
    ...cell.contents.flatMap(thumbnailOf),
  ]);
}

/** The stored files of which contents get copies of their own. */
export function copiesOf(pages: readonly ContentPage[]): Copy[] {
  return cellsOf(pages).flatMap((cell) => [
    ...Object.entries(cell.cloneFiles).flatMap(([id, { fileId, filename, referenceId }]) => {
      const content = contentOf(cell, referenceId ?? id);
      const slot = content && slotOf(content, !!referenceId);
      return slot ? [{ ...toSlot(slot, fileId), fileId, fileName: filename }] : [];
    }),
    ...Object.entries(cell.cloneTaskContentFiles).flatMap(([id, fileIds]) => {
      const task = contentOf(cell, id);
      const parts = task && kindOf(task).parts?.(task.content);
      return (parts ? slotsInTask(parts) : []).flatMap((slot) => {
        const fileId = typeof slot.source === 'string' ? slot.source : fileReference(slot.reference);
        return fileIds.includes(fileId) ? [{ ...toSlot(slot, fileId), fileId }] : [];
      });
    }),
  ]);
}

/** Once the pages are stored: each file that was chosen or copied for them is now the content's own. */
export function forgetStoredFiles(pages: readonly ContentPage[]): void {
  for (const cell of cellsOf(pages)) {
    Object.assign(cell, { newFiles: {}, cloneFiles: {}, newTaskContentFiles: {}, cloneTaskContentFiles: {} });
    for (const content of cell.contents) sentThumbnails.delete(withThumbnail(content) ?? {});
  }
}

function cellsOf(pages: readonly ContentPage[]): EditorCell[] {
  return pages.flatMap(({ layout }) => layout.cells);
}

function contentOf({ contents }: EditorCell, id: string): EditorContent | undefined {
  return contents.find((content) => content.id === id);
}

function slotOf(content: EditorContent, isSoundOfPicture: boolean): FileSlot | undefined {
  if (isSoundOfPicture && content.type === 'BoxedPictureContent') content.content.audioContent ??= createAudio('');
  const { main, sound } = kindOf(content).files?.(content.content) ?? {};
  return isSoundOfPicture ? sound : main;
}

function toSlot(slot: FileSlot, file: unknown): Transfer {
  const storedId = slot.source === file ? fileReference(slot.reference) : undefined;
  return { folder: slot.folder, storedId, store: (address) => slot.store(storedFileId(address), file) };
}

/** Each new file of a task with its place; a part may have lost its picture or sound again. */
function taskFiles(task: EditorContent | undefined, files: TaskContentFiles): { slot: FileSlot; file: File }[] {
  const parts = task && kindOf(task).parts?.(task.content);
  if (!parts) return [];
  return [
    { part: parts.own, files },
    ...files.answers.map((each) => ({ part: parts.answers[each.answerIndex], files: each })),
    ...files.categories.map((each) => ({ part: parts.categories[each.categoryIndex], files: each })),
  ].flatMap(({ part, files: held }) => {
    const slots = slotsOf(part);
    return (Object.keys(slots) as (keyof MediaFiles)[]).flatMap((medium) => {
      const [slot, file] = [slots[medium], held[medium]];
      return slot && file ? [{ slot, file }] : [];
    });
  });
}

/** An open-ended question task shows its first answer. */
function withThumbnail({ type, content }: EditorContent): Thumbnail | undefined {
  return (type === 'OpenEndedQuestionTaskContent' ? content.questions[0]?.answer : content) as Thumbnail | undefined;
}

function thumbnailOf(content: EditorContent): Upload[] {
  const shown = withThumbnail(content);
  const file = shown && (shown.thumbnailObject ?? sentThumbnails.get(shown));
  if (!file) return [];
  const store = (address: string) => {
    // An open-ended question task names it by its id alone.
    shown.thumbnailUrl = content.type === 'OpenEndedQuestionTaskContent' ? storedFileId(address) : address;
    shown.thumbnailObject = undefined;
    sentThumbnails.set(shown, file);
  };
  const storedId = shown.thumbnailObject ? undefined : fileReference(shown.thumbnailUrl ?? '');
  return [{ file, folder: 'pictures', isInTask: true, storedId, store }];
}
