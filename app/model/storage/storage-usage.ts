/** What the stored files take up; all sizes in bytes. */
export class StorageUsage {
  constructor(
    readonly panels: PanelStorage[],
    readonly totalPanelFilesSize: number,
    readonly unusedFiles: FileTypeUsage[],
    readonly totalUnusedFilesSize: number,
    readonly deletedPanels: PanelStorage[],
    readonly totalDeletedPanelFilesSize: number,
  ) {}
}

export class PanelStorage {
  constructor(
    readonly name: string,
    /** Files of the tile. */
    readonly files: FileTypeUsage[],
    readonly totalPanelFilesSize: number,
    readonly pages: PageStorage[],
    readonly totalPageFilesSize: number,
    readonly totalPanelSize: number,
    readonly panelId: number,
    readonly parentGridId: number,
  ) {}
}

export class PageStorage {
  constructor(
    readonly files: FileTypeUsage[],
    readonly totalPageSize: number,
  ) {}
}

export class FileTypeUsage {
  constructor(
    /** "picture", "audio", "video", "document", "pdf" or "html". */
    readonly type: string,
    readonly files: StoredFile[],
    readonly size: number,
  ) {}
}

export class StoredFile {
  constructor(
    readonly name: string,
    readonly size: number,
  ) {}
}

export class StorageDataSize {
  constructor(
    readonly name: string,
    readonly usedFileSize: number,
    readonly deletedFileSize: number,
    readonly unusedFileSize: number,
  ) {}
}
