/*
 * Checks the layout of a learning path as plain data, without rendering a component: units and
 * progress go in through one helper, and positions, colour names, edges and participants are read
 * from the returned graph. Expected coordinates follow from the box sizes, gaps and margin of the
 * layout, so a change to those constants shifts them. A separate table of cases covers the
 * breaking of names into lines.
 */
import type { LearningUnit } from '../../model/learning-paths/learning-path';
import type { UnitProgress } from '../../model/learning-paths/unit-progress';
import { aLearningPath, aProgress, aUnit, anEvent } from '../../testing/a-learning-path';
import { type FlowGraph, layoutGraph } from './flow-layout';
import { type FlowInputs, flowColors } from './flow-nodes';
import { wrapToLines } from './wrap-to-lines';

/**
 * Draws as a participant sees it unless the changes say otherwise; they are spread last and
 * therefore win over the defaults.
 */
const draw = (units: LearningUnit[], unitProgresses: UnitProgress[] = [], changes: Partial<FlowInputs> = {}): FlowGraph =>
  layoutGraph({ learningPath: aLearningPath(units), unitProgresses, participantCounts: new Map(), monitoringMode: false, ...changes });
const places = ({ nodes }: FlowGraph) => nodes.map(({ x, y }) => [x, y]);
/**
 * Translates each fill back to its key in flowColors, which works only while no two states share a
 * fill. The completion is the last entry.
 */
const states = ({ nodes }: FlowGraph) => nodes.map(({ fill }) => Object.entries(flowColors).find(([, color]) => color.fill === fill)?.[0]);
const part = (id: number, parent: number, events = [] as LearningUnit['events']) =>
  aUnit(id, events, { referenceType: 'subpanel', parent });
const done = (id: number) => aProgress(id, { completed: true });

