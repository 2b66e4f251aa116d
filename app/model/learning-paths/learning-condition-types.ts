interface LearningConditionRecord {
  /** In the words of staff. */
  readonly description: string;
  /** Name of a picture below assets/icons. */
  readonly icon: string;
  /** Follows the value directly. */
  readonly conditionValueSuffix: string;
  /** Something is done or not: there is no more or less. */
  readonly isYesOrNo?: boolean;
  /** Which units can be asked for it. */
  readonly units: 'all' | 'learning paths' | 'all but learning paths';
  /** Waiting and failed attempts open a unit by another way than success: their lines are drawn and judged otherwise. */
  readonly isNegative: boolean;
}

/** What a condition can look at, by the name that services know. Lists, words and pictures follow from it; the local back end measures each. */
export const learningConditions = {
  view: { description: 'gesehen', icon: 'visibility', conditionValueSuffix: '%', units: 'all but learning paths', isNegative: false },
  'test-pass': {
    description: 'bestanden',
    icon: 'assignment_turned_in',
    conditionValueSuffix: '%',
    units: 'all but learning paths',
    isNegative: false,
  },
  completion: {
    description: 'abgeschlossen',
    icon: 'task_alt',
    conditionValueSuffix: '%',
    units: 'learning paths',
    isNegative: false,
    isYesOrNo: true,
  },
  'days-since-first-view': {
    description: 'Tage seit erstem Aufruf',
    icon: 'calendar_clock',
    conditionValueSuffix: ' Tage',
    units: 'all',
    isNegative: true,
  },
  'cancel-count': {
    description: 'Anzahl Abbrüche',
    icon: 'cancel_circle',
    conditionValueSuffix: ' Fehlversuche',
    units: 'all but learning paths',
    isNegative: true,
  },
} as const satisfies Record<string, LearningConditionRecord>;

export type LearningConditionName = keyof typeof learningConditions;

export interface LearningConditionType extends LearningConditionRecord {
  readonly value: LearningConditionName;
}

const all = Object.entries(learningConditions).map(([value, condition]): LearningConditionType => ({
  value: value as LearningConditionName,
  ...condition,
}));

export const LearningConditionTypes = {
  all,
  forLearningPaths: all.filter(({ units }) => units !== 'all but learning paths'),
  forOtherUnits: all.filter(({ units }) => units !== 'learning paths'),
  negative: all.filter(({ isNegative }) => isNegative),
  default: all[0],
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
