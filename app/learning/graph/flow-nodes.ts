/*
 * Turns a learning path, its progress records and the participants standing at each unit into
 * boxes with size, text and colours, but without a position in the picture. Sub-units are gathered
 * by parent first, because the edges, the locks and the height of a box all depend on them. Edges
 * come before locks, and locks before colours, as each step reads the result of the one before. In
 * monitoring mode colours tell about selection and kind of unit, otherwise about the participant's
 * progress. The layout then places the boxes.
 */
import { type LearningPath, type LearningUnit, completionGraphId, unitGraphId } from '../../model/learning-paths/learning-path';
import type { UnitProgress } from '../../model/learning-paths/unit-progress';
import {
  type FlowEdge,
  type ProgressByBox,
  type SubUnits,
  collectEdges,
  evaluateLocks,
  indexSubUnits,
  isTopLevel,
  resolveCompletedUnitIds,
} from './flow-edges';
import { wrapToLines } from './wrap-to-lines';

/** Sizes in units of the picture. */
export const nodeWidth = 280;
/**
 * Height of a box without sub-units, and also the offset at which sub-boxes begin, so changing it
 * moves both.
 */
export const nodeHeight = 80;
export const lineHeight = 16;
export const subBoxLineHeight = 12;
const subBoxHeight = 34;
const subBoxGap = 6;
const padding = 8;

interface ColorPair {
  readonly fill: string;
  readonly stroke: string;
}

/**
 * These values also serve as the state of a box: other code compares fills to find out what is
 * completed, open or locked, and strokes to pick an arrow head. Two states with the same colour
 * could no longer be told apart.
 */
export const flowColors = {
  completed: { fill: '#c8e6c9', stroke: '#4caf50' },
  inProgress: { fill: '#fff8dc', stroke: '#f0b429' },
  open: { fill: '#e8f4ff', stroke: 'var(--dadez-blue)' },
  locked: { fill: '#f0f0f0', stroke: '#9e9e9e' },
  selected: { fill: '#fff3e0', stroke: '#e65100' },
} satisfies Record<string, ColorPair>;

/** Somebody who stands at a unit. */
export interface FlowParticipant {
  readonly studentGuid: string;
  readonly displayName: string;
}

export interface SubBox {
  readonly unitId: number;
  readonly name: string;
  readonly completed: boolean;
  readonly viewedPercent: number;
  /**
   * True from the first page or percent on, and for a completed unit even when nothing else was
   * recorded.
   */
  readonly hasProgress: boolean;
  readonly participants: readonly FlowParticipant[];
  readonly selected: boolean;
  readonly textLines: readonly string[];
  /** Within its box. */
  readonly x: number;
  /**
   * Measured from the top of the parent box, so it already includes the part that holds the
   * parent's name.
   */
  readonly y: number;
  readonly width: number;
  readonly height: number;
}

export interface FlowNode extends ColorPair {
  readonly id: string;
  /** 0: the completion. */
  readonly unitId: number;
  readonly name: string;
  readonly lines: readonly string[];
  readonly subLineStates: readonly SubBox[];
  readonly height: number;
  readonly participants: readonly FlowParticipant[];
  /** The path that the unit stands for. */
  readonly learningPathRefId?: number;
}

export interface FlowInputs {
  readonly learningPath: LearningPath;
  readonly unitProgresses: readonly UnitProgress[];
  /** By unit; 0: the completion. */
  readonly participantCounts: ReadonlyMap<number, readonly FlowParticipant[]>;
  readonly monitoringMode: boolean;
  readonly selectedUnitId?: number;
}

/** The path's boxes in its order, the completion last, and what leads from one to the other. */
export function buildRawNodes(inputs: FlowInputs): { nodes: FlowNode[]; edges: FlowEdge[] } {
  const { monitoringMode, selectedUnitId, participantCounts } = inputs;
  const { units } = inputs.learningPath;
  // Keyed by text because boxes and edges carry their ids as strings; a lookup by number would
  // find nothing. If a unit has two records, the later one wins.
  const progresses: ProgressByBox = new Map(inputs.unitProgresses.map((progress) => [String(progress.unitId), progress]));
  const subUnits = indexSubUnits(units);
  const edges = collectEdges(units, subUnits);
  // Completed ids include units whose parts are all done even if the unit's own record doesn't say
  // so, which lets the next box open.
  const { lockedIds, allCompleted } = evaluateLocks(units, edges, resolveCompletedUnitIds(units, subUnits, progresses), progresses);

  const nodes = units.filter(isTopLevel).map((unit): FlowNode => {
    const id = unitGraphId(unit);
    // Built before the node, since its height, participants and colours are derived from these
    // parts.
    const subLineStates = subBoxes(subUnits, id, inputs, progresses);
    const isPath = unit.referenceType === 'learningpath';
    // Selection takes precedence over the kind of unit, so a selected path loses its yellow until
    // another box is chosen.
    const staffColors = selectedUnitId === unit.id ? flowColors.selected : isPath ? flowColors.inProgress : flowColors.open;
    return {
      id,
      unitId: unit.id,
      name: unit.name,
      lines: wrapToLines(unit.name, 36, 4),
      subLineStates,
      height: nodeHeight + heightOfSubBoxes(subLineStates),
      participants: once([...(participantCounts.get(unit.id) ?? []), ...subLineStates.flatMap(({ participants }) => participants)]),
      learningPathRefId: isPath ? Number(unit.referenceId) : undefined,
      ...(monitoringMode ? staffColors : resolveColors(unit, progresses.get(id), lockedIds.has(id), subLineStates)),
    };
  });
  // Compared with 0 explicitly: without a selection the id is undefined, which must not mark the
  // completion.
  const isCompletionSelected = monitoringMode && selectedUnitId === 0;
  const completion: FlowNode = {
    id: completionGraphId,
    unitId: 0,
    name: 'Abgeschlossen',
    lines: ['Abgeschlossen'],
    subLineStates: [],
    height: nodeHeight,
    participants: participantCounts.get(0) ?? [],
    ...(isCompletionSelected ? flowColors.selected : monitoringMode || allCompleted ? flowColors.completed : flowColors.locked),
  };
  return { nodes: [...nodes, completion], edges };
}

