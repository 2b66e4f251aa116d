/*
 * Shows the trim editor in a dialog and closes with the shortened file. The editor reports each
 * selection, the newest is kept in a signal, and confirming sends it to the trim service with the
 * sound and its name. The same signal decides whether confirming is possible.
 */
import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { EMPTY } from 'rxjs';
import { action } from '../../core/dialogs/action';
import { injectDialog } from '../../core/dialogs/dialogs';
import { DialogFrameComponent } from '../../shell/dialog/dialog-frame.component';
import { AudioTrimEditorComponent } from './audio-trim-editor.component';
import { AudioTrimService } from './audio-trim.service';
import type { TrimSelection } from './trim-selection';

export interface TrimDialogData {
  audio: Blob;
  fileName: string;
}

export interface TrimDialogResult {
  trimmedAudio: File;
}

/** Cuts the beginning and the end off a sound. */
@Component({
  selector: 'frontend-audio-trim-dialog',
  imports: [AudioTrimEditorComponent, DialogFrameComponent],
  template: `
    <frontend-dialog-frame confirmLabel="Schnitt übernehmen" [confirmDisabled]="!selection()?.hasChanges" [action]="trim">
      <p>{{ dialog.data.fileName }}</p>
      <frontend-audio-trim-editor [audio]="dialog.data.audio" (selectionChanged)="selection.set($event)" />
    </frontend-dialog-frame>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AudioTrimDialogComponent {
  private readonly trimService = inject(AudioTrimService);
  protected readonly dialog = injectDialog<TrimDialogData, TrimDialogResult>('There is no sound to trim.');
  /**
   * Undefined until the editor has decoded the sound and reported the whole of it.
   */
  protected readonly selection = signal<TrimSelection | undefined>(undefined);

  protected readonly trim = action(
    () => {
      const selection = this.selection();
      const { audio, fileName } = this.dialog.data;
      // Without a real change there is no request: EMPTY completes without a value, so no file
      // reaches `done`.
      return selection?.hasChanges ? this.trimService.trim(audio, fileName, selection) : EMPTY;
    },
    {
      failure: { summary: 'Audio schneiden', detail: 'Der Schnitt konnte nicht angewendet werden.' },
      // Closes only with a file in hand; after a failure the selection is still there for another
      // try.
      done: (trimmedAudio) => this.dialog.close({ trimmedAudio }),
    },
  );
}
