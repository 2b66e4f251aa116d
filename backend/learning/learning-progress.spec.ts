/*
 * Checks how seeing pages, answering questions and leaving early add up to open, locked and
 * completed units and paths. Each test runs on a fresh store in a temporary folder, with the clock
 * standing on a Wednesday. The helpers write panels and paths straight into that store, play
 * attempts as the one student, and then read the results back as short texts. Panels must exist
 * before somebody learns from them, and paths before the attempt that is to count in them, because
 * an attempt notes its units when it is opened.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import type { LearningConditionName } from '../../app/model/learning-paths/learning-condition-types';
import type { LearningPathRequest } from '../../app/model/mappers/records/learning-path.record';
import { type StoredPages, type StoredPanel, newPanelSettings } from '../boards/boards';
import { newPerson, type Person } from '../people/people';
import { Store } from '../store/store';
import { LearningPaths } from './learning-paths';
import { LearningProgress } from './learning-progress';

type Unit = LearningPathRequest['units'][number];
/**
 * The number is what the condition is compared with, so it is a percentage for "test-pass" but a
 * plain count for "cancel-count" and "days-since-first-view". Left out, it becomes 100.
 */
type Line = [target: number | 'end', condition: LearningConditionName, percentage?: number];

/**
 * The weekday matters: pages with "EVERY:WE" are shown at the start, those with "EVERY:MO" or
 * "EVERY:SU" are not.
 */
const wednesday = '2027-01-06T12:00:00+01:00';
const student = 'student';
let store: Store;
let folder: string;

// Only Date is faked, so real timers go on working. The person has to be stored as a student: for
// anybody else all paths count as given, and tests about paths that are not on a board would prove
// nothing.
beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(wednesday) });
  folder = mkdtempSync(join(tmpdir(), 'dadez-'));
  store = new Store(folder);
  store.records<Person>('people').put(newPerson({ id: student, kind: 'student' }));
});
afterEach(() => {
  vi.useRealTimers();
  store.close();
  rmSync(folder, { recursive: true });
});

/** Pages are named by their display times; "?" asks a question that brings one point. */
function panel(id: number, pages: string[], settings: Partial<StoredPanel['settings']> = {}): void {
  // Stored under a key ending in "Content", which is how hasTasks recognises a task in the text of
  // the pages.
  const question = { points: 1, hasMultipleCorrectAnswers: false, answers: [{ correct: true }, { correct: false }] };
  // "?EVERY:WE" gives a page with a question and the display time "EVERY:WE"; "?" and "" give null
  // as display time. Content ids follow from panel and place, so the second page of panel 1 holds
  // content 11. More than ten pages would run into the ids of the next panel.
  const stored = pages.map((page, index) => ({
    displayTime: page.replace('?', '') || null,
    layoutContent: { cells: [{ content: { id: id * 10 + index, ...(page.includes('?') && { multipleChoiceContent: question }) } }] },
  }));
  store.records('panels').put({ id, settings: { ...newPanelSettings, ...settings } } as never);
  store.records<StoredPages>('pages').put({ id, pages: stored as never });
}

