/*
 * Turns a stored page into the one the editor works with. It makes the empty areas first, then
 * fills them one after another through addContent, main contents before pictures with boxes, and
 * in the end notes the texts of all contents. writePage goes the other way, and a page that was
 * only opened has to come out of it unchanged, so contents that can't be read stop the reading
 * with an error.
 */
import { PanelColor } from '../../model/board/panel-color';
import { type ContentPage, EditorCell } from '../../model/editor/content-page';
import type { CompositionContentRequest } from '../../model/mappers/records/composition-content.record';
import type { ContentDescriptorRequest } from '../../model/mappers/records/content-descriptor.record';
import type { PictureWithContentsRequest } from '../../model/mappers/records/boxed-content.record';
import { readBoxes } from '../../editing/content-kinds/box-kinds';
import { readMainContents } from '../../editing/content-kinds/content-kinds';
import { createPicture } from '../../editing/content-kinds/picture/picture-kind';
import { addContent } from '../../model/editor/add-content';
import { noteTexts } from '../saving/page-speech';

/** The page for the editor, made from the request that would save it as it is. */
export function readPage(request: ContentDescriptorRequest): ContentPage {
  const page = readEmptyPage(request);
  readContents(page, request);
  // Needs the filled areas, so it comes last. readContents doesn't do this by itself.
  for (const { contents } of page.layout.cells) for (const content of contents) noteTexts(page, content);
  return page;
}

/** With the areas of the stored page, but without their contents. */
function readEmptyPage({ layoutContent, ...request }: ContentDescriptorRequest): ContentPage {
  const { id, columnTemplate, rowTemplate, cells } = layoutContent;
  // The three colours count only together: if one is missing, none is taken over.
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
    formerTexts: {},
    exchangedTexts: [],
    overridePanelcolor: normal && hover && down ? new PanelColor(normal, hover, down) : undefined,
  };
}

/** Fills the areas of a page. The order decides on the contents' ids, and on which is an area's main content of its kind. */
export function readContents(page: ContentPage, { layoutContent }: ContentDescriptorRequest): void {
  layoutContent.cells.forEach(({ content }, cellIndex) => readCell(page, cellIndex, content));
}

function readCell(page: ContentPage, cellIndex: number, request: CompositionContentRequest): void {
  const contents = readMainContents(request);
  // These come before the pictures with boxes, so a picture that stands alone becomes the area's
  // main one.
  for (const [type, record] of contents) addContent(page, cellIndex, type, record);
  for (const picture of request.pictureWithContents) readPictureWithBoxes(page, cellIndex, picture);

  // Counts what the area holds, whatever its kind: lists are flattened, and nulls and empty lists
  // drop out. Two texts, one picture with boxes and one unknown record make 4, more than the 2 + 1
  // that were read. Boxes lie inside the entry of their picture and aren't counted.
  const stored = Object.values(request).flat().filter(Boolean).length;
  if (stored > contents.length + request.pictureWithContents.length) {
    throw new Error('This page holds contents that no kind reads; saving it would delete them');
  }
}

function readPictureWithBoxes(page: ContentPage, cellIndex: number, request: PictureWithContentsRequest): void {
  // The picture is added first, as the boxes refer to it as their parent and get the ids behind
  // it. A missing one is replaced by a new one, because writePage sends no box without a picture.
  const parentContent = addContent(page, cellIndex, 'PictureContent', request.pictureContent ?? createPicture(''));
  for (const [type, record] of readBoxes(request)) addContent(page, cellIndex, type, record, { parentContent });
}