describe('the picture of a learning path', () => {
  it('holds at least the completion', () => {
    // With no units the completion stays locked, since an empty path doesn't count as completed.
    // Its box of 280 by 80 is centred on 0, and a margin of 24 on each side gives 328 by 128.
    const graph = draw([]);
    expect([places(graph), graph.viewBox, graph.naturalWidth, states(graph)]).toEqual([[[-140, 0]], '-164 -24 328 128', 328, ['locked']]);
  });

  it('places units in layers, by the longest way that leads to them', () => {
    // Unit 3 is reached from 1 and from 2, and the longer way puts it in the third layer. Each
    // layer adds 80 for the box and 56 for the gap, hence steps of 136.
    const chain = [aUnit(1, [anEvent(2), anEvent(3)]), aUnit(2, [anEvent(3)]), aUnit(3, [anEvent(0)])];
    expect(places(draw(chain))).toEqual([0, 136, 272, 408].map((y) => [-140, y]));
    const beside = [aUnit(1, [anEvent(0)]), aUnit(2, [anEvent(0)])];
    expect(places(draw(beside))).toEqual([
      [-292, 0],
      [12, 0],
      [-140, 136],
    ]);
    // Neither unit is ever ready, so both fall back to layer 0, where the completion stands as
    // well. Monitoring mode is needed here: participants get two columns, which would push the
    // third box down to 136.
    const circle = [aUnit(1, [anEvent(2)]), aUnit(2, [anEvent(1)])];
    expect(places(draw(circle, [], { monitoringMode: true })).every(([, y]) => y === 0)).toBe(true);
  });

  it.each([
    { count: 1, height: 122, widths: [264] },
    { count: 4, height: 162, widths: [84, 84, 84, 84] },
  ])('gives a unit room for $count parts', ({ count, height, widths }) => {
    // One part spans 280 - 16 = 264 and adds 8 + 34 to the height of 80. Four parts need a second
    // row, 40 further down, and share the width by threes: (264 - 12) / 3 = 84.
    const parts = Array.from({ length: count }, (_, index) => part(index + 2, 1));
    const [node] = draw([aUnit(1), ...parts]).nodes;
    expect([node.height, node.subLineStates.map(({ width }) => width)]).toEqual([height, widths]);
  });

  it('shows what is done, begun, open and locked', () => {
    // Unit 4 has no edge leading to it and is open without any progress, while unit 3 waits for
    // unit 2, which is merely begun.
    const units = [aUnit(1, [anEvent(2)]), aUnit(2, [anEvent(3)]), aUnit(3, [anEvent(0)]), aUnit(4)];
    const graph = draw(units, [done(1), aProgress(2, { viewedPercent: 50 }), aProgress(3), aProgress(4)]);
    expect(states(graph)).toEqual(['completed', 'inProgress', 'locked', 'open', 'locked']);
    expect(graph.edges.map(({ markerId, dashed }) => [markerId, dashed])).toEqual([
      ['lp-arrow-green', false],
      ['lp-arrow-gray', true],
      ['lp-arrow-gray', true],
    ]);
  });

  it('believes what is done, and what the service calls unlocked, whatever leads there', () => {
    const units = [aUnit(1, [anEvent(2), anEvent(3)]), aUnit(2, [anEvent(0)]), aUnit(3)];
    expect(states(draw(units, [aProgress(1), done(2), aProgress(3, { unlocked: true })]))).toEqual(['open', 'completed', 'open', 'locked']);
  });

  it('does not wait for what only failed attempts would open', () => {
    // Unit 2 can only be reached by a negative edge. While locked it counts as done, so the
    // completion is reached; once unlocked it has to be completed like any other.
    const units = [aUnit(1, [anEvent(2, 'cancel-count'), anEvent(0)]), aUnit(2)];
    expect(states(draw(units, [done(1), aProgress(2)]))).toEqual(['completed', 'locked', 'completed']);
    expect(states(draw(units, [done(1), aProgress(2, { unlocked: true })]))).toEqual(['completed', 'open', 'locked']);
  });

  it('leads from a part of a unit to the next unit, and nowhere within its own', () => {
    // The event from part 2 to unit 1 would start and end at the same box and is dropped. The
    // other leaves from the middle of the first of two parts: -292 + 8 + 129 / 2 = -219.5.
    const units = [aUnit(1), part(2, 1, [anEvent(3), anEvent(1)]), part(4, 1), aUnit(3)];
    const { edges } = draw(units, [done(2)]);
    expect(edges).toMatchObject([{ markerId: 'lp-arrow-green', dashed: false }]);
    expect(edges[0].path).toMatch(/^M -219.5 122 C /);
  });

  it('counts who stands at a unit and at one of its parts once', () => {
    const tom = { studentGuid: 'tom', displayName: 'Tom' };
    const participantCounts = new Map([
      [1, [tom]],
      [2, [tom, { studentGuid: 'mia', displayName: 'Mia' }]],
    ]);
    // Tom is listed at the unit and at its part, but appears once, at his first position.
    const [node] = draw([aUnit(1), part(2, 1)], [], { participantCounts, monitoringMode: true }).nodes;
    expect(node.participants.map(({ displayName }) => displayName)).toEqual(['Tom', 'Mia']);
  });
});

it.each([
  { text: '', lines: [] },
  { text: 'Tee kochen', lines: ['Tee kochen'] },
  { text: 'Tee kochen und trinken', lines: ['Tee kochen', 'und trinken'] },
  { text: 'Donaudampfschiff fahren', lines: ['Donaudampf-', 'fahren'] },
  { text: 'eins zwei drei vier fünf sechs', lines: ['eins zwei', 'drei vier…'] },
])('"$text" takes $lines.length lines', ({ text, lines }) => {
  // At most 11 characters a line and two lines: "und trinken" just fits, a longer word is split
  // with a hyphen that counts towards the 11, and what is left over becomes an ellipsis.
  expect(wrapToLines(text, 11, 2)).toEqual(lines);
});
