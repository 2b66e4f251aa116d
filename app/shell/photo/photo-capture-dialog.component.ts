import { ChangeDetectionStrategy, Component, computed, DestroyRef, type ElementRef, inject, signal, viewChild } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';
import { Select } from 'primeng/select';
import { injectDialog } from '../../core/dialogs/dialogs';
import { showFailure } from '../../core/dialogs/toast/request-failure';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { DialogFrameComponent } from '../dialog/dialog-frame.component';
import { CAMERA_KEY, CameraSession, listCameras } from './camera-session';
import { DEFAULT_PHOTO_NAME, TypedPhotoName, photoName } from './photo-name';
import { protectChanges } from '../../core/dialogs/unsaved-changes';

/** Seconds between the click and the shot. */
const COUNTDOWN = 3;

/** Takes a photo with a camera of this machine. */
@Component({
  selector: 'frontend-photo-capture-dialog',
  imports: [Button, DialogFrameComponent, FormsModule, InputText, Select],
  templateUrl: './photo-capture-dialog.component.html',
  styleUrl: './photo-capture-dialog.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PhotoCaptureDialogComponent {
  private readonly destroyRef = inject(DestroyRef);
  private readonly dialog = injectDialog<undefined, File>();
  private readonly toastService = inject(ToastService);

  /** False until people have allowed the camera. */
  protected readonly hasPermission = signal(false);
  protected readonly cameras = signal<readonly MediaDeviceInfo[]>([]);
  protected readonly selectedCamera = signal('');
  protected readonly preview = signal<MediaStream | null>(null);
  protected readonly secondsLeft = signal<number | undefined>(undefined);
  protected readonly photo = signal<File | undefined>(undefined);
  /** Shows the photo in place of the preview. */
  protected readonly isCaptured = signal(false);
  protected readonly fileName = inject(TypedPhotoName).text;
  protected readonly photoUrl = signal<string | undefined>(undefined);
  protected readonly isCountingDown = computed(() => this.secondsLeft() !== undefined);

  private readonly video = viewChild<ElementRef<HTMLVideoElement>>('video');
  private readonly session = new CameraSession();
  private countdown?: ReturnType<typeof setInterval>;

  constructor() {
    protectChanges(() => !!this.photo());
    this.destroyRef.onDestroy(() => {
      this.stopCountdown();
      this.session.end();
      this.setPhoto(undefined);
    });
    void this.start();
  }

  protected async selectCamera(deviceId: string): Promise<void> {
    localStorage.setItem(CAMERA_KEY, deviceId);
    this.selectedCamera.set(deviceId);
    await this.startPreview();
  }

  protected startCountdown(): void {
    this.isCaptured.set(false);
    this.secondsLeft.set(COUNTDOWN);
    this.countdown = setInterval(() => {
      const secondsLeft = (this.secondsLeft() ?? 0) - 1;
      if (secondsLeft > 0) {
        this.secondsLeft.set(secondsLeft);
        return;
      }
      this.stopCountdown();
      void this.capture();
    }, 1000);
  }

  protected apply(): void {
    const photo = this.photo();
    if (photo) this.dialog.close(new File([photo], photoName(this.fileName()), { type: photo.type }));
  }

  private async start(): Promise<void> {
    const access = await this.session.open().catch(() => undefined);
    this.hasPermission.set(!!access);
    if (!access) return;
    const cameras = await listCameras(localStorage.getItem(CAMERA_KEY));
    this.session.stop(access); // tablets open one camera at a time
    this.cameras.set(cameras);
    this.selectedCamera.set(cameras[0]?.deviceId ?? '');
    if (cameras.length) await this.startPreview();
  }

  private async startPreview(): Promise<void> {
    const { session } = this;
    const deviceId = this.selectedCamera();
    const shown = this.preview();
    if (shown) session.stop(shown);
    this.preview.set(null);
    try {
      const stream = await session.open(deviceId);
      // Meanwhile another camera was chosen.
      if (deviceId !== this.selectedCamera()) session.stop(stream);
      else this.preview.set(stream);
    } catch (error) {
      console.error('Error accessing webcam:', error);
      if (this.destroyRef.destroyed || deviceId !== this.selectedCamera()) return;
      showFailure(this.toastService, 'Diese Kamera zeigt kein Bild. Vielleicht benutzt sie gerade ein anderes Programm.', error);
    }
  }

  /** Without a frame there is nothing to take; an earlier photo stays. */
  private async capture(): Promise<void> {
    const video = this.video()?.nativeElement;
    if (!video?.videoWidth) return;
    const canvas = document.createElement('canvas');
    canvas.width = video.videoWidth;
    canvas.height = video.videoHeight;
    const context = canvas.getContext('2d');
    if (!context) return;
    context.drawImage(video, 0, 0);
    const blob = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, 'image/png'));
    if (!blob || this.destroyRef.destroyed) return;
    this.setPhoto(new File([blob], DEFAULT_PHOTO_NAME, { type: 'image/png' }));
    this.isCaptured.set(true);
  }

  private setPhoto(photo: File | undefined): void {
    const lastUrl = this.photoUrl();
    if (lastUrl) URL.revokeObjectURL(lastUrl);
    this.photo.set(photo);
    this.photoUrl.set(photo && URL.createObjectURL(photo));
  }

  private stopCountdown(): void {
    clearInterval(this.countdown);
    this.secondsLeft.set(undefined);
  }
}
