/*
 * Runs the summary against fake requests and plays the service by hand. Answers have to be given
 * in the order in which the component asks: its first read, the figures known before counting, the
 * POST, then the polls until newer figures come.
 */
import { TestBed } from '@angular/core/testing';
import type { StorageStatisticsRecord } from '../../model/mappers/records/storage.record';
import { fakeServices } from '../../testing/core-service';
import { StorageSummaryComponent } from './storage-summary.component';

const url = 'http://core/storage-statistics';
const countedAt = (minute: number, usedFilesSize: number): StorageStatisticsRecord => ({
  createdAt: `2026-03-01T14:0${minute}:00`,
  storageLimit: 100,
  dataSizes: [{ dataName: 'Bilder', usedFilesSize, deletedFilesSize: 0, unusedFilesSize: 0 }],
});

function setup() {
  const requests = fakeServices();
  const fixture = TestBed.createComponent(StorageSummaryComponent);
  const page = fixture.nativeElement as HTMLElement;
  const text = () => {
    fixture.detectChanges();
    return page.textContent.replace(/\s+/g, ' ');
  };
  // Rendering on every try lets the component send what is due; expectOne throws until then, and
  // waitFor tries again. Five seconds leave room for the one-second pause between polls.
  const nextRequest = (method: string) => vi.waitFor(() => (text(), requests.expectOne({ method, url })), { timeout: 5000 });
  return {
    page,
    shows: (words: string) => vi.waitFor(() => expect(text()).toContain(words)),
    /** Nothing: the service has never counted. */
    answer: async (record?: StorageStatisticsRecord) =>
      (await nextRequest('GET')).flush(record ?? null, record ? {} : { status: 404, statusText: 'Not Found' }),
    startCounting: async () => (await nextRequest('POST')).flush(null),
  };
}

it('has the storage counted when nobody has yet, and says how much of it is taken', async () => {
  const { answer, startCounting, shows } = setup();
  await answer();
  await answer(); // what was known before
  await startCounting();
  await answer();
  // An empty part still has a scale of 1, so the total is 1024³ - 2 + 1 + 1, exactly 1 GB.
  await answer(countedAt(1, 1024 ** 3 - 2));
  await shows('Speicherplatz (1 GB/100 GB)');
  await shows('Stand: 01.03.2026 14:01 Uhr');
});

it('waits for figures that are newer than those it has', async () => {
  const { page, answer, startCounting, shows } = setup();
  await answer(countedAt(1, 1000));
  await shows('14:01');
  page.querySelector<HTMLElement>('button')!.click();
  await answer(countedAt(1, 1000));
  await startCounting();
  // Counted at the same minute as the known figures, so it is passed over and another poll
  // follows.
  await answer(countedAt(1, 1000));
  await answer(countedAt(2, 2000));
  await shows('14:02');
});
