/*
 * Checks how views are merged into a board and how new ones are sent. Reading boards goes to a
 * mock of GridService, so the merge needs no HTTP answers, while creating an entry goes through
 * the HTTP testing controller. The service keeps source, target and chosen area between calls, so
 * the order of the setters and of create decides what happens.
 */
import { HttpErrorResponse } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { firstValueFrom, of, throwError } from 'rxjs';
import { Grid } from '../../model/board/grid';
import { GridAccessibilitySettings } from '../../model/board/grid-accessibility-settings';
import { GridViewEntry } from '../../model/board/grid-view-entry';
import type { Panel } from '../../model/board/panel';
import { aPanel } from '../../testing/a-panel';
import { fakeServices } from '../../testing/core-service';
import { GridViewEntryService } from './grid-view-entry.service';
import { GridService } from './grid.service';

const grid = (id: number, panels: Panel[], entries: GridViewEntry[] = []) =>
  new Grid(id, 2, 3, 0, 0, panels, new GridAccessibilitySettings(), [], undefined, undefined, entries);

describe('GridViewEntryService', () => {
  const getById = vi.fn();
  const setUp = () => {
    const http = fakeServices([{ provide: GridService, useValue: { getById } }]);
    return { http, views: TestBed.inject(GridViewEntryService) };
  };

  // Four entries name the sources 2, 2, 3 and 4, which makes three loads. Board 3 answers 404 and
  // board 4 answers 403, and both add nothing, while panel 20 of board 2 appears once for each of
  // its two entries, at columns 0 and 1.
  it('loads each source once, and does without those that were deleted or are kept from somebody', async () => {
    const { views } = setUp();
    const failure = (status: number) => throwError(() => new HttpErrorResponse({ status }));
    const entries = [2, 2, 3, 4].map((source, index) => new GridViewEntry(index, source, 0, 0, 0, 0, 1, index));
    const board = grid(1, [], entries);
    getById.mockImplementation((id: number) => (id === 2 ? of(grid(2, [aPanel({ id: 20 })])) : failure(id === 3 ? 404 : 403)));
    const merged = await firstValueFrom(views.mergeViews(board));
    expect(merged.panels.map(({ id, column }) => [id, column])).toEqual([
      [20, 0],
      [20, 1],
    ]);
    expect(getById).toHaveBeenCalledTimes(3);
    // Any status other than 403 and 404 must fail the whole merge, or a passing outage would look
    // like a board without views.
    getById.mockReturnValue(failure(503));
    await expect(firstValueFrom(views.mergeViews(board))).rejects.toMatchObject({ status: 503 });
  });

  it('creates an entry only when an area was chosen, and then forgets the choice', () => {
    const { http, views } = setUp();
    const reset = vi.fn();
    views.resetPositionData$.subscribe(reset);
    // The callback uses failures, which is declared below; this works because create is first
    // called after that declaration.
    const create = () =>
      views.createGridViewEntry({ row: 1, column: 2 }, null).subscribe({ error: ({ message }) => failures.push(message) });
    const failures: string[] = [];
    views.setSourceGrid(2);
    views.setTargetGrid(1);
    create();
    views.setSourceData({ rowStart: 0, rowEnd: 1, columnStart: 0, columnEnd: 0 });
    create();
    const request = http.expectOne('http://core/grid-view-entries');
    // The null display time becomes undefined in the body, and the round trip through JSON drops
    // it, as sending would.
    expect(JSON.parse(JSON.stringify(request.request.body))).toEqual({
      ...{ sourceGridId: 2, sourceRowStart: 0, sourceRowEnd: 1, sourceColumnStart: 0, sourceColumnEnd: 0 },
      ...{ targetGridId: 1, targetRow: 1, targetColumn: 2 },
    });
    // Only the answer clears the chosen area and announces the reset, so the next create fails
    // again although both board ids are still set.
    request.flush(null);
    create();
    expect([failures, reset.mock.calls.length]).toEqual([['Grids not defined', 'Grids not defined'], 1]);
  });
});
