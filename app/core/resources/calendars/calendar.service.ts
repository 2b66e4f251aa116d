/*
 * Sends and reads calendars, their events, series and views through CoreHttpService. Answers about
 * calendars, events and grids pass through ModelMapperService, while outgoing events and series
 * are first cut down to fixed lists of fields. Writing an event on its panel takes two steps: the
 * usual letters are asked for, then a page with title and time is put. Methods that send requests
 * return observables and leave errors to the caller, who can pass them to handleHttpError.
 */
import { HttpParams } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import dayjs from 'dayjs';
import { type Observable, catchError, map, of, switchMap } from 'rxjs';
import type { Grid } from '../../../model/board/grid';
import type { Calendar } from '../../../model/calendars/calendar';
import type { CalendarEvent, CalendarEventDraft } from '../../../model/calendars/calendar-event';
import type { RecurrenceRuleDraft } from '../../../model/calendars/calendar-recurrence-rule';
import { readEach } from '../../../model/mappers/reading';
import type { CalendarEventRecord, CalendarRecord, CalendarViewRecord } from '../../../model/mappers/records/calendar.record';
import type { ContentDescriptorRequest } from '../../../model/mappers/records/content-descriptor.record';
import type { GridAnswer } from '../../../model/mappers/records/grid.record';
import { defaultFontFamily } from '../../../model/options/defaults';
import { CoreHttpService } from '../../platform/http/core-http.service';
import { ModelMapperService } from '../mappers/model-mapper.service';
import { type DefaultFontStyle, SystemVariablesService } from '../system-variables/system-variables.service';
import { failureText, refusalText, showFailure } from '../../dialogs/toast/request-failure';
import { ToastService } from '../../dialogs/toast/toast.service';

/**
 * Only these are sent for a new event; an exceptionDate or recurrenceRuleId in the draft is
 * dropped.
 */
const eventFields = ['title', 'date', 'startTime', 'endTime', 'calendarId', 'panelId'] as const;
const eventChangeFields = ['title', 'date', 'startTime', 'endTime', 'exceptionDate', 'calendarId', 'recurrenceRuleId', 'panelId'] as const;
/**
 * A deletion sends the same fields as a change and, in addition, the mark deleted.
 */
const eventDeletionFields = [...eventChangeFields, 'deleted'] as const;
/**
 * Serves creating and updating alike, so a field added here goes out with both.
 */
const ruleFields = [
  'frequency',
  'interval',
  'startDate',
  'endDate',
  'daysOfWeek',
  'weekOfMonth',
  'title',
  'startTime',
  'endTime',
  'calendarId',
  'panelId',
] as const;

/** Calendars, their events and series, and the views of them that terminals show. */
@Injectable({ providedIn: 'root' })
export class CalendarService {
  private readonly coreHttpService = inject(CoreHttpService);
  private readonly modelMapper = inject(ModelMapperService);
  private readonly toastService = inject(ToastService);
  private readonly systemVariablesService = inject(SystemVariablesService);

  createCalendar(name: string): Observable<Calendar> {
    return this.coreHttpService
      .postData<CalendarRecord>('calendars', { name })
      .pipe(map((record) => this.modelMapper.fromCalendarResponse(record)));
  }

  /** @param dayOfWeek 1 Monday to 7 Sunday */
  createCalendarDayPanel(dayOfWeek: number, panelId: number, calendarId: number): Observable<unknown> {
    return this.coreHttpService.postData('calendars/day-panel', { dayOfWeek, panelId, calendarId });
  }

  updateCalendar(id: number, name: string, showTimeInPanelText: boolean): Observable<unknown> {
    return this.coreHttpService.putData(`calendars/${id}`, { name, showTimeInPanelText });
  }

  /**
   * Goes to an address of its own: updateCalendar doesn't send showWholeWeek, and this doesn't
   * send the name.
   */
  updateCalendarSettings(id: number, showWholeWeek: boolean): Observable<unknown> {
    return this.coreHttpService.putData(`calendars/${id}/settings`, { showWholeWeek });
  }

