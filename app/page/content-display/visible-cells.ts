import type { PanelContentDescriptor } from '../../model/board/panel-content-descriptor';
import type { CompositionContent } from '../../model/contents/composition-content';
import type { PictureContent } from '../../model/contents/picture-content';
import type { TextContent } from '../../model/contents/text-content';
import { ScalingMode } from '../../model/options/scaling-mode';

/** What the display draws of a page cell by itself. */
export interface VisibleCell {
  /** CSS grid area. */
  area: string;
  content: CompositionContent;
  pictures: VisiblePicture[];
  texts: TextContent[];
  /** Texts at the top or bottom stand beside other contents in the cell; without any they lie at the cell's edge. */
  hasNonTextContents: boolean;
}

export interface VisiblePicture {
  filePath: string;
  isCover: boolean;
  /** Against the size at which the whole picture fits; absent for 1. */
  scale: number | undefined;
}

export function toVisibleCells(page: PanelContentDescriptor | undefined): VisibleCell[] {
  return (page?.layoutContent.cells ?? []).map(({ content, columnStart, columnEnd, rowStart, rowEnd }) => ({
    area: `${rowStart} / ${columnStart} / ${rowEnd} / ${columnEnd}`,
    content,
    pictures: content.pictureContents.filter((picture) => !!picture?.filePath).map((picture) => toVisiblePicture(picture!)),
    texts: content.textContents.filter(({ text }) => !!text),
    hasNonTextContents: hasNonTextContents(content),
  }));
}

export function toVisiblePicture({ filePath, style }: PictureContent): VisiblePicture {
  const isResized = style?.scaleType === ScalingMode.RelativeSize && style.size !== 100;
  return { filePath, isCover: style?.scaleType === ScalingMode.Cover, scale: isResized ? style.size / 100 : undefined };
}

function hasNonTextContents(content: CompositionContent): boolean {
  const lists = [
    content.pictureContents,
    content.videoContents,
    content.pdfContents,
    content.pictureWithSubContents,
    content.webContents,
    content.youTubeContents,
    content.gameContents,
    content.listContent,
  ];
  return (
    lists.some((contents) => contents.length > 0) ||
    !!(
      content.multipleChoiceContent ??
      content.orderingTaskContent ??
      content.categoryAssignmentTaskContent ??
      content.spotTheErrorsTaskContent ??
      content.labelingTaskContent ??
      content.h5pTaskContent ??
      content.surveyContent ??
      content.widgetContent
    )
  );
}
