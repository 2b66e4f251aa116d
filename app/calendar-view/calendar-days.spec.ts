/*
 * Checks which days `CalendarDays` asks for and which it shows, under a fake clock and a calendar
 * service that answers only when told to. Each call for a board is recorded with its own subject,
 * so a test can answer requests late, out of order or with an error. `beforeEach` opens the view,
 * so request 0 exists in every test.
 */
import { HttpErrorResponse } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { Subject, of } from 'rxjs';
import { DateTimeProvider } from '../core/platform/date-time/date-time-provider';
import { ActivityService } from '../core/session/activity/activity.service';
import { CalendarService } from '../core/resources/calendars/calendar.service';
import type { Grid } from '../model/board/grid';
import { RecurrenceKind } from '../model/options/recurrence-kind';
import { CalendarDays } from './calendar-days';
import { CalendarExit } from './calendar-exit';
import { NavigationDirection } from './date-range';

describe('CalendarDays', () => {
  /** What was asked for, in order. */
  let requests: { day: number; hour: number; answer: Subject<Grid> }[];
  let days: CalendarDays;
  let viewType: RecurrenceKind;
  const leftStanding$ = new Subject<void>();

  beforeEach(() => {
    // Month 11 is December: half an hour before midnight on the 30th, so two steps forward cross
    // into the new year.
    vi.useFakeTimers({ now: new Date(2026, 11, 30, 23, 30), toFake: ['Date', 'setTimeout', 'clearTimeout'] });
    requests = [];
    viewType = RecurrenceKind.Day;
    const calendarService = {
      getCalendarView: () => of({ id: 2, viewType, allowDateChange: true, showDateRange: true }),
      getCalendarGrid: (_id: number, from: Date) => {
        const answer = new Subject<Grid>();
        requests.push({ day: from.getDate(), hour: from.getHours(), answer });
        return answer;
      },
    };
    TestBed.configureTestingModule({
      providers: [
        CalendarDays,
        { provide: CalendarExit, useValue: {} },
        { provide: CalendarService, useValue: calendarService },
        { provide: ActivityService, useValue: { homeLeftStanding$: leftStanding$ } },
      ],
    });
    days = TestBed.inject(CalendarDays);
    days.open(2);
    // Runs the effect that sends the first request once the view has arrived.
    TestBed.tick();
  });

  // The board's id is the index of its request, so `grid()?.id` tells whose answer is shown.
  const answer = (request: number) => requests[request].answer.next({ id: request, columns: 1 } as Grid);

  it('shows the day that was asked for last, however late another one comes', () => {
    days.move(NavigationDirection.Forward);
    days.move(NavigationDirection.Forward);
    expect(requests.map(({ day }) => day)).toEqual([30, 31, 1]);
    answer(2);
    // Request 1 was unsubscribed when request 2 went out, so this answer reaches nobody.
    answer(1);
    expect([days.grid()?.id, days.todayColumn(), days.isMoving()]).toEqual([2, undefined, false]);
    days.move(NavigationDirection.Backward);
    expect(days.isMoving()).toBe(true);
    // The range asked for is again the one on screen, so nothing is moving, although its request
    // is still unanswered.
    days.move(NavigationDirection.Forward);
    expect(days.isMoving()).toBe(false);
  });

  it('without a network, keeps the days on the screen', () => {
    answer(0);
    days.move(NavigationDirection.Forward);
    requests[1].answer.error(new HttpErrorResponse({ status: 0 }));
    expect([days.grid()?.id, days.todayColumn(), days.isMoving()]).toEqual([0, 0, false]);
    days.move(NavigationDirection.Forward);
    // The failure has put the range back to the 30th; otherwise this step would ask for the 1st.
    expect(requests[2].day).toBe(31);
  });

  it('left standing, takes up what staff have entered meanwhile', () => {
    answer(0);
    leftStanding$.next();
    requests[1].answer.next({ id: 0, columns: 2 } as Grid);
    expect([days.grid()?.columns, days.isMoving()]).toEqual([2, false]);
  });

  it('goes on with the new day at midnight, unless somebody looks at another one', () => {
    answer(0);
    expect(days.todayColumn()).toBe(0);
    // One hour takes the clock from 23:30 to 00:30.
    vi.advanceTimersByTime(3_600_000);
    expect(requests.map(({ day }) => day)).toEqual([30, 31]);
    expect(requests[1].hour).toBe(12); // when it is the same day for every service
    answer(1);
    expect(days.todayColumn()).toBe(0);

    days.move(NavigationDirection.Backward);
    expect(days.todayColumn()).toBeUndefined(); // the heading names yesterday already
    vi.setSystemTime(new Date(2027, 0, 1, 0, 1));
    TestBed.inject(DateTimeProvider).setCurrentDate(new Date());
    // The 30th was on screen, not the day that has just ended, so no fourth request follows.
    expect(requests.map(({ day }) => day)).toEqual([30, 31, 30]);
  });

  it('left open on a Friday, shows the new working week on Monday', () => {
    // The opening in `beforeEach` has already stored its single day, which would otherwise be
    // taken up again.
    sessionStorage.clear();
    viewType = RecurrenceKind.WeekDays;
    days.open(2);
    TestBed.tick();
    // 1 January 2027 is a Friday, so the 4th is the Monday.
    for (const day of [1, 2, 3, 4]) {
      vi.setSystemTime(new Date(2027, 0, day, 0, 1));
      vi.advanceTimersByTime(600_000);
    }
    expect(requests.at(-1)?.day).toBe(4);
  });
});
