import type { CompositionContentRecord, CompositionContentRequest } from './composition-content.record';

interface LayoutCellFields<Content> {
  /** Grid lines counted from 1, the end line excluded. */
  columnStart: number;
  columnEnd: number;
  rowStart: number;
  rowEnd: number;
  content: Content;
}

interface LayoutFields<Cell> {
  columnTemplate: string;
  rowTemplate: string;
  cells: Cell[];
}

interface DescriptorFields<Layout> {
  /** Seconds; absent: the panel's; 0: the page stays. */
  interval?: number | null;
  order: number;
  /** Display-time text; null: always shown. */
  displayTime?: string | null;
  boxedContentAutoplay?: boolean | null;
  enableTaskPictureZoom?: boolean | null;
  overridePanelColor_Normal?: string | null;
  overridePanelColor_Hover?: string | null;
  overridePanelColor_Down?: string | null;
  layoutContent: Layout;
}

export interface LayoutCellRecord extends LayoutCellFields<CompositionContentRecord> {
  id: number;
}

/** Without id: a new cell. */
export interface LayoutCellRequest extends LayoutCellFields<CompositionContentRequest> {
  id?: number;
}

export interface LayoutContentRecord extends LayoutFields<LayoutCellRecord> {
  id: number;
}

/** Without id: a new layout. */
export interface LayoutContentRequest extends LayoutFields<LayoutCellRequest> {
  id?: number;
}

/** A page, or the content of a tile. */
export type ContentDescriptorRecord = DescriptorFields<LayoutContentRecord>;

/** One entry of the list that PUT `panels/{id}/pagecontent` and `panels/{id}/panelcontent` take. */
export interface ContentDescriptorRequest extends DescriptorFields<LayoutContentRequest> {
  /** The panel counts as new again. */
  hasSignificantChanges: boolean;
}
