/*
 * Drives the navigation service through a real router and judges it by the address and the place
 * it arrives at. One wildcard route accepts every address, so no screen of the application is
 * needed; its guard follows `isAdmitted`, which lets a test have navigations refused. Parent
 * boards, panels and the learning path's step back are answered by mocks. Navigations are awaited
 * one by one, because place and way back are read from the address when a navigation ends.
 */
import { provideHttpClient } from '@angular/common/http';
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Router, provideRouter } from '@angular/router';
import { RouterTestingHarness } from '@angular/router/testing';
import { EMPTY, Subject, of, throwError } from 'rxjs';
import { NavigationMode } from '../../model/options/navigation-mode';
import { NavigationOrigin } from '../../model/options/navigation-origin';
import { CoreHttpService } from '../platform/http/core-http.service';
import { LearningPathNavigationService } from '../resources/learning-paths/learning-path-navigation.service';
import { HistoryStateService } from './history-state.service';
import { NavigationService } from './navigation.service';
import { PanelService } from '../boards/panel.service';

/**
 * Counts the screens that are really built. Only a router outlet builds one, so the number matters
 * just where the harness provides it.
 */
let builtScreens = 0;

@Component({ template: '' })
class AnyScreenComponent {
  constructor() {
    builtScreens++;
  }
}

const { NAVIGATION_PUSH, NAVIGATION_POP, NAVIGATION_CLEAR, NAVIGATION_SLEEP } = NavigationMode;

