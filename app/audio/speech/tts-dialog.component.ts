import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  afterNextRender,
  computed,
  inject,
  input,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { Subject } from 'rxjs';
import type { Action } from '../../core/dialogs/action';
import { EditorDialogs } from '../../core/dialogs/editor-dialogs';
import type { SpokenText } from '../../core/resources/learning-paths/bridge-audio';
import { DialogFrameComponent } from '../../shell/dialog/dialog-frame.component';
import { DialogComponent } from '../../shell/dialog/dialog.component';
import { TtsComponent } from './tts.component';

/** What the dialog begins with. */
interface Opening {
  text?: string;
  voice?: string;
  speed?: number;
  isPanelName?: boolean;
}

/** Makes a sound file of a text. */
@Component({
  selector: 'frontend-tts-dialog',
  imports: [DialogComponent, DialogFrameComponent, TtsComponent],
  template: `
    <frontend-dialog
      header="Versprachlichung"
      draggable
      [size]="{ width: 'max(30vw, 26rem)' }"
      [isOpen]="isOpen()"
      (shown)="editor()?.focusText()"
      (closed)="close()"
      (hidden)="removeEditor()"
    >
      <frontend-dialog-frame confirmLabel="Übernehmen" withIcons [confirmDisabled]="!isValid()" [action]="apply">
        <!-- A fresh editor for each opening. -->
        @for (opening of openings(); track opening) {
          <frontend-tts
            [panelMode]="!pageMode()"
            [apply$]="apply$"
            [stop$]="stop$"
            [initialTranscription]="opening.text"
            [initialVoice]="opening.voice"
            [initialSpeed]="opening.speed"
            [initialPanelNameTranscription]="!!opening.isPanelName"
            (hasValidData)="isValid.set($event)"
            (ttsAudioApplied)="finish($event)"
          />
        }
      </frontend-dialog-frame>
    </frontend-dialog>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TtsDialogComponent {
  private readonly editorDialogs = inject(EditorDialogs);

  /** Off for a panel's own sound, which may speak the panel's name. */
  readonly pageMode = input(true);
  /** Callers name the sound; the dialog doesn't show it. */
  readonly customLabel = input<string>();
  readonly ttsAudioApplied = output<SpokenText>();
  /** With or without a result, which comes first. */
  readonly closed = output<void>();

  protected readonly isOpen = signal(false);
  protected readonly isValid = signal(false);
  /** One while the window can be seen, none before and after. */
  protected readonly openings = signal<readonly Opening[]>([]);
  protected readonly apply$ = new Subject<void>();
  protected readonly stop$ = new Subject<void>();
  protected readonly editor = viewChild(TtsComponent);
  private readonly window = viewChild.required(DialogComponent);
  protected readonly apply: Action = {
    run: () => this.apply$.next(),
    isRunning: computed(() => !!this.editor()?.isApplying()),
  };

  constructor() {
    afterNextRender(() => this.window().protect(() => !!this.editor()?.hasChanges()));
    inject(DestroyRef).onDestroy(() => this.isOpen() && (this.editorDialogs.dialogOpened = false));
  }

  /** With the settings of the present sound, as far as it has any. */
  open(text?: string, voice?: string, speed?: number, isPanelName?: boolean): void {
    this.openings.set([{ text, voice, speed, isPanelName }]);
    this.editorDialogs.dialogOpened = true;
    this.isOpen.set(true);
  }

  protected finish(result: SpokenText): void {
    this.ttsAudioApplied.emit(result);
    this.close();
  }

  protected close(): void {
    if (!this.isOpen()) return;
    this.isOpen.set(false);
    this.stop$.next();
    this.editorDialogs.dialogOpened = false;
    this.closed.emit();
  }

  protected removeEditor(): void {
    if (!this.isOpen()) this.openings.set([]);
  }
}
