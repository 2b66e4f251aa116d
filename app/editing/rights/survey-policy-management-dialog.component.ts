/*
 * Wraps the general rights dialog for one survey: the data handed over on opening is turned into a
 * target and the texts of the error message, which the inner dialog gets as its rights.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { injectDialog } from '../../core/dialogs/dialogs';
import { PolicyTarget, TargetType } from '../../model/users/policy-rule';
import { PolicyDialogComponent, rightsOfDialog } from './policy-dialog.component';

/** Who may change or delete a survey. Open it with the header "Berechtigungen für Umfrage {surveyName}". */
@Component({
  selector: 'frontend-survey-policy-management-dialog',
  imports: [PolicyDialogComponent],
  template: '<frontend-policy-dialog [rights]="rights" />',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SurveyPolicyManagementDialogComponent {
  /**
   * Has to stay above rights, since fields are filled in order and rights reads the id and the
   * name from it.
   */
  private readonly data = injectDialog<{ surveyId: number; surveyName: string }>('No data for Survey Policy Management Dialog given').data;

  protected readonly rights = rightsOfDialog(new PolicyTarget(this.data.surveyId, TargetType.Survey, ''), this.data.surveyName, {
    summary: 'Fehler bei Aktualisierung',
    detail: `Die Berechtigungen für ${this.data.surveyName} konnten nicht aktualisert werden`,
  });
}
