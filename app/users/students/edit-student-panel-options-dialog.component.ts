/*
 * Lets staff pick one template and starts applying it to all participants the dialog was opened
 * with. The choice is held in a signal bound both ways to the template field. Saving hands it to
 * TemplateRuns and closes at once with true, which the caller takes as the sign that a run has
 * begun; closing without a choice gives nothing back.
 */
import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { Button } from 'primeng/button';
import { injectDialog } from '../../core/dialogs/dialogs';
import type { UserDetails } from '../../model/users/user-details';
import { DialogFrameComponent } from '../../shell/dialog/dialog-frame.component';
import { TemplateChoiceComponent } from '../templates/template-choice.component';
import { TemplateRuns } from '../template-runs';

/** Has a template chosen for the boards of several participants. They are made after it has closed. */
@Component({
  selector: 'frontend-edit-student-panel-options-dialog',
  imports: [Button, DialogFrameComponent, TemplateChoiceComponent],
  template: `
    <frontend-dialog-frame>
      <frontend-template-choice
        label="Vorlage auswählen"
        placeholder="Wählen sie eine Vorlage aus"
        failure="Die Teilnehemrvorlagen konnten nicht geladen werden"
        [(templateId)]="selectedStudentTemplate"
      />
      <ng-container buttons>
        <p-button label="Schließen" icon="custom-icon-close" [text]="true" (onClick)="dialog.close()" />
        <p-button label="Speichern" icon="custom-icon-check" severity="secondary" [raised]="true" (onClick)="savePanelTemplate()" />
      </ng-container>
    </frontend-dialog-frame>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EditStudentPanelOptionsDialogComponent {
  private readonly templateRuns = inject(TemplateRuns);
  protected readonly dialog = injectDialog<readonly UserDetails[], true>('Nobody was given to assign a template to');

  /**
   * Starts at null, so saving without having chosen applies nothing.
   */
  protected readonly selectedStudentTemplate = signal<number | null>(null);

  protected savePanelTemplate(): void {
    const templateId = this.selectedStudentTemplate();
    // Treats 0 like null: both count as no choice.
    if (!templateId) return this.dialog.close();
    // Deliberately not awaited, since the dialog need not stay open for it. The participant list
    // watches TemplateRuns and reloads when the updating ends.
    void this.templateRuns.apply(templateId, this.dialog.data);
    this.dialog.close(true);
  }
}
