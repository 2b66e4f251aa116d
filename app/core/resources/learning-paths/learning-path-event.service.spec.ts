/*
 * Checks which edges of a learning path may be drawn, and what removing or moving one leaves
 * behind, as well as moving nodes and making temporary ids. The edge tests write edges as short
 * text: edge turns it into graph ids, and edgesOf turns a changed path back into text to compare.
 * Unit 7 and action 7 share a number, so a mix-up between the two kinds shows in the results.
 */
import { TestBed } from '@angular/core/testing';
import { type LearningPath, type LearningUnitEvent, createCondition } from '../../../model/learning-paths/learning-path';
import { aLearningPath, aUnit } from '../../../testing/a-learning-path';
import { LearningActionService } from './learning-action.service';
import { LearningPathEventService } from './learning-path-event.service';
import { LearningPathIdFactory } from './learning-path-id-factory';

/**
 * Runs on through the whole file, so tests compare event ids with those of the path they started
 * from, not with fixed numbers.
 */
let events = 0;
const leads = (type: LearningUnitEvent['type'], targetId?: number): LearningUnitEvent => ({
  id: ++events,
  type,
  targetId,
  conditions: [createCondition()],
});

/** Unit 5 opens unit 7 and sets off action 7; unit 7 completes the path; unit 2 leads nowhere. */
function aPath(): LearningPath {
  // The order counts: later tests take units[0] as unit 5, units[1] as unit 7 and actions[0] as
  // action 7.
  return {
    ...aLearningPath([aUnit(5, [leads('unit-unlock', 7), leads('trigger-action', 7)]), aUnit(7, [leads('completion')]), aUnit(2)]),
    actions: [7, 2].map((id) => ({ id, actionType: 'send-mail', position: { x: 0, y: 0 } })),
  };
}

/** '5>7 5>A7': where all edges lead. */
const edgesOf = ({ units }: LearningPath) =>
  units
    .flatMap(({ id, events: own }) =>
      own.map(({ type, targetId }) => `${id}>${type === 'completion' ? 'end' : `${type === 'trigger-action' ? 'A' : ''}${targetId}`}`),
    )
    .join(' ');

/**
 * A function, so that the service is injected inside the running test and not while the file
 * loads.
 */
const service = () => TestBed.inject(LearningPathEventService);
const edge = (text: string) => {
  const [source, target] = text.split('>');
  return { source, target };
};

it.each([
  ['5>7', false, 'a second edge to the same unit'],
  ['5>A7', false, 'a second edge to the same action'],
  ['7>2', false, 'a unit that completes the path'],
  ['A7>2', false, 'an action'],
  ['5>9', false, 'nowhere'],
  ['2>2', false, 'itself'],
  ['5>A2', true, 'another action'],
  ['5#out>2#in', true, 'ends that say more'],
  ['2>end', true, 'the completion'],
])('an edge %s: allowed %s (%s)', (text, isAllowed) => {
  // prepareCreation gives undefined for a forbidden edge. 'A7>2' fails because sources are looked
  // up among units only, '5>9' because no node 9 exists.
  expect(!!service().prepareCreation(edge(text), aPath())).toBe(isAllowed);
});

it.each([
  ['5>7', '5>A7 7>end'],
  ['5>A7', '5>7 7>end'],
  ['7>end', '5>7 5>A7'],
  ['5>9', '5>7 5>A7 7>end'],
])('without the edge %s', (removed, left) => {
  expect(edgesOf(service().removeEvent(edge(removed), aPath()))).toBe(left);
});

it.each([
  ['5>7', '5>end', '5>end 5>A7 7>end'],
  ['5>A7', '5>2', '5>7 5>2 7>end'],
  ['5>7', '2>7', '5>7 5>A7 7>end'], // from another unit
  ['5>7', '5>A7', '5>7 5>A7 7>end'], // there is one already
  ['5>7', '5>5', '5>7 5>A7 7>end'],
])('the edge %s, moved to %s', (from, to, expected) => {
  // Kept in a variable, because each call of aPath makes events with new ids.
  const path = aPath();
  const moved = service().moveEvent(edge(from), edge(to), path);
  expect(edgesOf(moved)).toBe(expected);
  // Moved or not, the events of unit 5 must keep their ids, conditions and order; only type and
  // target may change.
  expect(moved.units[0].events.map(({ id, conditions }) => ({ id, conditions }))).toEqual(
    path.units[0].events.map(({ id, conditions }) => ({ id, conditions })),
  );
});

it('moves the unit or the action that a node stands for, though both have the same id', () => {
  const move = (id: string) => {
    const node = { id, x: 3, y: 4 };
    // The node goes through both services, and each leaves the path alone when the id isn't of its
    // kind. 'end' is neither unit nor action, so both positions stay 0.
    const { units, actions } = TestBed.inject(LearningActionService).moveAction(node, service().moveUnit(node, aPath()));
    return [units[1].meta.x, actions[0].position.x];
  };
  expect([move('7'), move('A7'), move('end')]).toEqual([
    [3, 0],
    [0, 3],
    [0, 0],
  ]);
});

it('gives what is new ids of its own, each kind by itself', () => {
  const factory = TestBed.inject(LearningPathIdFactory);
  expect([
    factory.createNewUnitId(),
    factory.createNewUnitId(),
    factory.createEvent('completion').id,
    factory.createAction('send-mail').id,
  ]).toEqual([-1, -2, -1, -1]);
  // Without the reset the next unit id would be -3.
  factory.resetIds();
  expect(factory.createNewUnitId()).toBe(-1);
});
