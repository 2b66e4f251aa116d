import { signInListKind } from '../sign-in-lists/sign-in-list-kind';
import { h5pKind } from '../../tasks/h5p/h5p-kind';
import { surveyKind } from '../../tasks/survey/survey-kind';
import { categoryAssignmentKind } from '../../tasks/category-assignment/category-assignment-kind';
import { multipleChoiceKind } from '../../tasks/multiple-choice/multiple-choice-kind';
import { orderingKind } from '../../tasks/ordering/ordering-kind';
import { spotTheErrorsKind } from '../../tasks/spot-the-errors/spot-the-errors-kind';
import { labelingKind } from '../../tasks/labeling/labeling-kind';
import { openEndedQuestionKind } from '../../tasks/open-ended/open-ended-question-kind';
import { widgetKind } from '../../widgets/shared/widget-kind';
import type { CellKind } from './cell-kind';

/** In the order in which a cell shows them. */
export const cellKinds: readonly CellKind[] = [
  multipleChoiceKind,
  orderingKind,
  categoryAssignmentKind,
  spotTheErrorsKind,
  h5pKind,
  labelingKind,
  openEndedQuestionKind,
  surveyKind,
  signInListKind,
  widgetKind,
];