describe('NavigationService', () => {
  const getBasic = vi.fn();
  const getPanel = vi.fn();
  const navigateBack = vi.fn();
  let isAdmitted: boolean;
  let router: Router;
  let navigation: NavigationService;

  beforeEach(() => {
    isAdmitted = true;
    // The reset also clears answers queued with `mockReturnValueOnce`. EMPTY completes without a
    // value, so a lookup that a test didn't prepare yields nothing.
    for (const mock of [getBasic, getPanel, navigateBack]) mock.mockReset().mockReturnValue(EMPTY);
    TestBed.configureTestingModule({
      providers: [
        provideHttpClient(),
        provideRouter([{ path: '**', component: AnyScreenComponent, canActivate: [() => isAdmitted] }]),
        { provide: CoreHttpService, useValue: { getBasic } },
        { provide: PanelService, useValue: { getById: getPanel } },
        { provide: LearningPathNavigationService, useValue: { navigateBack } },
      ],
    });
    router = TestBed.inject(Router);
    navigation = TestBed.inject(NavigationService);
  });

  it('walks down and back up, and carries the way back in the address', async () => {
    await navigation.navigateToGrid(4, NAVIGATION_CLEAR);
    expect(router.url).toBe('/menu/4?path=');
    await navigation.navigateToGrid(9, NAVIGATION_PUSH);
    await navigation.navigateToGrid(12, NAVIGATION_PUSH);
    expect(router.url).toBe('/menu/12?path=4,9');
    expect(navigation.getNavigationPath()).toEqual([4, 9, 12]);
    expect(await navigation.navigateToGrid(12, NAVIGATION_PUSH)).toBe(true);
    expect(router.url).toBe('/menu/12?path=4,9');

    await navigation.navigateToPanel(7);
    expect(router.url).toBe('/menu/12/7?path=4,9');
    // SLEEP keeps the way as it is, so returning from the panel leaves 4,9; the step back then
    // takes 9 off its end.
    await navigation.navigateToGrid(12, NAVIGATION_SLEEP);
    await navigation.navigateBackFromGrid({ id: 12 });
    expect(router.url).toBe('/menu/9?path=4');
  });

  it('takes place and way back from the address after every navigation', async () => {
    await router.navigateByUrl('/menu/12/7?path=4,9');
    expect([navigation.currentGrid, navigation.currentPanel, navigation.gridPath]).toEqual([12, 7, [4, 9]]);
    await router.navigateByUrl('/calendar-view/3/5/8?path=5');
    expect([navigation.currentCalendarView, navigation.currentGrid, navigation.gridPath]).toEqual([3, 5, [5]]);
    await router.navigateByUrl('/learning-management/6');
    // Neither `preview` here nor the 0 below is an id, so the boards stay 6 and 5. The way back
    // still ends up empty, because a menu address without `path` means that there is none.
    await router.navigateByUrl('/learning-management/preview/7');
    await router.navigateByUrl('/menu/0');
    expect([navigation.currentLearningManagementGrid, navigation.currentGrid, navigation.gridPath]).toEqual([6, 5, []]);
  });

  it('leads on by a second touch where the first came to nothing', async () => {
    await navigation.navigateToGrid(4, NAVIGATION_CLEAR);
    // A refusal must leave way back and area as they were: the later push still has 4 alone behind
    // it and stays among the boards.
    isAdmitted = false;
    expect(await navigation.navigateToGrid(9, NAVIGATION_PUSH)).toBe(false);
    expect(await navigation.navigateToArea(NavigationOrigin.LEARNING_MANAGEMENT, 6)).toBe(false);
    isAdmitted = true;
    await navigation.navigateToGrid(9, NAVIGATION_PUSH);
    expect(router.url).toBe('/menu/9?path=4');
  });

  it('remembers the board behind the media pool for the screens that are opened from there', async () => {
    await navigation.navigateToGrid(4, NAVIGATION_CLEAR);
    await navigation.navigateToMediaPool();
    // The second call starts from the media pool itself and must not overwrite the remembered 4.
    await navigation.navigateToMediaPool();
    expect(sessionStorage.getItem('GridId')).toBe('4');
    // Session storage outlives the test bed, so the key is removed by hand for the tests that
    // follow.
    sessionStorage.removeItem('GridId');
  });

  it('finds the board of an edited panel, unless the user has gone on in the meantime', async () => {
    const panel$ = new Subject<{ parentGridId: number }>();
    getPanel.mockReturnValue(panel$);
    await router.navigateByUrl('/panel/7/edit');
    panel$.next({ parentGridId: 20 });
    expect(navigation.currentGrid).toBe(20);
    // The other query makes this a new navigation, as the router skips an address equal to the
    // present one. So a second lookup is pending when the user leaves, and its late 20 must not
    // replace 30.
    await router.navigateByUrl('/panel/7/edit?path=1');
    await router.navigateByUrl('/menu/30');
    panel$.next({ parentGridId: 20 });
    expect(navigation.currentGrid).toBe(30);
  });

  it('returns from an event of a calendar view to the view and its opening board', async () => {
    await navigation.navigateToGrid(12, NAVIGATION_CLEAR);
    await navigation.navigateToCalendarView(3);
    expect(router.url).toBe('/calendar-view/3/12?path=12');
    navigation.origin = NavigationOrigin.CALENDAR_VIEW; // as the screen does

    await navigation.navigateToPanel(7, NavigationOrigin.CALENDAR_VIEW);
    expect(router.url).toBe('/calendar-view/3/12/7?path=12');
    // The last entry of the path stands for the present place, here the view, and SLEEP adds
    // nothing to `path=12`.
    await navigation.navigateToGrid(navigation.getNavigationPath().at(-1)!, NAVIGATION_SLEEP);
    expect(router.url).toBe('/calendar-view/3/12?path=12');
  });

  it('leads from a board that a calendar view opened back to the view, then to the opening board', async () => {
    await navigation.navigateToGrid(12, NAVIGATION_CLEAR);
    await navigation.navigateToCalendarView(3);
    navigation.origin = NavigationOrigin.CALENDAR_VIEW;
    // Views stand on the way back as negative numbers, so view 3, written -3, and board 3 can't be
    // confused.
    await navigation.navigateToGrid(3, NAVIGATION_PUSH); // a board with the same number as the view
    navigation.origin = NavigationOrigin.GRID;
    expect(router.url).toBe('/menu/3?path=12,-3');

    await navigation.navigateBackFromGrid({ id: 3 });
    expect(router.url).toBe('/calendar-view/3/12?path=12');
    // While a way back is known, its last stop, 12, decides where this leads, not the given board.
    await navigation.navigateBackFromGrid({ id: 99 });
    expect(router.url).toBe('/menu/12?path=');
  });

  it('goes up to the parent board when no way back is known, and stays when there is none', async () => {
    // The first lookup gives 2 as the parent of board 5; the next one, for board 2, fails, which
    // counts as having no parent.
    getBasic.mockReturnValueOnce(of(2)).mockReturnValueOnce(throwError(() => new Error('offline')));
    expect(await navigation.navigateBackFromGrid({ id: 5 })).toBe(true);
    expect(getBasic).toHaveBeenCalledWith('grids/parent/5');
    expect(router.url).toBe('/menu/2?path=');
    expect(await navigation.navigateBackFromGrid({ id: 2 })).toBe(false);
    expect(router.url).toBe('/menu/2?path=');
  });

  it('hands the step back to the learning path that opened the board', async () => {
    // The 0 marks the learning path as the first stop. Boards opened later come off before it: 6
    // leads to 5 by address alone, and only the step from 5 reaches `navigateBack`.
    await router.navigateByUrl('/menu/5?path=0');
    await navigation.navigateToGrid(6, NAVIGATION_PUSH);
    await navigation.navigateBackFromGrid({ id: 6 });
    expect([router.url, navigateBack.mock.calls]).toEqual(['/menu/5?path=0', []]);
    expect(await navigation.navigateBackFromGrid({ id: 5 })).toBe(true);
    expect(navigateBack).toHaveBeenCalledOnce();
  });

  it('moves in the learning management without touching the board', async () => {
    await navigation.navigateToGrid(12, NAVIGATION_CLEAR);
    navigation.origin = NavigationOrigin.LEARNING_MANAGEMENT;
    await navigation.navigateToGrid(30, NAVIGATION_CLEAR);
    await navigation.navigateToGrid(31, NAVIGATION_PUSH);
    expect([router.url, navigation.currentGrid]).toEqual(['/learning-management/31?path=30', 12]);
    await navigation.navigateToGrid(30, NAVIGATION_POP);
    // 0 asks for the area itself, without a board or a way back in the address.
    await navigation.navigateToGrid(0, NAVIGATION_CLEAR);
    expect(router.url).toBe('/learning-management');
  });

  it('builds an editor anew without losing the way back', async () => {
    // The harness supplies the outlet without which no screen would be built.
    await RouterTestingHarness.create();
    await router.navigateByUrl('/menu/12?path=4,9');
    await navigation.navigateToPanelEditorById(7);
    builtScreens = 0;
    // Both addresses match the same route, so the router reuses the component and only the address
    // changes.
    await navigation.navigateToPanelEditorById(8);
    expect(builtScreens).toBe(0); // the router keeps the screen
    await navigation.navigateAndReloadPanelEditorById(9);
    // The same address a second time must build the screen again too, hence 2.
    await navigation.navigateAndReloadPanelEditorById(9);
    expect([builtScreens, router.url]).toEqual([2, '/panel/9/edit?path=4,9']);
    // Plain navigation keeps the screen again afterwards: the forced rebuilding mustn't last.
    await navigation.navigateToPanelEditorById(7);
    expect(builtScreens).toBe(2);
  });

  it('opens editors and previews with their state', async () => {
    await router.navigateByUrl('/menu/12?path=4,9');
    await navigation.navigateToPanelEditorById(7, undefined, undefined, 12);
    expect(router.url).toBe('/panel/7/edit?path=4,9');
    // A partial match, since the router adds a field of its own to the history state.
    expect(TestBed.inject(HistoryStateService).currentState).toMatchObject({
      isCalendarManagement: false,
      gridId: 12,
    });

    await navigation.navigateToPagePreview(7, 2);
    expect(router.url).toBe('/menu/12/7?path=4,9&preview=1&previewIndex=2');
    await navigation.navigateToPageEditorById(7, NavigationOrigin.LEARNING_MANAGEMENT);
    expect(router.url).toBe('/learning-management/edit/7/content');
  });

  // Absent values vanish, an `&` inside a value is escaped so that it can't start another key, and
  // without any pairs the address gets no `?`.
  it.each([
    ['/x?path=1', { preview: 1, previewIndex: undefined }, '/x?path=1&preview=1'],
    ['/x', { name: 'a&b', at: new Date(0), none: null }, '/x?name=a%26b&at=1970-01-01T00%3A00%3A00.000Z'],
    ['/x', {}, '/x'],
  ])('adds query keys to %s', (url, params, expected) => {
    expect(navigation.appendQueryParams(url, params)).toBe(expected);
  });
});
