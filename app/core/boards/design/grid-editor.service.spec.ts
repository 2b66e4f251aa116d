/*
 * Tests the editor service with real services around it and faked HTTP answers, so each test has
 * to answer the requests in the order in which they come up. open() does this for loading board 5.
 * The tests then look at what was taken over from the board, what is applied while somebody edits,
 * how a missing template is dealt with, and when saving asks first.
 */
import type { HttpTestingController } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { firstValueFrom, of } from 'rxjs';
import { fakeServices } from '../../../testing/core-service';
import { ToastService } from '../../dialogs/toast/toast.service';
import { UserService } from '../../session/current-user/user.service';
import { ConfirmationHelper } from '../confirmation-helper';
import { GridBackgroundService } from '../grid-background.service';
import { GridEditorService } from './grid-editor.service';

const white = { normal: '#ffffff', hover: '#ffffff', down: '#ffffff' };
const blue = { normal: '#0000ff', hover: '#0000ff', down: '#0000ff' };
/**
 * The order matters: a board without a design gets the first one, "Weiß".
 */
const templates = [
  { id: 1, name: 'Weiß', colors: [white], secondaryEnabled: false, columnColored: false },
  { id: 2, name: 'Blau', colors: [blue], secondaryEnabled: false, columnColored: false },
];
/**
 * The gridId decides whose design it is: 5 makes it the board's own, another id an inherited one.
 */
const design = (gridId: number, templateId = 2, more = {}) => ({
  gridId,
  templateId,
  colors: [blue],
  secondaryEnabled: false,
  columnColored: false,
  gridBackground: {
    type: 'solid',
    solidColor: '#00FF00',
    gradientConfig: { direction: 'to top', gradientColors: [] },
    imageConfig: { url: '' },
  },
  ...more,
});

/**
 * The editor has to be a first and a last name with one space between them; further words would be
 * lost.
 */
function board(gridDesign?: object, editor = 'Anna Berg', editedAt = '2025-01-01T00:00:00Z') {
  const [firstName, lastName] = editor.split(' ');
  const size = { rows: 2, columns: 3, editingRows: 0, editingColumns: 1 };
  return {
    data: { id: 5, ...size, panels: [], learningPathAllocations: [], gridViewEntries: [], gridDesign },
    meta: {
      createInformation: { creatorId: '', creator: {}, createdAt: editedAt },
      lastEditInformation: { editorId: '', editor: { firstName, lastName }, editedAt },
    },
  };
}

function leadingTo(navigationGridId: number) {
  const { data, meta } = board();
  return { data: { ...data, panels: [{ id: 1, row: 0, column: 0, navigationGridId }] }, meta };
}