  deleteCalendar(id: number): Observable<unknown> {
    return this.coreHttpService.delete(`calendars/${id}`);
  }

  getCalendarById(id: number, start?: Date, end?: Date): Observable<Calendar> {
    // The id stands in the path and in the query. A start or end that isn't given is left out of
    // the query. Dates go out in UTC, so midnight in Berlin in winter is sent as 23:00 of the day
    // before.
    const params = query({ calendarId: id, startDate: start?.toISOString(), endDate: end?.toISOString() });
    return this.coreHttpService
      .get<CalendarRecord>(`calendars/${id}`, params)
      .pipe(map((record) => this.modelMapper.fromCalendarResponse(record)));
  }

  getCalendars(page?: number, pageSize?: number, orderBy?: string, orderDirection?: string): Observable<Calendar[]> {
    // An empty text counts as no order and is left out. The numbers are passed as they are,
    // because || would also drop page 0.
    const params = query({ page, pageSize, orderBy: orderBy || undefined, orderDirection: orderDirection || undefined });
    return this.coreHttpService
      .getAll<CalendarRecord[]>('calendars', params)
      .pipe(map((records) => readEach(records, 'calendars', (record) => this.modelMapper.fromCalendarResponse(record))));
  }

  getCalendarCount(): Observable<number> {
    return this.coreHttpService.getBasic('calendars/count');
  }

  createCalendarEvent(event: CalendarEventDraft): Observable<unknown> {
    // Takes the same draft as a change, but leaves out the fields that tie an event to a series.
    return this.coreHttpService.postData('calendar-events', pick(event, eventFields));
  }

  getCalendarsEvents(calendarId: number, start: Date, end: Date): Observable<CalendarEvent[]> {
    const params = query({ calendarId, startDate: start.toISOString(), endDate: end.toISOString() });
    return this.coreHttpService
      .getAll<CalendarEventRecord[]>('calendar-events', params)
      .pipe(map((records) => readEach(records, 'events', (record) => this.modelMapper.fromCalendarEventResponse(record))));
  }

  updateCalendarEvent(id: number, event: CalendarEventDraft): Observable<unknown> {
    return this.coreHttpService.putData(`calendar-events/${id}`, pick(event, eventChangeFields));
  }

  deleteCalendarEvent(id: number, event: CalendarEventDraft): Observable<unknown> {
    // The event travels in the body of the deletion, beside the id in the path.
    return this.coreHttpService.deleteWithBody(`calendar-events/${id}`, pick(event, eventDeletionFields));
  }

  createCalendarRecurrenceRule(rule: RecurrenceRuleDraft): Observable<unknown> {
    // An endDate of null is sent as null; fields missing from the rule don't appear in the JSON.
    return this.coreHttpService.postData('calendar-recurrence-rules', pick(rule, ruleFields));
  }

  updateCalendarRecurrenceRule(id: number, rule: RecurrenceRuleDraft): Observable<unknown> {
    return this.coreHttpService.putData(`calendar-recurrence-rules/${id}`, pick(rule, ruleFields));
  }

  deleteCalendarRecurrenceRule(id: number): Observable<unknown> {
    return this.coreHttpService.delete(`calendar-recurrence-rules/${id}`);
  }

  /** @param id of the view, not of a calendar */
  getCalendarView(id: number): Observable<CalendarViewRecord> {
    // The record is returned as it comes, without the mapper.
    return this.coreHttpService.get(`calendars/views/${id}`);
  }

  /**
   * The days from one to the other as a board.
   * @param calendarViewId of the view, not of a calendar
   */
  getCalendarGrid(calendarViewId: number, from: Date, to: Date): Observable<Grid> {
    // Both ends are exact moments in UTC, so the caller decides at which time of day the first and
    // last day begin and end.
    const params = query({ from: from.toISOString(), to: to.toISOString() });
    return this.coreHttpService
      .get<GridAnswer>(`calendars/${calendarViewId}/grid-view`, params)
      .pipe(map((answer) => this.modelMapper.fromGridResponse(answer)));
  }

