import { computed, signal } from '@angular/core';
import dayjs from 'dayjs';
import { deepEqual } from '../../core/platform/deep-equal';
import type { CalendarEvent } from '../../model/calendars/calendar-event';
import type { CalendarRecurrenceRule, RecurrenceRuleDraft } from '../../model/calendars/calendar-recurrence-rule';
import { combineDateAndTime, toUTCDate } from './wall-clock';

export type Frequency = CalendarRecurrenceRule['frequency'];

/** In the order of a rule's mask. */
const daysOfMask = ['So', 'Mo', 'Di', 'Mi', 'Do', 'Fr', 'Sa'];
const longestInterval = 1000;

/** The time of an appointment that ends at midnight is the whole day. */
export interface EventTime {
  /** Local times; the day doesn't matter. */
  readonly start: string;
  readonly end: string;
}

/** What staff can change of an appointment. All of it are texts, which can be compared. */
export interface Appointment {
  readonly title: string;
  readonly day: string;
  readonly time: EventTime;
}

/** What they can change of a series. How it is repeated only makes sense as a whole. */
export interface Series {
  readonly title: string;
  readonly time: EventTime;
  readonly repetition: Pick<RecurrenceRuleDraft, 'frequency' | 'interval' | 'daysOfWeek' | 'weekOfMonth'>;
  /** Null: without end. */
  readonly endDate: string | null;
}

/** What staff say about an appointment or a series. What is wrong with a field is a sentence, empty when nothing is. */
export class EventForm {
  readonly eventTitle = signal('');
  /** None while its field is empty; so are the times. */
  readonly eventDate = signal<Date | null>(null);
  readonly fullDay = signal(false);
  readonly eventStart = signal<Date | null>(todayAt(8));
  readonly eventEnd = signal<Date | null>(todayAt(8, 30));

  readonly repeatFrequency = signal<Frequency | undefined>(undefined);
  /** Each frequency keeps its own when another one is chosen. */
  readonly intervals = {
    daily: signal<number | null>(1),
    weekly: signal<number | null>(1),
    monthly: signal<number | null>(1),
    yearly: signal<number | null>(1),
  };
  /** Of a weekly series, as "Mo" to "So". */
  readonly selectedDays = signal<readonly string[]>([]);
  private suggestedDay?: string;
  readonly monthlyOption = signal<'specificDay' | 'specificWeekday'>('specificDay');
  /** 0: the last. */
  readonly weekOfMonth = signal<number | null>(null);
  readonly selectedWeekday = signal<string | null>(null);
  readonly endOption = signal<'forever' | 'until'>('forever');
  readonly endDate = signal<Date | null>(null);

  /** @param isNew new series may leave out a thousand days, weeks … at most */
  constructor(private readonly isNew: boolean) {}

  readonly titleError = computed(() => (this.eventTitle() ? '' : 'Der Titel ist erforderlich.'));
  readonly dateError = computed(() => (this.eventDate() ? '' : 'Wähle einen Tag aus.'));
  readonly timeError = computed(() => {
    const [start, end] = [this.eventStart(), this.eventEnd()];
    if (!start || !end) return 'Wähle eine Start- und eine Endzeit aus.';
    return minuteOfDay(start) <= minuteOfDay(end) ? '' : 'Die Endzeit soll nach der Startzeit sein.';
  });
  readonly frequencyError = computed(() => (this.repeatFrequency() ? '' : 'Wähle eine Häufigkeit aus.'));
  readonly intervalError = computed(() => {
    const interval = this.getInterval();
    return !interval || (this.isNew && interval > longestInterval) ? 'Wähle Sie einen Wert zwischen 1 und 1000.' : '';
  });
  readonly daysError = computed(() =>
    this.repeatFrequency() === 'weekly' && !this.selectedDays().length ? 'Wähle mindestens einen Tag aus.' : '',
  );
  readonly monthlyError = computed(() =>
    this.isOnWeekdayOfMonth() && (this.weekOfMonth() === null || !this.selectedWeekday()) ? 'Wähle eine Option aus.' : '',
  );

  private readonly isOnWeekdayOfMonth = computed(() => this.repeatFrequency() === 'monthly' && this.monthlyOption() === 'specificWeekday');

  /** @param firstDay on which the series begins, or begins anew: one that ends before it would never take place */
  endError(firstDay: Date | null): string {
    if (this.endOption() === 'forever') return '';
    const endDate = this.endDate();
    if (!endDate) return 'Wähle ein Enddatum aus.';
    if (!firstDay || !dayjs(endDate).isBefore(firstDay, 'day')) return '';
    return this.isNew
      ? 'Das Enddatum liegt vor dem ersten Termin.'
      : 'Das Enddatum liegt vor diesem Termin. Öffnen Sie den letzten Termin, der stattfinden soll.';
  }

  /** A full day begins and ends at midnight. */
  resetDate(): void {
    this.eventStart.set(todayAt(this.fullDay() ? 0 : 8));
    this.eventEnd.set(this.fullDay() ? todayAt(0) : todayAt(8, 30));
  }

