/*
 * Checks the rules by which units of a path are ordered, shown by level, cut down to what is
 * within reach, and locked. The first block covers the pure functions on lists of units and their
 * unlock graph; the second covers the conditions that lock a single unit, the choice of the next
 * tile and the progress of units made of parts. Units are built with the events by which they open
 * others, so a lock on unit 2 is written down at unit 1.
 */
import type { LearningUnit } from '../../model/learning-paths/learning-path';
import type { UnitProgress } from '../../model/learning-paths/unit-progress';
import { aProgress, aUnit, anEvent } from '../../testing/a-learning-path';
import { nextTile } from './board-tile';
import { openConditions, shownProgresses } from './locked-units';
import { buildUnlockGraph, filterUnlockedUnits, sortTopologically, unitsOfLevel } from './unit-order';

/**
 * Units without a record are missing from the map, which stands for nothing begun.
 */
const byUnit = (...progresses: UnitProgress[]) => new Map(progresses.map((progress) => [progress.unitId, progress]));
const ids = (units: readonly LearningUnit[]) => units.map(({ id }) => id);
/**
 * The graph is built from the same list, so each target in it that has a unit here can be counted.
 */
const sorted = (units: LearningUnit[]) => ids(sortTopologically(units, buildUnlockGraph(units)));

describe('the units of a learning path', () => {
  it.each([
    { rule: 'keep their order without events', units: [aUnit(2), aUnit(1)], order: [2, 1] },
    { rule: 'follow those that open them', units: [aUnit(3), aUnit(2, [anEvent(3)]), aUnit(1, [anEvent(2)])], order: [1, 2, 3] },
    { rule: 'that one unit opens follow its events', units: [aUnit(1, [anEvent(3), anEvent(2)]), aUnit(2), aUnit(3)], order: [1, 3, 2] },
    { rule: 'may be opened twice by the same', units: [aUnit(2), aUnit(1, [anEvent(2), anEvent(2, 'cancel-count')])], order: [1, 2] },
    { rule: 'are missing on a circle', units: [aUnit(1, [anEvent(2)]), aUnit(2, [anEvent(1)]), aUnit(3)], order: [3] },
  ])('$rule', ({ units, order }) => {
    // A unit is added when the count of events it waits for reaches 0. Opened twice by unit 1,
    // unit 2 goes from 2 to 1 to 0 and is added once. On the circle, 1 and 2 both stay at 1 and
    // never get in.
    expect(sorted(units)).toEqual(order);
  });

  it('show those within a unit only on its own level', () => {
    // Units 1 and 4 show the same panel. Their parts must still be kept apart, so parents are
    // matched by unit id and not by reference.
    const ofTheSamePanel = { referenceId: '1' };
    const units = [
      aUnit(1, [], ofTheSamePanel),
      aUnit(2, [], { referenceType: 'subpanel', parent: 1 }),
      aUnit(3, [], { referenceType: 'learningpath' }),
      aUnit(4, [], ofTheSamePanel),
      aUnit(5, [], { referenceType: 'subpanel', parent: 4 }),
    ];
    // Neither -1 nor 99 is the id of a unit, so both give the level of the path itself.
    expect([-1, 1, 4, 99].map((unitId) => ids(unitsOfLevel(units, unitId)))).toEqual([[1, 3, 4], [2], [5], [1, 3, 4]]);
  });

  it('are cut down to what can be done now and what that opens', () => {
    const units = [aUnit(1, [anEvent(2)]), aUnit(2, [anEvent(3)]), aUnit(3, [anEvent(4)]), aUnit(4)];
    const done = byUnit(aProgress(1, { completed: true }), aProgress(2));
    // 1 is done and drops out. 2 is open because 1 is done, and brings 3 along as its target. 4
    // would need 3 first.
    expect(ids(filterUnlockedUnits(units, buildUnlockGraph(units), done))).toEqual([2, 3]);
  });
});

describe('a unit', () => {
  const isLocked = (units: LearningUnit[], id: number, ...progresses: UnitProgress[]) =>
    openConditions(units, byUnit(...progresses)).has(id);

  it('opens with what is required, or when the service says so', () => {
    const units = [aUnit(1, [anEvent(2)]), aUnit(2)];
    expect(isLocked(units, 2)).toBe(true);
    expect(isLocked(units, 1)).toBe(false);
    expect(isLocked(units, 2, aProgress(1, { completed: true }))).toBe(false);
    expect(isLocked(units, 2, aProgress(2, { unlocked: true }))).toBe(false);
    // The condition names the unit to be done, not the locked one.
    expect(openConditions(units, byUnit()).get(2)).toMatchObject([{ fromUnit: 'Einheit 1' }]);
  });

  it('that is done stays open, also when staff have put another one before it since', () => {
    const units = [aUnit(1, [anEvent(2)]), aUnit(2)];
    expect(isLocked(units, 2, aProgress(2, { completed: true }))).toBe(false);
  });

  it('that can be done now comes before one that is locked', () => {
    const tile = (id: number) => ({ id, referenceId: id, referenceType: 'panel' as const });
    const locked = { ...tile(1), openConditions: [{ fromUnit: 'Einheit 3', event: anEvent(1) }] };
    expect(nextTile([locked, tile(2)])?.id).toBe(2);
    // With nothing else to do, the locked tile is still better than none.
    expect(nextTile([locked])?.id).toBe(1);
  });

  it('that failed attempts open stays locked until the service says so, but can be seen coming', () => {
    const units = [aUnit(1, [anEvent(2), anEvent(2, 'cancel-count')]), aUnit(2)];
    const done = aProgress(1, { completed: true });
    // The two functions differ on purpose: the completed unit 1 meets the required event, and the
    // one for failed attempts still locks here but is passed over by the filter below.
    expect(isLocked(units, 2, done)).toBe(true);
    expect(ids(filterUnlockedUnits(units, buildUnlockGraph(units), byUnit(done)))).toEqual([2]);
  });

  it('made of others is as far as they are', () => {
    const part = (id: number) => aUnit(id, [], { referenceType: 'subpanel', parent: 1 });
    const units = [aUnit(1), part(2), part(3), part(4)];
    const done = [2, 3, 4].map((id) => aProgress(id, { completed: true }));
    // Units 3 and 4 are done and 2 has no record: 200 / 3 is rounded to 67.
    expect(shownProgresses(units, byUnit(...done.slice(1))).get(1)).toMatchObject({ viewedPercent: 67, completed: false });
    // A record for unit 1 itself is there too, and the parts still decide.
    expect(shownProgresses(units, byUnit(aProgress(1), ...done)).get(1)).toMatchObject({ viewedPercent: 100, completed: true });
  });
});
