/*
 * Checks where a participant is placed on a small path and how far a unit made of parts has come.
 * All cases share one path and one instance built from it; they differ in the percentages viewed
 * and in single fields of the participant.
 */
import type { PathParticipantProgress } from '../../model/learning-paths/path-participant-progress';
import { aLearningPath, aUnit, anEvent } from '../../testing/a-learning-path';
import { ParticipantPositions } from './participant-positions';

const part = (id: number, parent: number) => aUnit(id, [], { referenceType: 'subpanel', parent });
/** 1 opens 2, which is made of 3 and 4 and opens 5 only after failed attempts; 5 completes the path. */
const path = aLearningPath([
  aUnit(5, [anEvent(0)]),
  aUnit(1, [anEvent(2)]),
  aUnit(2, [anEvent(5, 'cancel-count')]),
  part(3, 2),
  part(4, 2),
]);
/**
 * Unit 5 stands first in the list, so the order 1, 2, 5 can come from the events alone.
 */
const positions = new ParticipantPositions(path);

type Viewed = Record<number, number>;
/**
 * A unit counts as completed at exactly 100 percent; fields given last replace the defaults.
 */
const participant = (viewed: Viewed, fields: Partial<PathParticipantProgress> = {}): PathParticipantProgress => ({
  studentGuid: 'tom',
  displayName: 'Tom',
  pathCompleted: false,
  currentUnitId: 1,
  unitProgresses: Object.entries(viewed).map(([id, viewedPercent]) => ({
    unitId: Number(id),
    viewedPercent,
    completed: viewedPercent === 100,
  })),
  lockedUnitIds: [],
  ...fields,
});

it.each([
  { who: 'has not started', viewed: { 1: 100 }, fields: { currentUnitId: -1 }, position: -1 },
  { who: 'has seen nothing yet', viewed: {}, position: -1 },
  { who: 'has begun a unit', viewed: { 1: 50 }, position: 1 },
  { who: 'has done a unit', viewed: { 1: 100 }, position: 2 },
  { who: 'has begun a part of a unit', viewed: { 1: 100, 4: 50 }, position: 2 },
  { who: 'can only go on by failing', viewed: { 3: 100, 4: 100 }, position: 2 },
  { who: 'has done the last unit', viewed: { 5: 100 }, position: 0 },
  { who: 'has completed the path', viewed: {}, fields: { pathCompleted: true }, position: 0 },
])('who $who stands at $position', ({ viewed, fields, position }) => {
  // With 1 done, its successor 2 is the place. Part 4 at 50 counts for 2, its parent. With 3 and 4
  // done, 2 is done as well, but its way to 5 is a negative event and gives no successor, so he
  // stays at 2.
  expect(positions.positionOf(participant(viewed as Viewed, fields), true)).toBe(position);
});

it('within a unit of the monitored path, only what was done there counts', () => {
  expect(positions.positionOf(participant({ 1: 50 }, { pathCompleted: true }), false)).toBe(1);
});

it('a unit without progress of its own is as far as its parts', () => {
  // The parts give (100 + 50) / 2 = 75.
  expect(positions.progressIn(2, participant({ 3: 100, 4: 50 }).unitProgresses)).toMatchObject({ viewedPercent: 75, completed: false });
  // Own progress of 10 wins over a part that is done.
  expect(positions.progressIn(2, participant({ 2: 10, 3: 100 }).unitProgresses)).toMatchObject({ viewedPercent: 10 });
  expect(positions.progressIn(2, [])).toBeUndefined();
});