/** Gives the ids of its units. Lines name their targets by place. */
function path(id: number, units: (Partial<Unit> & { lines?: Line[] })[], isGiven = true): number[] {
  // Units go through fromRequest as if an editor had sent them, so new ids and the targets of
  // lines are worked out by the real code.
  const learningPaths = new LearningPaths(store);
  // Place 0 becomes -1 and place 2 becomes -3. Only ids below zero are replaced by new ones, so
  // counting can't start at 0. Tests use the same numbers for parent: -1 is the first unit.
  const unitId = (place: number) => -1 - place;
  const request: LearningPathRequest = {
    name: `Pfad ${id}`,
    description: '',
    categories: [],
    completion: { x: 0, y: 0 },
    actions: [],
    units: units.map(({ lines = [], ...unit }, place) => ({
      id: unitId(place),
      name: '',
      displayMeta: { x: 0, y: 0 },
      referenceId: '',
      referenceType: 'panel',
      ...unit,
      events: lines.map(([target, conditionType, percentage = 100]) => ({
        eventType: target === 'end' ? 'completion' : 'unit-unlock',
        targetId: target === 'end' ? undefined : unitId(target),
        conditions: [{ conditionType, comparator: 'gte', percentage }],
      })),
    })),
  };
  const stored = { ...learningPaths.fromRequest(request), id, isDeleted: false, meta: {} as never };
  // Without this allocation the path is not the student's own, and opens at most as a unit of
  // another path. The id of the path serves for the allocation, too.
  if (isGiven)
    learningPaths.allocations.put({ id, gridId: 1, row: 0, column: 0, studentGuid: student, learningPathId: id, meta: {} as never });
  return learningPaths.paths.put(stored).units.map((unit) => unit.id);
}

/** Opens a panel, sees pages and answers its question, each with 0 or 1 point. */
function learn(panelId: number, places: number[], points: Record<number, number> = {}, shownPanelId = panelId): void {
  // One instance serves the whole attempt; the next attempt gets a new one and reads the paths and
  // standings afresh.
  const progress = new LearningProgress(store);
  // The units that profit are fixed here. What this very attempt unlocks gets nothing from it.
  const key = progress.open(student, panelId, shownPanelId);
  if (!key) return;
  // These places count only the pages shown that day, while the keys of points below count all
  // stored pages, since content ids are built from those. With a first page that has run out, the
  // second stored page is seen as place 1 but answered as place 2.
  for (const place of places) progress.see(key, student, place);
  for (const [place, gained] of Object.entries(points)) progress.answer(key, student, shownPanelId * 10 + Number(place) - 1, gained);
  // Closing decides whether the attempt was cancelled: some page was seen, but not the last one
  // shown.
  progress.close(key, student);
}

/**
 * Standings are remembered within an instance, so each look needs a new one to notice what was
 * learned or how the time has moved on.
 */
const of = (unitIds: number[]) => new LearningProgress(store).ofUnits(student, unitIds);
/** "done", else "open" or "locked", with what was seen. */
const states = (unitIds: number[]) =>
  of(unitIds).map(({ completed, unlocked, viewedPercent }) => `${completed ? 'done' : unlocked ? 'open' : 'locked'} ${viewedPercent}`);
/**
 * Only one student exists, so the first entry is his. It is undefined where the path lies on
 * nobody's board.
 */
const isFinished = (pathId: number) =>
  new LearningProgress(store).ofParticipants(new LearningPaths(store).paths.get(pathId)!)[0]?.pathCompleted;

