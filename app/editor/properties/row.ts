import type { ContentType } from '../../model/contents/content-type';
import type { EditorContent } from '../../model/editor/editor-content';

/** Inputs of the component that shows the properties of one kind of content. */
export interface RowInputs<Type extends ContentType = ContentType> {
  content: EditorContent<Type>;
}
