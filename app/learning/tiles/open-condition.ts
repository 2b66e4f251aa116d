import type { LearningUnitEvent } from '../../model/learning-paths/learning-path';

/** Something that still has to be done before a unit opens. */
export interface OpenCondition {
  /** Name of the unit in which it has to be done. */
  readonly fromUnit: string;
  readonly event: LearningUnitEvent;
}
