import type { LearningConditionName } from '../../app/model/learning-paths/learning-condition-types';
import type { UnitProgress } from '../../app/model/learning-paths/unit-progress';
import type { LearningConditionRecord } from '../../app/model/mappers/records/learning-path.record';
import { localDayOf } from '../calendars/recurrence';

/** How far somebody is in a unit, or in the units that it is made of. */
export interface Standing extends Pick<UnitProgress, 'viewedPercent' | 'scorePercent' | 'completed' | 'furthestPage' | 'hasTasks'> {
  firstSeenAt?: string;
  cancelCount: number;
}

export const nothingDone: Standing = {
  viewedPercent: 0,
  scorePercent: 0,
  completed: false,
  furthestPage: 0,
  hasTasks: false,
  cancelCount: 0,
};
/** What conditions look at. */
const measures: Record<LearningConditionName, (standing: Standing) => number> = {
  view: ({ viewedPercent }) => viewedPercent,
  'test-pass': ({ scorePercent }) => scorePercent,
  // Done or not: there is no more or less.
  completion: ({ completed }) => (completed ? Infinity : -1),
  'days-since-first-view': ({ firstSeenAt }) => (firstSeenAt ? daysSince(firstSeenAt) : -1),
  'cancel-count': ({ cancelCount }) => cancelCount,
};

export function isMet({ conditionType, comparator, percentage }: LearningConditionRecord, standing: Standing): boolean {
  const value = measures[conditionType](standing);
  return comparator === 'gt' ? value > percentage : value >= percentage;
}

/** A unit is as far as its parts. */
export function together(parts: readonly Standing[]): Standing {
  const mean = (values: readonly number[]) => percentOf(sum(values), 100 * values.length);
  const viewedPercent = mean(parts.map((part) => part.viewedPercent));
  const withTasks = parts.filter(({ hasTasks }) => hasTasks);
  return {
    viewedPercent,
    scorePercent: withTasks.length ? mean(withTasks.map(({ scorePercent }) => scorePercent)) : viewedPercent,
    completed: parts.every(({ completed }) => completed),
    furthestPage: 0,
    hasTasks: withTasks.length > 0,
    firstSeenAt: parts.flatMap(({ firstSeenAt }) => firstSeenAt ?? []).sort()[0],
    cancelCount: sum(parts.map(({ cancelCount }) => cancelCount)),
  };
}

/** Only who has begun has more than 0, and only who has finished has 100. */
export function percentOf(part: number, whole: number): number {
  if (part <= 0) return 0;
  return part >= whole ? 100 : Math.min(99, Math.max(1, Math.round((100 * part) / whole)));
}

/** Whoever comes a little earlier than the first time has waited as long. */
export function daysSince(moment: string): number {
  return localDayOf(new Date().toISOString()) - localDayOf(moment);
}

export function sum(values: readonly number[]): number {
  return values.reduce((total, each) => total + each, 0);
}
