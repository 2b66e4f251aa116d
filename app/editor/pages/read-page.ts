import { PanelColor } from '../../model/board/panel-color';
import { type ContentPage, EditorCell } from '../../model/editor/content-page';
import type { ContentRequests, MainType } from '../../model/editor/content-requests';
import type { CompositionContentRequest } from '../../model/mappers/records/composition-content.record';
import type { ContentDescriptorRequest } from '../../model/mappers/records/content-descriptor.record';
import type { PictureWithContentsRequest } from '../../model/mappers/records/boxed-content.record';
import { createPicture } from '../../editing/content-kinds/picture/picture-kind';
import { addContent } from '../../model/editor/add-content';

/** The page for the editor, made from the request that would save it as it is. */
export function readPage(request: ContentDescriptorRequest): ContentPage {
  const page = readEmptyPage(request);
  readContents(page, request);
  return page;
}

/** With the areas of the stored page, but without their contents. */
function readEmptyPage({ layoutContent, ...request }: ContentDescriptorRequest): ContentPage {
  const { id, columnTemplate, rowTemplate, cells } = layoutContent;
  const { overridePanelColor_Normal: normal, overridePanelColor_Hover: hover, overridePanelColor_Down: down } = request;
  return {
    layout: {
      id,
      columnTemplate,
      rowTemplate,
      cells: cells.map((cell) => new EditorCell(cell.id, cell.columnStart, cell.columnEnd, cell.rowStart, cell.rowEnd)),
    },
    interval: request.interval,
    nextContentId: 1,
    displayTimeString: request.displayTime,
    boxedContentAutoplay: request.boxedContentAutoplay,
    enableTaskPictureZoom: request.enableTaskPictureZoom,
    overridePanelcolor: normal && hover && down ? new PanelColor(normal, hover, down) : undefined,
  };
}

/** Fills the areas of a page. The order decides on the contents' ids, and on which is an area's main content of its kind. */
export function readContents(page: ContentPage, { layoutContent }: ContentDescriptorRequest): void {
  layoutContent.cells.forEach(({ content }, cellIndex) => readCell(page, cellIndex, content));
}

function readCell(page: ContentPage, cellIndex: number, request: CompositionContentRequest): void {
  const add = <Type extends MainType>(type: Type, ...records: (ContentRequests[Type] | null | undefined)[]) => {
    for (const record of records) if (record) addContent(page, cellIndex, type, record);
  };
  add('AudioContent', ...request.audioContents);
  add('PictureContent', ...request.pictureContents);
  add('PdfContent', ...request.pdfContents);
  add('VideoContent', ...request.videoContents);
  add('TextContent', ...request.textContents);
  for (const picture of request.pictureWithContents) readPictureWithBoxes(page, cellIndex, picture);
  add('WebContent', ...request.webContents);
  add('GameContent', ...request.gameContents);
  add('MultipleChoiceContent', request.multipleChoiceContent);
  add('OrderingTaskContent', request.orderingTaskContent);
  add('CategoryAssignmentTaskContent', request.categoryAssignmentTaskContent);
  add('SpotTheErrorsTaskContent', request.spotTheErrorsTaskContent);
  add('LabelingTaskContent', request.labelingTaskContent);
  add('OpenEndedQuestionTaskContent', request.openEndedQuestionTaskContent);
  add('H5pTaskContent', request.h5pTaskContent);
  add('SurveyContent', request.surveyContent);
  add('ListContent', ...(request.listContents ?? []));
  add('YouTubeContent', ...request.youTubeContents);
  add('WidgetContent', request.widgetContent);
}

function readPictureWithBoxes(page: ContentPage, cellIndex: number, request: PictureWithContentsRequest): void {
  const parentContent = addContent(page, cellIndex, 'PictureContent', request.pictureContent ?? createPicture(''));
  const boxes = [
    ['BoxedAudioContent', request.boxedAudioContents],
    ['BoxedVideoContent', request.boxedVideoContents],
    ['BoxedPictureContent', request.boxedPictureContents],
    ['CheckboxContent', request.checkboxContents],
    ['InputboxContent', request.inputboxContents],
    ['BoxedWebVideoContent', request.boxedWebVideoContents],
    ['BoxedLinkContent', request.boxedLinkContents],
  ] as const;
  for (const [type, records] of boxes) {
    for (const record of records) addContent(page, cellIndex, type, record, { parentContent });
  }
}
