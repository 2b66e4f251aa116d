/*
 * Drives GridService against the HTTP testing controller and checks which requests leave it as
 * much as what it returns. A test subscribes first, then expects and flushes the request, and only
 * then awaits the result, since nothing arrives before the flush. Each test starts with new
 * services and so with empty caches.
 */
import type { HttpTestingController } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { firstValueFrom } from 'rxjs';
import { Grid } from '../../model/board/grid';
import { GridAccessibilitySettings } from '../../model/board/grid-accessibility-settings';
import type { Panel } from '../../model/board/panel';
import { fakeServices } from '../../testing/core-service';
import { GridService } from './grid.service';
import { NavigationService } from '../navigation/navigation.service';

/**
 * Builds the body of a board answer, with two rows, three columns and no working area. Panels get
 * default fields that the given ones override, and the one date serves as both creation and last
 * edit.
 */
function answer(id: number, panels: { id: number; navigationGridId?: number }[] = [], editedAt = '2025-01-01T00:00:00Z') {
  const panel = { row: 0, column: 0, name: '', panelContentDescriptors: [], settings: {} };
  return {
    data: {
      id,
      rows: 2,
      columns: 3,
      editingRows: 0,
      editingColumns: 0,
      panels: panels.map((each) => ({ ...panel, ...each })),
      learningPathAllocations: [],
      gridViewEntries: [],
    },
    meta: {
      createInformation: { creatorId: '', creator: {}, createdAt: editedAt },
      lastEditInformation: { editorId: '', editor: { firstName: 'Anna', lastName: 'Berg' }, editedAt },
    },
  };
}

