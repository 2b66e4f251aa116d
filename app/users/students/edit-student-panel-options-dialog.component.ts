import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { FormsModule } from '@angular/forms';
import { Button } from 'primeng/button';
import { Select } from 'primeng/select';
import { tap } from 'rxjs';
import { StudentGridTemplateService } from '../../core/boards/student-grid-template.service';
import { injectDialog } from '../../core/dialogs/dialogs';
import { showFailure } from '../../core/dialogs/toast/request-failure';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import type { UserDetails } from '../../model/users/user-details';
import { FormFieldComponent } from '../../shell/admin/form/form-field.component';
import { DialogFrameComponent } from '../../shell/dialog/dialog-frame.component';
import { TemplateRuns } from '../template-runs';

/** Has a template chosen for the boards of several participants. They are made after it has closed. */
@Component({
  selector: 'frontend-edit-student-panel-options-dialog',
  imports: [Button, DialogFrameComponent, FormFieldComponent, FormsModule, Select],
  template: `
    <frontend-dialog-frame>
      <frontend-form-field label="Vorlage auswählen">
        <p-select
          appendTo="body"
          optionLabel="name"
          optionValue="id"
          placeholder="Wählen sie eine Vorlage aus"
          [filter]="true"
          [fluid]="true"
          [options]="availableStudentTemplates.hasValue() ? availableStudentTemplates.value() : []"
          [showClear]="!!selectedStudentTemplate()"
          [(ngModel)]="selectedStudentTemplate"
        />
      </frontend-form-field>
      <ng-container buttons>
        <p-button label="Schließen" icon="custom-icon-close" [text]="true" (onClick)="dialog.close()" />
        <p-button label="Speichern" icon="custom-icon-check" severity="secondary" [raised]="true" (onClick)="savePanelTemplate()" />
      </ng-container>
    </frontend-dialog-frame>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EditStudentPanelOptionsDialogComponent {
  private readonly templateService = inject(StudentGridTemplateService);
  private readonly templateRuns = inject(TemplateRuns);
  private readonly toast = inject(ToastService);
  protected readonly dialog = injectDialog<readonly UserDetails[]>('Nobody was given to assign a template to');

  protected readonly availableStudentTemplates = rxResource({
    stream: () =>
      this.templateService
        .getAllStudentGridTemplates()
        .pipe(tap({ error: (error: unknown) => showFailure(this.toast, 'Die Teilnehemrvorlagen konnten nicht geladen werden', error) })),
  });
  protected readonly selectedStudentTemplate = signal<number | null>(null);

  protected savePanelTemplate(): void {
    const templateId = this.selectedStudentTemplate();
    if (templateId) void this.templateRuns.apply(templateId, this.dialog.data);
    this.dialog.close();
  }
}
