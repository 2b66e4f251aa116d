import type { StorageDataSize, StorageStatistics } from '../../model/storage/storage-statistics';

/** A part of a meter, and its line beside it. */
export interface MeterItem {
  label: string;
  /** Bytes. */
  value: number;
  color: string;
}

export interface StorageMeter {
  items: MeterItem[];
  /** Bytes that fill the meter. */
  scale: number;
}

export interface StorageMeters {
  /** Bytes of all files. */
  total: number;
  /** Whole gigabytes; absent: no limit. */
  limit?: number;
  all: StorageMeter;
  used: StorageMeter;
  deleted: StorageMeter;
  unused: StorageMeter;
}

const GIGABYTE = 1024 ** 3;

/** For files in use, and paler for those that are on their way out. */
const colors: Record<string, [string, string]> = {
  Audios: ['#ec7063', '#f5b7b1'],
  Bilder: ['#f4d03f', '#f9e79f'],
  Dokumente: ['#a569bd', '#d2b4de'],
  Html: ['#58d68d', '#abebc6'],
  PDFs: ['#cd6155', '#e6b0aa'],
  Videos: ['#5499c7', '#a9cce3'],
  ImageSets: ['#DD753C', '#EFBC9F'],
};
const unknownColors: [string, string] = ['#7f8c8d', '#bfc9ca'];
const labels: Record<string, string> = { ImageSets: 'Piktogrammsets' };

export function storageMeters({ dataSizes, limit }: StorageStatistics): StorageMeters {
  const sum = (sizeOf: (size: StorageDataSize) => number) => dataSizes.reduce((total, size) => total + sizeOf(size), 0);
  const meter = (sizeOf: (size: StorageDataSize) => number, shade: 0 | 1): StorageMeter => ({
    items: dataSizes.map((size) => ({
      label: labels[size.name] ?? size.name,
      value: sizeOf(size),
      color: (colors[size.name] ?? unknownColors)[shade],
    })),
    // A meter without a scale couldn't be drawn.
    scale: Math.max(1, sum(sizeOf)),
  });
  const used = meter(({ usedFileSize }) => usedFileSize, 0);
  const deleted = meter(({ deletedFileSize }) => deletedFileSize, 1);
  const unused = meter(({ unusedFileSize }) => unusedFileSize, 1);
  const total = used.scale + deleted.scale + unused.scale;
  const items = [
    { label: 'In Benutzung', value: sum(({ usedFileSize }) => usedFileSize), color: '#3498db' },
    { label: 'Im Papierkorb', value: sum(({ deletedFileSize }) => deletedFileSize), color: '#99a3a4' },
    { label: 'Ungenutzte Dateien', value: sum(({ unusedFileSize }) => unusedFileSize), color: '#f9e79f' },
  ];
  const knownLimit = limit > 0 ? limit : undefined;
  return { total, limit: knownLimit, all: { items, scale: knownLimit ? knownLimit * GIGABYTE : total }, used, deleted, unused };
}
