/*
 * Tests the draft by pressing and releasing at slots and looking at the areas that result, and the
 * geometry functions with plain bounds. Each test that works on a draft builds its own, so their
 * order doesn't matter. Two ways of counting meet here: slots begin at 0, while bounds are grid
 * lines that begin at 1 and end one past the last track. The slot 1, 0 thus has the bounds 2, 3,
 * 1, 2.
 */
import { Direction } from '../../model/options/direction';
import { LayoutDraft } from './layout-draft';
import {
  type AreaBounds,
  type LayoutEditorArea,
  canGrow,
  coveredAreas,
  covers,
  hasSameBounds,
  readTracks,
  resized,
  spannedBounds,
  writeTracks,
} from './layout-geometry';

const bounds = (rowStart: number, rowEnd: number, columnStart: number, columnEnd: number): AreaBounds => ({
  rowStart,
  rowEnd,
  columnStart,
  columnEnd,
});
const area = (index: number, place: AreaBounds, hasContent = false): LayoutEditorArea => ({ index, ...place, hasContent });
const slot = (row: number, column: number) => ({ row, column });

/** Three rows, three columns; an area over the whole first row, one below it at the left. */
function setup() {
  const [head, left] = [area(0, bounds(1, 2, 1, 4), true), area(1, bounds(2, 3, 1, 2))];
  const draft = new LayoutDraft({ rowTemplate: '1fr 2fr 1fr', columnTemplate: '1fr 100px 1fr', cells: [head, left] });
  // The draft doesn't look up areas itself: press() relies on being given the topmost one, as the
  // dialog does.
  const top = (row: number, column: number) => [...draft.areas()].reverse().find((found) => covers(found, slot(row, column)));
  const drag = (from: [number, number], to: [number, number]) => {
    draft.press(slot(...from), top(...from));
    // No moveTo() is needed in between, because release() takes the end from its own slot.
    draft.release(slot(...to));
  };
  return { draft, head, left, drag, click: (row: number, column: number) => drag([row, column], [row, column]) };
}

describe('a layout under work', () => {
  it('reads and writes its tracks', () => {
    expect(writeTracks(readTracks('1.50fr 01px 2.50%'))).toBe('1.5fr 1px 2.5%');
    for (const text of ['1fr  1fr', ' 1fr', 'apx', '2em', '']) expect(() => readTracks(text)).toThrow('Invalid template string');
  });

  it('gets new areas where somebody draws, and moves the selected one', () => {
    const { draft, drag, click } = setup();
    drag([2, 2], [1, 1]);
    expect(draft.areas().at(-1)).toEqual(area(2, bounds(2, 4, 2, 4)));
    click(0, 1);
    expect(draft.selected()?.index).toBe(0);
    drag([0, 1], [0, 2]);
    expect(draft.areas()[0]).toEqual(area(0, bounds(1, 2, 2, 4), true));
    expect(draft.selected()).toBeUndefined();
    // The move has freed this slot and ended the selection, so the click adds an area of one slot,
    // with 3 as the next unused index.
    click(0, 0);
    expect(draft.areas().at(-1)).toEqual(area(3, bounds(1, 2, 1, 2)));
  });

  it('leaves alone what is only passed, and lets a selected area reach from its far corner', () => {
    const { draft, head, left, drag, click } = setup();
    // The press hits an area that isn't selected, so no start is set, and the release elsewhere is
    // no click either.
    drag([0, 0], [2, 2]);
    expect(draft.areas()).toEqual([head, left]);
    click(1, 0);
    drag([0, 0], [2, 1]);
    expect(draft.areas()[1]).toEqual(area(1, bounds(2, 4, 1, 3)));
  });

  it('keeps areas, also outside, when tracks go, and the sizes of those that stay', () => {
    const { draft } = setup();
    draft.add(bounds(3, 4, 3, 4));
    draft.setCount('rows', 2);
    // 12 is cut to the limit of 10: three columns stay and seven of 1fr are added, which makes
    // eight after the 100px.
    draft.setCount('columns', 12);
    expect(draft.layout).toMatchObject({ rowTemplate: '1fr 2fr', columnTemplate: `1fr 100px${' 1fr'.repeat(8)}` });
    expect(draft.areas()[2]).toEqual(area(2, bounds(3, 4, 3, 4)));
    expect(canGrow(draft.areas()[2], Direction.South, 2, 10)).toBe(false);
  });

  it('takes a template and keeps each area that lies where it has one, once', () => {
    const { draft, head } = setup();
    const whole = { rowTemplate: '1fr', columnTemplate: '1fr', cells: [bounds(1, 2, 1, 2)] };
    expect(draft.areasFor(whole).losesContents).toBe(true);
    const twins = { rowTemplate: '1fr 1fr', columnTemplate: '1fr 1fr 1fr', cells: [bounds(1, 2, 1, 4), bounds(1, 2, 1, 4)] };
    // The first twin takes over the head, the second finds nothing left to match. Only the left
    // area goes, and it is empty.
    expect(draft.areasFor(twins).losesContents).toBe(false);
    draft.apply(twins);
    // The trials before used up no index, as areasFor() counts in a local copy; the new twin
    // therefore gets 2, and the next area 3.
    expect(draft.areas()).toEqual([head, area(2, bounds(1, 2, 1, 4))]);
    draft.add(bounds(1, 2, 1, 2));
    expect(draft.areas()[2].index).toBe(3);
  });

  it('becomes a single area that keeps what the first one holds', () => {
    const { draft } = setup();
    // Only the second area would go, and it holds nothing.
    expect(draft.contentsLostByReset).toBe(false);
    draft.reset();
    expect(draft.layout).toEqual({ rowTemplate: '1fr', columnTemplate: '1fr', cells: [area(0, bounds(1, 2, 1, 2), true)] });
  });
});

it('tells areas that others hide together', () => {
  const [wide, left, right] = [area(0, bounds(1, 2, 1, 3)), area(1, bounds(1, 2, 1, 2)), area(2, bounds(1, 2, 2, 3))];
  expect(coveredAreas([wide, left])).toEqual([]);
  expect(coveredAreas([left, wide])).toEqual([left]);
  // Neither half hides the wide area alone, but columns 1 to 2 and 2 to 3 together fill it.
  expect(coveredAreas([wide, left, right])).toEqual([wide]);
});

it.each([
  [Direction.North, 'shrink', bounds(2, 3, 1, 2)],
  [Direction.East, 'grow', bounds(1, 3, 1, 3)],
  [Direction.South, 'shrink', bounds(1, 2, 1, 2)],
  [Direction.South, 'grow', bounds(1, 4, 1, 2)],
] as const)('changes the size of an area on side %s: %s', (side, change, expected) => {
  // The two slots are turned back into bounds for the comparison. North moves the start line and
  // south the end: rows 1 to 3 shrink to 2 to 3 or to 1 to 2.
  expect(hasSameBounds(spannedBounds(...resized(bounds(1, 3, 1, 2), side, change)), expected)).toBe(true);
});
