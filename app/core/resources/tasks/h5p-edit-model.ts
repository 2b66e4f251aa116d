/** What the H5P service tells about a content that is to be edited. What isn't named here passes through unread. */
export interface H5pEditModel {
  integration: { editor: H5pEditorSettings };
  /** Addresses, with or without that of the service in front. */
  scripts: string[];
  styles: string[];
  /** Name and version of the library, its settings and what is known about the content; a new content has none. */
  library?: string;
  params?: unknown;
  metadata?: unknown;
}

export interface H5pEditorSettings {
  /** For the frame in which the editor draws its fields. */
  assets: { css: string[]; js: string[] };
  ajaxPath: string;
  libraryUrl: string;
  filesPath: string;
  language: string;
  fileIcon?: unknown;
  apiVersion?: unknown;
  copyrightSemantics?: unknown;
  metadataSemantics?: unknown;
  enableContentHub?: boolean;
}

/** What the editor makes of a content. */
export interface H5pDraft {
  library: string;
  params: unknown;
}

export interface H5pSavedContent {
  /** Absent: nothing was stored. */
  contentId?: string;
  metadata?: { mainLibrary?: string; title?: string };
}
