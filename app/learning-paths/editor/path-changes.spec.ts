/*
 * Tests the functions that give a changed copy of a path, mostly on one small path in which units,
 * a part, an action and a certificate refer to each other. `shape` condenses the result to text,
 * so one comparison shows both what was removed and which references went with it. Further tests
 * cover the fitting of conditions and the placing of new boxes.
 */
import { LearningConditionTypes } from '../../model/learning-paths/learning-condition-types';
import type { LearningPath, LearningUnit } from '../../model/learning-paths/learning-path';
import { aLearningPath, aUnit, anEvent } from '../../testing/a-learning-path';
import { withAction, withChangedUnit, withUnit, withoutAction, withoutRepeatedConditions, withoutUnit } from './path-changes';

const part = (id: number, parent: number, events: LearningUnit['events'] = []) => aUnit(id, events, { parent, referenceType: 'subpanel' });

/** Unit 1 opens 2, whose part 3 opens 4; the certificate covers 1 and 3. */
function aPath(): LearningPath {
  const position = { x: 0, y: 0 };
  const units = [1, 3].map((id) => ({ id, name: `Einheit ${id}` }));
  return {
    ...aLearningPath([aUnit(1, [anEvent(2), { ...anEvent(7), type: 'trigger-action' }]), aUnit(2), part(3, 2, [anEvent(4)]), aUnit(4)]),
    actions: [{ id: 7, position, actionType: 'create-certificate', certificateAction: { certificate: units[0], mailAdresses: [], units } }],
  };
}

/**
 * '1>2,7' reads as unit 1 with events to 2 and 7; '4>' is a unit without events.
 */
const shape = ({ units, actions }: LearningPath) => ({
  units: units.map(({ id, events }) => `${id}>${events.map(({ targetId }) => targetId).join()}`).join(' '),
  covered: actions.map(({ certificateAction }) => certificateAction?.units.map(({ name }) => name).join()),
});

it('a unit goes with its parts, and nothing speaks of them any more', () => {
  // Part 3 goes along with unit 2, and so do the line from 1 and the name on the certificate. A
  // fresh unit with the same id is enough to remove it.
  expect(shape(withoutUnit(aPath(), aUnit(2)))).toEqual({ units: '1>7 4>', covered: ['Einheit 1'] });
});

it('an action goes with the lines that lead to it', () => {
  const path = aPath();
  expect(shape(withoutAction(path, path.actions[0]))).toEqual({ units: '1>2 2> 3>4 4>', covered: [] });
});

it('a changed unit has other parts, and its new name on certificates', () => {
  const path = aPath();
  const renamed = withChangedUnit(path, { unit: { ...path.units[0], name: 'Anfang' }, children: [] });
  expect(shape(renamed)).toEqual({ units: '1>2,7 2> 3>4 4>', covered: ['Anfang,Einheit 3'] });
  // Part -1 takes the place of part 3 and is appended at the end. The certificate loses 3, which
  // no longer exists.
  expect(shape(withChangedUnit(path, { unit: path.units[1], children: [part(-1, 2)] }))).toEqual({
    units: '1>2,7 2> 4> -1>',
    covered: ['Einheit 1'],
  });
});

it.each([
  ['learningpath', ['view', 'days-since-first-view', 'test-pass'], ['completion', 'days-since-first-view']],
  ['panel', ['completion', 'cancel-count'], ['view', 'cancel-count']],
] as const)('a unit that is a %s now keeps the conditions that it still can have', (referenceType, before, after) => {
  // In the first case 'view' and 'test-pass' both turn into 'completion', and the repeated one is
  // dropped.
  const conditions = before.flatMap((name) => anEvent(0, name).conditions);
  const unit = aUnit(1, [{ ...anEvent(0), conditions }], { referenceType });
  const changed = withChangedUnit(aLearningPath([aUnit(1)]), { unit, children: [] });
  expect(changed.units[0].events[0].conditions.map(({ conditionType }) => conditionType.value)).toEqual(after);
});

it('new boxes hide none that stands there', () => {
  const unit = aUnit(-1, [], { meta: { x: 500, y: 500 } });
  const twice = withUnit(withUnit(aLearningPath([]), { unit, children: [] }), { unit: { ...unit, id: -2 }, children: [] });
  const path = withAction(twice, { id: -1, actionType: 'send-mail', position: unit.meta });
  // The three boxes ask for the same place, and each is moved down by 100 until it is free.
  expect([...path.units.map(({ meta }) => meta.y), path.actions[0].position.y]).toEqual([500, 600, 700]);
  const large = withUnit(aLearningPath([]), { unit, children: [part(-3, -1), part(-4, -1), part(-5, -1)] });
  // Three parts make the first box 50 + 3 * 40 = 170 high, from 500 to 670. So 600 is still
  // covered and 700 is the first free place.
  expect(withUnit(large, { unit: { ...unit, id: -2 }, children: [] }).units.at(-1)?.meta.y).toBe(700);
});

it('keeps the first of conditions that say the same', () => {
  const [view, test] = LearningConditionTypes.forOtherUnits.map(({ value }) => anEvent(0, value).conditions[0]);
  expect(withoutRepeatedConditions([test, view, { ...test }])).toEqual([test, view]);
});
