/** A reusable division of a page into areas. */
export interface LayoutTemplate {
  id: number;
  name: string;
  rowTemplate: string;
  columnTemplate: string;
  /** The order says which area lies above which. */
  cells: LayoutTemplateCell[];
  isShared: boolean;
}

/** Lines counted from 1, the end line excluded. */
export interface LayoutTemplateCell {
  id: number;
  rowStart: number;
  rowEnd: number;
  columnStart: number;
  columnEnd: number;
}
