import { categoryAssignmentRule } from './category-assignment';
import { labelingRule } from './labeling';
import { exerciseRule } from './exercise';
import { multipleChoiceRule } from './multiple-choice';
import { orderingRule } from './ordering';
import { spotTheErrorsRule } from './spot-the-errors';
import type { TaskRule } from './task-rule';

/** Every kind of task that this machine judges. */
export const taskRules: readonly TaskRule[] = [
  multipleChoiceRule,
  orderingRule,
  categoryAssignmentRule,
  spotTheErrorsRule,
  labelingRule,
  exerciseRule,
];