describe('a unit', () => {
  it('whose line asks for "bestanden" is completed only when that holds', () => {
    panel(1, ['?', '?', '']);
    const units = path(1, [{ referenceId: '1', lines: [[1, 'test-pass', 80]] }, {}]);
    // One of two points is less than the 80 percent asked for, so having seen all pages is not
    // enough.
    learn(1, [1, 2, 3], { 1: 1, 2: 0 });
    expect(states(units)).toEqual(['open 100', 'locked 0']);
    learn(1, [1, 2, 3], { 1: 1, 2: 1 });
    expect(states(units)).toEqual(['done 100', 'open 0']);
  });

  it('is completed by whoever may go on, though he doesn’t get its certificate', () => {
    panel(1, ['?', '?', '']);
    const units = path(1, [{ referenceId: '1', lines: [[1, 'test-pass', 50]] }, {}]);
    const { paths } = new LearningPaths(store);
    const [test, next] = paths.get(1)!.units;
    const [line] = test!.events;
    // Copies the line but triggers an action and asks for 90 percent. Such events are left out
    // when completion is decided, so 50 percent still completes the unit.
    const certificate = {
      ...line!,
      type: 'trigger-action' as const,
      conditions: line!.conditions.map((each) => ({ ...each, percentage: 90 })),
    };
    paths.change(1, { units: [{ ...test!, events: [line!, certificate] }, next!] });
    learn(1, [1, 2, 3], { 1: 1, 2: 0 });
    expect(states(units)).toEqual(['done 100', 'open 0']);
  });

  it.each([
    { title: 'on another day', pages: ['', '?EVERY:WE'], linkedPanelId: undefined },
    { title: 'where its tile is a link', pages: ['', '?'], linkedPanelId: 1 },
  ])('of several contents isn’t passed by whoever failed in its quiz, also $title', ({ pages, linkedPanelId }) => {
    panel(1, pages);
    panel(2, ['']);
    panel(3, []);
    // With a linked panel the attempt is opened for panel 3, but pages and content ids come from
    // panel 1.
    store.records<StoredPanel>('panels').change(3, { linkedPanelId });
    const referenceId = linkedPanelId ? '3' : '1';
    const units = path(1, [
      { referenceId: '', lines: [[3, 'test-pass', 80]] },
      { referenceId, referenceType: 'subpanel', parent: -1 },
      { referenceId: '2', referenceType: 'subpanel', parent: -1 },
      {},
    ]);
    const scores = () => of(units).map(({ scorePercent, unlocked }) => (unlocked ? scorePercent : 'locked'));
    learn(Number(referenceId), [1, 2], { 2: 0 }, 1);
    learn(2, [1]);
    expect(scores()).toEqual([0, 0, 100, 'locked']);
    vi.setSystemTime(new Date('2027-01-07T12:00:00+01:00'));
    // On Thursday only the page without a question is shown. Seeing it must not count as passing,
    // because the panel still has a task on its other page.
    if (!linkedPanelId) learn(1, [1]);
    expect(scores()).toEqual([0, 0, 100, 'locked']);
    vi.setSystemTime(new Date('2027-01-13T12:00:00+01:00'));
    learn(Number(referenceId), [2], { 2: 1 }, 1);
    vi.setSystemTime(new Date('2027-01-14T12:00:00+01:00'));
    expect(scores()).toEqual([100, 100, 100, 0]);
    const [{ unitProgresses = [] } = {}] = new LearningProgress(store).ofParticipants(new LearningPaths(store).paths.get(1)!);
    // The second content scored 100 by being seen, but it asks nothing, so the overview for staff
    // leaves its result out.
    expect(unitProgresses.map(({ scorePercent }) => scorePercent)).toEqual([100, 100, undefined, undefined]);
  });

  it('that asks nothing is passed by whoever has seen it', () => {
    panel(1, ['', '']);
    const units = path(1, [{ referenceId: '1', lines: [[1, 'test-pass', 80]] }, {}]);
    learn(1, [1, 2]);
    expect(states(units)).toEqual(['done 100', 'open 0']);
  });

  it.each([
    { title: 'that are for other weekdays', pages: ['?', '?EVERY:MO', 'EVERY:WE', 'EVERY:SU'] },
    { title: 'whose last day has passed', pages: ['UNTIL:2026-12-31', '?', '', '?UNTIL:2026-12-31'] },
    { title: 'that chance has left out', pages: ['?', '?', '?'], settings: { randomPageOrder: true, showSingleRandomPage: true } },
  ])('needs no pages $title', ({ pages, settings }) => {
    panel(1, pages, settings);
    // The second line would open the third unit after one cancelled attempt. It stays locked
    // because the last page shown was reached, even if later stored pages were not.
    const units = path(1, [{ referenceId: '1', lines: [[1, 'test-pass', 100], [2, 'cancel-count', 1]] }, {}, {}]); // prettier-ignore
    learn(1, settings ? [1] : [1, 2], { [pages.indexOf('?') + 1]: 1 });
    expect(states(units)).toEqual(['done 100', 'open 0', 'locked 0']);
    vi.setSystemTime(new Date('2027-01-11T12:00:00+01:00')); // a Monday, with other pages
    // Seeing one of several pages on Monday would give less than 100 percent, but the best day
    // counts, and a completed unit collects no cancellations.
    learn(1, [1]);
    expect(states(units).slice(0, 2)).toEqual(['done 100', 'open 0']);
  });

  it('whose pages will never be shown again holds nobody back', () => {
    panel(1, ['?UNTIL:2026-12-31', 'BETWEEN:2026-01-01,2026-02-01']);
    const units = path(1, [{ referenceId: '1', lines: [[1, 'test-pass']] }, {}]);
    // No page is seen: opening the attempt already notes 100 percent, and closing it without pages
    // is no cancellation.
    learn(1, []);
    expect(states(units)).toEqual(['done 100', 'open 0']);
  });

  it('is cancelled by whoever doesn’t reach its last page, and goes on where he was', () => {
    panel(1, ['EVERY:SU', '', '', '', '']);
    const units = path(1, [{ referenceId: '1', lines: [[1, 'cancel-count', 2]] }, {}]);
    learn(1, [1, 2]);
    // Four pages are shown on Wednesday, so two of them make 50 percent. The furthest page is 3
    // because it is counted among the stored pages, where the Sunday page is the first.
    expect(of(units)[0]).toMatchObject({ viewedPercent: 50, furthestPage: 3 });
    learn(1, [3, 4]);
    // The first attempt was the only cancelled one. If this look back counted, there would be two,
    // and the second unit would open.
    learn(1, [1]); // only to see it again
    expect(states(units)).toEqual(['done 100', 'locked 0']);
  });

  it('opens another one by waiting from one calendar day to the next', () => {
    panel(1, ['', '']);
    const units = path(1, [{ referenceId: '1', lines: [[1, 'days-since-first-view', 1]] }, {}]);
    learn(1, [1]);
    vi.setSystemTime(new Date('2027-01-06T23:59:00+01:00'));
    expect(states(units)[1]).toBe('locked 0');
    // Little more than twelve hours have gone by, but the date has changed, and that makes one
    // day.
    vi.setSystemTime(new Date('2027-01-07T00:01:00+01:00'));
    expect(states(units)[1]).toBe('open 0');
  });
});

