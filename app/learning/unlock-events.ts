import type { LearningUnit, LearningUnitEvent } from '../model/learning-paths/learning-path';

export type UnlockEvent = LearningUnitEvent & { readonly targetId: number };

/** The events by which a unit opens others. One without a target opens nothing. */
export function unlockEventsOf({ events }: LearningUnit): UnlockEvent[] {
  return events.filter((event): event is UnlockEvent => event.type === 'unit-unlock' && event.targetId !== undefined);
}

/** Waiting and failed attempts open a unit by another way than success. Only the service can tell whether they do. */
export function isNegativeEvent({ conditions }: LearningUnitEvent): boolean {
  return conditions.some(({ conditionType }) => conditionType.isNegative);
}

/** By the unit that contains them, in the path's order; units without any have an empty list. */
export function subUnitsByParent(units: readonly LearningUnit[]): ReadonlyMap<number, LearningUnit[]> {
  return new Map(units.map(({ id }) => [id, units.filter(({ parent }) => parent === id)]));
}
