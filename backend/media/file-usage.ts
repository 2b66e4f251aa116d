import { rmSync } from 'node:fs';
import type { FileTypeUsage, PanelStorage, StorageUsage } from '../../app/model/storage/storage-usage';
import type { StorageStatisticsRecord } from '../../app/model/mappers/records/storage.record';
import { Boards, type StoredPanel } from '../boards/boards';
import { LearningPaths } from '../learning/learning-paths';
import type { Store } from '../store/store';
import { type FileKind, filePath, type StoredFile } from './files';

const typeNames: Record<FileKind, string> = {
  pictures: 'picture',
  audios: 'audio',
  videos: 'video',
  documents: 'document',
  pdfs: 'pdf',
  htmls: 'html',
};
const kindNames: Record<FileKind, string> = {
  pictures: 'Bilder',
  audios: 'Audios',
  videos: 'Videos',
  documents: 'Dokumente',
  pdfs: 'PDFs',
  htmls: 'Html',
};

type Places = Record<'used' | 'deleted' | 'imageSets', Set<string>>;

/** Milliseconds in which somebody may still be about to save the page for which a file was uploaded. */
const UPLOAD_TIME = 10 * 60_000;

/** Records that only describe files, and many that never name one. */
const withoutFiles = new Set(['files', 'videos', 'clicks', 'audio contents']);

