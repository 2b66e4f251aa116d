/*
 * Records a video from a camera and a microphone and closes the dialog with it as a file. Once
 * access is granted the devices are listed and a preview opens; a countdown leads to the
 * recording, whose end yields a blob to be named and then applied or removed. Signals carry the
 * state to the template, while the methods share `stream`, `recorder` and one `timer`. Countdown
 * and recording use that timer in turn, so the first must clear it before the second sets it.
 */
import { ChangeDetectionStrategy, Component, DestroyRef, computed, inject, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';
import { Select } from 'primeng/select';
import { listMicrophones, rememberMicrophone } from '../../audio/recorder/microphones';
import { canRecordStreams, filmFormat, recordingName } from '../../audio/recorder/recording-format';
import { Dialogs, injectDialog } from '../../core/dialogs/dialogs';
import { showFailure } from '../../core/dialogs/toast/request-failure';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { protectChanges } from '../../core/dialogs/unsaved-changes';
import { DialogFrameComponent } from '../../shell/dialog/dialog-frame.component';
import { DialogComponent } from '../../shell/dialog/dialog.component';
import { CAMERA_KEY, CameraSession } from '../../shell/photo/camera-session';
import { type CaptureDevice, type Hindrance, hindranceOf, listVideoCameras } from './capture-devices';
import { UserPresence } from '../../core/session/activity/user-presence';

/** Seconds between the click and the first picture. */
const COUNTDOWN = 3;

/** Records a video with a camera and a microphone of this machine, and gives it as a file. */
@Component({
  selector: 'frontend-video-capture-dialog',
  imports: [Button, DialogComponent, DialogFrameComponent, FormsModule, InputText, Select],
  templateUrl: './video-capture-dialog.component.html',
  styleUrl: './video-capture-dialog.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class VideoCaptureDialogComponent {
  private readonly dialog = injectDialog<undefined, File>();
  private readonly dialogs = inject(Dialogs);
  private readonly toastService = inject(ToastService);

  protected readonly format = filmFormat();
  protected readonly canRecordStreams = canRecordStreams();
  protected readonly hasAccess = signal(false);
  protected readonly hindrance = signal<Hindrance | undefined>(undefined);
  protected readonly cameras = signal<readonly CaptureDevice[]>([]);
  protected readonly microphones = signal<readonly CaptureDevice[]>([]);
  protected readonly camera = signal('');
  /** Empty: the video has no sound. */
  protected readonly microphone = signal('');
  /** Without sound, which people would hear twice. */
  protected readonly preview = signal<MediaStream | null>(null);
  protected readonly secondsLeft = signal<number | undefined>(undefined);
  protected readonly isRecording = signal(false);
  private readonly seconds = signal(0);
  /**
   * 75 seconds become 1 and 15, shown as 01:15. Hours are not split off, so a full hour reads
   * 60:00.
   */
  protected readonly time = computed(() =>
    [Math.floor(this.seconds() / 60), this.seconds() % 60].map((part) => String(part).padStart(2, '0')).join(':'),
  );
  protected readonly recording = signal<{ content: Blob; address: string } | undefined>(undefined);
  protected readonly isNaming = signal(false);
  protected readonly fileName = signal('');
  /**
   * True from the countdown until the finished video is removed, which keeps `startCountdown` from
   * beginning a second recording over the first.
   */
  protected readonly isBusy = computed(() => this.isRecording() || this.secondsLeft() !== undefined || !!this.recording());

  private readonly session = new CameraSession();
  private stream?: MediaStream;
  private recorder?: MediaRecorder;
  private timer?: ReturnType<typeof setInterval>;
  private isClosed = false;

  constructor() {
    protectChanges(() => this.isRecording() || !!this.recording());
    // Whoever speaks touches nothing.
    inject(DestroyRef).onDestroy(inject(UserPresence).watch(() => this.isRecording()));
    // `isClosed` has to be set first: `discard` could otherwise ask for the camera again, and a
    // recorder that stops late would make an address that nobody revokes.
    inject(DestroyRef).onDestroy(() => {
      this.isClosed = true;
      clearInterval(this.timer);
      this.session.end();
      this.discard();
    });
    // A constructor cannot wait. `prepare` catches its own failures and shows them through
    // `hindrance`.
    void this.prepare();
  }

  /** Devices have names only once somebody has allowed them. */
  protected async prepare(): Promise<void> {
    this.hindrance.set(undefined);
    try {
      const access = await this.askForAccess();
      // Both lists are read while the stream is still open, because a browser may withhold the
      // labels once no device is in use.
      const [cameras, microphones] = [await listVideoCameras(), await listMicrophones()];
      // Some cameras serve only one at a time.
      this.session.stop(access);
      this.hasAccess.set(true);
      this.cameras.set(cameras);
      this.microphones.set(microphones);
      this.camera.set(cameras[0]?.deviceId ?? '');
      this.microphone.set(microphones[0]?.deviceId ?? '');
    } catch (error) {
      this.explain(error);
      return;
    }
    await this.startPreview();
  }

  /**
   * Both choices are stored, whichever has changed. `listVideoCameras` puts the saved camera
   * first, and `prepare` takes the first one.
   */
  protected async choose(device: 'camera' | 'microphone', deviceId: string): Promise<void> {
    this[device].set(deviceId);
    localStorage.setItem(CAMERA_KEY, this.camera());
    rememberMicrophone(this.microphone());
    await this.startPreview();
  }

  protected startCountdown(): void {
    if (this.isBusy() || !this.stream) return;
    this.secondsLeft.set(COUNTDOWN);
    this.timer = setInterval(() => {
      // Ticks once a second: after 3 come 2 and 1, and the third tick starts the recording instead
      // of showing 0.
      const secondsLeft = this.secondsLeft()! - 1;
      if (secondsLeft > 0) return this.secondsLeft.set(secondsLeft);
      // This must come before `record`, which puts its own interval into `timer`; the old one
      // could then no longer be cleared.
      this.endCountdown();
      this.record();
    }, 1000);
  }

  /**
   * Only asks the recorder to end. The video arrives later, through its `stop` event, in `finish`.
   */
  protected stop(): void {
    if (this.recorder?.state === 'recording') this.recorder.stop();
  }

  protected remove(): void {
    this.dialogs
      .confirm({ caption: 'Video entfernen', description: 'Soll das aufgenommene Video wirklich entfernt werden?' })
      .subscribe(() => this.discard());
  }

  /**
   * Revoking the address lets the browser free the blob. A file already given away by `apply` is
   * built from the blob itself and stays usable.
   */
  private discard(): void {
    const recording = this.recording();
    if (recording) URL.revokeObjectURL(recording.address);
    this.recording.set(undefined);
    this.seconds.set(0);
    // Its camera may have gone while it was recorded.
    if (recording && !this.isClosed && !this.stream) void this.prepare();
  }

  protected apply(): void {
    const recording = this.recording();
    if (!recording) return;
    const { format } = this;
    this.dialog.close(new File([recording.content], recordingName(this.fileName().trim(), format), { type: format.type }));
  }

  /** Where there is no microphone a video without sound is better than none. */
  private async askForAccess(): Promise<MediaStream> {
    try {
      return await this.session.open(undefined, true);
    } catch (error) {
      // Only a missing device is worth a second attempt with the camera alone. A refusal or an
      // occupied device goes on to `prepare`, which explains it.
      if (hindranceOf(error) !== 'missing') throw error;
      return this.session.open();
    }
  }

  private async startPreview(): Promise<void> {
    if (this.stream) this.session.stop(this.stream);
    this.stream = undefined;
    this.preview.set(null);
    this.hindrance.set(undefined);
    // Remembered for the comparison after the wait. A newer choice starts a preview of its own,
    // and neither the stream nor the error of the older one may overwrite it.
    const [camera, microphone] = [this.camera(), this.microphone()];
    try {
      // With `exact` the browser fails rather than taking another microphone. An empty id becomes
      // `false`, which asks for no sound.
      const stream = await this.session.open(camera, !!microphone && { deviceId: { exact: microphone } });
      // Meanwhile something else was chosen.
      if (camera !== this.camera() || microphone !== this.microphone()) return this.session.stop(stream);
      this.stream = stream;
      this.preview.set(new MediaStream(stream.getVideoTracks()));
      // Fires when the device itself goes away, not when a track is stopped by code. The stream is
      // passed along so that `lose` can recognise an outdated one.
      stream.getVideoTracks()[0]?.addEventListener('ended', () => this.lose(stream));
    } catch (error) {
      if (camera === this.camera() && microphone === this.microphone()) this.explain(error);
    }
  }

  private record(): void {
    const { stream } = this;
    if (!stream) return;
    const chunks: Blob[] = [];
    try {
      const { recorded, type } = this.format;
      const recorder = (this.recorder = new MediaRecorder(stream, { mimeType: recorded }));
      recorder.addEventListener('dataavailable', ({ data }) => data.size && chunks.push(data));
      // A recorder delivers its last data before `stop`, so the chunks are complete here.
      recorder.addEventListener('stop', () => this.finish(new Blob(chunks, { type })));
      recorder.start(1000);
    } catch (error) {
      // Not every browser records this format.
      return showFailure(this.toastService, 'Die Aufnahme kann nicht beginnen.', error);
    }
    this.isRecording.set(true);
    const start = performance.now();
    // Reckoned from the start instead of counted up, so late ticks cannot make the time drift.
    this.timer = setInterval(() => this.seconds.set(Math.floor((performance.now() - start) / 1000)), 250);
  }

  private finish(content: Blob): void {
    clearInterval(this.timer);
    this.isRecording.set(false);
    // A recording without data is dropped, and so is one that ends after the dialog has closed.
    if (this.isClosed || !content.size) return;
    this.recording.set({ content, address: URL.createObjectURL(content) });
    this.fileName.set('');
    this.isNaming.set(true);
  }

  /** Somebody has pulled the plug. */
  private lose(stream: MediaStream): void {
    if (stream !== this.stream) return;
    if (this.isRecording()) {
      this.toastService.warn('Webcam getrennt', 'Die Aufnahme bis dahin ist erhalten geblieben.', 8000);
      this.stop();
    }
    this.endCountdown();
    this.session.stop(stream);
    this.stream = undefined;
    this.preview.set(null);
    this.hindrance.set('missing');
  }

  private endCountdown(): void {
    // The same field holds the clock of a running recording. `lose` calls this during a recording
    // too, and then the clock is left for `finish` to clear.
    if (this.secondsLeft() !== undefined) clearInterval(this.timer);
    this.secondsLeft.set(undefined);
  }

  private explain(error: unknown): void {
    console.warn('Error accessing webcam:', error);
    // After closing, a failure is only logged.
    if (!this.isClosed) this.hindrance.set(hindranceOf(error));
  }
}
