import { InjectionToken, type Provider, type Type, inject } from '@angular/core';
import { OpenEndedAnswers } from './open-ended/open-ended-answers';
import { H5pExercises } from './h5p/h5p-exercises';
import { H5pVideos } from './h5p/h5p-videos';
import { JudgedTasks } from './judged-tasks/judged-tasks';
import type { PageKind } from './page-kind';
import { SurveyAnswers } from './survey/survey-answers';

/** In the order in which they are asked; their answers are sent in this order, too. */
const pageKinds: readonly Type<PageKind>[] = [JudgedTasks, OpenEndedAnswers, H5pExercises, SurveyAnswers];

export const PAGE_KINDS = new InjectionToken<readonly PageKind[]>('PAGE_KINDS');

export function providePageKinds(): Provider[] {
  return [...pageKinds, H5pVideos, { provide: PAGE_KINDS, useFactory: () => pageKinds.map((kind) => inject(kind)) }];
}
