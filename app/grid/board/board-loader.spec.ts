/*
 * Runs BoardLoader with BoardState against faked services and checks what becomes of the board
 * when it is opened, reloaded, left alone or out of reach. setup() hands out the means to steer
 * this: the panels that the next answer will contain, and a subject that tells of a home board
 * left standing. Boards and the home board's id are answered at once, so the tests can look at the
 * state without waiting. Fake timers hold back the loader's delayed work.
 */
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { HttpErrorResponse } from '@angular/common/http';
import { Subject, of, throwError } from 'rxjs';
import { ActivityService } from '../../core/session/activity/activity.service';
import { GridBackgroundService } from '../../core/boards/grid-background.service';
import { GridService } from '../../core/boards/grid.service';
import { NavigationService } from '../../core/navigation/navigation.service';
import { PanelService } from '../../core/boards/panel.service';
import { DateTimeProvider } from '../../core/platform/date-time/date-time-provider';
import { LearningPathNavigationService } from '../../core/resources/learning-paths/learning-path-navigation.service';
import { PolicyHierarchyService } from '../../core/session/rights/policy-hierarchy.service';
import { RightsService } from '../../core/session/rights/rights.service';
import type { Grid } from '../../model/board/grid';
import type { Panel } from '../../model/board/panel';
import { fakeServices } from '../../testing/core-service';
import { BoardLoader } from './board-loader';
import { BoardState } from './board-state';
import { DateSimulation } from './date-simulation';
import { LoadFailure } from './load-failure';
import { PanelZoom } from './panel-zoom';

/** Board 1 is the home board. */
function setup() {
  const panels: Partial<Panel>[] = [];
  // Each answer gets its own copy of the array. Were it shared, a later push would change the
  // board on show as well, and the loader would find no difference.
  const getById = (id: number) => of({ id, panels: [...panels], gridViewEntries: [], learningPathAllocations: [] });
  const homeLeftStanding$ = new Subject<void>();
  fakeServices([
    provideRouter([]),
    BoardLoader,
    BoardState,
    { provide: DateSimulation, useValue: { simulatedDate: () => new Date(), collectDays: () => undefined } },
    { provide: PanelZoom, useValue: { close: () => undefined } },
    { provide: LoadFailure, useValue: { clear: () => undefined } },
    { provide: GridBackgroundService, useValue: { applyGridDesign: async () => undefined } },
    { provide: GridService, useValue: { getById, getRootGridId: () => of(1), findRootGridId: () => of(1) } },
    { provide: ActivityService, useValue: { stopRootGridRedirectTimeoutTimer: () => undefined, homeLeftStanding$ } },
    ...[NavigationService, PanelService, PolicyHierarchyService, RightsService].map((provide) => ({ provide, useValue: {} })),
  ]);
  return { boardLoader: TestBed.inject(BoardLoader), state: TestBed.inject(BoardState), panels, homeLeftStanding$ };
}

// What a board can do without never comes here.
beforeEach(() => vi.useFakeTimers());

it('shows what staff have changed on a home board that nobody touches', () => {
  const { boardLoader, state, panels, homeLeftStanding$ } = setup();
  boardLoader.open(1);
  // toObservable passes isRootGrid on in an effect; before this tick the loader doesn't listen to
  // homeLeftStanding$ yet.
  TestBed.tick();
  const before = state.grid();
  homeLeftStanding$.next();
  // The very same object, not just an equal one: an answer without news must not replace the grid.
  expect(state.grid()).toBe(before);
  panels.push({ id: 7 }, { id: 8 });
  homeLeftStanding$.next();
  expect(state.grid()?.panels).toEqual([{ id: 7 }, { id: 8 }]);
  // The loader sorts panels by id before it compares, so 8, 7 equals 7, 8 and the order on show
  // stays.
  panels.reverse(); // means nothing
  homeLeftStanding$.next();
  expect(state.grid()?.panels).toEqual([{ id: 7 }, { id: 8 }]);
});

it('calls nobody home who has gone on while it asked for the home board', () => {
  const { boardLoader, homeLeftStanding$ } = setup();
  // Holds the answer back, so that board 2 can be opened between the question and the reply.
  const answer$ = new Subject<number>();
  vi.spyOn(TestBed.inject(GridService), 'findRootGridId').mockReturnValue(answer$);
  // The fake has no such method that could be spied on, so one is assigned.
  const navigateToGrid = (TestBed.inject(NavigationService).navigateToGrid = vi.fn());
  boardLoader.open(1);
  TestBed.tick();
  homeLeftStanding$.next();
  boardLoader.open(2);
  // By now the current board is 2, no longer the 1 for which was asked, so the answer is dropped
  // before anything navigates.
  answer$.next(1);
  expect(navigateToGrid).not.toHaveBeenCalled();
});

it('forgets on the home board, and only there, which learning path somebody was in', () => {
  const { boardLoader } = setup();
  const reset = vi.spyOn(TestBed.inject(LearningPathNavigationService), 'reset');
  boardLoader.open(2);
  expect(reset).not.toHaveBeenCalled();
  boardLoader.open(1);
  expect(reset).toHaveBeenCalledOnce();
});

it('keeps a panel off the next board that was asked for on the one before', () => {
  const { state } = setup();
  const grid = { id: 2, panels: [], with: (changes: object) => ({ ...grid, ...changes }) } as unknown as Grid;
  state.grid.set(grid);
  // Panel 11 belongs to board 1 and panel 12 to board 2, which is on show, so only 12 gets in.
  for (const parentGridId of [1, 2]) state.replacePanel({ id: 10 + parentGridId, parentGridId } as Panel);
  expect(state.grid()?.panels.map(({ id }) => id)).toEqual([12]);
});

it('remembers of the board on show that it has timed pages: its tiles tell only once', () => {
  const { boardLoader, state } = setup();
  boardLoader.open(2);
  // Set by hand in place of a tile. The faked boards have no view entries, so after the reload
  // only the unchanged board id keeps it true.
  state.hasTimings.set(true);
  boardLoader.reload();
  expect(state.hasTimings()).toBe(true);
  boardLoader.open(1);
  expect(state.hasTimings()).toBe(false);
});

it('brings people home without a network, to the day for which the board was made', () => {
  vi.spyOn(console, 'error').mockReturnValue();
  const { boardLoader, state } = setup();
  // The loader remembers the latest board and the one with this id; so board 1 is still kept after
  // board 2 was shown.
  const gridService = Object.assign(TestBed.inject(GridService), { rootGridId: 1 });
  const days = TestBed.inject(DateTimeProvider);
  const setDate = vi.fn((day: Date) => days.setCurrentDate(day));
  Object.assign(TestBed.inject(DateSimulation), { simulatedDate: () => days.currentDate, setDate });
  // Board 1 is remembered with this day. It lies far ahead because the loader sets no date back
  // while the chosen day is today.
  days.setCurrentDate(new Date(2099, 0, 3));
  boardLoader.open(1);
  boardLoader.open(2);
  days.setCurrentDate(new Date(2099, 0, 5));
  // Status 0 is what Angular reports when no response came at all, which counts as unreachable.
  vi.spyOn(gridService, 'getById').mockReturnValue(throwError(() => new HttpErrorResponse({ status: 0 })));
  boardLoader.open(1);
  // The kept board 1 is shown again, and as it was made for the 3rd while the 5th is chosen, the
  // date goes back to the 3rd.
  expect([state.grid()?.id, setDate.mock.calls]).toEqual([1, [[new Date(2099, 0, 3)]]]);
});
