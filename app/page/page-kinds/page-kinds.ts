import { InjectionToken, type Provider, type Type, inject } from '@angular/core';
import { JudgedTasks } from './judged-tasks/judged-tasks';
import type { PageKind } from './page-kind';
import { SurveyAnswers } from './survey/survey-answers';

/** In the order in which they are asked; their answers are sent in this order, too. */
const pageKinds: readonly Type<PageKind>[] = [JudgedTasks, SurveyAnswers];

export const PAGE_KINDS = new InjectionToken<readonly PageKind[]>('PAGE_KINDS');

export function providePageKinds(): Provider[] {
  return [...pageKinds, { provide: PAGE_KINDS, useFactory: () => pageKinds.map((kind) => inject(kind)) }];
}
