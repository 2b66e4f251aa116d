import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  type ElementRef,
  NgZone,
  effect,
  inject,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { FormsModule } from '@angular/forms';
import { Select } from 'primeng/select';
import { CAMERA_KEY, CameraSession, listCameras } from '../../shell/photo/camera-session';
import { readQrCodes } from './qr-code-reader';

const problems = {
  refused: 'Um diese Funktion zu nutzen, braucht Dadez Zugang zu Ihrer Webcam',
  missing: 'Es wurden keine Webcams gefunden',
  unavailable: 'Die Webcam ist gerade nicht verfügbar. Vielleicht benutzt sie ein anderes Programm.',
  unreadable: 'Der Scanner konnte nicht geladen werden',
};

/** Shows a camera's picture and reads the QR codes in it. The camera runs as long as this component exists. */
@Component({
  selector: 'frontend-qr-scanner',
  imports: [FormsModule, Select],
  templateUrl: './qr-scanner.component.html',
  styleUrl: './qr-scanner.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class QrScannerComponent {
  private readonly zone = inject(NgZone);

  /** The text of a code; comes again and again while the code is held before the camera. */
  readonly scanned = output<string>();

  protected readonly problems = problems;
  protected readonly problem = signal<keyof typeof problems | undefined>(undefined);
  protected readonly availableDevices = signal<readonly MediaDeviceInfo[]>([]);
  protected readonly selectedDeviceId = signal<string | undefined>(undefined);
  /** Absent until access to a camera is granted. */
  protected readonly picture = signal<MediaStream | undefined>(undefined);
  /** People find their way with their card as before a mirror, unless the camera looks away from them. */
  protected readonly isMirrored = signal(true);

  private readonly video = viewChild<ElementRef<HTMLVideoElement>>('video');
  private session = new CameraSession();
  private chosenDeviceId = localStorage.getItem(CAMERA_KEY);

  constructor() {
    inject(DestroyRef).onDestroy(() => this.session.end());
    effect((onCleanup) => {
      const video = this.video()?.nativeElement;
      if (!video) return;
      const reading = this.zone.runOutsideAngular(() =>
        readQrCodes(video).subscribe({
          next: (text) => this.zone.run(() => this.take(text)),
          error: (error: unknown) => this.zone.run(() => this.giveUp('unreadable', error)),
        }),
      );
      onCleanup(() => reading.unsubscribe());
    });
    void this.start();
  }

  protected async start(): Promise<void> {
    this.session.end();
    const session = (this.session = new CameraSession());
    this.problem.set(undefined);
    this.picture.set(undefined);
    try {
      const picture = await openCamera(session, this.chosenDeviceId);
      const cameras = await listCameras(null);
      if (session !== this.session) return;
      const [track] = picture.getVideoTracks();
      const { deviceId, facingMode } = track.getSettings();
      // Somebody has unplugged the camera, or taken back the permission.
      track.addEventListener('ended', () => session === this.session && this.giveUp('unavailable'));
      this.availableDevices.set(cameras);
      this.selectedDeviceId.set(deviceId);
      this.isMirrored.set(facingMode !== 'environment');
      this.picture.set(picture);
    } catch (error) {
      if (session === this.session) this.giveUp(problemOf(error), error);
    }
  }

  protected saveChanges(deviceId: string): void {
    this.chosenDeviceId = deviceId;
    void this.start();
  }

  /** Whoever comes next begins with a camera that has read a card, not with one that somebody has tried in vain. */
  private take(text: string): void {
    const deviceId = this.selectedDeviceId();
    if (deviceId && deviceId === this.chosenDeviceId) localStorage.setItem(CAMERA_KEY, deviceId);
    this.scanned.emit(text);
  }

  private giveUp(problem: keyof typeof problems, error?: unknown): void {
    console.error(`No QR codes can be scanned: ${problem}`, error);
    this.session.end();
    this.picture.set(undefined);
    this.problem.set(problem);
  }
}

/** The camera chosen last. When that one is gone or busy, any other will do. */
async function openCamera(session: CameraSession, savedDeviceId: string | null): Promise<MediaStream> {
  if (!savedDeviceId) return session.open();
  try {
    return await session.open(savedDeviceId);
  } catch (error) {
    if (problemOf(error) === 'refused') throw error;
    return session.open();
  }
}

function problemOf(error: unknown): keyof typeof problems {
  switch ((error as Error).name) {
    case 'NotAllowedError':
    case 'SecurityError':
    case 'TypeError': // pages without encryption have no cameras at all
      return 'refused';
    case 'NotFoundError':
      return 'missing';
    default:
      return 'unavailable';
  }
}
