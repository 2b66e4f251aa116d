import type { UploadService } from '../../core/media/files/upload.service';
import { type ContentPage, EditorCell, createEditorPage } from '../../model/editor/content-page';
import type { BoxType } from '../../model/editor/content-requests';
import type { EditorContent } from '../../model/editor/editor-content';
import { fileReference, isLocalAddress } from '../../model/mappers/file-reference';
import { isMainContent, kindOf } from '../../editing/content-kinds/content-kinds';
import type { FileSlot } from '../../editing/files/file-slot';
import { copyTaskFiles } from '../../editing/files/task-files';
import { slotsInTask } from '../../editing/files/task-parts';
import { addContent } from '../../model/editor/add-content';
import { getFileName, getPictureBoxFileNameAudio } from '../properties/file-names';

/** Of copied files whose own names aren't known. */
const fileNames = { pictures: 'picture.png', audios: 'audio.mp4', videos: 'video.mp4', pdfs: 'document.pdf', htmls: 'embed.html' };

/**
 * A page with the same contents, shown always and as long as the panel says. The two share no stored file: when the copy is
 * saved its contents get files of their own.
 * @param uploadService copies at once what can't wait; without it the copy is only put aside, to be copied later
 */
export async function duplicatePage(source: ContentPage, uploadService?: UploadService): Promise<ContentPage> {
  const page = emptyCopyOf(source);
  await copyContents(source, page, uploadService);
  return page;
}

/** For `copyContents`, which does the rest of what `duplicatePage` does. */
function emptyCopyOf({ layout, nextContentId }: ContentPage): ContentPage {
  return { ...createEditorPage(), layout: { ...layout, cells: [] }, nextContentId };
}

export async function copyContents(source: ContentPage, target: ContentPage, uploadService?: UploadService): Promise<void> {
  const { layout, boxedContentAutoplay, enableTaskPictureZoom, overridePanelcolor, formerTexts, exchangedTexts } = source;
  Object.assign(target, { boxedContentAutoplay, enableTaskPictureZoom, overridePanelcolor: overridePanelcolor?.copy() });
  Object.assign(target, { formerTexts: { ...formerTexts }, exchangedTexts }); // the copy's speech follows the same texts
  for (const cell of layout.cells) {
    target.layout.cells.push(new EditorCell(cell.id, cell.columnStart, cell.columnEnd, cell.rowStart, cell.rowEnd));
    await copyCell(source, cell, target, target.layout.cells.length - 1, uploadService);
  }
}

/** Copies the contents of an area, with their ids, into an empty one. */
async function copyCell(
  sourcePage: ContentPage,
  source: EditorCell,
  page: ContentPage,
  cellIndex: number,
  uploadService?: UploadService,
): Promise<void> {
  const target = page.layout.cells[cellIndex];
  const copyContent = async (content: EditorContent, parentContent?: EditorContent<'PictureContent'>) => {
    const { id, type, scalingConfig } = content;
    const record = structuredClone(content.content);
    const copy = addContent(page, cellIndex, type, record, { parentContent, scalingConfig, id: Number(id) }) as EditorContent;
    if (uploadService) await kindOf(copy).becomeCopy?.(record, uploadService);
    noteStoredFiles(target, copy, sourcePage, content);
    for (const box of content.childrenContents) await copyContent(box, copy as EditorContent<'PictureContent'>);
  };
  for (const content of source.contents.filter(isMainContent)) await copyContent(content);

  for (const [id, file] of Object.entries(source.newFiles)) {
    target.newFiles[id] = file;
    delete target.cloneFiles[id]; // the stored file has been replaced
  }
  for (const [id, { type, files }] of Object.entries(source.newTaskContentFiles)) {
    target.newTaskContentFiles[id] = { type, files: copyTaskFiles(files) };
  }
}

function noteStoredFiles(cell: EditorCell, content: EditorContent, sourcePage: ContentPage, original: EditorContent): void {
  const kind = kindOf(content);
  const { main, sound } = kind.files?.(content.content) ?? {};
  for (const slot of [main, sound]) {
    const fileId = slot && storedIdIn(slot);
    if (!fileId) continue;
    const filename = (slot === sound ? getPictureBoxFileNameAudio : getFileName)(sourcePage, original) || fileNames[slot.folder];
    cell.setFile(content, { fileId, filename }, slot === sound);
  }
  const parts = kind.parts?.(content.content);
  if (parts) cell.cloneTaskContentFiles[content.id] = slotsInTask(parts).flatMap((slot) => storedIdIn(slot) ?? []);
}

/** Nothing for a file that is still to be stored. */
function storedIdIn({ reference }: FileSlot): string | undefined {
  return reference && !isLocalAddress(reference) ? fileReference(reference) : undefined;
}

/** Puts a copy of a box over the original. Each will have files of its own. */
export function copyBox<Type extends BoxType>(page: ContentPage, box: EditorContent<Type>): EditorContent<Type> {
  const { cellIndex, type, content, parentContent, id } = box as EditorContent<BoxType>;
  const cell = page.layout.cells[cellIndex];
  const copy = addContent(page, cellIndex, type, structuredClone(content), { parentContent }) as EditorContent;
  noteStoredFiles(cell, copy, page, box as EditorContent);
  for (const [key, { file, referenceId }] of Object.entries(cell.newFiles)) {
    if ((referenceId ?? key) === id) cell.setFile(copy, file, !!referenceId);
  }
  return copy as EditorContent<Type>;
}
