/*
 * Checks what CalendarService sends, by catching its requests before they leave. Covered are the
 * text written on an event's panel, the fields kept or dropped from events and series, and the
 * query for a page of calendars. Requests start with subscribe, so each call is subscribed to even
 * where its result doesn't matter.
 */
import { HttpTestingController } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideHttp } from '../../../testing/provide-http';
import { CalendarService } from './calendar.service';

describe('CalendarService', () => {
  let http: HttpTestingController;
  let calendars: CalendarService;

  beforeEach(() => {
    TestBed.configureTestingModule({ providers: provideHttp() });
    http = TestBed.inject(HttpTestingController);
    calendars = TestBed.inject(CalendarService);
  });

  it.each([
    [true, false, 'Chor\n09:30-10:15'],
    [true, true, 'Chor\nganztags'],
    [false, false, 'Chor'],
  ])('writes on the panel of an event (with time: %s, all day: %s)', (showTime, isFullDay, text) => {
    const [start, end] = [new Date(2025, 2, 3, 9, 30), new Date(2025, 2, 3, 10, 15)];
    calendars.addTextToCalendarPanel('panels', 7, 'Chor', showTime, isFullDay, start, end).subscribe();
    // All three requests must be open when their turn comes. The page is sent only after the last
    // has been answered, and the scale of 115 arrives there as 1.15.
    for (const [name, value] of [
      ['color', '#123456'],
      ['font-family', 'Lexend'],
      ['font-scale', 115],
    ])
      // prettier-ignore
      http.expectOne(`/core/systemvariables/panel-text-style/${name}`).flush(value!);
    const [page] = http.expectOne('/core/panels/7/panelcontent').request.body;
    const style = { color: '#123456', fontFamily: 'Lexend', scale: 1.15 };
    expect(page.layoutContent.cells[0].content.textContents[0]).toMatchObject({ text, style });
  });

  it('sends of events and series what the service takes, and nothing else', () => {
    // The id must never be sent, and deleted only with a deletion.
    const event = { id: -1, title: 'Chor', date: 'd', startTime: 's', endTime: 'e', calendarId: 1, panelId: 2, deleted: true };
    calendars.createCalendarEvent(event).subscribe();
    calendars.deleteCalendarEvent(3, event).subscribe();
    const day = new Date(0);
    const series = { frequency: 'daily', interval: 1, startDate: day, endDate: null, startTime: day, endTime: day } as const;
    calendars.createCalendarRecurrenceRule({ ...series, title: 'Chor', calendarId: 1, panelId: 2 }).subscribe();
    // The caught bodies are still objects. Turning them into JSON and back drops keys that are
    // undefined, as sending does.
    const sent = http.match(() => true).map(({ request }) => JSON.parse(JSON.stringify(request.body)));
    const { id: _id, deleted, ...fields } = event;
    expect(sent.slice(0, 2)).toEqual([fields, { ...fields, deleted }]);
    // Null is a value and is sent; daysOfWeek was never given and must be absent.
    expect(sent[2]).toMatchObject({ endDate: null, panelId: 2 });
    expect(sent[2]).not.toHaveProperty('daysOfWeek');
  });

  it('asks for pages from 0 on, and for everything without a page', () => {
    // Page 0 must not be taken for a missing page, while the empty orderBy is left out.
    calendars.getCalendars().subscribe();
    calendars.getCalendars(0, 10, '', 'asc').subscribe();
    expect(http.match(() => true).map(({ request }) => request.urlWithParams)).toEqual([
      '/core/calendars',
      '/core/calendars?page=0&pageSize=10&orderDirection=asc',
    ]);
  });
});
