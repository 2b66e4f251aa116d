import type { PanelContentDescriptor } from '../model/board/panel-content-descriptor';
import type { CompositionContent } from '../model/contents/composition-content';
import type { PictureContent } from '../model/contents/picture-content';
import type { TextContent } from '../model/contents/text-content';
import { ScalingMode } from '../model/options/scaling-mode';
import { cellKinds } from './cell-kinds/cell-kinds';

/** What the display draws of a page cell. */
export interface VisibleCell {
  /** CSS grid area. */
  area: string;
  content: CompositionContent;
  pictures: VisiblePicture[];
  texts: TextContent[];
  /** The cell holds more than pictures and texts. */
  hasFurtherContents: boolean;
  /** Texts at the top or bottom stand beside other contents in the cell; without any they lie at the cell's edge. */
  hasNonTextContents: boolean;
}

export interface VisiblePicture {
  filePath: string;
  isCover: boolean;
  /** Against the size at which the whole picture fits; absent for 1. */
  scale: number | undefined;
}

/** Without their boxes, pictures with boxes are ordinary pictures. */
export function toVisibleCells(page: PanelContentDescriptor | undefined, showBoxedContents: boolean): VisibleCell[] {
  return (page?.layoutContent.cells ?? []).map(({ content, columnStart, columnEnd, rowStart, rowEnd }) => {
    const plain = showBoxedContents ? [] : content.pictureWithSubContents.map(({ pictureContent }) => pictureContent);
    return {
      area: `${rowStart} / ${columnStart} / ${rowEnd} / ${columnEnd}`,
      content,
      pictures: [...content.pictureContents, ...plain].flatMap((picture) => (picture?.filePath ? [toVisiblePicture(picture)] : [])),
      texts: content.textContents.filter(({ text }) => !!text),
      hasFurtherContents:
        (showBoxedContents && content.pictureWithSubContents.length > 0) ||
        hasAny(content.videoContents, content.pdfContents, content.webContents, content.gameContents, content.youTubeContents) ||
        cellKinds.some((kind) => kind.isIn(content)),
      hasNonTextContents: hasNonTextContents(content),
    };
  });
}

export function toVisiblePicture({ filePath, style }: PictureContent): VisiblePicture {
  const isResized = style?.scaleType === ScalingMode.RelativeSize && style.size !== 100;
  return { filePath, isCover: style?.scaleType === ScalingMode.Cover, scale: isResized ? style.size / 100 : undefined };
}

/** Sounds have no place in the cell. */
function hasNonTextContents(content: CompositionContent): boolean {
  return (
    hasAny(
      content.pictureContents,
      content.videoContents,
      content.pdfContents,
      content.pictureWithSubContents,
      content.webContents,
      content.youTubeContents,
      content.gameContents,
      content.listContent,
    ) ||
    !!(
      content.multipleChoiceContent ??
      content.orderingTaskContent ??
      content.categoryAssignmentTaskContent ??
      content.spotTheErrorsTaskContent ??
      content.labelingTaskContent ??
      content.openEndedQuestion ??
      content.h5pTaskContent ??
      content.surveyContent ??
      content.widgetContent
    )
  );
}

function hasAny(...lists: readonly unknown[][]): boolean {
  return lists.some((contents) => contents.length > 0);
}
