import type { ContentPage } from './content-page';
import type { EditorContent } from './editor-content';

/**
 * Takes a content off its page, with the boxes that lie on it. Files that were chosen for it stay noted; they aren't stored
 * without their content.
 */
export function removeContent(page: ContentPage, content: EditorContent): void {
  const cell = page.layout.cells[content.cellIndex];
  const removed = new Set<EditorContent>([content, ...content.childrenContents]);
  cell.contents = cell.contents.filter((other) => !removed.has(other));
  const { parentContent } = content;
  if (parentContent) parentContent.childrenContents = parentContent.childrenContents.filter((box) => box !== content);
}
