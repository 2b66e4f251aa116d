import type { BoxFileInformation, FileInformation } from '../../model/board/file-information';
import type { ContentPage, EditorCell } from '../../model/editor/content-page';
import type { EditorContent } from '../../model/editor/editor-content';

/** The name of a content's file with its extension: that of a new file, else of the stored one. Empty when it isn't known. */
export function getFileName({ layout }: ContentPage, { id, cellIndex }: Pick<EditorContent, 'id' | 'cellIndex'>): string {
  const cell = layout.cells[cellIndex];
  return cell?.newFiles[id]?.file.name ?? cell?.cloneFiles[id]?.filename ?? storedName(cell?.fileInfos[id]);
}

/** Drawn anew, such a picture would lose its motion or its sharpness. */
export function isFixedPicture(page: ContentPage | undefined, content: Pick<EditorContent, 'id' | 'cellIndex'>): boolean {
  return !!page && /\.(gif|svg)$/i.test(getFileName(page, content));
}

/** Of the sound that a picture box plays. */
export function getPictureBoxFileNameAudio({ layout }: ContentPage, { id, cellIndex }: Pick<EditorContent, 'id' | 'cellIndex'>): string {
  const cell = layout.cells[cellIndex];
  if (!cell) return '';
  return soundOf(cell.newFiles, id)?.file.name ?? soundOf(cell.cloneFiles, id)?.filename ?? storedName(soundInfoOf(cell, id));
}

function soundOf<Entry extends { referenceId?: string }>(entries: Record<string, Entry>, boxId: string): Entry | undefined {
  return Object.values(entries)
    .filter(({ referenceId }) => referenceId === boxId)
    .at(-1);
}

function soundInfoOf({ fileInfos }: EditorCell, id: string): FileInformation | undefined {
  return (fileInfos[id] as BoxFileInformation | undefined)?.audioFileInformation;
}

function storedName(information: FileInformation | undefined): string {
  return information ? `${information.fileName}.${information.fileExtension}` : '';
}
