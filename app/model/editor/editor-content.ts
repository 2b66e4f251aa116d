import type Konva from 'konva';
import type { ContentType } from '../contents/content-type';
import type { BoxType, ContentRequests } from './content-requests';

/** Where a content lies in its area, in parts of the area's size. */
export interface ScalingConfig {
  /** Its top; not used when it is centred. */
  y: number;
  /** 0: as wide as its height makes it. */
  maxWidth: number;
  /** Of a text: the height of its letters. */
  maxHeight: number;
  /** In the height. */
  center: boolean;
}

interface ContentOf<Type extends ContentType> {
  /** A number in decimal text, once on a page. Files that are still to be stored are kept under it. */
  readonly id: string;
  readonly type: Type;
  /** Changed in place. */
  content: ContentRequests[Type];
  /** Place of its area among the page's areas. */
  cellIndex: number;
  /** The boxes that lie on it; only pictures have any. */
  childrenContents: EditorContent<BoxType>[];
  /** The picture on which a box lies. */
  parentContent?: EditorContent<'PictureContent'>;
  scalingConfig?: ScalingConfig;
  /** Its shape on the canvas, once it has been drawn. */
  konvaNode?: Konva.Node;
}

/** A content of a page under work; its `type` tells what its record is. */
export type EditorContent<Type extends ContentType = ContentType> = Type extends ContentType ? ContentOf<Type> : never;
