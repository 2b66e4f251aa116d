import { ChangeDetectionStrategy, Component, booleanAttribute, input, model } from '@angular/core';
import { FormsModule } from '@angular/forms';
import dayjs from 'dayjs';
import { datePicker } from '../date-picker/date-picker';

/**
 * Has a period of whole days chosen: the start is its first moment, the end its last.
 * `<frontend-period-picker [(start)]="startTime" [(end)]="endTime" />`; both may be missing where their signals allow it.
 */
@Component({
  selector: 'frontend-period-picker',
  imports: [datePicker, FormsModule],
  template: `
    <!-- Half a date that is being typed is none, which the kit calls null; a field that is left shows what counts. -->
    <p-datepicker
      #first
      appendTo="body"
      dateFormat="dd.mm.yy"
      [ariaLabel]="startLabel()"
      [placeholder]="startLabel()"
      [showIcon]="true"
      [showOnFocus]="false"
      [showWeek]="weekNumbers()"
      [showButtonBar]="buttonBar()"
      [touchUI]="touch()"
      [panelStyleClass]="touch() ? 'large-calendar' : ''"
      [fluid]="true"
      [ngModel]="start() ?? null"
      (ngModelChange)="chooseStart($event)"
      (onClearClick)="clear('start')"
      (onBlur)="first.writeControlValue(start() ?? null)"
    />
    –
    <p-datepicker
      #last
      appendTo="body"
      dateFormat="dd.mm.yy"
      [ariaLabel]="endLabel()"
      [placeholder]="endLabel()"
      [showIcon]="true"
      [showOnFocus]="false"
      [showWeek]="weekNumbers()"
      [showButtonBar]="buttonBar()"
      [touchUI]="touch()"
      [panelStyleClass]="touch() ? 'large-calendar' : ''"
      [fluid]="true"
      [ngModel]="end() ?? null"
      (ngModelChange)="chooseEnd($event)"
      (onClearClick)="clear('end')"
      (onBlur)="last.writeControlValue(end() ?? null)"
    />
  `,
  styles: `
    :host {
      display: flex;
      align-items: center;
      gap: var(--space);
    }
    /* The kit lays it over everything and leaves it at the upper left. */
    ::ng-deep .large-calendar.p-datepicker-panel {
      position: fixed !important;
      inset: 0 !important;
      width: min(95vw, 26rem);
      height: fit-content;
      margin: auto;
    }
    p-datepicker {
      flex: 1 1 11rem;
      min-width: 0;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { role: 'group', '[attr.aria-label]': 'label()' },
})
export class PeriodPickerComponent<T extends Date | undefined> {
  readonly start = model.required<T>();
  readonly end = model.required<T>();

  readonly label = input('Zeitraum');
  readonly startLabel = input('Von');
  readonly endLabel = input('Bis');
  /** A day beyond the other one takes that along; usually the two change places. */
  readonly takesAlong = input(false, { transform: booleanAttribute });
  readonly weekNumbers = input(false, { transform: booleanAttribute });
  /** "Heute" and "Löschen" below the calendar. */
  readonly buttonBar = input(false, { transform: booleanAttribute });
  /** The calendar lies large in the middle of the screen. */
  readonly touch = input(false, { transform: booleanAttribute });

  /** Half a date that is being typed is none; only the calendar's button empties a field. */
  protected chooseStart(start: Date | null): void {
    if (start) this.choose(start, this.end(), start);
  }

  protected chooseEnd(end: Date | null): void {
    if (end) this.choose(this.start(), end, end);
  }

  protected clear(side: 'start' | 'end'): void {
    this[side].set(undefined as T);
  }

  private choose(start: Date | undefined, end: Date | undefined, chosen: Date): void {
    const isReversed = start && end && dayjs(start).isAfter(end, 'day');
    const [first, last] = !isReversed ? [start, end] : this.takesAlong() ? [chosen, chosen] : [end, start];
    this.start.set((first ? dayjs(first).startOf('day').toDate() : undefined) as T);
    this.end.set((last ? dayjs(last).endOf('day').toDate() : undefined) as T);
  }
}
