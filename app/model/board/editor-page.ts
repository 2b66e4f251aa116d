import type { ContentType } from '../contents/content-type';

/** A file that was chosen but not uploaded yet. `referenceId` names the content that owns it. */
export interface NewFile {
  type: ContentType;
  file: File;
  referenceId?: string;
}

/** A stored file that is to be copied on saving. */
export interface CloneFile {
  type: ContentType;
  fileId: string;
  filename: string;
  referenceId?: string;
}

/** One area of a page under work. The maps go by content id. */
export interface EditorCell<Entry = unknown> {
  /** Absent until the cell is stored. */
  id?: number;
  columnStart: number;
  columnEnd: number;
  rowStart: number;
  rowEnd: number;
  contents: Entry[];
  newFiles: Record<string, NewFile>;
  cloneFiles: Record<string, CloneFile>;
  newTaskContentFiles: Record<string, { type: ContentType; files: unknown }>;
  cloneTaskContentFiles: Record<string, { type: ContentType; files: unknown }>;
  fileInfos: Record<string, unknown>;
  transcodingProgresses: Record<string, unknown>;
}

export interface EditorLayout<Cell extends EditorCell = EditorCell> {
  id?: number;
  cells: Cell[];
  columnTemplate: string;
  rowTemplate: string;
}

/** A page as the page editor works on it; changed in place. */
export interface EditorPage<Cell extends EditorCell = EditorCell> {
  layout: EditorLayout<Cell>;
  displayTimeString: string | null | undefined;
  nextContentId: number;
  boxedContentAutoplay?: boolean | null;
  enableTaskPictureZoom?: boolean | null;
  /** Seconds. */
  interval?: number | null;
  overridePanelcolor?: { normal: string; hover: string; down: string };
}

/** A new page with one empty area. */
export function createEditorPage<Entry = unknown>(): EditorPage<EditorCell<Entry>> {
  return {
    layout: {
      id: undefined,
      cells: [
        {
          id: undefined,
          cloneFiles: {},
          columnStart: 1,
          columnEnd: 2,
          rowStart: 1,
          rowEnd: 2,
          contents: [],
          fileInfos: {},
          newFiles: {},
          newTaskContentFiles: {},
          cloneTaskContentFiles: {},
          transcodingProgresses: {},
        },
      ],
      columnTemplate: '1fr',
      rowTemplate: '1fr',
    },
    displayTimeString: null,
    nextContentId: 1,
    boxedContentAutoplay: undefined,
    enableTaskPictureZoom: undefined,
    interval: undefined,
    overridePanelcolor: undefined,
  };
}

export function hasAnyContent(layout: { cells: { contents: unknown[] }[] }): boolean {
  return layout.cells.some((cell) => cell.contents.length > 0);
}