describe('GridService', () => {
  let http: HttpTestingController;
  let grids: GridService;
  // Fails unless exactly one request matches, and the query is part of the match, so a plain
  // expectation does not accept a request with flags.
  const expectGrid = (id: number, query = '') => http.expectOne(`http://core/grids/${id}${query}`);

  beforeEach(() => {
    http = fakeServices([provideRouter([])]);
    grids = TestBed.inject(GridService);
  });
  // Fails a test that leaves a request unexpected, which is how answers from a cache are proved to
  // cause no traffic.
  afterEach(() => http.verify());

  // Both callers get the very same object from one request. A call with either flag bypasses that
  // cache in both directions, so a fuller board never reaches somebody who asked for the plain
  // one.
  it('shares a board among all who ask at once, and asks anew for more than viewers see', async () => {
    const both = Promise.all([grids.getById(5), grids.getById(5)].map((grid$) => firstValueFrom(grid$)));
    expectGrid(5).flush(answer(5));
    const [first, second] = await both;
    expect(first).toBe(second);
    grids.getById(5, true).subscribe();
    expectGrid(5, '?excludePanelsOutOfBounds=false');
    grids.getById(5, false, true).subscribe();
    expectGrid(5, '?includePanelStatistics=true');
    // Id 0 is refused before any request is made.
    await expect(firstValueFrom(grids.getById(0))).rejects.toThrow('Id is not defined');
  });

  // Both calls go through getParentGrid and share one lookup. It asks for the parent's id, 2, then
  // loads board 2; panel 21 there leads to 5, so no second load with the working area is needed.
  it('finds the panel that leads to a board, with one request for many who ask, and remembers it', async () => {
    const asked = Promise.all([firstValueFrom(grids.getParentPanel(5)), firstValueFrom(grids.getParentGrid(5))]);
    http.expectOne('http://core/grids/parent/5').flush(2);
    expectGrid(2).flush(answer(2, [{ id: 20 }, { id: 21, navigationGridId: 5 }]));
    const [panel, parent] = await asked;
    expect([panel?.id, parent?.id]).toEqual([21, 2]);
    // The parent is now remembered, so the same object comes back without a request.
    expect(await firstValueFrom(grids.getParentGrid(5))).toBe(parent);
  });

  // The plain board 2 has no panel leading to 5, so it is loaded once more with the panels out of
  // bounds, where panel 21 turns up.
  it('finds that panel beside its board, too', async () => {
    const panel = firstValueFrom(grids.getParentPanel(5));
    http.expectOne('http://core/grids/parent/5').flush(2);
    expectGrid(2).flush(answer(2, [{ id: 20 }]));
    expectGrid(2, '?excludePanelsOutOfBounds=false').flush(answer(2, [{ id: 20 }, { id: 21, navigationGridId: 5 }]));
    expect((await panel)?.id).toBe(21);
  });

  // A failed lookup counts as having no parent instead of an error, and an id that is not a number
  // ends without a request.
  it('has no parent board for the home board, nor when it cannot be found out', async () => {
    const parent = firstValueFrom(grids.getParentGrid(1));
    http.expectOne('http://core/grids/parent/1').flush('', { status: 404, statusText: 'Not Found' });
    expect(await parent).toBeUndefined();
    expect(await firstValueFrom(grids.getParentGrid(NaN))).toBeUndefined();
  });

  // A failure must not stay in the cache, or isRoot would get the old 503 instead of sending a
  // second request.
  it('asks once for the home board, and again after a failure', async () => {
    const failing = firstValueFrom(grids.getRootGridId());
    http.expectOne('http://core/grids/root').flush('', { status: 503, statusText: 'Service Unavailable' });
    await expect(failing).rejects.toMatchObject({ status: 503 });
    const isRoot = firstValueFrom(grids.isRoot(7));
    http.expectOne('http://core/grids/root').flush(7);
    expect(await isRoot).toBe(true);
    expect([await firstValueFrom(grids.getRootGridId()), grids.rootGridId]).toEqual([7, 7]);
    // Two subscribers share the one request under way, and a later one gets the id from the field
    // where it was stored.
    grids.dadezRootGrid$.subscribe();
    grids.dadezRootGrid$.subscribe();
    http.expectOne('http://core/grids/dadez').flush(1);
    expect(await firstValueFrom(grids.dadezRootGrid$)).toBe(1);
  });

  it('answers at once which board is the home board, and finds out when it has become another one', async () => {
    // Only the date is faked, so promises and timers run on as usual while the cache sees time
    // pass.
    vi.useFakeTimers({ toFake: ['Date'] });
    grids.getRootGridId().subscribe();
    http.expectOne('http://core/grids/root').flush(7);
    // The lookup is kept for 60 seconds, so after 61 the known 7 is still returned at once, but a
    // request goes out behind it. Its answer, 8, is what the next caller gets.
    vi.setSystemTime(Date.now() + 61_000);
    expect(await firstValueFrom(grids.getRootGridId())).toBe(7);
    http.expectOne('http://core/grids/root').flush(8);
    expect(await firstValueFrom(grids.getRootGridId())).toBe(8);
  });

  it('notices when somebody else has changed a board', async () => {
    const opened = new Date('2025-02-01');
    const check = (editedAt: string) => {
      // Without this the second check would be answered with the board cached by the first, and
      // its new edit date would never be seen.
      grids.invalidateCache();
      const result = firstValueFrom(
        grids.wasEditedSinceAccess(new Grid(5, 2, 3, 0, 0, [], new GridAccessibilitySettings(), [], undefined, undefined), opened),
      );
      expectGrid(5).flush(answer(5, [], editedAt));
      return result;
    };
    // The board was opened on 1 February: an edit on 31 January is earlier and does not count, one
    // on 2 February does. Neither side has a design, so the dates alone decide.
    expect(await check('2025-01-31T12:00:00Z')).toMatchObject({ wasEdited: false });
    expect(await check('2025-02-02T12:00:00Z')).toMatchObject({ wasEdited: true, meta: { editorName: 'Anna Berg' } });
  });

  // A 404 means that the design is no longer there, which is what the caller wanted; a 403 must
  // still reach him as an error.
  it('takes a design that has gone for deleted, and nothing else', async () => {
    const deleted = (status: number) => {
      const result = firstValueFrom(grids.deleteGridDesign(5)).then(
        () => true,
        () => false,
      );
      http.expectOne('http://core/grids/5/grid-design').flush('', { status, statusText: '' });
      return result;
    };
    expect([await deleted(404), await deleted(403)]).toEqual([true, false]);
  });

  it('knows the free places', () => {
    const panels = [
      { id: 1, row: 0, column: 0 },
      { id: 2, row: 1, column: 2 },
    ] as Panel[];
    const allocations = [{ position: { row: 0, column: 1 } }] as never;
    const grid = new Grid(5, 2, 3, 1, 1, panels, new GridAccessibilitySettings(), allocations, undefined, undefined);
    const places = (withEditingSpace: boolean) =>
      grids.generateEmptyPanels(grid, withEditingSpace).map(({ row, column }) => `${row},${column}`);
    // Of the six places, two hold panels and one an allocation, which leaves three. The working
    // area adds a row and a column, so twelve places less the same three leave nine.
    expect(places(false)).toEqual(['0,2', '1,0', '1,1']);
    expect(places(true)).toEqual(['0,2', '0,3', '1,0', '1,1', '1,3', '2,0', '2,1', '2,2', '2,3']);
    // The free places passed in are empty, so the result holds just the place of the removed
    // panel. The board handed in keeps its two panels, since a new one is returned.
    const changed = grids.replacePanelWithEmptyPanel(grid, [], panels[1]);
    expect([changed.grid.panels, changed.emptyPanels, grid.panels.length]).toEqual([[panels[0]], [{ row: 1, column: 2 }], 2]);
  });

  // Both kinds of board feed one stream, so whichever was opened last wins. The null comes first
  // because the stream repeats its current value to a new listener.
  it('tells which board was opened last', () => {
    const seen: unknown[] = [];
    grids.getLatestGridInfo().subscribe((info) => seen.push(info && [info.id, info.context]));
    const navigation = TestBed.inject(NavigationService);
    navigation.currentGrid = 4;
    navigation.currentLearningManagementGrid = 9;
    expect(seen).toEqual([null, [4, 'dadez'], [9, 'lern']]);
  });
});
