import { TestBed } from '@angular/core/testing';
import { NEVER, concat, of, throwError } from 'rxjs';
import type { PanelContentDescriptor } from '../../model/board/panel-content-descriptor';
import { aPanel } from '../../testing/a-panel';
import { KeptSounds } from '../media/sound/kept-sounds';
import { SharedPictures } from '../media/pictures/shared-pictures';
import type { Panel } from '../../model/board/panel';
import { PolicyHierarchyService } from '../session/rights/policy-hierarchy.service';
import { BoardsAhead } from './boards-ahead';
import { GridViewEntryService } from './grid-view-entry.service';
import { GridService } from './grid.service';
import { CoreHttpService } from '../platform/http/core-http.service';

/** Shows one picture, named after the panel. */
function withPicture(id: number) {
  const content = { pictureContents: [{ filePath: `picture ${id}` }], pictureWithSubContents: [] };
  return aPanel({ id, panelContentDescriptors: [{ layoutContent: { cells: [{ content }] } } as unknown as PanelContentDescriptor] });
}

/** Each board holds a panel of its own number and a hidden one. Pictures come at once, but for those named as slow. */
function setup({ slow = new Set<string>(), room = Infinity } = {}) {
  vi.useFakeTimers();
  // Holds board ids as numbers and pictures or sounds as texts, in the order of the requests.
  const asked: (number | string)[] = [];
  const kept: string[] = [];
  const getById = (id: number) => {
    asked.push(id);
    return id === 404 ? throwError(() => new Error()) : of({ id, panels: [withPicture(id), withPicture(-1)] });
  };
  // A kept picture is not noted again. A slow one is noted but neither emits nor enters the
  // memory, so its board stays unfinished.
  const load = (address: string) => {
    if (!kept.includes(address)) asked.push(address);
    if (slow.has(address)) return NEVER;
    kept.push(address);
    // Above its limit the memory drops the picture that came first.
    if (kept.length > room) kept.shift();
    // The stream stays open after its value, so a board can finish only if the code under test
    // stops listening after the first one.
    return concat(of('blob:'), NEVER);
  };
  const getBlobResponse = (file: string) => {
    asked.push(file);
    return of(new Blob());
  };
  TestBed.configureTestingModule({
    providers: [
      { provide: GridService, useValue: { getById } },
      { provide: GridViewEntryService, useValue: { mergeViews: (grid: unknown) => of(grid) } },
      { provide: SharedPictures, useValue: { load, has: (address: string) => kept.includes(address) } },
      { provide: CoreHttpService, useValue: { createAudioUrl: (file: string) => file, getBlobResponse } },
      { provide: PolicyHierarchyService, useValue: { may: (_action: string, { id }: Panel) => id > 0 } },
    ],
  });
  const boardsAhead = TestBed.inject(BoardsAhead);
  const look = (gridIds: number[]) => boardsAhead.fetchWhileQuiet(gridIds).subscribe();
  return { look, asked, slow, boardsAhead };
}

it('fetches what the tiles say, once, and leaves the boards behind them the first seconds', () => {
  const { boardsAhead, asked } = setup();
  const content = { audioContents: [{ file: 'hello' }, { file: 'hello' }] };
  const panels = [aPanel({ panelContentDescriptors: [{ layoutContent: { cells: [{ content }] } } as unknown as PanelContentDescriptor] })];
  // The second round adds no request, because the sound is kept by then. 6000 milliseconds lie
  // beyond the 5000 for which sounds are held back.
  for (const expected of [['hello'], ['hello']]) {
    boardsAhead.fetchSounds(panels).subscribe();
    vi.advanceTimersByTime(6000);
    expect(asked).toEqual(expected);
  }
  // The kept sound arrives during subscribe, without a new request.
  const heard = vi.fn();
  TestBed.inject(KeptSounds).load('hello').subscribe(heard);
  expect([heard.mock.calls.length, asked]).toEqual([1, ['hello']]);
});

it('fetches what lies behind the board while nobody touches it, one board after the other and none twice', () => {
  const { look, asked } = setup();
  const looking = look([2, 404, 3]);
  vi.advanceTimersByTime(300);
  // The touch at 300 starts the 400 milliseconds of quiet again. At 600 nothing may have been
  // asked yet; at 800 the wait is over.
  document.dispatchEvent(new Event('pointerdown'));
  vi.advanceTimersByTime(300);
  expect(asked).toEqual([]);
  vi.advanceTimersByTime(200);
  // Board 404 fails without ending the row, and the picture of the hidden panel -1 is not asked
  // for.
  expect(asked).toEqual([2, 'picture 2', 404, 3, 'picture 3']);
  looking.unsubscribe();
  asked.length = 0;
  // Board 3 is left out because its picture is still in the memory, so the row begins with 4.
  look([3, 4]);
  vi.advanceTimersByTime(500);
  expect(asked).toEqual([4, 'picture 4']);
});

it('stops at a touch and goes on later', () => {
  const { look, asked, slow } = setup({ slow: new Set(['picture 2']) });
  look([2, 3]);
  vi.advanceTimersByTime(1000);
  expect(asked).toEqual([2, 'picture 2']);
  document.dispatchEvent(new Event('keydown'));
  // Board 2 was cut off before its picture came and is not remembered as done, so it is fetched
  // again in full.
  slow.clear();
  vi.advanceTimersByTime(500);
  expect(asked.slice(2)).toEqual([2, 'picture 2', 3, 'picture 3']);
});

it('ends before boards push each other out of the memory', () => {
  // With room for two, the picture of board 4 pushes out that of board 2, the first of this run.
  // That ends the row before board 5.
  const { look, asked } = setup({ room: 2 });
  look([2, 3, 4, 5, 6]);
  vi.advanceTimersByTime(1000);
  expect(asked).not.toContain(5);
});
