/*
 * Shows the appointments of one calendar inside the staff screen frame. The calendar's id arrives
 * as an input, while the board and the day to show come from the history state, read once when the
 * component is built. The heading is read from the overview through its template reference, so it
 * follows the name held there.
 */
import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { Button } from 'primeng/button';
import { HistoryStateService } from '../core/navigation/history-state.service';
import { NavigationService } from '../core/navigation/navigation.service';
import { AdminScreenComponent } from '../staff-kit/screen/admin-screen.component';
import { CalendarOverviewComponent } from './overview/calendar-overview.component';

/** Staff keep the appointments of one calendar. */
@Component({
  selector: 'frontend-calendar-event-management',
  imports: [AdminScreenComponent, Button, CalendarOverviewComponent],
  template: `
    <frontend-admin-screen ownButtons [heading]="overview.name()" [leave]="leave">
      <frontend-calendar-overview
        #overview
        [calendarId]="calendarId()"
        [gridId]="openedWith.gridId ?? 1"
        [navigationDate]="openedWith.navigationDate"
      />
      <p-button footer class="back" label="Zurück" icon="custom-icon-arrow-back" severity="secondary" [raised]="true" (onClick)="leave()" />
    </frontend-admin-screen>
  `,
  styles: `
    .back {
      margin-inline-start: auto;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CalendarEventManagementComponent {
  private readonly navigationService = inject(NavigationService);
  protected readonly openedWith = inject(HistoryStateService).currentState;

  /** From the address. */
  readonly calendarId = input<string>();

  /**
   * An arrow function in a field keeps its this when the template hands it to the frame as a
   * value. The board goes back as it came, without the fallback to 1 that the overview gets.
   */
  protected readonly leave = (): void => void this.navigationService.navigateToCalendarManagement(this.openedWith.gridId);
}
