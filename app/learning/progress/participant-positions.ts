import type { LearningPath, LearningUnit } from '../../model/learning-paths/learning-path';
import type { PathParticipantProgress } from '../../model/learning-paths/path-participant-progress';
import { isNegativeEvent } from '../unlock-events';

/** In place of a unit's id. */
export const notStarted = -1;
export const completion = 0;

type UnitRecord = PathParticipantProgress['unitProgresses'][number];

interface DisplayEdge {
  readonly source: number;
  readonly target: number;
  readonly isNegative: boolean;
}

/**
 * Where participants stand on a path: at the last unit that they have begun or, when it is done, at the one that follows.
 * Whether that one is locked makes no difference here.
 */
export class ParticipantPositions {
  /** Ids of the units within a unit, in the path's order. */
  readonly childrenByParent: ReadonlyMap<number, readonly number[]>;
  private readonly displayUnits: readonly LearningUnit[];
  private readonly displayOrder: ReadonlyMap<number, number>;
  private readonly primarySuccessor: ReadonlyMap<number, number>;

  constructor({ units }: LearningPath) {
    this.childrenByParent = new Map(units.map(({ id }) => [id, units.filter(({ parent }) => parent === id).map((child) => child.id)]));
    this.displayUnits = units.filter(({ referenceType }) => referenceType === 'panel' || referenceType === 'learningpath');
    const edges = displayEdges(units, new Set(this.displayUnits.map(({ id }) => id)));
    this.displayOrder = displayOrder(
      this.displayUnits.map(({ id }) => id),
      edges,
    );
    // The first one counts; a map keeps the last.
    this.primarySuccessor = new Map(
      edges
        .filter(({ isNegative }) => !isNegative)
        .reverse()
        .map(({ source, target }) => [source, target]),
    );
  }

  /** @param isRootView the path is the monitored one, not one of its units */
  positionOf({ currentUnitId, pathCompleted, unitProgresses }: PathParticipantProgress, isRootView: boolean): number {
    if (currentUnitId === notStarted) return notStarted;
    if (isRootView && pathCompleted) return completion;
    const records = byUnit(unitProgresses);
    const begun = this.displayUnits.map(({ id }) => id).filter((id) => this.hasAnyProgress(id, records));
    if (!begun.length) return notStarted;
    const last = begun.reduce((furthest, id) => (this.displayOrder.get(id)! > this.displayOrder.get(furthest)! ? id : furthest));
    return this.isFullyCompleted(last, records) ? (this.primarySuccessor.get(last) ?? last) : last;
  }

  /** A unit that has no progress of its own is as far as its parts. */
  progressIn(unitId: number, unitProgresses: readonly UnitRecord[]): UnitRecord | undefined {
    const records = byUnit(unitProgresses);
    const own = records.get(unitId);
    const parts = (this.childrenByParent.get(unitId) ?? []).map((id) => records.get(id));
    if (showsProgress(own) || !parts.some(showsProgress)) return own;
    const viewed = parts.reduce((sum, part) => sum + (part?.completed ? 100 : (part?.viewedPercent ?? 0)), 0);
    const bestScore = Math.max(0, ...parts.map((part) => part?.scorePercent ?? 0));
    return {
      unitId,
      completed: parts.every((part) => part?.completed),
      viewedPercent: Math.round(viewed / parts.length),
      scorePercent: bestScore || undefined,
    };
  }

  private hasAnyProgress(unitId: number, records: ReadonlyMap<number, UnitRecord>): boolean {
    return [unitId, ...(this.childrenByParent.get(unitId) ?? [])].some((id) => showsProgress(records.get(id)));
  }

  private isFullyCompleted(unitId: number, records: ReadonlyMap<number, UnitRecord>): boolean {
    const children = this.childrenByParent.get(unitId) ?? [];
    return !!records.get(unitId)?.completed || (children.length > 0 && children.every((id) => records.get(id)?.completed));
  }
}

function byUnit(records: readonly UnitRecord[]): ReadonlyMap<number, UnitRecord> {
  return new Map(records.map((record) => [record.unitId, record]));
}

function showsProgress(record: UnitRecord | undefined): boolean {
  return !!record && (record.completed || (record.viewedPercent ?? 0) > 0);
}

/** Between units that have a box of their own; what their parts lead to counts for them. */
function displayEdges(units: readonly LearningUnit[], displayIds: ReadonlySet<number>): DisplayEdge[] {
  const parents = new Map(units.map(({ id, parent }) => [id, parent]));
  const displayed = (id: number | undefined) =>
    [id, parents.get(id ?? notStarted)].find((each) => each !== undefined && displayIds.has(each));
  return units.flatMap((unit) => {
    const source = displayed(unit.id);
    if (source === undefined) return [];
    return unit.events.flatMap((event) => {
      if (event.type === 'completion') return { source, target: completion, isNegative: false };
      const target = event.type === 'unit-unlock' ? displayed(event.targetId) : undefined;
      return target === undefined || target === source ? [] : { source, target, isNegative: isNegativeEvent(event) };
    });
  });
}

/** Numbers units after those that lead to them. Those on a circle, or behind one, come last. */
function displayOrder(displayIds: readonly number[], edges: readonly DisplayEdge[]): ReadonlyMap<number, number> {
  const ids = [...displayIds, completion];
  const waitsFor = new Map(ids.map((id) => [id, edges.filter(({ target }) => target === id).length]));
  const order = displayIds.filter((id) => !waitsFor.get(id));
  // It grows while it is read.
  for (const id of order) {
    for (const { target } of edges.filter(({ source }) => source === id)) {
      waitsFor.set(target, waitsFor.get(target)! - 1);
      if (waitsFor.get(target) === 0) order.push(target);
    }
  }
  return new Map([...new Set([...order, ...ids])].map((id, index) => [id, index]));
}
