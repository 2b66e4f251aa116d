import { ChangeDetectionStrategy, Component } from '@angular/core';
import type { MenuItem } from 'primeng/api';
import { injectDialog } from '../../core/dialogs/dialogs';
import type { CalendarEvent } from '../../model/calendars/calendar-event';
import type { EventDay } from './event-days';
import { EventTileComponent } from './event-tile.component';

interface DayDialogData {
  day: EventDay;
  menu: (event: CalendarEvent) => readonly MenuItem[];
  edit: (event: CalendarEvent) => void;
}

/** All that takes place on a day. Whoever opens it closes it once something has changed. */
@Component({
  selector: 'frontend-calendar-day-dialog',
  imports: [EventTileComponent],
  template: `
    @for (event of data.day.calendarEvents; track $index) {
      <frontend-calendar-event-tile [event]="event" [menu]="data.menu" (edit)="data.edit(event)" />
    }
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--space);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DayDialogComponent {
  protected readonly data = injectDialog<DayDialogData>('There is no day to show').data;
}
