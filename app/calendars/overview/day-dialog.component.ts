import { ChangeDetectionStrategy, Component } from '@angular/core';
import type { MenuItem } from 'primeng/api';
import { injectDialog } from '../../core/dialogs/dialogs';
import type { CalendarEvent } from '../../model/calendars/calendar-event';
import type { EventDay } from './event-days';
import { EventTileComponent } from './event-tile.component';

interface DayDialogData {
  day: EventDay;
  menu: (event: CalendarEvent) => readonly MenuItem[];
}

/** All that takes place on a day. Gives the event that somebody wants to edit. */
@Component({
  selector: 'frontend-calendar-day-dialog',
  imports: [EventTileComponent],
  template: `
    @for (event of data.day.calendarEvents; track $index) {
      <frontend-calendar-event-tile [event]="event" [menu]="entriesOf" (edit)="dialog.close(event)" />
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
  protected readonly dialog = injectDialog<DayDialogData, CalendarEvent>('There is no day to show');
  protected readonly data = this.dialog.data;

  /** Whatever is chosen leads away from this list, or makes it untrue. */
  protected readonly entriesOf = (event: CalendarEvent): readonly MenuItem[] =>
    this.data.menu(event).map((entry) => ({
      ...entry,
      command: (chosen) => {
        this.dialog.close();
        entry.command?.(chosen);
      },
    }));
}
