/*
 * Asks for a name, beginning with the one in the dialog's data, and closes with the text from the
 * field when confirmed. While the field is empty, confirming is disabled. Focus selects the whole
 * text, so typing replaces the old name.
 */
import { ChangeDetectionStrategy, Component, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { InputText } from 'primeng/inputtext';
import { injectDialog } from '../../../core/dialogs/dialogs';
import { DialogFrameComponent } from '../../../shell/dialog/dialog-frame.component';

@Component({
  selector: 'widget-name-change-dialog',
  imports: [DialogFrameComponent, FormsModule, InputText],
  template: `
    <frontend-dialog-frame [confirmDisabled]="!name()" (confirm)="dialog.close(name())">
      <div class="form-field">
        <label for="image-set-name">Name</label>
        <input #field pInputText id="image-set-name" autocomplete="off" [(ngModel)]="name" (focus)="field.select()" />
      </div>
    </frontend-dialog-frame>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class WidgetNameChangeDialogComponent {
  protected readonly dialog = injectDialog<string, string>('Data for NameChangeDialog is misisng');
  /**
   * Takes the data as a starting value only; the opener receives what was typed when confirming
   * closes the dialog.
   */
  protected readonly name = signal(this.dialog.data);
}
