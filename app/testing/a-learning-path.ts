import {
  LearningConditionComparators,
  type LearningConditionName,
  LearningConditionTypes,
} from '../model/learning-paths/learning-condition-types';
import { type LearningPath, type LearningUnit, type LearningUnitEvent, createNewLearningPath } from '../model/learning-paths/learning-path';
import type { UnitProgress } from '../model/learning-paths/unit-progress';

/** Opens the target, 0 completes the path. */
export function anEvent(target: number | undefined, condition: LearningConditionName = 'view'): LearningUnitEvent {
  const conditionType = LearningConditionTypes.all.find(({ value }) => value === condition)!;
  return {
    id: 1,
    type: target === 0 ? 'completion' : 'unit-unlock',
    targetId: target || undefined,
    conditions: [{ conditionType, comparator: LearningConditionComparators.default, percentage: 100 }],
  };
}

/** The unit's panel or path has the unit's id, too. */
export function aUnit(id: number, events: LearningUnitEvent[] = [], fields: Partial<LearningUnit> = {}): LearningUnit {
  return { id, name: `Einheit ${id}`, events, referenceId: String(id), referenceType: 'panel', meta: { x: 0, y: 0 }, ...fields };
}

export function aLearningPath(units: LearningUnit[], id = 1): LearningPath {
  return { ...createNewLearningPath(), id, name: `Pfad ${id}`, units };
}

export function aProgress(unitId: number, fields: Partial<UnitProgress> = {}): UnitProgress {
  return {
    unitId,
    viewedPercent: fields.completed ? 100 : 0,
    scorePercent: 0,
    completed: false,
    furthestPage: 0,
    hasTasks: false,
    daysSinceFirstView: null,
    unlocked: false,
    ...fields,
  };
}
