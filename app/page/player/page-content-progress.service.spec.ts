/*
 * Checks how steps and tasks are counted over several pages, and that a failed request leaves no
 * progress behind. Surveys come from a mocked getSurvey, so the number of questions is set here.
 */
import { TestBed } from '@angular/core/testing';
import { firstValueFrom, of, throwError } from 'rxjs';
import { SurveyService } from '../../core/resources/surveys/survey.service';
import { SurveyReference } from '../../model/contents/survey-reference';
import { OrderingTaskContent } from '../../model/tasks/ordering-task-content';
import { aPage } from '../../testing/pages';
import { PageContentProgressService } from './page-content-progress.service';

describe('progress', () => {
  const task = aPage([{ orderingTaskContent: new OrderingTaskContent([], 1) }]);
  const survey = aPage([{ surveyContent: new SurveyReference(5, 'Wie war es?') }]);
  const getSurvey = vi.fn();

  beforeEach(() => {
    // Three questions make the survey page three steps long.
    getSurvey.mockReturnValue(of({ questions: ['1', '2', '3'] }));
    TestBed.configureTestingModule({ providers: [{ provide: SurveyService, useValue: { getSurvey } }] });
  });

  it('counts the questions of surveys as steps, and tasks by themselves', async () => {
    const service = TestBed.inject(PageContentProgressService);
    // Its task is in the second cell. Only the first cell decides what a page counts as, so this
    // one is a plain step.
    const besideText = aPage([{}, { orderingTaskContent: new OrderingTaskContent([], 1) }]);
    await firstValueFrom(service.load([task, survey, task, besideText]));
    // Moves to a page and a step in it, then reads the text that results.
    const at = (page: number, step = 0) => {
      service.currentPageIndex.set(page);
      service.indexInPage.set(step);
      return service.progressString();
    };
    // The steps add up to 1 + 3 + 1 + 1 = 6. The second question of the survey is step 1 + 1 + 1 =
    // 3, and the page after the survey is 1 + 3 + 1 = 5.
    expect([at(0), at(1, 1), at(2), at(3)]).toEqual(['1 / 6 (Aufgabe 1 / 2)', '3 / 6', '5 / 6 (Aufgabe 2 / 2)', '6 / 6']);
    at(1, 1);
    // Step 3 of 6.
    expect(service.progress()).toBe(50);
    service.reset();
    expect([service.hasProgress(), service.currentPageIndex()]).toEqual([false, 0]);
  });

  it('is left out when a survey cannot be counted', async () => {
    // One failing survey fails the whole load, so data is never set, stays empty, and hasProgress
    // is false even though the task page could be counted.
    getSurvey.mockReturnValue(throwError(() => new Error('offline')));
    const service = TestBed.inject(PageContentProgressService);
    await expect(firstValueFrom(service.load([task, survey]))).rejects.toThrow('offline');
    expect(service.hasProgress()).toBe(false);
  });
});
