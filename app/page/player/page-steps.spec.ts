/*
 * Sends three presses, told apart only by their time stamps, through PageSteps and
 * DoubleClickGuard to a survey that lacks an answer from the first one on. Each press is awaited,
 * since a step still under way would swallow the next.
 */
import { TestBed } from '@angular/core/testing';
import { EMPTY } from 'rxjs';
import { fakeServices } from '../../testing/core-service';
import { IntervalService } from '../interval.service';
import { PAGE_KINDS } from '../page-kinds/page-kinds';
import { DoubleClickGuard } from './double-click-guard';
import { InactivityAdvance } from './inactivity-advance';
import { LearningSession } from './learning-session';
import { PageExit } from './page-exit';
import { PageNews } from './page-news';
import { PageState } from './page-state';
import { PageSteps } from './page-steps';
import { PlaybackControl } from './playback-control';

it('asks for a missing answer, but no hand that trembles and has only just opened the question', async () => {
  // The assignment yields true, so stepForward takes the survey as having moved on and keeps the
  // page, while the block is set for the next press.
  const survey = { shouldBlockNext: false, next: () => (survey.shouldBlockNext = true) };
  const askForAnswer = vi.fn();
  const useValue = (provide: unknown, value: object) => ({ provide, useValue: value });
  fakeServices([
    PageSteps,
    DoubleClickGuard,
    useValue(PAGE_KINDS, []),
    useValue(PageState, { panel: () => ({}), hasEnded: () => false, isQuestionLoading: () => false, display: () => survey }),
    useValue(PlaybackControl, { endPage: () => undefined, keepPage: () => undefined }),
    useValue(InactivityAdvance, { timeUp$: EMPTY, disarm: () => undefined }),
    useValue(IntervalService, { nextIntervalStarts$: EMPTY }),
    useValue(PageNews, { askForAnswer }),
    ...[LearningSession, PageExit].map((provide) => useValue(provide, {})),
  ]);
  const steps = TestBed.inject(PageSteps);
  const touch = (timeStamp: number) => steps.nextContent({ timeStamp } as Event);
  await touch(1000);
  await touch(1200);
  // The block already stands here, so it is the press coming 200 ms after the first that keeps the
  // question back.
  expect([survey.shouldBlockNext, askForAnswer.mock.calls.length]).toEqual([true, 0]);
  await touch(2000);
  expect(askForAnswer).toHaveBeenCalledOnce();
});
