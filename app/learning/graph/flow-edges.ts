import { type LearningUnit, completionGraphId, unitGraphId } from '../../model/learning-paths/learning-path';
import type { UnitProgress } from '../../model/learning-paths/unit-progress';
import { isNegativeEvent } from '../unlock-events';

/** A unit with a box of its own. */
export function isTopLevel({ referenceType }: LearningUnit): boolean {
  return referenceType === 'panel' || referenceType === 'learningpath';
}

/** By the id of the box that holds them, in the path's order. */
export type SubUnits = ReadonlyMap<string, readonly LearningUnit[]>;

export function indexSubUnits(units: readonly LearningUnit[]): SubUnits {
  const subUnits = new Map<string, LearningUnit[]>();
  for (const unit of units) {
    if (isTopLevel(unit) || unit.parent === undefined) continue;
    const parent = String(unit.parent);
    subUnits.set(parent, [...(subUnits.get(parent) ?? []), unit]);
  }
  return subUnits;
}

export interface FlowEdge {
  readonly source: string;
  readonly target: string;
  /** Waiting or failed attempts lead along it. */
  readonly isNegative: boolean;
  /** It starts from this one of the source's sub-boxes. */
  readonly sourceRowIndex?: number;
}

/** What leads from box to box. Sub-units have none of their own: their events leave and reach the box that holds them. */
export function collectEdges(units: readonly LearningUnit[], subUnits: SubUnits): FlowEdge[] {
  const boxes = new Set([...units.filter(isTopLevel).map(unitGraphId), completionGraphId]);
  const places = new Map(
    [...subUnits].flatMap(([parent, children]) => children.map((child, row) => [unitGraphId(child), { parent, row }] as const)),
  );
  return units
    .flatMap((unit) =>
      unit.events.flatMap((event): FlowEdge[] => {
        const source = unitGraphId(unit);
        if (event.type === 'completion') return [{ source, target: completionGraphId, isNegative: false }];
        if (event.type !== 'unit-unlock' || event.targetId === undefined) return [];
        return [{ source, target: String(event.targetId), isNegative: isNegativeEvent(event) }];
      }),
    )
    .map(({ source, target, isNegative }) => ({
      source: places.get(source)?.parent ?? source,
      target: places.get(target)?.parent ?? target,
      isNegative,
      sourceRowIndex: places.get(source)?.row,
    }))
    .filter(({ source, target }) => source !== target && boxes.has(source) && boxes.has(target));
}

/** Of the participant who looks at the graph, by the unit's id as text. */
export type ProgressByBox = ReadonlyMap<string, UnitProgress>;

export function resolveCompletedUnitIds(
  units: readonly LearningUnit[],
  subUnits: SubUnits,
  progresses: ProgressByBox,
): ReadonlySet<string> {
  const isCompleted = (unit: LearningUnit) => !!progresses.get(unitGraphId(unit))?.completed;
  return new Set(units.filter((unit) => isCompleted(unit) || subUnits.get(unitGraphId(unit))?.every(isCompleted)).map(unitGraphId));
}

export interface Locks {
  readonly lockedIds: ReadonlySet<string>;
  /** Nothing is left to do. */
  readonly allCompleted: boolean;
}

/**
 * How the graph judges locks: what is done or what the service calls unlocked never is. Else a box with a negative edge is
 * locked even when its other edges are fulfilled. The tiles of a path and the list of participants have rules of their own.
 */
export function evaluateLocks(
  units: readonly LearningUnit[],
  edges: readonly FlowEdge[],
  completedIds: ReadonlySet<string>,
  progresses: ProgressByBox,
): Locks {
  const boxes = units.filter(isTopLevel).map((unit) => {
    const id = unitGraphId(unit);
    const leadingHere = edges.filter(({ target }) => target === id);
    const positive = leadingHere.filter(({ isNegative }) => !isNegative);
    const hasNegative = positive.length < leadingHere.length;
    const isOpen = completedIds.has(id) || progresses.get(id)?.unlocked;
    const isLocked = !isOpen && (hasNegative || !positive.every(({ source }) => completedIds.has(source)));
    return { id, isLocked, isDone: completedIds.has(id) || (isLocked && positive.length === 0) };
  });
  return {
    lockedIds: new Set(boxes.filter(({ isLocked }) => isLocked).map(({ id }) => id)),
    allCompleted: boxes.length > 0 && boxes.every(({ isDone }) => isDone),
  };
}