/** Places of so many boxes below the name of their unit, three in a row. */
export function subBoxLayout(count: number): { perRow: number; width: number; charactersPerLine: number } {
  // At least 1, because a unit without parts also passes through here and would otherwise divide
  // by zero.
  const perRow = Math.max(1, Math.min(count, 3));
  const width = (nodeWidth - 2 * padding - subBoxGap * (perRow - 1)) / perRow;
  // Three parts are 84 wide and get floor(76 / 5.2) = 14 characters a line, two are 129 wide and
  // get 23. The lower bound of 6 keeps a line usable if the widths shrink.
  return { perRow, width, charactersPerLine: Math.max(6, Math.floor((width - padding) / 5.2)) };
}

function subBoxes(
  subUnits: SubUnits,
  parentId: string,
  { monitoringMode, selectedUnitId, participantCounts }: FlowInputs,
  progresses: ProgressByBox,
): SubBox[] {
  const children = subUnits.get(parentId) ?? [];
  const { perRow, width, charactersPerLine } = subBoxLayout(children.length);
  return children.map((unit, index) => {
    // Staff see no progress in the parts. Without a record the defaults below apply, so such a
    // part is neither completed nor begun.
    const progress = monitoringMode ? undefined : progresses.get(unitGraphId(unit));
    const { completed = false, viewedPercent = 0, furthestPage = 0 } = progress ?? {};
    return {
      unitId: unit.id,
      name: unit.name,
      completed,
      viewedPercent,
      hasProgress: viewedPercent > 0 || completed || furthestPage > 0,
      participants: participantCounts.get(unit.id) ?? [],
      selected: monitoringMode && selectedUnitId === unit.id,
      textLines: wrapToLines(unit.name, charactersPerLine, 2),
      x: padding + (index % perRow) * (width + subBoxGap),
      y: nodeHeight + padding + Math.floor(index / perRow) * (subBoxHeight + subBoxGap),
      width,
      height: subBoxHeight,
    };
  });
}

function heightOfSubBoxes(boxes: readonly SubBox[]): number {
  // Parts are placed row by row, so the last one always stands in the lowest row. For four parts
  // it begins at 80 + 8 + 40 = 128 and ends at 162, which adds 82 to the box.
  const last = boxes.at(-1);
  return last ? last.y + last.height - nodeHeight : 0;
}

function resolveColors(
  { referenceType }: LearningUnit,
  progress: UnitProgress | undefined,
  isLocked: boolean,
  boxes: readonly SubBox[],
): ColorPair {
  // The order of these checks decides. Parts come before the lock, so a unit with a part already
  // begun isn't shown as locked. The length has to be checked because every is true for an empty
  // list, which would turn each unit without parts green.
  if (boxes.length && boxes.every(({ completed }) => completed)) return flowColors.completed;
  if (boxes.some(({ hasProgress }) => hasProgress)) return flowColors.inProgress;
  if (isLocked) return flowColors.locked;
  if (!progress) return flowColors.open;
  if (progress.completed) return flowColors.completed;
  const { viewedPercent, scorePercent, furthestPage, daysSinceFirstView } = progress;
  // A first view today gives 0 days, which counts as begun; only null and undefined mean that the
  // unit wasn't viewed.
  const hasBegun = viewedPercent > 0 || scorePercent > 0 || furthestPage > 0 || daysSinceFirstView != null;
  return hasBegun || referenceType === 'learningpath' ? flowColors.inProgress : flowColors.open;
}

/** Who stands at a unit and at one of its parts counts once. */
function once(participants: readonly FlowParticipant[]): FlowParticipant[] {
  // Keeps the first entry for each guid and with it the order: those at the unit itself come
  // before those at its parts. Equal names with different guids both stay.
  return participants.filter(
    ({ studentGuid }, index) => participants.findIndex((participant) => participant.studentGuid === studentGuid) === index,
  );
}
