/** What the stored files take up; all sizes in bytes. */
export interface StorageUsage {
  readonly panels: readonly PanelStorage[];
  readonly totalPanelFilesSize: number;
  readonly unusedFiles: readonly FileTypeUsage[];
  readonly totalUnusedFilesSize: number;
  readonly deletedPanels: readonly PanelStorage[];
  readonly totalDeletedPanelFilesSize: number;
}

export interface PanelStorage {
  readonly name: string;
  /** Files of the tile. */
  readonly files: readonly FileTypeUsage[];
  readonly totalPanelFilesSize: number;
  readonly pages: readonly PageStorage[];
  readonly totalPageFilesSize: number;
  readonly totalPanelSize: number;
  readonly panelId: number;
  readonly parentGridId: number;
}

export interface PageStorage {
  readonly files: readonly FileTypeUsage[];
  readonly totalPageSize: number;
}

export interface FileTypeUsage {
  /** "picture", "audio", "video", "document", "pdf" or "html". */
  readonly type: string;
  readonly files: readonly StoredFile[];
  readonly size: number;
}

export interface StoredFile {
  readonly name: string;
  readonly size: number;
}
