import type { LearningUnit } from '../../model/learning-paths/learning-path';
import type { UnitProgress } from '../../model/learning-paths/unit-progress';
import { isNegativeEvent, unlockEventsOf } from '../unlock-events';

/** For each unit the ones that it opens. */
export type UnlockGraph = ReadonlyMap<number, readonly number[]>;

/** By unit. A unit that nobody has begun may have none. */
export type Progresses = ReadonlyMap<number, UnitProgress>;

/** The units of a level: those below the unit on show, else those of the path itself. */
export function unitsOfLevel(units: readonly LearningUnit[], shownUnitId: number): LearningUnit[] {
  const shown = units.find(({ id }) => id === shownUnitId);
  return units.filter(({ parent, referenceType }) =>
    shown ? parent === shown.id : referenceType === 'panel' || referenceType === 'learningpath',
  );
}

export function buildUnlockGraph(units: readonly LearningUnit[]): UnlockGraph {
  return new Map(units.map((unit) => [unit.id, unlockEventsOf(unit).map(({ targetId }) => targetId)]));
}

/**
 * What there is to do now, and what that opens. A unit counts as open here although waiting or failed attempts might still
 * lock it: those who see little shall see it come.
 * @param pathUnits also those of other levels, which may open one of these
 */
export function filterUnlockedUnits(
  units: readonly LearningUnit[],
  graph: UnlockGraph,
  progresses: Progresses,
  pathUnits: readonly LearningUnit[] = units,
): LearningUnit[] {
  const isCompleted = ({ id }: LearningUnit) => !!progresses.get(id)?.completed;
  const isOpen = ({ id }: LearningUnit) => {
    const opening = pathUnits.flatMap((source) =>
      unlockEventsOf(source)
        .filter(({ targetId }) => targetId === id)
        .map((event) => ({ source, isNegative: isNegativeEvent(event) })),
    );
    const required = opening.filter(({ isNegative }) => !isNegative);
    return (
      opening.length === 0 || (required.length > 0 && required.every(({ source }) => isCompleted(source))) || !!progresses.get(id)?.unlocked
    );
  };
  const open = units.filter((unit) => !isCompleted(unit) && isOpen(unit));
  const selected = new Set(open.flatMap(({ id }) => [id, ...(graph.get(id) ?? [])]));
  return units.filter(({ id }) => selected.has(id));
}

/** Units after those that open them; units that open each other in a circle can't be reached and are left out. */
export function sortTopologically(units: readonly LearningUnit[], graph: UnlockGraph): LearningUnit[] {
  const byId = new Map(units.map((unit) => [unit.id, unit]));
  const targetsOf = ({ id }: LearningUnit) => (graph.get(id) ?? []).flatMap((target) => byId.get(target) ?? []);
  const waitsFor = new Map(units.map((unit) => [unit, 0]));
  for (const target of units.flatMap(targetsOf)) waitsFor.set(target, waitsFor.get(target)! + 1);

  const sorted = units.filter((unit) => waitsFor.get(unit) === 0);
  // It grows while it is read.
  for (const unit of sorted) {
    for (const target of targetsOf(unit)) {
      const left = waitsFor.get(target)! - 1;
      waitsFor.set(target, left);
      if (left === 0) sorted.push(target);
    }
  }
  return sorted;
}
