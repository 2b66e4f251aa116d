import { HttpParams } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { type Observable, map } from 'rxjs';
import { FormatService } from '../../core/media/files/format.service';
import { CoreHttpService } from '../../core/platform/http/core-http.service';
import type { FileTypeUsage, PanelStorage, StorageUsage } from '../../model/storage/storage-usage';

/** A line of the tree: a panel, its pages, a kind of files or a file. */
export interface UsageEntry {
  name: string;
  size: string;
  /** The board on which the panel lies. */
  parentGridId?: number;
  /** The panel whose editor can be opened here. */
  panelEditorDest?: number;
  pageEditorDest?: number;
  /** Made when somebody looks at them: thousands of panels have ten times as many lines below them. Absent: never any. */
  children?: () => UsageEntry[];
}

const typeNames: Record<string, string> = {
  picture: 'Bilder',
  audio: 'Audios',
  video: 'Videos',
  document: 'Dokumente',
  pdf: 'PDFs',
  html: 'HTMLs',
};

@Injectable({ providedIn: 'root' })
export class FileUsageTreeService {
  private readonly coreHttpService = inject(CoreHttpService);
  private readonly formatService = inject(FormatService);

  /** Nothing as long as the service is still counting. With `refresh` it begins anew. */
  getFileUsages(refresh = false): Observable<StorageUsage | undefined> {
    const params = new HttpParams().set('refresh', refresh);
    return this.coreHttpService.get<StorageUsage | null>('files/usages', params).pipe(map((usage) => usage ?? undefined));
  }

  fileUsagesToTree(usage: StorageUsage): UsageEntry[] {
    const { panels, deletedPanels, unusedFiles } = usage;
    return [
      this.entry('Tasten', usage.totalPanelFilesSize, () => panels.map((panel) => this.panelToTree(panel, true))),
      this.entry('Gelöschte Tasten', usage.totalDeletedPanelFilesSize, () => deletedPanels.map((panel) => this.panelToTree(panel, false))),
      this.entry('Ungenutzte Dateien', usage.totalUnusedFilesSize, () => this.typesToTree(unusedFiles)),
    ];
  }

  /** Nothing of a deleted panel can be opened. */
  private panelToTree(panel: PanelStorage, isInUse: boolean): UsageEntry {
    const { panelId, parentGridId } = panel;
    const ownFiles = () => this.typesToTree(panel.files.filter(({ files }) => files.length));
    const pages = () =>
      panel.pages.map(({ files, totalPageSize }, index) =>
        this.entry(`Seite ${index + 1}`, totalPageSize, () => this.typesToTree(files.filter((type) => type.files.length))),
      );
    return {
      ...this.entry(panel.name, panel.totalPanelSize, () => [
        { ...this.entry('Taste', panel.totalPanelFilesSize, ownFiles), ...(isInUse && { panelEditorDest: panelId }) },
        { ...this.entry('Seiten', panel.totalPageFilesSize, pages), ...(isInUse && { pageEditorDest: panelId }) },
      ]),
      ...(isInUse && { parentGridId }),
    };
  }

  private typesToTree(types: readonly FileTypeUsage[]): UsageEntry[] {
    return types.map(({ type, files, size }) =>
      this.entry(typeNames[type] ?? '', size, () => files.map((file) => this.entry(file.name, file.size))),
    );
  }

  private entry(name: string, size: number, children?: () => UsageEntry[]): UsageEntry {
    return { name, size: this.formatService.formatBytes(size), children };
  }
}
