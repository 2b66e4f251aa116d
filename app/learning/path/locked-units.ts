import type { LearningUnit } from '../../model/learning-paths/learning-path';
import type { UnitProgress } from '../../model/learning-paths/unit-progress';
import type { OpenCondition } from '../tiles/open-condition';
import { isNegativeEvent, subUnitsByParent, unlockEventsOf } from '../unlock-events';
import type { Progresses } from './unit-order';

/**
 * What still has to be done before a unit opens, by unit. A unit without an entry is open; what is done stays so, also when
 * staff have put something before it since.
 */
export function openConditions(units: readonly LearningUnit[], progresses: Progresses): ReadonlyMap<number, OpenCondition[]> {
  const conditions = new Map<number, OpenCondition[]>();
  for (const unit of units) {
    const isCompleted = progresses.get(unit.id)?.completed;
    for (const event of unlockEventsOf(unit)) {
      const target = progresses.get(event.targetId);
      const isFulfilled = (isCompleted && !isNegativeEvent(event)) || target?.unlocked || target?.completed;
      if (isFulfilled) continue;
      conditions.set(event.targetId, [...(conditions.get(event.targetId) ?? []), { fromUnit: unit.name, event }]);
    }
  }
  return conditions;
}

/** As the tiles show it: a unit made of others is as far as they are. */
export function shownProgresses(units: readonly LearningUnit[], progresses: Progresses): Progresses {
  const shown = new Map(progresses);
  const subUnits = subUnitsByParent(units);
  for (const { id, referenceType } of units) {
    const parts = (subUnits.get(id) ?? []).filter((part) => part.referenceType === 'subpanel' || part.referenceType === 'subfolder');
    if (referenceType !== 'panel' || !parts.length) continue;
    const completed = parts.filter((part) => progresses.get(part.id)?.completed).length;
    const percent = Math.round((100 * completed) / parts.length);
    shown.set(id, {
      ...(progresses.get(id) ?? unseen),
      unitId: id,
      viewedPercent: percent,
      scorePercent: percent,
      completed: completed === parts.length,
      hasTasks: false,
    });
  }
  return shown;
}

const unseen: Pick<UnitProgress, 'furthestPage' | 'unlocked'> = { furthestPage: 0, unlocked: true };
