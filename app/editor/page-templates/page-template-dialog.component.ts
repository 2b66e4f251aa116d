/*
 * Asks for the name of a page template and whether other editors may use it, then closes with a
 * complete create request. It sends nothing itself: the opener gets the request as the dialog's
 * result. The confirm button stays disabled while the name is empty.
 */
import { ChangeDetectionStrategy, Component, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { Checkbox } from 'primeng/checkbox';
import { InputText } from 'primeng/inputtext';
import { injectDialog } from '../../core/dialogs/dialogs';
import { DialogFrameComponent } from '../../shell/dialog/dialog-frame.component';
import type { PageTemplateCreateRequest } from './page-template.service';

/**
 * Panel and index are required because the form doesn't ask for them. Name and sharing may be
 * given to prefill it.
 */
export type PageTemplateDialogData = Pick<PageTemplateCreateRequest, 'panelId' | 'index'> & Partial<PageTemplateCreateRequest>;

/** Names a new template. */
@Component({
  selector: 'frontend-page-template-dialog',
  imports: [Checkbox, DialogFrameComponent, FormsModule, InputText],
  template: `
    <frontend-dialog-frame confirmLabel="Erstellen" [confirmDisabled]="!name()" (confirm)="create()">
      <div class="form-field">
        <label for="template-name">Vorlagenname</label>
        <input pInputText id="template-name" autocomplete="off" [(ngModel)]="name" />
      </div>
      <div class="tick">
        <p-checkbox inputId="template-shared" binary [(ngModel)]="isShared" />
        <label for="template-shared">Vorlage mit anderen Bearbeitern teilen</label>
      </div>
    </frontend-dialog-frame>
  `,
  styles: `
    .tick {
      display: flex;
      align-items: center;
      gap: var(--space);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PageTemplateDialogComponent {
  private readonly dialog = injectDialog<PageTemplateDialogData, PageTemplateCreateRequest>();

  /**
   * Starts from the given name, so a dialog opened with an earlier request shows what was entered
   * then.
   */
  protected readonly name = signal(this.dialog.data.name ?? '');
  protected readonly isShared = signal(this.dialog.data.isShared ?? false);

  /**
   * Passes panel and index on unchanged and takes the other two values from the form.
   */
  protected create(): void {
    const { panelId, index } = this.dialog.data;
    this.dialog.close({ panelId, index, name: this.name(), isShared: this.isShared() });
  }
}
