/*
 * Reads a layout template from the service's answer and builds the requests that save or rename
 * one. Reading names a fallback for each value, while writing passes on what the caller gives.
 * Cells have ids only when read; requests leave them out.
 */
import type { LayoutTemplate, LayoutTemplateCell } from '../templates/layout-template';
import { type Incomplete, given, readEach } from './reading';
import type { LayoutTemplateAnswer, LayoutTemplateRenameRequest, LayoutTemplateRequest } from './records/template.record';

/**
 * Callers can hand in cells that were just drawn and have no id yet.
 */
type Cell = Omit<LayoutTemplateCell, 'id'>;

export function fromLayoutTemplateDto({ data }: Incomplete<LayoutTemplateAnswer>): LayoutTemplate {
  const template = given(data, {}, 'layout template');
  // The fallbacks fit together: a template of one `1fr` row and column, and a cell that runs from
  // 1 to 2 in both directions.
  return {
    id: given(template.id, 0, 'id of a layout template'),
    name: given(template.name, '', 'name of a layout template'),
    rowTemplate: given(template.rowTemplate, '1fr', 'rows of a layout template'),
    columnTemplate: given(template.columnTemplate, '1fr', 'columns of a layout template'),
    cells: readEach(template.cells, 'cells of a layout template', (cell) => ({
      id: given(cell.id, 0, 'id of a cell'),
      rowStart: given(cell.rowStart, 1, 'first row of a cell'),
      rowEnd: given(cell.rowEnd, 2, 'last row of a cell'),
      columnStart: given(cell.columnStart, 1, 'first column of a cell'),
      columnEnd: given(cell.columnEnd, 2, 'last column of a cell'),
    })),
    isShared: template.isShared ?? false,
  };
}

export function toLayoutTemplateRequest(
  name: string,
  rowTemplate: string,
  columnTemplate: string,
  cells: Cell[],
  isShared = false,
): LayoutTemplateRequest {
  // The four edges are picked one by one because cells of an existing template may be passed too,
  // and their ids would otherwise slip into the request.
  return {
    name,
    rowTemplate,
    columnTemplate,
    cells: cells.map(({ columnStart, columnEnd, rowStart, rowEnd }) => ({ columnStart, columnEnd, rowStart, rowEnd })),
    isShared,
  };
}

/** Without `isShared` only the name changes. */
export function toLayoutTemplateRenameRequest(name: string, isShared?: boolean): LayoutTemplateRenameRequest {
  // JSON drops an `undefined` value, so the key is absent then, whereas `false` is written out.
  return { name, isShared };
}
