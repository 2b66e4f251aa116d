import type { ContentType } from '../contents/content-type';
import type { ContentPage } from './content-page';
import type { ContentRequests } from './content-requests';
import type { EditorContent, ScalingConfig } from './editor-content';

export interface ContentOptions {
  /** The picture that a box lies on. */
  parentContent?: EditorContent<'PictureContent'>;
  scalingConfig?: ScalingConfig;
  /** For a copy that keeps its id. */
  id?: number;
}

/** Puts a content behind the others of its area, and a box onto its picture. The record is taken over, not copied. */
export function addContent<Type extends ContentType>(
  page: ContentPage,
  cellIndex: number,
  type: Type,
  content: ContentRequests[Type],
  { parentContent, scalingConfig, id = page.nextContentId++ }: ContentOptions = {},
): EditorContent<Type> {
  const added = createContent(id, content, type, cellIndex, parentContent, scalingConfig);
  page.layout.cells[cellIndex].contents.push(added as EditorContent);
  parentContent?.childrenContents.push(added as (typeof parentContent.childrenContents)[number]);
  return added;
}

/** A content that isn't on its page yet. */
function createContent<Type extends ContentType>(
  id: number,
  content: ContentRequests[Type],
  type: Type,
  cellIndex: number,
  parentContent?: EditorContent<'PictureContent'>,
  scalingConfig?: ScalingConfig,
): EditorContent<Type> {
  return { id: String(id), cellIndex, content, type, childrenContents: [], parentContent, scalingConfig } as unknown as EditorContent<Type>;
}