describe('the board that is being edited', () => {
  let http: HttpTestingController;
  let service: GridEditorService;
  // Says no, so a question that was asked also shows in the result of the service.
  const getConfirmation = vi.fn(() => of(false));
  const applyGridDesign = vi.fn();

  beforeEach(() => {
    http = fakeServices([
      provideRouter([]),
      { provide: UserService, useValue: { getName: async () => 'Anna Berg' } },
      { provide: ConfirmationHelper, useValue: { getConfirmation } },
    ]);
    vi.spyOn(TestBed.inject(GridBackgroundService), 'applyGridDesign').mockImplementation(applyGridDesign);
    service = TestBed.inject(GridEditorService);
    // Both mocks are shared by all tests, so their calls are forgotten here; the answer of
    // getConfirmation stays.
    getConfirmation.mockClear();
    applyGridDesign.mockClear();
  });

  /** Ends when the editor may be shown. */
  function open(answer: object, rootGridId = 1, boardAbove: number | null = null): Promise<unknown> {
    // Subscribes at once, so the first requests are already waiting when the next lines answer
    // them.
    const opened = firstValueFrom(service.init(5));
    for (const request of http.match('http://core/grids/root')) request.flush(rootGridId); // asked once
    http.expectOne('http://core/grids/5?excludePanelsOutOfBounds=false').flush(answer);
    http.expectOne('http://core/templates/panels').flush(templates);
    http.expectOne('http://core/student-grid-template').flush([{ id: 1, gridId: 5, name: 'Anfang' }]);
    // Comes up only after the answers above, and only for a board that has no design and isn't the
    // home board; match() therefore accepts that there is none.
    for (const request of http.match('http://core/grids/parent/5')) request.flush(boardAbove);
    for (const request of http.match('http://core/grids/2')) request.flush(leadingTo(5));
    return opened;
  }

  // The columns are the design, the id of the home board, the board above, whether the design is
  // inherited, and the selected template. Without a design, the board above decides: 2 means
  // inherited, null means not.
  it.each([
    ['has a design of its own', design(5), 1, null, false, 'Blau'],
    ['inherits its design', design(1), 1, null, true, 'Blau'],
    ['never had a design, nor has the board above', undefined, 1, 2, true, 'Weiß'],
    ['was made for one person', undefined, 1, null, false, 'Weiß'],
    ['is the home board', undefined, 5, null, false, 'Weiß'],
  ])('%s', async (_, gridDesign, rootGridId, boardAbove, isInherited, template) => {
    await open(board(gridDesign), rootGridId, boardAbove);
    expect(service.lockConfig()).toBe(isInherited);
    expect(service.selectedConfig$.value?.name).toBe(template);
    expect(service.studentGridTemplate()?.name).toBe('Anfang');
    expect(service.hasChanges()).toBe(false);
    // It was loaded as 1, so the written state now differs from the saved one.
    service.editingColumns.set(0);
    expect(service.hasChanges()).toBe(true);
  });

  it('shows each change at once, and for upright screens when asked', async () => {
    await open(board(design(5)));
    service.enableVerticalBackground();
    service.gridVerticalBackgroundEditor()?.solidBackground$.next('#ff0000');
    service.showVertical();
    // Changes are gathered for 10 ms before they are applied, so the call isn't there yet.
    await vi.waitFor(() => expect(applyGridDesign).toHaveBeenCalled());
    const [gridId, shown, isVertical] = applyGridDesign.mock.lastCall ?? [];
    expect([gridId, isVertical]).toEqual([5, true]);
    // The stored '#00FF00' arrives in lower case, and the red of the upright background leaves it
    // untouched.
    expect(shown).toMatchObject({ gridBackground: { solidColor: '#00ff00' }, verticalGridBackground: { solidColor: '#ff0000' } });
  });

  it('loads everything anew once when its template is missing, and then keeps its colours', async () => {
    const toasts: string[] = [];
    TestBed.inject(ToastService).toast$.subscribe((toast) => toasts.push(toast?.summary ?? ''));
    // Isn't awaited, because it doesn't end: template 7 isn't among the loaded ones, and the cache
    // request stays unanswered.
    void open(board(design(5, 7)));
    http.expectOne({ method: 'DELETE', url: 'http://admin/cache' }); // reloads the page after its answer
    expect(toasts).toEqual(['Vorlage nicht gefunden']);

    // The first attempt has noted the board's id in the session storage, so this one doesn't empty
    // the cache again.
    await open(board(design(5, 7)));
    http.expectNone('http://admin/cache');
    // The board has a design of its own, so its colours become a new template with the id min(0,
    // 1, 2) - 1 = -1.
    expect(service.selectedConfig$.value).toMatchObject({ templateId: -1, colors: [blue] });
  });

  // The last column counts the questions. Only the third case has none: the name is the user's own
  // and a save has begun here.
  it.each([
    ['somebody else has changed it', 'Max Kern', false, 1],
    ['the user himself has, on another page', 'Anna Berg', false, 1],
    ['he has here, by a save that failed half way', 'Anna Berg', true, 0],
  ])('asks before it is overwritten when %s', async (_, editor, hasBegunToSave, questions) => {
    await open(board(design(5)));
    // Has to follow open(), since loading sets it back to false.
    service.hasBegunToSave = hasBegunToSave;
    const answer = firstValueFrom(service.getConfirmation());
    // An edit one minute ahead is later than the access time, which came from the loaded board.
    http.expectOne('http://core/grids/5').flush(board(design(5), editor, new Date(Date.now() + 60_000).toISOString()));
    expect(await answer).toBe(!questions);
    expect(getConfirmation).toHaveBeenCalledTimes(questions);
  });

  it('does not take its own template, saved before something failed, for the work of others', async () => {
    await open(board(design(5), 'Max Kern'));
    service.colorTemplates.changeSelected({ columnColored: true });
    service.colorTemplates.savePanelTemplateUpdates().subscribe();
    // Only the answer makes the editor note the template as saved here.
    http.expectOne({ method: 'PUT', url: 'http://core/templates/panels/2' }).flush(null);
    const answer = firstValueFrom(service.getConfirmation());
    // The board comes back with the new columnColored, by the same editor and at the same time.
    // The loaded board gets the saved colours before the comparison, so nothing differs and nobody
    // is asked.
    http.expectOne('http://core/grids/5').flush(board(design(5, 2, { columnColored: true }), 'Max Kern'));
    expect(await answer).toBe(true);
  });
});
