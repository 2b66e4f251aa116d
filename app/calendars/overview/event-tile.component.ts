/*
 * Shows one event as a button and turns gestures on it into a context menu or a wish to edit. Its
 * text and colour class are computed from the inputs, so they follow when another event is passed
 * in. Editing is left to the parent, which gets no payload and has to know which event the tile
 * stands for.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, output } from '@angular/core';
import type { MenuItem } from 'primeng/api';
import type { CalendarEvent } from '../../model/calendars/calendar-event';
import { ContextMenus } from '../../staff-kit/context-menu/context-menus';
import { MenuRequestDirective } from '../../staff-kit/context-menu/menu-request.directive';
import { eventTime } from './event-days';

/** An appointment: single ones, those of a series, and changed ones of a series have colours of their own. */
@Component({
  selector: 'frontend-calendar-event-tile',
  imports: [MenuRequestDirective],
  template: `
    <button
      type="button"
      [class]="kind()"
      [title]="event().title + ', ' + time()"
      (menuRequest)="openMenu($event)"
      (click)="editByKeyboard($event)"
      (dblclick)="$event.stopPropagation(); edit.emit()"
    >
      <strong>{{ event().title }}</strong>
      @if (!titleOnly()) {
        <span>{{ timePrefix() }}{{ time() }}</span>
      }
    </button>
  `,
  styleUrl: './event-tile.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EventTileComponent {
  private readonly contextMenus = inject(ContextMenus);

  readonly event = input.required<CalendarEvent>();
  readonly menu = input.required<(event: CalendarEvent) => readonly MenuItem[]>();
  readonly titleOnly = input(false);
  /** Said before hours, not before "Ganztags". */
  readonly timeLabel = input('');
  readonly edit = output<void>();

  protected readonly time = computed(() => eventTime(this.event()) ?? 'Ganztags');
  /**
   * Tests the same result as the time above, so a label never precedes the whole-day word.
   */
  protected readonly timePrefix = computed(() => (eventTime(this.event()) ? this.timeLabel() : ''));
  protected readonly kind = computed(() => {
    const { recurrenceRuleId, exceptionDate } = this.event();
    // Without a rule the exception date isn't looked at.
    if (!recurrenceRuleId) return 'single';
    return exceptionDate ? 'changed' : 'of-series';
  });

  protected openMenu(event: MouseEvent): void {
    // The entries are built at each opening, from the event as it is then.
    this.contextMenus.open(event, this.menu()(this.event()));
  }

  /** A key has no double click. */
  protected editByKeyboard({ detail }: MouseEvent): void {
    // A click made with Enter or Space has a detail of 0, one by mouse counts from 1; so a single
    // mouse click does nothing.
    if (detail === 0) this.edit.emit();
  }
}