  /** Every week means on the weekday of the first day, until somebody says otherwise. */
  suggestDay(firstDay: Date | null): void {
    const [day, ...others] = this.selectedDays();
    if (!firstDay || others.length || day !== this.suggestedDay) return;
    this.suggestedDay = daysOfMask[firstDay.getDay()]!;
    this.selectedDays.set([this.suggestedDay]);
  }

  setEndOption(option: 'forever' | 'until'): void {
    this.endOption.set(option);
    if (option === 'forever') this.endDate.set(null);
  }

  /** 1 when no frequency is chosen; none while the field is empty. */
  getInterval(): number | null {
    const frequency = this.repeatFrequency();
    return frequency ? this.intervals[frequency]() : 1;
  }

  /** Shows an appointment as it is stored. */
  readEvent({ title, date, startTime, endTime, recurrenceRule }: CalendarEvent): this {
    const day = new Date(date);
    const end = combineDateAndTime(day, endTime);
    this.eventTitle.set(title);
    this.eventDate.set(day);
    this.eventStart.set(combineDateAndTime(day, startTime));
    this.eventEnd.set(end);
    this.fullDay.set(!end.getHours() && !end.getMinutes());
    if (recurrenceRule) this.readRule(recurrenceRule);
    return this;
  }

  /** What still stands there as in the one takes the other's place. */
  replaceUntouched(one: CalendarEvent, other: CalendarEvent): void {
    const [former, next] = [one, other].map((event) => new EventForm(false).readEvent(event));
    if (this.eventTitle() === former.eventTitle()) this.eventTitle.set(next.eventTitle());
    if (!deepEqual(this.toTime(), former.toTime())) return;
    this.eventStart.set(next.eventStart());
    this.eventEnd.set(next.eventEnd());
    this.fullDay.set(next.fullDay());
  }

  /** Once nothing is wrong with it. */
  toAppointment(): Appointment {
    return { title: this.eventTitle(), day: dayjs(this.eventDate()).format('YYYY-MM-DDT00:00'), time: this.toTime() };
  }

  /** Once nothing is wrong with it. */
  toSeries(): Series {
    const { frequency, interval, daysOfWeek, weekOfMonth, endDate } = this.toRule(new Date(), { calendarId: 0, panelId: 0 });
    return {
      title: this.eventTitle(),
      time: this.toTime(),
      repetition: { frequency, interval, daysOfWeek, weekOfMonth },
      endDate: endDate && new Date(endDate).toISOString(),
    };
  }

  private toTime(): EventTime {
    const textOf = (time: Date | null) => dayjs(time).format('[2000-01-01T]HH:mm');
    return { start: textOf(this.eventStart()), end: textOf(this.eventEnd()) };
  }

  /** Shows how a series is repeated. */
  readRule({ frequency, interval, daysOfWeek, weekOfMonth, endDate }: CalendarRecurrenceRule): void {
    this.repeatFrequency.set(frequency);
    this.intervals[frequency].set(interval || 1);
    const days = daysOfMask.filter((_, position) => daysOfWeek?.[position] === '1');
    if (frequency === 'weekly') this.selectedDays.set(days);
    if (frequency === 'monthly') this.selectedWeekday.set(days[0] ?? null);
    this.weekOfMonth.set(weekOfMonth ?? null);
    if (weekOfMonth != null) this.monthlyOption.set('specificWeekday');
    if (!endDate) return;
    this.endDate.set(new Date(endDate));
    this.setEndOption('until');
  }

  /** The series as it is sent, once nothing is wrong with it. */
  toRule(startDate: Date, target: { calendarId: number; panelId: number }): RecurrenceRuleDraft {
    const frequency = this.repeatFrequency() ?? 'daily';
    const endDate = this.endDate();
    return {
      frequency,
      interval: this.getInterval() ?? 1,
      startDate: toUTCDate(startDate),
      endDate: endDate && toUTCDate(endDate),
      daysOfWeek: this.generateDaysOfWeekString(),
      weekOfMonth: this.isOnWeekdayOfMonth() ? this.weekOfMonth() : undefined,
      title: this.eventTitle(),
      startTime: toUTCDate(this.eventStart() ?? todayAt(0)),
      endTime: toUTCDate(this.eventEnd() ?? todayAt(0)),
      ...target,
    };
  }

  /** All that stands in it, to be compared. */
  written(): string {
    return JSON.stringify([this.eventDate(), this.toRule(new Date(0), { calendarId: 0, panelId: 0 })]);
  }

  private generateDaysOfWeekString(): string | undefined {
    const frequency = this.repeatFrequency();
    if (frequency !== 'weekly' && frequency !== 'monthly') return undefined;
    const chosen = frequency === 'weekly' ? this.selectedDays() : [this.selectedWeekday()];
    return daysOfMask.map((day) => (chosen.includes(day) ? '1' : '0')).join('');
  }
}

/** Only hours and minutes matter of it. */
function todayAt(hours: number, minutes = 0): Date {
  const date = new Date();
  date.setHours(hours, minutes, 0, 0);
  return date;
}

function minuteOfDay(time: Date): number {
  return time.getHours() * 60 + time.getMinutes();
}
