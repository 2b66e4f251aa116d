/*
 * Puts the list of calendars into the staff screen frame, under a fixed heading and with a way to
 * leave.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { AdminScreenComponent } from '../staff-kit/screen/admin-screen.component';
import { wayBackToBoard } from '../staff-kit/screen/way-back-to-board';
import { CalendarListComponent } from './calendar-list.component';

/** Staff keep the calendars of the house. */
@Component({
  selector: 'frontend-calendar-management',
  imports: [AdminScreenComponent, CalendarListComponent],
  template: `
    <frontend-admin-screen heading="Kalender" [leave]="leave">
      <frontend-calendar-list />
    </frontend-admin-screen>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CalendarManagementComponent {
  /**
   * Called in a field initializer, where injection is possible; the result is handed to the frame
   * as a value.
   */
  protected readonly leave = wayBackToBoard();
}
