/*
 * Checks the graph that the service makes from small paths: boxes with their colours and places,
 * lines with text and icon, and the points from which lines may start. The helpers build events,
 * certificates and paths with just the details that a test needs. Certificate texts are tested
 * directly, without a graph.
 */
import { TestBed } from '@angular/core/testing';
import { LearningConditionComparators, LearningConditionTypes } from '../../model/learning-paths/learning-condition-types';
import { type LearningAction, type LearningPath, type LearningUnitEvent, createCondition } from '../../model/learning-paths/learning-path';
import { aLearningPath, aUnit } from '../../testing/a-learning-path';
import { LearningPathGraphService } from './learning-path-graph.service';

/**
 * The same event id can serve throughout, since drawing looks at type, target and conditions only.
 */
const leads = (type: LearningUnitEvent['type'], targetId?: number, conditions = [createCondition()]): LearningUnitEvent => ({
  id: 1,
  type,
  targetId,
  conditions,
});
/**
 * The unit ids are mere places in the list; the text uses the names alone.
 */
const certificate = (...names: string[]): LearningAction => ({
  id: 2,
  actionType: 'create-certificate',
  position: { x: 5, y: 6 },
  certificateAction: { certificate: { id: 1, name: 'Urkunde' }, mailAdresses: [], units: names.map((name, id) => ({ id, name })) },
});
const service = () => TestBed.inject(LearningPathGraphService);
const graphOf = (path: Partial<LearningPath>) => service().createGraph({ ...aLearningPath([]), ...path });

it('draws a box for each unit, action and the completion, and a line for each event', () => {
  // Only the first condition is spelled out, here '> 3 Tage'; the other two are counted.
  const waits = { ...createCondition(LearningConditionTypes.negative[0]), comparator: LearningConditionComparators.all[0], percentage: 3 };
  const { nodes, edges } = graphOf({
    units: [
      aUnit(-2, [leads('completion'), leads('trigger-action', 2), leads('unit-unlock', 7, [waits, createCondition(), createCondition()])]),
      aUnit(7, [], { referenceType: 'learningpath', meta: { x: 3, y: 4 } }),
    ],
    actions: [certificate('Tee')],
  });
  expect(nodes.map(({ id, x, y, backgroundColor }) => [id, x, y, backgroundColor])).toEqual([
    ['-2', 0, 0, '#e0ffff'],
    ['7', 3, 4, '#fafad2'],
    ['A2', 5, 6, '#f7d2fa'],
    ['end', 1550, 200, '#a6eca5'],
  ]);
  // Lines come grouped by type, unlocking first and completion last, whatever the order of the
  // events.
  expect(edges.map(({ source, target, text, iconPath }) => [source, target, text, iconPath])).toEqual([
    ['-2', '7', '> 3 Tage & 2 weitere', './assets/icons/calendar_clock.svg'],
    ['-2', 'A2', '>= 100%', './assets/icons/visibility.svg'],
    ['-2', 'end', '>= 100%', './assets/icons/visibility.svg'],
  ]);
});

it('leads on from the parts of a unit, and from the unit itself only where it did so before', () => {
  const part = (id: number, referenceType: 'subpanel' | 'subfolder') => aUnit(id, [], { referenceType, parent: 1 });
  const parts = [part(2, 'subpanel'), part(3, 'subpanel'), part(4, 'subfolder')];
  const outputs = (events: LearningUnitEvent[]) =>
    graphOf({ units: [aUnit(1, events), ...parts] }).nodes[0].lines.map((line) => line.outputs.map(({ id }) => id));
  // The five lines are the unit's name, the separator and three parts. Both subpanels lead on, the
  // subfolder without events doesn't.
  expect(outputs([])).toEqual([[], [], ['2'], ['3'], []]);
  expect(outputs([leads('completion')])[0]).toEqual(['1']);
});

it('leaves out lines that the view could not draw', () => {
  const { edges } = graphOf({
    units: [aUnit(1, [leads('unit-unlock', 9), leads('completion'), leads('completion'), leads('unit-unlock')])],
  });
  // Unit 9 doesn't exist, one unlocking event has no target and the second completion repeats the
  // first, so one of four is left.
  expect(edges).toHaveLength(1);
});

it.each([
  [[], "Zertifikat 'Urkunde' erstellen"],
  [['Tee'], "Zertifikat 'Urkunde' für Einheit 'Tee' erstellen"],
  [['Tee', 'Brot'], "Zertifikat 'Urkunde' für Einheiten 'Tee' & 'Brot' erstellen"],
  [['Tee', 'Brot', 'Eis', 'Obst'], "Zertifikat 'Urkunde' für Einheit 'Tee' & 3 weitere erstellen"],
])('names a certificate for %j', (units, text) => {
  expect(service().createActionText(certificate(...units))).toBe(text);
});
