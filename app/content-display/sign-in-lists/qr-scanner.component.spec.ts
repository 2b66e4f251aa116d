/*
 * Runs the scanner component against fake cameras and a fake detector, to check which camera is
 * opened, what is said on failure and when a choice is remembered. A saved camera must be stored
 * before the setup, because the component reads it on creation and starts at once. Opening and
 * reading are asynchronous, so the tests wait for a scan or an alert before they look further.
 */
import { TestBed } from '@angular/core/testing';
import { replaceMembers } from '../../testing/replace-members';
import { QrScannerComponent } from './qr-scanner.component';

/** A machine with these cameras; each answers with itself or with the name of an error. */
function setup(cameras: Record<string, string | undefined>) {
  const running = new Set<string>();
  const getUserMedia = async ({ video }: { video: true | { deviceId: { exact: string } } }) => {
    const names = Object.keys(cameras);
    // Without a wanted device the first working camera answers, or else the first one with its
    // error; with no cameras the name is undefined, which ends in NotFoundError.
    const name = video === true ? (names.find((camera) => !cameras[camera]) ?? names[0]) : video.deviceId.exact;
    const error = name in cameras ? cameras[name] : video === true ? 'NotFoundError' : 'OverconstrainedError';
    if (error) throw new DOMException('', error);
    running.add(name);
    const track = { stop: () => running.delete(name), getSettings: () => ({ deviceId: name }), addEventListener: () => undefined };
    return { getTracks: () => [track], getVideoTracks: () => [track] };
  };
  const enumerateDevices = async () => Object.keys(cameras).map((deviceId) => ({ kind: 'videoinput', deviceId, label: deviceId }));
  replaceMembers(navigator, { mediaDevices: { getUserMedia, enumerateDevices } });

  vi.stubGlobal(
    'BarcodeDetector',
    class {
      static getSupportedFormats = async () => ['qr_code'];
      detect = async () => [{ rawValue: 'a card' }];
    },
  );
  // Below HAVE_CURRENT_DATA (2) the reader returns no codes, so without a value such as 4 nothing
  // would be scanned.
  vi.spyOn(HTMLMediaElement.prototype, 'readyState', 'get').mockReturnValue(4);

  const fixture = TestBed.createComponent(QrScannerComponent);
  fixture.autoDetectChanges();
  const scanned = vi.fn();
  fixture.componentInstance.scanned.subscribe(scanned);
  return { fixture, running, scanned, element: fixture.nativeElement as HTMLElement };
}

// An unknown saved device gives OverconstrainedError and a busy one NotReadableError; both count
// as unavailable rather than refused, so another camera is opened instead.
it.each([
  { saved: 'b', cameras: { a: undefined, b: undefined }, taken: 'b' },
  { saved: 'unplugged', cameras: { a: undefined, b: undefined }, taken: 'a' },
  { saved: 'b', cameras: { a: undefined, b: 'NotReadableError' }, taken: 'a' },
])('scans with camera $taken where $saved was chosen last, and stops it in the end', async ({ saved, cameras, taken }) => {
  localStorage.setItem('savedCam', saved);
  const { fixture, running, scanned } = setup(cameras);
  await vi.waitFor(() => expect(scanned).toHaveBeenCalledWith('a card'));
  expect([...running]).toEqual([taken]);
  fixture.destroy();
  expect([...running]).toEqual([]);
});

it.each([
  { cameras: { a: 'NotAllowedError' }, told: 'braucht Dadez Zugang zu Ihrer Webcam' },
  { cameras: {}, told: 'Es wurden keine Webcams gefunden' },
  { cameras: { a: 'NotReadableError' }, told: 'Die Webcam ist gerade nicht verfügbar' },
])('says "$told" and tries again on demand', async ({ cameras, told }: { cameras: Record<string, string | undefined>; told: string }) => {
  const { element, scanned } = setup(cameras);
  await vi.waitFor(() => expect(element.querySelector('[role=alert]')?.textContent).toContain(told));
  // The fakes read this same object at each call, so the retry finds a working camera, even where
  // there was none.
  cameras['a'] = undefined;
  element.querySelector('button')!.click();
  await vi.waitFor(() => expect(scanned).toHaveBeenCalled());
});

it('leaves a camera that somebody has chosen to the next one only when it has read a card', async () => {
  localStorage.setItem('savedCam', 'a');
  const { fixture, scanned } = setup({ a: undefined, b: undefined });
  await vi.waitFor(() => expect(scanned).toHaveBeenCalled());
  fixture.componentInstance['saveChanges']('b');
  // Choosing only restarts the camera; the new one is stored when a code is read from it, which
  // can't happen before this synchronous check.
  expect(localStorage.getItem('savedCam')).toBe('a');
  await vi.waitFor(() => expect(localStorage.getItem('savedCam')).toBe('b'));
});
