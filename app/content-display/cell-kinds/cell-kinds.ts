import { signInListKind } from '../sign-in-lists/sign-in-list-kind';
import { surveyKind } from '../../tasks/survey/survey-kind';
import { multipleChoiceKind } from '../../tasks/multiple-choice/multiple-choice-kind';
import { orderingKind } from '../../tasks/ordering/ordering-kind';
import type { CellKind } from './cell-kind';

/** In the order in which a cell shows them. */
export const cellKinds: readonly CellKind[] = [multipleChoiceKind, orderingKind, surveyKind, signInListKind];
