import { TestBed } from '@angular/core/testing';
import { ReplaySubject } from 'rxjs';
import { NavigationService } from '../../core/navigation/navigation.service';
import { LearningPathBridge } from '../../core/resources/learning-paths/learning-path-bridge';
import { LearningPathNavigationService } from '../../core/resources/learning-paths/learning-path-navigation.service';
import { NavigationOrigin } from '../../model/options/navigation-origin';
import { aPanel } from '../../testing/pages';
import { PageContentNavigationService } from './page-content-navigation.service';

describe('the way back from pages', () => {
  // Shared by all tests here, hence cleared before each of them.
  const went = vi.fn();
  const getNavigationPath = vi.fn();
  const panel = aPanel([]);

  beforeEach(() => {
    went.mockClear();
    getNavigationPath.mockReturnValue([1, 5]);
    const navigationService = {
      getNavigationPath,
      // Takes the id alone; the navigation mode that the service passes as well is not checked.
      navigateToGrid: (id: number) => went('board', id),
      navigateToHome: () => went('home'),
      navigateBackToPageEditorAfterPreview: (...place: unknown[]) => went('editor', ...place),
    };
    TestBed.configureTestingModule({
      providers: [
        { provide: NavigationService, useValue: navigationService },
        { provide: LearningPathNavigationService, useValue: { navigateBack: () => went('path') } },
      ],
    });
  });

  // A known board wins, here 5, the last id in the path. After -1 the panel's parentGridId counts,
  // which is 3 for this panel. With neither, no positive id remains and the way leads home.
  it.each([
    { path: [1, 5], panel, target: ['board', 5] },
    { path: [-1], panel, target: ['board', 3] },
    { path: [-1], panel: undefined, target: ['home'] },
  ])('leads to $target', ({ path, panel, target }) => {
    // Replaces the path set in beforeEach, and has to come before navigateBack reads it.
    getNavigationPath.mockReturnValue(path);
    TestBed.inject(PageContentNavigationService).navigateBack(panel, undefined, 0);
    expect(went.mock.calls).toEqual([target]);
  });

  it('leads to the editor after a preview', () => {
    const service = TestBed.inject(PageContentNavigationService);
    service.outEditor.set(7);
    service.calendarId.set(2);
    service.origin.set(NavigationOrigin.CALENDAR_MANAGEMENT);
    service.navigateBack(panel, 9, 4);
    // In order: the editor's panel, page index, calendar, grid, date and origin. The date is
    // undefined because this test never sets it.
    expect(went).toHaveBeenCalledWith('editor', 7, 4, 2, 9, undefined, NavigationOrigin.CALENDAR_MANAGEMENT);
  });

  it('answers the learning path that waits, and finds back to one that no longer does', () => {
    const service = TestBed.inject(PageContentNavigationService);
    const { navigationContext } = TestBed.inject(LearningPathBridge).navigation;
    const answers: unknown[] = [];
    const answer$ = new ReplaySubject<boolean>(1);
    answer$.subscribe({ next: (answer) => answers.push(answer), complete: () => answers.push('end') });
    navigationContext.set(answer$);
    service.origin.set(NavigationOrigin.LEARNING_PATH);
    service.navigateBack(panel, undefined, 0);
    // The first call has emptied the context, so this one finds nobody to answer and still has to
    // navigate.
    service.navigateBack(panel, undefined, 0);
    // A single true and a single end, although navigateBack ran twice.
    expect(answers).toEqual([true, 'end']);
    expect(went.mock.calls).toEqual([['path'], ['path']]);
  });
});
