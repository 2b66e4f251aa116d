/*
 * Reads a page with its grid of areas and turns it back into a request. Damage is contained at a
 * low level: content that fails costs its own area only, and a layout without a list of cells is
 * replaced by a single incomplete area. Through isIncomplete on the contents a page remembers such
 * losses, and toContentDescriptorRequest refuses to send it.
 */
import { LayoutCell } from '../board/layout-cell';
import { LayoutContent } from '../board/layout-content';
import { PanelContentDescriptor } from '../board/panel-content-descriptor';
import { CompositionContent } from '../contents/composition-content';
import { fromCompositionContentDto, toCompositionContentRequest } from './composition-content.mapper';
import { type Incomplete, given, leaveOut } from './reading';
import type {
  ContentDescriptorRecord,
  ContentDescriptorRequest,
  LayoutCellRecord,
  LayoutContentRecord,
} from './records/content-descriptor.record';

type FilePrefixes = [picture: string, video: string, pdf: string, html: string];

/** Pages are sent back as whole lists, so each keeps its place, however little of it could be read. */
export function fromContentDescriptorDto(
  record: Incomplete<ContentDescriptorRecord> | null,
  ...prefixes: FilePrefixes
): PanelContentDescriptor {
  // A null page becomes an empty record with order 0, whose absent layout makes it incomplete.
  const page = record ?? {};
  return new PanelContentDescriptor(
    page.interval,
    given(page.order, 0, 'order of a page'),
    page.displayTime,
    page.boxedContentAutoplay,
    page.enableTaskPictureZoom ?? undefined,
    page.overridePanelColor_Normal ?? undefined,
    page.overridePanelColor_Hover ?? undefined,
    page.overridePanelColor_Down ?? undefined,
    readLayout(page.layoutContent, prefixes),
  );
}

/** The service lists pages as it finds them. */
export function inOrder(pages: readonly PanelContentDescriptor[]): PanelContentDescriptor[] {
  // Sorts a copy, since sort works in place and the caller's list is read-only. Pages with equal
  // order keep their sequence.
  return [...pages].sort((a, b) => a.order - b.order);
}

function readLayout(record: Incomplete<LayoutContentRecord> | null | undefined, prefixes: FilePrefixes): LayoutContent {
  const columnTemplate = given(record?.columnTemplate, '1fr', 'columns of a page');
  const rowTemplate = given(record?.rowTemplate, '1fr', 'rows of a page');
  if (!Array.isArray(record?.cells)) {
    leaveOut('the areas of a page', 'not a list', record);
    return new LayoutContent(record?.id ?? undefined, columnTemplate, rowTemplate, [
      new LayoutCell(undefined, unreadableContent(), 1, 2, 1, 2),
    ]);
  }
  return new LayoutContent(
    record.id ?? undefined,
    columnTemplate,
    rowTemplate,
    record.cells.map((cell) => readCell(cell ?? {}, prefixes)),
  );
}

function readCell(record: Incomplete<LayoutCellRecord>, prefixes: FilePrefixes): LayoutCell {
  // columnStart is read first because the fallback for columnEnd rests on it: 3 without an end
  // gives 4, one column wide. Rows work alike.
  const columnStart = given(record.columnStart, 1, 'first column of an area');
  const rowStart = given(record.rowStart, 1, 'first row of an area');
  return new LayoutCell(
    record.id ?? undefined,
    readContent(record, prefixes),
    columnStart,
    given(record.columnEnd, columnStart + 1, 'last column of an area'),
    rowStart,
    given(record.rowEnd, rowStart + 1, 'last row of an area'),
  );
}

function readContent({ content }: Incomplete<LayoutCellRecord>, prefixes: FilePrefixes): CompositionContent {
  // An area without content is merely empty, but a text in its place or a mapper that throws ends
  // in the catch, and the page's other areas are still read.
  try {
    const record = given(content, {}, 'content of an area');
    if (typeof record !== 'object') throw new Error('no record');
    return fromCompositionContentDto(record, ...prefixes);
  } catch (error) {
    leaveOut('the contents of an area', error, content);
    return unreadableContent();
  }
}

function unreadableContent(): CompositionContent {
  const content = new CompositionContent(0);
  content.isIncomplete = true;
  return content;
}

/** Fails for a page of which something could not be read: saving it would delete that from the store. */
export function toContentDescriptorRequest(page: PanelContentDescriptor): ContentDescriptorRequest {
  // The check comes before anything is built, because toCompositionContentRequest would write
  // incomplete content without complaint.
  if (page.isIncomplete) throw new Error('This page holds contents that could not be read; saving it would delete them');
  const { id, columnTemplate, rowTemplate, cells } = page.layoutContent;
  return {
    interval: page.interval,
    order: page.order,
    layoutContent: {
      id,
      columnTemplate,
      rowTemplate,
      cells: cells.map((cell) => ({
        id: cell.id,
        columnStart: cell.columnStart,
        columnEnd: cell.columnEnd,
        rowStart: cell.rowStart,
        rowEnd: cell.rowEnd,
        content: toCompositionContentRequest(cell.content),
      })),
    },
    displayTime: page.displayTimeString,
    boxedContentAutoplay: page.boxedContentAutoplay,
    enableTaskPictureZoom: page.enableTaskPictureZoom,
    overridePanelColor_Normal: page.overridePanelColor_Normal,
    overridePanelColor_Hover: page.overridePanelColor_Hover,
    overridePanelColor_Down: page.overridePanelColor_Down,
    hasSignificantChanges: false,
  };
}
