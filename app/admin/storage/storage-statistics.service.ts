import { Injectable, inject } from '@angular/core';
import { type Observable, map } from 'rxjs';
import { mapToVoid } from '../../core/platform/cache/map-to-void';
import { CoreHttpService } from '../../core/platform/http/core-http.service';
import type { StorageStatisticsRecord } from '../../model/mappers/records/storage.record';
import type { StorageStatistics } from '../../model/storage/storage-statistics';
import { readMoment } from '../../model/mappers/reading';

/** How much storage the files take. The service counts when it is asked to, and keeps what it found. */
@Injectable({ providedIn: 'root' })
export class StorageStatisticsService {
  private readonly coreHttpService = inject(CoreHttpService);

  /** Fails with 404 as long as nobody has had them counted. */
  getStorageStatistics(): Observable<StorageStatistics | undefined> {
    return this.coreHttpService.get<StorageStatisticsRecord | null>('storage-statistics').pipe(
      map(
        (record) =>
          record && {
            createdAt: readMoment(record.createdAt),
            limit: record.storageLimit ?? 0,
            dataSizes: record.dataSizes.map(({ dataName, usedFilesSize, deletedFilesSize, unusedFilesSize }) => ({
              name: dataName,
              usedFileSize: usedFilesSize,
              deletedFileSize: deletedFilesSize,
              unusedFileSize: unusedFilesSize,
            })),
          },
      ),
      map((statistics) => statistics ?? undefined),
    );
  }

  /** The figures can be read once they are there. */
  recalculateStorageStatistics(): Observable<void> {
    return this.coreHttpService.postData('storage-statistics', undefined).pipe(mapToVoid());
  }
}