describe('what is learned', () => {
  it('counts in other paths only where it is open', () => {
    panel(1, ['']);
    panel(2, ['']);
    const first = path(1, [{ referenceId: '1', lines: [['end', 'view']] }]);
    const second = path(2, [
      { referenceId: '2', lines: [[1, 'view']] },
      { referenceId: '1', lines: [[2, 'view']] },
      { referenceId: '1', lines: [['end', 'view']] },
    ]);
    const notGiven = path(3, [{ referenceId: '1', lines: [['end', 'view']] }], false);
    const deleted = path(4, [{ referenceId: '1', lines: [['end', 'view']] }]);
    new LearningPaths(store).paths.change(4, { isDeleted: true });
    learn(1, [1]);
    // The deleted path still reads as open because it lies on the board, yet nothing is counted in
    // it. The one that was not given stays locked.
    expect([first, second, notGiven, deleted].map((units) => states(units).at(-1))).toEqual(['done 100', 'locked 0', 'locked 0', 'open 0']);
    expect([isFinished(1), isFinished(2)]).toEqual([true, false]);
    learn(2, [1]);
    learn(1, [1]);
    // Both later units show panel 1. The third was still locked when the attempt began, so the
    // panel has to be seen again for it.
    expect(states(second)).toEqual(['done 100', 'done 100', 'open 0']); // the same content once more
  });

  it('in a folder opens what waits for it', () => {
    panel(1, []);
    store.records('panels').change(1, { navigationGridId: 50 } as never);
    panel(4, ['']);
    store.records('panels').change(4, { hasPageContent: true } as never);
    panel(2, ['', '']);
    store.records('panels').change(2, { parentGridId: 50, hasPageContent: true } as never);
    panel(3, []);
    store.records('panels').change(3, { parentGridId: 50, linkedPanelId: 4 } as never);
    const lines: Line[] = [[2, 'view'], [3, 'cancel-count', 1]]; // prettier-ignore
    const units = path(1, [{ referenceId: '1', lines }, { referenceId: '1', referenceType: 'subfolder', parent: -1 }, {}, {}]);
    learn(2, [1, 2]);
    // The folder holds panels 2 and 3, so one of them seen completely makes half.
    expect(states(units)).toEqual(['open 50', 'open 50', 'locked 0', 'locked 0']);
    learn(3, [1], {}, 4);
    learn(2, [1]); // only to see it again
    expect(states(units)).toEqual(['done 100', 'done 100', 'open 0', 'locked 0']);
    // Progress is stored for each panel in the folder. Resetting the folder removes these entries,
    // and the unit around it falls back with them.
    new LearningProgress(store).reset(student, units[1]!);
    expect(states(units)).toEqual(['open 0', 'open 0', 'locked 0', 'locked 0']);
  });

  it('in a path within a path is seen in both', () => {
    panel(1, ['']);
    panel(2, ['', '']);
    const inner = path(2, [{ referenceId: '1', lines: [[1, 'view']] }, { referenceId: '2', lines: [['end', 'view']] }], false); // prettier-ignore
    const outer = path(1, [
      { referenceId: '3', lines: [[1, 'view']] },
      { referenceId: '2', referenceType: 'learningpath', lines: [[2, 'completion'], [3, 'days-since-first-view', 1]] }, // prettier-ignore
      {},
      {},
    ]);
    panel(3, ['']);
    learn(1, [1]);
    // Nothing was noted for panel 1, since no attempt could be opened, so it has to be seen again
    // after panel 3.
    expect(states(inner)).toEqual(['locked 0', 'locked 0']); // the path that holds it is locked
    learn(3, [1]);
    learn(1, [1]);
    expect(states(outer)).toEqual(['done 100', 'open 50', 'locked 0', 'locked 0']);
    vi.setSystemTime(new Date('2027-01-07T08:00:00+01:00'));
    // The inner path was first seen the day before, which is enough for the waiting line, while
    // the "completion" line still needs its end.
    expect(states(outer)).toEqual(['done 100', 'open 50', 'locked 0', 'open 0']);
    learn(2, [1, 2]);
    expect(states(outer)).toEqual(['done 100', 'done 100', 'open 0', 'open 0']);
  });
});

