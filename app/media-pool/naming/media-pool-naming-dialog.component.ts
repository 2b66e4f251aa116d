/*
 * Asks for a name in a dialog. The type of the request picks the prompt, the present name fills
 * the field, and confirming closes the dialog with the text as it stands, even an empty one.
 */
import { afterNextRender, ChangeDetectionStrategy, Component, type ElementRef, viewChild } from '@angular/core';
import { InputText } from 'primeng/inputtext';
import { injectDialog } from '../../core/dialogs/dialogs';
import { DialogFrameComponent } from '../../shell/dialog/dialog-frame.component';
import type { NamingRequest, NamingRequestType } from './media-pool-naming-dialog.service';

const prompts: Record<NamingRequestType, string> = {
  newFolder: 'Geben Sie den Namen für den neuen Ordner ein:',
  renameFile: 'Geben Sie den neuen Namen für die Datei ein:',
  renameFolder: 'Geben Sie den neuen Namen für den Ordner ein:',
};

@Component({
  selector: 'frontend-media-pool-naming-dialog',
  imports: [DialogFrameComponent, InputText],
  template: `
    <frontend-dialog-frame confirmLabel="Übernehmen" (confirm)="dialog.close(field.value)">
      <div class="form-field">
        <label for="media-pool-name">{{ prompt }}</label>
        <input #field pInputText id="media-pool-name" autocomplete="off" [value]="dialog.data.currentName ?? ''" />
      </div>
    </frontend-dialog-frame>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MediaPoolNamingDialogComponent {
  protected readonly dialog = injectDialog<NamingRequest, string>();
  protected readonly prompt = prompts[this.dialog.data.requestType];
  private readonly field = viewChild.required<ElementRef<HTMLInputElement>>('field');

  constructor() {
    // The input exists only once the view is rendered; reading the required viewChild before that
    // would throw.
    afterNextRender(() => {
      const field = this.field().nativeElement;
      // In "alt.png" the last point is at 3, so "alt" is selected. Without a point (-1), or with
      // one only at the start (0), the whole name is selected, as it is for folders.
      const ending = this.dialog.data.requestType === 'renameFile' ? field.value.lastIndexOf('.') : -1;
      // Whoever types at once gives a new name and keeps the ending.
      field.setSelectionRange(0, ending > 0 ? ending : field.value.length);
    });
  }
}