  /** Writes title and time on the panel of an event. */
  addTextToCalendarPanel(
    panelsPath: string,
    panelId: number,
    title: string,
    showTime: boolean,
    isFullDay: boolean,
    start: Date,
    end: Date,
  ): Observable<unknown> {
    const text = this.wordsOfEvent(title, showTime, isFullDay, start, end);
    // The order matters: catchError stands before switchMap, so a failed request for the letters
    // becomes undefined and the page is still written, while a failure of the writing itself
    // reaches the caller. The body is a list with a single page.
    return this.systemVariablesService.getDefaultFontStyle('panel').pipe(
      catchError(() => of(undefined)), // better in the usual letters than not at all
      switchMap((style) => this.coreHttpService.putData(`${panelsPath}/${panelId}/panelcontent`, [createTextPage(text, style)])),
    );
  }

  /**
   * For 9:30 to 10:15 the second line reads 09:30-10:15, for a whole day ganztags. Without
   * showTime only the title remains, and isFullDay has no effect.
   */
  wordsOfEvent(title: string, showTime: boolean, isFullDay: boolean, start: Date, end: Date): string {
    const time = isFullDay ? 'ganztags' : `${this.formatTime(start)}-${this.formatTime(end)}`;
    return showTime ? `${title}\n${time}` : title;
  }

  formatTime(date: Date): string {
    // In the browser's time zone, with 24 hours and leading zeros.
    return dayjs(date).format('HH:mm');
  }

  /** What people read when a request about calendars has failed. */
  describeFailure(error: unknown): string {
    // A 400 gets a fixed text and a 404 the one that refusalText finds in the error; for other
    // failures failureText decides. The entry for 404 is worked out for every error, whatever its
    // status.
    return failureText(error, {
      400: 'Bei der Validierung ist ein Fehler aufgetreten. Überprüfen Sie ihre Eingaben.',
      404: refusalText(error),
    });
  }

  handleHttpError(error: unknown): void {
    // The error goes along with the text, so showFailure has both.
    showFailure(this.toastService, this.describeFailure(error), error);
  }
}

/** Without the keys that have no value. */
function query(values: Record<string, string | number | undefined>): HttpParams {
  // Only undefined is dropped; 0 and empty texts stay. Callers that want an empty text left out
  // turn it into undefined first, as getCalendars does.
  const given = Object.entries(values).filter((entry): entry is [string, string | number] => entry[1] !== undefined);
  return new HttpParams({ fromObject: Object.fromEntries(given) });
}

/** The service refuses or misreads what else the callers' records hold. */
function pick<Field extends string>(record: Partial<Record<Field, unknown>>, fields: readonly Field[]): object {
  // A field that the record lacks becomes a key with the value undefined, which JSON leaves out.
  // Null is kept and sent.
  return Object.fromEntries(fields.map((field) => [field, record[field]]));
}

/**
 * Builds a page with one cell that holds nothing but the text. Without usual letters each of their
 * three values falls back on its own default.
 */
function createTextPage(text: string, usual?: DefaultFontStyle): ContentDescriptorRequest {
  const { color, family, scale } = usual ?? {};
  // With || an empty family or colour and a scale of 0 fall back too, not just missing values.
  const letters = { fontFamily: family || defaultFontFamily, scale: scale || 1, color: color || 'black' };
  const style = { bold: false, italic: false, underline: false, ...letters };
  // Each kind of content is listed, with an empty list where the page has none.
  const content = {
    textContents: [{ text, style, position: 'Bottom' }],
    pictureContents: [],
    audioContents: [],
    pictureWithContents: [],
    pdfContents: [],
    videoContents: [],
    webContents: [],
    gameContents: [],
    youTubeContents: [],
  };
  return {
    layoutContent: {
      columnTemplate: '1fr',
      rowTemplate: '1fr',
      cells: [{ columnStart: 1, columnEnd: 2, rowStart: 1, rowEnd: 2, content }],
    },
    order: 1,
    displayTime: null,
    hasSignificantChanges: false,
  };
}
