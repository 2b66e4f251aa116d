/*
 * Records a voice in a dialog, draws it as a moving waveform and closes with the sound as a File.
 * The plug-in is kept as a promise that the preload after the first render, start and stop share.
 * Its events, not the methods behind the buttons, set isRecording and recording, so both follow
 * what has really happened. Once there is a recording, createFile passes it on as it is or sends
 * it with the selection to the trim service. Closing calls release, which stands for whatever has
 * to be given back at that moment.
 */
import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  type ElementRef,
  NgZone,
  afterNextRender,
  computed,
  inject,
  signal,
  viewChild,
} from '@angular/core';
import { FormsModule } from '@angular/forms';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';
import { Select } from 'primeng/select';
import { Tooltip } from 'primeng/tooltip';
import { EMPTY, of } from 'rxjs';
import { action } from '../../core/dialogs/action';
import { injectDialog } from '../../core/dialogs/dialogs';
import { showFailure } from '../../core/dialogs/toast/request-failure';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { protectChanges } from '../../core/dialogs/unsaved-changes';
import { announceMicrophone } from '../../core/media/sound/audio-session';
import { DialogFrameComponent } from '../../shell/dialog/dialog-frame.component';
import { AudioTrimEditorComponent } from '../trim/audio-trim-editor.component';
import { AudioTrimService } from '../trim/audio-trim.service';
import { type TrimSelection, minutesText } from '../trim/trim-selection';
import { waveformLook } from '../waveform';
import { listMicrophones, rememberMicrophone } from './microphones';
import { recordingName, voiceFormat } from './recording-format';
import { UserPresence } from '../../core/session/activity/user-presence';

/** What the dialog needs of the recording plug-in. */
interface Recorder {
  startRecording(options?: MediaTrackConstraints): Promise<void>;
  stopRecording(): void;
  stopMic(): void;
}

