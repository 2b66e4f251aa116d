/*
 * Lets people edit the rights on a single calendar in a dialog. It only turns the dialog's data
 * into a target, a name and a failure message; the embedded policy dialog does the loading, saving
 * and closing.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { injectDialog } from '../../core/dialogs/dialogs';
import { PolicyTarget, TargetType } from '../../model/users/policy-rule';
import { PolicyDialogComponent, rightsOfDialog } from './policy-dialog.component';

/** Who may change or delete a calendar. Open it with the header "Berechtigungen für Kalender {calendarName}". */
@Component({
  selector: 'frontend-calendar-policy-management-dialog',
  imports: [PolicyDialogComponent],
  template: '<frontend-policy-dialog [rights]="rights" />',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CalendarPolicyManagementDialogComponent {
  /**
   * Has to stand before `rights`, since field initializers run in order and that one reads it.
   */
  private readonly data = injectDialog<{ calendarId: number; calendarName: string }>('No data for Calendar Policy Management Dialog given')
    .data;

  /**
   * This also writes the calendar's id to the local storage. It must happen before the template
   * creates the editor, which reads its target from there for anything but a panel.
   */
  protected readonly rights = rightsOfDialog(new PolicyTarget(this.data.calendarId, TargetType.Calendar, ''), this.data.calendarName, {
    summary: 'Fehler bei aktualisierung',
    detail: `Die Berechtigungen fpr ${this.data.calendarName} konnten nicht aktualisert werden`,
  });
}
