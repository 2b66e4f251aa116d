/*
 * Turns an editor page into the request that stores it. Page settings and the grid's measures are
 * copied across, and each cell's contents are sorted into one object that has a place for each
 * kind. Nothing is sent from here, and the page itself is only read.
 */
import type { ContentPage, EditorCell } from '../../model/editor/content-page';
import type { CompositionContentRequest } from '../../model/mappers/records/composition-content.record';
import type { ContentDescriptorRequest, LayoutCellRequest } from '../../model/mappers/records/content-descriptor.record';
import { isMainContent, writeMainContent } from '../content-kinds/content-kinds';

/**
 * The request that saves the page.
 * @param order its place among the panel's pages, counted from 1
 */
export function writePage(page: ContentPage, order: number, hasSignificantChanges = false): ContentDescriptorRequest {
  // The caller numbers the pages by their position, so the first of a list gets order 1 and the
  // third order 3.
  const { id, columnTemplate, rowTemplate, cells } = page.layout;
  return {
    interval: page.interval,
    order,
    layoutContent: { id, columnTemplate, rowTemplate, cells: cells.map(writeCell) },
    displayTime: page.displayTimeString,
    boxedContentAutoplay: page.boxedContentAutoplay,
    enableTaskPictureZoom: page.enableTaskPictureZoom,
    overridePanelColor_Normal: page.overridePanelcolor?.normal,
    overridePanelColor_Hover: page.overridePanelcolor?.hover,
    overridePanelColor_Down: page.overridePanelcolor?.down,
    hasSignificantChanges,
  };
}

/** Boxes are written with their picture; without one they are lost. */
function writeCell({ id, columnStart, columnEnd, rowStart, rowEnd, contents }: EditorCell): LayoutCellRequest {
  // Built afresh for each cell, because `writeMainContent` fills it in place; a shared object
  // would mix the contents of several cells. Kinds with a list can take several entries, those
  // starting as `undefined` hold a single one.
  const content: CompositionContentRequest = {
    audioContents: [],
    textContents: [],
    pictureContents: [],
    pictureWithContents: [],
    pdfContents: [],
    videoContents: [],
    webContents: [],
    gameContents: [],
    multipleChoiceContent: undefined,
    orderingTaskContent: undefined,
    categoryAssignmentTaskContent: undefined,
    spotTheErrorsTaskContent: undefined,
    h5pTaskContent: undefined,
    labelingTaskContent: undefined,
    openEndedQuestionTaskContent: undefined,
    surveyContent: undefined,
    listContents: [],
    youTubeContents: [],
    widgetContent: undefined,
  };
  // Contents that `isMainContent` turns down are skipped without a word. A cell with none left is
  // still written, with empty lists.
  for (const each of contents) if (isMainContent(each)) writeMainContent(content, each);
  return { id, columnStart, columnEnd, rowStart, rowEnd, content };
}
