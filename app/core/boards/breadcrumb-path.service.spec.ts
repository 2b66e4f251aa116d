/*
 * Tests the path of names from the home board to the current one. Router and navigation are
 * replaced by subjects that the tests push values into, and the boards come from a small table of
 * parents. After each push the helpers let the quiet time pass and then read the path as one line
 * of text.
 */
import { TestBed } from '@angular/core/testing';
import { type Event, NavigationCancel, NavigationEnd, Router } from '@angular/router';
import { BehaviorSubject, Subject, of, throwError } from 'rxjs';
import { NavigationOrigin } from '../../model/options/navigation-origin';
import { BreadcrumbPathService } from './breadcrumb-path.service';
import { GridService } from './grid.service';
import { PanelService } from './panel.service';
import { NavigationService } from '../navigation/navigation.service';

/** Each board below 1, the home board: its parent and the panel that leads there. 6 and 7 contain each other. */
const boards: Record<number, [parent: number, panel: string]> = {
  2: [1, 'Essen'],
  3: [2, 'Obst'],
  6: [7, 'Hin'],
  7: [6, 'Her'],
};

function setup() {
  // The streams start at -1, which is no board and gives an empty path.
  const streams = {
    currentGridId$: new BehaviorSubject(-1),
    currentLearningManagementGrid$: new BehaviorSubject(-1),
    currentCalendarViewId$: new BehaviorSubject(-1),
  };
  const navigation = {
    ...streams,
    origin: NavigationOrigin.GRID,
    // A getter, so that the service reads the id pushed last and not the one from the setup.
    get currentGrid() {
      return streams.currentGridId$.value;
    },
    currentCalendarView: 9,
    currentLearningManagementGrid: 2,
    // The last entry is the calendar view 9; the one before it, 3, is the board it was opened
    // from.
    getNavigationPath: () => [1, 3, 9],
  };
  // Answers with the parent board, whose single panel leads to the board asked for. Ids missing
  // from the table fail, as a deleted board would.
  const getParentGrid = vi.fn((id: number) => {
    const [parent, name] = boards[id] ?? [];
    return parent ? of({ id: parent, panels: [{ name, navigationGridId: id }] }) : throwError(() => new Error('gone'));
  });
  const isRoot = (id: number) => of(id === 1);
  const router = { events: new Subject<Event>(), url: '/menu' };
  TestBed.configureTestingModule({
    providers: [
      { provide: Router, useValue: router },
      { provide: NavigationService, useValue: navigation },
      { provide: GridService, useValue: { isRoot, getParentGrid } },
      { provide: PanelService, useValue: { getKnownNameTree: () => of([]) } },
    ],
  });
  const service = TestBed.inject(BreadcrumbPathService);
  const readPath = async () => {
    // 100 milliseconds are the service's quiet time. The async variant also lets promises settle,
    // which the path needs because it is built with await.
    await vi.advanceTimersByTimeAsync(100);
    return service.breadcrumbPath$.value.map(({ name }) => name).join(' > ');
  };
  const open = (...ids: number[]) => {
    for (const id of ids) streams.currentGridId$.next(id);
    return readPath();
  };
  const arrive = (url: string) => {
    router.url = url;
    router.events.next(new NavigationEnd(1, url, url));
    return readPath();
  };
  return { service, navigation, router, getParentGrid, open, arrive, readPath };
}

beforeEach(() => vi.useFakeTimers());

it('names the way from the home board, once for a burst of changes', async () => {
  const { open, service, getParentGrid } = setup();
  expect(await open(1)).toBe('');
  // Three ids arrive within the quiet time and only 3 is followed. It takes two lookups, from 3 to
  // 2 and from 2 to 1, while the home board before needed none.
  expect(await open(2, 1, 3)).toBe('Essen > Obst');
  expect(service.breadcrumbPath$.value.map(({ gridId }) => gridId)).toEqual([2, 3]);
  expect(getParentGrid).toHaveBeenCalledTimes(2);
});

it('keeps the last way when a board cannot be read, and follows the next one', async () => {
  const { open } = setup();
  await open(3);
  // The error must end only the lookup of this board. If it reached the outer stream, the next
  // board would no longer be followed.
  expect(await open(404)).toBe('Essen > Obst');
  expect(await open(2)).toBe('Essen');
});

it('ends where boards contain each other', async () => {
  // From 6 the way leads by 'Hin' to 7 and by 'Her' back to 6, where it has to stop.
  expect(await setup().open(6)).toBe('Her > Hin');
});

it('shows the board from which a calendar view was opened', async () => {
  const { open, navigation } = setup();
  navigation.origin = NavigationOrigin.CALENDAR_VIEW;
  // The id pushed is the home board, which alone would give an empty path. The names come from
  // board 3 in the navigation path.
  expect(await open(1)).toBe('Essen > Obst');
});

it('still names the place of a learning content when somebody stays with it after all', async () => {
  const { open, arrive, router, readPath } = setup();
  await open(3);
  // The address counts as learning management, so the path is that of board 2 from there, not of
  // the 7 in the address.
  expect(await arrive('/learning-management/edit/7')).toBe('Essen');
  // A cancelled navigation is no arrival, so it starts no new path.
  router.events.next(new NavigationCancel(2, '/menu/3', ''));
  expect(await readPath()).toBe('Essen');
});

it.each(['/grid/3/recycle-bin', '/grid/3/edit?path=1', '/panel-templates?parent=3&x=0&y=1'])(
  'shows the board that %s works on, wherever somebody came from',
  async (url) => {
    const { open, arrive } = setup();
    // The current board remains 2, so 'Obst' can only come from the 3 in the address.
    await open(2);
    expect(await arrive(url)).toBe('Essen > Obst');
  },
);