it('finishes a path with all its ends, but without the detours that somebody didn’t need', () => {
  for (const id of [1, 2, 3]) panel(id, ['', '']);
  const [cook, tidy, practise] = [1, 2, 3].map((id) => ({ referenceId: `${id}` }));
  const end: Line[] = [['end', 'view']];
  path(1, [{ ...cook, lines: end }, { ...tidy, lines: end }]); // prettier-ignore
  path(2, [{ ...cook, lines: [...end, [1, 'cancel-count', 1]] }, { ...practise, lines: [[2, 'view']] }, { ...practise, lines: end }]); // prettier-ignore
  path(3, [{ ...tidy, lines: [...end, [1, 'cancel-count', 1]] }, { ...practise, lines: end }]); // prettier-ignore
  const finished = () => [1, 2, 3].filter(isFinished);
  learn(1, [1, 2]);
  // In path 2 the last unit can only be reached after a cancelled attempt, so its end isn't
  // required. Path 1 has two ordinary ends and still lacks the second.
  expect(finished()).toEqual([2]);
  learn(2, [1]); // left before its end
  learn(3, [1, 2]);
  // The cancelled attempt opened the detour in path 3, and the end lying on it finishes the path
  // although the ordinary end wasn't reached.
  expect(finished()).toEqual([2, 3]);
  // Pages add up over attempts, so the second page alone completes the panel and with it path 1.
  learn(2, [2]);
  expect(finished()).toEqual([1, 2, 3]);
});
