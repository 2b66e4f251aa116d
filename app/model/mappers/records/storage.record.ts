export interface StorageStatisticsRecord {
  /** Date text. */
  createdAt: string;
  /** Whole gigabytes; 0 or less: no limit. */
  storageLimit: number;
  dataSizes: { dataName: string; usedFilesSize: number; deletedFilesSize: number; unusedFilesSize: number }[];
}
