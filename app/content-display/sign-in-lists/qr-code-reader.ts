import type { BarcodeDetector } from 'barcode-detector/ponyfill';
import { type Observable, defer, exhaustMap, filter, map, switchMap, timer } from 'rxjs';

type Detector = Pick<BarcodeDetector, 'detect'>;

/** Milliseconds between two looks at the picture. */
const PAUSE = 100;

/** The texts of the QR codes that are held before the camera, again and again. Fails when codes can't be read at all. */
export function readQrCodes(video: HTMLVideoElement): Observable<string> {
  return defer(createDetector).pipe(
    switchMap((detector) => timer(0, PAUSE).pipe(exhaustMap(() => detect(detector, video)))),
    map(([code]) => code?.rawValue),
    filter((text) => !!text),
  );
}

/** Before the first picture there is nothing to look at. */
async function detect(detector: Detector, video: HTMLVideoElement): ReturnType<Detector['detect']> {
  return video.readyState < video.HAVE_CURRENT_DATA ? [] : detector.detect(video);
}

/** The browser's own, where it has one that knows QR codes. */
async function createDetector(): Promise<Detector> {
  const options = { formats: ['qr_code' as const] };
  const { BarcodeDetector: Native } = globalThis as { BarcodeDetector?: typeof BarcodeDetector };
  if (Native && (await Native.getSupportedFormats()).includes('qr_code')) return new Native(options);

  const { BarcodeDetector, prepareZXingModule, purgeZXingModule } = await import('barcode-detector/ponyfill');
  try {
    await prepareZXingModule({ overrides: { locateFile }, fireImmediately: true });
  } catch (error) {
    purgeZXingModule(); // or the next try would get the same failure
    throw error;
  }
  return new BarcodeDetector(options);
}

/** Left to itself the detector fetches its program from a foreign host. */
function locateFile(name: string): string {
  return new URL(`assets/lib/zxing/${name}`, document.baseURI).href;
}
