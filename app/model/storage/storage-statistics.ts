/** How much storage the system takes, as it was when somebody last had it counted. */
export interface StorageStatistics {
  readonly createdAt: Date;
  /** Whole gigabytes; 0 or less: no limit. */
  readonly limit: number;
  readonly dataSizes: readonly StorageDataSize[];
}

/** Bytes of one kind of file. */
export interface StorageDataSize {
  readonly name: string;
  readonly usedFileSize: number;
  readonly deletedFileSize: number;
  readonly unusedFileSize: number;
}
