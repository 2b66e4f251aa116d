/*
 * Checks what `AdminService` makes of the raw answers of its two backends: units, dates,
 * translated actions and click records without repetitions. Requests stay open in the testing
 * controller until a test flushes them, so a call comes first, then its answer, then the
 * expectation.
 */
import { HttpTestingController } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideHttp } from '../../../testing/provide-http';
import { AdminService } from './admin.service';

describe('AdminService', () => {
  let http: HttpTestingController;
  let admin: AdminService;

  beforeEach(() => {
    TestBed.configureTestingModule({ providers: provideHttp() });
    http = TestBed.inject(HttpTestingController);
    admin = TestBed.inject(AdminService);
  });

  // 1000 keeps its unit because only larger values are divided. 1536000 may come as text and
  // becomes 1.536, rounded to 1.54. 2e15 needs five divisions, one more than the units reach, and
  // gives "0 B".
  it.each([
    [1000, '1000 B'],
    [1001, '1 kB'],
    ['1536000', '1.54 MB'],
    [2.5e12, '2.5 TB'],
    [2e15, '0 B'],
  ])('writes %s bytes as %s', (bytes, text) => {
    expect(admin.findUnity(bytes)).toBe(text);
  });

  it('knows terminals that never asked for anything', () => {
    const accesses: unknown[] = [];
    admin.getDevices().subscribe((terminals) => accesses.push(...terminals.map(({ lastAccessAt }) => lastAccessAt)));
    const registeredAt = '2025-01-02T03:04:05Z';
    http
      .expectOne('/admin/devices')
      .flush([{ registeredAt, lastAccessAt: '0001-01-01T00:00:00' }, { registeredAt }, { registeredAt, lastAccessAt: registeredAt }]);
    expect(accesses).toEqual([undefined, undefined, new Date(registeredAt)]);
  });

  // With sub-levels the first record of panel 1 gives way to the later one, and panel 2 goes
  // because it links to the listed panel 1.
  it.each([
    [true, [{ id: 1, name: 'later' }]],
    [false, [{ id: 1 }, { id: 2, linkedPanelId: 1 }, { id: 1, name: 'later' }]],
  ])('reads clicks with sub-levels: %s', async (includeSubLevels, expected) => {
    // Not awaited yet: the promise settles only after the flush below, but the request is already
    // open.
    const clicks = admin.getAllClicksStatics(5, includeSubLevels, new Date(2024, 4, 1, 10), new Date(2024, 4, 2));
    http
      .expectOne(
        `/core/statistics/clicks/5?includeSubLevels=${includeSubLevels}&startTime=2024-05-01T10:00:00.000Z&endTime=2024-05-02T00:00:00.000Z`,
      )
      .flush([{ id: 1 }, { id: 2, linkedPanelId: 1 }, { id: 1, name: 'later' }]);
    expect(await clicks).toEqual(expected);
  });

  it('counts clicks in local time', () => {
    // -120 minutes means two hours ahead of universal time, so 08:00Z is written as 10:00.
    vi.spyOn(Date.prototype, 'getTimezoneOffset').mockReturnValue(-120);
    expect(admin.getLocalISOString(new Date('2024-05-01T08:00:00Z'))).toBe('2024-05-01T10:00:00.000Z');
    vi.restoreAllMocks();
  });

  it('translates what terminals did, and keeps what it does not know', () => {
    const actions: string[] = [];
    admin.getDevicesActionsLogs('t').subscribe((logs) => actions.push(...logs.map(({ action }) => action)));
    http.expectOne('/admin/devices/t/device-actions').flush([{ action: 'Registration' }, { action: 'Dance' }]);
    expect(actions).toEqual(['Registrierung', 'Dance']);
  });
});