/** Records a voice, lets people cut it and gives it as a file. */
@Component({
  selector: 'frontend-audio-recorder-dialog',
  imports: [AudioTrimEditorComponent, Button, DialogFrameComponent, FormsModule, InputText, Select, Tooltip],
  templateUrl: './audio-recorder-dialog.component.html',
  styleUrl: './audio-recorder-dialog.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AudioRecorderDialogComponent {
  private readonly trimService = inject(AudioTrimService);
  private readonly toastService = inject(ToastService);
  private readonly zone = inject(NgZone);

  private readonly destroyRef = inject(DestroyRef);
  private readonly dialog = injectDialog<undefined, File>();

  /** Unknown until the browser has told them. */
  protected readonly microphones = signal<Awaited<ReturnType<typeof listMicrophones>> | undefined>(undefined);
  protected readonly microphone = signal('');
  /**
   * Settled once, so that the suggested name, the type asked of the plug-in and the type of the
   * finished file agree.
   */
  private readonly format = voiceFormat();
  protected readonly fileName = signal(recordingName('', this.format));
  /**
   * Turns false only when a start has failed although the microphone that was tried is still
   * listed.
   */
  protected readonly hasPermission = signal(true);
  protected readonly isStarting = signal(false);
  protected readonly isRecording = signal(false);
  protected readonly recording = signal<Blob | undefined>(undefined);
  protected readonly selection = signal<TrimSelection | undefined>(undefined);
  /**
   * In milliseconds, as the plug-in tells them.
   */
  private readonly recordedTime = signal(0);
  protected readonly time = computed(() => minutesText(this.recordedTime()));

  private readonly container = viewChild<ElementRef<HTMLElement>>('waveform');
  /**
   * A promise, so that calls during loading share one load. Emptied after a failure, which lets
   * the next call try again.
   */
  private recorder?: Promise<Recorder>;
  /** Takes the waveform and the microphone back. */
  private release: () => void = () => undefined;

  protected readonly apply = action(() => this.createFile(), {
    failure: { summary: 'Audio schneiden', detail: 'Der Schnitt konnte nicht angewendet werden.' },
    done: (file) => this.dialog.close(file),
  });

  constructor() {
    protectChanges(() => this.isRecording() || !!this.recording());
    // Whoever speaks touches nothing.
    this.destroyRef.onDestroy(inject(UserPresence).watch(() => this.isRecording()));
    // Reads release only when the dialog goes: createRecorder replaces it twice, and handing over
    // the function itself would keep the first one, which does nothing.
    this.destroyRef.onDestroy(() => this.release());
    afterNextRender(() => {
      // Before somebody starts: the first word shouldn't be lost to loading.
      void this.getRecorder();
      void this.readMicrophones();
    });
  }

  protected chooseMicrophone(deviceId: string): void {
    this.microphone.set(deviceId);
    rememberMicrophone(deviceId);
  }

  protected async start(): Promise<void> {
    // Both are checked and isStarting is set before the first await, so a second click can't slip
    // in while the plug-in still loads.
    if (this.isRecording() || this.isStarting()) return;
    this.recordedTime.set(0);
    this.isStarting.set(true);
    const recorder = await this.getRecorder();
    // Kept, because explain compares it with the signal, which reading the microphones again may
    // change.
    const deviceId = this.microphone();
    announceMicrophone();
    try {
      // With "exact" the browser fails rather than quietly taking another microphone. An empty id
      // leaves the choice to the browser. Without a recorder nothing happens here, as getRecorder
      // has already told people why.
      await recorder?.startRecording(deviceId ? { deviceId: { exact: deviceId } } : undefined);
      if (recorder) this.hasPermission.set(true);
    } catch (error) {
      console.warn(error);
      recorder?.stopMic();
      // Closing takes the microphone back, too.
      if (!this.destroyRef.destroyed) await this.explain(error, deviceId);
    } finally {
      // Comes after explain too, so nobody can start again while the microphones are still being
      // read.
      this.isStarting.set(false);
    }
  }

  protected async stop(): Promise<void> {
    // Only asks for the end: isRecording and recording change when "record-end" arrives.
    (await this.recorder)?.stopRecording();
  }

  private createFile() {
    const [recording, selection] = [this.recording(), this.selection()];
    if (!recording) return EMPTY;
    // Without changes the recorded bytes stay untouched and only get a name and a type: "Gruß"
    // becomes "Gruß.webm" where webm is recorded.
    return selection?.hasChanges
      ? this.trimService.trim(recording, this.fileName(), selection)
      : of(new File([recording], recordingName(this.fileName(), this.format), { type: this.format.type }));
  }

  private async readMicrophones(): Promise<void> {
    const microphones = await listMicrophones().catch(() => []);
    this.microphones.set(microphones);
    // A choice that is still listed stays. Otherwise the first takes its place, which is the
    // preferred one: with "b" chosen and only "default" and "a" left, it is "default". Without
    // microphones it is empty.
    if (!microphones.some(({ deviceId }) => deviceId === this.microphone())) this.microphone.set(microphones[0]?.deviceId ?? '');
  }

  private async explain(error: unknown, deviceId: string): Promise<void> {
    // There is a microphone; where that is refused, the plug-in has an error of its own.
    if (error instanceof DOMException) return showFailure(this.toastService, 'Die Aufnahme kann nicht beginnen.', error);
    // Nobody can allow a microphone that isn't there any more.
    await this.readMicrophones();
    // Reading them again has replaced a choice that is gone, so a changed id tells of it. If "b"
    // was tried and only "a" is left, the signal says "a" and people are told to start again; if
    // "b" is still there, permission must be what is lacking.
    const isGone = !this.microphones()?.length || this.microphone() !== deviceId;
    this.hasPermission.set(isGone);
    // With no microphone left there is no other one to announce.
    if (isGone && this.microphone())
      this.toastService.warn(
        'Mikrofon nicht gefunden',
        'Ein anderes ist nun ausgewählt. Bitte starten Sie die Aufnahme noch einmal.',
        8000,
      );
  }

  /** Nothing when its code can't be loaded, which people are told, or when the dialog has closed meanwhile. */
  private async getRecorder(): Promise<Recorder | undefined> {
    const recorder = (this.recorder ??= this.createRecorder());
    try {
      return await recorder;
    } catch (error) {
      // Several callers may wait for the same failed promise. The first clears it, and a later one
      // must not throw away a new attempt begun in between.
      if (this.recorder === recorder) this.recorder = undefined;
      if (!this.destroyRef.destroyed) showFailure(this.toastService, 'Die Aufnahme kann nicht beginnen.', error);
      return undefined;
    }
  }

  private async createRecorder(): Promise<Recorder> {
    // Shared by release, the check after loading and "record-end", so closing is noticed at
    // whatever stage it comes.
    let isReleased = false;
    this.release = () => void (isReleased = true);
    const [{ default: Waveform }, { default: Record }] = await Promise.all([
      import('wavesurfer.js'),
      import('wavesurfer.js/plugins/record'),
    ]);
    const container = this.container()?.nativeElement;
    // Nothing may be created after closing, since release has already run and wouldn't destroy it.
    // The error ends in getRecorder, which keeps quiet once the dialog is gone.
    if (isReleased || !container) throw new Error('The dialog was closed.');
    // Drawing the waveform goes on all the time and would otherwise set off Angular's change
    // detection again and again. The signals set below still update the view.
    return this.zone.runOutsideAngular(() => {
      const recorder = Record.create({
        mimeType: this.format.recorded,
        renderRecordedAudio: false,
        scrollingWaveform: true,
        scrollingWaveformWindow: 5,
      });
      const waveform = Waveform.create({ container, height: 96, plugins: [recorder], ...waveformLook(container) });
      this.release = () => {
        // Before destroying, as that can end a running recording, and "record-end" looks at this
        // flag.
        isReleased = true;
        waveform.destroy();
      };
      recorder.on('record-start', () => this.isRecording.set(true));
      recorder.on('record-progress', (milliseconds) => this.recordedTime.set(milliseconds));
      recorder.on('record-ended-externally', () =>
        this.toastService.warn('Mikrofon getrennt', 'Die Aufnahme bis dahin ist erhalten geblieben.', 8000),
      );
      recorder.on('record-end', (recording) => {
        // Also told of a recording that closing has broken off.
        if (isReleased) return;
        this.isRecording.set(false);
        this.recording.set(recording);
        // Once the microphone has been allowed, browsers give the real names in place of "Mikrofon
        // 1". One that was unplugged drops out as well.
        void this.readMicrophones();
      });
      return recorder;
    });
  }
}
