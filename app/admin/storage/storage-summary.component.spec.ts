import { TestBed } from '@angular/core/testing';
import type { HttpTestingController } from '@angular/common/http/testing';
import type { StorageStatisticsRecord } from '../../model/mappers/records/storage.record';
import { fakeServices } from '../../testing/core-service';
import { StorageSummaryComponent } from './storage-summary.component';

const url = 'http://core/storage-statistics';
const countedAt = (minute: number, usedFilesSize: number, storageLimit = 0): StorageStatisticsRecord => ({
  createdAt: `2026-03-01T14:0${minute}:00`,
  storageLimit,
  dataSizes: [{ dataName: 'Bilder', usedFilesSize, deletedFilesSize: 0, unusedFilesSize: 0 }],
});

async function setup() {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval', 'Date'] });
  const requests: HttpTestingController = fakeServices();
  const fixture = TestBed.createComponent(StorageSummaryComponent);
  const page = fixture.nativeElement as HTMLElement;
  const read = async (record: StorageStatisticsRecord | null) => {
    requests.expectOne({ method: 'GET', url }).flush(record, record ? {} : { status: 404, statusText: 'Not Found' });
    for (let step = 0; step < 5; step++) await Promise.resolve(); // the answer's way through the resource
    fixture.detectChanges();
    return page.textContent.replace(/\s+/g, ' ');
  };
  const recalculation = () => requests.expectOne({ method: 'POST', url });
  fixture.detectChanges();
  return { fixture, page, requests, read, recalculation };
}

it('has the storage counted when nobody has yet, and says how much of it is taken', async () => {
  const { read, recalculation } = await setup();
  await read(null);
  await read(null); // what was known before
  recalculation().flush(null);
  vi.advanceTimersByTime(0);
  await read(null);
  vi.advanceTimersByTime(1000);
  expect(await read(countedAt(1, 1024 ** 3 - 2, 100))).toMatch(/Speicherplatz \(1 GB\/100 GB\).*Stand: 01.03.2026 14:01 Uhr/);
});

it('waits for figures that are newer than those it has', async () => {
  const { page, read, recalculation } = await setup();
  await read(countedAt(1, 1000));
  page.querySelector<HTMLElement>('button')!.click();
  await read(countedAt(1, 1000));
  recalculation().flush(null);
  vi.advanceTimersByTime(0);
  expect(await read(countedAt(1, 1000))).toContain('14:01');
  vi.advanceTimersByTime(1000);
  expect(await read(countedAt(2, 2000))).toContain('14:02');
});