/** Only tasks have results, and pictures with boxes to tick or to write in. */
const hasResults = /"\w*(Task|Choice|Question)\w*":\{|"(checkbox|inputbox)Contents":\[\{/;

/** Files are looked for by their ids, whoever names them: what any record still knows is never taken for unused. */
const fileIds = /(?<![\da-f])[\da-f]{24}(?![\da-f])/g;
export const idsIn = (text: string) => text.match(fileIds) ?? [];

/** Reading everything takes seconds in a large organisation. Each step of it is short, so that others can be served in between. */
type Count<T> = Generator<unknown, T, void>;

/** The end of the count; others are served meanwhile. */
export async function inSteps<T>(count: Count<T>): Promise<T> {
  for (;;) {
    const step = count.next();
    if (step.done) return step.value;
    await new Promise((resolve) => setImmediate(resolve));
  }
}

/** Where the stored files belong, and what they take up. */
export class FileUsage {
  private readonly boards;
  private readonly files;
  private readonly learningPaths;
  /** Ids of files that go unless somebody needs them. */
  private readonly doubtful = new Set<string>();

  constructor(private readonly store: Store) {
    this.boards = new Boards(store);
    this.files = store.records<StoredFile>('files');
    this.learningPaths = new LearningPaths(store);
  }

  *statistics(): Count<StorageStatisticsRecord> {
    const { used, deleted, imageSets } = yield* this.places();
    const sizes = new Map(
      [...Object.values(kindNames), 'ImageSets'].map((dataName) => [
        dataName,
        { dataName, usedFilesSize: 0, deletedFilesSize: 0, unusedFilesSize: 0 },
      ]),
    );
    for (const { id, kind, size } of this.files.all()) {
      const sum = sizes.get(imageSets.has(id) ? 'ImageSets' : kindNames[kind]);
      if (sum) sum[used.has(id) ? 'usedFilesSize' : deleted.has(id) ? 'deletedFilesSize' : 'unusedFilesSize'] += size;
    }
    return { createdAt: new Date().toISOString(), storageLimit: 0, dataSizes: [...sizes.values()] };
  }

  /** The largest panels first; those without files are left out. */
  *ofPanels(): Count<StorageUsage> {
    const { boards } = this;
    const all = new Map(this.files.all().map((file) => [file.id, file]));
    const usageOf = (ids: Iterable<string>) => byType([...new Set(ids)].flatMap((id) => all.get(id) ?? []));
    const usages: Record<'panels' | 'deletedPanels', PanelStorage[]> = { panels: [], deletedPanels: [] };
    for (const kind of ['panels', 'deletedPanels'] as const) {
      for (const id of boards[kind].ids()) {
        const panel = boards[kind].get(id);
        if (panel) usages[kind].push(panelStorage(panel, usageOf(this.filesOf(panel)), boards.pages.get(panel.id)?.pages ?? [], usageOf));
        yield;
      }
    }
    const panels = usages.panels.filter(hasFiles).sort(largestFirst);
    const deletedPanels = usages.deletedPanels.filter(hasFiles).sort(largestFirst);
    const isNeeded = yield* this.needed();
    const unusedFiles = usageOf([...all.keys()].filter((id) => !isNeeded(id)));
    return {
      panels,
      totalPanelFilesSize: total(panels.map(({ totalPanelSize }) => totalPanelSize)),
      unusedFiles,
      totalUnusedFilesSize: sizeOf(unusedFiles),
      deletedPanels,
      totalDeletedPanelFilesSize: total(deletedPanels.map(({ totalPanelSize }) => totalPanelSize)),
    };
  }

  /**
   * Removes a deleted panel for good, with what lies on the boards behind it. Its files go with the next `removeUnused`, unless
   * somebody else needs them.
   */
  removePanel(panel: StoredPanel): void {
    const { deletedPanels, panels, pages, viewEntries } = this.boards;
    this.store.transaction(() => {
      const boards = this.boardsBehind(panel);
      const behind = [...boards].flatMap((gridId) => panels.where('parentGridId', gridId));
      const isLinked = ({ id }: StoredPanel) => panels.where('linkedPanelId', id).some((link) => !boards.has(link.parentGridId));
      for (const each of [panel, ...behind.filter((each) => !isLinked(each))]) {
        for (const id of [...this.filesOf(each), ...idsIn(JSON.stringify(pages.get(each.id) ?? {}))]) this.doubtful.add(id);
        for (const records of [deletedPanels, panels, pages]) records.remove(each.id);
        this.boards.leaveBoardOf(each); // it may have to stay for another one that shows it
      }
      for (const gridId of boards) for (const { id } of viewEntries.where('targetGridId', gridId)) viewEntries.remove(id);
    });
  }

  /** Nobody can bring them back once the panel has gone; but others may still need some, and learning paths. */
  private boardsBehind({ id, navigationGridId }: StoredPanel): ReadonlySet<number> {
    const { boards } = this;
    const isShared = boards.deletedPanels.where('navigationGridId', navigationGridId ?? 0).some((other) => other.id !== id);
    if (!navigationGridId || isShared) return new Set();
    // Links and views among themselves keep none of them.
    let going = new Set(boards.gridsBelow(navigationGridId));
    for (let count = Infinity; going.size < count;) {
      count = going.size;
      going = new Set([...going].filter((gridId) => boards.isLeft(gridId, going)));
    }
    const ids = new Set([...going].flatMap((gridId) => boards.panels.where('parentGridId', gridId)).map((each) => String(each.id)));
    const isLearned = this.learningPaths.withUnit((unit) => unit.referenceType !== 'learningpath' && ids.has(unit.referenceId)).length > 0;
    return isLearned ? new Set() : going;
  }

  /** What a panel names beside its pages. The sound behind them has a record of its own. */
  private filesOf(panel: StoredPanel): string[] {
    return idsIn(JSON.stringify([panel, this.boards.ownRecords.audios.get(panel.settings.backgroundAudio ?? 0)]));
  }

  /** It goes with the next `removeUnused`, unless somebody needs it. */
  doubt(id: string): void {
    this.doubtful.add(id);
  }

  /** All that nobody needs go with the next `removeUnused`. */
  doubtAll(): void {
    for (const id of this.files.ids()) this.doubtful.add(id);
  }

  async removeUnused(): Promise<void> {
    while (this.doubtful.size) {
      const ids = [...this.doubtful];
      this.doubtful.clear();
      const isNeeded = await inSteps(this.needed()); // no request is served between its end and this
      const unused = ids.filter((each) => !isNeeded(each));
      this.store.transaction(() => unused.forEach((id) => this.files.remove(id)));
      for (const id of unused) this.remove(id);
    }
  }

  private remove(id: string): void {
    for (const end of ['', '.small', '.stream']) rmSync(filePath(this.store, id) + end, { recursive: true, force: true });
  }

  private *needed(): Count<(id: string) => boolean> {
    const { used, deleted } = yield* this.places();
    return (id) => used.has(id) || deleted.has(id);
  }

  private *places(): Count<Places> {
    const deletedPanels = new Set(this.boards.deletedPanels.ids());
    const [deleted, imageSets] = [new Set<string>(), new Set<string>()];
    const used = new Set(this.files.all().flatMap(({ id, uploadedAt }) => (Date.now() - Date.parse(uploadedAt) < UPLOAD_TIME ? id : [])));
    const audios = new Map<string, string[]>();
    for (const records of this.store.texts()) {
      yield;
      for (const { kind, id, data } of records) {
        // Of the sounds behind pages only those count that a panel names: replaced ones stay stored. They are read before panels.
        if (kind === 'audio contents') audios.set(String(id), idsIn(data));
        // Contents outlive their pages for the sake of results.
        if (withoutFiles.has(kind) || (kind === 'contents' && !hasResults.test(data))) continue;
        const isDeleted = kind === 'deleted panels' || (kind === 'pages' && deletedPanels.has(Number(id)));
        const ofAudios = [...data.matchAll(/"backgroundAudio":(\d+)/g)].flatMap(([, audioId = '']) => audios.get(audioId) ?? []);
        for (const fileId of [...idsIn(data), ...ofAudios]) {
          (isDeleted ? deleted : used).add(fileId);
          if (kind.startsWith('image sets')) imageSets.add(fileId);
        }
      }
    }
    return { used, deleted, imageSets };
  }
}

function panelStorage(
  panel: StoredPanel,
  files: FileTypeUsage[],
  pageRecords: readonly unknown[],
  usageOf: (ids: Iterable<string>) => FileTypeUsage[],
): PanelStorage {
  const pages = pageRecords.map((page) => {
    const pageFiles = usageOf(idsIn(JSON.stringify(page)));
    return { files: pageFiles, totalPageSize: sizeOf(pageFiles) };
  });
  const totalPanelFilesSize = sizeOf(files);
  const totalPageFilesSize = total(pages.map(({ totalPageSize }) => totalPageSize));
  const { id: panelId, name, parentGridId } = panel;
  const totalPanelSize = totalPanelFilesSize + totalPageFilesSize;
  return { name, files, totalPanelFilesSize, pages, totalPageFilesSize, totalPanelSize, panelId, parentGridId };
}

function byType(files: StoredFile[]): FileTypeUsage[] {
  return Object.entries(typeNames).flatMap(([kind, type]) => {
    const ofKind = files.filter((file) => file.kind === kind).map(({ name, extension, size }) => ({ name: `${name}.${extension}`, size }));
    return ofKind.length ? { type, files: ofKind, size: total(ofKind.map(({ size }) => size)) } : [];
  });
}

const total = (sizes: number[]) => sizes.reduce((sum, size) => sum + size, 0);
const sizeOf = (usages: readonly FileTypeUsage[]) => total(usages.map(({ size }) => size));
const hasFiles = ({ files, pages }: PanelStorage) => files.length > 0 || pages.some((page) => page.files.length);
const largestFirst = (a: PanelStorage, b: PanelStorage) => b.totalPanelSize - a.totalPanelSize;
