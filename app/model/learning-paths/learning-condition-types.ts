export interface LearningConditionType {
  value: 'view' | 'test-pass' | 'completion' | 'days-since-first-view' | 'cancel-count';
  description: string;
  /** Name of a picture below assets/icons. */
  icon: string;
}

const view: LearningConditionType = { value: 'view', description: 'gesehen', icon: 'visibility' };
const testPass: LearningConditionType = { value: 'test-pass', description: 'bestanden', icon: 'assignment_turned_in' };
const completion: LearningConditionType = { value: 'completion', description: 'abgeschlossen', icon: 'task_alt' };
const daysSinceFirstView: LearningConditionType = {
  value: 'days-since-first-view',
  description: 'Tage seit erstem Aufruf',
  icon: 'calendar_clock',
};
const cancelCount: LearningConditionType = { value: 'cancel-count', description: 'Anzahl Abbrüche', icon: 'cancel_circle' };

/** What a condition looks at. */
export const LearningConditionTypes = {
  all: [view, testPass, completion, daysSinceFirstView, cancelCount],
  forLearningPaths: [completion, daysSinceFirstView],
  forOtherUnits: [view, testPass, daysSinceFirstView, cancelCount],
  /** An event with one of these is drawn and judged as a negative edge. */
  negative: [daysSinceFirstView, cancelCount],
  default: view,
};

export interface LearningConditionComparator {
  description: string;
  value: 'gt' | 'gte';
}

const greater: LearningConditionComparator = { description: '>', value: 'gt' };
const greaterOrEqual: LearningConditionComparator = { description: '>=', value: 'gte' };

export const LearningConditionComparators = {
  all: [greater, greaterOrEqual],
  default: greaterOrEqual,
};

/** Follows the value directly. */
export function conditionValueSuffix({ value }: LearningConditionType): string {
  if (value === 'days-since-first-view') return ' Tage';
  return value === 'cancel-count' ? ' Fehlversuche' : '%';
}
